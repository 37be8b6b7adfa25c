/*
 * Runs the whole way from the filled form to the sent request against a simulated server, with
 * dialogs that the tests answer. Most tests start an action and its dialog answer together in one
 * Promise.all, because the action stays pending until the dialog is answered. They then compare
 * what the server received, what it stored and what the page shows. Faults are set on the server
 * by resource name, to see what remains after a refusal or a lost answer.
 */
import dayjs from 'dayjs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { nextTick } from 'vue'
import type { ModalData } from '../../shell/appState.ts'
import { keepEntry } from '../../testing/keepEntry.ts'
import type { RequestCheck } from '../records.ts'
import { offerTo, openSalvage } from '../testing/openSalvage.ts'
import { missingIn } from './missingData.ts'

const accepting = { answer: 'USER_OK' }
/**
 * An offer whose validity is a date that many minutes from now; a negative number gives one that
 * is over. The hours are null because only one of the two ways may be set.
 */
const until = (minutes: number) => ({
  ...offerTo('cartv'),
  valid_for_hours: null,
  valid_until: dayjs().add(minutes, 'minute').toISOString(),
})

test('a request goes out after its preview, once, also after a double tap', async () => {
  const { tab, dialogs, control, market } = await openSalvage({ salvage: offerTo('cartv', 'wom') })
  // An answer without USER_OK ends at the preview, so no order to send may reach the server.
  await Promise.all([tab.prepareSalvage(), dialogs.answer()])
  expect(control.received('caseSalvageSchedule')).toEqual([])

  // Both calls start in the same tick. The first sets its busy flag before it awaits anything, so
  // the second returns at once and a single preview opens.
  const [, , preview] = await Promise.all([tab.prepareSalvage(), tab.prepareSalvage(), dialogs.answer(accepting)])
  expect(preview.parameters.parameters).toMatchObject({ protocolData: { cartv: {}, wom: { offer: {} } } })
  expect(control.received('caseSalvageSchedule')).toHaveLength(1)
  expect([market('cartv').getState(), tab.slideIndex.value, dialogs.shown]).toEqual(['SCHEDULED', 0, []])
})

test('nothing is prepared while the server lacks an entry', async () => {
  // Replaces the step that reports whether all entries are saved. With false, prepareSalvage must
  // stop before it asks the server for its check.
  const steps = { areEntriesSaved: async () => false }
  const { tab, dialogs, control } = await openSalvage({ salvage: offerTo('cartv'), steps })
  await tab.prepareSalvage()
  expect([dialogs.shown[0]!.title, control.received('caseSalvageRequest')]).toEqual(['Not everything is saved', []])
})

test('entries that only the device has are named before bidders are asked without them', async () => {
  const { tab, dialogs, control, services, caseId } = await openSalvage({ salvage: offerTo('cartv') })
  // Keeps an entry for another page of the same case, which is why the dialog has to name it.
  // Answering without consent ends the preparation before the check.
  keepEntry(services, `/inner/case/edit-vehicle-data/${caseId}`, 'Mileage')
  const [, entries] = await Promise.all([tab.prepareSalvage(), dialogs.answer()])
  expect([entries.text.includes('Mileage'), control.received('caseSalvageRequest')]).toEqual([true, []])
})

test('what is missing is listed once and marked until it is entered; a past date waits for its turn', async () => {
  // Two things are wrong here: the postcode is missing and the date has passed. Missing entries
  // are looked at first, so one dialog with one line is expected and none for the date.
  const salvage = { ...until(-5), wom_selected: true, location_postalcode: null }
  const { tab, dialogs, services } = await openSalvage({ salvage })
  await tab.prepareSalvage()
  expect(dialogs.shown.map(({ parameters }) => (parameters.message as ModalData).lines)).toEqual([
    [{ id: 'missing.salvage.location_postalcode', text: 'Postcode of the vehicle’s location' }],
  ])
  // The mark needs both a miss in the last check and an empty field. That is why entering the
  // postcode clears it below without a new check.
  expect([tab.markOf('location_postalcode').hint, services.state.loading]).toEqual(['salvage.missing', false])
  await tab.saveEntry('location_postalcode', '20457')
  expect(tab.markOf('location_postalcode')).toEqual({})
})

test('only CarValue marks its own fields, and a market without an error marks none', () => {
  const lacking = (error: boolean, ...names: string[]) => ({
    error,
    errors: names.map((name) => `missing.salvage.${name}`),
  })
  // The date is lacking for two markets and must come out once. The entry of wom has error false,
  // so its postcode must not come out at all.
  const { salvageErrors, members } = missingIn({
    carvalue: lacking(true, 'cv_vat_type', 'valid_until'),
    wom: lacking(false, 'location_postalcode'),
    cartv: lacking(true, 'valid_until', 'cv_vat_rate'),
  } as RequestCheck)
  // The errors of cartv come before those of carvalue, although carvalue stands first in the
  // input.
  expect(salvageErrors).toEqual(lacking(true, 'valid_until', 'cv_vat_rate', 'cv_vat_type').errors)
  // cv_vat_rate is listed as an error but not marked, because cartv named it; cv_vat_type is
  // marked, because carvalue did.
  expect([...members]).toEqual(['valid_until', 'cv_vat_type'])
})

test('a time that is over is asked for anew, and nothing is sent', async () => {
  const { tab, dialogs, control, stored } = await openSalvage({ salvage: until(-5) })
  // Day.js can't read "soon" as a date, so the validity is left as it was and no PATCH goes out.
  await Promise.all([tab.prepareSalvage(), dialogs.answer({ ...accepting, selectedDate: 'soon' })])
  expect(control.received('caseSalvage', 'PATCH')).toEqual([])
  await Promise.all([tab.prepareSalvage(), dialogs.answer({ ...accepting, selectedDate: '2099-02-03T23:59' })])
  // The chosen text has no time zone and is read as local time. The month in the Date constructor
  // counts from 0, so 1 is February.
  expect(stored().salvage.valid_until).toBe(new Date(2099, 1, 3, 23, 59).toISOString())
  expect(control.received('caseSalvageSchedule')).toEqual([])
})

// An answer counts only with both a good status and a known result code, so the second row fails
// on its code alone. In the third the order has arrived and just its answer is lost: the page
// reads the state again and shows SCHEDULED.
test.each([
  [{ kind: 'fail', status: 200, body: { resultCode: 'Busy', responseStatus: 503 } }, 'Request not sent', 'INITIAL'],
  [{ kind: 'fail', status: 200, body: { resultCode: 'Busy', responseStatus: 200 } }, 'Request not sent', 'INITIAL'],
  [{ kind: 'break', after: true }, 'Request not confirmed', 'SCHEDULED'],
] as const)('sending that meets %j is told, and the page shows how the request stands', async (fault, title, state) => {
  const { tab, dialogs, control, market, services } = await openSalvage({ salvage: offerTo('cartv') })
  control.disturb('caseSalvageSchedule', fault, Infinity)
  await Promise.all([tab.prepareSalvage(), dialogs.answer(accepting)])
  expect([dialogs.shown[0]!.title, market('cartv').getState(), services.state.loading]).toEqual([title, state, false])
})

test('less than six hours bring a warning, until the user has once gone on in spite of it', async () => {
  const { tab, dialogs, services } = await openSalvage({ salvage: until(-5) })
  expect(tab.expireWarning.value).toBe(true)
  // Only Date is faked: the clock stands still, while real timers go on for the dialogs and the
  // simulated server.
  const now = vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  onTestFinished(() => void now.useRealTimers())
  async function warnsOf(minutes: number): Promise<boolean> {
    tab.salvageData.valid_until = until(minutes).valid_until
    await nextTick()
    return tab.expireWarning.value
  }
  // With the clock standing still, 360 minutes are exactly the limit of six hours, which is not
  // before it and gives no warning; 359 are.
  expect([await warnsOf(360), await warnsOf(359)]).toEqual([false, true])
  await Promise.all([tab.prepareSalvage(), dialogs.answer()])
  // The second value shows that the choice is remembered: ten minutes would warn otherwise.
  expect([tab.expireWarning.value, await warnsOf(10)]).toEqual([false, false])
  expect(services.storage.getStorage().expireWarningHide).toBe(true)
})

test('a choice of hours becomes a date, and shows only when the server has it', async () => {
  const { tab, control, stored } = await openSalvage({ salvage: until(60) })
  const before = tab.salvageData.valid_until
  // Fails the first save only; the same call below goes through.
  control.disturb('caseSalvage', { kind: 'fail', status: 500 })
  await expect(tab.calculateDateTimeForRequest({ code: 48 })).rejects.toThrow()
  expect(tab.salvageData.valid_until).toBe(before)
  await tab.calculateDateTimeForRequest({ code: 48 })
  // The difference is taken in fractions of an hour, and one digit of closeness allows about three
  // minutes for the run of the test.
  expect(dayjs(String(stored().salvage.valid_until)).diff(dayjs(), 'hour', true)).toBeCloseTo(48, 1)
})

test.each([
  ['READY', 'CarValue has cancelled the request.', 'CANCELLED'],
  ['TRANSFERRING', 'CarValue can’t cancel the request now.', 'TRANSFERRING'],
])('cancelling in the state %s asks first, and tells what came of it', async (cv_state, text, state) => {
  const { tab, dialogs, control, market } = await openSalvage({ salvage: { cv_state } })
  // Any answer but USER_OK keeps the request, so the server must not hear of it.
  await Promise.all([tab.cancelRequest('carvalue'), dialogs.answer('USER_CANCEL')])
  expect(control.received('caseSalvageCancelMarket')).toEqual([])
  await Promise.all([tab.cancelRequest('carvalue'), dialogs.answer('USER_OK')])
  expect([dialogs.shown[0]!.text, market('carvalue').getState()]).toEqual([expect.stringContaining(text), state])
})

test('a failed request can be reset; a refusal reaches the caller', async () => {
  const { tab, dialogs, market } = await openSalvage({ salvage: { ct_state: 'ERROR_TRANSFERRING' } })
  const reset = () => Promise.all([tab.resetRequest('cartv'), dialogs.answer('USER_OK')])
  await reset()
  expect(market('cartv').getState()).toBe('INITIAL')
  // The market is INITIAL by now, so the server refuses the second reset, and the rejection has to
  // come through to whoever called.
  await expect(reset()).rejects.toMatchObject({ status: 422 })
})
