/** Repair costs that the valuation has taken over from the condition report follow it, also while that is changed or made anew. */
import type { CaseRecord } from '../samples/caseRecord.ts'

const ofReport = 'STATE_ASSESSMENT'

const isAmountOfReport = ({ repair_costs, dealer_proc_price_considered }: CaseRecord['valuation']): boolean =>
  typeof repair_costs === 'number' && repair_costs === dealer_proc_price_considered

/** To be called after an edit of the repair costs. Whoever takes the report's amount over sends that amount, and nothing else. */
export function noteSource({ valuation }: CaseRecord): void {
  valuation.repair_costs_source = isAmountOfReport(valuation) ? ofReport : null
}

/** `considered`: what the report says by now of the purchase price. */
export function followReport({ valuation }: CaseRecord, considered: number | null): void {
  // In older cases nobody has noted the source.
  if (valuation.repair_costs_source === undefined && isAmountOfReport(valuation))
    valuation.repair_costs_source = ofReport
  valuation.dealer_proc_price_considered = considered
  if (valuation.repair_costs_source !== ofReport) return
  Object.assign(valuation, { repair_costs: considered, repair_costs_gross: null })
}
