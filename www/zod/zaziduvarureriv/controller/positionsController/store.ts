/**
 * The changes of the position store. Without the batch flag each operation reports the change to the event coordinator; who
 * changes several positions passes it and reports once.
 */
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { isSelected, positionsData } from '../../model/positionsData.ts'
import type { Dvn, EditablePosition, GroupKey, Maybe, RepairCode, RepairPosition } from '../../model/records.ts'
import { guaranteeGoodwillSystemController } from '../guaranteeGoodwillSystemController.ts'
import { eventCoordinator, reportInternalError, tellUser } from '../neighbours.ts'
import { copyForEditing, isEditable, ownMembers, rememberOrigin, storedPositionOf, toRecord } from './copies.ts'
import { takePlaceOf } from './extensions.ts'
import {
  enterIndexes,
  groupsOfChangedPosition,
  groupsOfNewPosition,
  isKindWithDvn,
  leaveIndexes,
  releasePressMethod,
  removeFrom,
  replaceIn,
  sortTypeLists,
} from './indexes.ts'
import { inPlaceOfFlatAmount, removeFromItaliaOverwrite, yieldToPosition } from './italiaOverwrites.ts'

let refusalShown = false

/** A calculation that may only be viewed is never changed. The user is told once for all that one action asked for. */
export function isRefused(): boolean {
  if (!configurationData.readOnly) return false
  if (!refusalShown) {
    refusalShown = true
    setTimeout(() => (refusalShown = false))
    tellUser('vehicleRepair.message.readOnly')
  }
  return true
}

function report(batch: Maybe<boolean>): void {
  if (!batch) eventCoordinator().positionsModified(false)
}

/** Keeps the very record that it is given. */
export function addPosition(position: RepairPosition, batch?: boolean): void {
  if (isRefused()) return
  const { allPositions, currentPositions, newPositions, STATE_NEW } = positionsData
  const record = toRecord(position)
  delete record.lnr
  record.internalState = STATE_NEW
  record.internalId = allPositions.length
  for (const list of [allPositions, currentPositions, newPositions]) list.push(record)
  enterIndexes(record, groupsOfNewPosition(record))
  if (record !== position) rememberOrigin(position, record)
  yieldToPosition({ type: record.type }, record)
  if (isKindWithDvn(record)) removeSuppressedPositions(record.processNumber, record.repairCode)
  report(batch)
}

export function getPositionForModification(internalId: number): EditablePosition | null {
  const position = positionsData.allPositions[internalId]
  if (!position) {
    reportInternalError('Internal error! Position does not exist.')
    return null
  }
  if (position.internalState === positionsData.STATE_REMOVED) {
    reportInternalError('Internal error! Position already removed.')
    return null
  }
  return copyForEditing(position)
}

/** Changes some members of a stored position. Reports nothing. */
export function changePosition({ internalId }: RepairPosition, change: Partial<RepairPosition>): void {
  const copy = getPositionForModification(internalId!)
  if (copy) modifyPosition(Object.assign(copy, change), true)
}

/** The lists from which the next save is made. */
function noteChange(former: RepairPosition, record: RepairPosition): void {
  const { newPositions, modifiedPositions, removedPositions, STATE_NEW, STATE_MODIFIED, STATE_REMOVED } = positionsData
  // A position that was added and removed again is unknown to the server, so it comes back as a new one.
  const isUnknown = former.internalState === STATE_REMOVED && !removeFrom(removedPositions, former)
  const isNew = former.internalState === STATE_NEW || isUnknown
  record.internalState = isNew ? STATE_NEW : STATE_MODIFIED
  replaceIn(isNew ? newPositions : modifiedPositions, record)
}

/** Puts a record in the place of a stored position. Which position it is for the server stays with the place. */
export function replacePosition(former: RepairPosition, record: RepairPosition): void {
  record.internalId = former.internalId
  if (former.lnr) record.lnr = former.lnr
  else delete record.lnr
  record.modTs = Date.now()
  leaveIndexes(former)
  positionsData.allPositions[former.internalId!] = record
  replaceIn(positionsData.currentPositions, record)
  enterIndexes(record, groupsOfChangedPosition(record))
  sortTypeLists(record)
  releasePressMethod(former)
  noteChange(former, record)
}

/** A typed line has one time, in whichever table it is changed. For a part, work entered by hand beats an earlier insurers' time. */
function outdatesItalianTime(former: RepairPosition, now: RepairPosition): boolean {
  const isChanged = (member: string): boolean => (now[member] ?? null) !== (former[member] ?? null)
  if (!Number.isFinite(former.italiaTime) || isChanged('italiaTime')) return false
  if (!former.processNumber) return isChanged('time')
  return (
    Boolean(now.manualWorkTime) && ['manualWorkTime', 'time', 'workFlatRate', 'supplementDifficulty'].some(isChanged)
  )
}

/** What extended a repair takes its place, and paint that came with the work follows it. */
function fillPlaceOf(former: RepairPosition): void {
  for (const copy of takePlaceOf(former, positionsData.getPositionsAt(former)))
    if (copy.internalState === positionsData.STATE_REMOVED) removePosition(copy.internalId, true)
    else modifyPosition(copy, true)
}

export function modifyPosition(copy: RepairPosition, batch?: boolean): void {
  if (isRefused()) return
  if (!('modified' in copy)) reportInternalError('Internal error! Invalid object passed for modification.')
  else if (!copy.modified) return

  const { oldProcessName } = copy as EditablePosition
  if (oldProcessName && oldProcessName !== copy.processName) {
    console.error('Renaming manual positions should be done be deleting the old and adding the new position!')
  }
  const { modified: _, oldProcessName: __, ...record } = toRecord(copy)
  const former = storedPositionOf(copy)
  if (former) {
    if (outdatesItalianTime(former, record as RepairPosition)) {
      delete record.italiaTime
      delete record.italiaWorkLevel
    }
    if (Number.isFinite(record.italiaTime) && record.italiaTime !== former.italiaTime)
      Object.assign(record, inPlaceOfFlatAmount(record as RepairPosition, record))
    yieldToPosition(former, record as RepairPosition)
    replacePosition(former, record as RepairPosition)
    if (former.repairCode !== record.repairCode) fillPlaceOf(former)
  } else addPosition(record as RepairPosition, true)
  rememberOrigin(copy, record as RepairPosition)
  report(batch)
}

function takeOut(position: RepairPosition): void {
  const { newPositions, modifiedPositions, removedPositions, STATE_NEW, STATE_REMOVED } = positionsData
  removeFrom(positionsData.currentPositions, position)
  leaveIndexes(position)
  releasePressMethod(position)
  removeFrom(newPositions, position)
  removeFrom(modifiedPositions, position)
  if (position.internalState !== STATE_NEW) removedPositions.push(position)
  position.internalState = STATE_REMOVED
  if (isKindWithDvn(position)) removeSuppressedPositions(position.processNumber, position.repairCode)
  removeFromItaliaOverwrite(position.processNumber, position.processName, position.repairCode, true)
  yieldToPosition(position)
}

/**
 * For a removal whose consequences are known, such as a dialog's or one of an earlier session. False when there was nothing to remove.
 */
export function removeAsKnown(internalId: Maybe<number>): RepairPosition | false {
  if (isRefused()) return false
  const position = positionsData.allPositions[internalId ?? -1]
  if (!isSelected(position)) return false
  takeOut(position)
  return position
}

/** False when there was nothing to remove. */
export function removePosition(internalId: Maybe<number>, batch?: boolean): RepairPosition | false {
  const position = removeAsKnown(internalId)
  if (!position) return false
  fillPlaceOf(position)
  report(batch)
  return position
}

/** A position chosen by the user ends the suppression of the one that the calculation would add by itself. */
export function removeSuppressedPositions(dvn: Maybe<Dvn>, repairCode: Maybe<RepairCode>): void {
  if (!dvn || !repairCode) return
  const isSuppressed = (position: RepairPosition): boolean =>
    (position.processNumber === dvn && position.repairCode === repairCode) ||
    (position.parentProcessNumber === dvn && position.parentRepairCode === repairCode)
  const suppressions = positionsData.positionsByInputType[inputTypes.REMOVED] ?? []
  for (const { internalId } of suppressions.filter(isSuppressed)) removePosition(internalId, true)
}

export function removeAllPositionsOfGroup(group: GroupKey): void {
  if (isRefused()) return
  const positions = positionsData.positionsByGroup[group]?.slice() ?? []
  for (const position of positions) {
    removePosition(position.internalId, true)
    guaranteeGoodwillSystemController.removeSelectionForDvn(position.processNumber)
  }
  report(false)
}

export function overlay(copy: EditablePosition, values: RepairPosition, members = Object.keys(values)): void {
  for (const member of members) if (!ownMembers.has(member)) copy[member] = values[member]
}

/**
 * Takes over one position from a dialog, whether it was removed, changed or made there. The store gets a record of its own, so that
 * the dialog may go on editing. Answers whether something changed.
 */
export function handlePosition(position: RepairPosition): boolean {
  if (isRefused()) return false
  const isNumbered = (position.internalId ?? null) !== null
  const stored = isNumbered ? storedPositionOf(position) : positionsData.getExistingPosition(position)
  if (position.internalState === positionsData.STATE_REMOVED) return Boolean(removeAsKnown(stored?.internalId))
  if (isNumbered && isEditable(position)) {
    modifyPosition(position, true)
    return position.modified
  }
  if (stored) {
    const copy = getPositionForModification(stored.internalId!)
    if (!copy) return false
    overlay(copy, toRecord(position))
    modifyPosition(copy, true)
    return copy.modified
  }
  const record = structuredClone(toRecord(position))
  addPosition(record, true)
  rememberOrigin(position, record)
  return true
}
