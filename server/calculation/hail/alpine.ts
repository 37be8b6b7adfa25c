/** The methods of Austria and Switzerland, by the same formulas as their hail panels. */
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import {
  calculatePressWage,
  type HailRates,
  type PressWork,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/wageFormula.ts'
import { austrianWork } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsAT/pressFormula.ts'
import {
  checkHailMethodCountry,
  swissWork,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsCH/pressFormula.ts'
import type { CostRates } from '../../costRates/rates.ts'
import { swissTables, xlkoConstants } from '../../sampleCar/hailTables.ts'
import { profileOf } from '../../samples/profiles.ts'
import { cents } from '../money.ts'
import { hailRatesOf, type DentMethod, type DentWork } from './dentWork.ts'

/**
 * Null means that the work has no price, which is not the same as an amount of 0.
 */
type Formula = (position: RepairPosition, costRates: CostRates, rates: HailRates) => PressWork | null

/** The note says what the amount has beyond the wage. A wage by the unit counts the vehicle's units. */
const methodBy = (formula: Formula, note: DentWork['note']): DentMethod => ({
  block: 'HailPrePress',
  price(position, contract) {
    // The units come last in the spread, so those of the profile win over any in the hail rates.
    const rates = { ...hailRatesOf(contract), unitsPerHour: profileOf(contract).timeUnitsPerHour }
    const work = formula(position, contract.costRateFactors, rates)
    if (!work) return null
    const { hours, wage, amount, undiscounted = 0 } = work
    // Whatever the amount has beyond the wage is supplies: 346.80 − 340.00 = 6.80.
    const supplies = cents(amount - wage)
    // Here wage is the rate for one hour, unlike the total wage above. Work without hours leaves
    // both members out.
    const byTime = hours > 0 && { hours, wage: calculatePressWage(1, rates)! }
    // The supplies are already part of labor and must not be added to it again. The undiscounted
    // part is also inside labor and tells how much of it a discount has to spare.
    return { ...byTime, labor: amount, undiscounted: { labor: undiscounted }, supplies, ...(supplies > 0 && { note }) }
  },
})

export const austrian = methodBy(
  (position, { CalculationFactor }, rates) => austrianWork(position, { ...CalculationFactor, xlkoConstants }, rates),
  { en: 'with small material and additional costs', de: 'mit Kleinmaterial und Nebenkosten' },
)

/**
 * The check comes before the formula, so a method that fails it gets no price even when times are
 * entered.
 */
export const swiss = methodBy(
  (position, { SparePartFactor }, rates) =>
    checkHailMethodCountry(position.method) ? swissWork(position, { ...SparePartFactor, ...swissTables }, rates) : null,
  { en: 'with small material', de: 'mit Kleinmaterial' },
)
