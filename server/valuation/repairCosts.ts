/** Repair costs that a button has taken over follow their source, also while that is changed or made anew. */
import { besideRepairIn } from '../../www/app/results/repairAmountsFormula.ts'
import { cents } from '../calculation/money.ts'
import { numberIn, resultsIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Fields } from './amounts.ts'

/** Nobody pays less for a vehicle because it was towed. */
export function calculatedRepairCost(record: CaseRecord): number | undefined {
  const amounts = resultsIn(record, 'calculation')
  const cost = numberIn(amounts.costs_repair_net)
  return cost && cents(cost - besideRepairIn(amounts, 'costs_repair', 'net'))
}

/** Both have their amounts without tax. */
const sources = {
  STATE_ASSESSMENT: ({ valuation }) => numberIn(valuation.dealer_proc_price_considered),
  CALCULATION: calculatedRepairCost,
} satisfies Record<string, (record: CaseRecord) => number | undefined>
const names = Object.keys(sources) as (keyof typeof sources)[]

/** Undefined for costs that somebody has entered himself. */
export const sourceOfCosts = ({ valuation }: CaseRecord): keyof typeof sources | undefined =>
  names.find((name) => name === valuation.repair_costs_source)

/** To be called after an edit of the repair costs. A button sends just the amount that it takes over. */
export function noteSource(record: CaseRecord): void {
  const { repair_costs } = record.valuation
  const source = names.find((name) => repair_costs && sources[name](record) === repair_costs)
  record.valuation.repair_costs_source = source ?? null
}

/** In place of what the case holds: the source's amount by now. */
export function followedCosts(record: CaseRecord): Fields {
  const source = sourceOfCosts(record)
  return source ? { repair_costs: sources[source](record), repair_costs_gross: undefined } : {}
}
