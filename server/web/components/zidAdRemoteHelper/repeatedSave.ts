import { contractOf, type Action, type WebCall } from '../../call.ts'
import { conversationsIn } from '../../conversations.ts'

function isRepeated(call: WebCall, changes: string | null): boolean {
  const { lastAdded } = call.conversation
  if (!lastAdded || lastAdded.changes !== changes) return false
  const { positions, italiaOverwrites } = contractOf(call)
  return [...positions, ...italiaOverwrites].some(({ lnr }) => lnr === lastAdded.lnr)
}

/**
 * When a kept connection breaks, a browser sends the call again by itself, unknown to the page. The new positions in it must not be
 * added twice. A second line with the same values is no repetition: the page gives it another `internalId`.
 */
export const addingOnce =
  (save: (call: WebCall) => object): Action =>
  (call) => {
    const { parameters, conversation, store } = call
    const changes = parameters.get('positionsData')
    if (isRepeated(call, changes)) parameters.delete('positionsData')
    const before = contractOf(call).lastNumber
    const answer = save(call)
    const lnr = contractOf(call).lastNumber
    if (changes && lnr > before)
      conversationsIn(store).update(conversation.cid, (stored) => void (stored.lastAdded = { changes, lnr }))
    return answer
  }
