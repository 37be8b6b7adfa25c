import type { Typed } from './keptEntries.ts'
import { isBlank } from './values.ts'

const isSame = (a: unknown, b: unknown): boolean => a === b || (isBlank(a) && isBlank(b))

/** Entities hold the whole app. */
const isRecord = (value: unknown): value is Record<string, unknown> =>
  value !== null &&
  typeof value === 'object' &&
  (Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype)

/**
 * Whether the server still has what each of these entries replaced. `shown` are the records of a page, into which the entries were
 * written; `fresh` are those that the server has now. An entry that can't be found by comparing them counts as touched.
 */
export function isUntouched(entries: readonly Typed<unknown>[], shown: unknown, fresh: unknown): boolean {
  const left = new Set(entries)
  function compare(here: unknown, there: unknown): void {
    if (left.size === 0 || isSame(here, there)) return
    const entry = [...left].find(({ value, replaces }) => isSame(here, value) && isSame(there, replaces))
    if (entry) left.delete(entry)
    else if (isRecord(here) && isRecord(there)) for (const name of Object.keys(here)) compare(here[name], there[name])
  }
  compare(shown, fresh)
  return left.size === 0
}
