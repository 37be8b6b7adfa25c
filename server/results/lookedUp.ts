/** Figures that the user has had looked up or worked out for the results, and that a later change of the case leaves behind. */
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { workedOut, type WorkedOut } from './workedOut.ts'

export function keepFigures(record: CaseRecord, found: Record<string, string | number>): void {
  Object.assign(record.result.vehicle, found)
  record.looked_up = { ...record.looked_up, ...found }
}

/** Whoever types what had been looked up stands for it himself. */
export function forgetFigures(record: CaseRecord, typed: string[]): void {
  const left = Object.entries(record.looked_up ?? {}).filter(([name]) => !typed.includes(name))
  if (record.looked_up) record.looked_up = Object.fromEntries(left)
}

export function outdatedFiguresIn(store: Store, record: CaseRecord): string[] {
  const { values: _values, ...figures } = workedOut
  return Object.values<WorkedOut>(figures).flatMap(({ outdatedIn }) => outdatedIn?.(record, store) ?? [])
}
