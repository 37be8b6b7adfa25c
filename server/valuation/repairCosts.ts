/** Repair costs that a valuation has taken over follow their source, also while that is changed or made anew. */
import { numberIn, resultsIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Fields } from './amounts.ts'

/** Both have their amounts without tax. */
const sources: Record<string, (record: CaseRecord) => number | undefined> = {
  STATE_ASSESSMENT: ({ valuation }) => numberIn(valuation.dealer_proc_price_considered),
  CALCULATION: (record) => numberIn(resultsIn(record, 'calculation').costs_repair_net),
}

const sourceOf = (record: CaseRecord): string | null => {
  const { repair_costs } = record.valuation
  return (
    (typeof repair_costs === 'number' &&
      Object.keys(sources).find((name) => sources[name]!(record) === repair_costs)) ||
    null
  )
}

/** To be called after an edit of the repair costs. Whoever takes an amount over sends that amount, and nothing else. */
export function noteSource(record: CaseRecord): void {
  record.valuation.repair_costs_source = sourceOf(record)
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
