/**
 * A repair cost, claim or diminution by hand that somebody has taken from a total of the condition report, such as what a lessee pays. It doesn't
 * follow that, but is named once it is older.
 */
import { amounts } from '../../www/app/conditionReport/findingsFormula.ts'
import type { Amount } from '../../www/app/conditionReport/types.ts'
import { memberOf } from '../../www/app/results/resultsFormula.ts'
import { enteredSide, numberIn, taxRateOf } from '../../www/app/results/taxationFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { isOfFormerAmount, isSameOrRounded } from '../calculation/money.ts'
import { isLossOutdated, reportsIn, totalOf } from '../conditionReport/report.ts'
import type { CaseRecord, Reported } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'

type Block = 'costs_repair' | 'claims_amount'
/** A diminution has one amount, whose tax nobody knows. */
const diminution = 'reduced_market_value'
type Taken = Block | typeof diminution

function totalIn(store: Store, { id }: CaseRecord, name: Amount = 'repair_cost_total'): number | undefined {
  const report = reportsIn(store).get(id)
  return (report && totalOf(report, name)) ?? undefined
}

/** Whether the report asks for other losses by now, as it does once the vehicle proves to be worth less. */
function hasOldLosses(store: Store, { id }: CaseRecord): boolean {
  const report = reportsIn(store).get(id)
  return report?.positions.some((defect) => isLossOutdated(report, defect)) ?? false
}

/** As it was entered, with tax or without. */
function amountIn(record: CaseRecord, block: Taken, suffix = ''): number | undefined {
  const name = block === diminution ? block : memberOf(block, enteredSide(record, block))
  return numberIn(record.result.calculation[`${name}${suffix}`])
}

/** The report has its totals without tax. Somebody may have added that. */
const withTaxIf = (isTaxed: boolean, record: CaseRecord, block: Taken, total: number): number =>
  isTaxed ? taxedFrom('net', total, taxRateOf(record, block === diminution ? 'costs_repair' : block) ?? 0).gross : total

/** To be noted when such an amount is entered. One that is also the calculation's comes from there. */
export function takenFromReport(store: Store, record: CaseRecord, block: Taken): Reported | undefined {
  const own = amountIn(record, block)
  if (isSameOrRounded(own, amountIn(record, block, '_zav'))) return undefined
  const ways = block === diminution || enteredSide(record, block) === 'gross' ? [true, false] : [false]
  const taken = amounts.flatMap((name) => {
    const total = totalIn(store, record, name)
    const hasCurrentLosses = name !== 'repair_cost_total' && !hasOldLosses(store, record)
    return total ? ways.map((isTaxed): Reported => ({ name, total, isTaxed, hasCurrentLosses })) : []
  })
  const then = ({ total, isTaxed }: Reported): number => withTaxIf(isTaxed, record, block, total)
  return taken.find((each) => then(each) === own) ?? taken.find((each) => isSameOrRounded(own, then(each)))
}

/** Whether the report comes to another total by now, or will once its losses are renewed; also if it was deleted. */
export function isOfFormerReport(store: Store, record: CaseRecord, block: Taken, reported?: Reported): boolean {
  const [own, total] = [amountIn(record, block), totalIn(store, record, reported?.name)]
  if (!reported) return false
  if (total === reported.total) return Boolean(reported.hasCurrentLosses) && hasOldLosses(store, record)
  const then = withTaxIf(reported.isTaxed, record, block, reported.total)
  const now = total === undefined ? undefined : withTaxIf(reported.isTaxed, record, block, total)
  return isOfFormerAmount(own, then, now)
}
