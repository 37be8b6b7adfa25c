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
import { copyOfSet, setOf, withinLimits } from '../costRates/limits.ts'
import { withRates } from '../costRates/rates.ts'
import { listRateSets, ratesOfSetBehind } from '../costRates/rateSets.ts'
import { ratesFor } from '../costRates/sampleSets.ts'
import { withOwnVat } from '../customerSettings.ts'
import { Refusal } from '../handler.ts'
import { withoutFormerRims } from '../sampleCar/fittedParts.ts'
import { passAmountsToCase } from '../results/takeCalculation.ts'
import { profiles } from '../samples/profiles.ts'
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
import { endFollowing } from '../contracts/ratesOfCalculation.ts'
import { followInputs } from '../calculation/resultBasis.ts'
import {
  calculationIn,
  caseOfContract,
  changeCalculation,
  existingContract,
  passRatesToCase,
  selectedCalculation,
} from '../contracts/toCase.ts'

export type { Contract } from '../contracts/contract.ts'

const contractsOf = (store: Store): Collection<Contract> => store.collection<Contract>('contract')

/**
 * `known` is spread last, so what it holds wins over every default, even a member that is
 * explicitly undefined. An `id` in it would replace the one given here and no longer agree with
 * the key that `createContract` stores under, which is why `copyContract` takes it out first. The
 * default rates go by the profile in `known`, so that the two match.
 */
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
  // Ids are stored as strings and must all read as numbers here: a single NaN would make the
  // maximum NaN too.
  const numbers = contractsOf(store)
    .all()
    .map(({ id }) => Number(id))
  // The floor makes 800000 the first number. With 800000 and 800004 stored, the next is 800005:
  // gaps are not filled.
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
  // A missing contract and one of another company both give undefined, so the caller can't tell
  // them apart.
  return contract?.clientId === clientId ? contract : undefined
}

/**
 * Without `clientId` it finds the contract of any company, so a number from outside needs the
 * company with it.
 */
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
  // The change works on a deep copy, so that `before` keeps the old values with which the steps
  // below compare.
  const before = findContract(store, id)
  const changed = structuredClone(before)
  change(changed)
  changed.equipment = withoutFormerRims(before.equipment, changed.equipment)
  followRoof(before, changed)
  // This step gives back the contract to go on with. From here on use `contract`, no longer
  // `changed`.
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
  // Works out the results of the contract, so positions, prices and rates must be settled by now.
  // If the key 'a 10' was left out and 'a 12' is offered instead, the text before the last space
  // is the same, and the discount counts again.
  followAdjustments(before, contract)
  contract.modified = new Date().toISOString()
  followInputs(before, contract)
  // Compared by content, because the deep copy holds other objects even when no rate has changed.
  if (!hasRatesOfCase && !isDeepStrictEqual(before.costRateFactors, contract.costRateFactors)) {
    leaveFormer(store, contract)
    passRatesToCase(store, before, contract)
    passRatesToRepairs(store, before, contract)
  }
  // Stored last: `passRatesToRepairs` still alters `paidElsewhere` in this object, and that would
  // be lost if it were stored earlier.
  return contractsOf(store).set(contract.id, contract)
}

/** Its calculation, if it has one, no longer goes with the one before. */
function leaveFormer(store: Store, contract: Contract): void {
  // Without `begun_with` there is nothing to end, and the case isn't written.
  if (calculationIn(caseOfContract(store, contract), contract)?.begun_with)
    changeCalculation(store, contract, (calculation, record) => endFollowing(store, record, calculation))
}

/**
 * The defects of a condition report have the rates of the selected calculation, of which the case doesn't know all. Without a calculation
 * they have them from each other.
 */
function passRatesToRepairs(store: Store, before: Contract, defect: Contract): void {
  // `paidElsewhere` marks the contract as a defect. Without it, or without a case, there is nobody
  // to pass rates to.
  const record = defect.paidElsewhere && caseOfContract(store, defect)
  if (!record || isDeepStrictEqual(before.costRateFactors, defect.costRateFactors)) return
  defect.paidElsewhere = withoutEntries(before.costRateFactors, defect)
  const calculation = existingContract(store, selectedCalculation(record))
  const others = contractsOfCase(store, record).filter(({ id, paidElsewhere }) => paidElsewhere && id !== defect.id)
  const set = setOf(defect)
  const hasOtherSet = !isDeepStrictEqual(set, setOf(before))
  // Starts from the receiver's own full rates and the defect's rates before and after, instead of
  // copying the defect's over them.
  const takeRates = (contract: Contract): void => {
    contract.costRateFactors = withChangesIn(before.costRateFactors, defect.costRateFactors, fullRatesOf(contract))
    // Emptied, not removed: an empty object is still truthy, so the receiver goes on counting as a
    // defect in the filter above. It has to come after `fullRatesOf`, which is given the contract
    // with its entries.
    if (contract.paidElsewhere) contract.paidElsewhere = {}
    // When only single rates changed, the receiver keeps the set it has.
    if (hasOtherSet) Object.assign(contract, set)
  }
  // A selected calculation is the only receiver; otherwise the other defects are. `hasRatesOfCase`
  // keeps the nested call from passing the rates on again, or the defects would set each other
  // off.
  for (const { id } of calculation ? [calculation] : others)
    changeContract(store, id, takeRates, { hasRatesOfCase: true })
}

/** Calculates a contract and keeps the result, in the contract and in the amounts of its case. */
export function recalculateContract(store: Store, id: unknown): Contract & { result: Costs } {
  // The basis of the former result is left out, so that it is not stored beside the new one. This
  // doesn't go through `changeContract`: `modified` stays as it was, and no position or price is
  // adjusted.
  const { resultBasis: _older, ...stored } = findContract(store, id)
  // Calculated before anything is stored, so that a failure leaves contract and case as they were.
  const contract = { ...stored, result: calculate(stored), isResultObsolete: false }
  contractsOf(store).set(contract.id, contract)
  leaveFormer(store, contract)
  passAmountsToCase(store, contract)
  return contract
}

/** Copies one of the company's sets into the contract. */
export const chooseRateSet = (store: Store, id: unknown, setId: unknown): Contract =>
  changeContract(store, id, (contract) => {
    // Looks only among the sets listed for the contract's company. The refusal is thrown inside
    // the change, so the contract stays as stored.
    const set = listRateSets(store, contract.clientId).find((own) => own.id === String(setId))
    if (!set) throw new Refusal(404, { error: 'There is no such set of cost rates.' })
    const copy = copyOfSet(store, set, profiles[contract.profile])
    // Has to be read before `Object.assign` puts the new set into the contract, as it looks for
    // the set that the contract has until then.
    const former = ratesOfSetBehind(store, contract)
    const costRateFactors = withFactsOf(fullRatesOf(contract), copy.costRateFactors, former)
    // The last argument wins over the plain rates in `copy`, so the contract gets the merged
    // rates, held within the limits of the new set.
    Object.assign(contract, copy, { costRateFactors: withinLimits(copy, costRateFactors) })
    if (contract.repDbData) contract.repDbData = withoutTaken(contract.repDbData)
    const GarageRulesFactor = { baseGarageRule: set.name, selectedGarageRule: Number(set.id) }
    const rates = withRates(contract.costRateFactors, { GarageRulesFactor })
    // The company's own VAT comes last, on top of the rates that already name the chosen set.
    contract.costRateFactors = withOwnVat(store, contract.clientId, profiles[contract.profile].country, rates)
  })
