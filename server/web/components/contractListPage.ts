/*
 * Opens contracts from the list, adds new ones and keeps the user's favourite filters. Opening and
 * adding both end in `open`, which begins a conversation and answers with an address for the page
 * to go to.
 */
import type { ContractFilter } from '../../../www/zod/standIn/records.ts'
import { addContract, changeContract, type Contract } from '../../offlineService/contracts.ts'
import { askedContract, onlyFor, type WebCall } from '../call.ts'
import { defaultNameOf } from '../contractOpening/fields.ts'
import { beginConversation } from '../conversations.ts'
import { Flow } from '../flow.ts'
import { refusal } from '../../refusals.ts'
import { presetSurcharge } from '../settings/parts.ts'
import { changeSettings, settingsOf } from '../../offlineService/userSettings.ts'

const filters: ContractFilter[] = ['all', 'today', 'withCase', 'withoutCase', 'withoutPositions', 'readOnly']

/** Each opening has a conversation of its own, so that two windows can show two contracts. Gives the first page's address. */
function open(call: WebCall, { id }: Contract): string {
  const { userId, clientId, language } = call.conversation
  const isOlder = call.parameters.get('older') === 'true'
  const conversation = beginConversation(call.store, { userId, clientId, language, contractId: id, isOlder })
  // The flow needs the new conversation, so it gets a copy of the call; the list's own
  // conversation stays as it is.
  const flow = new Flow({ ...call, conversation })
  return flow.addressOf(flow.offered('flow')[0]!)
}

export const contractListPage = onlyFor('user', {
  openContract: (call) => open(call, askedContract(call)),
  setFavoriteFilter(call) {
    const filter = filters.find((name) => name === call.parameters.get('filter'))
    if (!filter) throw refusal('unreadable', call.language)
    // Taken out first in either case, so a filter marked twice is kept once: marking 'all' in
    // 'all', 'today' gives 'today', 'all'.
    const others = settingsOf(call).favoriteFilters.filter((name) => name !== filter)
    changeSettings(call, {
      favoriteFilters: call.parameters.get('isFavorite') === 'true' ? [...others, filter] : others,
    })
    return {}
  },
  newContract(call) {
    const { id } = addContract(call.store, { clientId: call.conversation.clientId })
    // The default name is made from the contract itself, so the contract is added first and
    // changed afterwards.
    return open(
      call,
      changeContract(call.store, id, (contract) => {
        contract.name = defaultNameOf(contract)
        presetSurcharge(call, contract)
      }),
    )
  },
})
