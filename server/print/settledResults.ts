/** What the results of a case say of a settlement, beside the calculation that is settled. */
import type { Content } from 'pdfmake'
import { isLost, memberOf, partOf, type ResultBlock } from '../../www/app/results/resultsFormula.ts'
import { completedBlock, sidesIn, wholeBlock } from '../../www/app/results/taxationFormula.ts'
import { blanketNames, blanketOf } from '../calculation/blanket.ts'
import { calculate, claimOf, excessOf } from '../calculation/calculate.ts'
import type { Costs, Totals } from '../calculation/costs.ts'
import { figuresSinceEntry } from '../calculation/depreciationData.ts'
import { isGlassAlone, isSettledAsGlass } from '../calculation/glass.ts'
import { cents, isSameOrRounded, sum } from '../calculation/money.ts'
import { formatted } from '../calculation/reportTables.ts'
import { resultsOf } from '../calculation/resultTypes.ts'
import { typedCostBeside } from '../conditionReport/repair.ts'
import { claimNotice, noticesOf, repairNotice } from '../documents/outdatedNotice.ts'
import { resultRows } from '../documents/results.ts'
import type { Text } from '../language.ts'
import type { Contract } from '../offlineService/contract.ts'
import { deductibleOf } from '../offlineService/deductible.ts'
import { caseOfContract, deductsTaxIn } from '../offlineService/toCase.ts'
import {
  amountOn,
  depreciationTaken,
  excessesNamed,
  excessOffClaim,
  excessMembers,
  isByHand,
  isClaimEntered,
  isClaimRounded,
  isClaimTold,
  isClaimWholeLoss,
  isTotalLoss,
  lossIn,
  numberIn,
  otherExcessOfResults,
  paidSideOfLoss,
  resultsIn,
  selectedContract,
  withDepreciationOfClaim,
  withExcessOfResults,
} from '../results/amounts.ts'
import { agreedAmountsOf } from '../results/claimByHand.ts'
import { outdatedByHand } from '../results/outdatedByHand.ts'
import type { SumRow } from '../pdf/blocks.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { profileOf } from '../samples/profiles.ts'
import { asTyped } from '../sayings.ts'
import type { Store } from '../store.ts'
import { priceCurrencyOf } from '../web/contractOpening/fields.ts'
import type { PrintJob } from './printProduct.ts'

const sidesOf = (value: string): string[] => [`${value}_net`, `${value}_gross`]

/** Of some claims nobody says the kind of cover. Then an excess tells that no third party pays, also one of several in the results. */
export function isOfThirdParty({ store, contract }: PrintJob): boolean {
  const { coverType } = contract.insurance
  if (coverType) return coverType === '0'
  const record = caseOfContract(store, contract)
  return !deductibleOf(contract) && !(record && excessesNamed(record, contract).some(Boolean))
}

/** Whether somebody has taken out of the case what the web had worked out, and still has. */
const isDiminutionDropped = (record: CaseRecord | undefined, worked: number | undefined): boolean =>
  worked !== undefined &&
  numberIn(record?.result.calculation.reduced_market_value) === undefined &&
  worked === numberIn(record?.looked_up?.depreciation_dropped)

/**
 * Only a third party's insurer owes it. What an assessor has written into the case holds, unless he has taken it over from the calculation,
 * where it may have been corrected since, or be older than the repair cost. One that he has taken out again is not owed.
 */
export function diminutionIn(job: PrintJob): [amount?: number, changedSince?: string, notices?: Content[]] {
  if (!isOfThirdParty(job)) return []
  const { store, language } = job
  const record = caseOfContract(store, job.contract)
  const contract = withDepreciationOfClaim(store, record, job.contract)
  const written = numberIn(record?.result.calculation.reduced_market_value)
  const taken = record && depreciationTaken(record, contract.depreciation?.result)
  if (written !== undefined && taken === undefined)
    return [written, undefined, toldResults(job, ['reduced_market_value']).notices]
  const worked = contract.depreciation?.result ?? taken
  if (isDiminutionDropped(record, worked)) return []
  const { depreciation } = contract
  // It may have been worked out for other parts than those by which the repair is settled.
  const settled = depreciation && { ...depreciation, hasAlternatives: job.result?.type === 'spo' }
  const changedSince = figuresSinceEntry(store, { ...contract, depreciation: settled }, language, written)
  return [worked === taken ? written : worked, changedSince]
}

export type Settled = Costs & {
  /** By which the claim is less, beside the excess. A calculation names them one by one. */
  deducted?: number
  /** Its gross amounts are without tax. */
  isUntaxed?: boolean
  notices?: Content[]
}

interface Told {
  rows: SumRow[]
  /** What speaks against them. */
  notices: Content[]
}

/** As the case's report tells them. */
export function toldResults(
  { store, contract, language }: PrintJob,
  members: string[],
  record = caseOfContract(store, contract),
): Told {
  if (!record) return { rows: [], notices: [] }
  const { rows, notices } = resultRows({ world: { store }, record, language }, members)
  return { rows: rows.map(([name, amount]) => ({ name, amount })), notices }
}

/** The excess that only they name, and that may be that of another cover. */
export const excessIn = (job: PrintJob): SumRow[] => toldResults(job, excessMembers).rows

/** With the excess that only the results name. */
export function withDueExcess(job: PrintJob): PrintJob {
  const record = caseOfContract(job.store, job.contract)
  const contract = record ? withExcessOfResults(record, job.contract) : job.contract
  if (contract === job.contract) return job
  const results = resultsOf(contract)
  const result = results.find(({ type }) => type === job.result?.type)
  return { ...job, contract, results, result, costs: results[0]?.costs ?? job.costs }
}

/** By it either the repair is settled or the loss of the vehicle. One that is lost is only repaired up to what was approved. */
export function noticesOfDecision(job: PrintJob): Content[] {
  const vehicle = caseOfContract(job.store, job.contract)?.result.vehicle
  const needsApproval = vehicle && isLost({ ...vehicle, repair_approval: undefined })
  return toldResults(job, ['total_loss', ...(needsApproval ? ['repair_approval'] : [])]).notices
}

const valueBlocks = ['replacement_value', 'price_salvage'] as const

/** Mostly only one of both was entered. */
function withSide(record: CaseRecord, side: 'net' | 'gross', blocks: readonly ResultBlock[]): CaseRecord {
  const completed = structuredClone(record)
  for (const block of blocks)
    if (sidesIn(record.result, block)[side] === undefined)
      Object.assign(completed.result[partOf(block)], completedBlock(record, block, side))
  return completed
}

const costsBeside = ['costs_conversion', 'costs_temporary_repair', 'costs_disposal'] as const

export interface CostsBeside {
  rows: SumRow[]
  net: number
  gross: number
}

/** What no calculation or valuation has in it. A third party owes it, too. */
export function costsBesideIn(job: PrintJob): CostsBeside {
  const record = caseOfContract(job.store, job.contract)
  if (!record) return { rows: [], net: 0, gross: 0 }
  const side = deductsTaxIn(job.store, job.contract) ? 'net' : 'gross'
  const named = costsBeside.filter((block) => amountOn(record, block, side))
  const members = named.map((block) => memberOf(block, side))
  const totalOn = (of: 'net' | 'gross'): number => sum(named.map((block) => amountOn(record, block, of) ?? 0))
  return { ...toldResults(job, members, withSide(record, side, named)), net: totalOn('net'), gross: totalOn('gross') }
}

/** A claim that was entered is told on its own, unless it is just the loss or what the excess leaves. `openClaim` is one that this still comes off. */
export function totalLossIn(job: PrintJob, isAgreed: boolean) {
  const stored = caseOfContract(job.store, job.contract)
  const values = sidesOf('replacement_value')
  if (!stored || !isTotalLoss(stored)) return undefined
  const isOfOwnerWithoutTax = !isAgreed && deductsTaxIn(job.store, job.contract)
  const lost = lossIn(stored, isOfOwnerWithoutTax ? 'net' : 'gross')
  const leftOf = (whole: number): number => cents(whole - excessOf(deductibleOf(job.contract), whole))
  const left = lost === undefined ? undefined : leftOf(lost)
  const claimed = sidesIn(stored.result, 'claims_amount')
  // Whoever deducts no tax is paid it also where the claim was entered without.
  const isPaidWithTax =
    !isOfOwnerWithoutTax && claimed.gross !== undefined && isClaimTold(stored, 'claims_amount_gross')
  const claimSide = isPaidWithTax ? 'gross' : paidSideOfLoss(stored)
  const entered = claimed[claimSide]
  const isWhole = isClaimWholeLoss(stored)
  // Who deducts the tax is paid the loss without it, also where somebody has entered the one with tax as the claim.
  const told = lossIn(stored, claimSide)
  const isLossWithTax =
    isOfOwnerWithoutTax &&
    claimSide === 'gross' &&
    stored.by_hand?.claimedLoss !== undefined &&
    stored.by_hand.paidOutLoss === undefined &&
    [told, told && leftOf(told)].includes(entered)
  const isLeft = entered === left || (isWhole && entered === lost) || isLossWithTax
  const hasClaim = !isAgreed && isClaimEntered(stored) && entered !== undefined && !isLeft
  const off = hasClaim && isWhole ? excessOf(deductibleOf(job.contract), entered) : 0
  const claim = hasClaim ? [memberOf('claims_amount', claimSide)] : []
  const taxation = toldResults(job, values).rows.length > 0 ? ['replacement_value_tax_type'] : []
  const members = [...values, ...taxation, ...sidesOf('price_salvage'), ...claim]
  const isUntaxed = isOfOwnerWithoutTax && !hasClaim
  const record = isUntaxed ? withSide(stored, 'net', valueBlocks) : stored
  const loss = isAgreed || hasClaim ? undefined : lost
  const paid = hasClaim ? cents(entered - off) : left
  const openClaim = off > 0 ? entered : undefined
  return { hasClaim, openClaim, loss, paid, isUntaxed, ...toldResults(job, members, record) }
}

/** One that was only rounded to the smallest coin is no other. */
const isSameInCoins = (told: number | null | undefined, printed: number): boolean =>
  isSameOrRounded(told, printed, 0.05)

/** Says which amount the case has in place of the one that is printed. */
function noticeOfOther({ costs, language }: PrintJob, text: Text, told?: number, printed?: number): Content[] {
  if (told === undefined || printed === undefined || isSameInCoins(told, printed)) return []
  const amount = asTyped(`${formatted(told, language, costs.currency)} ${costs.currency}`)
  return noticesOf([{ text, lists: [[amount]] }], language)
}

const droppedDiminution = {
  en: 'The results of the case name no diminution in value any more.',
  de: 'In den Ergebnissen des Falls steht keine Wertminderung mehr.',
}

/** Who enters less than half of the repair cost, and leaves other amounts empty, has agreed on the painting alone, say. */
function flatPriceIn({ contract, costs }: PrintJob): number | undefined {
  const flat = blanketOf(contract, costs)
  const isForAll = blanketNames.every((name) => typeof flat[name] === 'number' || !flat[`${name}Calc`])
  return isForAll || Number(flat.totalNet) >= costs.net / 2 ? flat.totalGross || undefined : undefined
}

/** Who has agreed on a flat price with a customer must not invoice the calculation unseen. */
export const otherFlatPriceIn = (job: PrintJob): Content[] =>
  noticeOfOther(
    job,
    {
      en: 'The flat amounts come to another total: {0} with tax.',
      de: 'Die Pauschalkalkulation kommt auf eine andere Summe: {0} mit MwSt.',
    },
    flatPriceIn(job),
    job.costs.gross,
  )

/** An assessor often rounds what the web has worked out. Once it is worked out anew there, that counts. */
export function otherDiminutionIn(job: PrintJob): Content[] {
  const text = {
    en: 'The case goes by another diminution in value: {0}.',
    de: 'Für den Fall gilt eine andere Wertminderung: {0}.',
  }
  const record = caseOfContract(job.store, job.contract)
  const written = numberIn(record?.result.calculation.reduced_market_value)
  const worked = job.contract.depreciation?.result
  if (isDiminutionDropped(record, worked)) return noticesOf([{ text: droppedDiminution }], job.language)
  const taken = record && depreciationTaken(record, worked)
  return taken === undefined || taken === worked ? noticeOfOther(job, text, written, worked) : []
}

const otherCost = {
  gross: {
    en: 'The case goes by another repair cost: {0} with tax.',
    de: 'Für den Fall gelten andere Reparaturkosten: {0} mit MwSt.',
  },
  net: {
    en: 'The case goes by another repair cost: {0} without tax.',
    de: 'Für den Fall gelten andere Reparaturkosten: {0} ohne MwSt.',
  },
}

/** On the web, all calculations of a case look alike. Who has nothing repaired often takes the tax out of the repair cost. */
function otherCostIn(job: PrintJob, record: CaseRecord): Content[] {
  const { costs_repair_gross, costs_repair_tax } = resultsIn(record, 'calculation')
  if (costs_repair_tax === 0 && job.costs.tax !== 0)
    return noticeOfOther(job, otherCost.net, numberIn(costs_repair_gross), job.costs.net)
  return noticeOfOther(job, otherCost.gross, numberIn(costs_repair_gross), job.costs.gross)
}

function otherCostOfDefectIn(job: PrintJob): Content[] {
  const text = {
    en: 'The condition report goes by another repair cost: {0} without tax.',
    de: 'Im Zustandsbericht gelten andere Reparaturkosten: {0} ohne MwSt.',
  }
  return noticeOfOther(job, text, typedCostBeside(job.store, job.contract), job.costs.net)
}

/** Who has agreed on less than the calculation comes to must not send or invoice it unseen. A further calculation stands for itself. */
export function otherAgreedCostIn(job: PrintJob): Content[] {
  const record = caseOfContract(job.store, job.contract)
  const isAgreed = record && isByHand(record) && selectedContract(job.store, record)?.id === job.contract.id
  return isAgreed ? otherCostIn(job, record) : otherCostOfDefectIn(job)
}

export function otherExcessIn(job: PrintJob): Content[] {
  const text = {
    en: 'The results of the case name another excess: {0}.',
    de: 'In den Ergebnissen des Falls steht eine andere Selbstbeteiligung: {0}.',
  }
  const record = caseOfContract(job.store, job.contract)
  return noticeOfOther(job, text, record && otherExcessOfResults(record, job.contract), job.costs.deductible)
}

export const claimNoticeIn = ({ store, contract, language }: PrintJob): Content[] =>
  claimNotice(caseOfContract(store, contract), contract, language)

/** Beside what a calculation leaves of the same repair cost, such as a claim that an insurer has cut. */
function otherClaimOfCase(job: PrintJob): Content[] {
  const text = {
    en: 'The case goes by another claim amount: {0}.',
    de: 'Für den Fall gilt ein anderer Schadenbetrag: {0}.',
  }
  const { store, contract, costs, result } = job
  const record = caseOfContract(store, contract)
  const isNamed = result?.type !== 'glass' && (costs.deductible > 0 || Boolean(costs.deductions?.length))
  if (!record || !isNamed || !isByHand(record) || selectedContract(store, record)?.id !== contract.id) return []
  const { costs_repair_gross, claims_amount_gross } = record.result.calculation
  const isOfSameCost =
    isSameInCoins(numberIn(costs_repair_gross), costs.gross) && isClaimTold(record, 'claims_amount_gross')
  return isOfSameCost ? noticeOfOther(job, text, numberIn(claims_amount_gross), costs.claim.gross) : []
}

export const repairNoticeIn = ({ store, contract, costs, language }: PrintJob): Content[] =>
  repairNotice(caseOfContract(store, contract), contract, costs, language)

/** Whether the excess is that of the rates for glass, which hold for another pane in place of the maker's, too. */
export const hasExcessOfGlass = ({ contract, result }: PrintJob): boolean =>
  result?.type === 'glass' || (result?.type === 'spo' && isSettledAsGlass(contract))

/** What speaks against repair cost and claim wherever a calculation is printed. The glass result has an excess of its own. */
export const noticesOfCalculation = (job: PrintJob): Content[] => [
  ...repairNoticeIn(job),
  ...otherAgreedCostIn(job),
  ...otherClaimOfCase(job),
  ...(job.costs.deductible > 0 && !hasExcessOfGlass(job) ? otherExcessIn(job) : []),
  ...(hasExcessOfGlass(job) ? [] : claimNoticeIn(job)),
]

/**
 * What the case goes by in place of its calculation, such as a repair cost that an insurer has cut. Of a claim that is paid without tax, the
 * repair cost is told without it, too, or the amounts would not add up.
 */
function enteredByHand(job: PrintJob): Partial<Settled> {
  const { store, contract, costs } = job
  const record = caseOfContract(store, contract)
  if (!record) return {}
  if (selectedContract(store, record)?.id !== contract.id) return { notices: otherCostIn(job, record) }
  if (!isByHand(record)) return {}
  const [repair, entered] = [wholeBlock(record, 'costs_repair'), wholeBlock(record, 'claims_amount')]
  if (!repair) return {}
  if (repair.gross === costs.gross && (entered ?? costs.claim).gross === costs.claim.gross) return {}
  const [off, excess = 0] = [record.by_hand?.off, excessOffClaim(store, record)]
  // Of a claim that was emptied, only the excess is known to be off.
  const deductible = entered ? excess : excessOf(deductibleOf(contract), repair.gross)
  const claim = entered ?? claimOf(repair, deductible)
  const isUntaxed = claim.gross > 0 && claim.tax === 0 && (repair.tax !== 0 || costs.tax !== 0)
  const gross = isUntaxed ? repair.net : repair.gross
  const deducted = off && cents(gross - deductible - claim.gross)
  // What was agreed on with the insurer is told in place of the claim.
  const isAgreed = agreedAmountsOf(contract).length > 0
  const { notices } = toldResults(job, ['costs_repair_gross', ...(isAgreed ? [] : ['claims_amount_gross'])])
  return { ...repair, gross, claim, deductions: [], deductible, deducted, isUntaxed, notices }
}

/** Of a result that was chosen in place of the standard one, which alone the case can have other amounts for. */
export const chosenCosts = (job: PrintJob, costs: Costs): Settled => ({
  ...costs,
  notices: otherAgreedCostIn({ ...job, costs }),
})

/** `job` has the excess that is due, `asked` only that of the contract. Who has agreed on a claim has agreed on what is paid. */
export function settledCosts(asked: PrintJob, job: PrintJob): Settled {
  const entered = enteredByHand(asked)
  const costs = { ...job.costs, ...entered }
  const record = caseOfContract(job.store, job.contract)
  const isOff = Boolean(entered.deductible)
  const isRounded = record !== undefined && isClaimRounded(record)
  if (!entered.claim || isOff || job === asked || !record || (isClaimEntered(record) && !isRounded)) return costs
  const deductible = excessOf(deductibleOf(job.contract), entered.claim.gross)
  return { ...costs, ...(isRounded && entered.claim), deductible, claim: claimOf(entered.claim, deductible) }
}

/** Beside the fields of agreed amounts stands the currency of the part prices, where the country leaves a choice. */
export const agreedCurrencyOf = (contract: Contract): string | undefined =>
  priceCurrencyOf(contract, profileOf(contract).country.iso) || undefined

/** Euros that were agreed on say nothing of a like number of francs. */
export const isAgreedInCurrencyOf = ({ contract, costs }: Pick<PrintJob, 'contract' | 'costs'>): boolean =>
  (agreedCurrencyOf(contract) ?? costs.currency) === costs.currency

/** The flat rate that is paid in place of the repair cost. Beside a commitment to pay it is only named. */
export function flatRateIn(job: PrintJob): { net?: number; gross: number } | undefined {
  const { commitmentToPay, flatRateGross, flatRateNet: net, isInsuredEvent } = job.contract.insurance
  const gross = flatRateGross ?? net
  const isPaid = isInsuredEvent !== false && commitmentToPay === undefined && isAgreedInCurrencyOf(job)
  return isPaid && gross !== undefined ? { net, gross } : undefined
}

/** An insurer may have agreed on another one for glass. */
export const excessOfChosen = (job: PrintJob) =>
  job.result && hasExcessOfGlass(job) && isGlassAlone(job.contract)
    ? { amount: job.result.costs.deductible }
    : deductibleOf(job.contract)

/** Where nobody has named it without tax, it is paid as it is, also to whoever deducts that. */
const claimOfFlatRate = (job: PrintJob, { gross, net = gross }: { net?: number; gross: number }): Totals =>
  claimOf({ net, tax: cents(gross - net), gross }, excessOf(excessOfChosen(job), gross))

/** What is paid of the whole repair cost, where somebody has agreed on another claim than the calculation leaves. `due` has the excess that is due. */
export function otherClaimIn(job: PrintJob, due: PrintJob): Totals | undefined {
  const flatRate = flatRateIn(due)
  if (flatRate) return claimOfFlatRate(due, flatRate)
  const record = caseOfContract(job.store, job.contract)
  if (!record || isTotalLoss(record) || (job.result && job.result.type !== 'common')) return undefined
  if (outdatedByHand(record, job.store).includes('claims_amount_gross')) return undefined
  const { claim, gross, isUntaxed } = settledCosts(job, due)
  // Who takes the money without tax is paid that, too, once he has the repair done, unless he deducts it.
  if (isUntaxed && !deductsTaxIn(job.store, job.contract)) return undefined
  const side = isUntaxed ? 'net' : 'gross'
  // A rounded claim is told in place of its repair cost.
  const repair = isClaimRounded(record) ? numberIn(record.result.calculation[`costs_repair_${side}`]) : gross
  const isOther = isSameInCoins(repair, due.costs[side]) && !isSameInCoins(claim[side], due.costs.claim[side])
  return isOther ? claim : undefined
}

/** With the costs of the standard result, as the contract is now. */
function jobOf(store: Store, contract: Contract): PrintJob {
  const results = resultsOf(contract)
  return { store, contract, costs: results[0]?.costs ?? calculate(contract), results, language: 'en' }
}

/** What is paid where owner and insurer have agreed on nothing else. */
export function paidIn(
  store: Store,
  contract: Contract,
  isWithoutTax = deductsTaxIn(store, contract),
): number | undefined {
  const asked = jobOf(store, contract)
  const job = withDueExcess(asked)
  const totalLoss = totalLossIn(job, false)
  if (totalLoss) return totalLoss.paid
  const { claim, isUntaxed } = settledCosts(asked, job)
  return isWithoutTax && !isUntaxed ? claim.net : claim.gross
}
