import { entryKey, hasEntry, readEntry, writeEntry } from '../fields/keptEntries.ts'
import type { Services } from '../services.ts'
import { steadyTime } from '../shell/steadyTime.ts'

/** A calculation, or a defect of the condition report. */
export interface MarkedRecord {
  id: string
  name: string
  /** The address of its page. */
  page: string
}

const field = 'damage'

/**
 * Marked damage lies on the device with its contract. Among the entries of its page stands that it waits there, so that it goes when they go,
 * and is named with them.
 */
export function keptDamage({ storage }: Pick<Services, 'storage'>, record: () => MarkedRecord) {
  const stored = storage.getStorage()
  const key = (): string => entryKey(stored, record().page, `${record().id}|${field}`)
  return {
    /** The contract that has it. */
    read: () => readEntry<number>(stored, key())?.draft?.value,
    note(contractId: number | undefined): void {
      const draft = contractId && { value: contractId, text: record().name, replaces: undefined, at: steadyTime() }
      writeEntry(stored, key(), { label: 'calculation.damage', unanswered: [], ...(draft && { draft }) })
    },
  }
}

export const hasKeptDamage = ({ storage }: Pick<Services, 'storage'>, id: string): boolean =>
  hasEntry(storage.getStorage(), id, field)
