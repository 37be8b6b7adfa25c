import type { AddressBookEntry } from '../../case/addressBookService.ts'
import { nothingToSave } from '../../fields/useSaving.ts'
import { isSuccess } from '../../shell/types.ts'
import { suggestionLabel } from '../addressText.ts'
import { accepted, tellFailure } from '../answers.ts'
import { tellOfOtherRates } from '../otherRates.ts'
import { participantEntity } from '../participantEntity.ts'
import type { ParticipantPage } from './participantPage.ts'
import { processError, type ParticipantSaving } from './saving.ts'

type NameLine = 'name1' | 'name2' | 'name3'

export interface NameSuggestion extends AddressBookEntry {
  field: NameLine
  suggested_name: string | undefined
  label: string
}

/** Entries of the address book, offered while a name is typed. */
export function nameSuggestions(page: ParticipantPage, { saveField }: Pick<ParticipantSaving, 'saveField'>) {
  const { services, caseId, participantId } = page
  const { addressBookService, caseAnywhere, caseParticipantsService, messageService, state } = services
  /** The field hands in its last suggestion again whenever it holds that name; what was changed since must not be undone. */
  const taken = new WeakSet<NameSuggestion>()

  async function getNameSuggestions(field: NameLine, text: string): Promise<NameSuggestion[]> {
    if (caseAnywhere.toOffline(caseId)) return []
    const answer = await addressBookService.getSearchResults(text)
    return (isSuccess(answer) ? (answer.data?.contacts ?? []) : []).map(({ contact }) => ({
      ...contact,
      address: contact.address ?? {},
      field,
      suggested_name: contact[field],
      label: suggestionLabel(contact),
    }))
  }

  async function loadParticipantData(): Promise<void> {
    const { participant } = await accepted(caseParticipantsService.getParticipantData(caseId, participantId))
    if (participant) page.participant = participantEntity(participant)
  }

  function show({ id, name1 = '', name2 = '', name3 = '', address = {} }: NameSuggestion): void {
    const { street = '', number = '', postalcode = '', city = '' } = address
    const { entity } = page.participant
    Object.assign(entity, { contact_id: id, name1, name2, name3 })
    Object.assign(entity.address, { street, number, postalcode, city })
  }

  /** Links the party to the entry; the server copies the entry's data. Rejects only while the page shows what the server may lack. */
  async function selectNameSuggestion(suggestion: NameSuggestion): Promise<unknown> {
    show(suggestion)
    // What was typed meanwhile would be lost with the old entity.
    state.loading = true
    const [stored] = await Promise.allSettled([saveField('contact_id', suggestion.id)])
    const [read] = await Promise.allSettled([page.inTurn(loadParticipantData)])
    state.loading = false
    if (stored.status === 'rejected') {
      if (read.status === 'rejected') throw stored.reason
      taken.add(suggestion)
      processError(services, stored.reason)
      return nothingToSave
    }
    taken.add(suggestion)
    if (typeof stored.value === 'object') void tellOfOtherRates(services, stored.value)
    if (read.status === 'rejected') {
      page.participant = participantEntity(page.participant.entity)
      tellFailure(messageService, 'reload', read.reason)
    }
    return stored.value
  }

  return {
    getNameSuggestions,
    /** The save of a name line that offers suggestions: it sends either the name or the link, never both. */
    saveName(field: NameLine, held: NameSuggestion | string): Promise<unknown> {
      if (typeof held === 'string') return saveField(field, held)
      return taken.has(held) ? saveField(field, held.suggested_name ?? '') : selectNameSuggestion(held)
    },
  }
}
