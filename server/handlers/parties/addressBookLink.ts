import { randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'
import { isSameCompany } from '../../companyNames.ts'
import { ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import type { ContractParty } from '../../contracts/contract.ts'
import { partyOf } from '../../contracts/fromCase.ts'
import { addressBookIn, type AddressBookEntry } from '../../samples/addressBook.ts'
import type { Participant } from '../../samples/caseRecord.ts'
import { blankParticipant } from '../../samples/parties.ts'
import { changeParticipant } from './access.ts'

type Details = Record<string, unknown>[]
type Shared = Pick<Participant, 'name1' | 'name2' | 'name3' | 'address'>

const entries = ({ world }: Call) => addressBookIn(world.store)

function findEntry(call: Call, { contact_id }: Participant): AddressBookEntry | undefined {
  const entry = typeof contact_id === 'string' ? entries(call).get(contact_id) : undefined
  return entry?.client_id === call.session.clientId ? entry : undefined
}

function linkedEntry(call: Call, participant: Participant): AddressBookEntry {
  const entry = findEntry(call, participant)
  if (!entry) throw new Refusal(404, { resultCode: 'AddressBookEntryNotFound' })
  return entry
}

/** An entry may lack members that every party has. */
const sharedOf = ({ name1 = '', name2 = '', name3 = '', address }: AddressBookEntry): Shared => ({
  name1,
  name2,
  name3,
  address: { ...blankParticipant('', '', []).address, ...address },
})

/** Empty contact rows make no difference, nor does the language in which a country is named. */
const compared = ({ name1, name2, name3, address }: Shared) => [
  [name1, name2, name3, address.street, address.number, address.postalcode, address.city, address.country.code],
  address.contacts.filter(({ value }) => value),
]

export function differsFromEntry(call: Call, participant: Participant): boolean {
  const entry = findEntry(call, participant)
  return entry !== undefined && !isDeepStrictEqual(compared(sharedOf(entry)), compared(participant))
}

/** As far as an address is known. */
function isElsewhere(own: ContractParty, other: ContractParty): boolean {
  // Some write the number behind the street.
  const houseOf = ({ street, houseNumber }: ContractParty): string => [street, houseNumber].filter(Boolean).join(' ')
  return own.street ? houseOf(own) !== houseOf(other) : Boolean(own.city) && own.city !== other.city
}

/** Those of another entry go; what was entered for this party stays. */
function joinDetails(own: Details, offered: Details, contact_id: string, name: string): Details {
  const kept = own.filter((item) => !item.contact_id || item.contact_id === contact_id)
  const added = offered.filter((item) => !kept.some((other) => other[name] === item[name]))
  return [...kept, ...added.map(({ entered_for: _former, ...item }) => ({ ...item, id: randomUUID(), contact_id }))]
}

/** Fills a party with the entry that it has just been linked to. */
export function takeEntry(call: Call, participant: Participant, formerLink: unknown): void {
  const entry = linkedEntry(call, participant)
  const shared = structuredClone(sharedOf(entry))
  const isUnknown = !participant.address.street && !participant.address.city
  // A number noted before anybody was known is this person's; that of a former address is somebody else's.
  const noted = !formerLink && isUnknown ? participant.address.contacts.filter(({ value }) => value) : []
  for (const row of noted) {
    const { contacts } = shared.address
    if (contacts.some(({ value }) => value === row.value)) continue
    const free = contacts.find(({ name, value }) => name === row.name && !value)
    if (free) free.value = row.value
    else contacts.push(row)
  }
  // Contact persons and rates of the body shop that was entered before are not this one's.
  const isSomebodyElse = isUnknown
    ? !isSameCompany(participant.name1, shared.name1)
    : participant.name1 !== shared.name1 && isElsewhere(partyOf(participant), partyOf(shared))
  const [persons, bodyshops] = isSomebodyElse ? [[], []] : [participant.contact_person, participant.bodyshop_details]
  const { gender = null, is_company = false, tax_deduction = null } = entry
  Object.assign(participant, shared, { gender, is_company, tax_deduction })
  participant.contact_person = joinDetails(persons, entry.persons ?? [], entry.id, 'name1')
  participant.bodyshop_details = joinDetails(bodyshops, entry.bodyshops ?? [], entry.id, 'title')
}

/** The party's replace those of the same name or id. The others stay, since other cases may need them. */
const updatedDetails = (listed: Details, own: Details, name: string): Details => [
  ...listed.filter((item) => !own.some((other) => other[name] === item[name] || other.id === item.id)),
  ...own,
]

function writeEntry(call: Call, entry: Omit<AddressBookEntry, keyof Shared | 'emails'>, participant: Participant) {
  const { name1, name2, name3, address, gender, tax_deduction } = participant
  const emails = address.contacts.filter(({ name, value }) => name === 'E-Mail' && value).map(({ value }) => value)
  const own = { name1, name2, name3, address, emails, gender, is_company: participant.is_company === true }
  entries(call).set(entry.id, { ...entry, ...own, tax_deduction })
  Object.assign(participant, { contact_id: entry.id, modified: false })
  return ok({ participant })
}

export const addressBookLinkHandlers: Handlers = {
  caseParticipantAddressBook: {
    POST: (call) =>
      changeParticipant(call, (participant) => {
        // A request that comes twice makes one entry.
        if (findEntry(call, participant)) return ok({ participant })
        const entry = {
          id: randomUUID(),
          client_id: call.session.clientId!,
          salvage_buyer: false,
          salvage_buyer_email: '',
          persons: participant.contact_person,
          bodyshops: participant.bodyshop_details,
        }
        return writeEntry(call, entry, participant)
      }),
    PUT: (call) =>
      changeParticipant(call, (participant) => {
        const entry = linkedEntry(call, participant)
        const persons = updatedDetails(entry.persons ?? [], participant.contact_person, 'name1')
        const bodyshops = updatedDetails(entry.bodyshops ?? [], participant.bodyshop_details, 'title')
        return writeEntry(call, { ...entry, persons, bodyshops }, participant)
      }),
  },
}
