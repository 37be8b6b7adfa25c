/*
 * Serves the depreciation calculation of the open contract in two modes: one hands a page the
 * figures to calculate with, the other takes the result and stores it on the contract. Both use
 * the conversation: reading notes the repair that was offered, and saving compares the sent repair
 * cost with it, so that the figures kept beside a result are those it came from. Saving then has
 * the contract's case worked out again, unless that case holds an amount that must stay.
 */
import { isDeepStrictEqual } from 'node:util'
import {
  isDepreciationMethod,
  savedNames,
  type ConstantsAnswer,
  type DepreciationMethod,
  type SavedDepreciation,
} from '../../../www/zod/global/depreciationFormula.ts'
import { calculate, type Costs } from '../../calculation/calculate.ts'
import { repairFiguresOf } from '../../calculation/depreciation.ts'
import {
  figuresSince,
  monthsOf,
  priceEntries,
  priceWhenNewOf,
  repairCostNames,
  valueEntries,
  vehicleValueOf,
} from '../../results/depreciationData.ts'
import { cents } from '../../calculation/money.ts'
import type { Contract } from '../../contracts/contract.ts'
import { caseOfContract } from '../../contracts/toCase.ts'
import { agreedCostIn, selectedContract } from '../../results/amounts.ts'
import { forgetEntry, isEntered } from '../../results/entries.ts'
import { isWorkedOut } from '../../results/follow.ts'
import { repairOf } from '../../results/repairByHand.ts'
import { workOut } from '../../results/workedOut.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { depreciationConstants } from '../../samples/depreciationConstants.ts'
import type { Store } from '../../store.ts'
import { conversationsIn } from '../conversations.ts'
import { changeOpenContract, contractOf, type Action, type Component, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'
import { shownResultOf } from '../resultPage/shownResult.ts'

/** The repair that the user has chosen to pass on. Its glass alone is none. */
function shownRepair(call: WebCall): { costs: Costs; hasAlternatives: boolean } {
  // Only a result of type 'spo' brings its own costs; for another, or none, the contract itself is
  // calculated. The flag travels with the costs, because both are stored together later.
  const shown = shownResultOf(call)
  const hasAlternatives = shown?.type === 'spo'
  return { costs: hasAlternatives ? shown.costs : calculate(contractOf(call)), hasAlternatives }
}

function getDepreciationConstants(call: WebCall): ConstantsAnswer {
  const contract = contractOf(call)
  const { costs, hasAlternatives } = shownRepair(call)
  const { repairCost, labourCost, materialCost } = repairFiguresOf(costs)
  // If the contract changes between opening and saving, its calculation gives another repair cost.
  // This note still matches what the page sends, so figuresOf can tell which repair was meant.
  const begun = { repairCost, hasAlternatives }
  conversationsIn(call.store).update(call.conversation.cid, (stored) => void (stored.depreciatedRepair = begun))
  const value = vehicleValueOf(call.store, contract)
  const record = caseOfContract(call.store, contract)
  return {
    jsonFaktors: JSON.stringify(depreciationConstants),
    depreciationValues: JSON.stringify(contract.depreciation ?? null),
    ageInMonths: monthsOf(contract),
    totalGross: repairCost,
    labourCost,
    materialCost,
    // The stand-in knows one value of a vehicle, and no prices at which it was sold.
    salePrice: null,
    evaluationResultGross: value?.gross ?? null,
    dealerSalesPriceNet: value?.net ?? null,
    originalPrice: priceWhenNewOf(call.store, contract) ?? null,
    currencyMsg: costs.currency,
    changedSince: figuresSince(call.store, contract, call.language),
    isOfCase: record !== undefined && hasOtherAmount(call.store, record, contract),
  }
}

/** Whether the case has an amount that stays: somebody has entered another one, or it is that of another calculation. */
function hasOtherAmount(store: Store, record: CaseRecord, { id }: Contract): boolean {
  // Without such an amount in the case there is nothing to keep, and a new depreciation may fill
  // it.
  if (!repairOf(record, 'reduced_market_value')) return false
  if (isEntered(record, 'reduced_market_value') && !isWorkedOut(store, record, 'reduced_market_value')) return true
  const selected = selectedContract(store, record)
  // A selected contract without a depreciation doesn't hold the amount, and neither does having no
  // selected contract: both give false.
  return selected?.id !== id && selected?.depreciation !== undefined
}

type Saved = SavedDepreciation & { selectedAlgorithm: DepreciationMethod }
/**
 * These eight names are the ones that figuresOf takes out of the stored depreciation. One that is
 * added here but not there would stay in `before`, and saving the same again would no longer be
 * recognised.
 */
type Figures = Pick<
  NonNullable<Contract['depreciation']>,
  | 'repairCost'
  | 'classedFor'
  | 'hasAlternatives'
  | 'labourCost'
  | 'materialCost'
  | 'vehicleValue'
  | 'priceWhenNew'
  | 'age'
>

/**
 * The figures of the contract from which a result was worked out. They are the earlier ones when the same result is saved again, or another
 * that was worked out with them.
 */
function figuresOf(call: WebCall, contract: Contract, saved: Saved): Figures {
  // What remains in `before` is just what the last save sent, so it can be compared with `saved`
  // as a whole. The cost in `classedFor` is taken out only for that.
  const {
    repairCost,
    classedFor: _cost,
    hasAlternatives,
    labourCost,
    materialCost,
    vehicleValue,
    priceWhenNew,
    age,
    ...before
  } = contract.depreciation ?? {}
  const isSame = isDeepStrictEqual(before, saved)
  const { selectedAlgorithm: method } = saved
  const { name, side, share } = valueEntries[method]
  const priceName = priceEntries[method]
  // The method tells which input holds the vehicle's value, whether gross or net, and what share
  // of it. With a share of 0.1 and an earlier value of 10,000, a sent 1,000 counts as worked out
  // with the earlier one.
  const isOldValue = vehicleValue && (isSame || saved[name] === cents(vehicleValue[side] * share))
  // A repair cost of 0 is a figure too, hence the test for undefined.
  const isOldCost = repairCost !== undefined && (isSame || saved[repairCostNames[method]] === repairCost)
  const shown = shownRepair(call)
  const now = repairFiguresOf(shown.costs)
  const { depreciatedRepair: begun } = call.conversation
  const isBegun = begun && saved[repairCostNames[method]] === begun.repairCost
  const record = caseOfContract(call.store, contract)
  const agreed = record && agreedCostIn(call.store, record, contract)
  const isAgreed = agreed !== undefined && saved[repairCostNames[method]] === agreed
  const repairNow = isBegun
    ? begun
    : { repairCost: isAgreed ? agreed : now.repairCost, hasAlternatives: shown.hasAlternatives }
  // The sent cost is matched in this order: the one stored before, the one noted at opening, the
  // agreed one, and failing these the present calculation. With 3,000 stored, 3,200 at opening and
  // 3,500 now, a sent 3,200 keeps the figures from the opening.
  const repair = isOldCost ? { repairCost, hasAlternatives } : repairNow
  // Labour, material, price when new and age are kept only if the sent value equals the present or
  // the earlier figure. With an age of 38 now and 36 before, a sent 36 keeps 36, while a sent 40
  // keeps none.
  return {
    ...repair,
    // Who saves the same again has looked at the damage.
    classedFor: method === 'BVSK' ? now.repairCost : undefined,
    labourCost: [now.labourCost, labourCost].find((own) => own === saved.hw_lkFaktor),
    materialCost: [now.materialCost, materialCost].find((own) => own === saved.hw_mkFaktor),
    vehicleValue: isOldValue ? vehicleValue : vehicleValueOf(call.store, contract),
    priceWhenNew:
      priceName && [priceWhenNewOf(call.store, contract), priceWhenNew].find((own) => own === saved[priceName]),
    age: [monthsOf(contract), age].find((own) => own === saved.akFaktor) ?? undefined,
  }
}

/** Whoever saves one wants it to count, also where it was taken out of the case before. */
function takeDepreciation(call: WebCall, depreciation: Contract['depreciation']): void {
  const { store } = call
  const record = caseOfContract(store, contractOf(call))
  // This is asked before the contract changes, since the answer depends on what the store holds,
  // and the new depreciation must not influence it.
  const isOther = record && hasOtherAmount(store, record, contractOf(call))
  changeOpenContract(call, (contract) => (contract.depreciation = depreciation))
  // The contract has its depreciation by now in either case; only the amount in the case is left
  // alone.
  if (!record || isOther) return
  store.collection<CaseRecord>('case').update(record.id, (own) => {
    forgetEntry(own, 'reduced_market_value')
    workOut(store, own)
  })
}

/** The methods are the page's, which sends a result only with the values that it comes from. */
function saveDepreciationCalculation(call: WebCall) {
  const numberIn = (name: string): number | null => {
    // Number('') would be 0, so an empty field is turned into NaN first and ends as null. The text
    // '0' stays 0, and '12,5' gives null.
    const number = Number(call.parameters.get(name)?.trim() || Number.NaN)
    return Number.isFinite(number) ? number : null
  }
  const [selectedAlgorithm, result] = [call.parameters.get('selectedAlgorithm'), numberIn('result')]
  if (!isDepreciationMethod(selectedAlgorithm) || result === null) throw refusal('unreadable', call.language)
  // The request's field names become the stored names here. An input may be null, unlike the
  // result.
  const inputs = Object.fromEntries(Object.entries(savedNames).map(([field, name]) => [name, numberIn(field)]))
  const saved = { ...inputs, selectedAlgorithm, result: cents(result) }
  const depreciation = { ...saved, ...figuresOf(call, contractOf(call), saved) }
  takeDepreciation(call, depreciation)
  return { ...depreciation, changedSince: figuresSince(call.store, contractOf(call), call.language) }
}

/**
 * The functions' names are the modes that a page sends, so renaming one changes the interface. A
 * missing mode looks up null and finds nothing.
 */
const modes = new Map<string | null, Action>(Object.entries({ getDepreciationConstants, saveDepreciationCalculation }))

export const depreciationActions: Component = {
  depreciationAjaxCalls(call) {
    const action = modes.get(call.parameters.get('mode'))
    if (!action) throw refusal('unknownItem', call.language)
    return action(call)
  },
}
