/*
 * Describes the outbox page, which shows users what the outbox holds for the client of their
 * conversation.
 */
import type { OutboxData } from '../../../www/zod/standIn/records.ts'
import { outboxOf } from '../../outbox.ts'
import type { WebPage } from '../webPage.ts'

export const outboxPage: WebPage = {
  title: 'mervalo.lbl.menu.outbox',
  component: 'standIn.outboxPage',
  audience: 'user',
  data: ({ store, conversation }): OutboxData => ({ items: outboxOf(store, conversation.clientId) }),
}
