import { isDeepStrictEqual } from 'node:util'
import dayjs from 'dayjs'
import {
  isDepreciationMethod,
  savedNames,
  type ConstantsAnswer,
  type DepreciationMethod,
  type SavedDepreciation,
} from '../../../www/zod/global/depreciationFormula.ts'
import { calculate } from '../../calculation/calculate.ts'
import { repairCostSince } from '../../calculation/depreciation.ts'
import { containersOf, replacementValueOf } from '../../calculation/evaluation.ts'
import { cents, sum } from '../../calculation/money.ts'
import { writerFor } from '../../calculation/result/writer.ts'
import type { Contract } from '../../offlineService/contract.ts'
import { caseOfContract } from '../../offlineService/toCase.ts'
import { depreciationConstants } from '../../samples/depreciationConstants.ts'
import { pricedVehicle } from '../../valuation/entries.ts'
import { changeOpenContract, contractOf, type Action, type Component, type WebCall } from '../call.ts'
import { refusal } from '../refusals.ts'

function priceWhenNew({ store }: WebCall, contract: Contract): number | null {
  const chosen = containersOf(contract).find(({ key }) => key === contract.evalContainer)
  const record = caseOfContract(store, contract)
  return chosen?.price ?? (record && pricedVehicle(record)?.newPrice) ?? null
}

function getDepreciationConstants(call: WebCall): ConstantsAnswer {
  const contract = contractOf(call)
  const costs = calculate(contract)
  const { firstRegistration } = contract.vehicleDetails
  const value = replacementValueOf(call.store, contract, writerFor(contract, call.language))
  return {
    jsonFaktors: JSON.stringify(depreciationConstants),
    depreciationValues: JSON.stringify(contract.depreciation ?? null),
    ageInMonths: firstRegistration ? Math.max(0, dayjs().diff(firstRegistration, 'month')) : null,
    totalGross: costs.gross,
    labourCost: sum([costs.labor, costs.paintLabor]),
    materialCost: sum([costs.parts, costs.paintMaterial]),
    // The stand-in knows one value of a vehicle, and no prices at which it was sold.
    salePrice: null,
    evaluationResultGross: value?.gross ?? null,
    dealerSalesPriceNet: value?.net ?? null,
    originalPrice: priceWhenNew(call, contract),
    currencyMsg: costs.currency,
    changedSince: repairCostSince(contract, call.language),
    isOfCase: contract.caseId !== null,
  }
}

const repairCostNames = { MFM: 'rkFaktor', HW: 'hw_rkFaktor', RS: 'rs_rkFaktor' } as const

/**
 * The repair cost from which a result was worked out. It is the earlier one when the same result is saved again, or another that was worked
 * out with it.
 */
function repairCostOf(
  contract: Contract,
  saved: SavedDepreciation & { selectedAlgorithm: DepreciationMethod },
): number | undefined {
  if (saved.selectedAlgorithm === 'BVSK') return undefined
  const { repairCost, ...before } = contract.depreciation ?? {}
  const used = saved[repairCostNames[saved.selectedAlgorithm]]
  const isOld = repairCost !== undefined && (used === repairCost || isDeepStrictEqual(before, saved))
  return isOld ? repairCost : calculate(contract).gross
}

/** The methods are the page's, which sends a result only with the values that it comes from. */
function saveDepreciationCalculation(call: WebCall) {
  const numberIn = (name: string): number | null => {
    const number = Number(call.parameters.get(name)?.trim() || Number.NaN)
    return Number.isFinite(number) ? number : null
  }
  const [selectedAlgorithm, result] = [call.parameters.get('selectedAlgorithm'), numberIn('result')]
  if (!isDepreciationMethod(selectedAlgorithm) || result === null) throw refusal('unreadable', call.language)
  const inputs = Object.fromEntries(Object.entries(savedNames).map(([field, name]) => [name, numberIn(field)]))
  const saved = { ...inputs, selectedAlgorithm, result: cents(result) }
  const depreciation = { ...saved, repairCost: repairCostOf(contractOf(call), saved) }
  changeOpenContract(call, (contract) => (contract.depreciation = depreciation))
  return { ...depreciation, changedSince: repairCostSince(contractOf(call), call.language) }
}

const modes = new Map<string | null, Action>(Object.entries({ getDepreciationConstants, saveDepreciationCalculation }))

export const depreciationActions: Component = {
  depreciationAjaxCalls(call) {
    const action = modes.get(call.parameters.get('mode'))
    if (!action) throw refusal('unknownItem', call.language)
    return action(call)
  },
}
