/**
 * What follows from an edit of a case's results: net, tax and gross keep together, a repair cost goes with the amounts that it is the sum of,
 * and a claim with the repair cost and the deductions that it was made from.
 */
import { memberOf, twinFields, type ResultPart } from '../../www/app/results/resultsFormula.ts'
import { enteredSide, followTaxes, hasOldTaxation, keepsItsTax } from '../../www/app/results/taxationFormula.ts'
import { isSameOrRounded } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { keepTaxOfOwnPrices } from '../valuation/entries.ts'
import {
  agreedRentIn,
  costBesideDiminution,
  isByHand,
  isTotalLoss,
  numberIn,
  selectedContract,
  selectedWithDepreciation,
} from './amounts.ts'
import {
  claimBackIn,
  claimedAgreementIn,
  claimedRepairIn,
  claimIn,
  claimLeftIn,
  followRepair,
  formerClaimIn,
} from './claimByHand.ts'
import { claimedLossIn, noteLossNamedLater } from './claimOfLoss.ts'
import { noteComments } from './comments.ts'
import { takenFromCalculations } from './costOfCalculations.ts'
import { takenFromOtherResult } from './costOfOtherResult.ts'
import { noteDecision } from './decision.ts'
import { noteJudgements } from './judged.ts'
import { forgetFigures } from './lookedUp.ts'
import { outdatedByHand } from './outdatedByHand.ts'
import { notePriceWhenNew } from './priceWhenNew.ts'
import {
  claimNames,
  deductionNames,
  endByHand,
  followShares,
  repairNames,
  repairOf,
  startByHand,
} from './repairByHand.ts'
import { takenFromReport } from './reportedCost.ts'
import { noteTypedValues } from './typedValue.ts'
import { lossOfUseIn, standbyIn } from './vehicleFigures.ts'

type Parts = Partial<Record<ResultPart, Record<string, unknown>>>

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
    noteLossNamedLater(store, record, before)
    return
  }
  // Who changes another amount says nothing about this one.
  const isRepairEntered = edited.some((name) => repairNames.includes(name))
  const isNew = isRepairEntered || repair === beside
  // One that is out of date stays so until it is entered itself.
  const isClaimOld = outdatedByHand(before, store).some((name) => claimNames.includes(name))
  const isClaimNew = isClaimEntered || hasOtherExcess || off !== undefined || (isRepairEntered && !isClaimOld)
  record.by_hand = {
    ...known,
    ...(isClaimEntered && {
      ...claimedLossIn(store, record),
      agreedFor: repair,
      claimedRepair: off ? undefined : claimedRepairIn(store, record),
      claimedAgreement: claimedAgreementIn(store, record),
      reportedClaim: off ? undefined : takenFromReport(store, record, 'claims_amount'),
      otherClaim: off ? undefined : takenFromOtherResult(store, record, 'claims_amount'),
      claimOfCalculations: off ? undefined : takenFromCalculations(record, 'claims_amount'),
      isForLoss: isTotalLoss(record),
    }),
    off,
    excess,
    beside: isNew ? beside : before.by_hand?.beside,
    besideClaim: isClaimNew ? besideClaim : known?.besideClaim,
    reported: isNew ? takenFromReport(store, record, 'costs_repair') : before.by_hand?.reported,
    otherResult:
      isRepairEntered || repair !== repairOf(before, 'costs_repair_gross')
        ? takenFromOtherResult(store, record, 'costs_repair')
        : before.by_hand?.otherResult,
    ofCalculations: isNew ? takenFromCalculations(record, 'costs_repair') : before.by_hand?.ofCalculations,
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
  forgetFigures(record, ['reduced_market_value', 'depreciation_taken', 'depreciation_dropped', 'cost_of_diminution'])
  const worked = selectedWithDepreciation(store, record)?.depreciation?.result
  if (own === undefined && worked) record.looked_up = { ...record.looked_up, depreciation_dropped: worked }
  const isOfWeb = Boolean(own && worked) && isSameOrRounded(own, worked)
  if (isOfWeb) record.looked_up = { ...record.looked_up, reduced_market_value: own!, depreciation_taken: worked! }
  const cost = costBesideDiminution(record)
  if (isOfWeb && cost) record.looked_up = { ...record.looked_up, cost_of_diminution: cost }
  record.reported_diminution = isOfWeb ? undefined : takenFromReport(store, record, 'reduced_market_value')
}

/** Remembers the rent that was also agreed on for a settlement, on the web, where nobody may think of correcting it. */
function noteRent(store: Store, record: CaseRecord, before: CaseRecord): void {
  const [own, then] = [record, before].map(({ result }) => numberIn(result.vehicle.costs_rental_car))
  const contract = selectedContract(store, record)
  if (own !== then && then !== undefined && contract && agreedRentIn(store, contract, then))
    record.looked_up = { ...record.looked_up, settled_rent: then }
}

/** Whoever gets the tax of a claim back by emptying it says no other tax, but that the claim is paid with it. */
function withTaxBack(
  record: CaseRecord,
  before: CaseRecord,
  entered: CaseRecord['result'],
  edited: string[],
): string[] {
  const tax = 'claims_amount_tax'
  const isBack = edited.includes(tax) && numberIn(entered.calculation[tax]) === undefined && repairOf(record, tax)
  return isBack
    ? edited.map((name) => (name === tax ? memberOf('claims_amount', enteredSide(before, 'claims_amount')) : name))
    : edited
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
  noteComments(record, before)
  notePriceWhenNew(record, before)
  if (isByHand(record)) followByHand(store, record, before, withTaxBack(record, before, entered, edited))
  return changesIn(entered, record.result)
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
