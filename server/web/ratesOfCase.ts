import { isDeepStrictEqual } from 'node:util'
import { followPaintMethod } from '../calculation/paintLevels.ts'
import { allowedCaseRates } from '../costRates/caseLocks.ts'
import type { CostRates } from '../costRates/rates.ts'
import { ratesOfSetBehind } from '../costRates/rateSets.ts'
import { changeContract, recalculateContract, type Contract } from '../offlineService/contracts.ts'
import { calculationIn, caseOfContract } from '../contracts/toCase.ts'
import { findOwnContract, readOnlyReason, type WebCall } from './call.ts'

/** Those that were typed in the app, unless nobody may change the contract now. */
function ratesOfCase(call: WebCall, contract: Contract): CostRates {
  const calculation = calculationIn(caseOfContract(call.store, contract), contract)
  return calculation && !readOnlyReason(call, contract)
    ? allowedCaseRates(contract, calculation, ratesOfSetBehind(call.store, contract))
    : contract.costRateFactors
}

/** The contract as it is once somebody has opened it. */
export const asOpened = (call: WebCall, contract: Contract): Contract =>
  followPaintMethod(contract, { ...contract, costRateFactors: ratesOfCase(call, contract) })

/** Rates that were typed in the app and not calculated there yet would be missing on the web, and in what it prints and sends. */
export function takeRatesOfCase(call: WebCall): void {
  const { store } = call
  const contract = findOwnContract(call)
  if (!contract) return
  const costRateFactors = ratesOfCase(call, contract)
  if (isDeepStrictEqual(costRateFactors, contract.costRateFactors)) return
  const { isResultObsolete } = changeContract(
    store,
    contract.id,
    (stored) => void Object.assign(stored, { costRateFactors }),
  )
  if (isResultObsolete) recalculateContract(store, contract.id)
}
