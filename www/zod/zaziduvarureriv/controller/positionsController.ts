/*
 * Gathers the functions that create, change, save and restore repair positions into one object, so
 * that callers need not know which module does the work. The object holds references taken once
 * when the module loads and adds no logic or state of its own; a call goes straight to the
 * function in its module. Most members are picked one by one from namespace imports, so a function
 * newly exported there stays out of reach through this object until it is listed here as well.
 */
import { handleTemporaryPartPositions } from './positionsController/commit.ts'
import { indexOfItaliaOverwrite, removeFromItaliaOverwrite } from './positionsController/italiaOverwrites.ts'
import { getSaveData, hasModifications, restoreSavedData } from './positionsController/modificationsRecord.ts'
import * as newPositions from './positionsController/newPositions.ts'
import * as repairCodes from './positionsController/repairCodes.ts'
import * as store from './positionsController/store.ts'
import * as workingCopies from './positionsController/workingCopies.ts'

/** The only writer of the repair positions. */
export const positionsController = {
  conflictingRcs: repairCodes.conflictingRcs,
  requiredRcs: repairCodes.requiredRcs,
  getConflictingRcs: repairCodes.getConflictingRcs,
  checkRcExists: repairCodes.checkRcExists,
  createSelInfo: repairCodes.createSelInfo,

  createNewDefaultPosition: newPositions.createNewDefaultPosition,
  createNewManualPosition: newPositions.createNewManualPosition,
  setDvnDataToPosition: newPositions.setDvnDataToPosition,
  updatePartNameAndZodInfo: newPositions.updatePartNameAndZodInfo,

  addPosition: store.addPosition,
  getPositionForModification: store.getPositionForModification,
  modifyPosition: store.modifyPosition,
  removePosition: store.removePosition,
  removeAllPositionsOfGroup: store.removeAllPositionsOfGroup,
  removeSuppressedPositions: store.removeSuppressedPositions,
  handlePosition: store.handlePosition,

  getSaveData,
  hasModifications,
  restoreSavedData,
  indexOfItaliaOverwrite,
  removeFromItaliaOverwrite,

  createTemporaryPartPosition: workingCopies.createTemporaryPartPosition,
  activateTemporaryPosition: workingCopies.activateTemporaryPosition,
  deactivateTemporaryPosition: workingCopies.deactivateTemporaryPosition,
  isTemporaryPositionSelected: workingCopies.isTemporaryPositionSelected,
  isGroupSelected: workingCopies.isGroupSelected,
  getConflictingPositionRcs: workingCopies.getConflictingPositionRcs,
  hasConflictingPositions: workingCopies.hasConflictingPositions,
  removeConflictingPositions: workingCopies.removeConflictingPositions,
  checkRequiredPositions: workingCopies.checkRequiredPositions,
  copyLacquerData: workingCopies.copyLacquerData,
  handleTemporaryPartPositions,
}

/**
 * Merges the controller into the Modules interface under its string key, for type checking only:
 * nothing is loaded or registered by it. Because the type is taken from the object itself, a
 * member added or removed above changes the declared type without a second edit. The key is plain
 * text, so a renaming has to be carried through wherever the same string is used.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.controller.positionsController': typeof positionsController
  }
}
