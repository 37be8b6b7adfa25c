/*
 * Checks the fields of a spare part: its number and where that comes from, its price, discount and
 * price correction, and whether risk work includes the part. Each test builds a position, combines
 * it with the lamp or a smaller part in a context, and asks the descriptors or stores a value
 * through them. Several tests use one position for a series of entries, so their steps depend on
 * each other and can't be reordered.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { vehicleTypes } from '../../enum/vehicleTypes.ts'
import { contextOf, openFields, store } from '../../testing/fields.ts'
import { graphical, manual } from '../../testing/positions.ts'
import { activityRelatedData } from '../activityRelatedData.ts'
import { commonFieldData } from '../commonFieldData.ts'
import type { RepairPosition, SelectablePart } from '../records.ts'
import { positionsData } from '../positionsData.ts'
import { vehicleDependentData } from '../vehicleDependentData.ts'

beforeEach(openFields)

/**
 * Process number 1 is the left lamp and 2 the right one; any other, such as 3, belongs to no side
 * and takes the members without a side. Only the left one lists E and can be replaced, which the
 * tests of risk work need.
 */
const lamp: SelectablePart = {
  dvnLeft: 1,
  dvnRight: 2,
  rcsLeft: ['E', 'R'],
  rcsRight: ['I', 'R'],
  partNo: 'both',
  partNoLeft: 'left',
  partNoRight: 'right',
  price: 1,
  priceLeft: 10,
  priceRight: 20,
  orderInfoLeft: '9',
  orderInfoRight: '4',
}
const noStock = 'The manufacturer no longer stocks this part.'

test('a surcharge of the Italian result outlasts a discount that is typed and taken back', () => {
  const line = manual('Foil', 'E', { discountPercentage: 10, discountType: 'M' })
  const enter = (value: number | null) => {
    commonFieldData.discount.submit!({ ...contextOf('discount', line), value })
    return [line.discountPercentage, line.discountType]
  }
  // The three entries go to the same line one after the other. The first null changes nothing, 3
  // replaces the surcharge, and the last null brings back both its percentage and its type.
  expect([null, 3, null].map(enter)).toEqual([
    [10, 'M'],
    [3, 'S'],
    [10, 'M'],
  ])
})

test.each([
  [graphical(1, 'E'), 'left', 10, 'left'],
  [graphical(2, 'E'), 'right', 20, `right\n${noStock}`],
  [graphical(3, 'E'), 'both', 1, 'both'],
  [graphical(1, 'I'), null, null, null],
])('%o has the part number %s and the price %s', (pos, number, price, text) => {
  const context = contextOf('partNumber', pos, lamp)
  expect(commonFieldData.getDefaultPartNo(context)).toBe(number)
  expect(commonFieldData.getDefaultPrice(context)).toBe(price)
  expect(commonFieldData.defaultPartNumber.getValue!(context)).toBe(text)
})

// Risk work that doesn't say whether it includes the part counts as including it, and is then
// priced like a replacement: `priceLeft` 10 becomes "10,00".
test.each([
  [graphical(1, 'R'), '10,00'],
  [graphical(1, 'R', { withPart: false }), null],
])('the catalogue’s price is shown for %o where it includes the part', (pos, price) => {
  const replaceable = { ...lamp, rcsLeft: ['E', 'R'] }
  expect(commonFieldData.defaultPrice.getValue!(contextOf('price', pos, replaceable))).toBe(price)
})

test('a part number keeps its origin when the form is confirmed unchanged', () => {
  const pos = graphical(1, 'E')
  // Typing "left" gives the same number as the catalogue's but a different origin, and just the
  // origin decides whether the input shows it. With origin 0 the input stays empty although the
  // position has the number.
  for (const typed of [null, 'left', 'other']) {
    store('partNumber', typed, pos, lamp)
    expect(pos).toMatchObject({ partNumber: typed ?? 'left', partNumberOrigin: typed ? 1 : 0 })
    const shown = commonFieldData.partNumber.getValue!(contextOf('partNumber', pos, lamp))
    expect(shown).toBe(typed)
  }
  const chosen = graphical(1, 'E', { partNumber: 'TW-1', partNumberOrigin: 4 })
  const originWith = (typed: string) => store('partNumber', typed, chosen, lamp).partNumberOrigin
  // The order matters, as both are stored in one position. Confirming "TW-1" keeps origin 4;
  // "TW-2" makes it 1, after which "TW-1" would count as typed too.
  expect(['TW-1', 'TW-2'].map(originWith)).toEqual([4, 1])
})

describe('the price', () => {
  const isRequired = (pos: RepairPosition) => commonFieldData.price.checkMandatory!(contextOf('price', pos, lamp))
  const plastic = { repairType: 'plastic' } as const

  // A price is required where nothing else would give the line a value: a plastic repair or a
  // typed new part needs it until the chosen kind of work has one. A flat rate of 0 counts as a
  // value. General repairs and new parts from the catalogue need none, additional costs always do.
  test.each<[RepairPosition, boolean]>([
    [graphical(1, '/', plastic), true],
    [graphical(1, '/', { ...plastic, manualWorkTime: 1, time: 2 }), false],
    [graphical(1, '/', { ...plastic, manualWorkTime: 2 }), true],
    [graphical(1, '/', { ...plastic, manualWorkTime: 2, workFlatRate: 0 }), false],
    [graphical(1, '/', { repairType: 'general' }), false],
    [graphical(1, 'N'), true],
    [graphical(1, 'A', { type: 3 }), true],
    [graphical(1, 'E'), false],
    [manual('lamp', 'E'), true],
    [manual('lamp', 'E', { manualWorkTime: 1, time: 1 }), false],
  ])('of %o is required: %s', (pos, required) => {
    expect(isRequired(pos)).toBe(required)
  })

  test('can be entered for risk work only with a part that can be replaced', () => {
    // An explicit null remains null, as the default stands in for undefined alone. The typed line
    // below thus really has no part.
    const ask = (pos: RepairPosition, part: SelectablePart | null = lamp) => {
      const context = contextOf('price', pos, part)
      const { checkRender, checkDisabled } = commonFieldData.price
      return checkRender!(context) && !checkDisabled!(context)
    }
    expect(ask(graphical(1, 'R', { withPart: true }))).toBe(true)
    // Here the input is there but disabled, while for the right lamp in the next line it isn't
    // rendered at all, since that side doesn't list E.
    expect(ask(graphical(1, 'R', { withPart: false }))).toBe(false)
    expect(ask(graphical(2, 'R', { withPart: true }))).toBe(false)
    expect(ask(manual('lamp', 'R'), null)).toBe(true)
    expect(ask(graphical(1, '/', { manualWorkTime: 6 }))).toBe(false)
  })

  test('of a repair is not mixed up with the flat amount for the work', () => {
    const context = contextOf('price', graphical(1, '/', { manualWorkTime: 6, price: 500 }), lamp)
    // Both fields read the same member of the position. Kind 6 gives the 500 to the flat amount,
    // and the price must not be submitted, or its empty input would overwrite them.
    expect(context.getFieldValue('price')).toBeNull()
    expect(context.getFieldValue('workFlatWithMaterial')).toBe(500)
    expect(commonFieldData.price.checkSubmit!(context)).toBe(false)
  })
})

// Unless the user has chosen, the part is included as long as no other position stands beside the
// risk work; a removed one doesn't count. An explicit yes outweighs I, but not E, which already
// brings the new part.
test.each<[Partial<RepairPosition>, Record<string, RepairPosition>, boolean]>([
  [{}, {}, true],
  [{}, { I: graphical(1, 'I') }, false],
  [{}, { I: graphical(1, 'I', { internalState: positionsData.STATE_REMOVED }) }, true],
  [{ withPart: true }, { I: graphical(1, 'I') }, true],
  [{ withPart: false }, {}, false],
  [{ withPart: true }, { E: graphical(1, 'E') }, false],
])('risk work %o beside %o includes the part: %s', (members, related, withPart) => {
  const context = contextOf('withPart', graphical(1, 'R', members), lamp, related)
  expect(commonFieldData.withPart.getValue!(context)).toBe(withPart)
})

test('the price of an Austrian windscreen goes by the number of damages', () => {
  Object.assign(vehicleDependentData, {
    dataCountry: 'A',
    damageCountInformation: [{ countSpotRepair: 2, price: 85, time: 1 }],
  })
  // The part has no price of its own, so 85 can only come from the entry for two damages.
  const show = (pos: RepairPosition) =>
    commonFieldData.defaultPrice.getValue!(contextOf('defaultPrice', pos, { dvnLeft: 44910 }))
  expect(show(graphical(44910, '/', { countLevelGlass: 2 }))).toBe('85,00')
  expect(show(graphical(44910, '/', { countLevelGlass: 3 }))).toBeNull()
  vehicleDependentData.vehicleType = vehicleTypes.TRUCK
  // A truck is outside the Austrian rule even with a matching count. The price then falls back to
  // the catalogue's, and a repair has none there.
  expect(show(graphical(44910, '/', { countLevelGlass: 2 }))).toBeNull()
})

// Missing settings count as a surcharge within the protocol's price: an empty factor and null both
// offer the field, and just an explicit false or true in the last two rows takes it away.
test.each([
  ['CZ', {}, true],
  ['SK', null, true],
  ['D', {}, false],
  ['CZ', { surchargeInProtocolOly: false }, false],
  ['CZ', { surchargeSeparated: true }, false],
])('prices can be corrected in %s with %o: %s', (dataCountry, factor, isOffered) => {
  vehicleDependentData.dataCountry = dataCountry
  activityRelatedData.SparePartFactor = factor
  expect(commonFieldData.priceCorrection.checkRender!(contextOf('priceCorrection', graphical(1, 'E')))).toBe(isOffered)
})
