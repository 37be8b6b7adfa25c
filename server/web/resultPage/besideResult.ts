/** What both result pages say beside a result, and the calculation alone doesn't know. */
import { repairSayings } from '../../documents/outdatedNotice.ts'
import { caseOfContract } from '../../offlineService/toCase.ts'
import { saidIn } from '../../sayings.ts'
import { contractOf, type WebCall } from '../call.ts'
import { unreadOnOrder } from '../partners/leftOnOrder.ts'

export function toldBesideResult(call: WebCall): string[] {
  const contract = contractOf(call)
  const sayings = repairSayings(caseOfContract(call.store, contract), contract, ['otherModel'])
  return [...sayings.map((saying) => saidIn(call.language, saying)), ...unreadOnOrder(call)]
}
