import type { Typed } from './keptEntries.ts'
import { isBlank } from './values.ts'

const isSame = (a: unknown, b: unknown): boolean => a === b || (isBlank(a) && isBlank(b))

/** What a value is made of. Entities hold the whole app; of them only their record counts. */
function partsOf(value: unknown): Record<string, unknown> | undefined {
  if (value === null || typeof value !== 'object') return undefined
  const isPlain = Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype
  if (isPlain) return value as Record<string, unknown>
  return 'data' in value ? { data: value.data } : undefined
}

/**
 * Whether the server still has what each of these entries replaced. `shown` are the records of a page, into which the entries were
 * written; `fresh` are those that the server has now. An entry that can't be found by comparing them counts as touched.
 */
export function isUntouched(entries: readonly Typed<unknown>[], shown: unknown, fresh: unknown): boolean {
  const left = new Set(entries)
  function compare(here: unknown, there: unknown): void {
    if (left.size === 0 || isSame(here, there)) return
    const entry = [...left].find(({ value, replaces }) => isSame(here, value) && isSame(there, replaces))
    if (entry) return void left.delete(entry)
    const [shownParts, freshParts] = [partsOf(here), partsOf(there)]
    if (shownParts && freshParts)
      for (const name of Object.keys(shownParts)) compare(shownParts[name], freshParts[name])
  }
  compare(shown, fresh)
  return left.size === 0
}
