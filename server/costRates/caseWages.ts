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

/** Others stand in for these: the level below, or the wage of the body. */
const canBeEmptied = (field: string): boolean => /[23]$|^dents$/.test(field)

/** The cost rates with the wages that were entered in the case. Null stands for an emptied one. */
export function withWages(rates: CostRates, wages: Record<string, unknown>): CostRates {
  const changes: CostRates = {}
  for (const [field, factor, wage] of fieldsIn(rates)) {
    const value = valueOf(wages[field])
    if (value !== undefined || (wages[field] === null && canBeEmptied(field)))
      changes[factor] = { ...changes[factor], [wage]: wageIn(rates[factor], value) }
  }
  return withRates(rates, changes)
}
