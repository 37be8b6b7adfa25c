/*
 * Keeps the parties of a case in one map and their panels in another, under the same ids, both
 * filled by `take`. A new party goes from the types dialog to the server and then into the maps; a
 * panel opens only after the contact persons and body shops of its party have been read. On an
 * empty list the dialog comes up by itself, once the lock step is over and the case was found
 * free, or when the user takes the case over.
 */
import { reactive, ref, shallowReactive, watch } from 'vue'
import { Panel } from '../../entities/panel.ts'
import type { Participant, ParticipantData } from '../../entities/participant.ts'
import type { Services } from '../../services.ts'
import { isGone, refusalIn } from '../../shell/serverRequests.ts'
import { isSuccess } from '../../shell/types.ts'
import { accepted, tellFailure } from '../answers.ts'
import { participantEntity, takeDetails } from '../participantEntity.ts'
import { useParticipantTypes } from '../types/changingTypes.ts'

/** What the list of a case's parties does. `entered` resolves when the page's lock step is over. */
export function useParticipantsTab(
  services: Services,
  { caseId, entered }: { caseId: string; entered: Promise<void> },
  records: Iterable<ParticipantData>,
) {
  const { caseAnywhere, caseParticipantsService, caseService, events, messageService, navigation } = services
  const { askForTypes, changeTypes } = useParticipantTypes(services, caseId)
  // Shallow, because the entities are reactive already; the map itself has to report only what is
  // added or removed.
  const participants = shallowReactive(new Map<string, Participant>())
  const participantPanel = reactive(new Map<string, Panel>())
  /** The parties whose contact persons and body shops are being read. */
  const opening = reactive(new Set<string>())
  const isAdding = ref(false)

  // Skips ids that are known, so a whole list can be passed again: with three parties here and
  // four in the list, one is added and the other three keep their entities and open panels.
  function take(record: ParticipantData): void {
    if (!record.id || participants.has(record.id)) return
    participantPanel.set(record.id, new Panel(false))
    participants.set(record.id, participantEntity(record))
  }
  for (const record of records) take(record)

  const closeParticipantPanel = (id: string): void => void participantPanel.get(id)?.closePanel()
  const collapseAllParticipants = (): void => participantPanel.forEach((panel) => panel.closePanel())

  async function addParticipant(data: Pick<ParticipantData, 'type' | 'type_label'>): Promise<void> {
    isAdding.value = true
    try {
      const { participant } = await accepted(caseParticipantsService.createParticipant(caseId, data))
      if (participant) take(participant)
      collapseAllParticipants()
    } catch (failure) {
      // The server may have made it although its answer was lost.
      const listed = await caseParticipantsService.getParticipants(caseId).catch(console.warn)
      // If this reading fails as well, `listed` is undefined, nothing counts as found and the
      // first failure is told.
      listed?.participants?.forEach(take)
      // Sorting makes the order of types irrelevant: ['WI', 'VO'] and ['VO', 'WI'] both become
      // 'VO,WI'.
      const isThere = listed?.participants?.some(({ type }) => type.toSorted().join() === data.type.toSorted().join())
      if (!isThere) tellFailure(messageService, 'add', failure)
    } finally {
      isAdding.value = false
    }
  }

  async function openParticipantTypesDialog(participantId?: string): Promise<void> {
    if (participantId) return changeTypes(participants.get(participantId)!)
    const chosen = await askForTypes()
    if (chosen) await addParticipant({ type: chosen.participantTypesSelection, type_label: chosen.typeLabel })
  }

  async function openParticipantPanel(id: string): Promise<void> {
    opening.add(id)
    try {
      // Both lists must arrive before anything is replaced, so a failure of either leaves the
      // entity and the closed panel as they were.
      const [persons, bodyShops] = await Promise.all([
        caseParticipantsService.getPersons(caseId, id),
        caseParticipantsService.getBodyShops(caseId, id),
      ])
      const refused = [persons, bodyShops].find((answer) => !isSuccess(answer))
      // `refusalIn` is given a resultCode, which these answers lack, so their status is passed
      // under that name.
      if (refused) throw refusalIn({ resultCode: refused.status, ...refused })
      takeDetails(participants.get(id)!, persons.data ?? [], bodyShops.data ?? [])
      participantPanel.get(id)?.openPanel()
    } catch (failure) {
      // A party that is gone leaves the list; after other failures it stays and can be opened
      // again.
      if (!isGone(failure)) return tellFailure(messageService, 'details', failure)
      participants.delete(id)
      void messageService.error('case.participants.errors.details.Title', 'errors.gone.Text')
    } finally {
      opening.delete(id)
    }
  }

  function offerFirstParticipant(): void {
    if (participants.size === 0 && caseService.getCanIEditTheCase()) void openParticipantTypesDialog()
  }
  // Who finds the case held already, even by himself, is not asked: he may be adding a party on another device.
  let wasFree = caseAnywhere.toOffline(caseId)
  // Notes whether the case was seen without a lock at any moment. `||=` keeps a true once reached,
  // so the user's own lock, taken afterwards, does not undo it. The sync flush is needed because a
  // batched watcher would see only the last of several quick changes.
  watch(
    () => caseService.caseLockData,
    ({ id }) => (wasFree ||= id === caseId && !caseService.hasUserLock()),
    { flush: 'sync' },
  )
  void entered.then(() => wasFree && offerFirstParticipant())
  // Taking the case over leads straight to the question, whatever `wasFree` says.
  events.on('case:owned', offerFirstParticipant)

  return {
    participants,
    participantPanel,
    opening,
    isAdding,
    openParticipantTypesDialog,
    // Each opening reads both lists afresh; closing asks the server nothing.
    toggleParticipantPanel: async (id: string) =>
      participantPanel.get(id)?.isOpen() ? closeParticipantPanel(id) : openParticipantPanel(id),
    openParticipant: (participantId: string, slide?: string) =>
      navigation.go('inner.case-edit-participant-details-data', { caseId, participantId, slide }),
  }
}
