/** Figures that the user has had looked up or worked out for the results, and that a later change of the case leaves behind. */
import type { CaseRecord } from '../samples/caseRecord.ts'

export function keepFigures(record: CaseRecord, found: Record<string, string | number>): void {
  Object.assign(record.result.vehicle, found)
  record.looked_up = { ...record.looked_up, ...found }
}

/** Whoever types what had been looked up stands for it himself. */
export function forgetFigures(record: CaseRecord, typed: string[]): void {
  const left = Object.entries(record.looked_up ?? {}).filter(([name]) => !typed.includes(name))
  if (record.looked_up) record.looked_up = Object.fromEntries(left)
}
