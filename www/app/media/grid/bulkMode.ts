import { reactive } from 'vue'
import type { ListEntry } from '../store/types.ts'

/** The user chooses several photos of a list for one operation. */
export interface BulkMode<Operation extends string = string> {
  active: boolean
  operation: Operation | undefined
  /** In the order in which they were chosen. */
  items: ListEntry[]
  /** While it is on, only the operation changes. */
  enterBulkMode(operation: Operation): void
  exitBulkMode(): void
  toggle(entry: ListEntry): void
  selectAll(all?: boolean): void
}

/** Only what `shown` gives counts as chosen, so that nobody deletes a photo that he can't see. */
export function createBulkMode<Operation extends string>(shown: () => readonly ListEntry[]): BulkMode<Operation> {
  // By id: the entry of a photo is replaced when the server tells news of it.
  const chosen = reactive(new Set<string>())
  const bulk: BulkMode<Operation> = {
    active: false,
    operation: undefined,
    get items() {
      const entries = new Map(shown().map((entry) => [entry.envelope.id, entry]))
      return [...chosen].flatMap((id) => entries.get(id) ?? [])
    },
    enterBulkMode: (operation) => void Object.assign(mode, { active: true, operation }),
    exitBulkMode() {
      Object.assign(mode, { active: false, operation: undefined })
      chosen.clear()
    },
    toggle({ envelope: { id } }) {
      if (!chosen.delete(id)) chosen.add(id)
    },
    selectAll(all = true) {
      chosen.clear()
      if (all) for (const { envelope } of shown()) chosen.add(envelope.id)
    },
  }
  const mode = reactive(bulk) as BulkMode<Operation>
  return mode
}
