/*
 * Builds the starting address book and reads entries back for one company. createAddressBook makes
 * a contact from each key of parties, appends the wreck buyers and returns the list without
 * storing it, while addressesOf filters what the store already holds by client_id. Both sorts of
 * entry go through the same helper, which fills in the defaults and the owner 'nordlicht'.
 */
import type { Store } from '../store.ts'
import { parties, participantOf, type PartyName } from './parties.ts'

export interface AddressBookEntry {
  id: string
  client_id: string
  name1: string
  name2: string
  name3: string
  address: Record<string, unknown>
  gender?: string | null
  is_company?: boolean
  tax_deduction?: boolean | null
  emails: string[]
  salvage_buyer: boolean
  salvage_buyer_email: string
  bodyshops: Record<string, unknown>[]
  persons: Record<string, unknown>[]
}

export const addressBookIn = (store: Store) => store.collection<AddressBookEntry>('addressBookEntry')

/** Each company has an address book of its own. */
export const addressesOf = (store: Store, clientId: string | undefined): AddressBookEntry[] =>
  addressBookIn(store)
    .all()
    .filter(({ client_id }) => client_id === clientId)

/**
 * The given members are spread last, so they win over the defaults, even when a member is
 * explicitly undefined.
 */
const entry = (id: string, members: Partial<AddressBookEntry>): AddressBookEntry => ({
  id,
  client_id: 'nordlicht',
  name1: '',
  name2: '',
  name3: '',
  address: {},
  emails: [],
  salvage_buyer: false,
  salvage_buyer_email: '',
  bodyshops: [],
  persons: [],
  ...members,
})

const buyers = [
  ['Autoverwertung Harburg', 'Hamburg', 'ankauf@autoverwertung-harburg.example'],
  ['Export-Center Süd', 'Bremen', 'bids@export-center-sued.example'],
  ['Fahrzeughandel Lorenz', 'Hamburg', 'lorenz@fahrzeughandel.example'],
] as const

/** Everybody who plays a part in the sample cases, and who buys wrecks. */
export function createAddressBook(): AddressBookEntry[] {
  const people = (Object.keys(parties) as PartyName[]).map((name) => {
    const id = `contact-${name}`
    const { name1, name2, address, contact_person, bodyshop_details, gender, tax_deduction } = participantOf(
      '',
      id,
      name,
      [],
    )
    const email = address.contacts.find((contact) => contact.name === 'E-Mail')?.value
    // Only a gender of exactly null makes a company; undefined would count as a person.
    const title = { gender, is_company: gender === null, tax_deduction }
    return entry(id, {
      name1,
      name2,
      address,
      ...title,
      emails: email ? [email] : [],
      bodyshops: bodyshop_details,
      persons: contact_person,
    })
  })
  // Ids count from 1 in list order, so a buyer inserted at the top would take contact-buyer-1 and
  // shift the others.
  const salvageBuyers = buyers.map(([name1, city, email], index) =>
    entry(`contact-buyer-${index + 1}`, {
      name1,
      address: { street: '', number: '', postalcode: '', city },
      emails: [email],
      salvage_buyer: true,
      salvage_buyer_email: email,
    }),
  )
  return [...people, ...salvageBuyers]
}
