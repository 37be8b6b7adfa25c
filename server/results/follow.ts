/**
 * What follows from an edit of a case's results: net, tax and gross keep together, a repair cost goes with the amounts that it is the sum of,
 * and a claim with the repair cost and the deductions that it was made from.
 */
import { withoutLook, withOwnAmounts } from '../../www/app/results/repairAmountsFormula.ts'
import { memberOf, twinFields, type ResultPart } from '../../www/app/results/resultsFormula.ts'
import {
  enteredSide,
  followTaxes,
  hasOldTaxation,
  keepsItsTax,
  membersOf,
  ownerDeductsTax,
  taxRateOf,
} from '../../www/app/results/taxationFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { excessOf } from '../calculation/calculate.ts'
import { isBettermentStated } from '../calculation/deductions.ts'
import { cents, isSameOrRounded, isStillRounded, sum } from '../calculation/money.ts'
import type { Insurance } from '../offlineService/contract.ts'
import { deductibleOf, type Insured } from '../offlineService/deductible.ts'
import type { ByHand, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { keepTaxOfOwnPrices } from '../valuation/entries.ts'
import {
  contractOfClaim,
  excessOfResults,
  insuredIn,
  isByHand,
  isRepairDearer,
  isTotalLoss,
  lossIn,
  numberIn,
  paidSideOfLoss,
  selectedContract,
  type SideOfLoss,
} from './amounts.ts'
import { isOfFormerResult, takenFromOtherResult } from './costOfOtherResult.ts'
import { noteJudgements } from './judged.ts'
import { forgetFigures } from './lookedUp.ts'
import { notePriceWhenNew } from './priceWhenNew.ts'
import { isOfFormerReport, takenFromReport } from './reportedCost.ts'
import { noteSalvageComment } from './salvageComment.ts'
import { noteTypedValues } from './typedValue.ts'
import { lossOfUseIn, standbyIn } from './vehicleFigures.ts'

type Parts = Partial<Record<ResultPart, Record<string, unknown>>>

const repairOf = ({ result }: CaseRecord, name: string): number | undefined => numberIn(result.calculation[name])
const [repairNames, claimNames] = (['costs_repair', 'claims_amount'] as const).map((block) =>
  (['net', 'tax', 'gross'] as const).map((side) => memberOf(block, side)),
) as [string[], string[]]
/** Together they are the repair cost without tax. */
export const shareNames = ['costs_parts', 'costs_labor', 'costs_paint', 'costs_additional']
export const deductionNames = ['costs_appreciation', 'appreciation_net', 'costs_previous_damage']
const isUnset = (record: CaseRecord, names: string[]): boolean =>
  names.every((name) => repairOf(record, name) === undefined)
const sumOf = (record: CaseRecord, names: string[]): number => sum(names.map((name) => repairOf(record, name) ?? 0))

/** To be called when the amounts of the calculation count again. */
export function endByHand(record: CaseRecord): void {
  const { calculation } = record.result
  record.result.calculation = withoutLook(calculation)
  if (record.result.calculation !== calculation) delete record.by_hand
}

function startByHand({ result }: CaseRecord): void {
  Object.assign(result.calculation, withOwnAmounts(result.calculation))
}

/** In percent, as the repair cost has it: a calculation can have another rate than its case. */
function repairRateIn(record: CaseRecord): number | undefined {
  const [net, gross] = [repairOf(record, 'costs_repair_net'), repairOf(record, 'costs_repair_gross')]
  const usual = taxRateOf(record, 'costs_repair')
  if (!net || gross === undefined) return usual
  const shown = (gross / net - 1) * 100
  const isRate = (rate: number | undefined): boolean =>
    rate !== undefined && taxedFrom('net', net, rate).gross === gross
  return [usual, Number(shown.toFixed(1))].find(isRate) ?? shown
}

/** Whoever enters a cost of its own, such as an agreed one, keeps it. */
function followShares(record: CaseRecord, before: CaseRecord, edited: string[]): void {
  const isSum = isUnset(before, repairNames) || repairOf(before, 'costs_repair_net') === sumOf(before, shareNames)
  const isShareEdited = edited.some((name) => shareNames.includes(name))
  if (!isSum || !isShareEdited || edited.some((name) => repairNames.includes(name))) return
  const [usual, usualBefore] = [taxRateOf(record, 'costs_repair'), taxRateOf(before, 'costs_repair')]
  const rate = usual === usualBefore ? repairRateIn(before) : (usual ?? repairRateIn(before))
  if (rate === undefined) return
  const isEmpty = shareNames.every((name) => repairOf(record, name) === undefined)
  Object.assign(
    record.result.calculation,
    membersOf('costs_repair', isEmpty ? {} : taxedFrom('net', sumOf(record, shareNames), rate)),
  )
}

/** What the amounts come to that a repair cost of its own is not the sum of. */
export function otherSumIn(record: CaseRecord): number | undefined {
  const [cost, shares] = [repairOf(record, 'costs_repair_net'), sumOf(record, shareNames)]
  return isByHand(record) && cost !== undefined && shares !== 0 && shares !== cost ? shares : undefined
}

/** Whether a betterment is only named, and not taken off the claim. */
export function isBettermentStatedIn(store: Store, record: CaseRecord): boolean {
  const contract = contractOfClaim(store, record)
  return contract !== undefined && isBettermentStated(contract.costRateFactors)
}

/** The repair cost after its deductions. */
function coveredIn(store: Store, record: CaseRecord): { net: number; gross: number } | undefined {
  const [net, gross] = [repairOf(record, 'costs_repair_net'), repairOf(record, 'costs_repair_gross')]
  if (net === undefined || gross === undefined) return undefined
  const isStated = isBettermentStatedIn(store, record)
  const deducted = sumOf(
    record,
    deductionNames.filter((name) => !isStated || name !== 'appreciation_net'),
  )
  const rate = repairRateIn(record)
  if (deducted === 0 || rate === undefined) return { net, gross }
  return taxedFrom('net', Math.max(0, cents(net - deducted)), rate)
}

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
function claimIn(store: Store, record: CaseRecord): Claim {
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
  const gross = off.isUntaxed ? net : Math.max(0, cents(covered.gross - off.gross))
  return { claims_amount_net: net, claims_amount_tax: cents(gross - net), claims_amount_gross: gross }
}

const formerClaimIn = (store: Store, record: CaseRecord): Claim =>
  record.by_hand?.off ? record.by_hand : claimIn(store, record)

/** All sides of a claim that is just what is left of the repair cost, also while one is emptied. An excess is the same with tax and without. */
function claimLeftIn(store: Store, record: CaseRecord, { off }: Claim): Record<string, number> | undefined {
  const left = isByHand(record) && !isUnset(record, claimNames) ? leftAfter(store, record, off) : undefined
  const isHeld = left && Object.entries(left).every(([name, amount]) => (repairOf(record, name) ?? amount) === amount)
  return isHeld ? left : undefined
}

/** One that only the results name is off a claim by hand once somebody has taken it off, also after its field was emptied. */
const excessOff = (record: CaseRecord, insured: Insured, { off }: Claim): Insurance['deductible'] =>
  deductibleOf(insured) ?? (off?.hasExcessOfResults ? excessOfResults(record, insured) : undefined)

/** Gives the claim with the excess as it is by now: it can be a share of the repair cost, and corrected after the claim was made. */
function followRepair(store: Store, record: CaseRecord, claim: Claim): Claim {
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

/**
 * The claim of whoever enters, with tax or without, just what the excess leaves: the other side has no tax off the excess either. Whoever can
 * deduct the tax, or takes the money in place of the repair, is paid without it.
 */
function claimBackIn(store: Store, record: CaseRecord, edited: string[]): Claim | undefined {
  const [covered, insured] = [coveredIn(store, record), insuredIn(store, record)]
  // While the repair has no tax either, its claim says nothing.
  const isTaxed = covered !== undefined && covered.gross !== covered.net
  const isUntaxed =
    isTaxed && repairOf(record, 'claims_amount_tax') === 0 && repairOf(record, 'claims_amount_gross') !== 0
  const compared = isUntaxed ? claimNames : claimNames.filter((name) => edited.includes(name))
  const isForOwner = isUntaxed && ownerDeductsTax(record) === true
  const ofResults = excessOfResults(record, insured)
  for (const deductible of [deductibleOf(insured), ofResults]) {
    const excess = covered ? excessOf(deductible, covered.gross) : 0
    const hasExcessOfResults = excess > 0 && deductible === ofResults
    const off = { net: excess, gross: excess, isUntaxed, isForOwner, hasExcessOfResults }
    const left = excess > 0 || isUntaxed ? leftAfter(store, record, off) : undefined
    if (!left || compared.some((name) => repairOf(record, name) !== left[name])) continue
    Object.assign(record.result.calculation, left)
    return { off, excess }
  }
  return undefined
}

/** Of which at most one is due: that of the contract, or one that only the results name. */
function excessesIn(store: Store, record: CaseRecord): Insurance['deductible'][] {
  const insured = insuredIn(store, record)
  return [deductibleOf(insured), excessOfResults(record, insured)]
}

/** The one that is off a claim for a repair, if that was rounded from just what it leaves. */
function excessRoundedOff(store: Store, record: CaseRecord): number | undefined {
  const covered = coveredIn(store, record)
  if (!covered) return undefined
  const excesses = excessesIn(store, record).map((excess) => excessOf(excess, covered.gross))
  const isLeftBy = (excess: number): boolean =>
    (['net', 'gross'] as const).some((side) =>
      isSameOrRounded(repairOf(record, memberOf('claims_amount', side)), cents(covered[side] - excess)),
    )
  return excesses.find((excess) => excess > 0 && isLeftBy(excess))
}

/** What an excess leaves of what was lost with the vehicle. */
function leftOfLoss(record: CaseRecord, side: SideOfLoss, excess: Insurance['deductible']): number | undefined {
  const loss = lossIn(record, side)
  return loss === undefined ? undefined : cents(loss - excessOf(excess, loss))
}

type ClaimedLoss = Pick<ByHand, 'claimedLoss' | 'claimedNetLoss' | 'paidOutLoss' | 'excessOfLoss'>

/** What was lost with the vehicle, if the claim is just that or what an excess leaves of it, maybe rounded. */
function claimedLossIn(store: Store, record: CaseRecord): ClaimedLoss {
  const claimedLoss = lossIn(record, 'gross')
  if (claimedLoss === undefined) return {}
  const excesses = [undefined, ...excessesIn(store, record)]
  const usual = excesses.flatMap((excess) =>
    (['net', 'gross'] as const).map((side) => ({ side, claimed: side, excess })),
  )
  const claimed = paidSideOfLoss(record)
  const paidOut = ownerDeductsTax(record)
    ? []
    : excesses.map((excess) => ({ side: 'paidOut' as const, claimed, excess }))
  const way = [...usual, ...paidOut].find((each) =>
    isSameOrRounded(
      repairOf(record, memberOf('claims_amount', each.claimed)),
      leftOfLoss(record, each.side, each.excess),
    ),
  )
  return way
    ? {
        claimedLoss,
        claimedNetLoss: lossIn(record, 'net'),
        paidOutLoss: way.side === 'paidOut' ? lossIn(record, 'paidOut') : undefined,
        excessOfLoss: way.excess && excessOf(way.excess, claimedLoss),
      }
    : {}
}

/** Who takes the excess off a claim and only then names it, has claimed what it leaves, too. */
function noteExcessOfLoss(store: Store, record: CaseRecord, before: CaseRecord): void {
  const isNamed = lossIn(record, 'gross') === lossIn(before, 'gross') && !claimedLossIn(store, before).claimedLoss
  if (isNamed && record.by_hand && !record.by_hand.claimedLoss)
    record.by_hand = { ...record.by_hand, ...claimedLossIn(store, record) }
}

/** Whether the claim for a lost vehicle was rounded, and would be rounded to the same by what is left of it now. */
function isLossStillRounded(store: Store, record: CaseRecord): boolean {
  const { claimedLoss, claimedNetLoss, paidOutLoss, excessOfLoss = 0 } = record.by_hand ?? {}
  const paidSide = paidSideOfLoss(record)
  const side = paidOutLoss === undefined ? paidSide : 'paidOut'
  const then = { gross: claimedLoss, net: claimedNetLoss, paidOut: paidOutLoss }[side]
  const claim = repairOf(record, memberOf('claims_amount', paidSide))
  return (excessOfLoss ? excessesIn(store, record).filter(Boolean) : [undefined]).some((excess) =>
    isStillRounded(claim, then && cents(then - excessOfLoss), leftOfLoss(record, side, excess)),
  )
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
  const off = former.off && { ...former.off, ...(withTax && { isUntaxed: false, isForOwner: false }) }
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

/** `edited` are the repair amounts that the user has changed himself. */
function followByHand(store: Store, record: CaseRecord, before: CaseRecord, edited: string[]): void {
  // Who has emptied the claim, or a side of it, and goes on to something else leaves it so.
  if (edited.length === 0 && claimNames.some((name) => repairOf(before, name) === undefined)) return
  const former = formerClaimIn(store, before)
  const isClaimEdited = edited.some((name) => claimNames.includes(name))
  const isClaimEntered = isClaimEdited && !claimLeftIn(store, record, former)
  const known = isClaimEntered ? undefined : before.by_hand
  const claim = isClaimEntered ? (claimBackIn(store, record, edited) ?? claimIn(store, record)) : former
  const { off, excess } = isClaimEdited ? claim : followRepair(store, record, claim)
  const [repair, beside, besideClaim] = ['costs_repair_gross', 'costs_repair_gross_zav', 'claims_amount_gross_zav'].map(
    (name) => repairOf(record, name),
  )
  const hasOtherExcess = excess !== known?.excess
  if (edited.length === 0) {
    if (record.by_hand && hasOtherExcess) record.by_hand = { ...record.by_hand, off, excess, besideClaim }
    else if (record.by_hand && off?.isForOwner) record.by_hand = { ...record.by_hand, off }
    noteExcessOfLoss(store, record, before)
    return
  }
  const { claimedLoss, claimedNetLoss, paidOutLoss, excessOfLoss }: ClaimedLoss = isClaimEntered
    ? claimedLossIn(store, record)
    : (known ?? {})
  // Who changes another amount says nothing about this one.
  const isRepairEntered = edited.some((name) => repairNames.includes(name))
  const isNew = isRepairEntered || repair === beside
  // One that is out of date stays so until it is entered itself.
  const isClaimOld = outdatedByHand(before, store).some((name) => claimNames.includes(name))
  const isClaimNew = isClaimEntered || hasOtherExcess || off !== undefined || (isRepairEntered && !isClaimOld)
  record.by_hand = {
    off,
    excess,
    agreedFor: isClaimEntered ? repair : known?.agreedFor,
    claimedLoss,
    claimedNetLoss,
    paidOutLoss,
    excessOfLoss,
    excessOfClaim: isClaimEntered && !off ? excessRoundedOff(store, record) : known?.excessOfClaim,
    isForLoss: isClaimEntered ? isTotalLoss(record) : known?.isForLoss,
    beside: isNew ? beside : before.by_hand?.beside,
    besideClaim: isClaimNew ? besideClaim : known?.besideClaim,
    besideClaimAnew: known?.besideClaimAnew,
    reported: isNew ? takenFromReport(store, record) : before.by_hand?.reported,
    otherResult:
      isRepairEntered || repair !== repairOf(before, 'costs_repair_gross')
        ? takenFromOtherResult(store, record)
        : before.by_hand?.otherResult,
    deducted: Object.fromEntries(
      deductionNames.map((name) => [
        name,
        edited.includes(name) ? repairOf(record, `${name}_zav`) : before.by_hand?.deducted?.[name],
      ]),
    ),
  }
}

type OfClass = [group: string, amount: string, perDayIn: (group: unknown) => number | undefined, former: string]

/** What a day without the vehicle is worth, and by which class. */
const ofClasses: OfClass[] = [
  ['downtime_group', 'costs_downtime', lossOfUseIn, 'loss_of_former_class'],
  ['downtime_group_excluding_age', 'costs_contingency', standbyIn, 'standby_of_former_class'],
]

/** It goes with its class, unless somebody has entered an amount of his own. While the class is emptied or mistyped, it waits for another one. */
function followClass(record: CaseRecord, before: CaseRecord, [group, amount, perDayIn, former]: OfClass): void {
  const [now, then] = [record.result.vehicle, before.result.vehicle]
  const perDay = perDayIn(now[group])
  const old = perDayIn(then[group]) ?? record.looked_up?.[former]
  const isOfClass = old !== undefined && [now, then].every((vehicle) => numberIn(vehicle[amount]) === old)
  if (!isOfClass) return forgetFigures(record, [former])
  if (perDay === old) return
  if (perDay === undefined) {
    record.looked_up = { ...record.looked_up, [former]: old }
    return
  }
  now[amount] = perDay
  forgetFigures(record, [amount])
}

/** To be called once owner or vehicle are stored, by which a taxation goes that nobody has chosen. */
export function followTaxation(store: Store, before: CaseRecord, record: CaseRecord): void {
  if (hasOldTaxation(record))
    store.collection<CaseRecord>('case').update(record.id, (stored) => void followResults(store, stored, before))
}

/** Remembers one that was taken over from the web, where it can be corrected later, and one of there that shall not count any more. */
function noteDiminution(store: Store, record: CaseRecord, before: CaseRecord): void {
  const [own, then] = [record, before].map((some) => repairOf(some, 'reduced_market_value'))
  if (own === then) return
  forgetFigures(record, ['reduced_market_value', 'depreciation_taken', 'depreciation_dropped'])
  const worked = selectedContract(store, record)?.depreciation?.result
  if (own === undefined && worked) record.looked_up = { ...record.looked_up, depreciation_dropped: worked }
  if (own && worked && isSameOrRounded(own, worked))
    record.looked_up = { ...record.looked_up, reduced_market_value: own, depreciation_taken: worked }
}

/** Remembers the rent that was also agreed on for a settlement, on the web, where nobody may think of correcting it. */
function noteRent(store: Store, record: CaseRecord, before: CaseRecord): void {
  const [own, then] = [record, before].map(({ result }) => numberIn(result.vehicle.costs_rental_car))
  const agreed = selectedContract(store, record)?.insurance.replacementCarPerDay
  if (own !== then && then !== undefined && isSameOrRounded(agreed, then, 5))
    record.looked_up = { ...record.looked_up, settled_rent: then }
}

/** Remembers what spoke for a total loss, or against it, when somebody decided on it. */
function noteDecision(record: CaseRecord, before: CaseRecord): void {
  const [now, then] = [record.result.vehicle, before.result.vehicle]
  if (now.total_loss_code === then.total_loss_code && now.repair_approval === then.repair_approval) return
  record.looked_up = { ...record.looked_up, decided_as_dearer: isRepairDearer(record) ?? false }
}

/** Of a repair that costs more than the vehicle is worth only since it was decided on, or no longer does. */
export function outdatedDecision(record: CaseRecord): string[] {
  const then = record.looked_up?.decided_as_dearer
  const now = isRepairDearer(record)
  const speaksFor = { NONE: false, ECONOMIC: true }[String(record.result.vehicle.total_loss_code)]
  return then !== undefined && then === speaksFor && now === !then ? ['total_loss'] : []
}

/** Brings the results in line after edits of the case, and gives the members that have changed by it. */
export function followResults(store: Store, record: CaseRecord, before: CaseRecord): Parts {
  const entered = structuredClone(record.result)
  if (isByHand(record)) startByHand(record)
  else if (isByHand(before)) endByHand(record)
  const edited = twinFields.filter((name) => repairOf(record, name) !== repairOf(before, name))
  if (isByHand(record)) followShares(record, before, edited)
  followTaxes(record, before)
  if (keepsItsTax(record, before)) keepTaxOfOwnPrices(record, before)
  for (const ofClass of ofClasses) followClass(record, before, ofClass)
  noteDiminution(store, record, before)
  noteRent(store, record, before)
  noteDecision(record, before)
  noteJudgements(record, before)
  noteTypedValues(record, before)
  noteSalvageComment(record, before)
  notePriceWhenNew(record, before)
  if (isByHand(record)) followByHand(store, record, before, edited)
  return changesIn(entered, record.result)
}

/** Whether the calculation beside an amount has changed since it was entered, so that it would be entered otherwise by now. */
function isOlder(record: CaseRecord, block: 'costs_repair' | 'claims_amount', then: number | undefined): boolean {
  const amountOf = (side: 'net' | 'gross', source = '') => repairOf(record, `${memberOf(block, side)}${source}`)
  const [own, calculated] = [amountOf('gross'), amountOf('gross', '_zav')]
  // It came from a calculation that was deleted.
  if (calculated === undefined) return then !== undefined && then === own
  const isRounded = (['net', 'gross'] as const).some((side) => isSameOrRounded(amountOf(side), amountOf(side, '_zav')))
  return calculated !== then && calculated !== own && (own === then || !isRounded)
}

/** Whether only the repair cost beside a claim has changed in the calculation, and not what is off there beside the excess. */
function hasSameDeductions(store: Store, record: CaseRecord): boolean {
  const deductible = deductibleOf(insuredIn(store, record))
  const deducted = (gross = 0, claim = 0): number => gross - claim - excessOf(deductible, gross)
  const then = deducted(record.by_hand?.beside, record.by_hand?.besideClaim)
  const now = deducted(repairOf(record, 'costs_repair_gross_zav'), repairOf(record, 'claims_amount_gross_zav'))
  // An excess in percent is rounded.
  return Math.abs(now - then) < 0.02
}

/**
 * Whether a claim was for a lost vehicle that was worth another amount, has another excess or is repaired after all, or for the repair of one
 * that is lost by now.
 */
function isOfOtherLoss(store: Store, record: CaseRecord): boolean {
  const { off, claimedLoss, claimedNetLoss, paidOutLoss, excessOfLoss, isForLoss } = record.by_hand ?? {}
  if (!isTotalLoss(record)) return Boolean(isForLoss) && claimedLoss !== undefined
  // Somebody may have entered what was lost before he says that it is a total loss.
  if (claimedLoss === undefined) return isForLoss === false && !off
  if (isLossStillRounded(store, record)) return false
  // Another taxation changes only this one.
  const isOfOtherNetLoss =
    paidSideOfLoss(record) === 'net' && claimedNetLoss !== undefined && claimedNetLoss !== lossIn(record, 'net')
  const isExcessOff =
    !excessOfLoss || excessesIn(store, record).some((excess) => excessOf(excess, claimedLoss) === excessOfLoss)
  if (paidOutLoss !== undefined) return paidOutLoss !== lossIn(record, 'paidOut') || !isExcessOff
  return claimedLoss !== lossIn(record, 'gross') || isOfOtherNetLoss || !isExcessOff
}

/** Whether a claim for a repair was rounded after an excess that is another one by now. */
function isOfOtherExcess(store: Store, record: CaseRecord): boolean {
  const { off, excessOfClaim } = record.by_hand ?? {}
  if (off || excessOfClaim === undefined || isTotalLoss(record)) return false
  const covered = coveredIn(store, record)?.gross ?? 0
  const isOther = excessesIn(store, record).every((excess) => excessOf(excess, covered) !== excessOfClaim)
  return isOther && excessRoundedOff(store, record) === undefined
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
  const { off, beside, besideClaim, besideClaimAnew, agreedFor, claimedLoss } = record.by_hand
  const isRepairOlder =
    isOlder(record, 'costs_repair', beside) || isOfFormerReport(store, record) || isOfFormerResult(store, record)
  const repair = repairOf(record, 'costs_repair_gross')
  const isTooHigh = repair !== agreedFor && Number(repairOf(record, 'claims_amount_gross')) > Number(repair)
  const hasOnlyOtherExcess =
    besideClaimAnew !== undefined && besideClaimAnew === repairOf(record, 'claims_amount_gross_zav')
  // What was lost with the vehicle has nothing to do with its repair.
  const isForRepair = !isTotalLoss(record) || claimedLoss === undefined
  // It can go by a repair cost that holds, although the calculated one has changed.
  const isOlderThanClaim =
    isForRepair &&
    isOlder(record, 'claims_amount', besideClaim) &&
    !hasOnlyOtherExcess &&
    (isRepairOlder || !hasSameDeductions(store, record))
  const isClaimOlder =
    isOlderThanClaim ||
    isTooHigh ||
    isOfOtherLoss(store, record) ||
    isOfOtherExcess(store, record) ||
    (isRepairOlder && Boolean(off))
  const older = [...(isRepairOlder ? [repairNames] : []), ...(isClaimOlder ? [claimNames] : [])]
  // Of an emptied field there is nothing to correct.
  return [...older.filter((names) => !isUnset(record, names)).flat(), ...outdatedDeductions(record)]
}

function changesIn(before: CaseRecord['result'], after: CaseRecord['result']): Parts {
  const parts = (['calculation', 'valuation', 'vehicle'] as const).map((part) => {
    const changed = Object.entries(after[part]).filter(
      ([name, value]) => (before[part][name] ?? null) !== (value ?? null),
    )
    return [part, Object.fromEntries(changed)] as const
  })
  return Object.fromEntries(parts.filter(([, members]) => Object.keys(members).length > 0))
}
