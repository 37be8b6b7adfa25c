/** What speaks against amounts that were worked out. Whatever shows such an amount, on a page or on paper, asks here. */
import { takenIn } from '../../www/app/calculation/bodyShopOptionsFormula.ts'
import type { ChoiceDoubt, ClaimDoubt, Doubt } from '../../www/app/calculation/doubts.ts'
import { holdsCalculated, holdsCalculatedClaim } from '../../www/app/results/repairAmountsFormula.ts'
import { higherBid, isClaimUntaxed, twinFields } from '../../www/app/results/resultsFormula.ts'
import { isInputTaxOpen } from '../../www/app/results/taxationFormula.ts'
import { earlierDamageIn } from '../../www/app/vehicle/damageAreas/earlierDamageFormula.ts'
import { standardCostsOf } from '../calculation/calculate.ts'
import { glassCostsOf, hasExcessForGlass, isGlassAlone } from '../calculation/glass.ts'
import { optimisedCostsOf } from '../calculation/optimisation.ts'
import { hasHigherBidCome } from './bids.ts'
import { isPaidAsFormerShop } from '../costRates/formerShop.ts'
import { garageOfFormerShop, garagesOfOtherInsurer, insurerOfSet } from '../costRates/repairerRates.ts'
import { hasTypedRatesOfFormerShop } from '../costRates/typedRates.ts'
import type { Language } from '../language.ts'
import type { Contract } from '../offlineService/contract.ts'
import { deductibleOf } from '../offlineService/deductible.ts'
import { existingContract, originalOf } from '../offlineService/toCase.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { goesByAlternatives, goesByGlass } from '../web/conversations.ts'
import {
  countingContract,
  excessesNamed,
  isByHand,
  numberIn,
  selectedContract,
  withExcessOfResults,
} from './amounts.ts'
import { isClaimOfLoss } from './claimOfLoss.ts'
import { outdatedComments } from './comments.ts'
import { outdatedDecision } from './decision.ts'
import { outdatedJudgements } from './judged.ts'
import { doubtsAboutCalculation, doubtsAboutParts } from './repairDoubts.ts'
import { workedOut, type ResultDoubt, type WorkedOut } from './workedOut.ts'

export { doubtsAboutCalculation } from './repairDoubts.ts'

/** Unless the results of the case name the same for the kind of cover that it has by now. */
export function hasExcessOfOtherCover(record: CaseRecord, contract: Contract): boolean {
  const { amount, percent, ofCover = contract.insurance.coverType } = deductibleOf(contract) ?? {}
  if (ofCover === contract.insurance.coverType) return false
  return amount === undefined
    ? numberIn(record.result.vehicle.deductible_percentage) !== percent
    : !excessesNamed(record, contract).includes(amount)
}

/** About what is paid of a repair that holds. */
function doubtsAboutClaim(record: CaseRecord, contract: Contract | undefined): Doubt<ClaimDoubt>[] {
  if (!contract) return []
  const found = {
    otherCover: hasExcessOfOtherCover(record, contract),
    glassExcess: hasExcessForGlass(withExcessOfResults(record, contract)),
    openInputTax: Boolean(contract.result?.gross) && isInputTaxOpen(record),
  }
  return (['otherCover', 'glassExcess', 'openInputTax'] as const).flatMap((kind) => (found[kind] ? { kind } : []))
}

/** The insurer can be chosen late. A body shop in the parties has its own rates. */
const hasRatesOfOtherInsurer = (calculation: Calculation, contract: Contract): boolean =>
  garagesOfOtherInsurer(contract).length > 0 ||
  (insurerOfSet(contract) !== undefined && takenIn(calculation).length === 0)

/** Also copied into those by hand. */
const hasCalculatedClaim = (record: CaseRecord): boolean =>
  !isByHand(record) || holdsCalculatedClaim(record.result.calculation)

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
  !hasExcessForGlass(withExcessOfResults(record, contract))

/** The case has another result than the one by which the repair is settled on the web. */
const doubtsAboutChoice = (store: Store, record: CaseRecord, contract: Contract): Doubt<ChoiceDoubt>[] => [
  ...(lacksAlternatives(store, record, contract) ? [{ kind: 'alternativeParts' as const }] : []),
  ...(lacksGlassRates(store, record, contract) ? [{ kind: 'glassRates' as const }] : []),
]

const notRepairedWell = new RegExp(
  [
    String.raw`\bun(repa|sach|fach|behoben|vollst)|\bteil(weis|rep|inst)|\bz\. ?t\.`,
    String.raw`\b(nicht|schlecht|mangelhaft|zum teil|tlw|provisorisch|notdürftig|noch)\b`,
    String.raw`\b(not|badly|poorly|partly|partially|in part|still)\b`,
  ].join('|'),
  'i',
)

/** What was repaired well before is as new for this repair, unless other damage is still there. */
const deductsRepairedDamage = (record: CaseRecord, { result }: Contract): boolean =>
  hasCalculatedClaim(record) &&
  result?.deductions?.some(({ kind }) => kind === 'preDamage') === true &&
  earlierDamageIn(record.vehicle_data).join() === 'REPAIRED' &&
  !notRepairedWell.test(String(record.vehicle_data.vehicle_damage_previous))

function isOfFormerShop(store: Store, record: CaseRecord, calculation: Calculation): boolean {
  const contract = existingContract(store, calculation)
  if (isPaidAsFormerShop(record, calculation, contract)) return true
  if (!contract) return false
  return Boolean(garageOfFormerShop(contract)) || hasTypedRatesOfFormerShop(store, record, calculation, contract)
}

/** Who copies a calculation to compare two body shops wants the rates of the other one there, beside those of the present one. */
const isToCompare = (store: Store, record: CaseRecord, calculation: Calculation): boolean =>
  record.calculations.calculations.some(
    (other) => originalOf(other) === originalOf(calculation) && !isOfFormerShop(store, record, other),
  )

export function doubtsIn(store: Store, record: CaseRecord, calculation: Calculation, language: Language): Doubt[] {
  const contract = existingContract(store, calculation)
  return [
    ...doubtsAboutCalculation(record, contract),
    ...(isOfFormerShop(store, record, calculation)
      ? [{ kind: 'formerShop' as const, ...(isToCompare(store, record, calculation) && { isToCompare: true }) }]
      : []),
    ...(contract && hasRatesOfOtherInsurer(calculation, contract) ? [{ kind: 'otherInsurer' as const }] : []),
    ...(contract ? doubtsAboutChoice(store, record, contract) : []),
    ...(contract && deductsRepairedDamage(record, contract) ? [{ kind: 'repairedDamage' as const }] : []),
    // Who has entered another claim still has that excess in the calculation.
    ...doubtsAboutClaim(record, contract).filter(({ kind }) => kind !== 'glassExcess' || hasCalculatedClaim(record)),
    ...doubtsAboutParts(contract, language),
  ]
}

const resultDoubts: ResultDoubt[] = ['oldValue', 'oldLoss', 'oldRepair', 'oldFigure']

/** Of what the case's results hold: values that the valuation has found, and other figures that were worked out. */
export function doubtsAboutResults(store: Store, record: CaseRecord): (Doubt<ResultDoubt> & { amounts: string[] })[] {
  const found = Object.values<WorkedOut>(workedOut).map(({ doubt = 'oldFigure', outdatedIn }) => ({
    doubt,
    amounts: outdatedIn?.(record, store) ?? [],
  }))
  found.push({
    doubt: 'oldFigure',
    amounts: [
      ...outdatedDecision(record),
      ...outdatedJudgements(record),
      ...outdatedComments(record),
      ...(hasHigherBidCome(record) ? [higherBid] : []),
    ],
  })
  return resultDoubts.flatMap((kind) => {
    const amounts = new Set(found.flatMap((figure) => (figure.doubt === kind ? figure.amounts : [])))
    return amounts.size > 0 ? { kind, amounts: [...amounts] } : []
  })
}

const valueOfLoss = /^(replacement_value|price_salvage)_(net|gross)$/

/** The claim for a lost vehicle, where its reader doesn't see that the value behind it is out of date. */
function claimOfOldValue(record: CaseRecord, told: string[], outdated: string[]): string[] {
  const isBehind = (name: string): boolean => valueOfLoss.test(name)
  if (!outdated.some(isBehind) || told.some(isBehind) || !isClaimOfLoss(record)) return []
  return told.filter((name) => name.startsWith('claims_amount') && !outdated.includes(name))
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
  const contract = countingContract(store, record)
  const { calculation } = record.result
  const calculated = holdsCalculated(calculation) ? selectedContract(store, record) : contract
  const claimed = holdsCalculatedClaim(calculation) ? selectedContract(store, record) : contract
  // Who is paid without tax asks nobody whether the owner deducts it.
  const isAnswered = isByHand(record) && isClaimUntaxed(calculation)
  const repair = [
    ...(told.some((amount) => twinFields.includes(amount)) ? doubtsAboutCalculation(record, calculated) : []),
    ...(told.some((amount) => amount.startsWith('claims_amount'))
      ? doubtsAboutClaim(record, claimed).filter(({ kind }) => kind !== 'openInputTax' || !isAnswered)
      : []),
  ]
  const found = told.length > 0 ? doubtsAboutResults(store, record) : []
  const claim = claimOfOldValue(
    record,
    told,
    found.flatMap(({ amounts }) => amounts),
  )
  const others = [...found, { kind: 'oldFigure' as const, amounts: claim }].flatMap((doubt) => {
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
