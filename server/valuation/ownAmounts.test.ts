/*
 * Checks when an assessor is asked whether an amount or a choice of his own still holds, on copies
 * of one sample case and without a server. The tests write entries and vehicle data straight into
 * a record, let noteOwnAmounts remember what was known beside them, then change the vehicle or its
 * calculation and look at what overtakenAmounts or isDecreaseForDamage makes of it. The noting has
 * to come before the change, or the change would be remembered as already known. What is
 * remembered lies in the valuation of the record, so a fresh copy starts without the notes of
 * another test.
 */
import { expect, test } from 'vitest'
import { createCases } from '../samples/cases.ts'
import type { Fields } from './amounts.ts'
import { isOfOtherVehicle } from './caseResults.ts'
import { followDetails } from './entries.ts'
import { isDecreaseForDamage, noteOwnAmounts, overtakenAmounts } from './ownAmounts.ts'
import { readyToValue } from './testing/readyToValue.ts'

/**
 * The tests write into nested members, so each works on a structuredClone and leaves this one as
 * it is.
 */
const sample = createCases().find(({ admin_data }) => admin_data.case_no === 'HH-4102')!
const manual = { service: 'ZAV_MANUAL', original_price_without_equipment: 29_450, base_price_gross: 17_000 }
const own = { values_source: 'ASSESSOR', sales_price_other_gross: 17_000 }
const margin = { margin_sel: 'ASSESSOR', margin_assessor_gross: 2800 }
const correction = { mileage_correction_sel: 'ASSESSOR', mileage_correction_gross: 100 }
const forDamage = { condition_correction_sel: 'ASSESSOR', condition_correction_gross: -600 }
const decrease = { decrease_in_value_gross: 600 }
const costs = { repair_costs_gross: 600 }
const reported = { repair_costs_source: 'STATE_ASSESSMENT' }
const undamaged = { accident_damage_code: 'NONE' }

/**
 * For an own selling price, the second mileage moves what the catalogue finds by no more than one
 * percent of the value, up to which nobody is asked.
 */
const [far, near] = [{ vehicle_mileage_read: 190_000 }, { vehicle_mileage_read: 41_900 }]
const older = { vehicle_first_registration: '2016-05-01' }
const unlisted = { vehicle_locked: false }
const scratched = { vehicle_damage_unrepaired: 'Scratched door' }
const repaired = { vehicle_damage_unrepaired: null, vehicle_damage_previous: 'Door, repaired' }
const none = { vehicle_damage_unrepaired: null }
/**
 * The first text contains "Scratched door" word for word, so when only that is left, the dent
 * counts as missing. The second puts everything differently, so nothing can be said to be missing.
 */
const [both, otherWords] = ['Scratched door, dent in the tailgate', 'Door scratched; tailgate dented'].map((text) => ({
  vehicle_damage_unrepaired: text,
}))

// The columns are the entries, the vehicle data at that time, what proves different later and the
// amounts to be asked about. An own selling price of 11,700 is left alone because it is already
// close to what the catalogue finds for the new mileage.
test.each<[string, Fields, Fields, Fields, string[]]>([
  ['selling price, another mileage', own, {}, far, ['sales_price_other']],
  ['selling price, a few kilometres more', own, {}, near, []],
  ['trade margin, another mileage', margin, {}, far, ['margin_assessor']],
  [
    'selling price, a mileage by which the catalogue finds the same',
    { ...own, sales_price_other_gross: 11_700 },
    {},
    far,
    [],
  ],
  ['trade margin in percent, which follows', { ...margin, margin_is_percentage: true }, {}, far, []],
  ['correction for the mileage, another mileage', correction, {}, far, ['mileage_correction']],
  ['correction that the catalogue gives', { ...correction, mileage_correction_sel: 'ZAV' }, {}, far, []],
  ['base value, another mileage', manual, {}, far, ['base_price']],
  ['base value of a vehicle without catalogue values, another mileage', manual, unlisted, far, ['base_price']],
  ['base value of such a vehicle, another age', manual, unlisted, older, ['base_price']],
  ['base value of such a vehicle, a few kilometres more', manual, unlisted, near, []],
  ['correction for damage that proves repaired', forDamage, scratched, repaired, ['condition_correction']],
  ['decrease for damage that was never there', decrease, scratched, none, ['decrease_in_value']],
  ['correction for damage of which a part was never there', forDamage, both!, scratched, ['condition_correction']],
  [
    'decrease for damage of which a part was never there',
    { ...decrease, decrease_comment: 'Altschäden' },
    both!,
    scratched,
    ['decrease_in_value'],
  ],
  [
    'decrease for the part whose damage was never there',
    { ...decrease, decrease_comment: 'Respray tailgate' },
    both!,
    scratched,
    ['decrease_in_value'],
  ],
  ['decrease for the part whose damage is', { ...decrease, decrease_comment: 'Respray door' }, both!, scratched, []],
  ['decrease for another reason', { ...decrease, decrease_comment: 'Raucherfahrzeug' }, both!, scratched, []],
  ['correction for damage that is worded anew', forDamage, both!, otherWords!, []],
  ['correction for damage that is described further', forDamage, scratched, both!, []],
  ['decrease for something else', decrease, {}, scratched, []],
  ['repair costs for damage that was never there', costs, scratched, none, ['repair_costs']],
  ['repair costs for something else', costs, {}, scratched, []],
  ['repair costs that follow the condition report', { ...costs, ...reported }, scratched, none, []],
  ['choice that there was no damage, which came to light since', undamaged, {}, scratched, ['condition_correction']],
  ['choice that damage does not count, which is described further', undamaged, scratched, both!, []],
])('whoever values a vehicle again is asked about his own %s', (_, entries, vehicle, change, expected) => {
  const record = readyToValue(structuredClone(sample))
  Object.assign(record.valuation, entries)
  Object.assign(record.vehicle_data, vehicle)
  const asked = () => overtakenAmounts(record).map(({ name }) => name)
  noteOwnAmounts(record)
  expect(asked()).toEqual([])

  Object.assign(record.vehicle_data, change)
  // An edit of something else must not confirm anything. Notes on amounts outside the list are
  // kept, so the change still shows against what was known before.
  noteOwnAmounts(record, ['date'])
  expect(asked()).toEqual(expected)
  // Damage that was never there also makes the value one of another vehicle, but only where an own
  // amount was entered for it.
  if (change === none) expect(isOfOtherVehicle(record)).toBe(expected.length > 0)

  // The amounts are the same as before. Naming them as edited is enough to note the present
  // vehicle beside them.
  noteOwnAmounts(record, Object.keys(entries))
  expect(asked(), 'entered again').toEqual([])
})

test('a decrease for damage that came to light answers whether that counts', () => {
  const record = readyToValue(structuredClone(sample))
  Object.assign(record.valuation, undamaged)
  noteOwnAmounts(record, Object.keys(undamaged))
  Object.assign(record.vehicle_data, scratched)
  expect(overtakenAmounts(record)).toEqual([{ name: 'condition_correction' }])
  Object.assign(record.valuation, decrease)
  // No reason is given, so the decrease counts as being for the damage because the case names it
  // at the time of this edit. The choice of NONE stays as it was.
  noteOwnAmounts(record, Object.keys(decrease))
  expect(overtakenAmounts(record)).toEqual([])
})

const entered = (fields: Fields, damage: Fields, later: Fields = {}) => ({ fields, damage, later })
const itemised = (description: string) => ({ decrease_in_details: [{ description, gross: 600 }], ...decrease })

// A given reason goes before the time of entry, be it by a word for damage or by a part that the
// damage names too. "Türlackierung" matches because it begins with "Tür", while "hinten" and
// "defekt" match nothing, as they tell no part from another.
test.each<[string, ReturnType<typeof entered>, boolean]>([
  ['entered while the case names some', entered(decrease, scratched), true],
  ['entered before the case named any', entered(decrease, {}, scratched), false],
  ['entered for other damage', entered(decrease, scratched, repaired), false],
  ['for another reason', entered({ ...decrease, decrease_comment: 'Raucherfahrzeug' }, scratched), false],
  ['with the damage as its reason', entered({ ...decrease, decrease_comment: 'Altschaden' }, {}, scratched), true],
  ['with the damage as a line', entered(itemised('Vorschäden Tür'), {}, scratched), true],
  ['with the damaged part as a line', entered(itemised('Respray the door'), scratched), true],
  [
    'with its German compound as the reason',
    entered(
      { ...decrease, decrease_comment: 'Türlackierung' },
      { vehicle_damage_unrepaired: 'Tür hinten rechts zerkratzt' },
    ),
    true,
  ],
  [
    'for another part at the same place',
    entered(itemised('Reifen hinten abgefahren'), { vehicle_damage_unrepaired: 'Stoßfänger hinten gerissen' }),
    false,
  ],
  [
    'for another part with the same fault',
    entered(itemised('Klimaanlage defekt'), { vehicle_damage_unrepaired: 'Spiegel defekt' }),
    false,
  ],
  ['emptied', entered({ decrease_in_value_gross: null }, scratched), false],
])('a decrease in value is for earlier damage: %s', (_, { fields, damage, later }, isMeant) => {
  const record = readyToValue(structuredClone(sample))
  Object.assign(record.valuation, fields)
  Object.assign(record.vehicle_data, damage)
  noteOwnAmounts(record, Object.keys(fields))
  Object.assign(record.vehicle_data, later)
  // Noting as after a run must leave alone what the decrease was entered for, or one that was
  // there before the damage would turn into one for it.
  noteOwnAmounts(record)
  expect(isDecreaseForDamage(record)).toBe(isMeant)
})

test('a base value found elsewhere holds once it is corrected for the mileage of now', () => {
  const record = readyToValue(structuredClone(sample))
  Object.assign(record.valuation, manual)
  Object.assign(record.vehicle_data, unlisted)
  noteOwnAmounts(record)
  Object.assign(record.vehicle_data, far)
  expect(overtakenAmounts(record)).toEqual([{ name: 'base_price' }])
  record.valuation.mileage_correction_gross = -1500
  // Correcting for the mileage counts as having looked at the base value again, so the vehicle of
  // now is remembered although base_price itself was not edited.
  noteOwnAmounts(record, ['mileage_correction_gross'])
  expect(overtakenAmounts(record)).toEqual([])
})

const repair = (costs_repair_net_zav: number) => ({ costs_repair_net_zav })
/** What a calculation takes off for the earlier damage of its parts. */
const takenOff = (costs_previous_damage_zav: number) => ({ costs_previous_damage_zav })
const itemisedAs = (gross: number) => ({ decrease_in_details: [{ description: 'Old damage', gross }] })

// At 19 percent 1000 comes to 1190, rounded here to 1200, and 387.29 to 460.88. Costs are compared
// with and without tax, so 390 belongs to 387.29 as well. From 387.29 to 380 the cost falls by
// 8.68 with tax, less than a twentieth of 460.88, so nobody is asked. Once nothing is taken off,
// the damage itself is gone, which puts even the 300 in question, though they match no cost.
test.each<[string, Fields, Fields, Fields, string[]]>([
  ['rounded', { decrease_in_value_gross: 1200 }, repair(1000), repair(600), ['decrease_in_value']],
  ['rounded without tax', { decrease_in_value: 1000 }, repair(985), repair(600), ['decrease_in_value']],
  ['rounded, and would be rounded to the same', { decrease_in_value_gross: 1200 }, repair(1000), repair(1005), []],
  ['itemised', itemisedAs(1190), repair(1000), repair(600), ['decrease_in_value']],
  ['for something else', { decrease_in_value_gross: 700 }, repair(1000), repair(600), []],
  ['less taken off', { decrease_in_value_gross: 460 }, takenOff(387.29), takenOff(200), ['decrease_in_value']],
  [
    'less taken off, entered without tax',
    { decrease_in_value_gross: 390 },
    takenOff(387.29),
    takenOff(200),
    ['decrease_in_value'],
  ],
  [
    'a little less taken off, entered exactly',
    { decrease_in_value_gross: 460.88 },
    takenOff(387.29),
    takenOff(380),
    [],
  ],
  ['about the same taken off', { decrease_in_value_gross: 460 }, takenOff(387.29), takenOff(386), []],
  [
    'nothing taken off any more',
    { decrease_in_value_gross: 300 },
    takenOff(387.29),
    takenOff(0),
    ['decrease_in_value'],
  ],
  ['chosen, less taken off', { accident_damage_code: 'UNREPAIRED' }, takenOff(387.29), takenOff(200), []],
  [
    'chosen, nothing taken off any more',
    { accident_damage_code: 'UNREPAIRED' },
    takenOff(387.29),
    takenOff(0),
    ['condition_correction'],
  ],
  [
    'chosen not to count, nothing taken off any more',
    { accident_damage_code: 'NONE' },
    takenOff(387.29),
    takenOff(0),
    [],
  ],
  ['a correction, nothing taken off any more', forDamage, takenOff(387.29), takenOff(0), ['condition_correction']],
])(
  'an amount for earlier damage is asked about once the calculation has another cost of that: %s',
  (_, entries, before, after, expected) => {
    const record = readyToValue(structuredClone(sample))
    Object.assign(record.result.calculation, before)
    Object.assign(record.valuation, entries)
    followDetails(record, Object.keys(entries))
    noteOwnAmounts(record)
    expect(isOfOtherVehicle(record)).toBe(false)
    Object.assign(record.result.calculation, after)
    expect([overtakenAmounts(record).map(({ name }) => name), isOfOtherVehicle(record)]).toEqual([
      expected,
      expected.length > 0,
    ])
  },
)

// With tax, 752.10 comes to 895, more than a twentieth below the 1173.46 that were entered, while
// 985 comes to 1172.15. A deleted calculation is no reason to ask.
test.each<[string, number | null, string[]]>([
  ['costs less', 752.1, ['decrease_in_value']],
  ['costs about the same', 985, []],
  ['was only for finding it out, and is deleted', null, []],
])('a decrease in value from a calculation of the earlier damage alone, which then %s', (_, later, expected) => {
  const record = readyToValue(structuredClone(sample))
  const [accident] = record.calculations.calculations
  const earlier = { ...accident!, id: 'earlier-damage', result_costs_repair_net: 986.1 }
  record.calculations = { ...record.calculations, selected: accident!.id, calculations: [accident!, earlier] }
  record.valuation.decrease_in_value_gross = 1173.46
  noteOwnAmounts(record, ['decrease_in_value_gross'])
  expect(overtakenAmounts(record)).toEqual([])
  // The record holds this same object as its last calculation, so either branch changes what is
  // compared next.
  if (later === null) record.calculations.calculations.pop()
  else earlier.result_costs_repair_net = later
  expect(overtakenAmounts(record).map(({ name }) => name)).toEqual(expected)
})

test('a decrease in value from the calculation is asked about once that costs less, also beside an older copy', () => {
  const record = readyToValue(structuredClone(sample))
  const [selected] = record.calculations.calculations
  // Keeps the former 1000 beside the selected calculation. If it were compared as well, the 1200
  // would still match it and the fall to 600 would go unnoticed.
  const older = { ...selected!, id: 'older', copy_of: selected!.id, result_costs_repair_net: 1000 }
  record.calculations = { ...record.calculations, selected: selected!.id, calculations: [selected!, older] }
  Object.assign(record.result.calculation, repair(1000))
  record.valuation.decrease_in_value_gross = 1200
  noteOwnAmounts(record, ['decrease_in_value_gross'])
  expect(overtakenAmounts(record)).toEqual([])
  Object.assign(record.result.calculation, repair(600))
  expect(overtakenAmounts(record)).toEqual([{ name: 'decrease_in_value' }])
})

test('a decrease in value whose lines were corrected for the damage of now is not asked about', () => {
  const record = readyToValue(structuredClone(sample))
  // Acts as an edit of the lines: followDetails comes first, so that the noting sees the decrease
  // as the new lines make it.
  const itemise = (...lines: Fields[]): void => {
    record.valuation.decrease_in_details = lines
    followDetails(record, ['decrease_in_details'])
    noteOwnAmounts(record, ['decrease_in_details'])
  }
  Object.assign(record.vehicle_data, scratched)
  const rims = { description: 'Rims', gross: 210 }
  itemise({ description: 'Respray the door', gross: 480 }, rims)
  Object.assign(record.vehicle_data, none)
  expect(overtakenAmounts(record)).toEqual([{ name: 'decrease_in_value' }])
  // The line for the door is gone and the rims are for none of the damage. This edit notes that no
  // damage is known now, so there is nothing left that differs.
  itemise(rims)
  expect(overtakenAmounts(record)).toEqual([])
})

test('a deduction of the calculation that is described later is the same earlier damage', () => {
  const record = readyToValue(structuredClone(sample))
  Object.assign(record.result.calculation, takenOff(387.29))
  Object.assign(record.valuation, forDamage)
  noteOwnAmounts(record)
  // Until here the damage is known only because the calculation takes something off for it.
  // Describing it does not make it other damage; its disappearance would.
  Object.assign(record.vehicle_data, scratched)
  expect(overtakenAmounts(record)).toEqual([])
})
