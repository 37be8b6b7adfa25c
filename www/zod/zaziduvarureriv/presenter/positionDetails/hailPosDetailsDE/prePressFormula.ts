import type { Maybe } from '../../../model/records.ts'
import {
  calculateLacquerMaterial,
  calculateLacquerWage,
  calculatePaintingWage,
  round,
  type HailRates,
} from '../hailPosDetails/wageFormula.ts'

/** Hours, and the material by surface. */
interface Painting {
  time: Maybe<number>
  material: Maybe<number>
}

function costsOf({ time, material }: Painting, rates: HailRates): number {
  // A share of the wage is one of what the work is worth, before its discount.
  const fullRates = {
    ...rates,
    lacquer: rates.lacquer && { ...rates.lacquer, discountWage: null, discountWageInclMaterial: null },
  }
  const materialCosts = calculateLacquerMaterial(calculateLacquerWage(time, fullRates), material, rates)
  return (calculatePaintingWage(time, rates) ?? 0) + (materialCosts ?? 0)
}

/** What pressing and painting cost together, without and with the preparation of the paint. */
export function prePressTotals(
  pressWage: number,
  painting: Painting,
  preparation: Painting,
  rates: HailRates,
): [without: number, withPreparation: number] {
  const total = pressWage + costsOf(painting, rates)
  return [round(total, rates.currencyDecimals), round(total + costsOf(preparation, rates), rates.currencyDecimals)]
}
