/*
 * Gives a user an attachment's file from the outbox of the conversation's own client; an id that
 * isn't found there is refused in the same way as a file that isn't stored.
 */
import { FileAnswer } from '../../handler.ts'
import { outboxOf } from '../../outbox.ts'
import { onlyFor } from '../call.ts'
import { refusal } from '../../refusals.ts'

export const outboxPage = onlyFor('user', {
  getAttachment({ store, conversation, parameters, language }) {
    const attachment = outboxOf(store, conversation.clientId)
      .flatMap(({ attachments }) => attachments)
      .find(({ id }) => id === parameters.get('id'))
    const file = attachment && store.getFile(attachment.id)
    if (!file) throw refusal('unknownItem', language)
    return new FileAnswer(file.bytes, file.type)
  },
})
