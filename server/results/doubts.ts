/** What speaks against amounts that were worked out. Whatever shows such an amount, on a page or on paper, asks here. */
import { takenIn } from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { ChoiceDoubt, ClaimDoubt, Doubt } from '../../www/app/calculation/doubts.ts'
import { isOwnAmount } from '../../www/app/results/repairAmountsFormula.ts'
import { isClaimUntaxed, twinFields } from '../../www/app/results/resultsFormula.ts'
import { isInputTaxOpen, memberNamesOf } from '../../www/app/results/taxationFormula.ts'
import { earlierDamageIn } from '../../www/app/vehicle/damageAreas/earlierDamageFormula.ts'
import { standardCostsOf } from '../calculation/calculate.ts'
import { figuresSince } from './depreciationData.ts'
import { glassCostsOf, hasExcessForGlass, isGlassAlone } from '../calculation/glass.ts'
import { optimisedCostsOf } from '../calculation/optimisation.ts'
import { hasRatesOfFormerShop } from '../costRates/bodyShops.ts'
import { garageOfFormerShop, garagesOfOtherInsurer, insurerOfSet } from '../costRates/repairerRates.ts'
import type { Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { lacksExcess } from '../contracts/excess.ts'
import { existingContract } from '../contracts/toCase.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { outdatedValuesIn, valuesLessRepairIn } from '../valuation/caseResults.ts'
import { doubtsAboutDeduction } from '../valuation/deductedCosts.ts'
import { goesByAlternatives, goesByGlass } from '../calculation/chosenResult.ts'
import {
  countsAsEntered,
  insuredIn,
  isByHand,
  isClaimTold,
  isTotalLoss,
  lossIn,
  selectedContract,
  selectedWithDepreciation,
} from './amounts.ts'
import { amountsBy, changedSince, withClaim } from './changedSince.ts'
import { entryOf, isEntered } from './entries.ts'
import { claimedIn } from './repairByHand.ts'
import { doubtsAboutCalculation, doubtsAboutParts } from './repairDoubts.ts'

export { doubtsAboutCalculation } from './repairDoubts.ts'

type ResultDoubt = Doubt<
  'oldValue' | 'oldLoss' | 'oldRepair' | 'oldFigure' | 'changedSince' | 'openInputTax' | 'otherCover'
> & { amounts: string[] }

/** About what is paid of a repair that holds. */
function doubtsAboutClaim(record: CaseRecord, contract: Contract | undefined): Doubt<ClaimDoubt>[] {
  if (!contract) return []
  const found = {
    otherCover: lacksExcess(record, contract.insurance),
    glassExcess: hasExcessForGlass(contract),
    openInputTax: Boolean(contract.result?.gross) && !isTotalLoss(record) && isInputTaxOpen(record),
  }
  return (['otherCover', 'glassExcess', 'openInputTax'] as const).flatMap((kind) => (found[kind] ? { kind } : []))
}

/** The insurer can be chosen late. A body shop in the parties has its own rates. */
const hasRatesOfOtherInsurer = (calculation: Calculation, contract: Contract): boolean =>
  garagesOfOtherInsurer(contract).length > 0 ||
  (insurerOfSet(contract) !== undefined && takenIn(calculation).length === 0)

const hasCalculatedClaim = (record: CaseRecord): boolean => !isOwnAmount(record, 'claims_amount')

/** The case has the maker's parts, although somebody goes by others on the web, and nobody has entered their amounts by hand. */
const lacksAlternatives = (store: Store, record: CaseRecord, contract: Contract): boolean =>
  hasCalculatedClaim(record) && goesByAlternatives(store, contract) && optimisedCostsOf(contract) !== null

/** Likewise, a glass repair lacks the rates for glass where somebody settles it by them on the web. Another excess asks for that result, too. */
const lacksGlassRates = (store: Store, record: CaseRecord, contract: Contract): boolean =>
  hasCalculatedClaim(record) &&
  goesByGlass(store, contract) &&
  isGlassAlone(contract) &&
  // An Italian case differs by its times, too, whatever the rates are.
  glassCostsOf(contract).gross !== standardCostsOf(contract).gross &&
  !hasExcessForGlass(contract)

/** The case has another result than the one by which the repair is settled on the web. */
const doubtsAboutChoice = (store: Store, record: CaseRecord, contract: Contract): Doubt<ChoiceDoubt>[] => [
  ...(lacksAlternatives(store, record, contract) ? [{ kind: 'alternativeParts' as const }] : []),
  ...(lacksGlassRates(store, record, contract) ? [{ kind: 'glassRates' as const }] : []),
]

/** What was repaired before is as new for this repair, unless other damage is described where it belongs, as not repaired. */
const deductsRepairedDamage = (record: CaseRecord, { result }: Contract): boolean =>
  hasCalculatedClaim(record) &&
  result?.deductions?.some(({ kind }) => kind === 'preDamage') === true &&
  earlierDamageIn(record.vehicle_data).join() === 'REPAIRED'

export function doubtsIn(store: Store, record: CaseRecord, calculation: Calculation, language: Language): Doubt[] {
  const contract = existingContract(store, calculation)
  return [
    ...doubtsAboutCalculation(record, contract),
    ...(hasRatesOfFormerShop(record, calculation) || (contract && garageOfFormerShop(contract))
      ? [{ kind: 'formerShop' as const }]
      : []),
    ...(contract && hasRatesOfOtherInsurer(calculation, contract) ? [{ kind: 'otherInsurer' as const }] : []),
    ...(contract ? doubtsAboutChoice(store, record, contract) : []),
    ...(contract && deductsRepairedDamage(record, contract) ? [{ kind: 'repairedDamage' as const }] : []),
    // Who has entered another claim still has that excess in the calculation.
    ...doubtsAboutClaim(record, contract).filter(({ kind }) => kind !== 'glassExcess' || hasCalculatedClaim(record)),
    ...doubtsAboutParts(contract, language),
  ]
}

/** Values that the valuation has found, where it would find others by now, or has deducted costs that are out of date. */
function doubtsAboutValues(store: Store, record: CaseRecord): ResultDoubt[] {
  const lessRepair = doubtsAboutDeduction(store, record).flatMap(({ kind }) =>
    kind === 'wornTyres' ? [] : { kind, amounts: valuesLessRepairIn(record) },
  )
  return [{ kind: 'oldValue' as const, amounts: withClaim(record, outdatedValuesIn(record)) }, ...lessRepair].filter(
    ({ amounts }) => amounts.length > 0,
  )
}

/** The web has worked it out from figures that have changed, where it is to be worked out again. */
function isDiminutionOutdated(store: Store, record: CaseRecord): boolean {
  const contract = isEntered(record, 'reduced_market_value') ? undefined : selectedWithDepreciation(store, record)
  return (
    contract !== undefined &&
    isClaimTold(record, 'reduced_market_value') &&
    Boolean(figuresSince(store, contract, 'en'))
  )
}

/** Nobody has said whether the company that is paid for a lost vehicle deducts input tax. */
const isTaxOfLossOpen = (record: CaseRecord): boolean =>
  isTotalLoss(record) && lossIn(record) !== undefined && isInputTaxOpen(record)

/** Nothing is off a claim that is worked out, since the excess stands elsewhere. A calculation whose claim counts tells that itself. */
const lacksExcessOfClaim = (store: Store, record: CaseRecord): boolean =>
  !(selectedContract(store, record) && hasCalculatedClaim(record)) &&
  !countsAsEntered(record, 'claims_amount') &&
  claimedIn(store, record) !== undefined &&
  lacksExcess(record, insuredIn(store, record).insurance)

/** What speaks against the results: those that have to be worked out again, and what has changed since others were entered. */
export function doubtsAboutResults(store: Store, record: CaseRecord): ResultDoubt[] {
  const claim = memberNamesOf('claims_amount')
  return [
    ...doubtsAboutValues(store, record),
    ...(isTaxOfLossOpen(record) ? [{ kind: 'openInputTax' as const, amounts: claim }] : []),
    ...(lacksExcessOfClaim(store, record) ? [{ kind: 'otherCover' as const, amounts: claim }] : []),
    ...(isDiminutionOutdated(store, record) ? [{ kind: 'oldFigure' as const, amounts: ['reduced_market_value'] }] : []),
    ...changedSince(store, record).map((since) => ({
      kind: 'changedSince' as const,
      amounts: amountsBy(record, entryOf(since.amount)),
      since,
    })),
  ]
}

/** To be told to whoever sends these results, and not to his reader, who knows no other ones. */
export function doubtsAboutSent(store: Store, record: CaseRecord, sent: string[]): Doubt<ChoiceDoubt>[] {
  const contract = selectedContract(store, record)
  return contract && sent.some((amount) => twinFields.includes(amount))
    ? doubtsAboutChoice(store, record, contract)
    : []
}

/** Of those results, repair amounts included, that somebody is told. Each doubt about others than the repair names the ones it means. */
export function doubtsAboutTold(store: Store, record: CaseRecord, told: string[]) {
  const [calculated, claimed] = (['costs_repair', 'claims_amount'] as const).map((block) =>
    isOwnAmount(record, block) ? undefined : selectedContract(store, record),
  )
  // Who is paid without tax asks nobody whether the owner deducts it.
  const isAnswered = isByHand(record) && isClaimUntaxed(record.result.calculation)
  const repair = [
    ...(told.some((amount) => twinFields.includes(amount)) ? doubtsAboutCalculation(record, calculated) : []),
    ...(told.some((amount) => amount.startsWith('claims_amount'))
      ? doubtsAboutClaim(record, claimed).filter(({ kind }) => kind !== 'openInputTax' || !isAnswered)
      : []),
  ]
  const others = (told.length > 0 ? doubtsAboutResults(store, record) : []).flatMap((doubt) => {
    const amounts = doubt.amounts.filter((amount) => told.includes(amount))
    return amounts.length > 0 ? { ...doubt, amounts } : []
  })
  return { repair, others }
}

/** So that everybody is warned of amounts that do not hold, also a colleague on another device. */
export const withDoubts = (
  store: Store,
  record: CaseRecord,
  calculation: Calculation,
  language: Language,
): Calculation => ({
  ...calculation,
  doubts: doubtsIn(store, record, calculation, language),
})
