/**
 * What the rates add to whole sums or take off them.
 *
 * An Italian result takes from here only what changes parts and additional costs, and reckons it from its lines, before it adds the supplements
 * to the paint time and takes off the discounts of its summary. So a share of the labour, the painting or the total is another amount there:
 * give a new one a row in `italy/calculation.ts`, too, and a case for both countries in `calculate.test.ts`.
 */
import type { Contract } from '../contracts/contract.ts'
import {
  discount,
  discounts,
  lumpSum,
  share,
  sumOf,
  undiscountedIn,
  weldedIn,
  type Basis,
  type Rule,
} from './adjustments/basis.ts'
import { additionalRules, partsRules } from './adjustments/goods.ts'
import { paintRules } from './adjustments/paint.ts'
import { step } from './adjustments/steps.ts'
import type { Adjustment, CostLine } from './costs.ts'

/** All work, an agreed amount for it, or none of it. */
const chargedLabour: Rule = (basis) => {
  const { CalculationFactor, LabourCostFactor } = basis.rates
  if (CalculationFactor?.calculationWithoutWork === true) return share('notCharged', 'labor', -100, basis)
  return basis.lines.some(({ hours, labor }) => hours || labor)
    ? lumpSum('labor', LabourCostFactor?.labourLumpSum, basis)
    : undefined
}

/** Each rule sees what those before it have left. */
const rules: Rule[] = [
  ...partsRules,
  ...discounts(
    'parts',
    (rates) => rates.SparePartFactor?.discount,
    (rates) => rates.SparePartFactor?.discountBiw,
  ),
  step('parts'),
  chargedLabour,
  ...discounts(
    'labor',
    (rates) => rates.LabourCostFactor?.discount,
    (rates) => rates.LabourCostFactor?.discountBiw,
  ),
  step('labor'),
  ...paintRules,
  ...additionalRules,
  discount('total', (rates) => rates.CalculationFactor?.discount),
  step('total'),
]

/** The user can leave these out of one calculation without changing its rates. */
export const isOptional = ({ kind }: Adjustment): boolean =>
  ['surcharge', 'lumpSum', 'notCharged', 'discount', 'step'].includes(kind)

/** With its value, so that one that was left out counts again when it is given another. */
export function adjustmentKey({ kind, sum: name, only, entered, percent, amount }: Adjustment): string {
  const value = entered ?? (percent === undefined ? amount : `${percent}%`)
  return `${kind} ${only === 'welded' ? 'welded ' : ''}${name} ${value}`
}

interface OfferedAdjustment {
  /** Tells it from the others of a calculation. */
  rule: number
  adjustment: Adjustment
  counts: boolean
}

/** With those that the user has left out; the later rules don't see them. */
export function offeredAdjustmentsOf(contract: Contract, lines: readonly CostLine[]): OfferedAdjustment[] {
  if (lines.length === 0) return []
  const offered: OfferedAdjustment[] = []
  const { earlierDefects: earlier } = contract
  const basis: Basis = {
    contract,
    rates: contract.costRateFactors,
    lines,
    sumOf: (name) => sumOf(name, lines, countedOf(offered)),
    weldedIn: (name) => weldedIn(name, lines, countedOf(offered)),
    undiscountedIn: (name) => undiscountedIn(name, lines, countedOf(offered)),
    ...(earlier && {
      earlier: { sumOf: (name) => earlier.charged[name] ?? 0, weldedIn: (name) => earlier.welded[name] ?? 0 },
    }),
  }
  for (const [rule, apply] of rules.entries()) {
    const adjustment = apply(basis)
    if (!adjustment?.amount) continue
    offered.push({ rule, adjustment, counts: !contract.omittedAdjustments?.includes(adjustmentKey(adjustment)) })
  }
  return offered
}

const countedOf = (offered: OfferedAdjustment[]): Adjustment[] =>
  offered.filter(({ counts }) => counts).map(({ adjustment }) => adjustment)

export const adjustmentsOf = (contract: Contract, lines: readonly CostLine[]): Adjustment[] =>
  countedOf(offeredAdjustmentsOf(contract, lines))
