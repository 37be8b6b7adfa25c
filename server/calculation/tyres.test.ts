/*
 * Calculates contracts with a single tyre or wheel and compares prices, names and claims with
 * fixed amounts. Two tests skip the contract and ask tyreOf directly how a written size is read.
 * The amounts rest on the sample data, so a price changed there breaks these tests as much as a
 * changed rule.
 */
import { expect, test } from 'vitest'
import type { AxleTire } from '../../www/zod/zaziduvarureriv/model/tiresData.ts'
import { tyreOf } from '../sampleCar/tyres.ts'
import { calculate } from './calculate.ts'
import { contractWith } from './testing/testContract.ts'

const size = { mreiLnr: '7311', brand: '-1' }
const costsOf = (position: object, rear?: AxleTire) => {
  // Tyre 12231 belongs to axle 1. Were the axles mixed up, the 999 of axle 0 would show in the
  // result.
  const tires = { 0: { ...size, priceMan: 999 }, 1: rear }
  return calculate(contractWith([{ type: 1, processNumber: 12231, repairCode: 'E', ...position }], {}, { tires }))
}

// The last row holds only while 0 passes as a typed price. A test for truth in place of ?? would
// bring back the average of 92.
test.each<[string, AxleTire | undefined, number]>([
  ['the price of the part while its axle has no size', undefined, 118],
  ['the average of the size', size, 92],
  ['the price of the brand', { ...size, brand: '7321' }, 115.5],
  ['the typed price', { ...size, brand: '7321', priceMan: 80 }, 80],
  ['nothing when 0 is typed', { ...size, priceMan: 0 }, 0],
])('a new tyre costs %s', (_, axle, parts) => expect(costsOf({}, axle).parts).toBe(parts))

test.each([
  ['listed', [], 286, 'Leichtmetallrad rechts'],
  ['listed', [501], 286, 'Leichtmetallrad rechts (17″)'],
  ['dearer', [502], 342, 'Leichtmetallrad rechts (18″)'],
])('a new alloy wheel is the %s one for the rims of the car: %s', (_, equipment, price, name) => {
  const rim = { type: 1, processNumber: 12011, repairCode: 'E' } as const
  const costs = calculate(contractWith([rim], {}, { equipment }))
  expect([costs.parts, costs.lines[0]!.name.de]).toEqual([price, name])
})

// 92 less 25 % is 69. Balancing takes 0.2 hours, which at 118 an hour makes 23.60.
test('a discount lowers the price, and balancing is work alone', () => {
  expect(costsOf({ discountPercentage: 25 }, size).parts).toBe(69)
  expect(costsOf({ repairCode: 'W' }, size)).toMatchObject({ parts: 0, labor: 23.6 })
})

test.each(['225/40 R18 92Y', '225/40ZR18 (92Y) XL', '225/40 ZR 18', '225/40 RF18', '225/40-18 92y', '225/40/18'])(
  'the size of a tyre is known as %s, too',
  (written) => expect(tyreOf(written, undefined)).toMatchObject({ priceAvg: 139 }),
)

test('what a tyre may carry tells two of a size apart, also when more stands behind it', () => {
  expect(['205/55 R16 94H XL', '205/55 R16 94V XL'].map((written) => tyreOf(written, undefined)?.priceAvg)).toEqual([
    96, 92,
  ])
})

// Tyre and balancing come to 164.64 together: half of it is 82.32, and 20 less is 144.64. Without
// the rule the first row would still claim the balancing.
test.each([
  ['in full', { preDamage: true }, 0],
  ['to a share', { preDamagePercentage: 50 }, 82.32],
  ['as an amount', { preDamageFlatValue: 20 }, 144.64],
])('previous damage of a new tyre holds for balancing it, too: %s', (_, own, claimed) => {
  const tyre = { type: 1, processNumber: 12030, repairCode: 'E', ...own } as const
  const balancing = { type: 1, processNumber: 12030, repairCode: 'W' } as const
  const { claim } = calculate(contractWith([tyre, balancing], {}, { tires: { 0: size } }))
  expect(claim.net).toBe(claimed)
})
