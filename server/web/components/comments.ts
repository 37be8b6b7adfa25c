/*
 * Reads and saves a contract's comments: one on the order, and one for each position, kept under
 * its `dvn`.
 */
import { escape } from '../../escape.ts'
import { changeOpenContract, contractOf, type Component, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'

function commentIn({ parameters, language }: WebCall, name: string): string {
  // An empty text is accepted and so clears a comment, while a missing parameter is refused. 3900
  // characters still pass.
  const text = parameters.get(name)
  if (text === null || text.length > 3900) throw refusal('unreadable', language)
  return text
}

export const calculationEventRemoteHelper: Component = {
  ajaxCall(call) {
    const mode = call.parameters.get('mode')
    // The page reads the comment as markup.
    if (mode === 'getOrderComments') return { orderComment: escape(contractOf(call).orderComment) }
    if (mode !== 'saveOrderComments') throw refusal('unknownItem', call.language)
    // If `commentIn` refuses, the assignment doesn't happen and the old comment stays.
    changeOpenContract(call, (contract) => (contract.orderComment = commentIn(call, 'txtOrderComment')))
    return {}
  },
}

export const commentRemoteHelper: Component = {
  saveComment(call) {
    const dvn = call.parameters.get('dvn') ?? ''
    // The number becomes a key of `comments`, so nothing but digits may pass.
    if (!/^\d+$/.test(dvn)) throw refusal('unreadable', call.language)
    const { comments } = changeOpenContract(call, (contract) => (contract.comments[dvn] = commentIn(call, 'dvnTxt')))
    return { comments: { comments } }
  },
}
