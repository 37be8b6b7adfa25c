/*
 * Offers the address book as one service: most calls are described by a table of request records,
 * from which `requestOperations` builds methods that go through the given server object. Two kinds
 * of operation are added by hand on top of them. One boils a search down to a list of e-mail
 * addresses, the other opens a dialog and gives back what the user chose there. Nothing is cached
 * here, so a repeated call asks again.
 */
import { bodyShopTypes } from '../entities/bodyShop.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { DialogKit } from '../shell/dialogKit.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import { isSuccess, type StatusEnvelope } from '../shell/types.ts'
import { requestOperations, type RequestRecord } from './requestTable.ts'

const CONST = {
  PAGE_STATE: { LIST: 'LIST', ADD_ADDRESS: 'ADD_ADDRESS', MASS_DELETE: 'MASS_DELETE' },
  BODYSHOP: { TYPE: bodyShopTypes },
} as const

export interface AddressBookEntry extends DataRecord {
  id: string
  name1?: string
  name2?: string
  name3?: string
  address?: { street?: string; number?: string; postalcode?: string; city?: string }
  emails?: string[]
  salvage_buyer?: boolean
  salvage_buyer_email?: string
}
/**
 * Each entry is wrapped in an object under `contact`. Both `data` and `contacts` can be absent, so
 * a reader has to treat that as nothing found.
 */
export type AddressSearchAnswer = StatusEnvelope<{ contacts?: { contact: AddressBookEntry }[] }>

interface EmailSuggestion extends Pick<AddressBookEntry, 'name1' | 'name2' | 'name3'> {
  email: string
}

interface AddressBookRequests {
  addAddress(data: DataRecord): Promise<unknown>
  getAddresses(): Promise<unknown>
  getAddress(addressId: string): Promise<unknown>
  saveAddress(addressId: string, data: DataRecord): Promise<unknown>
  deleteAddress(addressId: string): Promise<unknown>
  /** Finds entries by plain text, or by a field's name, ":" and a text. */
  getSearchResults(searchTerm: string): Promise<AddressSearchAnswer>
  getBodyShopSearchResults(searchTerm: string): Promise<AddressSearchAnswer>
  getPersons(addressId: string): Promise<unknown>
  getPerson(addressId: string, personId: string): Promise<unknown>
  getBodyShops(addressId: string): Promise<StatusEnvelope<DataRecord[]>>
  getBodyShop(addressId: string, bodyShopId: string): Promise<unknown>
  /**
   * Takes no argument, because its search text is fixed in the request table.
   */
  getAddressesFilterBySalvageBuyer(): Promise<AddressSearchAnswer>
  /**
   * Asks for the names and e-mail addresses alone, so don't count on other fields, such as
   * `address`, in these entries.
   */
  searchAddresses(search: string): Promise<AddressSearchAnswer>
  getSearchHistory(context: string): Promise<unknown>
}

const always = { context: 'addressbook' }
/**
 * Shared by the general search and the one for body shops: both send the same request, and a
 * change here affects both.
 */
const search: RequestRecord = { method: 'GET', resource: 'addressbookContacts', takes: ['search'], always }

/**
 * The mapped type demands a record for each method of the interface, so a new method without one
 * doesn't compile. The names in `takes` stand in the order of the method's arguments:
 * `saveAddress('7', data)` pairs '7' with `contactId` and the data with `body`.
 */
const requests: { [Name in keyof AddressBookRequests]: RequestRecord } = {
  addAddress: { method: 'POST', resource: 'addressbookContacts', takes: ['body'] },
  getAddresses: { method: 'GET', resource: 'addressbookContacts', always },
  getAddress: { method: 'GET', resource: 'addressbookContacts', takes: ['contactId'], always },
  saveAddress: { method: 'PUT', resource: 'addressbookContacts', takes: ['contactId', 'body'] },
  deleteAddress: { method: 'DELETE', resource: 'addressbookContacts', takes: ['contactId'] },
  getSearchResults: search,
  getBodyShopSearchResults: search,
  getPersons: { method: 'GET', resource: 'addressbookContactsPerson', takes: ['contactId'] },
  getPerson: { method: 'GET', resource: 'addressbookContactsPerson', takes: ['contactId', 'personId'] },
  getBodyShops: { method: 'GET', resource: 'addressbookContactsBodyshop', takes: ['contactId'] },
  getBodyShop: { method: 'GET', resource: 'addressbookContactsBodyshop', takes: ['contactId', 'bodyshopId'] },
  getAddressesFilterBySalvageBuyer: {
    method: 'GET',
    resource: 'addressbookContactsFilterBySalvageBuyer',
    always: { search: 'salvage_buyer:true' },
  },
  searchAddresses: {
    method: 'GET',
    resource: 'addressbookContactsPagination',
    takes: ['search'],
    always: { fields: 'name1,name2,name3,emails', duplicates: true },
  },
  getSearchHistory: { method: 'GET', resource: 'addressbookHistory', takes: ['context'] },
}

export interface AddressBookService extends AddressBookRequests {
  readonly CONST: typeof CONST
  /** One for each address of the entries found. */
  getEmailsSuggestions(search: string): Promise<EmailSuggestion[]>
  /** Lets the user choose an entry; rejects when none is chosen. */
  openSelectAddressModal(): Promise<AddressBookEntry>
  /** Lets the user choose a body shop of an entry. */
  openSelectBodyShopModal(): Promise<DataRecord>
}

/** The company's address book. */
export function createAddressBookService(server: ServerRequests, dialogs: Pick<DialogKit, 'open'>): AddressBookService {
  const operations = requestOperations<AddressBookRequests>(server, requests)

  // `Chosen` is only the caller's promise about the result; nothing checks at run time that the
  // dialog's answer fits the `choice` it was given.
  async function choose<Chosen>(choice: 'address' | 'bodyShop'): Promise<Chosen> {
    // Loaded on demand, so the dialog's code isn't needed until somebody first chooses an entry.
    const { default: page } = await import('./AddressBookDialog.vue')
    const chosen = await dialogs.open<Chosen>(page, { choice }, { backdropClose: false })
    // Closing the dialog without a choice becomes a rejection. Callers therefore never have to
    // check for an empty result, but they must handle the error.
    if (!chosen) throw new Error('Nothing was chosen')
    return chosen
  }

  return {
    CONST,
    ...operations,

    async getEmailsSuggestions(text) {
      const answer = await operations.searchAddresses(text)
      // A failed search must not look like one without hits, which gives an empty list.
      if (!isSuccess(answer)) throw new Error('The address book could not be searched')
      const suggestions = new Map<string, EmailSuggestion>()
      for (const { contact } of answer.data?.contacts ?? []) {
        const { name1, name2, name3, emails = [] } = contact
        for (const email of emails) {
          // The first entry with an address keeps it. If entry A has x and y, and entry B has y
          // and z, the result is x and y with A's names and z with B's. The comparison is exact,
          // so a different spelling in capitals counts as another address.
          if (!suggestions.has(email)) suggestions.set(email, { name1, name2, name3, email })
        }
      }
      // A Map keeps the order of insertion, so the suggestions stay in the order of the server's
      // answer.
      return [...suggestions.values()]
    },

    openSelectAddressModal: () => choose('address'),
    openSelectBodyShopModal: () => choose('bodyShop'),
  }
}
