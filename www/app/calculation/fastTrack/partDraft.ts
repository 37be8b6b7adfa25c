import { entryKey, fieldsWithEntries, readEntry, writeEntry } from '../../fields/keptEntries.ts'
import type { Services } from '../../services.ts'
import { damageTypeKey, partNameKey, type PartProperties } from './records.ts'

type Needs = Pick<Services, 'i18nService' | 'navigation' | 'storage'>

const nothing: PartProperties = { selectedDamageType: false, comment: '' }

const fieldStart = (calculationId: string): string => `fastTrack/${calculationId}|`

/** Message keys of the parts whose damage the server lacks. */
export function unsavedPartNames({ navigation, storage }: Omit<Needs, 'i18nService'>, calculationId: string): string[] {
  const stored = storage.getStorage()
  const { path } = navigation.router.currentRoute.value
  return fieldsWithEntries(stored, path)
    .filter((field) => field.startsWith(fieldStart(calculationId)))
    .map((field) => readEntry(stored, entryKey(stored, path, field))!.label)
}

/** What was entered for a part stays on the device until the server has it or the user gives it up. It is never sent unasked. */
export function partDraft({ i18nService, navigation, storage }: Needs, calculationId: string, partId: string) {
  const stored = storage.getStorage()
  const key = entryKey(stored, navigation.router.currentRoute.value.path, fieldStart(calculationId) + partId)
  const entry = { label: partNameKey(partId), unanswered: [] }
  return {
    read: (): PartProperties | undefined => readEntry<PartProperties>(stored, key)?.draft?.value,
    note(value: PartProperties): void {
      const { selectedDamageType: code, comment } = value
      const text = [code && i18nService.translate(damageTypeKey(code)), comment]
        .filter(Boolean)
        .join(`${i18nService.translate('common.colon')} `)
      writeEntry(stored, key, { ...entry, draft: { value, text, replaces: nothing, mustAsk: true, at: Date.now() } })
    },
    drop: (): void => writeEntry(stored, key, entry),
  }
}
