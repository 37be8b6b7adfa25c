/** Austria: one time for all dents, by the size class that has the most of them. */
import type { HailWorkTimes } from '../../../model/configurationData.ts'
import type { Lookup, Maybe, RepairPosition } from '../../../model/records.ts'
import type { HailConstant } from '../../../model/vehicleDependentData.ts'
import {
  afterLabourDiscount,
  findWorkTime,
  numberOf,
  round,
  wageOfTime,
  type HailRates,
  type PressWork,
} from '../hailPosDetails/wageFormula.ts'

/** Positions store these numbers. */
export const austrianMethods = { press: 2, prepress: 3 } as const

export const AUSTRIA_SIZES = [20, 30, 45] as const

/** Of the time that pressing takes. */
export const prePressShare = 0.5

/** In the order of the sizes: null where none is entered, not-a-number where it can't be read. */
export type Counts = readonly (number | null)[]

export const sumOfCounts = (counts: readonly Maybe<number>[]): number =>
  counts.reduce((sum: number, count) => sum + (count || 0), 0)

/** A tie goes to the larger size. 0 when nothing is entered, or something can't be read. */
export function getDentsSizeWithHigherValue(counts: Counts): number {
  const [small = 0, medium = 0, large = 0] = counts.map((count) => count ?? 0)
  if (counts[2] !== null && large >= small && large >= medium) return 45
  if (medium >= small && medium > large) return 30
  return small > medium && small > large ? 20 : 0
}

export const pressTimeOf = (counts: Counts, tables: Lookup<HailWorkTimes>): number | null =>
  findWorkTime(tables, 'W', getDentsSizeWithHigherValue(counts), sumOfCounts(counts))

export interface AustrianData {
  xlkoConstants: Partial<Record<HailConstant, string | number>>
  /** These two are cost rates. */
  additionalCostsFlatAmount?: unknown
  additionalCostsPercent?: unknown
}

/** Null without a time or a wage. Pre-pressing is priced alike; its position has no supplements. */
export function austrianWork(
  { time, hasAluminium, adhesiveMethod }: Partial<RepairPosition>,
  { xlkoConstants, additionalCostsFlatAmount, additionalCostsPercent }: AustrianData,
  rates: HailRates,
): PressWork | null {
  if (!time || !(time > 0)) return null
  const constant = (name: HailConstant): number => numberOf(xlkoConstants[name]) ?? 0
  const shares = (hasAluminium ? constant('hailSupplementLA') : 0) + (adhesiveMethod ? constant('hailAdhesive') : 0)
  const hours = round(time + time * shares + constant('setupTime'), 6)
  const exactWage = wageOfTime(hours, rates)
  if (exactWage === null) return null

  const wage = round(exactWage, rates.currencyDecimals)
  const flatAmount = numberOf(additionalCostsFlatAmount) ?? constant('costsFlatAmount')
  const additional = round((flatAmount * (numberOf(additionalCostsPercent) ?? 100)) / 100, rates.currencyDecimals)
  const work = afterLabourDiscount(wage + wage * constant('smallParts'), rates)
  return { hours, wage, amount: round(work + additional, rates.currencyDecimals), undiscounted: additional }
}
