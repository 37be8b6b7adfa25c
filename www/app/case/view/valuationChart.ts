import { besideRepairIn } from '../../results/repairAmountsFormula.ts'
import { isLost } from '../../results/resultsFormula.ts'
import { numberIn } from '../../results/taxationFormula.ts'

/** One column of the chart: its amount, and in percent its height and what it says. */
interface ChartColumn {
  total: number
  /** Somebody has named the amount; it may be 0. */
  isKnown: boolean
  height: number
  label: number
}

/** What a repair costs beside what the car is worth, whole and as it stands there. */
export interface ValuationChart {
  /** `ratio` is the share of the claim amount, in percent of the column. */
  repair: ChartColumn & { ratio: number }
  replacement: ChartColumn
  salvage: ChartColumn
  /** What the claim has in it beside the repair, such as towing. It makes no total loss, and is in no column. */
  beside: number
  /** What the claim is less by, and the repair is not: an excess makes none worth it. */
  excess: number
}

interface ChartAmounts {
  claim: unknown
  /** Loss of market value that remains after the repair; part of its cost. */
  reduced: unknown
  replacement: unknown
  salvage: unknown
  beside?: number
  excess?: number
}

/** The number at the start of the value. */
const read = (value: unknown): number => Number.parseFloat(String(value ?? ''))
const isAmount = (value: unknown): boolean => !Number.isNaN(read(value))
const amountOf = (value: unknown): number => read(value) || 0
const share = (part: number, whole: number): number => (part / whole) * 100

/** Where the results have the repair. The claim for a lost vehicle would make its repair look worth it. */
export const repairAmountFor = (vehicle: Record<string, unknown> = {}) =>
  isLost(vehicle) ? 'costs_repair_gross' : 'claims_amount_gross'

/** The repair as the chart has it, by the results of a case. */
export function chartedRepair(amounts: Record<string, unknown> = {}, shown: ReturnType<typeof repairAmountFor>) {
  const block = shown === 'costs_repair_gross' ? 'costs_repair' : 'claims_amount'
  const excess = block === 'claims_amount' ? numberIn(amounts.deductible) : 0
  return {
    claim: amounts[shown],
    reduced: amounts.reduced_market_value,
    beside: besideRepairIn(amounts, block),
    excess,
  }
}

export function valuationChart(amounts: ChartAmounts): ValuationChart {
  const replacement = amountOf(amounts.replacement)
  const salvage = amountOf(amounts.salvage)
  const excess = isAmount(amounts.claim) ? (amounts.excess ?? 0) : 0
  const whole = amountOf(amounts.claim) + excess
  const beside = Math.max(0, Math.min(whole, amounts.beside ?? 0))
  const claim = whole - beside
  const repair = claim + amountOf(amounts.reduced)

  const heights = heightsOf(repair, replacement)
  const isWorthless = replacement === 0 && salvage > 0
  const salvageHeight =
    replacement > 0
      ? (heights.replacement * salvage) / replacement
      : repair > 0
        ? (heights.repair * salvage) / repair
        : isWorthless
          ? 100
          : 0

  /** Percent of the replacement value, or of the repair cost while there is none. */
  const base = replacement > 0 ? replacement : Math.max(repair, 0)
  const labelOf = (amount: number): number => (base > 0 ? Math.round(share(amount, base)) : 0)
  return {
    repair: {
      total: repair,
      isKnown: isAmount(amounts.claim),
      height: heights.repair,
      label: labelOf(repair),
      ratio: repair === 0 ? 0 : share(claim, repair),
    },
    replacement: {
      total: replacement,
      isKnown: isAmount(amounts.replacement),
      height: heights.replacement,
      label: replacement > 0 ? 100 : 0,
    },
    salvage: {
      total: salvage,
      isKnown: isAmount(amounts.salvage),
      height: salvageHeight,
      label: base === 0 && isWorthless ? 100 : labelOf(salvage),
    },
    beside,
    excess,
  }
}

/** Without any amount there is nothing to show. */
export const hasAmounts = ({ repair, replacement, salvage }: ValuationChart): boolean =>
  repair.isKnown || replacement.isKnown || salvage.isKnown

/** The larger of the two fills the chart. */
function heightsOf(repair: number, replacement: number): { repair: number; replacement: number } {
  if (repair < replacement && replacement > 0)
    return { repair: Math.round(share(repair, replacement)), replacement: 100 }
  if (repair > 0) return { repair: 100, replacement: Math.round(share(replacement, repair)) }
  return { repair: 0, replacement: 0 }
}
