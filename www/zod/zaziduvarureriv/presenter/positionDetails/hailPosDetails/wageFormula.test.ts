/*
 * Checks the way from dents to hours and from hours to money, first for pressing and then for
 * painting with its material. Each table varies one set of default rates, so a row names just what
 * differs from them. Null is expected where nothing can be worked out, which is not the same as 0.
 */
import { expect, test } from 'vitest'
import type { LabourCostFactor, LacquerFactor } from '../../../model/activityRelatedData.ts'
import {
  calculateLacquerMaterial,
  calculateLacquerWage,
  calculatePressWage,
  findWorkTime,
  type HailRates,
} from './wageFormula.ts'

const rates = (more: Partial<HailRates>): HailRates => ({
  labour: null,
  lacquer: null,
  unitsPerHour: 10,
  currencyDecimals: 2,
  ...more,
})
const tenPercent = { value: 10, mode: 1 }

// Rows count by number, not in the order written: 7 dents pass the row of 5 and take that of 10,
// which is 2 hours. 25 exceed them all and take the last row.
test.each([
  [20, 7, 2],
  [20, 10, 2],
  [20, 5.6, 2],
  [20, 25, 3],
  [20, 0, 0],
  [20, null, 0],
  [20, -1, null],
  [20, Number.NaN, null],
  [30, 7, null],
])('dents of size %s, %s of them, take %s hours', (size, count, hours) => {
  expect(findWorkTime({ W: { 20: { 20: 3, 5: 1, 10: 2 } } }, 'W', size, count)).toBe(hours)
})

// 2.5 hours are 25 units, at 8.5 each 212.50, and 10 percent less is 191.25. A discount of mode 0
// is ignored. 0.402 an hour gives 1.005, which must round up to 1.01.
test.each<[LabourCostFactor, number | null]>([
  [{ dentWage: { value: 8.5, mode: 2 }, discount: tenPercent }, 191.25],
  [{ dentWage: { value: 8.5, mode: 2 }, discount: { value: 10, mode: 0 } }, 212.5],
  [{ dentWage: { value: 0, mode: 1 }, bodyWage1: { value: 100, mode: 1 } }, 250],
  [{ dentWage: { value: 9, mode: 3 } }, 225],
  [{ dentWage: { value: 77 } }, 77],
  [{ dentWage: { value: 0.402, mode: 1 } }, 1.01],
  [{ dentWage: { value: null, mode: 1 } }, null],
])('2.5 hours of pressing at %j cost %s', (labour, wage) => {
  expect(calculatePressWage(2.5, rates({ labour }))).toBe(wage)
})

const apart: LacquerFactor = { calculationType: 0, wageMode: 0, materialMode: 0, wage: { value: 100, mode: 1 } }

// The frozen rate of mode 0 is paid by the unit, 2 × 12 × 10 = 240, and would throw if its mode
// were overwritten. Flat material is 15 percent of 200, so 30, less 10 percent: 27.
test.each<[LacquerFactor, wage: number | null, material: number | null]>([
  [{}, 200, 40],
  [{ wage: Object.freeze({ value: 10, mode: 0 }), timeUnitsPerHour: 12 }, 240, 40],
  [{ discountWage: tenPercent }, 180, 40],
  [{ discountWage: tenPercent, isDiscountSparePart: false }, 200, 40],
  [{ wageMode: 1 }, null, 40],
  [{ calculationType: 1, wageInclMaterialMode: 0, wageInclMaterial: { value: 150, mode: 1 } }, 300, null],
  [{ materialMode: 1, materialFlatRatePercent: 15, discountMaterial: tenPercent }, 200, 27],
  [{ materialMode: 2 }, 200, null],
])('2 hours of painting with %j cost %s, and %s of material', (more, wage, material) => {
  const own = rates({ lacquer: { ...apart, ...more } })
  expect([calculateLacquerWage(2, own), calculateLacquerMaterial(wage, 40, own)]).toEqual([wage, material])
})
