/** The three facts by which a contract's vehicle is valued. */
import { containersOf, evaluatedResultOf } from '../../../calculation/evaluation.ts'
import type { Language } from '../../../handler.ts'
import { recalculateContract, type Contract } from '../../../offlineService/contracts.ts'
import { changeOpenContract, writableContractOf, type WebCall } from '../../call.ts'
import { refusal } from '../../refusals.ts'
import { textIn } from '../../../language.ts'

const halfADay = 12 * 60 * 60 * 1000

/** Noon is the same day for a browser east or west of here. */
const momentOf = (day: string): number => Date.parse(day) + halfADay

/** A page sends its own midnight, which lies before or after that of UTC. */
function dayOf(midnight: number): string | undefined {
  const day = new Date(midnight + halfADay).toJSON() as string | null
  return day?.match(/^\d{4}-\d\d-\d\d/)?.[0]
}

export function evalDataOf(contract: Contract, language: Language) {
  const { firstRegistration, mileage } = contract.vehicleDetails
  return {
    evalRegDate: firstRegistration ? momentOf(firstRegistration) : null,
    evalMileage: mileage ?? null,
    evalContainer: contract.evalContainer ?? null,
    evalContainers: containersOf(contract).map((container): [string, string] => [
      container.key,
      textIn(language, container),
    ]),
  }
}

/** The pages have their own names for the three parameters. */
export function storeEvalData(call: WebCall, names: Record<'date' | 'mileage' | 'container', string>): Contract {
  const { parameters, language, store } = call
  const numberIn = (name: string): number => Number(parameters.get(name) || Number.NaN)
  const container = containersOf(writableContractOf(call)).find(({ key }) => key === parameters.get(names.container))
  const [firstRegistration, mileage] = [dayOf(numberIn(names.date)), numberIn(names.mileage)]
  if (!firstRegistration || !Number.isSafeInteger(mileage)) throw refusal('unreadable', language)
  if (!container) throw refusal('unknownItem', language)
  const contract = changeOpenContract(call, (changed) => {
    Object.assign(changed.vehicleDetails, { firstRegistration, mileage: Math.max(0, mileage) })
    changed.evalContainer = container.key
  })
  // Deductions go by the vehicle's age.
  if (contract.result) recalculateContract(store, contract.id)
  return contract
}

export function updateEvalData(call: WebCall): object {
  const { language, store } = call
  const contract = storeEvalData(call, { date: 'firstPermission', mileage: 'mileage', container: 'container' })
  return {
    vehicleDependentData: evalDataOf(contract, language),
    calculationResultData: evaluatedResultOf(store, contract, language),
  }
}
