/** What the newer result page asks. */
import type { BlanketValues } from '../../../www/zod/calcResult/model/records.ts'
import { blanketNames, type BlanketAmounts } from '../../calculation/blanket.ts'
import { enterBlanket } from '../../calculation/enteredBlanket.ts'
import { depreciationDataOf } from '../../results/depreciationData.ts'
import { recalculateContract } from '../../offlineService/contracts.ts'
import { isRecord } from '../../records.ts'
import { changeOpenContract, contractOf, jsonIn, type Component, type WebCall } from '../call.ts'
import { storeEvalData, tellEvalData } from '../components/zidAdRemoteHelper/evaluation.ts'
import { refusal } from '../../refusals.ts'
import { startSendEmailFiles } from './mail.ts'
import { resultReplyOf } from './pageData.ts'
import { applySelections } from './selections.ts'

/** The totals that come along are worked out anew. */
function blanketIn(call: WebCall): BlanketAmounts {
  const sent = jsonIn<BlanketValues>(call, 'data')
  // Only the known amounts are picked. One that was not sent becomes null, which means that
  // nothing was entered and differs from an entered 0.
  const amounts = blanketNames.map((name) => [name, sent?.[name] ?? null] as const)
  // Number.isFinite does not convert, so the text '5' is refused just like -1. The totals are not
  // checked, because they are not used.
  const isReadable =
    isRecord(sent) && amounts.every(([, amount]) => amount === null || (Number.isFinite(amount) && amount >= 0))
  if (!isReadable) throw refusal('unreadable', call.language)
  return Object.fromEntries(amounts) as BlanketAmounts
}

export const resultPageActions: Component = {
  // The selections must be stored before the calculation runs, and the reply is built last, so
  // that it shows the new result.
  recalculate(call) {
    const { id } = changeOpenContract(call, (contract) => applySelections(call, contract))
    recalculateContract(call.store, id)
    return resultReplyOf(call)
  },

  reloadCalculation: resultReplyOf,

  // The names say which parameters of this page hold the three values. The reply joins the page's
  // result with the evaluation data, and the latter wins where both have a member of the same
  // name.
  updateEvalData(call) {
    const names = { date: 'evalRegDate', mileage: 'evalMileage', container: 'evalContainer' }
    const contract = storeEvalData(call, names)
    return { ...resultReplyOf(call), ...tellEvalData(call, contract) }
  },

  // Answers with an empty object; the page gets no recalculated result from this call.
  saveBlanketCalculation(call) {
    changeOpenContract(call, (contract) => enterBlanket(contract, blanketIn(call)))
    return {}
  },

  getDepreciationData: (call) => depreciationDataOf(call.store, contractOf(call), call.language),

  startSendEmailFiles,
}
