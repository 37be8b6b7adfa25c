/**
 * Dotted paths ("axles.0.price", also written "axles[0].price"), deep merge and copy for the documents of the app.
 * Absent (undefined, or no such member) and null are two different things here.
 */

/** A record of which only the server knows the members. */
export type DataRecord = Record<string, unknown>

/** Names that reach beyond the document. They may come in answers, but never get into a document. */
const forbidden = new Set(['__proto__', 'constructor', 'prototype'])

const isPosition = (level: string): boolean => /^(0|[1-9]\d*)$/.test(level)

const levelsOf = (path: string): string[] => path.replaceAll(/\[(\d+)\]/g, '.$1').split('.')

export const isHolder = (value: unknown): value is DataRecord => typeof value === 'object' && value !== null

/** True for plain records only: entities, files and the like are values of their own, also when another frame made them. */
function isRecord(value: unknown): value is DataRecord {
  if (!isHolder(value) || Array.isArray(value)) return false
  const prototype: unknown = Object.getPrototypeOf(value)
  return prototype === null || Object.getPrototypeOf(prototype) === null
}

const isDate = (value: unknown): value is Date => Object.prototype.toString.call(value) === '[object Date]'

function member(holder: unknown, level: string): unknown {
  if (!isHolder(holder)) return undefined
  // Read first, test then: it is the read by which a reactive record learns who waits for a member still missing.
  const value = holder[level]
  return Object.hasOwn(holder, level) ? value : undefined
}

/** The value at the path, or undefined where a level is missing. `T` is what the caller knows about the document. */
export function readPath<T = unknown>(from: unknown, path: string): T | undefined {
  return levelsOf(path).reduce(member, from) as T | undefined
}

/** True when every level exists, even if the last one holds null. */
export function hasPath(from: unknown, path: string): boolean {
  const levels = levelsOf(path)
  const last = levels.pop() as string
  const holder = levels.reduce(member, from)
  if (Array.isArray(holder) && isPosition(last)) return Number(last) < holder.length
  return isHolder(holder) && last in holder && Object.hasOwn(holder, last)
}

/** Writes the value at the path and makes the levels that are missing on the way. */
export function writePath(into: unknown, path: string, value: unknown): void {
  const levels = levelsOf(path)
  if (!isHolder(into) || levels.some((level) => forbidden.has(level))) return
  const last = levels.pop() as string
  let holder = into
  for (const [index, level] of levels.entries()) {
    if (!isHolder(member(holder, level))) holder[level] = isPosition(levels[index + 1] ?? last) ? [] : {}
    holder = holder[level] as DataRecord
  }
  holder[last] = value
}

/** Removes what lies at the path; the entries of a list close up. */
export function removePath(from: unknown, path: string): void {
  const levels = levelsOf(path)
  const last = levels.pop() as string
  const holder = levels.reduce(member, from)
  if (Array.isArray(holder) && isPosition(last)) holder.splice(Number(last), 1)
  else if (isHolder(holder)) delete holder[last]
}

/**
 * Merges copies of the source's members into the target, records by name and lists by position, and returns the target.
 * Null overwrites; what the source does not name stays.
 */
export function deepMerge<T>(into: T, source: unknown): T {
  if (!isHolder(into) || !(Array.isArray(source) || isRecord(source))) return into
  for (const [name, value] of Object.entries(source)) {
    if (forbidden.has(name) || value === undefined) continue
    const held = member(into, name)
    const mergeable = Array.isArray(value) ? Array.isArray(held) : isRecord(value) && isRecord(held)
    if (mergeable) deepMerge(held, value)
    else (into as DataRecord)[name] = clone(value)
  }
  return into
}

/** A copy of records, lists and dates at every depth. Anything else (functions, entities, files) is shared. */
export function clone<T>(value: T): T {
  if (isDate(value)) return new Date(value) as T
  if (Array.isArray(value)) return value.map((item: unknown) => clone(item)) as T
  if (!isRecord(value)) return value
  const members = Object.entries(value).filter(([name]) => !forbidden.has(name))
  return Object.fromEntries(members.map(([name, item]) => [name, clone(item)])) as T
}
