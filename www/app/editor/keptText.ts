import { entryKey, readEntry, writeEntry } from '../fields/keptEntries.ts'
import type { Services } from '../services.ts'

export interface KeptText {
  /** What was typed and has not reached the server, and what the server had when the typing began. */
  find(): { value: string; replaces: string } | undefined
  note(html: string, replaces: string): void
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
    find: () => readEntry<string>(stored, key)?.draft,
    note(value, replaces) {
      const draft = { value, replaces, text: wordsOf(value), mustAsk: true, at: Date.now() }
      writeEntry(stored, key, { label, draft, unanswered: [] })
    },
    drop: () => writeEntry(stored, key, { label, unanswered: [] }),
  }
}
