/*
 * Takes the edits of the table over into the store, removes selected positions and opens one for
 * editing in the dialog. Until then edits live in modifiedPositions, fieldStates and the inputs
 * themselves. Saving first ends the typing, then checks for errors, spreads new names among dents
 * and their paint, commits, and clears the edits before the coordinator is told. Any error stops
 * it before the store is touched, and the user gets a list of what is wrong.
 */
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { tellUser } from '../../controller/neighbours.ts'
import { isEditable, storedPositionOf } from '../../controller/positionsController/copies.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { browserData } from '../../model/browserData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe, RepairPosition } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { findErrors } from './editing.ts'
import { endSearch, showRows } from './filtering.ts'
import { endTyping } from './keptInput.ts'
import { askForName, isBlank, isNewRow, pointOutMissing } from './newRows.ts'
import { isUpToDate } from './showing.ts'
import { manualTable, noEdits, type ManualTable } from './types.ts'

const controller = () => use('zod.controller.positionsController')
const coordinator = () => use('zod.controller.mainEventController')

function describeErrors(internalId: number): string {
  const line = formattingHelper.formatMessage('vehicleRepair.lbl.positions.error.line', [internalId + 1])
  const name = manualTable.processNames[internalId]
  const heading = name ? `${line} (${name})` : line
  return [heading, ...findErrors(manualTable.getPosById(internalId))].join('\n')
}

const listErrors = (): string[] =>
  manualTable.errorPositions
    .filter((id) => !isBlank(id))
    .toSorted((first, second) => first - second)
    .map(describeErrors)

export function showErrors(): void {
  const { element } = manualTable
  // Filter and search are lifted first, because a hidden row could neither be seen nor scrolled
  // to.
  manualTable.selectedTypes = []
  endSearch()
  showRows()
  manualTable.updateFilterButtons()
  pointOutMissing(true)
  element!.querySelector('.zidAdInputInvalid')?.scrollIntoView({ block: 'center' })
  tellUser(`*${[message('vehicleRepair.lbl.positions.errors'), ...listErrors()].join('\n\n')}`)
}

/** The description is the identity of a position without part. */
const isRenamed = (position: RepairPosition): boolean =>
  !position.processNumber && position.processName !== storedPositionOf(position)?.processName

const isHail = (position: Maybe<RepairPosition>): position is RepairPosition =>
  position?.type === inputTypes.HAIL_DAMAGE

/** Dents and their paint find each other by the description. */
function renameTogether(): void {
  // The list is complete before the loop starts, so positions added to the modified ones meanwhile
  // are not visited themselves. Work that the user has renamed separately keeps its own name. This
  // must run before commit, which treats renamed positions differently.
  for (const renamed of Object.values(manualTable.modifiedPositions).filter((own) => isHail(own) && isRenamed(own))) {
    const stored = storedPositionOf(renamed)
    for (const other of Object.values(stored ? positionsData.getPositionsAt(stored) : {}).filter(isHail)) {
      const changed = manualTable.addToModifiedPosition(other)
      if (!isRenamed(changed)) changed.processName = renamed.processName
    }
  }
}

/**
 * A renamed position without a part number can't simply be modified, since its name identifies it:
 * it is removed and added again. If two positions swap the names A and B, both are removed before
 * either is added, so neither meets the other's old record.
 */
function commit(positions: RepairPosition[]): void {
  const added = positions.filter((position) => !isEditable(position) || isRenamed(position))
  // All old names are free before a new one is taken.
  for (const position of added)
    if (isEditable(position)) controller().removePosition(storedPositionOf(position)?.internalId, true)
  for (const position of positions) if (!added.includes(position)) controller().modifyPosition(position, true)
  for (const position of added) controller().addPosition(position, true)
}

export const saving = {
  listErrors,

  saveModifications() {
    // Leaving the input makes the browser report its change, so the last typed text is part of
    // what is checked and saved.
    endTyping()
    if (manualTable.hasInputErrors()) {
      showErrors()
      return false
    }
    renameTogether()
    const edited = Object.values(manualTable.modifiedPositions)
    // isBlank looks at the modified positions and at the inputs, so new rows left empty must be
    // sorted out before the edits are cleared.
    const positions = edited.filter(({ internalId }) => !isBlank(internalId!))
    commit(positions)
    Object.assign(manualTable, noEdits())
    if (positions.length > 0) coordinator().positionsModified(true)
    // Blank rows were not saved but still stand in the table, so dropping one requires drawing
    // anew even if the store's records are the ones shown.
    if (positions.length < edited.length || !isUpToDate()) manualTable.updatePositions()
    return true
  },

  undoModifications: () => manualTable.updatePositions(true),

  deleteSelected() {
    endTyping()
    const positions = manualTable.selectedPositions.map(manualTable.getPosById)
    if (positions.length === 0) return true
    // This must be known before the loop, which deletes the entries by which new rows are
    // recognised.
    const hasNew = positions.some(isNewRow)
    for (const position of positions) {
      const internalId = position.internalId!
      // A new row exists only in the table, so there is nothing to remove from the store.
      if (!isNewRow(position)) controller().removePosition(storedPositionOf(position)?.internalId, true)
      delete manualTable.modifiedPositions[internalId]
      delete manualTable.fieldStates[internalId]
    }
    // Errors of deleted rows go with their states, before the check below decides whether the rest
    // can be saved.
    manualTable.errorPositions = manualTable.errorPositions.filter((id) => id in manualTable.fieldStates)
    // A new row that is given up ends the input in the others too.
    if (hasNew && !manualTable.hasInputErrors()) manualTable.saveModifications()
    coordinator().positionsModified(true)
    return true
  },

  editPosition(internalId) {
    const position = manualTable.getPosById(internalId)
    if (manualTable.hasModifications()) {
      // On the phone there is no button to save or undo, so what was typed is taken over.
      if (!browserData.mobileMode)
        return tellUser('vehicleRepair.lbl.positions.modifications', 'vehicleRepair.lbl.information')
      if (isBlank(internalId)) return askForName(position)
      if (!coordinator().submitModifications()) return
    }
    // The stored record is looked up after a possible save, which may have replaced or removed it.
    const stored = storedPositionOf(position)
    if (stored && stored.internalState !== positionsData.STATE_REMOVED) coordinator().showEditDialog(stored)
  },
} satisfies Partial<ManualTable>
