/** A repair cost by hand that somebody has taken from the total of the condition report. It doesn't follow that, but is named once it is older. */
import { memberOf } from '../../www/app/results/resultsFormula.ts'
import { enteredSide, numberIn, taxRateOf } from '../../www/app/results/taxationFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { isSameOrRounded, isStillRounded } from '../calculation/money.ts'
import { reportsIn, totalOf } from '../conditionReport/report.ts'
import type { ByHand, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'

function totalIn(store: Store, { id }: CaseRecord): number | undefined {
  const report = reportsIn(store).get(id)
  return (report && totalOf(report, 'repair_cost_total')) ?? undefined
}

/** As it was entered, with tax or without. */
const repairCostIn = (record: CaseRecord, suffix = ''): number | undefined =>
  numberIn(record.result.calculation[`${memberOf('costs_repair', enteredSide(record, 'costs_repair'))}${suffix}`])

/** The report has its total without tax. Somebody may have added that. */
const withTaxIf = (isTaxed: boolean, record: CaseRecord, total: number): number =>
  isTaxed ? taxedFrom('net', total, taxRateOf(record, 'costs_repair') ?? 0).gross : total

/** To be noted when a repair cost is entered. One that is also the calculation's comes from there. */
export function takenFromReport(store: Store, record: CaseRecord): ByHand['reported'] {
  const [total, own] = [totalIn(store, record), repairCostIn(record)]
  if (!total || isSameOrRounded(own, repairCostIn(record, '_zav'))) return undefined
  const ways = enteredSide(record, 'costs_repair') === 'gross' ? [true, false] : [false]
  const isTaxed = ways.find((way) => isSameOrRounded(own, withTaxIf(way, record, total)))
  return isTaxed === undefined ? undefined : { total, isTaxed }
}

/** Whether the report comes to another total by now, also if it was deleted. */
export function isOfFormerReport(store: Store, record: CaseRecord): boolean {
  const { reported } = record.by_hand ?? {}
  const [own, total] = [repairCostIn(record), totalIn(store, record)]
  if (!reported || total === reported.total) return false
  const then = withTaxIf(reported.isTaxed, record, reported.total)
  const now = total === undefined ? undefined : withTaxIf(reported.isTaxed, record, total)
  return isSameOrRounded(own, then) && own !== now && !isStillRounded(own, then, now)
}
