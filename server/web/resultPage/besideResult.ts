/** What speaks against a result, for both result pages, and for who prints or sends it without having opened one of them. */
import type { Costs } from '../../calculation/costs.ts'
import { messagesOf } from '../../calculation/result.ts'
import { writerFor } from '../../calculation/result/writer.ts'
import { resultsOf } from '../../calculation/resultTypes.ts'
import { repairSayings } from '../../documents/outdatedNotice.ts'
import { caseOfContract } from '../../contracts/toCase.ts'
import { saidIn } from '../../sayings.ts'
import { contractOf, type WebCall } from '../call.ts'
import { conversationsIn } from '../conversations.ts'
import { unreadOnOrder } from '../partners/leftOnOrder.ts'
import { shownResultOf } from './shownResult.ts'

/** The calculation alone doesn't know which vehicle its case has by now. */
function toldOfVehicle(call: WebCall): string[] {
  const contract = contractOf(call)
  const sayings = repairSayings(caseOfContract(call.store, contract), contract, ['otherModel'])
  return sayings.map((saying) => saidIn(call.language, saying))
}

const toldOfResult = (call: WebCall, costs: Costs): string[] =>
  messagesOf(costs, writerFor(contractOf(call), call.language)).messages ?? []

/** To be called when a result page shows them beside those of the result itself. */
export function toldBesideResult(call: WebCall): string[] {
  const ofVehicle = toldOfVehicle(call)
  const toldWarnings = [...ofVehicle, ...resultsOf(contractOf(call)).flatMap(({ costs }) => toldOfResult(call, costs))]
  conversationsIn(call.store).update(call.conversation.cid, (stored) => Object.assign(stored, { toldWarnings }))
  return [...ofVehicle, ...unreadOnOrder(call)]
}

export function unreadWarnings(call: WebCall): string[] {
  const shown = shownResultOf(call)
  const { toldWarnings = [] } = call.conversation
  const warnings = shown ? [...toldOfVehicle(call), ...toldOfResult(call, shown.costs)] : []
  return warnings.filter((text) => !toldWarnings.includes(text))
}
