import { isHolder, readPath, writePath, type DataRecord } from '../../entities/paths.ts'

export { isHolder }

const isSafe = (name: string): boolean => !['__proto__', 'constructor', 'prototype'].includes(name)

/** A copy as a file or the server would give it back: a date becomes its text. */
export const plainCopy = <Value>(value: Value): Value =>
  value === undefined ? value : (JSON.parse(JSON.stringify(value)) as Value)

/**
 * Merges the change into the target: records by name, lists by position, and a record whose names are positions into a list.
 * What the change leaves out stays, so a list gets shorter only with `replaceLists`.
 */
export function mergeInto<Target extends object>(target: Target, change: object, replaceLists = false): Target {
  const holder = target as DataRecord
  for (const [name, value] of Object.entries(change)) {
    if (value === undefined || !isSafe(name)) continue
    const held = holder[name]
    const isWhole = !isHolder(value) || value instanceof Date || !isHolder(held)
    if (isWhole || (Array.isArray(value) && (replaceLists || !Array.isArray(held)))) holder[name] = plainCopy(value)
    else mergeInto(held, value, replaceLists)
  }
  return target
}

/** "a/b" and a value give { a: { b: value } }. A path that ends in "/" drops the value. */
export function parsePathArray(path: string, value: unknown = ''): DataRecord {
  const segments = path.split('/')
  const nested = segments.reduceRight<unknown>(
    (inner, segment) => (segment ? { [segment]: inner } : inner),
    segments.at(-1) ? value : {},
  )
  return nested as DataRecord
}

/** Names may stand in brackets too: "vehicle_axle[mounted][0]". */
const dotted = (path: string): string => path.replaceAll(/\[["']?([^\]"']*)["']?\]/g, '.$1').replace(/^\./, '')

export const readProperty = (record: unknown, path: string): unknown => readPath(record, dotted(path))
export const writeProperty = (record: object, path: string, value: unknown): void =>
  writePath(record, dotted(path), plainCopy(value))
