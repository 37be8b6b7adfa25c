/*
 * Checks how edits of the vehicle become patch operations and what happens on their way to the
 * server. Some tests call the pure functions directly; the others open a page whose test server
 * can be told to fail or delay requests. There `page.save` turns a value into its stored form and
 * sends it as a `casePatch`, `lastSent` shows the operations, and `stored()` shows what the server
 * holds afterwards.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { caseFieldOperations } from './saving.ts'
import { paintMethodOf, saveVehicleFirstRegistration, specialDates } from './technical/technicalData.ts'
import { openVehiclePage } from './testing/openVehiclePage.ts'

/**
 * The one path for which a text without a code is stored under the code `custom`.
 */
const tyres = 'vehicle_data/vehicle_state_tires'
const flat = (path: string, code: string, value: string) => [
  { op: 'replace', path: `${path}_code`, value: code },
  { op: 'replace', path: `${path}_value`, value },
]
const removed = (path: string) => [
  { op: 'remove', path: `${path}_code` },
  { op: 'remove', path: `${path}_value` },
]

// Arguments three and four count by being given, not by being true, hence the row with two `false`
// flags that still yields the flat pair. Flat codes become text, so 4 is sent as '4', while a
// nested choice keeps the number. Code 0 removes a flat choice, whereas a plain 0 is a value and
// is stored.
test.each<[string, Parameters<typeof caseFieldOperations>, unknown]>([
  ['a typed state of the tyres', [tyres, 'porous', true, true], flat(tyres, 'custom', 'porous')],
  ['a listed state of the tyres', [tyres, { code: 'new', value: 'New' }, true, true], flat(tyres, 'new', 'New')],
  ['no state of the tyres', [tyres, undefined, true, true], removed(tyres)],
  ['the empty entry of a list', ['a/b', { code: 0, value: '-' }, true, true], removed('a/b')],
  ['a choice whose flags are given as false', ['a/b', { code: 4, value: 'x' }, false, false], flat('a/b', '4', 'x')],
  [
    'a nested choice',
    ['a/b', { code: 4, value: 'x' }, true],
    [
      { op: 'replace', path: 'a/b/code', value: 4 },
      { op: 'replace', path: 'a/b/value', value: 'x' },
    ],
  ],
  ['zero', ['a/b', 0], [{ op: 'replace', path: 'a/b', value: 0 }]],
  ['null', ['a/b', null], [{ op: 'remove', path: 'a/b' }]],
])('the edits for %s', (_, args, operations) => {
  expect(caseFieldOperations(...args)).toEqual(operations)
})

test('a member of the vehicle is stored in the form that the server keeps', async () => {
  const { page, lastSent } = await openVehiclePage()
  const path = 'vehicle_data/note'
  // Only the first entry reaches the server: the empty one and the one whose code is the text
  // 'null' drop out, leaving `{ A: 'a' }`.
  const list = [{ code: 'A', value: 'a' }, null, { code: 'null', value: '' }]
  for (const [value, operation] of [
    ['', { op: 'remove', path }],
    [null, { op: 'replace', path, value: null }],
    [
      { code: 'A', value: 'a' },
      { op: 'replace', path, value: 'A' },
    ],
    [list, { op: 'replace', path, value: { A: 'a' } }],
  ]) {
    await page.save('note', value)
    expect(lastSent('casePatch')).toEqual([operation])
  }

  // `setProperty` changes only the case on the page; `saveCaseFields` then reads the value from
  // there and turns the dots of the path into slashes.
  page.case2.setProperty('vehicle_damage.inner.part', true)
  await page.saveCaseFields(['vehicle_damage.inner.part'])
  expect(lastSent('casePatch')).toEqual([{ op: 'replace', path: 'vehicle_damage/inner/part', value: true }])
})

test('a slow edit is not overtaken by the next, and a refused one holds nothing up', async () => {
  const { page, control, stored } = await openVehiclePage()
  // The disturbances are used up in order: 60 is refused, 70 is delayed and 80 passes normally.
  // Were the saves sent side by side, the late 70 would overwrite 80.
  control.disturb('casePatch', { kind: 'fail', status: 500 })
  control.disturb('casePatch', { kind: 'delay', milliseconds: 150 })
  // `allSettled` is needed because the first save rejects, and `Promise.all` would stop waiting
  // there.
  const ends = await Promise.allSettled([60, 70, 80].map((power) => page.save('vehicle_power', power)))
  expect(ends.map(({ status }) => status)).toEqual(['rejected', 'fulfilled', 'fulfilled'])
  expect(stored().vehicle_power).toBe(80)
  expect(page.vehicleData).toMatchObject({ vehicle_power: 80, vehicle_corresponding_power: 109 })
})

test('a refusal inside an answer fails the save; the check of the field runs, the callback does not', async () => {
  const { page, control } = await openVehiclePage()
  const [check, callback] = [vi.fn(), vi.fn()]
  page.complimentaryOnSaveChecks.vehicle_vin = check
  // The status is 200, so only the body tells of the refusal; `patch` has to look into the answer
  // and throw.
  control.disturb('casePatch', { kind: 'fail', status: 200, body: { resultCode: 'Refused' } })
  await expect(page.save('vehicle_vin', 'X', undefined, callback)).rejects.toMatchObject({
    data: { resultCode: 'Refused' },
  })
  // The check runs in a `finally` and so also after a refusal; the callback stands behind the
  // patch and is skipped when that throws.
  expect([check.mock.calls.length, callback.mock.calls.length]).toEqual([1, 0])
})

test('edits wait for an unreadable date, say so, and follow when it is right', async () => {
  const { page, dialogs, stored } = await openVehiclePage()
  const saveDate = page.autoSave.saveDate('vehicle_data/vehicle_last_registration', 'dateConvertFormats')
  await saveDate('soon')
  await dialogs.answer()
  expect(await page.save('vehicle_color', 'Mauve')).toBe(false)
  await dialogs.answer()
  // An empty value is not held back by the wrong date, so the plate is removed at once while the
  // colour is still waiting.
  await page.save('vehicle_plate_number', '')
  expect(stored().vehicle_plate_number).toBeNull()
  expect(stored().vehicle_color).not.toBe('Mauve')

  await saveDate('2024-03-05')
  // The corrected date clears the error, and a watcher then sends the waiting save. The test has
  // no promise for that save, so it polls.
  await expect.poll(() => stored().vehicle_color).toBe('Mauve')
})

test('choice fields follow the case, and claim no finding that nobody has made', async () => {
  const vehicle = { vehicle_emission_code: 'GONE', vehicle_power_unit_code: null, vehicle_gearbox_type_code: 'manual' }
  const { page } = await openVehiclePage({ vehicle })
  // A code missing from its list gives null, an empty power unit falls back to kW, and an unrated
  // general state stays an empty choice instead of a first grade.
  expect(page._models).toMatchObject({
    emission_value: null,
    power_unit_value: { code: 'kW' },
    state_general_value: { code: '', value: '' },
    vehicleGearbox: { value: 'Manual' },
  })
  await page.saveCaseField('vehicle_data/vehicle_state_general', { code: '2', value: 'Good' }, true, true)
  await nextTick()
  expect(page._models.state_general_value?.value).toBe('Good')
})

test('a first registration that the construction time follows is stored after a warning, and the case read again', async () => {
  const { page, dialogs, stored } = await openVehiclePage()
  const before = page.vehicleData.vehicle_construction_time
  // Not awaited yet: the save opens a dialog that is answered only on the next line.
  const saved = saveVehicleFirstRegistration(page, 'vehicle_first_registration', '2022-05-17')
  expect((await dialogs.answer('USER_CANCEL')).title).toBe('The construction time changes too')
  await saved
  expect(stored().vehicle_first_registration).toBe('2022-05-17')
  const moved = page.vehicleData.vehicle_construction_time
  expect(moved).not.toBe(before)
  await saveVehicleFirstRegistration(page, 'vehicle_first_registration', '')
  // Clearing the date brings no warning and leaves the construction time where the earlier save
  // had moved it.
  expect([dialogs.shown, stored().vehicle_construction_time]).toEqual([[], moved])

  // With the construction time marked as coming from the VIN, a new first registration gives no
  // warning.
  page.vehicleData.vehicle_construction_time_by = 'vin'
  await saveVehicleFirstRegistration(page, 'vehicle_first_registration', '2022-06-01')
  expect(dialogs.shown).toEqual([])
})

test('construction periods are read in the configured forms', () => {
  const period = (from: unknown, to: unknown) =>
    specialDates({ vehicle_construction_time_from: from, vehicle_construction_time_to: to })
  // Months count from 0 in `Date`, so '7/2021' becomes the first of July as `new Date(2021, 6,
  // 1)`. Text that fits no form comes back unchanged, and null stays null.
  expect(period('2019-04-01', '7/2021')).toEqual([new Date(2019, 3, 1), new Date(2021, 6, 1)])
  expect(period('early', null)).toEqual(['early', null])
})

test("a missing or unknown paint method is the manufacturer's", () => {
  // `azt` stands first on purpose: a fallback to the first entry of the list would give `azt` for
  // the empty and the unknown code and fail.
  const methods = ['azt', 'manufacturer'].map((code) => ({ code, value: code }))
  const codes = ['azt', '', 'other'].map((code) => paintMethodOf(methods, code)?.code)
  expect(codes).toEqual(['azt', 'manufacturer', 'manufacturer'])
})
