import { addContract, changeContract, type Contract } from '../../offlineService/contracts.ts'
import { findOwnContract, onlyFor, type WebCall } from '../call.ts'
import { beginConversation } from '../conversations.ts'
import { Flow } from '../flow.ts'
import { refusal } from '../refusals.ts'

/** Each opening has a conversation of its own, so that two windows can show two contracts. Gives the first page's address. */
function open(call: WebCall, { id }: Contract): string {
  const { userId, clientId, language } = call.conversation
  const isOlder = call.parameters.get('older') === 'true'
  const conversation = beginConversation(call.store, { userId, clientId, language, contractId: id, isOlder })
  const flow = new Flow({ ...call, conversation })
  return flow.addressOf(flow.offered('flow')[0]!)
}

export const contractListPage = onlyFor('user', {
  openContract(call) {
    const contract = findOwnContract(call, call.parameters.get('contractId') ?? '')
    if (!contract) throw refusal('unknownContract', call.language)
    return open(call, contract)
  },
  newContract(call) {
    const { id } = addContract(call.store, { clientId: call.conversation.clientId })
    return open(
      call,
      changeContract(call.store, id, (contract) => (contract.name = `WEB-${id}`)),
    )
  },
})
