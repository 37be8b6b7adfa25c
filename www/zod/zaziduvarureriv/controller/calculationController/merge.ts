/** The server's answer replaces all positions. What the user did while it was on its way is put back onto them here. */
import { positionsData } from '../../model/positionsData.ts'
import type { ItaliaOverwrite, RepairPosition } from '../../model/records.ts'
import { copyForEditing, findByKey, findSameOperation } from '../positionsController/copies.ts'
import { mergeItaliaOverwrites } from '../positionsController/italiaOverwrites.ts'
import { addPosition, modifyPosition, overlay, removeAsKnown } from '../positionsController/store.ts'

/** Positions and overwritten result rows as a call took them along. */
export interface SentPositions {
  /** By `internalId`. The store replaces a record when it changes, so another record there is a later one. */
  positions: ReadonlyMap<number, RepairPosition>
  overwrites: ReadonlyMap<ItaliaOverwrite, string>
}

export const noteSentPositions = (): SentPositions => {
  const { newPositions, modifiedPositions, italiaOverwrites } = positionsData
  return {
    positions: new Map([...newPositions, ...modifiedPositions].map((position) => [position.internalId!, position])),
    overwrites: new Map((italiaOverwrites ?? []).map((overwrite) => [overwrite, JSON.stringify(overwrite)])),
  }
}

/** The changes in the store at the moment when an answer is about to replace it. */
interface Snapshot {
  removed: RepairPosition[]
  changed: RepairPosition[]
  overwrites: ItaliaOverwrite[]
  /** The server's keys before the answer. */
  keys: ReadonlySet<unknown>
  /** The position as the server got it, by which it is known there. */
  asSent(position: RepairPosition): RepairPosition | undefined
  /** The server took the position over as it is. */
  isTaken(position: RepairPosition): boolean
}

/** Without a call that took changes along, or when the server refused them, every change counts as made since. */
export function takeSnapshot(sent?: SentPositions, isRefused = false): Snapshot {
  const { allPositions, newPositions, modifiedPositions, removedPositions, italiaOverwrites } = positionsData
  const { STATE_ORIGINAL, STATE_REMOVED } = positionsData
  const asSent = (position: RepairPosition) => sent?.positions.get(position.internalId!)
  // A new position that was removed again is in no list, but the server got to know it meanwhile.
  const forgotten = allPositions.filter(
    (position) => position.internalState === STATE_REMOVED && !position.lnr && asSent(position),
  )
  const isUnsent = (overwrite: ItaliaOverwrite): boolean =>
    sent && !isRefused
      ? sent.overwrites.get(overwrite) !== JSON.stringify(overwrite)
      : overwrite.internalState !== STATE_ORIGINAL
  return {
    removed: [...new Set([...removedPositions, ...forgotten])],
    changed: [...modifiedPositions, ...newPositions],
    overwrites: (italiaOverwrites ?? []).filter(isUnsent),
    keys: new Set(allPositions.map(({ lnr }) => lnr).filter(Boolean)),
    asSent,
    isTaken: (position) => !isRefused && asSent(position) === position,
  }
}

/** Puts the changes of the snapshot onto the positions that the answer brought. */
export function migratePositionChanges(snapshot: Snapshot): void {
  const claimed = new Set<RepairPosition>()
  /** Positions that the server keeps for others of the snapshot are not free. */
  const isFree = (stored: RepairPosition): boolean => !claimed.has(stored) && !snapshot.keys.has(stored.lnr)
  const claim = (stored: RepairPosition | null): RepairPosition | null => {
    if (stored) claimed.add(stored)
    return stored
  }
  const findByOperation = (position: RepairPosition) => findSameOperation(snapshot.asSent(position) ?? position, isFree)

  // Removals come first: the same operation may have been added again.
  for (const position of snapshot.removed) {
    const stored = claim(position.lnr ? findByKey(position) : findByOperation(position))
    removeAsKnown(stored?.internalId)
  }
  for (const position of snapshot.changed) {
    const stored = claim(findByKey(position) ?? findByOperation(position))
    if (!stored) {
      addPosition({ ...position }, true)
    } else if (!snapshot.isTaken(position)) {
      const copy = copyForEditing(stored)
      overlay(copy, position, Object.keys(positionsData.emptyPosition))
      modifyPosition(copy, true)
    }
  }
  mergeItaliaOverwrites(snapshot.overwrites)
}
