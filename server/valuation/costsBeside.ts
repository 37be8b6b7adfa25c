/** Repair costs that lower the prices of a valuation beside its decrease in value. What is for the same damage is off these already. */
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { cents, sum } from '../calculation/money.ts'
import { numberIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { grossIn, type Fields } from './amounts.ts'
import { detailsOf, entriesOf, standardRate } from './entries.ts'
import { isOfCalculation, isRoundedFrom, sourceOfCosts } from './repairCosts.ts'

const enteredCosts = (record: CaseRecord): number =>
  Math.abs(grossIn(entriesOf(record), 'repair_costs', standardRate(record)) ?? 0)

/** With tax, as all amounts here. */
function alreadyDeducted(record: CaseRecord, costs: number): number {
  const [entries, rate] = [entriesOf(record), standardRate(record)]
  const { decrease_is_calculated, decrease_is_of_report, decrease_in_details, decrease_total, decrease_is_untaxed } =
    record.valuation
  /** Of a defect that was entered without tax, all is off already. */
  const withTax = (gross: number, isUntaxed: unknown): number =>
    isUntaxed ? taxedFrom('net', gross, rate).gross : gross
  const source = sourceOfCosts(record)
  // A price of the assessor's own stands in place of the sum that has the decrease in it.
  if (!costs || !source || entries.values_source === 'ASSESSOR') return 0
  const lines = detailsOf(record, 'decrease')
  if (!isOfCalculation(source) && lines.length > 0) {
    const entered = decrease_in_details as Fields[]
    return sum(
      lines.map(({ gross }, index) => {
        const { considered, isUntaxed } = entered[index]!
        return Math.min(withTax(gross, isUntaxed), taxedFrom('net', numberIn(considered) ?? 0, rate).gross)
      }),
    )
  }
  const isSameDamage = isOfCalculation(source) ? decrease_is_calculated : (decrease_total ?? decrease_is_of_report)
  if (!isSameDamage) return 0
  const decrease = withTax(Math.abs(grossIn(entries, 'decrease_in_value', rate) ?? 0), decrease_is_untaxed)
  const isRounded = isRoundedFrom(taxedFrom('gross', costs, rate).net, { decrease_gross: decrease }, 'decrease', rate)
  return isRounded ? costs : decrease
}

export function costsBesideDecrease(record: CaseRecord): number {
  const costs = enteredCosts(record)
  return Math.max(0, cents(costs - alreadyDeducted(record, costs)))
}

export const areCostsInDecrease = (record: CaseRecord): boolean => costsBesideDecrease(record) < enteredCosts(record)
