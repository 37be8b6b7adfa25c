/*
 * Checks how createCase numbers a new case and which tax rate it starts with. Each run opens its
 * own in-memory store, fills it with samples, and passes a call holding just the store and a
 * session. Any office, settings or rates a test needs are written before the case is created,
 * because createCase works them out from the store at that moment.
 */
import { expect, test } from 'vitest'
import type { Call } from '../handler.ts'
import { rateSetsIn } from '../costRates/rateSets.ts'
import { changeCustomerSettings } from '../customerSettings.ts'
import { fillWithSamples } from '../samples.ts'
import { Store } from '../store.ts'
import { createCase } from './newCase.ts'

// The two nordlicht rows share a company but expect separate series, 4104 and 2088, since each
// office counts by itself.
test.each([
  ['karosserie-hahn', 'office-hahn', ['KH-1', 'KH-2']],
  ['seeland', 'office-biel', ['BI-0143', 'BI-0144']],
  ['nordlicht', 'office-hamburg', ['HH-4104', 'HH-4105']],
  ['nordlicht', 'office-bremen', ['HB-2088', 'HB-2089']],
])('new cases of %s are counted on, the first with the sign of its office', (clientId, office_id, numbers) => {
  const store = new Store(':memory:')
  fillWithSamples(store)
  const call = { world: { store }, session: { clientId } } as Call
  // The order of the calls matters: createCase stores its record, so the second call finds the
  // first number in use and goes one higher.
  expect(numbers.map(() => createCase(call, { office_id }).admin_data.case_no)).toEqual(numbers)
  store.close()
})

test('who numbers cases in a way of his own, also the first, goes on with that in his office', () => {
  const store = new Store(':memory:')
  fillWithSamples(store)
  const call = { world: { store }, session: { clientId: 'karosserie-hahn' } } as Call
  const created = (data: object) => createCase(call, { office_id: 'office-hahn', ...data }).admin_data.case_no
  // "2027/001" begins with no office sign, so it counts among the office's own numbers. It splits
  // into "2027/" and "001", and 2 is padded to three digits again.
  expect([created({ admin_data: { case_no: '2027/001' } }), created({})]).toEqual(['2027/001', '2027/002'])
  store.collection('office').set('office-kiel', { id: 'office-kiel', officeCode: 'KI', clientId: 'karosserie-hahn' })
  // The later spread replaces the default office. The new office has no cases, and the "2027/"
  // series belongs to the other office, so its sign starts at 1.
  expect(created({ office_id: 'office-kiel' })).toBe('KI-1')
  store.close()
})

test('behind a long number that somebody typed, new cases get one each', () => {
  const store = new Store(':memory:')
  fillWithSamples(store)
  const call = { world: { store }, session: { clientId: 'seeland' } } as Call
  // Without an office the number follows the highest of the whole company. This one lies above
  // 2^53, where a plain number could no longer tell neighbours apart.
  createCase(call, { admin_data: { case_no: 'S-4711000012345678901' } })
  const numbers = [1, 2].map(() => createCase(call).admin_data.case_no)
  expect(numbers).toEqual(['S-4711000012345678902', 'S-4711000012345678903'])
  store.close()
})

// A company's own rate counts only with hasOwnVat and for CH here, so the DE rate leaves 8.1. In
// the rate set null means nothing was chosen, while 0 is a real rate and wins over 7.7.
test.each([
  [{}, null, 8.1],
  [{ vatRates: { CH: 7.7 } }, null, 8.1],
  [{ hasOwnVat: true, vatRates: { DE: 16 } }, null, 8.1],
  [{ hasOwnVat: true, vatRates: { CH: 7.7 } }, null, 7.7],
  [{ hasOwnVat: true, vatRates: { CH: 7.7 } }, 0, 0],
])(
  'with the settings %o and %s in its default rates a new case has the tax rate of its calculations',
  (settings, vatRate, rate) => {
    const store = new Store(':memory:')
    fillWithSamples(store)
    changeCustomerSettings(store, 'seeland', settings)
    for (const { id, clientId, isDefault } of rateSetsIn(store).all())
      if (clientId === 'seeland' && isDefault)
        rateSetsIn(store).update(id, ({ factors }) => void (factors.CalculationFactor!.vatRate = vatRate))
    const call = { world: { store }, session: { clientId: 'seeland' } } as Call
    expect(createCase(call).result.vehicle.tax_percentage).toBe(rate)
    store.close()
  },
)
