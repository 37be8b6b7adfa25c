/** An amount off is one for all defects of a condition report: each takes what those before it were too small for. */
import { rowIds } from '../../www/zod/zaziduvarureriv/presenter/italiaSummary/summaryFormula.ts'
import { sumOf, undiscountedIn, weldedIn, weldedRate } from '../calculation/adjustments/basis.ts'
import { inputTypes } from '../inputTypes.ts'
import { totalOfCorrection } from '../calculation/italy/rows.ts'
import type { CostLine, Costs, SumName } from '../calculation/costs.ts'
import { cents, sum } from '../calculation/money.ts'
import {
  discountModes,
  hasDiscountsByTrade,
  lacquerFactorName,
  modeOf,
  valueOf,
  type CostRates,
} from '../costRates/rates.ts'

/** In an Italian result, mechanic's work has lines of its own. */
const isMechanics = ({ position }: CostLine): boolean => position.workType === 1

/** There the additional costs have three totals. */
const isIn =
  (total: string) =>
  ({ position: { type, partNumber } }: CostLine): boolean =>
    (type === inputTypes.ITALIA_POST_CALC ? totalOfCorrection(partNumber) : rowIds.consumables) === total

type DiscountOf = [
  factor: string,
  rate: string,
  of: SumName[],
  /** Which lines of the sum. */
  isMeant?: (line: CostLine) => boolean,
  /** With what the rates add to the sum. */
  hasSurcharges?: boolean,
]

const discountsIn = (rates: CostRates): DiscountOf[] => [
  ['SparePartFactor', 'discount', ['parts']],
  ['LabourCostFactor', 'discount', hasDiscountsByTrade(rates) ? ['labor', 'paintLabor'] : ['labor']],
  ['VevavCalculationFactor', 'discountTotalAmountBody', ['labor'], (line) => !isMechanics(line)],
  ['VevavCalculationFactor', 'discountTotalAmountMechanic', ['labor'], isMechanics],
  ['VevavCalculationFactor', 'discountTotalAmountConsumbles', ['additional'], isIn(rowIds.consumables), true],
  ['VevavCalculationFactor', 'discountTotalAmountWrokbench', ['additional'], isIn(rowIds.bench)],
  ['VevavCalculationFactor', 'discountTotalAmountDisposal', ['additional'], isIn(rowIds.waste)],
  [lacquerFactorName(rates), 'discountWage', ['paintLabor']],
  [lacquerFactorName(rates), 'discountMaterial', ['paintMaterial']],
  [
    lacquerFactorName(rates),
    'discountWageInclMaterial',
    hasDiscountsByTrade(rates) ? ['paintLabor'] : ['paintLabor', 'paintMaterial'],
  ],
  ['CalculationFactor', 'discount', ['total']],
]

/** What a discount on that sum could lower, and what of it belongs to welded parts. */
function discountableIn(
  { lines, adjustments }: Costs,
  name: SumName,
  isMeant?: (line: CostLine) => boolean,
  hasSurcharges = false,
): { all: number; welded: number } {
  const before = adjustments.filter((own) => own.sum !== name || (own.kind !== 'discount' && own.kind !== 'step'))
  if (isMeant) return { all: sumOf(name, lines.filter(isMeant), hasSurcharges ? before : []), welded: 0 }
  return {
    all: sumOf(name, lines, before) - undiscountedIn(name, lines, before),
    welded: weldedIn(name, lines, before),
  }
}

/** The amounts that change. */
export function discountsLeft(rates: CostRates, earlier: readonly Costs[]): CostRates {
  const changes: CostRates = {}
  const lower = (factor: string, rate: string, taken: number): void => {
    const entered = rates[factor]?.[rate]
    if (modeOf(entered) !== discountModes.amount || !valueOf(entered) || taken <= 0) return
    const value = Math.max(0, cents(valueOf(entered)! - taken))
    changes[factor] = { ...changes[factor], [rate]: { value, mode: discountModes.amount } }
  }
  for (const [factor, rate, names, ...which] of discountsIn(rates)) {
    const sums = earlier.flatMap((costs) => names.map((name) => discountableIn(costs, name, ...which)))
    const [all, welded] = [sum(sums.map((own) => own.all)), sum(sums.map((own) => own.welded))]
    const isApart = weldedRate(rates, rates[factor]?.[`${rate}Biw`]) !== undefined
    lower(factor, rate, isApart ? all - welded : all)
    lower(factor, `${rate}Biw`, welded)
  }
  return changes
}
