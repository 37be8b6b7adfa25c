import { entryKey, readEntry, writeEntry } from '../../fields/keptEntries.ts'
import type { Services } from '../../services.ts'
import { damageTypeKey, partNameKey, type PartProperties } from './records.ts'

type Needs = Pick<Services, 'i18nService' | 'navigation' | 'storage'>

const nothing: PartProperties = { selectedDamageType: false, comment: '' }

/** What was entered for a part stays on the device until the server has it or the user gives it up. It is never sent unasked. */
export function partDraft({ i18nService, navigation, storage }: Needs, calculationId: string, partId: string) {
  const stored = storage.getStorage()
  const key = entryKey(stored, navigation.router.currentRoute.value.path, `fastTrack/${calculationId}|${partId}`)
  const entry = { label: partNameKey(partId), unanswered: [] }
  return {
    read: (): PartProperties | undefined => readEntry<PartProperties>(stored, key)?.draft?.value,
    note(value: PartProperties): void {
      const { selectedDamageType: code, comment } = value
      const text = [code && i18nService.translate(damageTypeKey(code)), comment].filter(Boolean).join(': ')
      writeEntry(stored, key, { ...entry, draft: { value, text, replaces: nothing, mustAsk: true, at: Date.now() } })
    },
    drop: (): void => writeEntry(stored, key, entry),
  }
}
