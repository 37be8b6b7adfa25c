/** Repair costs that a valuation deducts, while they are out of date where they come from. Another run would deduct them again. */
import type { Doubt } from '../../www/app/calculation/doubts.ts'
import type { Amount } from '../../www/app/conditionReport/types.ts'
import { doubtsAboutPosition } from '../conditionReport/repair.ts'
import { reportsIn, type Position, type Report } from '../conditionReport/report.ts'
import { isByHand, selectedContract } from '../results/amounts.ts'
import { changedSince } from '../results/changedSince.ts'
import { deductionNames } from '../results/repairByHand.ts'
import { doubtsAboutCalculation } from '../results/repairDoubts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { sourceOf } from './caseResults.ts'
import { entriesOf, standardRate } from './entries.ts'
import { areRoundedFromOld, isOfCalculation, sourceOfCosts } from './repairCosts.ts'
import { lossesIn, lossesInDecrease } from './reportedLosses.ts'

const hasOldCost = (doubts: Doubt[]): boolean =>
  doubts.some(({ kind }) => ['outdated', 'otherModel', 'oldRepair', 'oldCopy'].includes(kind))
const isOutdated = (doubts: Doubt[]): boolean => hasOldCost(doubts) || doubts.some(({ kind }) => kind === 'oldLoss')

interface Findings {
  report?: Report
  doubtsAbout(defect: Position): Doubt[]
}

/** For one answer about the valuation: what speaks against a defect takes a calculation to find out, and several ask. */
export function findingsOf(record: CaseRecord, store: Store): Findings {
  const report = reportsIn(store).get(record.id)
  const known = new Map<Position, Doubt[]>()
  return {
    report,
    doubtsAbout(defect) {
      const doubts = known.get(defect) ?? doubtsAboutPosition(store, record, report!, defect)
      known.set(defect, doubts)
      return doubts
    },
  }
}

const hasOldLoss = ({ doubtsAbout }: Findings, defect: Position): boolean =>
  Boolean(defect.isLossCalculated) && isOutdated(doubtsAbout(defect))

/** As the last run found them. What was taken over since is in no value yet. */
const isDeducted = (record: CaseRecord, source: string): boolean =>
  sourceOfCosts(record) === source && Boolean(sourceOf(record)?.repair_costs_gross)

/** Which total of the condition report is deducted, by where the repair costs of the valuation come from. */
const deductedTotals: Record<string, Amount | undefined> = {
  STATE_ASSESSMENT: 'dealer_proc_price_considered',
  REPORTED_LOSSES: 'value_red_there_of_above_average',
  CALCULATION_AND_REPORT: 'dealer_proc_price_considered',
}

/**
 * Only of losses that follow from a repair cost. What somebody has decided about the purchase price holds. A repair cost that was corrected
 * has no loss until somebody renews it, so that another run would deduct nothing for it.
 */
export function deductsOldLosses(record: CaseRecord, store: Store, findings = findingsOf(record, store)): boolean {
  const { report } = findings
  const source = String(sourceOfCosts(record))
  const name = deductedTotals[source]
  if (!report || !sourceOf(record) || !name) return false
  const deducted = lossesIn(name, report)
  const isOld = deducted.some(({ defect }) => hasOldLoss(findings, defect))
  return deducted.some(({ isMissing }) => isMissing) || (isDeducted(record, source) && isOld)
}

/** The same of losses that are the decrease in value, which all values of the vehicle go by. */
export function decreasesByOldLosses(record: CaseRecord, store: Store, findings = findingsOf(record, store)): boolean {
  const { report } = findings
  const isInValue = entriesOf(record).values_source !== 'ASSESSOR' && Boolean(sourceOf(record)?.decrease_in_value_gross)
  if (!report || !isInValue) return false
  return lossesInDecrease(record, report).some(({ defect, isMissing }) => isMissing || hasOldLoss(findings, defect))
}

/** Of these the calculation has deducted nothing. */
export const ofWholeCost = ['CALCULATION', 'CALCULATION_WITH_TOWING', 'CALCULATION_AND_REPORT']

export function deductsOldRepair(record: CaseRecord, store: Store, findings = findingsOf(record, store)): boolean {
  if (areRoundedFromOld(record, standardRate(record))) return Boolean(sourceOf(record)?.repair_costs_gross)
  const { report, doubtsAbout } = findings
  if (report && isDeducted(record, 'REPORTED_COSTS'))
    return report.positions.some((position) => hasOldCost(doubtsAbout(position)))
  const source = String(record.valuation.repair_costs_source)
  if (!isOfCalculation(source) || !isDeducted(record, source)) return false
  const ownDeductions = ofWholeCost.includes(source) ? [] : deductionNames
  return isByHand(record)
    ? changedSince(store, record).some(({ amount }) => ['costs_repair_gross', ...ownDeductions].includes(amount))
    : isOutdated(doubtsAboutCalculation(record, selectedContract(store, record)))
}

/** New tyres that a condition report has in the purchase price, and the wear of the old ones. No wear is off a price of the assessor's own. */
function deductsTyresTwice(record: CaseRecord, { report, doubtsAbout }: Findings): boolean {
  const source = String(sourceOfCosts(record))
  const isPriceLess = deductedTotals[source] === 'dealer_proc_price_considered' && isDeducted(record, source)
  if (!report || !isPriceLess || entriesOf(record).values_source === 'ASSESSOR') return false
  return report.positions.some((position) => doubtsAbout(position).some(({ kind }) => kind === 'wornTyres'))
}

/** What speaks against the values that are less by them. */
export function doubtsAboutDeduction(
  store: Store,
  record: CaseRecord,
  findings = findingsOf(record, store),
): Doubt<'oldLoss' | 'oldRepair'>[] {
  const hasOldLosses = deductsOldLosses(record, store, findings) || decreasesByOldLosses(record, store, findings)
  return [
    ...(hasOldLosses ? [{ kind: 'oldLoss' as const }] : []),
    ...(deductsOldRepair(record, store, findings) ? [{ kind: 'oldRepair' as const }] : []),
  ]
}

/** The same for the page of the valuation, where somebody can mend the deduction for tyres, too. */
export function doubtsAboutValues(store: Store, record: CaseRecord): Doubt[] {
  const findings = findingsOf(record, store)
  return [
    ...doubtsAboutDeduction(store, record, findings),
    ...(deductsTyresTwice(record, findings) ? [{ kind: 'wornTyres' as const }] : []),
  ]
}
