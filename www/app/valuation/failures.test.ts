/*
 * Feeds failed answers to the handlers of the valuation service and checks the dialogs, the stored
 * contract and whether the run is repeated. Some answers are written by hand, others come from a
 * run. A handler that waits for the user is started in one `Promise.all` with the answer to its
 * dialog; awaited alone it would not settle.
 */
import { expect, test, vi } from 'vitest'
import { openValuation } from './testing/openValuation.ts'
import type { ValuationAnswer } from './types.ts'

const missing = (additional_data: object[]) => ({
  status: 'FAIL',
  additional_code: 'valuation.mandatory-field-missing',
  message: 'Data are missing',
  additional_data,
})

test('issues are listed by area, with one line for all tyres at the end', async () => {
  const { services } = await openValuation()
  const range = (field: string, data: object) => ({ location: 'VALUATION', field, message: 'OUT_OF_RANGE', data })
  // The areas are mixed here. The expected list has the participant first, then the two valuation
  // fields in their given order, and one line without an id for both axle entries. A minimum of 0
  // is not mentioned: 0 to 100 reads "at most 100", while 1 to 9 names both bounds.
  const answer = missing([
    range('mileage', { min: 0, max: 100 }),
    { location: 'AXLE', field: 'price' },
    { location: 'PARTICIPANT', id: 3, field: 'name', data: null },
    range('count_owner', { min: 1, max: 9 }),
    { location: 'AXLE', field: 'tread_depth_left_outer' },
  ])
  await expect(services.valuationService.valuationErrorHandler(answer)).rejects.toThrow('Data are missing')
  const { text, lines } = services.state.modalData
  expect(text).toBe('common.MandatoriesMissing')
  // Runs of non-breaking spaces become one plain space, so that the expected texts can be written
  // normally.
  expect(lines?.map((line) => [line.id, line.text.replaceAll(/\u00a0+/g, ' ')])).toEqual([
    ['issue_0', 'Parties - case.edit.valuation.mandatory.field.PARTICIPANT_3.name : is missing or not valid'],
    ['issue_1', 'Valuation - Mileage : must be at most 100'],
    ['issue_2', 'Valuation - Number of owners : must lie between 1 and 9'],
    [undefined, 'The tyres lack a tread depth or a price.'],
  ])
})

test('another failure shows the text of its code, else its message; "ERROR" is left to the caller', async () => {
  const { services, dialogs } = await openValuation()
  const { valuationErrorHandler } = services.valuationService
  expect(await valuationErrorHandler({ status: 'ERROR' })).toBeUndefined()
  expect(dialogs.shown).toEqual([])
  await expect(valuationErrorHandler(missing([]))).rejects.toThrow()
  // With no single issues to list, the text for `additional_code` is shown and not the message
  // 'Data are missing'. The code 'odd' below has no text, so there the message appears.
  expect(dialogs.shown[0]!.text).toBe('The valuation lacks some of its data.')
  await expect(valuationErrorHandler({ status: 'FAIL', additional_code: 'odd', message: 'No data' })).rejects.toThrow()
  expect(dialogs.shown[0]!.text).toBe('No data')
})

test('a back-dated run is repeated with its key only when the user confirms', async () => {
  // The valuation date is set to the first registration, which makes the run a back-dated one.
  const { services, dialogs, valuation } = await openValuation(({ valuation: entries, vehicle_data }) => {
    entries.date = vehicle_data.vehicle_first_registration
  })
  const answer = (await valuation.valuate()) as ValuationAnswer
  const handle = () => services.valuationService.valuationErrorHandler(answer, (key) => valuation.valuate(key))
  // An answer without a value counts as cancelling: the handler rejects and the run is not
  // repeated. The same failed answer can then be handled again.
  await Promise.all([expect(handle()).rejects.toMatchObject({ message: 'USER_CANCEL' }), dialogs.answer()])
  expect(valuation.isValuated()).toBe(false)
  await Promise.all([handle(), dialogs.answer('USER_OK')])
  expect(valuation.isValuated()).toBe(true)
})

test('a contract that is gone is forgotten before the run is repeated, and kept when that fails', async () => {
  const { services, dialogs, valuation, caseId, control } = await openValuation((record) => {
    record.valuation.dossier_id = '4711'
  })
  await expect(valuation.valuate()).rejects.toMatchObject({ status: 409, data: { resultCode: 'ContractNotAvailable' } })
  const section = valuation.getData()!.valuation
  const repeat = vi.fn(() => valuation.valuate())
  const handle = () => services.valuationService.handleNoZavContractError(caseId, section, repeat)

  // The request fails after the user has agreed. The second answer closes the dialog about that
  // failure; the contract number is still there and `repeat` was not called.
  control.disturb('caseValuation', { kind: 'fail', status: 500 })
  const [, asked] = await Promise.all([handle(), dialogs.answer('USER_OK')])
  expect(asked.text).toContain('4711')
  await dialogs.answer()
  expect([section.dossier_id, repeat.mock.calls.length]).toEqual(['4711', 0])

  // 'USER_CANCEL' does not end the matter in this dialog: the contract is cleared and the run
  // repeated all the same.
  await Promise.all([handle(), dialogs.answer('USER_CANCEL')])
  expect([section.dossier_id, valuation.isValuated()]).toEqual([null, true])
})

test('missing tyre data lead to the tyres', async () => {
  const { services, dialogs, caseId } = await openValuation()
  const { navigation, valuationService, state } = services
  await navigation.go('inner.case-view', { caseId })
  // A missing field outside the axles opens nothing; only the second call, with an `AXLE` entry,
  // offers the link.
  await valuationService.checkAndHandleMissingTiresData(missing([{ location: 'VALUATION' }]))
  expect(dialogs.shown).toEqual([])
  await valuationService.checkAndHandleMissingTiresData(missing([{ location: 'AXLE' }]))
  const [link] = state.modalData.links!
  expect(link!.url).toBe(`/inner/case/edit-vehicle-data/${caseId}?vehicle-tires`)
  link!.follow!()
  // `follow` is not awaited, so the route is polled until the navigation has arrived.
  await vi.waitUntil(() => navigation.router.currentRoute.value.fullPath === link!.url, { timeout: 15_000 })
})
