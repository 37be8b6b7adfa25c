/** The time of a position, and what it is paid. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { exact, perHour, valueOf, type CostRates } from '../costRates/rates.ts'
import type { Amounts } from './costs.ts'
import { cents } from './money.ts'
import { paidAs, type PaidAs } from './trade.ts'

/** How the user entered the work: the values of `manualWorkTime`. */
export const entered = {
  totalTime: 1,
  flatWage: 2,
  addedTime: 3,
  lessTime: 4,
  hardship: 5,
  flatWithMaterial: 6,
} as const

/** In percent; negative for the mark-up that an Italian position can have. */
export const discountOf = ({ discountPercentage, discountType }: RepairPosition): number =>
  (valueOf(discountPercentage) ?? 0) * (discountType === 'M' ? -1 : 1)

const dentRemoval = 60
/** The result tells how long the work takes, and nobody is paid for it. */
const timeOnly = 50
const wageNames: Record<number, string> = { 1: 'mechanicWage', 2: 'bodyWage', 3: 'electricWage' }

/** What an hour costs. A level without a wage of its own is paid like the next lower one, level 0 not at all. */
export function wageOf({ workType, workLevel }: PaidAs, { LabourCostFactor: wages }: CostRates): number {
  if (workLevel === 0 || workType === timeOnly) return 0
  const levels = [4, 3, 2, 1].filter((level) => level <= workLevel)
  const names = levels.map((level) => `${wageNames[workType] ?? 'bodyWage'}${level}`)
  if (workType === dentRemoval) names.unshift('dentWage')
  return names.map((name) => perHour(wages, name)).find((wage) => wage !== undefined) ?? 0
}

/** The hours of the catalogue, as the user changed them. */
export function hoursOf(position: RepairPosition, given?: number): number {
  const { manualWorkTime, time, italiaTime, supplementDifficulty } = position
  const own = Number(time ?? italiaTime ?? 0)
  switch (manualWorkTime) {
    case entered.totalTime:
      return own
    case entered.addedTime:
      return exact((given ?? 0) + own)
    case entered.lessTime:
      return Math.max(0, exact((given ?? 0) - own))
    case entered.hardship:
      return exact((given ?? 0) + Number(supplementDifficulty ?? 0))
    case entered.flatWage:
    case entered.flatWithMaterial:
      return 0
    default:
      return given ?? own
  }
}

export const payFor = ({ manualWorkTime, workFlatRate }: RepairPosition, hours: number, wage: number): number =>
  cents(manualWorkTime === entered.flatWage ? Number(workFlatRate ?? 0) : hours * wage)

/** Whoever agrees on one amount for work and material has agreed on work. */
export const isFlatWithMaterial = ({ manualWorkTime }: RepairPosition): boolean =>
  manualWorkTime === entered.flatWithMaterial

/** Whose number the work has, where the user ticks that an outside firm does it. */
const ofOutsideFirm = 2

export const isByOutsideFirm = ({ workPositionNumberOrigin }: RepairPosition): boolean =>
  workPositionNumberOrigin === ofOutsideFirm

export function labourOf(position: RepairPosition, hours: number, rates: CostRates): Partial<Amounts> {
  const wage = wageOf(paidAs(position), rates)
  const labor = isFlatWithMaterial(position) ? cents(valueOf(position.price) ?? 0) : payFor(position, hours, wage)
  // The discounts are those of the body shop.
  return { hours, wage, labor, ...(isByOutsideFirm(position) && { undiscounted: { labor } }) }
}
