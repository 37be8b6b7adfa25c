import type { Services } from '../services.ts'
import { steadyTime } from '../shell/steadyTime.ts'
import { entryKey, readEntry, writeEntry } from './keptEntries.ts'

export interface KeptDraft<Value> {
  read(): Value | undefined
  /** `text` is how it is quoted to the user. */
  note(value: Value, text: string): void
  drop(): void
}

/**
 * What a form holds, kept on the device until it is saved or given up. It is never sent unasked. `page` is the path of the page to which
 * the form belongs, else the current one.
 */
export function keptDraft<Value>(
  { storage, navigation }: Pick<Services, 'storage' | 'navigation'>,
  name: string,
  label: string,
  page = navigation.router.currentRoute.value.path,
): KeptDraft<Value> {
  const stored = storage.getStorage()
  const key = entryKey(stored, page, `form|${name}`)
  const entry = { label, unanswered: [] }
  return {
    read: () => readEntry<Value>(stored, key)?.draft?.value,
    note: (value, text) =>
      writeEntry(stored, key, {
        ...entry,
        draft: { value, text, replaces: undefined, mustAsk: true, at: steadyTime() },
      }),
    drop: () => writeEntry(stored, key, entry),
  }
}
