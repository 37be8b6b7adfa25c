import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { isHolder } from './merging.ts'
import type { OfflineChange } from './types.ts'

/** The list of edits follows the one or two arguments that name its target. */
const placeOfEdits = (params: unknown[]): number | undefined => [1, 2].find((place) => Array.isArray(params[place]))

function keyOf({ service, method, params }: OfflineChange): string {
  const target = params.slice(0, placeOfEdits(params) ?? (params.length === 1 && isHolder(params[0]) ? 1 : 0))
  return `${service}_${method}_${bytesToHex(md5(utf8ToBytes(JSON.stringify(target))))}`
}

/** Files the change in the record; edits of one target gather in one entry. */
export function queueChange<Case extends { changes?: Record<string, OfflineChange> }>(
  record: Case,
  change: OfflineChange,
): Case {
  const changes = (record.changes ??= {})
  const key = keyOf(change)
  const entry = changes[key]
  const place = placeOfEdits(change.params)
  if (!entry) changes[key] = change
  else if (place) entry.params[place] = [entry.params[place], change.params[place]].flat()
  return record
}
