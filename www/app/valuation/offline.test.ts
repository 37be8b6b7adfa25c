/*
 * Runs valuation edits against a case kept on the device and, in the last test, against the
 * server. `onDevice` plants a stored case with a valuation and two items of equipment, and returns
 * readers for the stored data and for the recorded changes. The tests compare both, because an
 * edit has to show in the record and also be noted for the server.
 */
import { expect, test } from 'vitest'
import type { OfflineChange } from '../offline/store/types.ts'
import { withStoredCase } from '../offline/testing/storedCase.ts'
import { patchEquipment } from './patchEquipment.ts'
import { withValuation } from './services.ts'
import { loadValuation, openValuation } from './testing/openValuation.ts'

const fitted = { model: 'valuation_install_date', service: 'ValuationService', kind: 'additional' }

async function onDevice() {
  const app = await withStoredCase((record) => {
    record.valuationData = { valuation: { date: '2026-01-01' }, vehicle: { count_owner: 2 } }
    record.valuationEquipment = { additional: [{ zav_id: 12 }, { zav_id: 13, valuation_install_date: '2020-01-01' }] }
  })
  // patchEquipment takes the case id from the navigation, so a page of the case must be open
  // before it is called.
  await app.services.navigation.go('inner.case-view', { caseId: app.caseId })
  const changes = () => Object.values(app.stored<Record<string, OfflineChange>>('changes'))
  return { ...app, services: withValuation(app.services), changes }
}

test('a valuation on the device is read and stored there, and undoes no other edit', async () => {
  const { services, caseId, stored, changes, control } = await onDevice()
  const valuation = await loadValuation(services, caseId)
  expect([valuation.hasState('LOADED'), valuation.isDateSet()]).toEqual([true, true])
  // An edit of the case between loading and storing the valuation. Storing must not write back the
  // older state of the record.
  await services.caseService.patch(caseId, [{ op: 'replace', path: 'admin_data/claim_number', value: 'NEW' }])
  await valuation.storeProperty('valuation.tax_type_doc', 'neutral')
  await valuation.deleteProperty('vehicle.count_owner')

  expect(valuation.getProperty('valuation.tax_type_doc')).toBe('neutral')
  // The deleted property remains in the stored record as an empty text.
  expect(stored('valuationData')).toMatchObject({
    valuation: { tax_type_doc: 'neutral' },
    vehicle: { count_owner: '' },
  })
  expect(stored('admin_data.claim_number')).toBe('NEW')
  // Both valuation edits gather in a single change, with their operations in the order they were
  // made.
  expect(changes()).toMatchObject([
    { service: 'ValuationService', method: 'patch', params: [caseId, [{ op: 'replace' }, { op: 'remove' }]] },
  ])
  // Neither loading nor storing asked the server for the valuation.
  expect(control.received('caseValuation')).toEqual([])
})

test('dates of equipment gather by item, and reach the item whose id is a number', async () => {
  const { services, stored, changes } = await onDevice()
  // The id is passed as text while the record holds numbers, so "12" has to find the item 12.
  const save = (zavId: string, text: string) => patchEquipment(services, { ...fitted, zavId }).save(text)
  await save('12', '2024-05-01')
  await save('12', '2.5.2024')
  await save('13', '')
  // No item has this id: the stored list stays as it is, but the change is still recorded.
  await save('99', '2024-05-01')
  expect(stored('valuationEquipment.additional')).toEqual([
    { zav_id: 12, valuation_install_date: '2.5.2024' },
    { zav_id: 13, valuation_install_date: '' },
  ])
  // The two dates of item 12 share one change; items 13 and 99 have one each.
  expect(changes().map(({ params }) => (params[1] as unknown[]).length)).toEqual([2, 1, 1])
})

test('online a date goes to the server as typed, and what is no date goes nowhere', async () => {
  const { services, caseId, control, dialogs } = await openValuation()
  await services.navigation.go('inner.case-view', { caseId })
  const { save } = patchEquipment(services, { ...fitted, kind: 'optional', zavId: '101' })
  // A timestamp, the form used in e-mails, and a month with its year: all three count as dates and
  // are sent without being rewritten.
  const dates = ['2024-05-01T10:00:00Z', 'Tue, 3 Mar 2026 10:00:00 +0100', '5/2024']
  // The last three are refused: a text that is no date, a 31st of February and a 13th month.
  for (const text of [...dates, 'abc 5', '31.2.2024', '13/2024']) await save(text)
  const sent = control.received('caseValuationEquipment').map(({ body }) => (body as { value: string }[])[0]!.value)
  expect(sent).toEqual(dates)
  // Three refusals leave one dialog in the list.
  expect(dialogs.shown.map(({ title }) => title)).toEqual(['This is no date'])
})
