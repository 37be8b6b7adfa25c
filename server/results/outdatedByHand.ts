/** Which amounts by hand are older than the calculation, the loss or the excess that they were entered for. */
import { taxRateOf } from '../../www/app/results/taxationFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { excessOf } from '../calculation/calculate.ts'
import { isSameOrRounded } from '../calculation/money.ts'
import { deductibleOf } from '../offlineService/deductible.ts'
import type { CaseRecord, Reported } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { insuredIn, isByHand, isTotalLoss } from './amounts.ts'
import { isOfOtherAgreement, isOfOtherRepair } from './claimByHand.ts'
import { isOfOtherLoss } from './claimOfLoss.ts'
import { isOfCalculations, isOfFormerCalculations } from './costOfCalculations.ts'
import { isOfFormerResult, isOfOtherResult } from './costOfOtherResult.ts'
import { claimNames, deductionNames, isUnset, repairNames, repairOf, sideOfRepair } from './repairByHand.ts'
import { isOfFormerReport } from './reportedCost.ts'

type Block = 'costs_repair' | 'claims_amount'

/** Whether the calculation beside an amount has changed since it was entered, so that it would be entered otherwise by now. */
function isOlder(record: CaseRecord, block: Block, then: number | undefined): boolean {
  const amountOf = (side: 'net' | 'gross', suffix?: string) => sideOfRepair(record, block, side, suffix)
  const [own, calculated] = [amountOf('gross'), amountOf('gross', '_zav')]
  // It came from a calculation that was deleted, and can have lost its tax.
  if (calculated === undefined) {
    const taxed = taxedFrom('net', amountOf('net') ?? 0, taxRateOf(record, block) ?? 0).gross
    return own !== undefined && [own, taxed].some((amount) => amount === then)
  }
  const isRounded = (['net', 'gross'] as const).some((side) => isSameOrRounded(amountOf(side), amountOf(side, '_zav')))
  return calculated !== then && calculated !== own && (own === then || !isRounded)
}

/** Whether it was taken from elsewhere in the case, which still comes to it. */
const holdsBeside = (store: Store, record: CaseRecord, block: Block): boolean =>
  isOfOtherResult(store, record, block) || isOfCalculations(record, block)

/** Whether what it was taken from comes to another amount by now. */
const isOfFormerSource = (store: Store, record: CaseRecord, block: Block, reported?: Reported): boolean =>
  isOfFormerReport(store, record, block, reported) ||
  isOfFormerResult(store, record, block) ||
  isOfFormerCalculations(record, block)

/** Whether a repair cost was taken from elsewhere than the selected calculation, so that the amounts of that would not do in its place. */
export const isRepairOfOthers = ({ by_hand: noted }: CaseRecord): boolean =>
  Boolean(noted?.reported ?? noted?.otherResult ?? noted?.ofCalculations)

/** Whether only the repair cost beside a claim has changed in the calculation, and not what is off there beside the excess. */
function hasSameDeductions(store: Store, record: CaseRecord): boolean {
  const deductible = deductibleOf(insuredIn(store, record))
  const deducted = (gross = 0, claim = 0): number => gross - claim - excessOf(deductible, gross)
  const then = deducted(record.by_hand?.beside, record.by_hand?.besideClaim)
  const now = deducted(repairOf(record, 'costs_repair_gross_zav'), repairOf(record, 'claims_amount_gross_zav'))
  // An excess in percent is rounded.
  return Math.abs(now - then) < 0.02
}

/** Deductions of a calculation that has others by now. Whoever only corrects the claim would leave them on paper. */
const outdatedDeductions = (record: CaseRecord): string[] =>
  deductionNames.filter((name) => {
    const [own, calculated] = [repairOf(record, name), repairOf(record, `${name}_zav`)]
    const isTaken = Boolean(own) && isSameOrRounded(own, record.by_hand?.deducted?.[name])
    return isTaken && calculated !== undefined && !isSameOrRounded(own, calculated)
  })

/** Amounts entered by hand that are older than what they were entered for. A claim is, too, once it is higher than the repair cost. */
export function outdatedByHand(record: CaseRecord, store: Store): string[] {
  if (!isByHand(record) || !record.by_hand) return []
  const { off, beside, besideClaim, besideClaimAnew, agreedFor, reported, reportedClaim } = record.by_hand
  const { claimedLoss, claimedWhenNew } = record.by_hand
  const isRepairOlder =
    (isOlder(record, 'costs_repair', beside) && !holdsBeside(store, record, 'costs_repair')) ||
    isOfFormerSource(store, record, 'costs_repair', reported)
  const repair = repairOf(record, 'costs_repair_gross')
  // What was lost with the vehicle has nothing to do with its repair.
  const isForRepair = !isTotalLoss(record) || (claimedLoss ?? claimedWhenNew) === undefined
  const claim = repairOf(record, 'claims_amount_gross')
  // Who renews both amounts may have rounded the claim up. One that was cut before can be near the new repair cost, too.
  const isTooHigh =
    isForRepair && repair !== agreedFor && Number(claim) > Number(repair) && !isSameOrRounded(claim, repair, 10)
  const hasOnlyOtherExcess =
    besideClaimAnew !== undefined && besideClaimAnew === repairOf(record, 'claims_amount_gross_zav')
  // It can go by a repair cost that holds, although the calculated one has changed.
  const isOlderThanClaim =
    isForRepair &&
    isOlder(record, 'claims_amount', besideClaim) &&
    !hasOnlyOtherExcess &&
    !holdsBeside(store, record, 'claims_amount') &&
    (isRepairOlder || !hasSameDeductions(store, record))
  const isClaimOlder =
    isOlderThanClaim ||
    isTooHigh ||
    isOfOtherLoss(store, record) ||
    isOfOtherRepair(store, record) ||
    isOfOtherAgreement(store, record) ||
    (isForRepair && isOfFormerSource(store, record, 'claims_amount', reportedClaim)) ||
    (isRepairOlder && Boolean(off))
  const older = [...(isRepairOlder ? [repairNames] : []), ...(isClaimOlder ? [claimNames] : [])]
  // Of an emptied field there is nothing to correct.
  return [...older.filter((names) => !isUnset(record, names)).flat(), ...outdatedDeductions(record)]
}

/** Whether the claim among these is what the others leave, so that nobody has to enter it once they are corrected. */
export function followsOthers(record: CaseRecord, outdated: string[]): boolean {
  const isCorrected = (name: string): boolean => outdated.includes(name)
  // A deduction that only the calculation has would still be in it.
  const areDeductionsKnown = deductionNames.every(
    (name) => isCorrected(name) || isSameOrRounded(repairOf(record, name) ?? 0, repairOf(record, `${name}_zav`) ?? 0),
  )
  return Boolean(record.by_hand?.off) && areDeductionsKnown && [...repairNames, ...deductionNames].some(isCorrected)
}
