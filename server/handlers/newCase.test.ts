import { expect, test } from 'vitest'
import type { Call } from '../handler.ts'
import { fillWithSamples } from '../samples.ts'
import { Store } from '../store.ts'
import { createCase } from './newCase.ts'

test.each([
  ['karosserie-hahn', 'office-hahn', ['KH-1', 'KH-2']],
  ['seeland', 'office-biel', ['BI-0143', 'BI-0144']],
])('new cases of %s are counted on, the first with the sign of its office', (clientId, office_id, numbers) => {
  const store = new Store(':memory:')
  fillWithSamples(store)
  const call = { world: { store }, session: { clientId } } as Call
  expect(numbers.map(() => createCase(call, { office_id }).admin_data.case_no)).toEqual(numbers)
  store.close()
})
