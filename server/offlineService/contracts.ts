/** The stored contracts. There is no copy of one: whoever changes it does so here, and its case follows. */
import { isDeepStrictEqual } from 'node:util'
import { withoutTaken } from '../../www/zod/mervalo/repDb/repDbFormula.ts'
import { calculate, isItalian, type Costs } from '../calculation/calculate.ts'
import { followPaintMethod } from '../calculation/paintLevels.ts'
import { followWorkLogic } from '../calculation/italy/automaticCorrections.ts'
import { followLumpSum } from '../calculation/paintLumpSum.ts'
import { followTypedPrices } from '../calculation/typedPrices.ts'
import { followTreads } from '../calculation/tyreWear.ts'
import { fullRatesOf, withoutEntries } from '../conditionReport/paidOnce.ts'
import { withChangesIn, withFactsOf } from '../costRates/agreements.ts'
import { allowedCaseRates } from '../costRates/caseLocks.ts'
import { furtherByMethod, isAtOtherGarage } from '../costRates/furtherRates.ts'
import { copyOfSet, setOf, withinLimits } from '../costRates/limits.ts'
import { withLastingChanges } from '../costRates/lastingRates.ts'
import { paintMethodOf, withRates } from '../costRates/rates.ts'
import { listRateSets, ratesOfSetBehind } from '../costRates/rateSets.ts'
import { ratesFor } from '../costRates/sampleSets.ts'
import { losesPaint } from '../costRates/sharedPaint.ts'
import { withOwnVat } from '../customerSettings.ts'
import { Refusal } from '../handler.ts'
import { withoutFormerRims } from '../sampleCar/fittedParts.ts'
import { passAmountsToCase } from '../results/takeCalculation.ts'
import { profiles, usualVatOf } from '../samples/profiles.ts'
import type { Collection, Store } from '../store.ts'
import type { Contract } from '../contracts/contract.ts'
import { contractsOfCase, startOfContract } from '../contracts/startOfContract.ts'
import { followAdjustments } from './followAdjustments.ts'
import { followOffers } from './followOffers.ts'
import { followOrders } from './followOrders.ts'
import { followRegistration } from './followRegistration.ts'
import { followRoof } from './followRoof.ts'
import { followRims } from './followTyres.ts'
import { followWear } from './followWear.ts'
import { sampleVehicle } from '../contracts/fromCase.ts'
import { followInputs } from '../contracts/resultBasis.ts'
import {
  calculationIn,
  caseOfContract,
  existingContract,
  passRatesToCase,
  selectedCalculation,
} from '../contracts/toCase.ts'

export type { Contract } from '../contracts/contract.ts'

const contractsOf = (store: Store): Collection<Contract> => store.collection<Contract>('contract')

export function newContract(id: string, known: Partial<Contract> = {}): Contract {
  const now = new Date().toISOString()
  return {
    id,
    name: `Calculation ${id}`,
    profile: 'standard',
    clientId: 'nordlicht',
    caseId: null,
    created: now,
    modified: now,
    ...sampleVehicle(),
    parties: {},
    insurance: {},
    attachments: [],
    orders: [],
    positions: [],
    italiaOverwrites: [],
    lastNumber: 0,
    orderComment: '',
    comments: {},
    costRateFactors: ratesFor(profiles[known.profile ?? 'standard']),
    result: null,
    isResultObsolete: false,
    ...known,
  }
}

export const createContract = (store: Store, id: string, known?: Partial<Contract>): Contract =>
  contractsOf(store).set(id, newContract(id, known))

/** Makes a contract with a number that no other has. */
export function addContract(
  store: Store,
  known: Partial<Contract> & Pick<Contract, 'clientId'>,
  start = startOfContract(store, known),
): Contract {
  const numbers = contractsOf(store)
    .all()
    .map(({ id }) => Number(id))
  const id = String(Math.max(799_999, ...numbers) + 1)
  return createContract(store, id, { ...start, ...known })
}

/** The contracts of a company, without those whose case or calculation was deleted. */
export const listContracts = (store: Store, clientId: string): Contract[] =>
  contractsOf(store)
    .all()
    .filter((contract) => contract.clientId === clientId)
    .filter((contract) => contract.caseId === null || calculationIn(caseOfContract(store, contract), contract))

/** For numbers that come from outside: another company's contract is not found by them. */
export const contractOfCompany = (store: Store, clientId: string, id: unknown): Contract | undefined => {
  const contract = contractsOf(store).get(String(id))
  return contract?.clientId === clientId ? contract : undefined
}

export function findContract(store: Store, id: unknown, clientId?: string): Contract {
  const contract = clientId === undefined ? contractsOf(store).get(String(id)) : contractOfCompany(store, clientId, id)
  if (!contract) throw new Refusal(409, { resultCode: 'ContractNotAvailable' })
  return contract
}

/**
 * Gives the contract as it is stored afterwards. Nothing is stored when `change` throws. Its case learns of other rates, unless they come
 * from there.
 */
export function changeContract(
  store: Store,
  id: unknown,
  change: (contract: Contract) => void,
  { hasRatesOfCase = false } = {},
): Contract {
  const before = findContract(store, id)
  const changed = structuredClone(before)
  change(changed)
  changed.equipment = withoutFormerRims(before.equipment, changed.equipment)
  followRoof(before, changed)
  const contract = followPaintMethod(before, changed)
  if (isItalian(contract)) followWorkLogic(before, contract)
  followRims(store, before, contract)
  followRegistration(before, contract)
  followWear(before, contract)
  followOrders(before, contract)
  followOffers(before, contract)
  // Only then: the price of an offer comes with the part.
  followTypedPrices(before, contract)
  followTreads(before, contract)
  followLumpSum(before, contract)
  followAdjustments(before, contract)
  contract.modified = new Date().toISOString()
  followInputs(before, contract)
  if (!hasRatesOfCase) {
    const painted = withMethodOf(contract, before)
    passRatesToCase(store, before, painted)
    passMethodToFurther(store, before, painted)
    passRatesToCase(store, painted, contract)
    passRatesToRepairs(store, before, contract)
    passRatesToFurther(store, before, contract)
  }
  return contractsOf(store).set(contract.id, contract)
}

/** With another paint method alone, which comes first: the rates that are entered together with it are for that. */
function withMethodOf(contract: Contract, before: Contract): Contract {
  const { selectedLacquerMethod } = contract.costRateFactors.CalculationFactor ?? {}
  const isChosen = paintMethodOf(before.costRateFactors) !== paintMethodOf(contract.costRateFactors)
  if (!isChosen || hasRatesFromElsewhere(before, contract)) return before
  return {
    ...contract,
    costRateFactors: withRates(before.costRateFactors, { CalculationFactor: { selectedLacquerMethod } }),
  }
}

/** Another set or garage is chosen for one calculation alone. */
const hasRatesFromElsewhere = (before: Contract, { rateSetId, repDbData }: Contract): boolean =>
  rateSetId !== before.rateSetId || Boolean(repDbData?.taken)

/** As the app does with calculations of which it has no contract yet (`followMethodOfFormer`). None loses anything by it. */
function passMethodToFurther(store: Store, before: Contract, painted: Contract): void {
  const record = painted === before ? undefined : caseOfContract(store, painted)
  const calculation = calculationIn(record, painted)
  if (!record || !calculation) return
  const { selectedLacquerMethod } = painted.costRateFactors.CalculationFactor!
  for (const own of furtherByMethod(record, calculation, paintMethodOf(before.costRateFactors))) {
    const further = existingContract(store, own)
    if (!further) continue
    // A paint wage may have been typed in the case and not be calculated yet.
    const rates = allowedCaseRates(further, own, ratesOfSetBehind(store, further))
    if (losesPaint(further, rates, painted.costRateFactors)) continue
    const takeMethod = (stored: Contract): void => {
      stored.costRateFactors = withRates(rates, { CalculationFactor: { selectedLacquerMethod } })
    }
    changeContract(store, further.id, takeMethod)
  }
}

/** Those that have begun with this one and were calculated since. */
function furtherOf(store: Store, contract: Contract): Contract[] {
  const record = caseOfContract(store, contract)
  const calculation = calculationIn(record, contract)
  if (!record || !calculation) return []
  return record.calculations.calculations
    .filter(({ begun_with }) => begun_with === calculation.id)
    .flatMap((further) => existingContract(store, further) ?? [])
}

/** From the repairer database. Those that have begun at the garage which was chosen before go with it; their rates follow as corrected ones. */
export function chooseGarage(store: Store, before: Contract, repDbData: NonNullable<Contract['repDbData']>): void {
  changeContract(store, before.id, (contract) => void (contract.repDbData = structuredClone(repDbData)))
  for (const further of before.repDbData?.taken ? furtherOf(store, before) : [])
    if (!isAtOtherGarage(before, further)) chooseGarage(store, further, repDbData)
}

/** Calculations that have begun with the rates of this one have them corrected, too. Those that the case knows it has passed on itself. */
function passRatesToFurther(store: Store, before: Contract, contract: Contract): void {
  const [old, rates] = [before.costRateFactors, contract.costRateFactors]
  if (isDeepStrictEqual(old, rates) || contract.rateSetId !== before.rateSetId) return
  for (const further of furtherOf(store, contract)) {
    if (isAtOtherGarage(contract, further)) continue
    const changed = withLastingChanges(old, rates, further.costRateFactors, usualVatOf(further))
    const costRateFactors = withinLimits(further, changed)
    if (isDeepStrictEqual(costRateFactors, further.costRateFactors)) continue
    const takeRates = (own: Contract): void => void (own.costRateFactors = costRateFactors)
    // The case has learned of them. It may have another entry, which nobody has calculated yet.
    passRatesToFurther(store, further, changeContract(store, further.id, takeRates, { hasRatesOfCase: true }))
  }
}

/**
 * The defects of a condition report have the rates of the selected calculation, of which the case doesn't know all. Without a calculation
 * they have them from each other.
 */
function passRatesToRepairs(store: Store, before: Contract, defect: Contract): void {
  const record = defect.paidElsewhere && caseOfContract(store, defect)
  if (!record || isDeepStrictEqual(before.costRateFactors, defect.costRateFactors)) return
  defect.paidElsewhere = withoutEntries(before.costRateFactors, defect)
  const calculation = existingContract(store, selectedCalculation(record))
  const others = contractsOfCase(store, record).filter(({ id, paidElsewhere }) => paidElsewhere && id !== defect.id)
  const set = setOf(defect)
  const hasOtherSet = !isDeepStrictEqual(set, setOf(before))
  const takeRates = (contract: Contract): void => {
    contract.costRateFactors = withChangesIn(before.costRateFactors, defect.costRateFactors, fullRatesOf(contract))
    if (contract.paidElsewhere) contract.paidElsewhere = {}
    if (hasOtherSet) Object.assign(contract, set)
  }
  for (const { id } of calculation ? [calculation] : others)
    changeContract(store, id, takeRates, { hasRatesOfCase: true })
}

/** Calculates a contract and keeps the result, in the contract and in the amounts of its case. */
export function recalculateContract(store: Store, id: unknown): Contract & { result: Costs } {
  const { resultBasis: _older, ...stored } = findContract(store, id)
  const contract = { ...stored, result: calculate(stored), isResultObsolete: false }
  contractsOf(store).set(contract.id, contract)
  passAmountsToCase(store, contract)
  return contract
}

/** Copies one of the company's sets into the contract. */
export const chooseRateSet = (store: Store, id: unknown, setId: unknown): Contract =>
  changeContract(store, id, (contract) => {
    const set = listRateSets(store, contract.clientId).find((own) => own.id === String(setId))
    if (!set) throw new Refusal(404, { error: 'There is no such set of cost rates.' })
    const copy = copyOfSet(store, set, profiles[contract.profile])
    const former = ratesOfSetBehind(store, contract)
    const costRateFactors = withFactsOf(fullRatesOf(contract), copy.costRateFactors, former)
    Object.assign(contract, copy, { costRateFactors: withinLimits(copy, costRateFactors) })
    if (contract.repDbData) contract.repDbData = withoutTaken(contract.repDbData)
    const GarageRulesFactor = { baseGarageRule: set.name, selectedGarageRule: Number(set.id) }
    const rates = withRates(contract.costRateFactors, { GarageRulesFactor })
    contract.costRateFactors = withOwnVat(store, contract.clientId, profiles[contract.profile].country, rates)
  })
