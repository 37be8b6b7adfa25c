/** A claim by hand for what was lost with a vehicle that is not repaired. */
import { memberOf } from '../../www/app/results/resultsFormula.ts'
import { excessOf } from '../calculation/calculate.ts'
import { cents, isSameOrRounded, isStillRounded } from '../calculation/money.ts'
import type { Insurance } from '../offlineService/contract.ts'
import type { ByHand, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { isByHand, isTotalLoss, lossIn, paidSideOfLoss, type SideOfLoss } from './amounts.ts'
import { excessesIn } from './claimByHand.ts'
import { repairOf } from './repairByHand.ts'

/** What an excess leaves of what was lost with the vehicle. */
function leftOfLoss(
  record: CaseRecord,
  side: SideOfLoss,
  excess: Insurance['deductible'],
  worth?: 'price_original',
): number | undefined {
  const loss = lossIn(record, side, worth)
  return loss === undefined ? undefined : cents(loss - excessOf(excess, loss))
}

const paidClaimIn = (record: CaseRecord): number | undefined =>
  repairOf(record, memberOf('claims_amount', paidSideOfLoss(record)))

/** What a cover for the price when new pays: whole, which comes first, and less each excess. */
const leftWhenNew = (store: Store, record: CaseRecord, side: SideOfLoss): number[] =>
  [undefined, ...excessesIn(store, record)].flatMap(
    (excess) => leftOfLoss(record, side, excess, 'price_original') ?? [],
  )

function claimedWhenNewIn(store: Store, record: CaseRecord): Pick<ByHand, 'claimedWhenNew'> {
  for (const side of ['gross', 'net', 'paidOut'] as const) {
    const amounts = leftWhenNew(store, record, side)
    const left = amounts.find((amount) => isSameOrRounded(paidClaimIn(record), amount))
    if (left !== undefined) return { claimedWhenNew: { side, left, isWhole: left === amounts[0] } }
  }
  return {}
}

function isOfOtherPriceWhenNew(store: Store, record: CaseRecord, then: NonNullable<ByHand['claimedWhenNew']>): boolean {
  const claim = paidClaimIn(record)
  return !leftWhenNew(store, record, then.side).some(
    (left) => left === then.left || left === claim || isStillRounded(claim, then.left, left),
  )
}

type ClaimedLoss = Pick<
  ByHand,
  'claimedLoss' | 'claimedNetLoss' | 'paidOutLoss' | 'paidOutBy' | 'excessOfLoss' | 'claimedWhenNew'
>

/** What was lost with the vehicle, if the claim is just that or what an excess leaves of it, maybe rounded. */
export function claimedLossIn(store: Store, record: CaseRecord): ClaimedLoss {
  const claimedLoss = lossIn(record, 'gross')
  if (claimedLoss === undefined) return claimedWhenNewIn(store, record)
  const excesses = [undefined, ...excessesIn(store, record)]
  const usual = excesses.flatMap((excess) =>
    (['net', 'gross'] as const).map((side) => ({ side, claimed: side, excess })),
  )
  const claimed = paidSideOfLoss(record)
  // Many enter also what a company is paid as the amount with tax.
  const paidOut = excesses.flatMap((excess) =>
    (['paidOut', 'net'] as const).map((side) => ({ side, claimed, excess, isPaidOut: true })),
  )
  const way = [...usual.map((each) => ({ ...each, isPaidOut: false })), ...paidOut].find((each) =>
    isSameOrRounded(
      repairOf(record, memberOf('claims_amount', each.claimed)),
      leftOfLoss(record, each.side, each.excess),
    ),
  )
  return way
    ? {
        claimedLoss,
        claimedNetLoss: lossIn(record, 'net'),
        paidOutLoss: way.isPaidOut ? lossIn(record, way.side) : undefined,
        paidOutBy: way.isPaidOut ? way.side : undefined,
        excessOfLoss: way.excess && excessOf(way.excess, claimedLoss),
      }
    : claimedWhenNewIn(store, record)
}

/** Whether the claim was reckoned from the vehicle's value and its salvage value, so that it is no better than these. */
export const isClaimOfLoss = (record: CaseRecord): boolean =>
  isByHand(record) && isTotalLoss(record) && record.by_hand?.claimedLoss !== undefined

/** Who claims what was lost with the vehicle, and only then names its value, the salvage value or the excess, has claimed just that, too. */
export function noteLossNamedLater(store: Store, record: CaseRecord, before: CaseRecord): void {
  const isNamed =
    [undefined, lossIn(record, 'gross')].includes(lossIn(before, 'gross')) && !claimedLossIn(store, before).claimedLoss
  if (isNamed && record.by_hand && !record.by_hand.claimedLoss)
    record.by_hand = { ...record.by_hand, ...claimedLossIn(store, record) }
}

/** Whether the claim for a lost vehicle was rounded, and would be rounded to the same by what is left of it now. */
function isLossStillRounded(store: Store, record: CaseRecord): boolean {
  const { claimedLoss, claimedNetLoss, paidOutLoss, paidOutBy = 'paidOut', excessOfLoss = 0 } = record.by_hand ?? {}
  const paidSide = paidSideOfLoss(record)
  const side = paidOutLoss === undefined ? paidSide : paidOutBy
  const then = paidOutLoss ?? (side === 'net' ? claimedNetLoss : claimedLoss)
  const claim = paidClaimIn(record)
  return (excessOfLoss ? excessesIn(store, record).filter(Boolean) : [undefined]).some((excess) =>
    isStillRounded(claim, then && cents(then - excessOfLoss), leftOfLoss(record, side, excess)),
  )
}

/**
 * Whether a claim was for a lost vehicle that was worth another amount, has another excess or is repaired after all, or for the repair of one
 * that is lost by now.
 */
export function isOfOtherLoss(store: Store, record: CaseRecord): boolean {
  const { off, claimedLoss, claimedNetLoss, paidOutLoss, paidOutBy, excessOfLoss, isForLoss, claimedWhenNew } =
    record.by_hand ?? {}
  if (!isTotalLoss(record)) return Boolean(isForLoss) && (claimedLoss ?? claimedWhenNew) !== undefined
  if (claimedLoss === undefined && claimedWhenNew) return isOfOtherPriceWhenNew(store, record, claimedWhenNew)
  // Somebody may have entered what was lost before he says that it is a total loss.
  if (claimedLoss === undefined) return isForLoss === false && !off
  if (isLossStillRounded(store, record)) return false
  // Another taxation changes only this one.
  const isOfOtherNetLoss =
    paidSideOfLoss(record) === 'net' && claimedNetLoss !== undefined && claimedNetLoss !== lossIn(record, 'net')
  const isExcessOff =
    !excessOfLoss || excessesIn(store, record).some((excess) => excessOf(excess, claimedLoss) === excessOfLoss)
  if (paidOutLoss !== undefined) return paidOutLoss !== lossIn(record, paidOutBy ?? 'paidOut') || !isExcessOff
  return claimedLoss !== lossIn(record, 'gross') || isOfOtherNetLoss || !isExcessOff
}
