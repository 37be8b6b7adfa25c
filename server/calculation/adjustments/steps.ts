/** Discounts and surcharges that grow with the size of the repair or the age of the vehicle. */
import type { ConfigType } from 'dayjs'
import { valueOf } from '../../costRates/rates.ts'
import { dayOfConstructionTime } from '../../contracts/constructionTime.ts'
import type { Contract } from '../../contracts/contract.ts'
import { ageAtLoss } from '../age.ts'
import type { CostLine, SumName } from '../costs.ts'
import { sum, sumOfHours } from '../money.ts'
import { share, sumOf, type Basis, type Rule } from './basis.ts'

type StepBasis = Pick<Basis, 'contract' | 'rates' | 'lines'>

export interface RepairSize {
  hours: number
  labor: number
  parts: number
  /** Small material and additional costs that pressed panels have in their price. */
  supplies: number
}

export const sizeOf = (lines: readonly CostLine[]): RepairSize => ({
  hours: sumOfHours(lines.map(({ hours }) => hours)),
  labor: sumOf('labor', lines, []),
  parts: sumOf('parts', lines, []),
  supplies: sum(lines.map(({ supplies = 0 }) => supplies)),
})

/**
 * A defect of a condition report is part of one repair with the others. Hours are rounded like money here: a sum of twelfths can be a trace
 * less than the threshold that it has reached.
 */
const inRepair =
  (name: keyof RepairSize) =>
  ({ contract, lines }: StepBasis): number =>
    sum([sizeOf(lines)[name], contract.otherDefects?.[name] ?? 0])

const yearsFrom = (day: ConfigType, { insurance, created }: Contract): number =>
  ageAtLoss(day, insurance.dateOfLoss, 'year', created)

/** What the thresholds of the steps are compared with, by `discountInputFieldName`. */
const stepInputs: Record<number, (basis: StepBasis) => number | undefined> = {
  1: inRepair('hours'),
  2: inRepair('labor'),
  3: inRepair('parts'),
  4: ({ contract }) =>
    contract.constructionTime ? yearsFrom(dayOfConstructionTime(contract.constructionTime), contract) : undefined,
  5: ({ contract }) => {
    const { firstRegistration } = contract.vehicleDetails
    return firstRegistration ? yearsFrom(firstRegistration, contract) : undefined
  },
}

/** By `discontResultFieldName`. */
const stepResults: Record<number, [SumName, sign: number]> = {
  1: ['total', -1],
  2: ['parts', -1],
  3: ['labor', -1],
  4: ['parts', 1],
}

type Step = [threshold: number, percent: number]

/** That of the highest threshold. */
export function reachedStep(basis: StepBasis): Step | undefined {
  const { discountInputFieldName, discountMap } = basis.rates.DiscountRuleFactor ?? {}
  const input = stepInputs[Number(discountInputFieldName)]?.(basis)
  if (input === undefined || !Array.isArray(discountMap)) return undefined
  return (discountMap as Step[]).toSorted(([a], [b]) => a - b).findLast(([threshold]) => threshold <= input)
}

/** Its percentage; negative for a discount. */
export function stepOn(name: SumName, basis: StepBasis): number {
  const [target, sign = 0] = stepResults[Number(basis.rates.DiscountRuleFactor?.discontResultFieldName)] ?? []
  return target === name ? sign * (valueOf(reachedStep(basis)?.[1]) ?? 0) : 0
}

export const step =
  (name: SumName): Rule =>
  (basis) => ({
    ...share('step', name, stepOn(name, basis), basis),
    entered: String(basis.rates.DiscountRuleFactor?.discountMap),
  })
