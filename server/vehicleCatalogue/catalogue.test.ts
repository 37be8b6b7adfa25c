/*
 * Checks how a catalogue vehicle is written into a case, taken out again and read by others: the
 * contract, the axles, the equipment and the translated texts. Most tests follow one path: name
 * the vehicle, lock it, perhaps remove it and lock another, then look at the case. What a person
 * has entered should outlast these steps, while what came with the vehicle should go with it.
 * Records are built anew for each test or row, so none depends on another.
 */
import { expect, test } from 'vitest'
import { constructionTimeOf, dayOfConstructionTime } from '../contracts/constructionTime.ts'
import { vehicleOf } from '../contracts/fromCase.ts'
import { carKey } from '../sampleCar/vehicle.ts'
import { newCaseRecord, type CaseRecord } from '../samples/caseRecord.ts'
import { createCases } from '../sampleCases/cases.ts'
import { addVehicleData } from '../sampleCases/upgrade.ts'
import { Store } from '../store.ts'
import { emptyAxle } from './axles.ts'
import { classifyVehicle, lockVehicle, nameVehicle, removeVehicle, setConstructionTime } from './identify.ts'
import { vehicleIn } from './searchTree.ts'
import type { CatalogueVehicle } from './types.ts'
import { alvaComfort, catalogue, faridBusiness, tavoCargo } from './vehicles.ts'
import { colourIn, inLanguage } from './wordings.ts'

/**
 * Builds a case with an identified vehicle built in January 2022. `members` go in after locking,
 * so they stand exactly as given and can contradict what the catalogue has set.
 */
function caseWith(vehicle: CatalogueVehicle, members: object = {}): CaseRecord {
  const record = newCaseRecord('case', { id: 'client' })
  nameVehicle(record.vehicle_data, vehicle, 'en')
  setConstructionTime(record.vehicle_data, '2022-01-20')
  lockVehicle(record, 'en', true)
  Object.assign(record.vehicle_data, members)
  return record
}

test('the codes of every vehicle lead back to it', () => {
  // The lists are compared by position, so a vehicle that is not found, or is taken for a
  // different one, fails the test.
  expect(catalogue.map((vehicle) => vehicleIn(caseWith(vehicle).vehicle_data))).toEqual(catalogue)
})

/**
 * Given to `caseWith` as members on top of a van, so the case holds two vehicles at once.
 */
const phantom = {
  ...{ vehicle_locked_phantom: true, vehicle_manufacturer_phantom_code: 130 },
  // Discounts and wear go by the van's own.
  vehicle_construction_time_phantom: '2012-03-01',
}
// The renamed car differs in its text alone and still has its key, since the codes decide. With
// the phantom, key and E-code change to those of the other vehicle, but the equipment stays [103]
// as for the van alone.
test.each([
  ['a renamed car', caseWith(faridBusiness, { vehicle_model: 'Kombi' }), carKey, '01 005 012', [101, 205]],
  ['a van', caseWith(tavoCargo), '', '02 910 060', [103]],
  ['a van with a phantom', caseWith(tavoCargo, phantom), carKey, '01 130 025', [103]],
])('the contract for %s', (_, record, vehicleKey, eCode, equipment) => {
  // 6250 is January 2022, from `caseWith`. The phantom's March 2012 lies 118 months earlier and
  // would give 5070, so this also shows that its date is not used.
  expect(vehicleOf(record)).toMatchObject({ vehicleKey, eCode, equipment, constructionTime: 6250 })
})

// The code grows by 10 a month: December 2021 is 6240 and January 2022 is 6250. March 2009 lies
// 154 months before that, hence 6250 - 1540 = 4710. The day is lost, so the way back gives the
// first of the month.
test.each([
  ['2022-01-20', 6250, '2022-01-01'],
  ['2021-12-31', 6240, '2021-12-01'],
  ['2009-03-01', 4710, '2009-03-01'],
])('the construction time of %s has the code that the part selection reads', (day, code, month) => {
  expect([constructionTimeOf(day), dayOfConstructionTime(code).format('YYYY-MM-DD')]).toEqual([code, month])
})

test.each([
  ['comes with the chosen gearbox and goes with it', undefined, 'automatic', undefined],
  ['stays as a person has entered it', 'semi-automatic', 'semi-automatic', 'semi-automatic'],
])('the gearbox type %s', (_, entered, identified, removed) => {
  const record = newCaseRecord('case', { id: 'client' })
  // Held across naming, locking and removing, so the checks rely on those functions changing this
  // object in place.
  const data = record.vehicle_data
  // Set before the vehicle is named, as if a person had filled it in first.
  data.vehicle_gearbox_type_code = entered
  nameVehicle(data, faridBusiness, 'en')
  classifyVehicle(data, faridBusiness, 'en')
  lockVehicle(record, 'en')
  expect(data.vehicle_gearbox_type_code).toBe(identified)
  removeVehicle(record, '')
  expect(data.vehicle_gearbox_type_code).toBe(removed)
})

// 101 and 205 are ticked in every row. What varies is 230, ticked by hand on the first vehicle: it
// is kept unless one known VIN is replaced by a different one.
test.each([
  ['a VIN that is looked up after the choice from the catalogue', undefined, 'WNVAL15C4N2041214', [101, 205, 230]],
  ['another model under the same VIN', 'WNVAL15C4N2041214', 'WNVAL15C4N2041214', [101, 205, 230]],
  ['another VIN, which may be that of another car', 'WNVAL15C4N2041214', 'LVRFD20D1M0000001', [101, 205]],
])('extras that were ticked, and their prices, outlast %s', (_, before, vin, expected) => {
  const record = newCaseRecord('case', { id: 'client' })
  const data = record.vehicle_data
  // A function, because the list has to be read again after the second vehicle is locked.
  const fitted = () => data.vehicle_equipment!.optional!.filter(({ selected }) => selected)
  data.vehicle_vin = before
  nameVehicle(data, alvaComfort, 'en')
  lockVehicle(record, 'en')
  const navigation = data.vehicle_equipment!.optional!.find(({ zav_id }) => zav_id === 230)!
  Object.assign(navigation, { selected: true, valuation_original_price_gross: 1500 })
  removeVehicle(record, '')
  // Changed only after the removal; the next test has the case where the new VIN is there before
  // it.
  data.vehicle_vin = vin
  nameVehicle(data, faridBusiness, 'en')
  lockVehicle(record, 'en', true)
  expect(fitted().map(({ zav_id }) => zav_id)).toEqual(expected)
  // The hand-ticked extra is third where it is kept. Otherwise just two are ticked and the price
  // is undefined.
  expect(fitted()[2]?.valuation_original_price_gross).toBe(expected.includes(230) ? 1500 : undefined)
})

// The second row deletes `seen_extras` to stand for an older case, and leaves the first VIN in
// place until the vehicle is removed.
test.each<[string, boolean, (record: CaseRecord) => void]>([
  ['before the first is removed', true, () => {}],
  ['afterwards, in a case from before extras were remembered', false, (record) => delete record.seen_extras],
])('extras do not pass to another vehicle whose VIN is entered %s', (_, isEnteredFirst, prepare) => {
  const record = createCases().find(({ vehicle_data }) => vehicle_data.vehicle_vin === 'WNVAL15C4N2041214')!
  prepare(record)
  const data = record.vehicle_data
  const navigation = () => data.vehicle_equipment!.optional!.find(({ zav_id }) => zav_id === 230)!
  navigation().selected = true
  const otherVin = 'LVRFD20D1M0000001'
  // Here the case already holds the second VIN at the removal, so the extras must not be taken for
  // that car's.
  if (isEnteredFirst) data.vehicle_vin = otherVin
  removeVehicle(record, '')
  data.vehicle_vin = otherVin
  nameVehicle(data, faridBusiness, 'en')
  lockVehicle(record, 'en', true)
  // The new vehicle offers 230 too, so the item has to be there and unticked; if it were absent,
  // reading `selected` would throw.
  expect(navigation().selected).toBe(false)
})

test('a vehicle gets its axles although its spare wheel was entered first', () => {
  const record = newCaseRecord('case', { id: 'client' })
  const data = record.vehicle_data
  const spare = [{ ...emptyAxle(record, 'spare', 1), dimension: 'T125/70 R16' }]
  // The axle lists exist but are empty, so their mere presence must not pass for a vehicle whose
  // axles are complete.
  data.vehicle_axle = { serial: [], mounted: [], unmounted: [], spare }
  nameVehicle(data, tavoCargo, 'en')
  lockVehicle(record, 'en')
  // Each {} matches any axle, but the number of entries has to agree. The spare must come through
  // with its dimension.
  expect(data).toMatchObject({ vehicle_number_of_axles_total: 2, vehicle_axle: { mounted: [{}, {}], spare } })
})

// For a count of 3 with two axles held, `addMissingAxles` appends one with number 2 + 1 = 3 and
// raises the total from 2 to 3.
test('a lorry gets its third axle although the tyres of two were entered first', () => {
  const record = newCaseRecord('case', { id: 'client' })
  const data = record.vehicle_data
  const mounted = [1, 2].map((number) => ({ ...emptyAxle(record, 'mounted', number), tread_depth_left_outer: 7 }))
  const unmounted = [1, 2].map((number) => emptyAxle(record, 'unmounted', number))
  Object.assign(data, { vehicle_number_of_axles_total: 2, vehicle_axle: { serial: [], mounted, unmounted, spare: [] } })
  nameVehicle(
    data,
    catalogue.find(({ tyres }) => tyres.axles === 3)!,
    'en',
  )
  lockVehicle(record, 'en')
  // The first two mounted axles are compared with their tread depth of 7, so replacing them by
  // empty ones would fail.
  expect(data).toMatchObject({
    vehicle_number_of_axles_total: 3,
    vehicle_axle: { mounted: [...mounted, { axle_number: 3 }], unmounted: [{}, {}, { axle_number: 3 }] },
  })
})

test('a case from before the catalogue gets codes, axles and equipment, and keeps what was entered', () => {
  const store = new Store(':memory:')
  const older = newCaseRecord('older', { id: 'client' })
  // Locked, but with names only and no codes: the model's name is what there is to find the
  // vehicle by.
  Object.assign(older.vehicle_data, { vehicle_locked: true, vehicle_model: 'Tavo', vehicle_power: 120 })
  const cases = store.collection<CaseRecord>('case')
  cases.set(older.id, older)
  addVehicleData(store, createCases())
  // Read from the store, which is where the upgrade has to leave its result.
  const data = cases.get(older.id)!.vehicle_data
  expect(data).toMatchObject({ vehicle_type_code: 2, vehicle_model_code: 60, vehicle_power: 120 })
  expect([data.vehicle_axle?.mounted.length, data.vehicle_equipment?.serial?.length]).toEqual([2, 3])
})

test('each reader has the catalogue’s texts in his language, and what a user has worded stays', () => {
  const written = createCases().find(({ vehicle_data }) => vehicle_data.vehicle_truck_bodies)!
  // Worded by a user, so it stays in German too, while `vehicle_drivers_cab_zav` beside it is
  // translated.
  written.vehicle_data.vehicle_drivers_cab = 'Cab with bunk'
  // One text that the catalogue knows and one that it does not, in the same list: only the first
  // may change.
  written.vehicle_data.vehicle_inspection = [
    { id: '1', attendees: 'Vehicle owner' },
    { id: '2', attendees: 'Her son' },
  ]
  Object.assign(written.result.vehicle, { total_loss_code: 'TECHNICAL', total_loss: 'Technical total loss' })
  written.participants.participants[0]!.tags = { CALL: 'Call before visiting' }
  written.vehicle_data.vehicle_state_inspection = { ON_LIFT: 'On a lift', ASSEMBLED: 'In one piece' }
  // The clone keeps `written` as it was, whatever happens to the argument, so that the way back
  // can be compared with it.
  const read = inLanguage(structuredClone(written), 'de')
  expect(read.admin_data.claim_type).toBe('Vollkasko')
  expect(read.result.vehicle.total_loss).toBe('Technischer Totalschaden')
  expect(read.participants.participants[0]!.tags).toEqual({ CALL: 'Vor Besuch anrufen' })
  expect(read.vehicle_data).toMatchObject({
    vehicle_type: 'Lkw',
    vehicle_inspection: [{ attendees: 'Fahrzeughalter' }, { attendees: 'Her son' }],
    vehicle_state_inspection: { ON_LIFT: 'Auf der Hebebühne', ASSEMBLED: 'In one piece' },
    vehicle_drivers_cab: 'Cab with bunk',
    vehicle_drivers_cab_zav: 'Nahverkehr',
    vehicle_equipment: { serial: [{ description: 'Fahrerairbag' }, {}, {}] },
    vehicle_truck_bodies: [{ body_type: 'Tiefkühlkoffer', equipment: { serial: [{}, { description: 'Zurrösen' }] } }],
  })
  // Going back to English has to restore everything, including the texts that were never
  // translated.
  expect(inLanguage(read, 'en')).toEqual(written)
  // A colour without a translation and an undefined one come back unchanged.
  expect(['White', 'Perlmutt', undefined].map((colour) => colourIn('de', colour))).toEqual([
    'Weiß',
    'Perlmutt',
    undefined,
  ])
})
