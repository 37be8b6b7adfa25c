/*
 * Checks which of the amount, length and width inputs a position offers, how many decimals they
 * take, and to which positions a stored measure spreads. Most tests set the vehicle type on the
 * shared `vehicleDependentData`, build a context from a position and a part, and then ask the
 * descriptors in `commonFieldData`. The type has to be set before a descriptor is asked, since
 * every answer is worked out afresh from it.
 */
import { beforeEach, expect, test } from 'vitest'
import { vehicleTypes } from '../../enum/vehicleTypes.ts'
import { contextOf, openFields, store } from '../../testing/fields.ts'
import { graphical, manual } from '../../testing/positions.ts'
import { commonFieldData } from '../commonFieldData.ts'
import type { SelectablePart } from '../records.ts'
import { vehicleDependentData } from '../vehicleDependentData.ts'

beforeEach(openFields)

const { CAR, TRANSPORTER, OMNIBUS, CARAVAN, BOAT, TRACTOR } = vehicleTypes

test.each<[keyof typeof vehicleTypes, string, SelectablePart, string, string | null]>([
  // vehicle, repair code, part, the inputs that are offered, what the price is for
  ['CAR', 'E', { unitAttr: 'TEIL' }, 'amount', 'piece'],
  ['CAR', 'I', { unitAttr: 'TEIL' }, '', 'piece'],
  ['OMNIBUS', 'I', { unitAttr: 'TEIL' }, 'amount', 'piece'],
  ['CAR', 'L', {}, '', null],
  ['CAR', 'M', { lacquerManSize: true }, 'length width', null],
  ['TRACTOR', 'L', {}, 'length width', null],
  ['CARAVAN', 'E', { unitAttr: 'LFM', componentType: 'H' }, 'length', 'm'],
  ['CARAVAN', 'E', { unitAttr: 'LFM', componentType: 'X' }, '', 'm'],
  ['CARAVAN', 'J', { unitAttr: 'LFM' }, 'length', 'm'],
  ['CARAVAN', 'I', { unitAttr: 'LFM', componentType: 'H' }, '', null],
  ['BOAT', 'I', { unitAttr: 'LFM' }, 'length', 'm'],
  ['CAR', 'E', { unitAttr: 'LFM' }, '', null],
  ['BOAT', 'E', { unitAttr: 'QM' }, 'length width', 'm²'],
  ['CARAVAN', 'R', { unitAttr: 'QM' }, 'length width', null],
  ['CARAVAN', 'I', { unitAttr: 'QM' }, '', null],
])('%s, code %s, %o: offers "%s", price for %s', (vehicle, code, part, inputs, priceUnit) => {
  vehicleDependentData.vehicleType = vehicleTypes[vehicle]
  const context = contextOf('amount', graphical(1, code), part)
  // The order of this list is the order of the words in the expected string, so "length width"
  // matches and "width length" would not.
  const offered = (['amount', 'length', 'width'] as const).filter((name) => commonFieldData[name].checkRender!(context))
  expect(offered.join(' ')).toBe(inputs)
  expect(commonFieldData.getMeasureData(context).priceUnitLabel).toBe(priceUnit)
})

test('pieces are whole, all other amounts and lengths have the decimals of their unit', () => {
  const decimals = (name: 'amount' | 'length', ...[pos, part]: [ReturnType<typeof manual>, SelectablePart?]) =>
    commonFieldData[name].getDecimals!(contextOf(name, pos, part))
  const byPiece = { unitAttr: 'TEIL' }
  expect(decimals('amount', manual('oil', 'E'))).toBe(2)
  expect(decimals('amount', graphical(1, 'E'), byPiece)).toBe(0)
  // Code N counts freely, which outweighs the part's unit: 2 decimals although the part is counted
  // by the piece.
  expect(decimals('amount', graphical(1, 'N'), byPiece)).toBe(2)
  const lengths = [CAR, TRANSPORTER, CARAVAN, OMNIBUS, BOAT, TRACTOR].map((vehicleType) => {
    vehicleDependentData.vehicleType = vehicleType
    // The part is empty but present. Without one there would be no length unit, and all six types
    // would give 2.
    return decimals('length', graphical(1, 'E'), {})
  })
  expect(lengths).toEqual([2, 0, 0, 2, 2, 2])
})

test('all positions of a part get its measures, groups of positions do not', () => {
  vehicleDependentData.vehicleType = BOAT
  const part = { unitAttr: 'QM', componentType: 'K' }
  // The keys decide here: "I" and "/" have one letter and are positions, "hail" is longer and must
  // stay untouched even though it has the same part.
  const related = { I: graphical(1, 'I'), '/': graphical(1, '/'), hail: graphical(1, 'E') }
  const pos = graphical(1, 'E')
  store('width', 2, pos, part, related)
  // The width brings neither unit nor control. Both arrive with the length in the next step.
  expect(related.I).toEqual(graphical(1, 'I', { width: 2 }))
  store('length', 3, pos, part, related)
  // Nothing is stored by this call, because a part in square metres offers no amount. That is why
  // the expected measures have none.
  store('amount', 4, pos, part, related)
  const measures = { length: 3, width: 2, unit: 'QM', control: 'K' }
  expect(pos).toEqual(graphical(1, 'E', measures))
  expect(related).toEqual({
    I: graphical(1, 'I', measures),
    '/': graphical(1, '/', measures),
    hail: graphical(1, 'E'),
  })
})

test.each([
  ['additional costs of a part', graphical(1, 'N'), graphical(1, 'E', { amount: 1 })],
  ['a line without part', manual('Roof box', 'A'), manual('Roof box', 'E', { amount: 1 })],
])('%s has an amount of its own, which multiplies no new part', (_name, work, replacement) => {
  const related = { E: replacement, [work.repairCode!]: work }
  const part = replacement.processNumber ? { unitAttr: 'TEIL' } : null
  store('amount', 4, work, part, related)
  expect([work.amount, replacement.amount]).toEqual([4, 1])
  // The other direction: the new part's amount changes to 2 while the work beside it keeps its 4.
  store('amount', 2, replacement, part, related)
  expect([work.amount, replacement.amount]).toEqual([4, 2])
})

test('the common sizes are in the units of the inputs', () => {
  const sizes = (unitAttr: string, vehicleType: typeof BOAT | typeof CARAVAN) => {
    vehicleDependentData.vehicleType = vehicleType
    return commonFieldData.measuresSelection.getEntries!(contextOf('length', graphical(1, 'E'), { unitAttr }))
  }
  // The key holds plain numbers, 500 / 1000 and 250 / 1000, while the text beside it is formatted
  // with two decimals and a comma.
  expect(sizes('QM', BOAT)).toContainEqual(['0.5|0.25', '0,50 × 0,25'])
  expect(sizes('QM', CARAVAN)).toContainEqual(['2000|1000', '2000 × 1000'])
})
