/** Nothing leaves the stand-in server. What the app or a web page sends is listed here instead. */
import { randomUUID } from 'node:crypto'
import type { SentItem } from '../www/zod/standIn/records.ts'
import type { Store } from './store.ts'

export interface Sending extends Omit<SentItem, 'id' | 'sent' | 'attachments'> {
  /** The company that sends. */
  clientId: string
  /** What comes a second time under the same one is not sent again. */
  sendingId?: string
  attachments?: { filename: string; type: string; bytes: Uint8Array }[]
}

const itemsIn = (store: Store) => store.collection<SentItem & Pick<Sending, 'clientId' | 'sendingId'>>('outbox')

/** The attachments are kept as they are now, whatever becomes of their originals. */
export function addToOutbox(store: Store, { attachments = [], ...sending }: Sending): SentItem {
  const { sendingId } = sending
  const earlier =
    sendingId &&
    itemsIn(store)
      .all()
      .find((item) => item.sendingId === sendingId)
  if (earlier) return earlier
  const kept = attachments.map(({ filename, type, bytes }) => {
    const id = randomUUID()
    store.setFile(id, type, bytes)
    return { id, filename }
  })
  const id = randomUUID()
  return itemsIn(store).set(id, { ...sending, id, sent: new Date().toISOString(), attachments: kept })
}

/** The newest first. */
export const outboxOf = (store: Store, clientId: string): SentItem[] =>
  itemsIn(store)
    .all()
    .filter((item) => item.clientId === clientId)
    .toReversed()
