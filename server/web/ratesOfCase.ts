import { isDeepStrictEqual } from 'node:util'
import { allowedCaseRates } from '../costRates/caseLocks.ts'
import { changeContract, recalculateContract } from '../offlineService/contracts.ts'
import { calculationIn, caseOfContract } from '../offlineService/toCase.ts'
import { findOwnContract, readOnlyReason, type WebCall } from './call.ts'

/** Rates that were typed in the app and not calculated there yet would be missing on the web, and in what it prints and sends. */
export function takeRatesOfCase(call: WebCall): void {
  const { store } = call
  const contract = findOwnContract(call)
  const calculation = contract && calculationIn(caseOfContract(store, contract), contract)
  if (!calculation || readOnlyReason(call, contract)) return
  const costRateFactors = allowedCaseRates(contract, calculation)
  if (isDeepStrictEqual(costRateFactors, contract.costRateFactors)) return
  const { isResultObsolete } = changeContract(
    store,
    contract.id,
    (stored) => void Object.assign(stored, { costRateFactors }),
  )
  if (isResultObsolete) recalculateContract(store, contract.id)
}
