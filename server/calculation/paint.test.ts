/*
 * Runs small sample contracts through calculate and compares the paint, net or claim amounts that
 * come out. The cases part what somebody typed, which the rates leave alone, from what is listed,
 * which follows index, price and method. Flat wages and flat amounts have cases of their own, as
 * the paint must then be found without hours of the painter.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Factor } from '../costRates/rates.ts'
import type { ProfileName } from '../samples/profiles.ts'
import { calculate } from './calculate.ts'
import { cents } from './money.ts'
import { contractWith, door } from './testing/testContract.ts'

const indexed = { EuroLacquerFactor: { materialIndex: 120 } }

// A surface is first turned into the material it needs, here 74, and that counts as listed: 74 ×
// 1.2 = 88.8. With isPaintedArea false the same field is an amount, so 50 passes the index by.
test.each([
  ['an entered amount', { lacquerMaterial: 50, isPaintedArea: false }, 50],
  ['an entered surface', { lacquerMaterial: 100, isPaintedArea: true }, 88.8],
  ['the listed material', {}, 102.19],
])('a material index of 120 raises what is listed, and no amount that was entered: %s', (_, own, cost) => {
  const part = door('L', { lacquerLevel: 4, ...own })
  expect(calculate(contractWith([part], indexed)).paintMaterial).toBe(cost)
})

const percent = (value: number) => ({ value, mode: 1 })

test.each<[ProfileName, Factor]>([
  ['standard', { discountMaterial: percent(10), discountWage: percent(10) }],
  ['standard', { isDiscountCombined: true, discountWageInclMaterial: percent(10) }],
  ['standard', { pearlEffectSurchargePercent: 8, disposalCostPercent: 5, isSurchargeForWaterBased: true }],
  ['standard', { isSurchargeForSecondColor: true }],
  ['italy', { discountMaterial: percent(10), discountWage: percent(10) }],
])('one amount for painting and paint stays as it was typed, whatever the rates say (%s, %j)', (profile, rates) => {
  // agreedPainting books the 450 as paint labour and marks it undiscounted, so neither the
  // discounts nor the surcharges of the table may move it.
  const typed = door('L', { type: 2, processNumber: 0, processName: 'Bumper', manualWorkTime: 6, price: 450 })
  const costsOf = (...positions: RepairPosition[]) =>
    calculate(contractWith(positions, { EuroLacquerFactor: rates }, { profile }))
  const other = costsOf(door('L')).net
  // The second sum shows that the typed line leaves the paint of the door beside it as it was.
  expect([costsOf(typed).net, costsOf(typed, door('L')).net]).toEqual([450, cents(450 + other)])
  // Previous damage is off the claim as a whole, too.
  expect(costsOf({ ...typed, preDamage: true }, door('L')).claim.net).toBe(other)
})

test.each<[string, Factor]>([
  ['the list prices', {}],
  ['a typed price', { materialManufSt4Price: 50 }],
  ['the goodwill rate', { materialMode: 4, materialOpelManufStxPrice: { value: 50, mode: 0 } }],
])('under the manufacturer’s method a flat wage for painting leaves the paint by %s to pay', (_, factor) => {
  const rates = { CalculationFactor: { selectedLacquerMethod: 2 }, ManufacturerLacquerFactor: factor }
  // Here manualWorkTime 2 selects the flat wage, not two hours. The paint is reckoned on the
  // listed 1.7 hours, at 50 an hour in each case: 85.
  const painted = door('L', { lacquerLevel: 4, manualWorkTime: 2, workFlatRate: 99 })
  expect(calculate(contractWith([painted], rates))).toMatchObject({ paintLabor: 99, paintMaterial: 85 })
})

test.each<[string, ProfileName]>([
  ['Germany', 'standard'],
  ['Italy', 'italy'],
])('a flat amount for the paint is charged in %s, too, where the only painted part has a flat wage', (_, profile) => {
  const rates = { EuroLacquerFactor: { materialMode: 2, materialFlatRateAbsolute: 150 } }
  const materialWith = (own: Partial<RepairPosition>) =>
    calculate(contractWith([door('L', { lacquerLevel: 4, ...own })], rates, { profile })).paintMaterial
  const flat = { manualWorkTime: 2, workFlatRate: 99 }
  const typed = { type: 2, processNumber: 0, processName: 'Sill' }
  // materialOf gives a part nothing under a flat amount; takesPaint decides whether the contract
  // owes it. A flat wage is enough for that, while level 0 leaves neither hours nor wage.
  expect([flat, { ...flat, ...typed }, { lacquerLevel: 0 }].map(materialWith)).toEqual([150, 150, 0])
})

test.each<[string, Factor]>([
  ['the list price', {}],
  ['a typed price', { materialManufSt1Price: 40, materialManufSt4Price: 50 }],
])('under the manufacturer’s method a typed line takes the material of its hours and level at %s', (_, factor) => {
  const rates = { CalculationFactor: { selectedLacquerMethod: 2 }, ManufacturerLacquerFactor: factor }
  const painted = (lacquerLevel: number) =>
    ({ type: 2, processName: 'Sill', repairCode: 'L', manualWorkTime: 1, time: 1.1, lacquerLevel }) as const
  // Hours times the price of the level: 1.1 × 40 = 44 at level 1 and 1.1 × 50 = 55 at level 4.
  const materials = [1, 4].map((level) => calculate(contractWith([painted(level)], rates)).paintMaterial)
  expect(materials).toEqual([44, 55])
})

test.each<[string, Partial<RepairPosition>, number]>([
  ['is painted as a whole', {}, 0],
  ['needs no paint', { lacquerLevel: 0 }, 124.2],
  ['is that of the other side', { processNumber: 7011 }, 124.2],
])(
  'the painting of a new arch is included only where its quarter panel is painted, too: one that %s',
  (_name, panel, labor) => {
    // The arch has to stay first, as lines[0] is read below. The overrides reach the quarter panel
    // alone.
    const [arch, whole] = [7020, 7010].map((processNumber) => door('L', { processNumber, lacquerLevel: 4 }))
    const { lines } = calculate(contractWith([arch!, { ...whole!, ...panel }]))
    expect(lines[0]!.paintLabor).toBe(labor)
  },
)
