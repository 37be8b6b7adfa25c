import { ContactPerson, type ContactPersonData } from '../../entities/contactPerson.ts'
import { clone, type DataRecord } from '../../entities/paths.ts'
import { nothingToSave } from '../../fields/useSaving.ts'
import {
  confirmDeletion,
  dataOf,
  deleteEntry,
  fieldOperations,
  succeeded,
  tellEntryFailure,
  type PartyContext,
} from '../entries/entries.ts'

const contentOf = (record: DataRecord): string => {
  const { name1, comment, contacts } = new ContactPerson(record).entity
  return JSON.stringify([name1, comment, contacts])
}

/** What can be done with the contact persons of a party. Field saves reject; the other steps tell their failures themselves. */
export function contactPersons(party: PartyContext) {
  const { caseId, participantId } = party
  const { caseParticipantsService: service } = party.services
  const deleted = new Set<string>()
  /** What was sent without being confirmed. The server may have it all the same. */
  const unconfirmed = new Set<string>()

  async function findArrived(record: ContactPersonData): Promise<DataRecord | undefined> {
    if (!unconfirmed.has(contentOf(record))) return undefined
    const all = await dataOf(service.getPersons(caseId, participantId))
    return all.find(
      (other) => !party.participant.getContactPersonById(other.id) && contentOf(other) === contentOf(record),
    )
  }

  async function create(record: ContactPersonData): Promise<DataRecord> {
    const arrived = await findArrived(record)
    if (arrived) return arrived
    unconfirmed.add(contentOf(record))
    const created = await dataOf(service.addPerson(caseId, participantId, record))
    unconfirmed.clear()
    return created
  }

  return {
    load: async (personId: string) =>
      new ContactPerson(await dataOf(service.getPerson(caseId, participantId, personId))),

    /** Gives whether the person is in the list now. */
    async saveNewContactPerson(person: ContactPerson): Promise<boolean> {
      const record = clone(person.entity)
      try {
        const created = await party.inTurn(() => create(record))
        party.participant.appendContactPerson(new ContactPerson(created))
        return true
      } catch (failure) {
        tellEntryFailure(party, 'addEntry', failure)
        return false
      }
    },

    saveContactPersonField(personId: string, path: string, value: unknown): Promise<unknown> {
      const operations = fieldOperations(path, value)
      return party.inTurn(async () =>
        party.isDeleted || deleted.has(personId)
          ? nothingToSave
          : succeeded(service.updatePerson(caseId, participantId, personId, operations)),
      )
    },

    async deleteParticipantContactPersonById(personId: string): Promise<void> {
      const event = 'confirm-delete-contact-person:ok'
      if (!(await confirmDeletion(party, 'case.participant.ContactPerson', event, { personId }))) return
      try {
        await party.inTurn(async () => {
          await deleteEntry(party, personId, service.deletePerson(caseId, participantId, personId))
          deleted.add(personId)
        })
      } catch (failure) {
        return tellEntryFailure(party, 'deleteEntry', failure)
      }
      const position = party.participant.contactPersons.findIndex(({ entity }) => entity.id === personId)
      if (position >= 0) party.participant.removeContactPersonByIdx(position)
    },
  }
}
