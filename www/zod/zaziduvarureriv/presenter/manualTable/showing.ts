/*
 * Draws the table from the store's current positions, with unsaved changes laid over them and new
 * rows added. updatePositions is the way to redraw while somebody is editing: it sets the input
 * aside, has showPositions rebuild the rows and puts the texts back. The records last drawn are
 * remembered, so that saving can tell whether a redraw is needed.
 */
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { modifiedClass } from '../damageScope/keptInput.ts'
import { fieldsInRow } from './columns.ts'
import { endSearch, showRows } from './filtering.ts'
import { keepInput } from './keptInput.ts'
import { isNewRow } from './newRows.ts'
import { coverName, createHtmlForRow, getIdFromRow, getTableRows, prefixOf } from './rowCells.ts'
import { manualTable, noEdits, type ManualTable } from './types.ts'
import { addWorkNumbers, compareNumbers, numberInput } from './workNumbers.ts'

const find = (id: string): HTMLElement => manualTable.element!.querySelector<HTMLElement>(`#${id}`)!

/** The records that the rows were drawn from. A changed position gets a new one. */
let shown: readonly RepairPosition[] = []

/**
 * Records are compared by identity and place, not by content, so a replaced record or another
 * order counts as out of date.
 */
export function isUpToDate(): boolean {
  const { currentPositions } = positionsData
  return (
    currentPositions.length === shown.length && currentPositions.every((position, index) => position === shown[index])
  )
}

function listPositions(): RepairPosition[] {
  const { modifiedPositions } = manualTable
  // The edited copy takes the place of its stored record. New rows are not in the store and follow
  // separately.
  const stored = positionsData.currentPositions.map((position) => modifiedPositions[position.internalId!] ?? position)
  return [...stored, ...Object.values(modifiedPositions).filter(isNewRow)]
}

function showTable(isShown: boolean): void {
  find('minimalNoValueTextDiv').hidden = isShown
  find('minimalFilter').hidden = !isShown
  find('minimalTableContainer').hidden = !isShown
}

export const showing = {
  getPosById: (internalId) => manualTable.modifiedPositions[internalId] ?? manualTable.positions[internalId]!,

  initRow(position) {
    const { checkModifications, fieldStates } = manualTable
    for (const field of fieldsInRow(position))
      inputHelper.initField(field, prefixOf(position), position, {
        changeCallback: checkModifications,
        isInTable: true,
      })
    coverName(position)
    // keepRow collects inputs by this class, so a number that was assigned but not saved survives
    // the next redraw.
    if (fieldStates[position.internalId!]?.workPositionNumber)
      numberInput(position.internalId!)?.classList.add(modifiedClass)
  },

  addRowToTable(position) {
    const row = createHtmlForRow(position)
    const body = find('minimalTable').querySelector('tbody')!
    let above = body.lastElementChild
    // The search goes upwards from the last row: with 1, 2 and 4 in the table, a 3 passes the 4
    // and lands after the 2. Equal numbers stop it, so the later row comes below.
    while (above && compareNumbers(manualTable.getPosById(getIdFromRow(above)), position) > 0)
      above = above.previousElementSibling
    if (above) above.after(row)
    else body.prepend(row)
    manualTable.positions[position.internalId!] = position
    manualTable.processNames[position.internalId!] = position.processName ?? ''
    manualTable.initRow(position)
    showTable(true)
  },

  showPositions(withoutChanges = false) {
    // Removing the rows can make the browser scroll up, so the place is noted before and restored
    // at the end.
    const { scrollTop } = manualTable.element!
    const listed = addWorkNumbers(listPositions(), withoutChanges)
    // A copy is kept, since a list that the store changes in place would otherwise always equal
    // itself.
    shown = [...positionsData.currentPositions]
    Object.assign(manualTable, { positions: {}, processNames: {} })
    for (const row of getTableRows()) row.remove()
    showTable(false)
    for (const position of listed.toSorted(compareNumbers)) manualTable.addRowToTable(position)
    showRows()
    // When filter and search leave no row visible, the search is ended and the rows are shown
    // again.
    if (getTableRows().every(({ hidden }) => hidden)) {
      endSearch()
      showRows()
    }
    manualTable.updateFilterButtons()
    manualTable.element!.scrollTop = scrollTop
  },

  updatePositions(withoutChanges) {
    // The texts are read from the old rows, so this must come before they are removed. It also
    // enters the edits under their new numbers, which is why discarding them follows only
    // afterwards.
    const restoreInput = keepInput()
    if (withoutChanges) Object.assign(manualTable, noEdits())
    if (!manualTable.displayed) return
    manualTable.showPositions(withoutChanges)
    // The inputs are found by id, so the new rows must already be in the document.
    if (!withoutChanges) restoreInput()
    manualTable.updateButtons()
  },
} satisfies Partial<ManualTable>
