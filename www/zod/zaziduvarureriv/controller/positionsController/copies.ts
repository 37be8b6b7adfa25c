/**
 * Editable copies, and the way back from a copy to its position. Every answer to a save numbers the stored positions anew while
 * dialogs and tabs still hold copies with the old numbers, so a number alone never tells which position a copy stands for.
 */
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { dataHelper } from '../../model/dataHelper.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { EditablePosition, RepairPosition } from '../../model/records.ts'

interface Origin {
  /** The store's list of that time; each load brings a new one. */
  load: readonly RepairPosition[]
  record: RepairPosition
}
const origins = new WeakMap<RepairPosition, Origin>()

export function rememberOrigin(copy: RepairPosition, record: RepairPosition): void {
  copy.internalId = record.internalId
  origins.set(copy, { load: positionsData.allPositions, record })
}

export function copyForEditing(record: RepairPosition): EditablePosition {
  const copy = dataHelper.addModificationCheck({ ...positionsData.emptyPosition, ...record }) as EditablePosition
  rememberOrigin(copy, record)
  return copy
}

export const isEditable = (position: RepairPosition): position is EditablePosition =>
  typeof position.toSimpleObject === 'function'

export const toRecord = (position: RepairPosition): RepairPosition =>
  isEditable(position) ? position.toSimpleObject() : position

/** What a record must not bring along when its members are laid over another position: the store gives each its own. */
export const ownMembers: ReadonlySet<string> = new Set([
  'internalId',
  'internalState',
  'lnr',
  'modTs',
  'modified',
  'oldProcessName',
])

/** What tells positions of a kind apart that share part and repair code. */
const furtherIdentity: Partial<Record<InputType, readonly string[]>> = {
  [inputTypes.REMOVED]: ['parentProcessNumber', 'parentRepairCode'],
  [inputTypes.MAINTENANCE]: ['location'],
  [inputTypes.ITALIA_POST_CALC]: ['partNumber'],
  [inputTypes.OPEL_GOODWILL]: ['processName'],
}

export function isSameOperation(stored: RepairPosition, known: RepairPosition): boolean {
  const isAlike = (member: string): boolean =>
    String(stored[member] ?? '').toUpperCase() === String(known[member] ?? '').toUpperCase()
  const hasDvn = Boolean(known.processNumber)
  if (hasDvn !== Boolean(stored.processNumber)) return false
  const kinds = hasDvn ? positionsData.typesWithDvn : positionsData.typesWithManualPos
  // What the calculation does not allow comes back as a kind of its own.
  const isSameKind =
    [known.type, inputTypes.PM_NOTALLOWED].includes(stored.type) ||
    (kinds.includes(stored.type) && kinds.includes(known.type))
  const identity = ['repairCode', hasDvn ? 'processNumber' : 'processName', ...(furtherIdentity[known.type] ?? [])]
  return isSameKind && identity.every(isAlike)
}

/** By the server's key. */
export const findByKey = ({ lnr }: RepairPosition): RepairPosition | null =>
  (lnr && positionsData.allPositions.find((stored) => stored.lnr === lnr)) || null

export function findSameOperation(
  known: RepairPosition,
  isFree: (stored: RepairPosition) => boolean = () => true,
): RepairPosition | null {
  const same = positionsData.currentPositions.filter((stored) => isSameOperation(stored, known) && isFree(stored))
  return same.find(({ type }) => type === known.type) ?? same[0] ?? null
}

/** The stored position for a record from outside or from before a load. */
const findStored = (known: RepairPosition): RepairPosition | null => findByKey(known) ?? findSameOperation(known)

/** The stored position that a copy or a record with an `internalId` stands for. */
export function storedPositionOf(copy: RepairPosition): RepairPosition | null {
  const origin = origins.get(copy)
  const numbered = positionsData.allPositions[copy.internalId ?? -1]
  if (origin) return origin.load === positionsData.allPositions ? (numbered ?? null) : findStored(origin.record)
  // Positions without the server's key came after the last load, so their number still holds.
  if (numbered && !numbered.lnr && !copy.lnr && numbered.type === copy.type) return numbered
  return findStored(copy)
}
