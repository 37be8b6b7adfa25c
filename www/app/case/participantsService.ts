/*
 * Turns operations on the participants of a case, their contact persons and body shops into calls
 * of `ServerRequests`. Plain requests are rows of `requests`, which `requestOperations` makes into
 * methods; those that need the app state, a fixed body or a converted answer are written out in
 * `createParticipantsService`. Both kinds end up in one object. Except for the e-mail addresses,
 * answers are handed on as they came, so callers check the result code or status themselves.
 */
import { EmailContainer } from '../entities/emailContainer.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { ParticipantData } from '../entities/participant.ts'
import type { AppState } from '../shell/appState.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import { isSuccess, type PatchOperation, type ResultCodeEnvelope, type StatusEnvelope } from '../shell/types.ts'
import type { ContactsHelperService } from './contactsHelperService.ts'
import { requestOperations, type RequestRecord } from './requestTable.ts'

/**
 * One choice in the list of types. `selected` and `available` are separate: the first is about the
 * participant asked for, the second about the others in the case.
 */
export interface ParticipantType {
  code: string
  label: string
  /** The participant is this in the case. */
  selected: boolean
  /** Nobody else is. */
  available: boolean
}
export type ParticipantTypes = Record<'general' | 'custom' | 'additional', ParticipantType[]>

type ListAnswer = ResultCodeEnvelope & { participants?: ParticipantData[] }
/** The calculation that counts, if it has other rates than the body shop that has just joined the case. */
export interface ShopAnswer {
  other_rates_in?: string
}
/**
 * The participant is optional because a refused request answers with the same envelope, so read
 * the result code before the record.
 */
type OneAnswer = ResultCodeEnvelope & ShopAnswer & { participant?: ParticipantData }
type Details = Promise<StatusEnvelope<DataRecord[]>>
type Detail = Promise<StatusEnvelope<DataRecord>>

/**
 * The order of the arguments is a contract with `requests`: an operation receives them by position
 * and names them after `takes`. The compiler does not compare the two, so a changed signature
 * needs the same change in its row.
 */
interface ParticipantRequests {
  getParticipants(caseId: string): Promise<ListAnswer>
  /**
   * Sends the same request as `getParticipants`.
   */
  get(caseId: string): Promise<ListAnswer>
  getParticipantsByType(caseId: string, type: string): Promise<ListAnswer>
  getParticipantData(caseId: string, participantId: string): Promise<OneAnswer>
  createParticipant(caseId: string, data: DataRecord): Promise<OneAnswer>
  deleteParticipant(caseId: string, participantId: string): Promise<ResultCodeEnvelope>
  /** Without a participant the types that a new one can have. */
  getParticipantTypes(
    caseId: string,
    participantId?: string,
    participantType?: string,
  ): Promise<ResultCodeEnvelope & { content?: ParticipantTypes }>

  addPerson(caseId: string, participantId: string, data: DataRecord): Detail
  getPersons(caseId: string, participantId: string): Details
  getPerson(caseId: string, participantId: string, personId: string): Detail
  /**
   * Unlike a change to the participant itself, this one does not send `forceCalculationDeletion`.
   * The same holds for `updateBodyShop`.
   */
  updatePerson(caseId: string, participantId: string, personId: string, operations: PatchOperation[]): Detail
  deletePerson(caseId: string, participantId: string, personId: string): Detail

  /**
   * The only body shop request whose answer may also name a calculation with other rates, so a
   * caller should look at `other_rates_in` after a success.
   */
  addBodyShop(caseId: string, participantId: string, data: DataRecord): Promise<StatusEnvelope<DataRecord> & ShopAnswer>
  getBodyShops(caseId: string, participantId: string): Details
  getBodyShop(caseId: string, participantId: string, bodyShopId: string): Detail
  updateBodyShop(caseId: string, participantId: string, bodyShopId: string, operations: PatchOperation[]): Detail
  deleteBodyShop(caseId: string, participantId: string, bodyShopId: string): Detail
}

/**
 * Names for the leading arguments, in the order of the signatures. With `person`, `getPerson('c1',
 * 'p1', 'x1')` sends id c1, participantId p1 and personId x1; swapping two names would ask for the
 * wrong record without a type error.
 */
const participant = ['id', 'participantId']
const person = [...participant, 'personId']
const bodyShop = [...participant, 'bodyShopId']

/**
 * The mapped type demands a row for each operation of `ParticipantRequests`, so a new method
 * without one does not compile. An argument that the caller leaves out, such as the participant in
 * `getParticipantTypes`, is passed on as undefined under its name.
 */
const requests: { [Name in keyof ParticipantRequests]: RequestRecord } = {
  getParticipants: { method: 'GET', resource: 'caseParticipants', takes: ['id'] },
  get: { method: 'GET', resource: 'caseParticipants', takes: ['id'] },
  getParticipantsByType: { method: 'GET', resource: 'caseParticipants', takes: ['id', 'participantType'] },
  getParticipantData: { method: 'GET', resource: 'caseParticipants', takes: participant },
  createParticipant: { method: 'POST', resource: 'caseParticipants', takes: ['id', 'body'] },
  deleteParticipant: { method: 'DELETE', resource: 'caseParticipants', takes: participant },
  getParticipantTypes: { method: 'GET', resource: 'caseParticipantsType', takes: [...participant, 'participantType'] },

  addPerson: { method: 'POST', resource: 'caseParticipantsContactPerson', takes: [...participant, 'body'] },
  getPersons: { method: 'GET', resource: 'caseParticipantsContactPerson', takes: participant },
  getPerson: { method: 'GET', resource: 'caseParticipantsContactPerson', takes: person },
  updatePerson: { method: 'PATCH', resource: 'caseParticipantsContactPerson', takes: [...person, 'body'] },
  deletePerson: { method: 'DELETE', resource: 'caseParticipantsContactPerson', takes: person },

  addBodyShop: { method: 'POST', resource: 'caseParticipantsBodyShop', takes: [...participant, 'body'] },
  getBodyShops: { method: 'GET', resource: 'caseParticipantsBodyShop', takes: participant },
  getBodyShop: { method: 'GET', resource: 'caseParticipantsBodyShop', takes: bodyShop },
  updateBodyShop: { method: 'PATCH', resource: 'caseParticipantsBodyShop', takes: [...bodyShop, 'body'] },
  deleteBodyShop: { method: 'DELETE', resource: 'caseParticipantsBodyShop', takes: bodyShop },
}

/**
 * Adds what a table row cannot express: parameters read from the state, a body that is no
 * argument, or an answer that is converted.
 */
export interface CaseParticipantsService extends ParticipantRequests {
  /** A participant about whom nothing is known yet. */
  readonly defaultParticipantData: DataRecord
  update(caseId: string, record: DataRecord & { id?: string }): Promise<unknown>
  updateParticipant(caseId: string, participantId: string, operations: PatchOperation[]): Promise<OneAnswer>
  updateParticipantField(caseId: string, participantId: string, operations: PatchOperation[]): Promise<OneAnswer>
  patch(caseId: string, operations: PatchOperation[]): Promise<unknown>
  copyBodyShop(caseId: string, participantId: string, bodyShopId: string): Detail
  getParticipantEmails(caseId: string, participantId: string): Promise<EmailContainer[]>
  newAddressBookEntryFromParticipant(caseId: string, participantId: string): Promise<OneAnswer>
  saveAddressBookEntryFromParticipant(caseId: string, participantId: string): Promise<ResultCodeEnvelope>
}

/** Requests about the parties of a case, their contact persons and body shops. */
export function createParticipantsService(
  server: ServerRequests,
  state: Pick<AppState, 'forceCalculationDeletion'>,
  contactsHelperService: Pick<ContactsHelperService, 'ADDRESS'>,
): CaseParticipantsService {
  // The flag is read at each call and not when the service is created, so a value set in the state
  // after a first attempt goes along with the next one. Callers therefore don't pass it, but have
  // to set it in the state before they repeat a change.
  const updateParticipant = (id: string, participantId: string | undefined, operations: PatchOperation[]) => {
    const { forceCalculationDeletion } = state
    return server.put<OneAnswer>('caseParticipantsPatch', { id, participantId, forceCalculationDeletion }, operations)
  }

  // `defaultParticipantData` is built once, with its contacts, and each reader gets the same
  // object. Copy it before filling it in, or the next new participant starts with those entries.
  return {
    defaultParticipantData: {
      gender: null,
      name1: '',
      name2: '',
      name3: '',
      address: {
        street: '',
        number: '',
        postalcode: '',
        city: '',
        country: { code: '', value: '' },
        contacts: contactsHelperService.ADDRESS.generateContacts(),
      },
      tax_deduction: null,
      comment: '',
    },

    ...requestOperations<ParticipantRequests>(server, requests),

    // The whole record is the body and its own `id` picks the participant; without one,
    // `participantId` is undefined.
    update: (id, record) => server.put('caseParticipants', { id, participantId: record.id }, record),
    updateParticipant,
    updateParticipantField: updateParticipant,
    // The operations go to the same resource as those for one participant, but without a
    // participant in the parameters, so their paths have to say whom they concern.
    patch: (id, operations) => updateParticipant(id, undefined, operations),

    // The new body shop is described by `copy_from` alone, which names the one to copy; the body
    // is an empty object.
    copyBodyShop: (id, participantId, copy_from) =>
      server.post('caseParticipantsBodyShop', { id, participantId, copy_from }, {}),

    // Rejects on a failed status where its neighbours resolve with the envelope, because a list of
    // `EmailContainer` has no place for an error. A success without data gives an empty list.
    async getParticipantEmails(id, participantId) {
      const answer = await server.get<StatusEnvelope<DataRecord[]>>('caseParticipantsEmails', { id, participantId })
      if (!isSuccess(answer)) throw new Error('The e-mail addresses could not be read')
      return (answer.data ?? []).map((record) => new EmailContainer(record))
    },

    // Both address book requests name the case `caseId`, while the others here call it `id`. The
    // names decide which place in the address a value fills, so they can't be made alike on this
    // side alone.
    newAddressBookEntryFromParticipant: (caseId, participantId) =>
      server.post('caseParticipantAddressBook', { caseId, participantId }, null),
    saveAddressBookEntryFromParticipant: (caseId, participantId) =>
      server.put('caseParticipantAddressBook', { caseId, participantId }, null),
  }
}
