import type { Repeated, Typed } from './keptEntries.ts'
import { isBlank } from './values.ts'

const isSame = (a: unknown, b: unknown): boolean => a === b || (isBlank(a) && isBlank(b))

/** What a value is made of. Entities hold the whole app; of them only their record counts. */
function partsOf(value: unknown): Record<string, unknown> | undefined {
  if (value === null || typeof value !== 'object') return undefined
  const isPlain = Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype
  if (isPlain) return value as Record<string, unknown>
  return 'data' in value ? { data: value.data } : undefined
}

/** Calls `take` with each pair of values in which the records differ, from the outside in, until it gives true for what it knows. */
function eachDifference(here: unknown, there: unknown, take: (here: unknown, there: unknown) => boolean): void {
  if (isSame(here, there) || take(here, there)) return
  const [parts, otherParts] = [partsOf(here), partsOf(there)]
  if (parts && otherParts) for (const name of Object.keys(parts)) eachDifference(parts[name], otherParts[name], take)
}

/**
 * Whether the server still has what each of these entries replaced. `shown` are the records of a page, into which the entries were
 * written; `fresh` are those that the server has now. An entry that can't be found by comparing them counts as touched.
 */
export function isUntouched(entries: readonly Typed<unknown>[], shown: unknown, fresh: unknown): boolean {
  const left = new Set(entries)
  eachDifference(shown, fresh, (here, there) => {
    const entry = [...left].find(({ value, replaces }) => isSame(here, value) && isSame(there, replaces))
    return left.size === 0 || (entry !== undefined && left.delete(entry))
  })
  return left.size === 0
}

/** Whether a newer value stands on the server in the place of one of these. */
export function isOvertaken(repeated: readonly Repeated[], shown: unknown, fresh: unknown): boolean {
  let isFound = false
  eachDifference(shown, fresh, (here, there) => {
    const own = repeated.filter(({ value }) => isSame(here, value))
    isFound ||= own.some(({ older }) => !older.some((value) => isSame(there, value)))
    return own.length > 0
  })
  return isFound
}
