/*
 * Checks how the mileage controls keep the reading, its unit and its source together while
 * requests are slow, fail or are never sent. `show` mounts a control on a test valuation, whose
 * `stored` is the server's side, `requests` the log of what was sent, `line` a promise that holds
 * answers back and `isDown` a switch that makes requests fail. Tests act on the fields by label,
 * then compare what is on the screen with what was stored. `reload` and its like open a second
 * page from the first one's stored vehicle and device storage.
 */
import { expect, onTestFinished, test } from 'vitest'
import { nextTick, type Component } from 'vue'
import type { DataRecord } from '../../../entities/paths.ts'
import { finishEditing } from '../../../fields/useSaving.ts'
import type { DeviceStorage } from '../../../shell/storageService.ts'
import { leave, showPage, type } from '../../../testing/showPage.ts'
import { km, miles, property, testValuation } from '../testing/testValuation.ts'
import type { MileageUnitApi, MileageValueApi } from './controls.ts'
import MileageFieldset from './MileageFieldset.vue'
import MileageUnitSelect from './MileageUnitSelect.vue'
import MileageValueInput from './MileageValueInput.vue'

const units = [km, miles]
const sources = ['read', 'specified', 'estimated'].map((code) => ({ code, value: code }))

/**
 * `stored` is the device storage that the page starts with; passing that of an earlier page
 * imitates a reload. The page closes itself when the test ends.
 */
async function show(control: Component, vehicle: DataRecord, props: object, stored?: DeviceStorage) {
  const valuation = testValuation(vehicle)
  const page = await showPage(control, { props: { entity: valuation.entity, property, ...props }, stored })
  onTestFinished(() => page.close())

  // Resolves only when saving is over and the screen is redrawn. While `line` is held, awaiting it
  // would block the test, so such tests dispatch the event themselves or keep the promise for
  // later.
  async function choose(label: string, code: string): Promise<void> {
    page.field(label).value = code
    page.field(label).dispatchEvent(new Event('change'))
    await finishEditing()
    await nextTick()
  }
  return { ...page, valuation, choose }
}

/**
 * The storage is copied through JSON before the page closes, so the second page shares no objects
 * with the first.
 */
function reload({ services, valuation, close }: Awaited<ReturnType<typeof show>>) {
  const device = JSON.parse(JSON.stringify(services.storage.getStorage())) as DeviceStorage
  close()
  return show(MileageFieldset, valuation.stored.vehicle, { units, sources }, device)
}

test('a single mileage stays in sight while it moves from source to source', async () => {
  const vehicle = { mileage_read: 800, mileage_read_unit_code: 'km', mileage_read_unit_value: 'km' }
  const { field, choose, valuation } = await show(MileageFieldset, vehicle, { units, sources })
  await choose('Source', 'specified')
  await choose('Unit', 'mi')
  await choose('Source', 'estimated')
  expect(['Mileage', 'Unit', 'Source'].map((label) => field(label).value)).toEqual(['800', 'mi', 'estimated'])

  await type(field('Mileage'), '')
  await type(field('Mileage'), '900')
  await finishEditing()
  // The first three requests belong to the three choices. Only one may follow, so emptying the
  // field on the way to 900 must not be sent.
  expect(valuation.requests.slice(3)).toEqual([['estimated=900']])
})

test.each([
  ['the request', false],
  ['only its answer', true],
])(
  'when %s was lost that moves a mileage, it stays in sight, and what is typed then is the only one',
  async (_, arrives) => {
    const { field, choose, valuation } = await show(MileageFieldset, { mileage_read: 800 }, { units, sources })
    valuation.isDown = true
    await choose('Source', 'estimated')
    expect(['Mileage', 'Source'].map((label) => field(label).value)).toEqual(['800', 'estimated'])

    valuation.isDown = false
    // Imitates a server that has carried out the move although the page saw it fail. In the other
    // case the server still holds 800 as read, and saving 900 must clear that too.
    if (arrives) valuation.stored.vehicle = { mileage_estimated: 800 }
    await type(field('Mileage'), '900')
    await leave(field('Mileage'))
    await finishEditing()
    expect(valuation.stored.vehicle).toEqual({ mileage_estimated: 900 })
    expect(field('Mileage').value).toBe('900')
  },
)

test.each([
  ['900', { mileage_estimated: 900 }],
  ['', {}],
])('"%s" typed while the mileage before it moves to another source is what counts', async (typed, vehicle) => {
  const { field, valuation } = await show(MileageFieldset, { mileage_read: 800 }, { units, sources })
  const line = Promise.withResolvers<void>()
  valuation.line = line.promise
  field('Source').value = 'estimated'
  field('Source').dispatchEvent(new Event('change'))
  // Waits until the move is under way, so that the typing falls between its request and its
  // answer.
  await expect.poll(() => valuation.requests.length).toBe(1)
  field('Mileage').focus()
  await type(field('Mileage'), typed)
  line.resolve()
  // The answer brings 800 into the entity while the field has the focus. What was typed has to
  // outlast it: 900 replaces it, and an emptied field leaves no mileage at all.
  await expect.poll(() => valuation.entity.getProperty('vehicle.mileage_estimated')).toBe(800)
  await leave(field('Mileage'))
  await finishEditing()
  expect(valuation.stored.vehicle).toEqual(vehicle)
  expect(field('Mileage').value).toBe(typed)
})

test.each([
  ['has arrived', false],
  ['is lost, too', true],
])(
  'a mileage typed during a move that %s, and never sent, is saved as the only one after a reload',
  async (_, isLost) => {
    const before = await show(MileageFieldset, { mileage_read: 800 }, { units, sources }, { user: { id: 'anna' } })
    const { field, valuation } = before
    const line = Promise.withResolvers<void>()
    valuation.line = line.promise
    field('Source').value = 'estimated'
    field('Source').dispatchEvent(new Event('change'))
    await expect.poll(() => valuation.requests.length).toBe(1)
    await type(field('Mileage'), '900')
    // Set before the line is released, so it decides the fate of the move. It is switched on again
    // below so that the typed 900 can't be sent on leaving the field.
    valuation.isDown = isLost
    line.resolve()
    await valuation.line
    await nextTick()
    valuation.isDown = true
    await leave(field('Mileage'))
    await finishEditing()
    const device = JSON.parse(JSON.stringify(before.services.storage.getStorage())) as DeviceStorage
    before.close()

    // Nobody types on the second page: the 900 can only come from the device storage. It has to
    // replace 800 under `estimated` if the move arrived, and 800 under `read` if it didn't.
    const after = await show(MileageFieldset, valuation.stored.vehicle, { units, sources }, device)
    await expect.poll(() => after.valuation.stored.vehicle).toEqual({ mileage_estimated: 900 })
    expect(after.field('Mileage').value).toBe('900')
  },
)

// With no mileage yet, the stored record can't tell which source was chosen. The choice has to
// survive the reload together with the unsent 900.
test('a first mileage that was never sent is saved under the source that was chosen for it', async () => {
  const before = await show(MileageFieldset, {}, { units, sources }, { user: { id: 'anna' } })
  await before.choose('Source', 'estimated')
  before.valuation.isDown = true
  await type(before.field('Mileage'), '900')
  await leave(before.field('Mileage'))
  await finishEditing()
  const after = await reload(before)
  await expect.poll(() => after.valuation.stored.vehicle).toEqual({ mileage_estimated: 900 })
})

test('a unit chosen while the mileage moves to another source makes no second reading', async () => {
  const { field, choose, valuation } = await show(MileageFieldset, { mileage_read: 800 }, { units, sources })
  const line = Promise.withResolvers<void>()
  valuation.line = line.promise
  // Not awaited, since it can't finish before `line` is resolved. The unit's request goes out
  // while the move is still held, and must land under `estimated` without bringing `mileage_read`
  // back.
  const moved = choose('Source', 'estimated')
  await expect.poll(() => valuation.requests.length).toBe(1)
  const changed = choose('Unit', 'mi')
  await expect.poll(() => valuation.requests.length).toBe(2)
  line.resolve()
  await Promise.all([moved, changed])
  expect(valuation.stored.vehicle).toMatchObject({ mileage_estimated: 800, mileage_estimated_unit_code: 'mi' })
  expect(valuation.stored.vehicle).not.toHaveProperty('mileage_read')
  expect(['Mileage', 'Unit', 'Source'].map((label) => field(label).value)).toEqual(['800', 'mi', 'estimated'])
})

// The refused 0 stays visible with its message, and leaving the field sends no request.
test('a mileage of 0 would count as none, so it stays in its field, and the stored one stays', async () => {
  const { root, field, valuation } = await show(MileageValueInput, { mileage_read: 800 }, {})
  await type(field('Mileage'), '0')
  await leave(field('Mileage'))
  await finishEditing()
  expect([field('Mileage').value, valuation.requests]).toEqual(['0', []])
  expect(root.textContent).toContain('At least 1')
})

test('among several mileages the source only chooses which one is shown', async () => {
  const vehicle = {
    mileage_read: null,
    mileage_specified: 700,
    mileage_estimated: 900,
    mileage_estimated_unit_code: 'mi',
  }
  const { field, choose, valuation } = await show(MileageFieldset, vehicle, { units, sources })
  // A reading of null doesn't count, so the first one shown is `specified`. With two real
  // readings, changing the source moves nothing and therefore sends nothing; the unit shown
  // changes along with the mileage.
  expect([field('Source').value, field('Mileage').value]).toEqual(['specified', '700'])
  await choose('Source', 'estimated')
  expect([field('Mileage').value, field('Unit').value, valuation.requests]).toEqual(['900', 'mi', []])
})

test('all three readings are shown also when their units were refused, until the record is replaced', async () => {
  const vehicle = { mileage_read: 800, mileage_read_unit_code: 'mi' }
  const { root, failures, valuation } = await show(MileageFieldset, vehicle, { units, sources })
  valuation.isDown = true
  root.querySelector('button')!.click()
  // The button opens all three inputs even though storing the units fails, which is reported once.
  await expect.poll(() => [root.querySelectorAll('input').length, failures.length]).toEqual([3, 1])
  // Only the two readings without a unit get one, and it is km, not the miles of the first
  // reading.
  expect(valuation.requests.map(([first]) => first)).toEqual(['specified_unit_code=km', 'estimated_unit_code=km'])

  // Replacing the record ends the view of three readings, and a single input is left.
  valuation.entity.loadJSON({ vehicle: {} })
  await expect.poll(() => root.querySelectorAll('input').length).toBe(1)
})

test('typing a mileage anew does not slip into the next source, and the host can read it', async () => {
  const api: MileageValueApi = {}
  const vehicle = { mileage_specified: 700, mileage_estimated: 900 }
  const { field, valuation } = await show(MileageValueInput, vehicle, { api })
  // An emptied `specified` would leave 900 as the only mileage. The field must stay with its
  // source instead of showing that one, so that 750 ends up under `specified`.
  await type(field('Mileage'), '')
  await type(field('Mileage'), '750')
  // The control fills the `api` object that it was given. The value can be read while it is still
  // being typed, before anything is saved.
  expect(api.getMileageValue!()).toBe(750)
  await leave(field('Mileage'))
  await finishEditing()
  expect(valuation.stored.vehicle).toEqual({ mileage_specified: 750, mileage_estimated: 900 })
})

test('a unit is stored with its mileage, and the host can read it', async () => {
  const api: MileageUnitApi = {}
  const { choose, valuation } = await show(MileageUnitSelect, { mileage_read: 5 }, { units, api })
  expect(api.getMileageUnit!()).toBeUndefined()
  await choose('Unit', 'mi')
  expect(api.getMileageUnit!()).toEqual(miles)
  // Code, text and mileage go out in one request, although the mileage itself hasn't changed.
  expect(valuation.requests).toEqual([['read_unit_code=mi', 'read_unit_value=miles', 'read=5']])
})

// With one mileage, choosing another source moves it and there is nothing to tell apart. With two,
// the choice only changes what is shown, so the note must still name the read mileage while the
// specified one is in sight.
test.each([
  ['one mileage', { mileage_read: 800 }, false],
  ['several mileages', { mileage_read: 800, mileage_specified: 128_000 }, true],
])('of %s it is said which one counts, if need be, also while another is chosen', async (_, vehicle, isSaid) => {
  const { choose, root } = await show(MileageFieldset, vehicle, { units, sources })
  await choose('Source', 'specified')
  expect(root.textContent.includes('The read mileage counts')).toBe(isSaid)
})
