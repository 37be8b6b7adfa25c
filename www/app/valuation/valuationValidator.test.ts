/*
 * Checks which entries a `ValuationValidator` demands for different products, services and sets of
 * tyres. Valuations come from `valuationOf`, so no server takes part, and the tyres are handed in
 * through a stub of `getTiresData`. The tables start from complete defaults and change a few
 * entries per row, so that a false verdict can be traced to these. The last tests look at single
 * marks on the tyres and at how verdicts follow an edit.
 */
import { expect, test } from 'vitest'
import { computed } from 'vue'
import type { DataRecord } from '../entities/paths.ts'
import type { TiresData } from '../vehicle/tyres/types.ts'
import { valuationOf } from './testing/valuationOf.ts'
import { tyreValidatorOf, ValuationValidator } from './valuationValidator.ts'

const general = { product: 'ZAV', date: '2026-03-01', zav_valueindication: 'ReplacementValue', tax_type_doc: 'neutral' }
/**
 * An owner count of 0 is an entry, not a gap; the first row of the table relies on it.
 */
const car = { first_registration: '2020-01-01', mileage_read: 1, count_owner: 0 }
const manual = { service: 'ZAV_MANUAL', original_price_without_equipment: 1, base_price: 0 }

/**
 * The row's entries are spread last, so a null in a row takes a default away.
 */
const validatorOf = (valuation: DataRecord, vehicle: DataRecord, tyres: object = {}) =>
  new ValuationValidator(valuationOf({ ...general, ...valuation }, { ...car, ...vehicle }), {
    getTiresData: () => tyres as TiresData,
  })

// The two verdicts are those of `tabs.general` and `tabs.vehicle`, in this order. In the `manual`
// rows a missing first registration is accepted and a base price of 0 counts as filled, but a base
// price of null fails the vehicle tab. With ZAV_BAFA the null `tax_type_doc` does no harm, since
// only ZAV asks for it; there the owner count 'two' is what fails.
test.each<[DataRecord, DataRecord, boolean, boolean]>([
  [{}, {}, true, true],
  [{ date: '' }, { first_registration: null }, false, false],
  [manual, { first_registration: null }, true, true],
  [{ ...manual, base_price: null }, {}, true, false],
  [{ tax_type_doc: null }, { mileage_read: 0, mileage_estimated: 0 }, false, false],
  [{ product: 'ZAV_BAFA', tax_type_doc: null }, { count_owner: 'two' }, true, false],
  [{}, { count_owner: '', count_owner_unknown: true }, true, true],
  [{ product: null, zav_product_variant: 'corvane.expertPlusPartner' }, { count_owner: null }, false, false],
  [{ product: null, zav_product_variant: 'corvane.expert' }, { count_owner: '0' }, true, true],
])('%j with %j', (valuation, vehicle, ...verdicts) => {
  const validator = validatorOf(valuation, vehicle)
  expect([validator.isValid('tabs.general'), validator.isValid('tabs.vehicle')]).toEqual(verdicts)
  expect(validator.isAllValid()).toBe(verdicts.every(Boolean))
})

/**
 * The left depth of 0 is deliberate in effect: a worn-down tyre has a valid entry, and a check for
 * truthiness would break the first row below.
 */
const axle = { dimension: '205/55 R16', tread_depth_left_outer: 0, tread_depth_right_outer: 4, price: 90 }
const inner = { twins: true, tread_depth_left_inner: 4, tread_depth_right_inner: 4 }

// The number is the vehicle's type code; 3 is one of the codes with a single wheel on an axle, 1
// is not. A tread depth alone doesn't make a set known, so `[{ tread_depth_left_outer: 3 }, {}]`
// needs nothing. In `[axle, {}]` the dimension of the first axle puts the whole set in use, and
// the second then lacks both outer depths and the price.
test.each<[string, object[], number, boolean]>([
  ['a single axle needs no inner depths', [axle], 1, true],
  ['a set of which nothing is known', [{ tread_depth_left_outer: 3 }, {}], 1, true],
  ['an empty axle in a set that is in use', [axle, {}], 1, false],
  ['a price of blanks', [{ ...axle, price: '  ' }], 1, false],
  ['a car without the right depth', [{ ...axle, tread_depth_right_outer: null }], 1, false],
  ['a motorcycle without it', [{ ...axle, tread_depth_right_outer: null }], 3, true],
  ['twins without it', [{ ...axle, ...inner, tread_depth_right_outer: null }], 3, false],
  ['twins without inner depths', [{ ...axle, twins: true }], 1, false],
  ['complete twins', [{ ...axle, ...inner }], 1, true],
])('tyres: %s', (_, unmounted, type_code, isValid) => {
  expect(validatorOf({}, { type_code }, { unmounted }).isAllValid()).toBe(isValid)
})

test('marks kind, axle and field', () => {
  const validator = validatorOf({}, {}, { mounted: [axle, { ...axle, price: null }] })
  expect(['mounted', 'unmounted'].map((kind) => validator.isValid(`tabs.tires.${kind}`))).toEqual([false, true])
  // Index 2 has no axle, so no gap is found there and it counts as valid.
  const axles = [0, 1, 2].map((tireIdx) => validator.isValid('tabs.tires.mounted.axle', true, { tireIdx }))
  expect(axles).toEqual([true, false, true])
  expect(validator.isValidAxleTreadDepth('mounted', 1, 'price')).toBe(false)
  expect(validator.isValidAxleTreadDepth('mounted', 1, 'tread_depth_left_outer')).toBe(true)
})

test('a verdict follows an edit, and only a validator with tyre rules is handed to the tyres', () => {
  const valuation = valuationOf({ ...general, product: 'ZAV_BAFA' }, { ...car })
  const validator = new ValuationValidator(valuation)
  valuation.setValidator(validator)
  // The validator itself is not reactive. The computed verdict is renewed because the rules read
  // the valuation's data, which is.
  const isValid = computed(() => validator.isAllValid())
  expect(isValid.value).toBe(true)
  valuation.removeProperty('valuation.date')
  expect(isValid.value).toBe(false)
  expect(() => validator.isValidAxleTreadDepth('mounted', 0, 'price')).toThrow('Policy not found: tire.axles')
  expect(tyreValidatorOf(valuation)).toBeUndefined()
})
