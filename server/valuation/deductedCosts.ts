/** Repair costs that a valuation has taken over, while they are out of date where they come from. Another run would deduct them again. */
import type { Doubt } from '../../www/app/calculation/doubts.ts'
import { doubtsAboutPosition } from '../conditionReport/repair.ts'
import { reportsIn } from '../conditionReport/report.ts'
import { isByHand, selectedContract } from '../results/amounts.ts'
import { changedSince } from '../results/changedSince.ts'
import { doubtsAboutCalculation } from '../results/repairDoubts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { sourceOf } from './caseResults.ts'
import { sourceOfCosts } from './repairCosts.ts'

/**
 * The first two say that the source of the costs is out of date, in the condition report or in the
 * calculation; the last can arise while the report itself is current.
 */
type Deducted = 'oldLoss' | 'oldRepair' | 'wornTyres'

const oldCost: Doubt['kind'][] = ['outdated', 'otherModel']

/** Of what counts in the purchase price. */
function doubtsAboutReported(store: Store, record: CaseRecord): Deducted[] {
  const report = reportsIn(store).get(record.id)
  // A position that adds nothing to the purchase price cannot make the deduction old, with one
  // exception: without a price, its zero may be just what is out of date. With 0 considered,
  // "outdated" is dropped and "noPrice" stays.
  const kinds = (report?.positions ?? []).flatMap((position) => {
    const doubts = doubtsAboutPosition(store, record, report!, position).map(({ kind }) => kind)
    return position.dealer_proc_price_considered ? doubts : doubts.filter((kind) => kind === 'noPrice')
  })
  const isOld = kinds.some((kind) => [...oldCost, 'oldLoss', 'noPrice'].includes(kind))
  // However many positions are in doubt, each kind is told once. Positions with "outdated" and
  // with "otherModel" and "wornTyres" give oldLoss, then wornTyres.
  return [...(isOld ? ['oldLoss' as const] : []), ...(kinds.includes('wornTyres') ? ['wornTyres' as const] : [])]
}

const isCalculationOld = (store: Store, record: CaseRecord): boolean =>
  isByHand(record)
    ? changedSince(store, record).some(({ amount }) => amount === 'costs_repair_gross')
    : doubtsAboutCalculation(record, selectedContract(store, record)).some(({ kind }) => oldCost.includes(kind))

/**
 * Costs that are absent or zero raise no doubt, whatever report or calculation say. Costs from
 * neither of the two sources end in an empty list as well.
 */
export function doubtsAboutDeduction(store: Store, record: CaseRecord): Doubt<Deducted>[] {
  if (!sourceOf(record)?.repair_costs_gross) return []
  const source = sourceOfCosts(record)
  if (source === 'STATE_ASSESSMENT') return doubtsAboutReported(store, record).map((kind) => ({ kind }))
  return source === 'CALCULATION' && isCalculationOld(store, record) ? [{ kind: 'oldRepair' }] : []
}
