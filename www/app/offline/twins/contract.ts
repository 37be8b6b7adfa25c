/** What all twins share: the server's envelopes, and the ways of writing into a stored case. */
import type { DataRecord } from '../../entities/paths.ts'
import type { PatchOperation } from '../../shell/types.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import { mergeInto, parsePathArray } from '../store/merging.ts'
import type { OfflineCase } from '../store/types.ts'

export const ok = <Payload extends object>(payload?: Payload) =>
  ({ resultCode: 'OK', responseStatus: 200, ...payload }) as { resultCode: 'OK'; responseStatus: 200 } & Payload

export const success = <Data>(data?: Data) => ({ status: 'SUCCESS', ...(data !== undefined && { data }) })

/** A copy of the stored case. */
export function caseOf(store: CaseOffline, caseId: string): OfflineCase {
  const record = store.getCaseById(caseId)
  if (!record) throw new Error('The case is no longer on this device')
  return record
}

/** All edits as one nested record; a later one wins. A removal gives the empty text, also when it names the value that was refused. */
export const partialOf = (operations: PatchOperation[]): DataRecord =>
  operations.reduce<DataRecord>(
    (partial, { op, path = '', value }) =>
      mergeInto(partial, parsePathArray(path, op === 'remove' && value !== null ? '' : value), true),
    {},
  )

/** Merges into what lies at a place such as "participants/participants/2", and stamps the section. A list replaces the stored one. */
export function mergeAt(store: CaseOffline, caseId: string, place: string, change: unknown): void {
  store.updateCase(caseId, parsePathArray(place, change), { replaceLists: true })
}

/** Edits the entry at this position of a list; nothing happens for the position -1. */
export function editEntry(
  store: CaseOffline,
  caseId: string,
  list: string,
  position: number,
  edits: PatchOperation[],
): void {
  if (position < 0) return
  for (const edit of edits) mergeAt(store, caseId, `${list}/${position}`, partialOf([edit]))
}

/** Changes a copy of the whole case and writes it back, which stamps all sections. */
export function rewrite<Result>(store: CaseOffline, caseId: string, change: (record: OfflineCase) => Result): Result {
  const record = caseOf(store, caseId)
  const result = change(record)
  store.updateCase(caseId, record, { replaceLists: true })
  return result
}

export const positionOf = (list: readonly DataRecord[] | undefined, id: unknown): number =>
  list?.findIndex((entry) => entry.id === id) ?? -1

export const without = (list: readonly DataRecord[] | undefined, id: unknown): DataRecord[] =>
  list?.filter((entry) => entry.id !== id) ?? []
