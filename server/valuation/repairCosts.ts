/** Repair costs that a valuation has taken over follow their source, also while that is changed or made anew. */
import type { Amount } from '../../www/app/conditionReport/types.ts'
import { besideRepairIn } from '../../www/app/results/repairAmountsFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { cents, isSameOrRounded, sum } from '../calculation/money.ts'
import { numberIn, resultsIn } from '../results/amounts.ts'
import { deductionNames } from '../results/repairByHand.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { grossIn, type Fields } from './amounts.ts'

/** What else the condition report comes to. */
export type ReportedTotals = Partial<Record<Amount, number | null>>
export const reportedTotals = ({ valuation }: CaseRecord): ReportedTotals => valuation.reported_totals ?? {}

/** Nobody pays less for a vehicle because it was towed. */
export function calculatedRepairCost(record: CaseRecord): number | undefined {
  const amounts = resultsIn(record, 'calculation')
  const cost = numberIn(amounts.costs_repair_net)
  return cost && cents(cost - besideRepairIn(amounts, 'costs_repair', 'net'))
}

/** An excess is no part of the repair, nor is a claim that was agreed, or made for a lost vehicle. */
function leftAfter(record: CaseRecord, deducted: string[]): number | undefined {
  const amounts = resultsIn(record, 'calculation')
  const cost = calculatedRepairCost(record)
  return cost === undefined
    ? undefined
    : Math.max(0, sum([cost, ...deducted.map((name) => -(numberIn(amounts[name]) ?? 0))]))
}

/** All have their amounts without tax. */
const sources: Record<string, (record: CaseRecord) => number | undefined> = {
  STATE_ASSESSMENT: ({ valuation }) => numberIn(valuation.dealer_proc_price_considered),
  CALCULATION: calculatedRepairCost,
  CALCULATION_AFTER_DEDUCTIONS: (record) => leftAfter(record, deductionNames),
  // Some insurers only have the betterment named.
  CALCULATION_BEFORE_BETTERMENT: (record) => leftAfter(record, ['costs_appreciation', 'costs_previous_damage']),
  // Typed after the total of the calculation.
  CALCULATION_WITH_TOWING: (record) => numberIn(resultsIn(record, 'calculation').costs_repair_net),
  REPORTED_LOSSES: (record) => numberIn(reportedTotals(record).value_red_there_of_above_average),
  REPORTED_COSTS: (record) => numberIn(reportedTotals(record).repair_cost_total),
  // Where both count, the app has their sum entered.
  CALCULATION_AND_REPORT(record) {
    const both = [sources.CALCULATION!(record), sources.STATE_ASSESSMENT!(record)]
    const known = both.filter((amount) => amount !== undefined)
    return known.length > 0 ? sum(known) : undefined
  },
}

export const isOfCalculation = (source: unknown): boolean => String(source).startsWith('CALCULATION')

/** Who enters 0 deducts nothing, whatever a calculation comes to. */
const sourceWith = (record: CaseRecord, isMeant: (amount: number) => boolean): string | undefined =>
  Object.keys(sources).find((name) => {
    const amount = sources[name]!(record)
    return amount !== undefined && (amount !== 0 || !isOfCalculation(name)) && isMeant(amount)
  })

const sourceOf = (record: CaseRecord): string | null => {
  const { repair_costs } = record.valuation
  return (typeof repair_costs === 'number' && sourceWith(record, (amount) => amount === repair_costs)) || null
}

/** To be called after an edit of the repair costs. Whoever takes an amount over sends that amount, and nothing else. */
export function noteSource(record: CaseRecord): void {
  Object.assign(record.valuation, { repair_costs_source: sourceOf(record), repair_costs_rounded: null })
}

interface Rounded {
  source: string
  /** Without tax. */
  from: number
  /** So are the costs, though the valuation has them with tax: whoever deducts it pays no more for the repair. */
  isUntaxed?: boolean
}

/** Where the repair costs come from, also if they were rounded. */
export function sourceOfCosts({ valuation }: CaseRecord): string | undefined {
  const rounded = valuation.repair_costs_rounded as Rounded | null | undefined
  return (valuation.repair_costs_source as string | null | undefined) ?? rounded?.source
}

/** With tax or without. */
export function isRoundedFrom(net: number | null | undefined, fields: Fields, name: string, rate: number): boolean {
  const gross = grossIn(fields, name, rate)
  if (typeof net !== 'number' || gross === undefined) return false
  return (
    isSameOrRounded(taxedFrom('gross', gross, rate).net, net) ||
    isSameOrRounded(gross, taxedFrom('net', net, rate).gross)
  )
}

/** Such an amount is soon near one of the user's own, so that only tens pass for rounded. */
const isEnteredWithoutTax = (net: number | undefined, { valuation }: CaseRecord, rate: number): boolean =>
  valuation.gross_values !== false && isSameOrRounded(grossIn(valuation, 'repair_costs', rate), net, 10)

/**
 * The same for costs that somebody has typed after such an amount. Those that he has rounded, or has entered without tax, stay until he renews
 * them.
 */
export function noteTypedSource(record: CaseRecord, rate: number): void {
  noteSource(record)
  const { valuation } = record
  const gross = grossIn(valuation, 'repair_costs', rate)
  if (valuation.repair_costs_source || !gross) return
  const same = sourceWith(record, (net) => taxedFrom('net', net, rate).gross === gross)
  const rounded = sourceWith(record, (net) => isRoundedFrom(net, valuation, 'repair_costs', rate))
  const source = rounded ?? sourceWith(record, (net) => isEnteredWithoutTax(net, record, rate))
  if (same) valuation.repair_costs_source = same
  else if (source)
    valuation.repair_costs_rounded = {
      source,
      from: sources[source]!(record)!,
      isUntaxed: !rounded,
    } satisfies Rounded
}

/** Whether they were rounded from an amount that is another by now, and would be rounded to another. */
export function areRoundedFromOld(record: CaseRecord, rate: number): boolean {
  const rounded = record.valuation.repair_costs_rounded as Rounded | null | undefined
  if (!rounded) return false
  const now = sources[rounded.source]!(record)
  const isStillMeant = rounded.isUntaxed
    ? isEnteredWithoutTax(now, record, rate)
    : isRoundedFrom(now, record.valuation, 'repair_costs', rate)
  return now !== rounded.from && !isStillMeant
}

/**
 * To be called after an edit of the decrease in value: it may be the cost of earlier damage, unless it follows the condition report. Its lines are
 * always the user's own.
 */
export function noteDecrease(record: CaseRecord, rate: number, isItemised: boolean): void {
  const [cost, decrease] = [sources.CALCULATION!(record), grossIn(record.valuation, 'decrease_in_value', rate)]
  const isSame = Boolean(cost) && decrease === taxedFrom('net', cost!, rate).gross
  record.valuation.decrease_is_calculated = isSame && !isItemised && !record.valuation.decrease_is_of_report
}

/** In place of what the case holds: the source's amount by now. */
export function followedCosts(record: CaseRecord): Fields {
  const { repair_costs_source, decrease_is_calculated } = record.valuation
  const source = sources[String(repair_costs_source)]
  const decrease = decrease_is_calculated ? sources.CALCULATION!(record) : undefined
  return {
    ...(source && { repair_costs: source(record), repair_costs_gross: undefined }),
    ...(decrease !== undefined && { decrease_in_value: decrease, decrease_in_value_gross: undefined }),
  }
}

/** `considered`: what the report says by now of the purchase price. */
export function followReport(record: CaseRecord, considered: number | null): void {
  const { valuation } = record
  // In older cases nobody has noted the source.
  if (valuation.repair_costs_source === undefined && sourceOf(record)) noteSource(record)
  valuation.dealer_proc_price_considered = considered
  if (valuation.repair_costs_source !== 'STATE_ASSESSMENT') return
  Object.assign(valuation, { repair_costs: considered, repair_costs_gross: null })
}
