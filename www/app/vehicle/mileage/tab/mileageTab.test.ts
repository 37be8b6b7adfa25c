/*
 * Runs the mileage part of the vehicle page against a sample case: opening it, saving the single
 * reading, and keeping several readings once they exist. It also covers the controller that edits
 * each source by itself, and the copying of the first registration date to the last. Most tests
 * change something through the page and then compare what is stored.
 */
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { openVehiclePage } from '../../tab/testing/openVehiclePage.ts'
import { MileageComponentController } from '../mileageComponentController.ts'
import { copyFirstToLastRegDate, registrationDay } from './lastRegistration.ts'
import { mileageOf, setMileage } from './oneReading.ts'

/** The sample case has a read mileage of 41280 km. */
async function open(members: Record<string, unknown> = {}) {
  const vehicle = Object.fromEntries(Object.entries(members).map(([name, held]) => [`vehicle_mileage_${name}`, held]))
  const visit = await openVehiclePage({ vehicle })
  const { page, stored } = visit
  visit.run(() => setMileage(page))
  return {
    ...visit,
    mileage: mileageOf(page),
    entry: (list: string, wanted: string) => page.comboBoxes[list]!.find(({ code }) => code === wanted),
    // Taken from what is stored, not from the page. A missing member and a removed one both show
    // as null, but a stored 0 stays 0.
    readings: () => ['read', 'specified', 'estimated'].map((source) => stored()[`vehicle_mileage_${source}`] ?? null),
  }
}

// With exactly one reading, its source is shown; otherwise "read" is, even if it is empty. So
// specified 20,000 and estimated 30,000 open with no value under "read". A read 0 is no reading,
// which leaves specified 900 as the only one. An empty comment doesn't make it several.
test.each([
  [{}, [41_280, 'km', 'read', false]],
  [{ read: null, read_unit_code: null }, [undefined, 'km', 'read', false]],
  [{ read: 0, specified: 900, specified_unit_code: 'mi' }, [900, 'mi', 'specified', false]],
  [{ read: null, specified: 20_000, estimated: 30_000 }, [undefined, 'km', 'read', true]],
  [{ comment: 'Odometer replaced' }, [41_280, 'km', 'read', true]],
  [{ comment: '' }, [41_280, 'km', 'read', false]],
])('%j opens with value, unit, source and several readings as %j', async (members, shown) => {
  const { mileage, page } = await open(members)
  const { mileage_unit: unit, mileage_source: source } = page._models
  expect([mileage.vehicle_mileage, unit?.code, source?.code, mileage.multipleMileage]).toEqual(shown)
})

test('the one reading moves to its source with its unit, and 0 removes it', async () => {
  const { mileage, entry, readings, stored, lastSent } = await open()
  // The saves overlap on purpose. Each puts its part into the page's models before it waits for
  // anything, so the second one sends the new unit together with the new source.
  await Promise.all([
    mileage.mileageSave('mileage_unit', entry('mileage_unit', 'mi')),
    mileage.mileageSave('mileage_source', entry('mileage_source', 'specified')),
  ])
  // Value, unit code and unit text for the chosen source, and three removals for each of the two
  // others: 3 + 6.
  expect(lastSent('casePatch')).toHaveLength(9)
  expect(readings()).toEqual([null, 41_280, null])
  expect(stored()).toMatchObject({
    vehicle_mileage_read_unit_code: null,
    vehicle_mileage_specified_unit_code: 'mi',
    vehicle_mileage_specified_unit_value: 'miles',
  })

  // For the chosen source, 0 removes just the value; its unit members are not sent.
  await mileage.mileageSave('vehicle_mileage', 0)
  expect(readings()).toEqual([null, null, null])
})

test('readings that have come with a new reading of the case are not removed', async () => {
  const { mileage, page, readings, services } = await open()
  // Goes past the page, which learns of the second reading only when it reads the case again.
  await services.caseService.patch(page.caseId, [
    { op: 'replace', path: 'vehicle_data/vehicle_mileage_estimated', value: 50_000 },
  ])
  await page.getCase()
  // The watcher that notices several readings runs asynchronously. Had it not run before the save,
  // the save would take 41,300 for the only reading and remove the 50,000.
  await nextTick()
  await mileage.mileageSave('vehicle_mileage', 41_300)
  expect([mileage.multipleMileage, readings()]).toEqual([true, [41_300, null, 50_000]])
})

test('a refused reading stays, and goes with the next save', async () => {
  const { mileage, control, entry, readings } = await open()
  control.disturb('casePatch', { kind: 'fail', status: 500 })
  await expect(mileage.mileageSave('vehicle_mileage', 50_000)).rejects.toMatchObject({ status: 500 })
  expect(mileage.failure).toBeDefined()
  // Only the source is given here. The 50,000 has stayed in the page's state since the failed
  // save, and since every save sends the whole reading, it arrives now under estimated.
  await mileage.mileageSave('mileage_source', entry('mileage_source', 'estimated'))
  expect([readings(), mileage.failure]).toEqual([[null, null, 50_000], undefined])
})

test('the block opens at the first reading, and stores value and unit of one source only', async () => {
  const { page, services, entry, readings } = await open({
    read: 0,
    specified: 8000,
    specified_unit_code: 'h',
    estimated: 9,
  })
  const block = new MileageComponentController(services.caseService, page.case2, page.comboBoxes.mileage_unit!)
  expect(block.tabaccMileage.active).toBe('tab_specified')
  // In the order of the sources: km for read, nothing for specified because no unit has the code
  // "h", and the first unit for estimated, which has none stored.
  expect(Object.values(block.mileages).map((unit) => unit?.code)).toEqual(['km', undefined, 'km'])

  await block.saveMileageUnit('vehicle_data/vehicle_mileage_specified_unit', entry('mileage_unit', 'mi'))
  // The page shows the new unit without reading the case again, because the controller merges the
  // server's answer into it.
  expect(page.vehicleData).toMatchObject({
    vehicle_mileage_specified_unit_code: 'mi',
    vehicle_mileage_specified_unit_value: 'miles',
  })
  await block.saveMileage('vehicle_data/vehicle_mileage_specified', undefined)
  // The other two sources keep their 0 and 9, whereas a save of the single reading would have
  // removed them.
  expect(readings()).toEqual([0, null, 9])
})

test('the first registration becomes the last one; a failure is told and ends the waiting', async () => {
  const { page, control, stored, services, dialogs } = await openVehiclePage({
    vehicle: { vehicle_first_registration: '2021-03-04' },
  })
  control.disturb('casePatch', { kind: 'fail', status: 500 })
  const refused = copyFirstToLastRegDate(page)
  // Checked before the promise is awaited, since the waiting state is set as soon as the copy
  // starts and is reset when it ends, also after a failure.
  expect(services.state.loading).toBe(true)
  expect([await refused, services.state.loading]).toEqual([false, false])
  // The page takes over the date only once the save has succeeded.
  expect(page.vehicleData.vehicle_last_registration).toBeFalsy()
  await dialogs.answer('USER_OK')

  await copyFirstToLastRegDate(page)
  expect(page.vehicleData.vehicle_last_registration).toBe('2021-03-04')
  // The server gets the date with the month first, while the page keeps the form of the first
  // registration. Both read as the same day, 4 March.
  expect(stored().vehicle_last_registration).toBe('03/04/2021')
  expect(registrationDay(stored().vehicle_last_registration)).toBe('2021-03-04')
})
