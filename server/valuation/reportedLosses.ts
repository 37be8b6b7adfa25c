/** A decrease in value that somebody has entered for the defects of the condition report follows what that comes to. */
import { lacksLoss } from '../../www/app/conditionReport/findingsFormula.ts'
import type { Amount } from '../../www/app/conditionReport/types.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import {
  isLossConsidered,
  isMeant,
  lacksPrice,
  totalOf,
  type Position,
  type Report,
} from '../conditionReport/report.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { grossIn, type Fields } from './amounts.ts'
import { detailsOf, entriesOf, followDetails, standardRate } from './entries.ts'
import { isRoundedFrom, reportedTotals, type ReportedTotals } from './repairCosts.ts'

const losses = 'value_red_there_of_above_average'

/** Which totals of the report a decrease may be, the most likely first. Each holds while nothing of these positions is missing in it. */
const totals: Record<Amount, (report: Report) => Report['positions']> = {
  [losses]: ({ positions }) => positions,
  dealer_proc_price_considered: ({ positions }) => positions.filter(isLossConsidered),
  repair_cost_total: () => [],
}

/** Since its repair cost was corrected, nobody has said what such a total has of it. */
const isMissingIn = (name: Amount, defect: Position): boolean =>
  lacksLoss(defect) || (name === 'dealer_proc_price_considered' && lacksPrice(defect))

const totalIn = (report: Report | undefined, name: Amount): number | null => (report ? totalOf(report, name) : null)

/**
 * The report has its amounts without tax. Whoever enters one may add that, or enter it as it is where the valuation has its amounts with tax.
 * That is the same damage, and the amount stays without.
 */
const waysToEnter = (record: CaseRecord, names: Amount[]): { name: Amount; isUntaxed: boolean }[] =>
  (entriesOf(record).gross_values === false ? [false] : [false, true]).flatMap((isUntaxed) =>
    names.map((name) => ({ name, isUntaxed })),
  )

const enteredAs = (net: number, isUntaxed: unknown, rate: number): number =>
  isUntaxed ? net : taxedFrom('net', net, rate).gross

function takeTotal({ valuation }: CaseRecord, total: number | null): void {
  const [net, gross] = valuation.decrease_is_untaxed ? [null, total] : [total, null]
  Object.assign(valuation, { decrease_in_value: net, decrease_in_value_gross: gross, decrease_is_of_report: true })
}

/**
 * A line of the decrease. `defect`: the one whose loss it has, or whose whole repair cost; `considered`: what of that cost counts in the purchase
 * price.
 */
type Line = Fields & { defect?: string; isRepairCost?: boolean; isUntaxed?: boolean; considered?: number | null }
const linesIn = ({ valuation }: CaseRecord): Line[] =>
  (valuation.decrease_in_details as Line[] | null | undefined) ?? []

/** In older cases nobody has noted which. */
function totalInDecrease({ valuation }: CaseRecord): Amount | undefined {
  const { decrease_is_of_report, decrease_is_calculated, decrease_total } = valuation
  const name = (decrease_total ?? (decrease_is_of_report ? losses : undefined)) as Amount | undefined
  return decrease_is_calculated ? undefined : name
}

function noteDefects(record: CaseRecord, report: Report | undefined, rate: number): void {
  const details = detailsOf(record, 'decrease')
  for (const [index, line] of linesIn(record).entries()) {
    const defectsWith = (name: Amount, isUntaxed: boolean): Position[] =>
      report?.positions.filter(
        ({ [name]: amount }) => amount && details[index]!.gross === enteredAs(amount, isUntaxed, rate),
      ) ?? []
    const way = waysToEnter(record, [losses, 'repair_cost_total']).find(
      ({ name, isUntaxed }) => defectsWith(name, isUntaxed).length > 0,
    )
    const defects = way ? defectsWith(way.name, way.isUntaxed) : []
    // Of two alike nobody knows which is meant.
    const defect = defects.length === 1 ? defects[0] : undefined
    Object.assign(line, {
      defect: defect?.id,
      isRepairCost: defect && way!.name !== losses,
      isUntaxed: defect && way!.isUntaxed,
      considered: defect?.dealer_proc_price_considered,
    })
  }
}

/** Whose losses such a total is. One whose whole repair cost counts there doesn't go by its loss. */
export const lossesIn = (name: Amount, report: Report) =>
  totals[name](report)
    .map((defect) => ({ defect, isMissing: isMissingIn(name, defect) }))
    .filter(({ defect, isMissing }) => isMissing || name === losses || !defect.isCostConsidered)

/** Those that the decrease is, as a total or line by line. */
export function lossesInDecrease(record: CaseRecord, report: Report): ReturnType<typeof lossesIn> {
  const [lines, name] = [linesIn(record), totalInDecrease(record)]
  if (lines.length === 0) return name ? lossesIn(name, report) : []
  return lossesIn(losses, report).filter(({ defect }) =>
    lines.some((line) => line.defect === defect.id && !line.isRepairCost),
  )
}

/** Those of a deleted report stay. */
function followDefects(record: CaseRecord, { positions }: Report): void {
  const details = detailsOf(record, 'decrease')
  const changed = linesIn(record).flatMap((line, index) => {
    const defect = positions.find(({ id }) => id === line.defect)
    const amount = defect?.[line.isRepairCost ? 'repair_cost_total' : losses] ?? 0
    line.considered = defect?.dealer_proc_price_considered
    const isSame =
      !defect ||
      (!line.isRepairCost && lacksLoss(defect)) ||
      enteredAs(amount, line.isUntaxed, standardRate(record)) === details[index]!.gross
    return isSame ? [] : { line, amount }
  })
  for (const { line, amount } of changed)
    Object.assign(line, line.isUntaxed ? { net: null, gross: amount } : { net: amount, gross: null })
  if (changed.length > 0) followDetails(record, ['decrease_in_details'])
}

/** Without tax an amount of one's own is soon near a total, so that only tens pass for rounded. */
function isRounded(record: CaseRecord, total: number | null, isUntaxed: unknown): boolean {
  const [{ valuation }, rate] = [record, standardRate(record)]
  return isUntaxed
    ? isMeant(grossIn(valuation, 'decrease_in_value', rate) ?? null, total)
    : isRoundedFrom(total, valuation, 'decrease_in_value', rate)
}

/** To be called after an edit of the decrease. */
export function noteLosses(record: CaseRecord, report: Report | undefined, rate: number, isItemised: boolean): void {
  const { valuation } = record
  if (isItemised) noteDefects(record, report, rate)
  const entered = grossIn(valuation, 'decrease_in_value', rate)
  const totalWith = (isFrom: (net: number, isUntaxed: boolean, name: Amount) => boolean) =>
    waysToEnter(record, Object.keys(totals) as Amount[]).find(({ name, isUntaxed }) => {
      const total = isItemised ? null : totalIn(report, name)
      return Boolean(total) && isFrom(total!, isUntaxed, name)
    })
  const same = totalWith((net, isUntaxed) => entered === enteredAs(net, isUntaxed, rate))
  // Hardly anybody rounds all repair costs for this, so that an amount near them is one of its own.
  const found =
    same ?? totalWith((net, isUntaxed, name) => name !== 'repair_cost_total' && isRounded(record, net, isUntaxed))
  Object.assign(valuation, {
    decrease_is_of_report: same !== undefined,
    decrease_total: found?.name ?? null,
    decrease_is_untaxed: found?.isUntaxed ?? false,
  })
  if (same) takeTotal(record, totalIn(report, same.name))
}

/** Repair costs may be entered after them, too. The losses lack that of a corrected repair cost until somebody has entered it. */
function noteTotals(record: CaseRecord, report: Report | undefined): void {
  const known = report?.positions.some(lacksLoss) ? reportedTotals(record)[losses] : totalIn(report, losses)
  const noted: ReportedTotals = { repair_cost_total: totalIn(report, 'repair_cost_total'), [losses]: known }
  record.valuation.reported_totals = noted
}

/** To be called after each change of the report. A decrease that was rounded stays while it would be rounded to the same. */
export function followLosses(record: CaseRecord, report?: Report): void {
  noteTotals(record, report)
  if (report) followDefects(record, report)
  const name = totalInDecrease(record)
  if (!name || (report && totals[name](report).some((defect) => isMissingIn(name, defect)))) return
  const total = totalIn(report, name)
  const isStillMeant = isRounded(record, total, record.valuation.decrease_is_untaxed)
  if (record.valuation.decrease_is_of_report || !isStillMeant) takeTotal(record, total)
}
