/** What a rule of the rates sees, and the forms that its result can have. */
import { discountModes, modeOf, valueOf, type CostRates } from '../../costRates/rates.ts'
import type { Contract } from '../../offlineService/contract.ts'
import type { Adjustment, CostLine, SumName } from '../costs.ts'
import { cents, percentOf, sum } from '../money.ts'

export interface Basis {
  contract: Contract
  rates: CostRates
  lines: readonly CostLine[]
  /** A sum with the adjustments that came before. */
  sumOf(name: SumName): number
}
export type Rule = (basis: Basis) => Adjustment | undefined

export function sumOf(name: SumName, lines: readonly CostLine[], adjustments: readonly Adjustment[]): number {
  const amountIn = (line: CostLine): number =>
    name === 'total' ? line.parts + line.additional + line.labor + line.paintLabor + line.paintMaterial : line[name]
  const own = adjustments.filter((adjustment) => name === 'total' || adjustment.sum === name)
  return sum([...lines.map(amountIn), ...own.map(({ amount }) => amount)])
}

/** Never takes off more than there is. */
export function share(kind: Adjustment['kind'], name: SumName, wanted: number, basis: Basis): Adjustment {
  const percent = Math.max(-100, wanted)
  return { kind, sum: name, percent, amount: percentOf(basis.sumOf(name), percent) }
}

/** A share of `base` that the rates keep between two amounts. It names its percentage unless one of them holds. */
export function limitedShare(base: number, percent: number, least: unknown, most: unknown) {
  const byShare = percentOf(base, percent)
  const amount = cents(Math.min(Math.max(byShare, valueOf(least) ?? 0), valueOf(most) || Infinity))
  return { amount, ...(amount === byShare && { percent }) }
}

export const discount =
  (name: SumName, rateIn: (rates: CostRates) => unknown): Rule =>
  (basis) => {
    const rate = rateIn(basis.rates)
    const value = valueOf(rate) ?? 0
    if (modeOf(rate) !== discountModes.amount) return share('discount', name, -value, basis)
    return { kind: 'discount', sum: name, amount: -Math.min(cents(value), Math.max(0, basis.sumOf(name))) }
  }

/** An agreed amount in place of what is listed. */
export const lumpSum = (name: SumName, rate: unknown, basis: Basis): Adjustment | undefined => {
  const agreed = valueOf(rate)
  return agreed ? { kind: 'lumpSum', sum: name, amount: cents(agreed - basis.sumOf(name)) } : undefined
}
