import { entryKey, writeEntry } from '../fields/keptEntries.ts'
import type { Services } from '../services.ts'

/** As if the user had typed it on that page, left it, and the server had never got it. */
export function keepEntry({ storage }: Pick<Services, 'storage'>, page: string, label: string): void {
  const stored = storage.getStorage()
  const draft = { value: 150, text: '150', replaces: 120, at: 0 }
  writeEntry(stored, entryKey(stored, page, `|${label}`), { label, draft, unanswered: [] })
}
