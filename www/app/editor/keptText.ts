import { entryKey, readEntry, writeEntry } from '../fields/keptEntries.ts'
import type { Services } from '../services.ts'

interface Draft {
  /** What was typed and the server has not confirmed. */
  value: string
  /** What the server had when the typing began. */
  replaces: string
  /** A save got no answer, so the server may have taken it. */
  isInDoubt?: boolean
}

export interface KeptText {
  find(): Draft | undefined
  note(draft: Draft): void
  drop(): void
}

/** Only for quoting the text to the user, as plain text. */
const wordsOf = (html: string): string =>
  html
    .replaceAll(/<\/(p|div|li|td)>|<br>|&nbsp;/g, ' ')
    .replaceAll(/<[^>]*>/g, '')
    .replaceAll(/&(lt|gt|amp);/g, (_, name: 'lt' | 'gt' | 'amp') => ({ lt: '<', gt: '>', amp: '&' })[name])
    .replaceAll(/\s+/g, ' ')
    .trim()

/** A text of the current page among the entries that the device keeps for the user. It is never sent unasked. */
export function keptText(
  { storage, navigation }: Pick<Services, 'storage' | 'navigation'>,
  name: string,
  label = '',
): KeptText {
  const stored = storage.getStorage()
  const key = entryKey(stored, navigation.router.currentRoute.value.path, `richText|${name}`)
  return {
    find() {
      const draft = readEntry<string>(stored, key)?.draft
      return draft && { value: draft.value, replaces: draft.replaces, isInDoubt: draft.detail === true }
    },
    note({ value, replaces, isInDoubt }) {
      const draft = { value, replaces, detail: isInDoubt, text: wordsOf(value), mustAsk: true, at: Date.now() }
      writeEntry(stored, key, { label, draft, unanswered: [] })
    },
    drop: () => writeEntry(stored, key, { label, unanswered: [] }),
  }
}
