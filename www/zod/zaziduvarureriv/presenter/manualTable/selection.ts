/*
 * Lets the user select rows by their checkboxes or all visible ones at once. The list of numbers
 * in manualTable.selectedPositions is what counts: a click replaces that list, and showSelection
 * then brings classes, checkboxes and buttons into line with it.
 */
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import { getIdFromRow, getTableRows } from './rowCells.ts'
import { manualTable, type ManualTable } from './types.ts'

const checkboxOf = (row: Element): HTMLElement => row.querySelector<HTMLElement>('.zidAdDamageScopeButton')!
const selectAll = (): HTMLElement => manualTable.element!.querySelector<HTMLElement>('#minimal_selectAll')!
const visibleRows = (): HTMLTableRowElement[] => getTableRows().filter(({ hidden }) => !hidden)

function tick(checkbox: HTMLElement, isTicked: boolean): void {
  checkbox.dataset.checked = isTicked ? '1' : '0'
  checkbox.ariaChecked = String(isTicked)
}

/** Rows and their checkboxes follow the list of what is selected. */
function showSelection(): void {
  const { selectedPositions } = manualTable
  for (const row of getTableRows()) {
    const isSelected = selectedPositions.includes(getIdFromRow(row))
    row.classList.toggle('selected', isSelected)
    tick(checkboxOf(row), isSelected)
  }
  const rows = visibleRows()
  // An empty table would pass the test for every row, so at least one must be visible. The classes
  // tested here were set in the loop above.
  tick(selectAll(), rows.length > 0 && rows.every((row) => row.classList.contains('selected')))
  manualTable.updateButtons()
}

export function removeSelection(): void {
  if (manualTable.selectedPositions.length === 0) return
  manualTable.selectedPositions = []
  showSelection()
}

function toggle(checkbox: HTMLElement): void {
  const { selectedPositions } = manualTable
  if (checkbox === selectAll()) {
    // The checkbox still tells its state from before the click. Unticking clears the whole list,
    // including selected rows that a filter hides.
    manualTable.selectedPositions = checkbox.dataset.checked === '1' ? [] : visibleRows().map(getIdFromRow)
  } else {
    const id = getIdFromRow(checkbox)
    const others = selectedPositions.filter((each) => each !== id)
    // A shorter list means that the row was selected: from 3 and 5, a click on 5 leaves 3, while a
    // click on 7 gives 3, 5, 7.
    manualTable.selectedPositions = others.length < selectedPositions.length ? others : [...others, id]
  }
  showSelection()
}

export function listenToSelection(element: HTMLElement): void {
  const ariaLabel = message('vehicleRepair.lbl.positions.selectAll')
  Object.assign(selectAll(), { role: 'checkbox', ariaChecked: 'false', ariaLabel })
  // One listener on the surrounding element also serves rows that are drawn later.
  element.addEventListener('click', ({ target }) => {
    const checkbox = (target as Element).closest<HTMLElement>('.zidAdDamageScopeButton')
    if (checkbox) toggle(checkbox)
  })
}

export const selection = {
  isDeletePossible: () => manualTable.selectedPositions.length > 0 && !configurationData.readOnly,
} satisfies Partial<ManualTable>
