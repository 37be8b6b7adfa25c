/*
 * Turns the unsaved changes of a calculation into a record and replays such a record on freshly
 * loaded positions. Saving only reads the lists and row states that the store keeps. Replaying
 * goes through the store's own operations, so that its indexes and save lists are built up again:
 * removals first, then modifications, additions and at last the Italian rows.
 */
import { positionsData } from '../../model/positionsData.ts'
import type { ItaliaOverwrite, ModificationsRecord, RepairPosition } from '../../model/records.ts'
import { storedPositionOf } from './copies.ts'
import { mergeItaliaOverwrites } from './italiaOverwrites.ts'
import { addPosition, isRefused, removeAsKnown, replacePosition } from './store.ts'

/**
 * Drops only null and undefined: keys 5, null and 0 give [5, 0]. The replay skips a 0 later.
 */
const keysOf = (records: readonly { lnr?: number | null }[]): number[] =>
  records.map(({ lnr }) => lnr).filter((lnr) => lnr !== null && lnr !== undefined)

/** Holds the store's own lists, so it must be serialised before the store changes again. */
export function getSaveData(): ModificationsRecord {
  const { removedPositions, modifiedPositions, newPositions, STATE_ORIGINAL, STATE_MODIFIED, STATE_REMOVED } =
    positionsData
  const overwrites = positionsData.italiaOverwrites ?? []
  const stored = overwrites.filter(({ lnr }) => lnr)
  // A row without a key is unknown to the server, so once it is removed there is nothing to
  // report, and an untouched one is no change.
  const isUnsaved = ({ lnr, internalState }: ItaliaOverwrite): boolean =>
    !lnr && internalState !== STATE_REMOVED && internalState !== STATE_ORIGINAL
  return {
    removed: keysOf(removedPositions),
    modified: modifiedPositions,
    added: newPositions,
    italiaOverwritesRemoved: keysOf(stored.filter(({ internalState }) => internalState === STATE_REMOVED)),
    italiaOverwritesModified: stored.filter(({ internalState }) => internalState === STATE_MODIFIED),
    italiaOverwritesAdded: overwrites.filter(isUnsaved),
  }
}

export function hasModifications(): boolean {
  const { removedPositions, modifiedPositions, newPositions, italiaOverwrites } = positionsData
  return [removedPositions, modifiedPositions, newPositions, italiaOverwrites].some((list) => Boolean(list?.length))
}

/** A record stored on the device may outlive the upload of its positions; then they are here already. */
function restoreAdded(position: RepairPosition): void {
  // Only these kinds are looked up among the loaded positions; a position of another kind is added
  // in any case.
  const isIndexed = [positionsData.typesWithDvn, positionsData.typesWithManualPos].some((kinds) =>
    kinds.includes(position.type),
  )
  const known = isIndexed ? positionsData.getExistingPosition(position) : null
  // The match must have a server key and the same type. Otherwise it is different work on the same
  // part, and the position is added beside it.
  if (known?.lnr && known.type === position.type) replacePosition(known, position)
  else addPosition(position, true)
}

/** Replays a stored record on the freshly loaded positions; the contract may have been refreshed in between. */
export function restoreSavedData(record: Partial<ModificationsRecord>): void {
  if (isRefused()) return
  const { removed, modified, added, italiaOverwritesRemoved, italiaOverwritesModified, italiaOverwritesAdded } = record
  // Removals come before additions: an added position with the same part and code could otherwise
  // be matched with the one that is still to be removed.
  for (const lnr of removed ?? []) {
    const position = lnr && positionsData.allPositions.find((stored) => stored.lnr === lnr)
    if (position) removeAsKnown(position.internalId)
  }
  for (const position of modified ?? []) {
    // Where the changed position is gone, the change is not lost but comes back as a new position.
    const stored = storedPositionOf(position)
    if (stored) replacePosition(stored, { ...position })
    else addPosition({ ...position }, true)
  }
  for (const position of added ?? []) restoreAdded({ ...position })

  const { STATE_REMOVED } = positionsData
  const removedRows = (positionsData.italiaOverwrites ?? []).filter(
    ({ lnr }) => lnr && italiaOverwritesRemoved?.includes(lnr),
  )
  // The row stays in the list with this state, from which the next getSaveData reads its key as
  // removed.
  for (const overwrite of removedRows) overwrite.internalState = STATE_REMOVED
  mergeItaliaOverwrites([...(italiaOverwritesModified ?? []), ...(italiaOverwritesAdded ?? [])])
}
