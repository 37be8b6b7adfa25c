/*
 * Lets the user choose the types of a party and, for an existing one, saves the choice.
 * `askForTypes` reads the types on offer and waits for the dialog; `changeTypes` builds on it,
 * patches the party and takes over the server's answer. Two flags shared by both keep a second
 * dialog from opening beside the first and stop a page that has been left from asking.
 */
import { onScopeDispose } from 'vue'
import type { Participant } from '../../entities/participant.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import type { Services } from '../../services.ts'
import { accepted, tellFailure } from '../answers.ts'
import { tellOfOtherRates } from '../otherRates.ts'
import type { ChosenTypes } from './participantsModalController.ts'

/** The types dialog for a page of the case. Only the page that opened it acts on its answer. */
export function useParticipantTypes(services: Services, caseId: string) {
  const { caseParticipantsService, messageService } = services
  let isAsking = false
  let isGone = false
  onScopeDispose(() => (isGone = true))

  /** Gives nothing when the user cancels, or has been told why he can't be asked. */
  async function askForTypes(participantId?: string): Promise<ChosenTypes | undefined> {
    if (isAsking || isGone) return undefined
    isAsking = true
    try {
      const { content = {} } = await accepted(caseParticipantsService.getParticipantTypes(caseId, participantId))
      // The page may have been left while the types were being read; then no dialog may open over
      // the next one.
      if (isGone) return undefined
      // Without `await`, the finally block would clear `isAsking` while the dialog is still open,
      // and a rejection would slip past the catch.
      return await messageService.participantsDialog({
        returnData: { participantId },
        participantsTypes: content,
        title: 'case.participants.modals.types.Title',
      })
    } catch (failure) {
      tellFailure(messageService, 'retrieveTypes', failure)
      return undefined
    } finally {
      isAsking = false
    }
  }

  async function changeTypes(participant: Participant): Promise<void> {
    const participantId = participant.getId()!
    const chosen = await askForTypes(participantId)
    if (!chosen) return
    const operations = [
      replaceOperation('type_label', chosen.typeLabel),
      replaceOperation('type', chosen.participantTypesSelection),
    ]
    try {
      const answer = await accepted(caseParticipantsService.updateParticipant(caseId, participantId, operations))
      // Written from the answer, not from the choice, so the entity shows what the server stored.
      participant.entity.type = answer.participant?.type ?? []
      participant.entity.type_label = answer.participant?.type_label ?? ''
      // Not awaited: it may wait for the user, and the change of types is complete without it.
      void tellOfOtherRates(services, answer)
    } catch (failure) {
      tellFailure(messageService, 'update', failure)
    }
  }

  return { askForTypes, changeTypes }
}
