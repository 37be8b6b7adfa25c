import { createAddressBook } from './samples/addressBook.ts'
import { createCases, createContracts, createPhotos } from './samples/cases.ts'
import { createInboxOrders } from './samples/inbox.ts'
import { offices } from './samples/settings.ts'
import { clients, createUsers } from './samples/users.ts'
import type { Store } from './store.ts'

/** The sample data by kind of record. */
const samples: Record<string, () => { id: string }[]> = {
  user: createUsers,
  client: () => clients,
  office: () => offices,
  case: createCases,
  contract: createContracts,
  inboxOrder: createInboxOrders,
  addressBookEntry: createAddressBook,
}

/** Fills in each kind of sample data once; what has been worked with since stays as it is. */
export function fillWithSamples(store: Store): void {
  const filled = store.collection('filledSamples')
  for (const [kind, create] of Object.entries(samples)) {
    if (filled.get(kind)) continue
    for (const item of create()) store.collection(kind).set(item.id, item)
    filled.set(kind, {})
  }
  if (filled.get('photo')) return
  for (const { id, type, text } of createPhotos()) store.setFile(id, type, Buffer.from(text))
  filled.set('photo', {})
}
