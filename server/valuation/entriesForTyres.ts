/** What somebody enters for tyres, although a valuation counts these by their tread. */
import { hasTyres } from '../../www/app/valuation/tyreRuleFormula.ts'
import { chargesNewPart, type CostLine } from '../calculation/costs.ts'
import { isTyre } from '../calculation/tyres.ts'
import { reportsIn } from '../conditionReport/report.ts'
import { isForNewTyres, isOfTyres } from '../conditionReport/tyreCost.ts'
import { selectedContract } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { grossIn } from './amounts.ts'
import { ofWholeCost } from './deductedCosts.ts'
import { detailsOf, entriesOf, standardRate } from './entries.ts'
import { isOfCalculation, sourceOfCosts } from './repairCosts.ts'
import { lossesInDecrease } from './reportedLosses.ts'
import { tyresCorrection } from './valuate.ts'

/**
 * True once a single tyre line charges a new part without wear taken off. Without a calculation as
 * source, or without a result, there are no lines and the answer is false.
 */
function areTyresInRepair(record: CaseRecord, store: Store): boolean {
  const source = String(sourceOfCosts(record))
  const lines = isOfCalculation(source) ? selectedContract(store, record)?.result?.lines : undefined
  // A deduction for earlier damage is not one for wear, so it leaves the line counted. For a
  // source in ofWholeCost, the deductions of a line do not matter at all.
  const isWearDeducted = ({ deductions = [] }: CostLine): boolean =>
    !ofWholeCost.includes(source) && deductions.some(({ kind }) => kind !== 'preDamage')
  return lines?.some((line) => isTyre(line.position) && chargesNewPart(line) && !isWearDeducted(line)) ?? false
}

/** The decrease may be what the condition report has for all defects. */
function areTyresInLosses(record: CaseRecord, store: Store): boolean {
  const report = reportsIn(store).get(record.id)
  const losses = report ? lossesInDecrease(record, report) : []
  return losses.some(({ defect }) => defect.value_red_there_of_above_average && isForNewTyres(record, defect))
}

/**
 * Most parts match inside longer words, as German compounds need: "Radsatz" or "Winterreifen". The
 * English "set" has to stand alone, so that "offset" does not match.
 */
const otherSet = /satz|sätze|\bsets?\b|winter|sommer|summer|zweit|second|zusätz|additional/i

/** A second set counts only once the case has it. */
const isOfUncounted = ({ vehicle_data }: CaseRecord, reason: string): boolean =>
  otherSet.test(reason) && !hasTyres(vehicle_data.vehicle_axle?.unmounted ?? [])

/** The names of such amounts. New tyres add to the value, and worn ones lower it. */
export function amountsForTyres(record: CaseRecord, store: Store): string[] {
  const entries = entriesOf(record)
  const correction = tyresCorrection(record)
  // With a price of the assessor's own or no correction for tread, nothing can be counted twice.
  if (entries.values_source === 'ASSESSOR' || !correction) return []
  const change = correction > 0 ? 'increase' : 'decrease'
  // The sign of the correction picks one side: at worn tyres, a remark on an increase is not even
  // read.
  const written = [entries[`${change}_comment`], ...detailsOf(record, change).map(({ description }) => description)]
  const reasons = written.map((reason) => String(reason ?? ''))
  // One fitting reason is enough. For an increase, "Satz Winterreifen" is passed over while the
  // case has no unmounted tyres; for a decrease, the losses of the condition report can stand in
  // for a written reason.
  const areTyresMeant =
    reasons.some((reason) => isOfTyres(reason) && !(correction > 0 && isOfUncounted(record, reason))) ||
    (correction < 0 && areTyresInLosses(record, store))
  // A remark without an amount, or with zero, names nothing.
  const isForTyres = areTyresMeant && Boolean(grossIn(entries, `${change}_in_value`, standardRate(record)))
  // Both names can come together, the change in value first. Repair costs are named only for worn
  // tyres, since they lower the value as the wear does.
  return [
    ...(isForTyres ? [`${change}_in_value`] : []),
    ...(correction < 0 && areTyresInRepair(record, store) ? ['repair_costs'] : []),
  ]
}
