/** What devices send of their copies of a contract. */
import type { ModificationsRecord } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { Contract } from '../contracts/contract.ts'

/** How a device names an upload; one that does not is taken as it comes. */
export interface Upload {
  copy?: string
  upload?: string
  /** The number of the last position that the device knew. */
  seen?: string
}

/** Of each copy the number of its last upload, and of the positions that its uploads have added. */
const copies = new Map<string, { last: number; added: number[] }>()

/**
 * Each upload has all work that its device has not got confirmed. So the last one counts, also when an earlier one was so slow that it
 * arrives afterwards.
 */
export const isOvertaken = ({ copy, upload }: Upload): boolean => Number(upload) <= (copies.get(copy!)?.last ?? 0)

/** What an earlier upload has added behind the back of the device comes with this one again. */
export function inPlaceOfEarlier(work: ModificationsRecord, { copy, seen }: Upload): ModificationsRecord {
  const unseen = copies.get(copy!)?.added.filter((lnr) => lnr > Number(seen)) ?? []
  return { ...work, removed: [...work.removed, ...unseen] }
}

export function noteUpload({ copy, upload }: Upload, before: Contract, after: Contract): void {
  if (!copy) return
  const known = new Set(before.positions.map(({ lnr }) => lnr))
  const added = after.positions.flatMap(({ lnr }) => (known.has(lnr) ? [] : lnr!))
  copies.set(copy, { last: Number(upload), added: [...(copies.get(copy)?.added ?? []), ...added] })
}
