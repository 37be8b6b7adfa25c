/** How value is lost. All figures are made up. */

/** The share of its new price that a vehicle of this age fetches with the usual mileage. */
export const shareAt = (years: number): number => Math.max(0.04, 0.92 * 0.855 ** years)

/** By the code of the vehicle type; any other counts as a car. */
const kilometresPerYear: Partial<Record<string, number>> = { 2: 25_000, 4: 80_000 }
const usualYearlyMileage = (typeCode: unknown): number => kilometresPerYear[String(typeCode)] ?? 14_000

/** Each year's worth of kilometres beyond the usual takes about four percent. */
export const mileageShare = (kilometres: number, years: number, typeCode?: unknown): number =>
  Math.exp((years - kilometres / usualYearlyMileage(typeCode)) / 25) - 1

/** Traders name prices in fifties. */
export const rounded = (amount: number): number => Math.max(0, Math.round(amount / 50) * 50)

export const ownersShare = (count: number | undefined): number =>
  count === undefined ? -0.02 : -0.01 * Math.min(5, Math.max(0, count - 1))

const stateShares: Partial<Record<string, number>> = { 1: 0.03, 3: -0.04, 4: -0.1 }
const accidentShares: Partial<Record<string, number>> = { REPAIRED: -0.03, UNREPAIRED: -0.06 }
export const conditionShare = (stateCode: unknown, accidentCode: unknown): number =>
  (stateShares[String(stateCode)] ?? 0) + (accidentShares[String(accidentCode)] ?? 0)

/** The assessor's tables for equipment, by the code of the option list "decrease_type". */
export function equipmentShare(decreaseType: unknown, years: number): number {
  if (decreaseType === 'NONE') return 1
  return decreaseType === 'DEGRESSIVE' ? 0.7 ** years : Math.max(0, 1 - years / 10)
}

/** New prices with tax, by the code of the body type and of the aggregate's model. */
export const bodyPrices: Partial<Record<string, number>> = { 10: 9800, 12: 17_500, 19: 16_400, 20: 27_900, 21: 36_500 }
export const aggregatePrices: Partial<Record<string, number>> = { 1: 9400, 2: 15_800, 3: 22_600, 4: 12_300 }

/** Shares of the sales price. */
export const priceShares = { margin: 0.16, market: 0.96, actualCash: 0.92 }
