import { entryKey, readEntry, writeEntry, type Typed } from '../../fields/keptEntries.ts'
import type { Services } from '../../services.ts'
import { steadyTime } from '../../shell/steadyTime.ts'
import type { VehicleNote } from '../caseService/types.ts'

/** The note that is being written, kept on the device among the entries of the open page until it is saved or given up. */
export function keptNote({ storage, navigation }: Pick<Services, 'storage' | 'navigation'>, caseId: string) {
  const stored = storage.getStorage()
  const key = entryKey(stored, navigation.router.currentRoute.value.path, `note/${caseId}`)
  const write = (draft?: Typed<VehicleNote>): void =>
    writeEntry(stored, key, { label: 'case.notes.text', draft, unanswered: [] })

  return {
    /** `knownIds` are the notes that the case had meanwhile; by them a new note that has arrived is told from an older one. */
    read(): { note: VehicleNote; knownIds: VehicleNote['id'][] } | undefined {
      const draft = readEntry<VehicleNote>(stored, key)?.draft
      return draft && { note: draft.value, knownIds: draft.detail as VehicleNote['id'][] }
    },
    keep(note: VehicleNote, knownIds: VehicleNote['id'][]): void {
      write({ value: { ...note }, text: note.note, detail: knownIds, replaces: { note: '' }, at: steadyTime() })
    },
    drop: (): void => write(),
  }
}
