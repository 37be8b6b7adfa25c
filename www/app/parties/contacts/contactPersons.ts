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

  /** Those of the same content that the page doesn't know yet. */
  async function arrivalsOf(record: DataRecord): Promise<DataRecord[]> {
    const all = await dataOf(service.getPersons(caseId, participantId))
    return all.filter(
      (other) => !party.participant.getContactPersonById(other.id) && contentOf(other) === contentOf(record),
    )
  }

  async function create(record: ContactPersonData): Promise<DataRecord> {
    const [arrived] = unconfirmed.has(contentOf(record)) ? await arrivalsOf(record) : []
    if (arrived) return arrived
    unconfirmed.add(contentOf(record))
    const created = await dataOf(service.addPerson(caseId, participantId, record))
    unconfirmed.clear()
    return created
  }

  /** On a broken connection browsers repeat a request, and the server has the person twice. */
  async function removeTwins(created: DataRecord): Promise<void> {
    for (const { id } of await arrivalsOf(created))
      if (id !== created.id) await succeeded(service.deletePerson(caseId, participantId, String(id)))
  }

  return {
    load: async (personId: string) =>
      new ContactPerson(await dataOf(service.getPerson(caseId, participantId, personId))),

    /** Gives whether the person is in the list now. */
    async saveNewContactPerson(person: ContactPerson): Promise<boolean> {
      const record = clone(person.entity)
      try {
        await party.inTurn(async () => {
          const created = await create(record)
          // The user can delete one that stays in the list.
          await removeTwins(created).catch((failure: unknown) =>
            console.warn('A contact person may be double', failure),
          )
          party.participant.appendContactPerson(new ContactPerson(created))
        })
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
