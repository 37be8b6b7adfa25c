/** What the older result page asks for. An answer holds all its data anew. */
import { resultsOf } from '../../calculation/resultTypes.ts'
import { recalculateContract } from '../../offlineService/contracts.ts'
import { changeOpenContract, contractOf, writableContractOf, type Action, type WebCall } from '../call.ts'
import { conversationsIn } from '../conversations.ts'
import { pageRecord } from '../pageRecord.ts'
import { refusal } from '../../refusals.ts'
import { showResult } from '../resultPage/shownResult.ts'
import { requestKeyOf } from './doubleRequest.ts'
import { applyTicks } from './rows.ts'
import { omittedAfterSwitches } from './surcharges.ts'
import { viewOf } from './view.ts'

/** The data that the page would start with now. */
function updatedPage(call: WebCall): { updData: object } {
  // Looks the conversation up again by its id, so what showResult did to it during this request
  // can count. The parameters are replaced by the page name alone; the action's own fields must
  // not influence the new page.
  const conversation = { ...conversationsIn(call.store).get(call.conversation.cid)!, isOlder: true }
  const parameters = new URLSearchParams({ pageName: 'calculationResultPage' })
  return { updData: pageRecord({ ...call, conversation, parameters }).data }
}

/**
 * The order matters: switches and ticks first, then the key of the request, then the calculation
 * over all of it. The calculation runs even if nothing was switched or ticked.
 */
export const recalculateWithTicks: Action = (call) => {
  const { id, confirmedRequest } = writableContractOf(call)
  const ticked = call.parameters.getAll('idx[]')
  const omitted = omittedAfterSwitches(viewOf(call))
  if (omitted) changeOpenContract(call, (contract) => (contract.omittedAdjustments = omitted))
  if (ticked.length > 0) changeOpenContract(call, (contract) => applyTicks(contract, ticked))
  // Reads the contract again, since the ticks may have altered what the key is made from.
  const request = requestKeyOf(contractOf(call))
  if (request !== confirmedRequest) changeOpenContract(call, (contract) => (contract.confirmedRequest = request))
  recalculateContract(call.store, id)
  // The user has just chosen alternative parts, and wants to see what comes of it.
  if (call.parameters.has('variantSpo')) showResult(call, 'spo')
  return updatedPage(call)
}

export const changeCalcType: Action = (call) => {
  // Ids are compared as text, as the parameter is text. An unknown one is refused before the shown
  // result changes.
  const result = resultsOf(contractOf(call)).find(({ id }) => String(id) === call.parameters.get('calcType'))
  if (!result) throw refusal('unknownItem', call.language)
  showResult(call, result.type)
  return updatedPage(call)
}
