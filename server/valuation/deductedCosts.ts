/** Repair costs that a valuation deducts, while they are out of date where they come from. Another run would deduct them again. */
import type { Doubt } from '../../www/app/calculation/doubts.ts'
import { doubtsAboutPosition } from '../conditionReport/repair.ts'
import { isLossConsidered, reportsIn } from '../conditionReport/report.ts'
import { isByHand, selectedContract } from '../results/amounts.ts'
import { outdatedByHand } from '../results/follow.ts'
import { doubtsAboutCalculation } from '../results/repairDoubts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { sourceOf } from './caseResults.ts'

const isOutdated = (doubts: Doubt[]): boolean =>
  doubts.some(({ kind }) => ['outdated', 'otherModel', 'oldLoss'].includes(kind))

/** As the last run found them. What was taken over since is in no value yet. */
const isDeducted = (record: CaseRecord, source: string): boolean =>
  record.valuation.repair_costs_source === source && Boolean(sourceOf(record)?.repair_costs_gross)

/** Only of losses that follow from a repair cost. What somebody has decided about the purchase price holds. */
export function deductsOldLosses(record: CaseRecord, store: Store): boolean {
  if (!isDeducted(record, 'STATE_ASSESSMENT')) return false
  const report = reportsIn(store).get(record.id)
  return Boolean(
    report?.positions.some(
      (position) =>
        position.isLossCalculated &&
        isLossConsidered(position) &&
        isOutdated(doubtsAboutPosition(store, record, report, position)),
    ),
  )
}

export function deductsOldRepair(record: CaseRecord, store: Store): boolean {
  if (!isDeducted(record, 'CALCULATION')) return false
  return isByHand(record)
    ? outdatedByHand(record).includes('costs_repair_net')
    : isOutdated(doubtsAboutCalculation(record, selectedContract(store, record)))
}

/** What speaks against all values that are less by them. */
export const doubtsAboutDeduction = (store: Store, record: CaseRecord): Doubt<'oldLoss' | 'oldRepair'>[] => [
  ...(deductsOldLosses(record, store) ? [{ kind: 'oldLoss' as const }] : []),
  ...(deductsOldRepair(record, store) ? [{ kind: 'oldRepair' as const }] : []),
]
