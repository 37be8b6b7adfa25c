/** A claim beside a repair cost by hand: it goes with that cost and the excess while it is just what they leave, and stays once it was agreed. */
import { memberOf } from '../../www/app/results/resultsFormula.ts'
import { enteredSide, ownerDeductsTax } from '../../www/app/results/taxationFormula.ts'
import { excessOf } from '../calculation/calculate.ts'
import { cents, isSameOrRounded, isStillRounded, sum } from '../calculation/money.ts'
import type { Insurance } from '../offlineService/contract.ts'
import { deductibleOf, type Insured } from '../offlineService/deductible.ts'
import type { ByHand, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { contractOfClaim, excessOfResults, insuredIn, isByHand, isTotalLoss, selectedContract } from './amounts.ts'
import { claimNames, coveredIn, deductionNames, isUnset, repairOf } from './repairByHand.ts'

/** What else is off the repair cost in the claim, such as an excess. */
function offClaimIn(store: Store, record: CaseRecord): ByHand['off'] {
  const covered = coveredIn(store, record)
  const [net, gross] = [repairOf(record, 'claims_amount_net'), repairOf(record, 'claims_amount_gross')]
  if (!covered || net === undefined || gross === undefined) return undefined
  return { net: cents(covered.net - net), gross: cents(covered.gross - gross) }
}

type Claim = Pick<ByHand, 'off' | 'excess'>

/**
 * A claim goes with the repair cost if it is just what the deductions leave of it, or what the calculation gave, and if nobody has entered
 * one. Any other was agreed.
 */
export function claimIn(store: Store, record: CaseRecord): Claim {
  const off = offClaimIn(store, record)
  const isCalculated = ['costs_repair_gross', 'claims_amount_net', 'claims_amount_gross', ...deductionNames].every(
    (name) => repairOf(record, name) === repairOf(record, `${name}_zav`),
  )
  if (isUnset(record, claimNames) || (off && isCalculated)) {
    const excess = contractOfClaim(store, record)?.result?.deductible ?? 0
    return { off: off ?? { net: excess, gross: excess }, excess }
  }
  // Deductions that take up the whole repair cost leave just what a refused claim is.
  if (repairOf(record, 'claims_amount_gross') === 0) return {}
  // Without a tax rate the amount with tax stays as it was when the other one is entered, and says nothing.
  return off?.gross === 0 && off[enteredSide(record, 'claims_amount')] === 0 ? { off } : {}
}

/** What this leaves of the repair cost, under the names of the claim. Nothing while the field of the repair cost is empty. */
function leftAfter(store: Store, record: CaseRecord, off: ByHand['off']): Record<string, number> | undefined {
  const covered = coveredIn(store, record)
  if (!covered || !off) return undefined
  const net = Math.max(0, cents(covered.net - off.net))
  const whole = Math.max(0, cents(covered.gross - off.gross))
  const tax = off.isUntaxed ? 0 : off.paidTax
  const gross = tax === undefined ? whole : Math.min(whole, cents(net + tax))
  return { claims_amount_net: net, claims_amount_tax: cents(gross - net), claims_amount_gross: gross }
}

export const formerClaimIn = (store: Store, record: CaseRecord): Claim =>
  record.by_hand?.off ? record.by_hand : claimIn(store, record)

/** All sides of a claim that is just what is left of the repair cost, also while one is emptied. An excess is the same with tax and without. */
export function claimLeftIn(store: Store, record: CaseRecord, { off }: Claim): Record<string, number> | undefined {
  const left = isByHand(record) && !isUnset(record, claimNames) ? leftAfter(store, record, off) : undefined
  const isHeld = left && Object.entries(left).every(([name, amount]) => (repairOf(record, name) ?? amount) === amount)
  return isHeld ? left : undefined
}

/** One that only the results name is off a claim by hand once somebody has taken it off, also after its field was emptied. */
const excessOff = (record: CaseRecord, insured: Insured, { off }: Claim): Insurance['deductible'] =>
  (off?.hasExcessOfResults ? excessOfResults(record, insured) : undefined) ?? deductibleOf(insured)

/** Gives the claim with the excess as it is by now: it can be a share of the repair cost, and corrected after the claim was made. */
export function followRepair(store: Store, record: CaseRecord, claim: Claim): Claim {
  const covered = coveredIn(store, record)
  if (!covered || !claim.off) return claim
  const excess =
    claim.excess === undefined ? undefined : excessOf(excessOff(record, insuredIn(store, record), claim), covered.gross)
  const isUntaxed = claim.off.isForOwner ? ownerDeductsTax(record) === true : claim.off.isUntaxed
  const off = { ...claim.off, isUntaxed }
  const now = excess === undefined ? { ...claim, off } : { off: { ...off, net: excess, gross: excess }, excess }
  Object.assign(record.result.calculation, leftAfter(store, record, now.off))
  return now
}

/** A company, and whoever takes the money and has nothing repaired, is paid without tax. Just that is often entered as the whole claim. */
function takeTaxOff(store: Store, record: CaseRecord, edited: string[]): void {
  const claim = repairOf(record, 'claims_amount_gross')
  const isWhole = edited.includes('claims_amount_gross') && !edited.includes('claims_amount_net')
  if (claim && isWhole && leftOfRepair(store, record, 'net').includes(claim))
    Object.assign(record.result.calculation, { claims_amount_net: claim, claims_amount_tax: 0 })
}

/**
 * The claim of whoever enters, with tax or without, just what the excess leaves: the other side has no tax off the excess either. Whoever can
 * deduct the tax, or takes the money in place of the repair, is paid without it, and whoever has it repaired for less only the tax of that.
 */
export function claimBackIn(store: Store, record: CaseRecord, edited: string[]): Claim | undefined {
  takeTaxOff(store, record, edited)
  const [covered, insured] = [coveredIn(store, record), insuredIn(store, record)]
  // While the repair has no tax either, its claim says nothing.
  const isTaxed = covered !== undefined && covered.gross !== covered.net
  const isUntaxed =
    isTaxed && repairOf(record, 'claims_amount_tax') === 0 && repairOf(record, 'claims_amount_gross') !== 0
  const tax = edited.includes('claims_amount_tax') ? repairOf(record, 'claims_amount_tax') : undefined
  const paidTax = covered && tax && tax < cents(covered.gross - covered.net) ? tax : undefined
  const hasOwnTax = isUntaxed || paidTax !== undefined
  const compared = hasOwnTax ? claimNames : claimNames.filter((name) => edited.includes(name))
  const isForOwner = isUntaxed && ownerDeductsTax(record) === true
  const ofResults = excessOfResults(record, insured)
  for (const deductible of [deductibleOf(insured), ofResults]) {
    const excess = covered ? excessOf(deductible, covered.gross) : 0
    const hasExcessOfResults = excess > 0 && deductible === ofResults
    const off = { net: excess, gross: excess, isUntaxed, paidTax, isForOwner, hasExcessOfResults }
    const left = excess > 0 || hasOwnTax ? leftAfter(store, record, off) : undefined
    if (!left || compared.some((name) => repairOf(record, name) !== left[name])) continue
    Object.assign(record.result.calculation, left)
    // Who leaves the excess in goes by none that is corrected.
    const isLeftIn = excess === 0 && excessOf(deductibleOf(insured), covered!.gross) > 0
    return { off, excess: isLeftIn ? undefined : excess }
  }
  return undefined
}

/** Of which at most one is due: that of the contract, or one that only the results name. */
export function excessesIn(store: Store, record: CaseRecord): Insurance['deductible'][] {
  const insured = insuredIn(store, record)
  return [deductibleOf(insured), excessOfResults(record, insured)]
}

/** What the repair cost comes to for a claim: whole, and less each excess. */
function leftOfRepair(store: Store, record: CaseRecord, side: 'net' | 'gross'): number[] {
  const covered = coveredIn(store, record)
  if (!covered) return []
  const excesses = [undefined, ...excessesIn(store, record)].map((excess) => excessOf(excess, covered.gross))
  return excesses.map((excess) => cents(covered[side] - excess))
}

const typedClaimIn = (record: CaseRecord): number | undefined =>
  repairOf(record, memberOf('claims_amount', enteredSide(record, 'claims_amount')))

/** What a claim was typed after or rounded from, that does not go with the repair cost. Who takes the money in its place is paid without tax. */
export function claimedRepairIn(store: Store, record: CaseRecord): ByHand['claimedRepair'] {
  const claim = typedClaimIn(record)
  for (const side of new Set([enteredSide(record, 'claims_amount'), 'net' as const])) {
    const left = leftOfRepair(store, record, side).find((amount) => isSameOrRounded(claim, amount))
    if (left !== undefined) return { side, left }
  }
  return undefined
}

/** By the excess as it is by now. */
function calculatedClaimIn(store: Store, record: CaseRecord): number | undefined {
  const contract = selectedContract(store, record)
  if (!contract?.result) return undefined
  const covered = sum([contract.result.claim.gross, contract.result.deductible])
  return cents(covered - excessOf(deductibleOf(contract), covered))
}

/**
 * Works the claim out anew if it is just what is left of the repair cost, and gives its amounts. `withTax` gives it its tax back, too, if it is
 * paid without.
 */
export function renewClaim(store: Store, record: CaseRecord, withTax = false): Record<string, number> | undefined {
  const former = formerClaimIn(store, record)
  if (!claimLeftIn(store, record, former)) return undefined
  const off = former.off && {
    ...former.off,
    ...(withTax && { isUntaxed: false, paidTax: undefined, isForOwner: false }),
  }
  const claim = followRepair(store, record, { ...former, off })
  if (record.by_hand)
    record.by_hand = {
      ...record.by_hand,
      ...claim,
      besideClaim: repairOf(record, 'claims_amount_gross_zav'),
      besideClaimAnew: calculatedClaimIn(store, record),
    }
  return leftAfter(store, record, claim.off)
}

/** To be called once the owner has another answer on input tax, which stands in the results or beside his name. */
export function followOwnersTax(store: Store, record: CaseRecord): void {
  const { by_hand: claim } = record
  if (claim?.off?.isForOwner && claimLeftIn(store, record, claim))
    record.by_hand = { ...claim, ...followRepair(store, record, claim) }
}

/** Whether a claim was typed after a repair cost or an excess that is another one by now, and would be typed otherwise. */
export function isOfOtherRepair(store: Store, record: CaseRecord): boolean {
  const { off, claimedRepair: then, claimedAgreement } = record.by_hand ?? {}
  // What was agreed on may only happen to be near a repair cost.
  if (off || !then || claimedAgreement !== undefined || isTotalLoss(record)) return false
  const [claim, now] = [typedClaimIn(record), leftOfRepair(store, record, then.side)]
  // An emptied repair cost says nothing against it.
  return (
    now.length > 0 &&
    !now.some((left) => left === then.left || left === claim || isStillRounded(claim, then.left, left))
  )
}

/** What was agreed on with an insurer, on the web. */
export const agreedAmountsOf = ({
  insurance: { commitmentToPay, flatRateGross, flatRateNet },
}: Pick<Insured, 'insurance'>): number[] =>
  [commitmentToPay, flatRateGross, flatRateNet].filter((amount) => amount !== undefined)

/** What an insurer pays by an agreement: whole, and less each excess. */
function agreedIn(store: Store, record: CaseRecord): number[] {
  const excesses = [undefined, ...excessesIn(store, record)]
  return agreedAmountsOf(insuredIn(store, record)).flatMap((amount) =>
    excesses.map((excess) => cents(amount - excessOf(excess, amount))),
  )
}

export const claimedAgreementIn = (store: Store, record: CaseRecord): number | undefined =>
  agreedIn(store, record).find((amount) => amount === typedClaimIn(record))

/** Whether a claim was typed after an agreement that is another one by now, or was given up. */
export function isOfOtherAgreement(store: Store, record: CaseRecord): boolean {
  const { off, claimedAgreement: then } = record.by_hand ?? {}
  return !off && then !== undefined && !agreedIn(store, record).includes(then)
}
