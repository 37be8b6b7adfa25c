/** The wages of a case's calculation are those of its contract under other names; here they are by the hour. */
import { lacquerFactorName, perHour, valueOf, withRates, type CostRates } from './rates.ts'
import { wageIn } from './timeUnits.ts'

const fieldsIn = (rates: CostRates): [field: string, factor: string, wage: string][] => [
  ...[1, 2, 3].flatMap((level): [string, string, string][] => [
    [`mechanic${level}`, 'LabourCostFactor', `mechanicWage${level}`],
    [`carBody${level}`, 'LabourCostFactor', `bodyWage${level}`],
    [`electric${level}`, 'LabourCostFactor', `electricWage${level}`],
  ]),
  ['dents', 'LabourCostFactor', 'dentWage'],
  ['lacquer', lacquerFactorName(rates), 'wage'],
  ['lacquerFree', lacquerFactorName(rates), 'wageInclMaterial'],
]

export const repairWages = (rates: CostRates): Record<string, number> =>
  Object.fromEntries(
    fieldsIn(rates).flatMap(([field, factor, wage]) => {
      const value = perHour(rates[factor], wage)
      return value === undefined ? [] : [[field, value]]
    }),
  )

/** Null stands for an emptied wage. Where only that of a higher level was emptied, the level below stands in for it. */
export const isLevelGivenUp = (field: string, wages: Record<string, unknown>): boolean =>
  /[23]$/.test(field) && wages[field] === null && wages[field.replace(/\d$/, '1')] !== null

/** Painting without a wage that includes the material is not charged, as the page says. All other wages come back. */
const isGivenUp = (field: string, wages: Record<string, unknown>): boolean =>
  isLevelGivenUp(field, wages) || (field === 'lacquerFree' && wages[field] === null)

/** The cost rates with the wages that were entered in the case. */
export function withWages(rates: CostRates, wages: Record<string, unknown>): CostRates {
  const changes: CostRates = {}
  for (const [field, factor, wage] of fieldsIn(rates)) {
    const value = valueOf(wages[field])
    if (value !== undefined || isGivenUp(field, wages))
      changes[factor] = { ...changes[factor], [wage]: wageIn(rates[factor], value) }
  }
  return withRates(rates, changes)
}
