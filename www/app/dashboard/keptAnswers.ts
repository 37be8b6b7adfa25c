import { keptDraft, type KeptDraft } from '../fields/keptDraft.ts'
import { fieldsWithEntries, forgetEntriesOf } from '../fields/keptEntries.ts'
import type { Services } from '../services.ts'

type Needs = Pick<Services, 'storage' | 'navigation'>

/** What the user has entered in a dialog about an order of the inbox, until the server has taken it. */
export const keptAnswer = <Answer>(needs: Needs, action: 'forward' | 'decline', orderId: string): KeptDraft<Answer> =>
  keptDraft(needs, `order/${orderId}/${action}`, `inbox.widget.columns.actions.${action}`)

/** Nobody can forward or decline an order any more that has left the inbox. */
export function forgetAnswersExcept({ storage, navigation }: Needs, orderIds: readonly string[]): void {
  const stored = storage.getStorage()
  for (const field of fieldsWithEntries(stored, navigation.router.currentRoute.value.path)) {
    const orderId = /\|order\/([^/]+)\//.exec(field)?.[1]
    if (orderId && !orderIds.includes(orderId)) forgetEntriesOf(stored, orderId)
  }
}
