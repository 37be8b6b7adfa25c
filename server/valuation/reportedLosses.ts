/** A decrease in value that somebody has entered for the defects of the condition report follows their losses. */
import { lacksLoss } from '../../www/app/conditionReport/findingsFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { totalOf, type Report } from '../conditionReport/report.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { grossIn } from './amounts.ts'

const lossesOf = (report: Report | undefined): number | null =>
  report ? totalOf(report, 'value_red_there_of_above_average') : null

/** Without tax, as the report has them. */
function takeLosses({ valuation }: CaseRecord, report: Report | undefined): void {
  Object.assign(valuation, { decrease_in_value: lossesOf(report), decrease_in_value_gross: null })
}

/** To be called after an edit of the decrease. Its lines are always the user's own. */
export function noteLosses(record: CaseRecord, report: Report | undefined, rate: number, isItemised: boolean): void {
  const losses = isItemised ? null : lossesOf(report)
  const isSame =
    Boolean(losses) && grossIn(record.valuation, 'decrease_in_value', rate) === taxedFrom('net', losses!, rate).gross
  record.valuation.decrease_is_of_report = isSame
  if (isSame) takeLosses(record, report)
}

/** To be called after each change of the report. While it lacks the loss of a corrected repair cost, the decrease stays. */
export function followLosses(record: CaseRecord, report?: Report): void {
  if (record.valuation.decrease_is_of_report && !report?.positions.some(lacksLoss)) takeLosses(record, report)
}
