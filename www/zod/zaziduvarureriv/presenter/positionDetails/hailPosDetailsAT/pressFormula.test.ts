/*
 * Checks without a page how the size class is chosen from three counts, and how hours, supplements
 * and cost rates make an amount.
 */
import { expect, test } from 'vitest'
import type { HailRates } from '../hailPosDetails/wageFormula.ts'
import { austrianWork, getDentsSizeWithHigherValue, type AustrianData, type Counts } from './pressFormula.ts'

test.each<[Counts, number]>([
  [[12, null, 3], 20],
  [[5, 5, null], 30],
  [[3, null, 3], 45],
  [[0, 0, 0], 45],
  [[null, null, null], 0],
  [[9, Number.NaN, 1], 0],
])('of the counts %j the size class is %i', (counts, size) => {
  expect(getDentsSizeWithHigherValue(counts)).toBe(size)
})

const xlkoConstants = {
  hailSupplementLA: '0.3',
  hailAdhesive: '0.1',
  setupTime: '0.2',
  smallParts: '0.02',
  costsFlatAmount: '10',
}
const rates: HailRates = {
  labour: { dentWage: { value: 100, mode: 1 } },
  unitsPerHour: 1,
  lacquer: null,
  currencyDecimals: 2,
}

// With aluminium: 2 hours, 0.6 more and 0.2 for set-up are 2.8, so a wage of 280. Small parts add
// 5.60 and the flat amount 10, which makes 295.60. A flat amount of 0 counts as given and doesn't
// fall back to the 10.
test.each<[object, Partial<AustrianData>, number | undefined]>([
  [{ hasAluminium: 1 }, {}, 295.6],
  [{ hasAluminium: 1, adhesiveMethod: true }, {}, 316],
  [{}, { additionalCostsFlatAmount: 40, additionalCostsPercent: 50 }, 244.4],
  [{}, { additionalCostsFlatAmount: 0 }, 224.4],
  [{ hasAluminium: 1 }, { xlkoConstants: {} }, 200],
  [{ time: 0 }, {}, undefined],
  [{ time: -1 }, {}, undefined],
])('two hours with %j and %j cost %s', (entries, data, amount) => {
  expect(austrianWork({ time: 2, ...entries }, { xlkoConstants, ...data }, rates)?.amount).toBe(amount)
})
