/** The repair of a position, which is calculated on a contract of its own. */
import { lacksAmounts } from '../calculation/invalidProcesses.ts'
import type { Doubt } from '../../www/app/calculation/doubts.ts'
import { lacksLoss } from '../../www/app/conditionReport/findingsFormula.ts'
import type { Amount } from '../../www/app/conditionReport/types.ts'
import { calculate } from '../calculation/calculate.ts'
import type { Costs } from '../calculation/costs.ts'
import { isTyre } from '../calculation/tyres.ts'
import { withAgreementsOf } from '../costRates/agreements.ts'
import { allowedCaseRates, type ContractRates } from '../costRates/caseLocks.ts'
import { setOf } from '../costRates/limits.ts'
import type { Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { ratesBehind } from '../contracts/ratesOfCalculation.ts'
import { changesSinceResult, withNewRates } from '../calculation/resultBasis.ts'
import { existingContract, selectedCalculation } from '../contracts/toCase.ts'
import { selectedContract } from '../results/amounts.ts'
import { isOther } from '../results/changedSince.ts'
import { doubtsAboutParts, doubtsAboutRepair, isPaintEstimated } from '../results/repairDoubts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { tyresCorrection } from '../valuation/valuate.ts'
import { fullRatesOf, ratesBeside, type OwnRates } from './paidOnce.ts'
import {
  aboveAverageOf,
  followLoss,
  isLossOutdated,
  isLossOwn,
  lacksPrice,
  reportsIn,
  type Position,
  type Report,
} from './report.ts'

const derivedAmounts = ['value_red_there_of_above_average', 'dealer_proc_price_considered'] as const

/**
 * A defect has the rates of the selected calculation, also those that the case doesn't know. What was agreed or chosen for the
 * calculation's own repair is nothing for the defects, nor the other way round.
 */
function ratesOfCalculation(store: Store, record: CaseRecord, contract: Contract): ContractRates {
  const own = fullRatesOf(contract)
  const selected = selectedCalculation(record)
  if (!selected) return { ...contract, costRateFactors: own }
  const calculation = ratesBehind(store, record, selected)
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

/** Who enters 0 for calculated damage has it repaired by nobody. */
const isRepaired = ({ repair_cost_total: cost, isCostCalculated }: Position): boolean =>
  isCostCalculated === true || Number(cost) > 0

/**
 * It is priced at the rates of the case's selected calculation. What a repair pays once, the report pays once; a cost that the user has
 * entered himself is for the work that he has marked, too.
 */
export function repairRatesOf(store: Store, record: CaseRecord, report: Report, contract: Contract) {
  const selected = selectedCalculation(record)
  const full = ratesOfCalculation(store, record, contract)
  const counted = report.positions.flatMap((own) => {
    const marked = existingContract(store, own)
    return marked && isRepaired(own) ? { ...marked, isCostTyped: !own.isCostCalculated } : []
  })
  const rates = selected
    ? withAgreementsOf(full.costRateFactors, allowedCaseRates(full, selected))
    : full.costRateFactors
  return { ...ratesBeside(counted, contract, rates), ...setOf(full) }
}

/** A position of a report, with all that its amounts go by. */
interface Defect {
  store: Store
  record: CaseRecord
  report: Report
  position: Position
}
type Find = (defect: Defect) => number | null

/** What the marked damage costs by now. */
const calculatedCost: Find = ({ store, record, report, position }) => {
  const contract = existingContract(store, position)
  if (!contract?.result?.lines.length) return null
  return calculate(withNewRates(contract, repairRatesOf(store, record, report, contract))).net
}

/** From what each amount can be taken over, and the note that it was. */
const sources = {
  repair_cost_total: { figure: 'calculation', note: 'isCostCalculated', find: calculatedCost },
  value_red_there_of_above_average: {
    figure: 'proposedLoss',
    note: 'isLossCalculated',
    find: ({ report, position }) => aboveAverageOf(position, report.settings.relative_vehicle_value),
  },
  dealer_proc_price_considered: {
    figure: 'reportedLoss',
    note: 'isLossConsidered',
    find: ({ position }) => position.value_red_there_of_above_average,
  },
} satisfies Record<Amount, { figure: string; note: keyof Position; find: Find }>

/** An amount of the user's own stays, with what it goes by. */
export function noteOwnAmount(defect: Defect, name: Amount): void {
  defect.position.entered = { ...defect.position.entered, [name]: sources[name].find(defect) }
}

/**
 * To be called whenever amounts are sent. A button sends just the amount that it takes over; the same as before says nothing new. Another repair
 * cost ends those that were entered for the one before.
 */
export function noteAmounts(defect: Defect, before: Position, sent: Amount[]): void {
  const { store, position } = defect
  if (position.repair_cost_total !== before.repair_cost_total)
    for (const name of derivedAmounts.filter((amount) => !sent.includes(amount))) position[name] = null
  for (const name of sent) {
    const amount = position[name]
    const result = name === 'repair_cost_total' ? existingContract(store, position)?.result : undefined
    const isTakenOver = amount !== null && amount === (result ? result.net : sources[name].find(defect))
    if (amount === before[name] && !isTakenOver) continue
    position[sources[name].note] = isTakenOver
    if (result) position.previousDamage = isTakenOver ? damagedBefore(result) : 0
    const { [name]: _, ...others } = position.entered ?? {}
    position.entered = others
    if (amount !== null && !isTakenOver) noteOwnAmount(defect, name)
  }
  followLoss(position)
}

function changedSinceEntry(defect: Defect): Doubt[] {
  const { entered = {}, ...amounts } = defect.position
  return (Object.keys(entered) as Amount[]).flatMap((amount) => {
    const [{ figure, find }, before] = [sources[amount], entered[amount] ?? null]
    // An amount of 0 goes by nothing.
    const now = amounts[amount] && before !== null ? find(defect) : null
    return now !== null && isOther(before!, now)
      ? { kind: 'changedSince', since: { amount, figure, before: before!, now } }
      : []
  })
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
  { repair_cost_total: cost }: Position,
  contract: Contract,
): Doubt[] {
  const rates = repairRatesOf(store, record, report, contract)
  const selected = selectedCalculation(record)
  const isSame = calculate(withNewRates(contract, rates)).net === cost
  const changes = isSame ? undefined : (changesSinceResult(contract, rates.costRateFactors) ?? [])
  return doubtsAboutRepair(record, contract, {
    changed: changes?.filter((source) => source !== 'rates' || !hasSameRates(contract, rates)),
    lacksAmounts: Boolean(contract.result && lacksAmounts({ ...contract, result: contract.result })),
    isPaintEstimated: Boolean(selected && isPaintEstimated(selected, contract)),
  })
}

export const doubtsAboutPartsIn = (store: Store, position: Position, language: Language): Doubt[] =>
  position.isCostCalculated ? doubtsAboutParts(existingContract(store, position), language) : []

/** The valuation deducts the wear of the old tyres, and the purchase price has the new ones in it. */
function deductsTyresTwice(store: Store, record: CaseRecord, position: Position): boolean {
  const lines = existingContract(store, position)?.result?.lines ?? []
  const hasNewTyres = lines.some(({ position: own, parts }) => isTyre(own) && parts > 0)
  const isTakenOver = position.isLossConsidered && position.dealer_proc_price_considered
  return Boolean(isTakenOver) && hasNewTyres && tyresCorrection(record) < 0
}

/** Damage was marked, and no cost has come of it: the connection ended, or the calculation waited for an answer. Who wants none enters 0. */
const lacksCost = (store: Store, position: Position): boolean =>
  position.repair_cost_total === null && Boolean(existingContract(store, position)?.positions.length)

/** What speaks against the amounts of a position. */
export function doubtsAboutPosition(store: Store, record: CaseRecord, report: Report, position: Position): Doubt[] {
  const contract = position.isCostCalculated ? existingContract(store, position) : undefined
  return [
    ...(contract ? doubtsAboutCost(store, record, report, position, contract) : []),
    ...(lacksCost(store, position) ? [{ kind: 'outdated' as const, changed: ['damage' as const] }] : []),
    ...changedSinceEntry({ store, record, report, position }),
    ...(isLossOutdated(report, position) ? [{ kind: 'oldLoss' as const }] : []),
    ...(lacksPrice(position) ? [{ kind: 'noPrice' as const }] : []),
    ...(lacksLoss(position) && isLossOwn(position) ? [{ kind: 'noLoss' as const }] : []),
    ...(deductsTyresTwice(store, record, position) ? [{ kind: 'wornTyres' as const }] : []),
  ]
}
