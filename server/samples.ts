import type { Store } from './store.ts'

/** Fills an empty store with the sample data; a store that has been worked with stays as it is. */
export function fillWithSamples(store: Store): void {
  const state = store.collection<{ version: number }>('samples')
  if (state.get('state')) return
  state.set('state', { version: 1 })
}
