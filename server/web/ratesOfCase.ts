import { followPaintMethod } from '../calculation/paintLevels.ts'
import { changesBetween } from '../contracts/changesBetween.ts'
import { changeContract, recalculateContract, type Contract } from '../offlineService/contracts.ts'
import { ratesOf } from '../contracts/ratesOfCalculation.ts'
import { calculationIn, caseOfContract } from '../contracts/toCase.ts'
import { findOwnContract, readOnlyReason, type WebCall } from './call.ts'

/** What the app has entered since, unless nobody may change the contract now. */
function ratesOfCase(call: WebCall, contract: Contract): Partial<Contract> {
  const record = caseOfContract(call.store, contract)
  const calculation = calculationIn(record, contract)
  if (!record || !calculation || readOnlyReason(call, contract)) return {}
  return changesBetween(contract, ratesOf(call.store, record, calculation))
}

/** The contract as it is once somebody has opened it. */
export const asOpened = (call: WebCall, contract: Contract): Contract =>
  followPaintMethod(contract, { ...contract, ...ratesOfCase(call, contract) })

/** Rates that were typed in the app and not calculated there yet would be missing on the web, and in what it prints and sends. */
export function takeRatesOfCase(call: WebCall): void {
  const { store } = call
  const contract = findOwnContract(call)
  if (!contract) return
  const rates = ratesOfCase(call, contract)
  if (Object.keys(rates).length === 0) return
  const take = (stored: Contract): void => void Object.assign(stored, rates)
  const { isResultObsolete } = changeContract(store, contract.id, take, { hasRatesOfCase: true })
  if (isResultObsolete) recalculateContract(store, contract.id)
}
