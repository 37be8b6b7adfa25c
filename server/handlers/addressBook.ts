/*
 * Answers requests for the address book of the client in the session. Reads, changes and deletions
 * of a single entry first look it up among that client's own entries, so an entry of another
 * client is answered like one that does not exist. Lists and searches filter the same entries in
 * memory.
 */
import { randomUUID } from 'node:crypto'
import { fail, Refusal, success, type Call, type Handlers } from '../handler.ts'
import { addressBookIn, addressesOf, type AddressBookEntry } from '../samples/addressBook.ts'

const entries = ({ world }: Call) => addressBookIn(world.store)
const ownEntries = ({ world, session }: Call): AddressBookEntry[] => addressesOf(world.store, session.clientId)

function entryOf(call: Call): AddressBookEntry {
  const entry = ownEntries(call).find(({ id }) => id === call.parameters.contactId)
  if (!entry) throw new Refusal(404, fail('addressbook.entry.not.found'))
  return entry
}

/** Looks for a text in the names and addresses of an entry, or in one field: name1:Hahn, or name1:"Hahn". */
function matches(entry: AddressBookEntry, search: string): boolean {
  const [, field = '', value = ''] = /^(\w+):(.*)$/s.exec(search) ?? []
  // Without id and client_id among the visible fields, a search such as id:5 is taken as plain
  // text.
  const { id: _id, client_id: _client, ...visible } = entry
  const { street, number, postalcode, city } = entry.address ?? {}
  const words = [entry.name1, entry.name2, entry.name3, street, number, postalcode, city, entry.emails].join(' ')
  // A field is searched in its JSON form, so lists and nested values are covered too. For
  // name1:"Hahn" the quotes are removed first. An empty search is contained in any text and finds
  // all entries.
  const [where, text] = Object.hasOwn(visible, field)
    ? [JSON.stringify(visible[field as 'name1']), value.replace(/^"(.*)"$/s, '$1')]
    : [words, search]
  return where.toLowerCase().includes(text.toLowerCase())
}

const search = (call: Call) => {
  const found = ownEntries(call).filter((entry) => matches(entry, call.query.search ?? ''))
  return success({ contacts: found.map((contact) => ({ contact })) })
}

const part = (list: 'persons' | 'bodyshops', idName: string) => (call: Call) => {
  const items = entryOf(call)[list]
  const id = call.parameters[idName]
  return success(id ? items.find((item) => item.id === id) : items)
}

export const addressBookHandlers: Handlers = {
  addressbookContacts: {
    GET: (call) => (call.parameters.contactId ? success({ contact: entryOf(call) }) : search(call)),
    POST: (call) => {
      // The id and client come after the body, so values sent for them are overwritten.
      const entry = { ...(call.body as AddressBookEntry), id: randomUUID(), client_id: call.session.clientId! }
      return success({ contact: entries(call).set(entry.id, entry) })
    },
    PUT: (call) => {
      const { id, client_id } = entryOf(call)
      return success({ contact: entries(call).set(id, { ...(call.body as AddressBookEntry), id, client_id }) })
    },
    DELETE: (call) => success(entries(call).delete(entryOf(call).id)),
  },
  addressbookContactsPagination: { GET: search },
  addressbookContactsFilterBySalvageBuyer: { GET: search },
  addressbookContactsPerson: { GET: part('persons', 'personId') },
  addressbookContactsBodyshop: { GET: part('bodyshops', 'bodyshopId') },
}
