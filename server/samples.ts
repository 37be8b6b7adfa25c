import { offices } from './samples/settings.ts'
import { clients, createUsers } from './samples/users.ts'
import type { Store } from './store.ts'

/** Fills an empty store with the sample data; a store that has been worked with stays as it is. */
export function fillWithSamples(store: Store): void {
  const state = store.collection<{ version: number }>('samples')
  if (state.get('state')) return
  fill(store, 'user', createUsers())
  fill(store, 'client', clients)
  fill(store, 'office', offices)
  state.set('state', { version: 1 })
}

function fill(store: Store, kind: string, items: { id: string }[]): void {
  for (const item of items) store.collection(kind).set(item.id, item)
}
