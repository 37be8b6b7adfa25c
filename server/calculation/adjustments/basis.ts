/** What a rule of the rates sees, and the forms that its result can have. */
import { discountModes, modeOf, valueOf, type CostRates } from '../../costRates/rates.ts'
import type { Contract } from '../../contracts/contract.ts'
import { partOf } from '../catalogue.ts'
import type { Adjustment, CostLine, SumName } from '../costs.ts'
import { cents, percentOf, sum } from '../money.ts'

export interface Sums {
  /** A sum with the adjustments that came before. */
  sumOf(name: SumName): number
  /** What of it belongs to welded parts. */
  weldedIn(name: SumName): number
}

export interface Basis extends Sums {
  contract: Contract
  rates: CostRates
  lines: readonly CostLine[]
  /** What of a sum the discounts leave alone. It belongs to no welded part. */
  undiscountedIn(name: SumName): number
  /** Of a condition report: what the defects before this one come to. */
  earlier?: Sums
}
export type Rule = (basis: Basis) => Adjustment | undefined

export function sumOf(name: SumName, lines: readonly CostLine[], adjustments: readonly Adjustment[]): number {
  const amountIn = (line: CostLine): number =>
    name === 'total' ? line.parts + line.additional + line.labor + line.paintLabor + line.paintMaterial : line[name]
  const own = adjustments.filter((adjustment) => name === 'total' || adjustment.sum === name)
  return sum([...lines.map(amountIn), ...own.map(({ amount }) => amount)])
}

/** Of a sum after discounts, which leave `undiscounted` alone: work that brings its own small material is left out. */
export function withoutSupplies(
  name: SumName,
  lines: readonly CostLine[],
  charged: number,
  undiscounted: number,
): number {
  const others = lines.filter(({ supplies }) => supplies === undefined)
  const [all, counted] = [sumOf(name, lines, []), sumOf(name, others, [])]
  if (all === counted) return charged
  // A lump sum has taken the place of all.
  const agreedIn = (own: readonly CostLine[]): number => undiscounted && undiscountedIn(name, own, [])
  const [agreed, ofOthers] = [agreedIn(lines), agreedIn(others)]
  const discounted = ((charged - undiscounted) * (counted - ofOthers)) / (all - agreed || 1)
  return cents(discounted + (undiscounted * ofOthers) / (agreed || 1))
}

/** Dents are pressed out of welded panels too, which is no work on the body. */
export const isWelded = ({ position, block }: CostLine): boolean =>
  block !== 'hail' && partOf(position)?.isWelded === true

/** These change all work. Discounts, and what is added to painting, leave agreed amounts alone. */
const ofAllWork = new Set<Adjustment['kind']>(['step', 'notCharged', 'lumpSum'])

/** Their lines, with their part of each adjustment. */
export function weldedIn(name: SumName, lines: readonly CostLine[], adjustments: readonly Adjustment[]): number {
  const own = lines.filter(isWelded)
  let [all, welded] = [sumOf(name, lines, []), sumOf(name, own, []) - undiscountedIn(name, own, [])]
  const changes = adjustments.filter((adjustment) => adjustment.sum === name)
  for (const [index, { kind, amount, only }] of changes.entries()) {
    const changed = ofAllWork.has(kind) ? all : all - undiscountedIn(name, lines, changes.slice(0, index))
    const part = only ? Number(only === 'welded') : welded / (changed || 1)
    ;[all, welded] = [all + amount, welded + amount * part]
  }
  return cents(welded)
}

/** With their part of each adjustment. A lump sum stands in their place. */
export function undiscountedIn(name: SumName, lines: readonly CostLine[], adjustments: readonly Adjustment[]): number {
  if (name !== 'labor' && name !== 'paintLabor') return 0
  let left = sum(lines.map(({ undiscounted }) => undiscounted?.[name] ?? 0))
  for (const { kind, percent = 0 } of adjustments.filter((own) => own.sum === name)) {
    if (kind === 'lumpSum') left = 0
    else if (ofAllWork.has(kind)) left *= 1 + percent / 100
  }
  return cents(left)
}

/** Never takes off more than there is. */
export function share(
  kind: Adjustment['kind'],
  name: SumName,
  wanted: number,
  basis: Basis,
  base = basis.sumOf(name),
): Adjustment {
  const percent = Math.max(-100, wanted)
  return { kind, sum: name, percent, amount: percentOf(base, percent) }
}

/** An amount that the rates keep between two others. */
export const limited = (amount: number, least: unknown, most: unknown): number =>
  cents(Math.min(Math.max(amount, valueOf(least) ?? 0), valueOf(most) || Infinity))

/** The limits hold for all defects of a condition report together: each pays what it adds to those before it, which may have none. */
export function limitedBeside(earlier: number | undefined, amount: number, least: unknown, most: unknown): number {
  if (earlier === undefined) return limited(amount, least, most)
  return cents(limited(earlier + amount, least, most) - limited(earlier, least, most))
}

/** What the discounts can lower. */
export const discountable = (name: SumName, basis: Basis): number =>
  cents(basis.sumOf(name) - basis.undiscountedIn(name))

function discounted(name: SumName, rate: unknown, basis: Basis, base = discountable(name, basis)): Adjustment {
  const value = valueOf(rate) ?? 0
  if (modeOf(rate) !== discountModes.amount) return share('discount', name, -value, basis, base)
  return { kind: 'discount', sum: name, entered: -cents(value), amount: -Math.min(cents(value), Math.max(0, base)) }
}

type RateIn = (rates: CostRates) => unknown

export const discount =
  (name: SumName, rateIn: RateIn): Rule =>
  (basis) =>
    discounted(name, rateIn(basis.rates), basis)

const neverOptimised = 0

/** A rate for welded parts. Without one, what holds for all others holds for them too. */
export function weldedRate(rates: CostRates, rate: unknown): unknown {
  const isSuppressed = rates.CalculationFactor?.biwOptimizationMode === neverOptimised
  return isSuppressed || valueOf(rate) === undefined ? undefined : rate
}

/** One for the welded parts, and one for the others. */
export const discounts = (name: SumName, rateIn: RateIn, weldedRateIn: RateIn): Rule[] => [
  (basis) => {
    const rate = weldedRate(basis.rates, weldedRateIn(basis.rates))
    return rate === undefined ? undefined : { ...discounted(name, rate, basis, basis.weldedIn(name)), only: 'welded' }
  },
  (basis) => {
    const rate = rateIn(basis.rates)
    if (weldedRate(basis.rates, weldedRateIn(basis.rates)) === undefined) return discounted(name, rate, basis)
    const others = cents(discountable(name, basis) - basis.weldedIn(name))
    return { ...discounted(name, rate, basis, others), only: 'others' }
  },
]

/** An agreed amount in place of what is listed. */
export const lumpSum = (name: SumName, rate: unknown, basis: Basis): Adjustment | undefined => {
  const agreed = valueOf(rate)
  return agreed ? { kind: 'lumpSum', sum: name, entered: agreed, amount: cents(agreed - basis.sumOf(name)) } : undefined
}
