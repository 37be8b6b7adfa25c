/** Repair costs that a valuation has taken over follow their source, also while that is changed or made anew. */
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { isRounded } from '../calculation/money.ts'
import { numberIn, resultsIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { grossIn, type Fields } from './amounts.ts'

const units = [1, 5, 10, 50]

/** Both have their amounts without tax. */
const sources: Record<string, (record: CaseRecord) => number | undefined> = {
  STATE_ASSESSMENT: ({ valuation }) => numberIn(valuation.dealer_proc_price_considered),
  CALCULATION: (record) => numberIn(resultsIn(record, 'calculation').costs_repair_net),
}

const sourceWith = (record: CaseRecord, isMeant: (amount: number) => boolean): string | undefined =>
  Object.keys(sources).find((name) => {
    const amount = sources[name]!(record)
    return amount !== undefined && isMeant(amount)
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
}

/** The same for costs that somebody has typed after such an amount. Those that he has rounded stay, until he renews them. */
export function noteTypedSource(record: CaseRecord, rate: number): void {
  noteSource(record)
  const { valuation } = record
  const gross = grossIn(valuation, 'repair_costs', rate)
  if (valuation.repair_costs_source || !gross) return
  const typed = taxedFrom('gross', gross, rate)
  const withTax = (net: number): number => taxedFrom('net', net, rate).gross
  const same = sourceWith(record, (net) => withTax(net) === gross)
  const rounded = sourceWith(record, (net) => isRounded(typed.net, net, units) || isRounded(gross, withTax(net), units))
  if (same) valuation.repair_costs_source = same
  else if (rounded)
    valuation.repair_costs_rounded = { source: rounded, from: sources[rounded]!(record)! } satisfies Rounded
}

/** Whether they were rounded from an amount that is another by now. */
export function areRoundedFromOld(record: CaseRecord): boolean {
  const rounded = record.valuation.repair_costs_rounded as Rounded | null | undefined
  return Boolean(rounded) && sources[rounded!.source]!(record) !== rounded!.from
}

/** In place of what the case holds: the source's amount by now. */
export function followedCosts(record: CaseRecord): Fields {
  const source = sources[String(record.valuation.repair_costs_source)]
  return source ? { repair_costs: source(record), repair_costs_gross: undefined } : {}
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
