/** The repair of a position, which is calculated on a contract of its own. */
import type { Doubt } from '../../www/app/calculation/doubts.ts'
import { lacksLoss } from '../../www/app/conditionReport/findingsFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { calculate } from '../calculation/calculate.ts'
import type { Costs } from '../calculation/costs.ts'
import { cents, isSameOrRounded } from '../calculation/money.ts'
import { isTyre } from '../calculation/tyres.ts'
import { withAgreementsOf } from '../costRates/agreements.ts'
import { allowedCaseRates, type ContractRates } from '../costRates/caseLocks.ts'
import { setOf } from '../costRates/limits.ts'
import type { Language } from '../language.ts'
import type { Contract } from '../offlineService/contract.ts'
import { startOfContract } from '../offlineService/contracts.ts'
import { changesSinceResult, withNewRates } from '../offlineService/resultBasis.ts'
import { existingContract, lacksAmounts, selectedCalculation } from '../offlineService/toCase.ts'
import { isByHand, numberIn, resultsIn, selectedContract } from '../results/amounts.ts'
import {
  doubtsAboutCalculation,
  doubtsAboutParts,
  doubtsAboutRepair,
  isPaintEstimated,
} from '../results/repairDoubts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { standardRate } from '../valuation/entries.ts'
import { tyresCorrection } from '../valuation/valuate.ts'
import { fullRatesOf, ratesBeside, type OwnRates } from './paidOnce.ts'
import {
  isLossConsidered,
  isLossFixed,
  isLossOutdated,
  isMeant,
  lacksPrice,
  reportsIn,
  type Position,
  type Report,
} from './report.ts'
import { areNewTyresOutdated, isForNewTyres, newTyresIn } from './tyreCost.ts'

/** With what the first calculation of a case will begin. */
function startOfFirst(store: Store, record: CaseRecord): ReturnType<typeof startOfContract> | undefined {
  const first = selectedCalculation(record)
  if (!first || first.begun_with || first.begun_in) return undefined
  const rateSetId = first.rate_set as string | undefined
  return startOfContract(store, { clientId: record.client_id, caseId: record.id, rateSetId })
}

/**
 * A defect has the rates of the selected calculation, also those that the case doesn't know. What was agreed or chosen for the
 * calculation's own repair is nothing for the defects, nor the other way round.
 */
function ratesOfCalculation(store: Store, record: CaseRecord, contract: Contract): ContractRates {
  const own = fullRatesOf(contract)
  const calculation = selectedContract(store, record) ?? startOfFirst(store, record)
  if (!calculation) return { ...contract, costRateFactors: own }
  return { ...contract, ...setOf(calculation), costRateFactors: withAgreementsOf(own, calculation.costRateFactors) }
}

/** The next one has the rates of the last, but for what was agreed for that alone. */
export function ratesOfNextDefect(store: Store, record: CaseRecord, { positions }: Report): ContractRates | undefined {
  const contracts = positions.flatMap((position) => existingContract(store, position) ?? [])
  const last = contracts.toSorted((a, b) => a.modified.localeCompare(b.modified)).at(-1)
  const before = last ?? selectedContract(store, record)
  if (!before) return undefined
  return { profile: before.profile, ...setOf(before), costRateFactors: withAgreementsOf({}, fullRatesOf(before)) }
}

const damagedBefore = ({ deductions = [] }: Costs): number =>
  deductions.find(({ kind }) => kind === 'preDamage')?.net ?? 0

/**
 * Who enters 0 for calculated damage has it repaired by nobody. Nor does anybody round a cost to less than half, unless he takes off what was
 * damaged before: a flat amount like that is for another, cheaper repair than the marked one.
 */
function isRepairedAs({ result }: Contract, { repair_cost_total: cost, isCostCalculated }: Position): boolean {
  const least = result ? (result.net - damagedBefore(result)) / 2 : 0
  return cost !== null && (Boolean(isCostCalculated) || (cost > 0 && cost >= least))
}

/**
 * It is priced at the rates of the case's selected calculation. What a repair pays once, the report pays once; a cost that the user has
 * rounded is still for the work that he has marked.
 */
export function repairRatesOf(store: Store, record: CaseRecord, report: Report, contract: Contract) {
  const selected = selectedCalculation(record)
  const full = ratesOfCalculation(store, record, contract)
  const counted = report.positions.flatMap((own) => {
    const marked = existingContract(store, own)
    return marked && isRepairedAs(marked, own) ? { ...marked, isCostTyped: !own.isCostCalculated } : []
  })
  const rates = selected
    ? withAgreementsOf(full.costRateFactors, allowedCaseRates(full, selected))
    : full.costRateFactors
  return { ...ratesBeside(counted, contract, rates), ...setOf(full) }
}

/**
 * Tells a cost that was taken over from the calculation from one that the user has typed. To be called whenever it is sent. The same as
 * `before` stays what it was, also when the calculation comes to another amount by now.
 */
export function followRepair(store: Store, position: Position, before: Position): void {
  const { repair_cost_total: cost } = position
  const contract = cost === null ? undefined : existingContract(store, position)
  const costs = contract?.result
  if (cost === before.repair_cost_total && cost !== costs?.net) return
  position.isCostCalculated = costs?.net === cost
  const isOnlyRounded =
    costs && !position.isCostCalculated && isRepairedAs(contract!, position) && isRoundedFrom(cost!, costs)
  position.costBeforeRounding = isOnlyRounded ? costs.net : undefined
  position.previousDamage = costs ? previousDamageIn(cost!, costs) : 0
  if (position.previousDamage !== (before.previousDamage ?? 0)) position.isLossOlder = true
}

const isRoundedFrom = (cost: number, costs: Costs): boolean =>
  [costs.net, cents(costs.net - damagedBefore(costs))].some((amount) => isSameOrRounded(cost, amount))

/** A cost that the user has rounded has it in it, too; one from which he has taken it off has not. */
function previousDamageIn(cost: number, costs: Costs): number {
  const damaged = damagedBefore(costs)
  return Math.min(damaged, Math.max(0, cents(cost - costs.net + damaged)))
}

/** The repair cost that the user has entered in place of the calculated one. */
export const typedCostOf = ({ repair_cost_total: cost, isCostCalculated }: Position): number | undefined =>
  isCostCalculated ? undefined : (cost ?? undefined)

/** For papers about the calculation of a defect. */
export function typedCostBeside(store: Store, { id, caseId }: Contract): number | undefined {
  const positions = reportsIn(store).get(String(caseId))?.positions
  const position = positions?.find(({ zav_contract_number }) => String(zav_contract_number) === id)
  return position && typedCostOf(position)
}

/** To be called whenever the repair was calculated, or its cost was sent: the documents of the calculation may say something else by now. */
export function followDocuments(store: Store, position: Position): void {
  const result = existingContract(store, position)?.result
  if (!result) return
  const { net, claim } = result
  const { printedTotal = net, printedClaim = claim.net, printedCost } = position
  const outdated = printedTotal !== net || printedClaim !== claim.net || printedCost !== typedCostOf(position)
  position.documents = position.documents.map((document) => ({ ...document, outdated }))
}

/** It only has to pay something else, since another defect was changed. */
function hasSameRates(contract: Contract, now: OwnRates): boolean {
  const alone = (rates: OwnRates): number =>
    calculate(withNewRates(contract, { costRateFactors: fullRatesOf(rates) })).net
  return !contract.resultBasis && alone(contract) === alone(now)
}

function doubtsAboutCost(
  store: Store,
  record: CaseRecord,
  report: Report,
  { repair_cost_total: cost, isCostCalculated, costBeforeRounding }: Position,
  contract: Contract,
): Doubt[] {
  const rates = repairRatesOf(store, record, report, contract)
  const now = calculate(withNewRates(contract, rates))
  const selected = selectedCalculation(record)
  const isSame = isCostCalculated ? now.net === cost : now.net === costBeforeRounding || isRoundedFrom(cost!, now)
  const changes = isSame ? undefined : (changesSinceResult(contract, rates.costRateFactors) ?? [])
  return doubtsAboutRepair(record, contract, {
    changed: changes?.filter((source) => source !== 'rates' || !hasSameRates(contract, rates)),
    // Who has rounded a cost has looked at what it is for.
    lacksAmounts: Boolean(
      isCostCalculated && contract.result && lacksAmounts({ ...contract, result: contract.result }),
    ),
    isPaintEstimated: Boolean(isCostCalculated && selected && isPaintEstimated(selected, contract)),
  })
}

export const doubtsAboutPartsIn = (store: Store, position: Position, language: Language): Doubt[] =>
  position.isCostCalculated ? doubtsAboutParts(existingContract(store, position), language) : []

/** As it is, or rounded. */
const isCaseCost = (record: CaseRecord, { repair_cost_total: cost }: Position): boolean =>
  isMeant(cost, numberIn(resultsIn(record, 'calculation').costs_repair_net) ?? null)

/** Many flat amounts are multiples of ten, and near the cost of another defect by chance. So only whole euros pass for rounded. */
const isWholeEuros = (cost: number, from?: number): boolean => isSameOrRounded(cost, from, 1)

/** The user has it from the calculation of that defect, or from what he has entered there in its place. */
function isCopyOf(cost: number, { repair_cost_total, isCostCalculated, costBeforeRounding }: Position): boolean {
  const calculated = isCostCalculated ? repair_cost_total : costBeforeRounding
  return typeof calculated === 'number' && (cost === repair_cost_total || isWholeEuros(cost, calculated))
}

/** To be called whenever another repair cost is sent: where may the user have it from? */
export function noteSourceOfCost(store: Store, record: CaseRecord, { positions }: Report, position: Position): void {
  const { repair_cost_total: cost, isCostCalculated } = position
  const isTyped = Boolean(cost) && !isCostCalculated
  position.isCostOfCase = isTyped && isCaseCost(record, position)
  position.newTyres = isTyped ? newTyresIn(record, position) : 0
  const isOwnWork = !isTyped || position.costBeforeRounding !== undefined
  const other = isOwnWork ? undefined : positions.find((own) => own !== position && isCopyOf(cost!, own))
  position.copiedWork = other && existingContract(store, other)
}

/** The same work costs something else by now. What was found at the other defect since is nothing for this one. */
function isCopyOutdated(store: Store, record: CaseRecord, report: Report, position: Position): boolean {
  const { repair_cost_total: cost, copiedWork: work } = position
  if (!work) return false
  const rates = repairRatesOf(store, record, report, work)
  const now = calculate(withNewRates(work, rates))
  const then = work.result?.net
  // A cost that was rounded at the other defect holds here as long as it does there.
  const isSame = isWholeEuros(cost!, then) ? isWholeEuros(cost!, now.net) : isRoundedFrom(cost!, now)
  return now.net !== then && !isSame
}

function isCaseCostOutdated(store: Store, record: CaseRecord, position: Position): boolean {
  if (!position.isCostOfCase) return false
  const doubts = isByHand(record) ? [] : doubtsAboutCalculation(record, selectedContract(store, record))
  return !isCaseCost(record, position) || doubts.some(({ kind }) => kind === 'outdated')
}

/** One says enough where both the case and another defect had that cost. */
function doubtsAboutSource(store: Store, record: CaseRecord, report: Report, position: Position): Doubt[] {
  if (isCaseCostOutdated(store, record, position) || areNewTyresOutdated(record, position))
    return [{ kind: 'oldRepair' }]
  return isCopyOutdated(store, record, report, position) ? [{ kind: 'oldCopy' }] : []
}

/** What new tyres cost beyond what the valuation deducts for the worn ones. People take that off with tax or without. */
function isBeyondWornTyres(record: CaseRecord, position: Position): boolean {
  const { repair_cost_total: cost, value_red_there_of_above_average: loss, dealer_proc_price_considered } = position
  const deducted = taxedFrom('gross', -tyresCorrection(record), standardRate(record))
  return [cost, loss]
    .flatMap((amount) => (amount === null ? [] : [amount - deducted.gross, amount - deducted.net]))
    .some((beyond) => isMeant(dealer_proc_price_considered, cents(beyond)))
}

/** To be called whenever the user has entered what counts in the purchase price. */
export function noteWornTyres(record: CaseRecord, position: Position): void {
  position.isBeyondWornTyres = tyresCorrection(record) < 0 && isBeyondWornTyres(record, position)
}

/**
 * The user has taken them over into the purchase price, while the valuation deducts the worn ones. Another amount is one that he has thought about,
 * with the tread of then.
 */
function hasTyresOfOtherWear(record: CaseRecord, position: Position, contract: Contract | undefined): boolean {
  const isOld = position.isBeyondWornTyres && !isBeyondWornTyres(record, position)
  const isTakenOver = position.isCostConsidered || isLossConsidered(position)
  const hasNewTyres = contract
    ? contract.result?.lines.some(({ position: own, parts }) => isTyre(own) && parts > 0)
    : isForNewTyres(record, position)
  const isWrong = isOld || (isTakenOver && tyresCorrection(record) < 0)
  return Boolean(position.dealer_proc_price_considered && isWrong && hasNewTyres)
}

/** Damage was marked, and no cost has come of it: the connection ended, or the calculation waited for an answer. Who wants none enters 0. */
const lacksCost = (store: Store, position: Position): boolean =>
  position.repair_cost_total === null && Boolean(existingContract(store, position)?.positions.length)

/** What speaks against the amounts of a position. A repair cost that the user has typed is his, unless he has only rounded it. */
export function doubtsAboutPosition(store: Store, record: CaseRecord, report: Report, position: Position): Doubt[] {
  const isOfCalculation = position.isCostCalculated || position.costBeforeRounding !== undefined
  const contract = isOfCalculation ? existingContract(store, position) : undefined
  return [
    ...(contract ? doubtsAboutCost(store, record, report, position, contract) : []),
    ...(lacksCost(store, position) ? [{ kind: 'outdated' as const, changed: ['damage' as const] }] : []),
    ...doubtsAboutSource(store, record, report, position),
    ...(isLossOutdated(report, position) ? [{ kind: 'oldLoss' as const }] : []),
    ...(lacksPrice(position) ? [{ kind: 'noPrice' as const }] : []),
    ...(lacksLoss(position) && isLossFixed(position) ? [{ kind: 'noLoss' as const }] : []),
    ...(hasTyresOfOtherWear(record, position, contract) ? [{ kind: 'wornTyres' as const }] : []),
  ]
}
