import type { Maybe } from '../../../model/records.ts'
import { calculateLacquerMaterial, calculateLacquerWage, round, type HailRates } from '../hailPosDetails/wageFormula.ts'

/** Hours, and the material by surface. */
interface Painting {
  time: Maybe<number>
  material: Maybe<number>
}

function costsOf({ time, material }: Painting, rates: HailRates): number {
  const wage = calculateLacquerWage(time, rates)
  return (wage ?? 0) + (calculateLacquerMaterial(wage, material, rates) ?? 0)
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
