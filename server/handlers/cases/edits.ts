import { Refusal, type Call } from '../../handler.ts'
import { isRecord } from '../../records.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { nameOf } from './access.ts'

export interface Edit {
  op: 'replace' | 'remove'
  path: string
  value?: unknown
}

export const replacing = ([path, value]: [path: string, value: unknown]): Edit => ({ op: 'replace', path, value })

export type Holder = Record<string, unknown>

export const levelsOf = (path: string): string[] => path.split(/[/.]/).filter(Boolean)
const isHolder = (value: unknown): value is Holder => typeof value === 'object' && value !== null

function write(into: Holder, levels: string[], value: unknown): void {
  if (levels.some((level) => level in Object.prototype)) throw new Refusal(400, { message: 'No such field' })
  const last = levels.at(-1)!
  let holder = into
  for (const level of levels.slice(0, -1)) {
    if (!isHolder(holder[level])) holder[level] = {}
    holder = holder[level] as Holder
  }
  holder[last] = value
}

/** Changes the record and gives what was set, nested as in the record; null stands for what was removed. */
export function applyEdits(record: object, edits: Edit[]): Holder {
  const changed: Holder = {}
  for (const { op, path, value } of edits) {
    const set = op === 'remove' ? null : (value ?? null)
    write(record as Holder, levelsOf(path), set)
    write(changed, levelsOf(path), set)
  }
  return changed
}

/** Adds parts of a record to others, section by section; of the results, block by block. */
export function mergeInto(changed: Holder, parts: Holder): void {
  for (const [section, part] of Object.entries(parts)) {
    const held = changed[section]
    if (section === 'result' && isRecord(held) && isRecord(part)) mergeInto(held, part)
    else changed[section] = isRecord(part) ? { ...(held as Holder | undefined), ...part } : part
  }
}

/** How each section names the time of its last change. */
const stamps: Record<string, string> = {
  admin_data: 'case_',
  vehicle_data: 'vehicle_',
  participants: 'participants_',
  calculations: '',
  valuation: '',
  media: '',
}

/** Notes in each changed section when it was changed and by whom. */
export function stampSections(call: Call, record: CaseRecord, changed: Holder): void {
  for (const [section, prefix] of Object.entries(stamps)) {
    if (!isHolder(changed[section])) continue
    const stamp = {
      [`${prefix}last_modification_date`]: new Date().toISOString(),
      [`${prefix}last_modification_username`]: nameOf(call, call.session.userId),
    }
    Object.assign(changed[section], stamp)
    Object.assign(record[section as 'admin_data'], stamp)
  }
}
