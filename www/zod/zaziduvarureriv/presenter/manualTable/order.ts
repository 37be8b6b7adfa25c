/** Rows are put into another order by their buttons, or by dragging their first cell. Their numbers follow. */
import { configurationData } from '../../model/configurationData.ts'
import { getIdFromRow, getTableRows, rowId } from './rowCells.ts'
import { manualTable, statesOf, type ManualTable } from './types.ts'
import { numberInput, toNumber } from './workNumbers.ts'

/**
 * What stands in the input counts before the record, so a number that is typed but not yet taken
 * over is already seen. Rows without such an input are read from their position, and a missing
 * number becomes an empty text.
 */
function textIn(row: Element): string {
  const internalId = getIdFromRow(row)
  const text = numberInput(internalId)?.value ?? manualTable.getPosById(internalId).workPositionNumber
  return String(text ?? '').trim()
}

const numberIn = (row: Element): number | null => toNumber(textIn(row))
/** Such as "51 01 00" from a maker's list, which says more than a place. */
const hasListNumber = (row: Element): boolean => textIn(row) !== '' && numberIn(row) === null

/**
 * A row that already has the number is left alone, so it doesn't become modified merely because
 * its neighbours moved.
 */
function setWorkNumberValue(row: Element, number: number): void {
  if (numberIn(row) === number) return
  const internalId = getIdFromRow(row)
  const input = numberInput(internalId)
  if (input) {
    input.value = String(number)
    // Setting a value by script tells no listener, so the change is announced as if the user had
    // typed it.
    input.dispatchEvent(new Event('change', { bubbles: true }))
    return
  }
  // Some kinds of work have a place, though they show no number.
  const position = manualTable.getPosById(internalId)
  statesOf(position).workPositionNumber = 'M'
  manualTable.addToModifiedPosition(position).workPositionNumber = String(number)
  manualTable.updatePositionState(internalId)
}

/** The neighbour moves, so that the row's button keeps the focus. */
function exchange(internalId: number, side: 'previousElementSibling' | 'nextElementSibling'): void {
  const row = document.getElementById(rowId(internalId))!
  const neighbour = row[side]
  if (!neighbour) return
  if (side === 'nextElementSibling') row.before(neighbour)
  else row.after(neighbour)
  // Both numbers are read before either is written. Moving the row with 4 above the row with 3
  // gives it 3 and the neighbour 4. If either row has no plain number, the rows change places and
  // the numbers stay.
  const [own, other] = [numberIn(row), numberIn(neighbour)]
  if (own === null || other === null) return
  setWorkNumberValue(row, other)
  setWorkNumberValue(neighbour, own)
}

export const order = {
  moveUp: (internalId) => exchange(internalId, 'previousElementSibling'),
  moveDown: (internalId) => exchange(internalId, 'nextElementSibling'),
} satisfies Partial<ManualTable>

/**
 * A row with a list number keeps it but still uses up its place: with a first number of 1, three
 * rows of which the second has a list number end as 1, the list number, 3.
 */
function updateWorkNumberOrder(): void {
  const first = configurationData.fiWorkNumberSetting
  for (const [index, row] of getTableRows().entries()) if (!hasListNumber(row)) setWorkNumberValue(row, first + index)
}

export function initSortable(element: HTMLElement): void {
  const body = element.querySelector('tbody')!
  let dragged: HTMLTableRowElement | null = null
  let formerNext: Element | null = null

  body.addEventListener('dragstart', (event) => {
    const cell = event.target
    // Selected text or an image can be dragged too, but a row moves only by a cell.
    if (!(cell instanceof HTMLTableCellElement)) return
    dragged = cell.closest('tr')
    formerNext = dragged!.nextElementSibling
    event.dataTransfer!.effectAllowed = 'move'
    event.dataTransfer!.setDragImage(dragged!, 0, 0)
  })
  body.addEventListener('dragover', (event) => {
    const row = (event.target as Element).closest('tr')
    if (!dragged) return
    // Without this the browser refuses the drop, and the end of dragging would look like a
    // cancellation.
    event.preventDefault()
    if (!row || row === dragged) return
    const { top, height } = row.getBoundingClientRect()
    // The row moves while it is still being dragged. Over a row with top 100 and height 40, a
    // pointer at 115 puts it before, one at 125 after.
    if (event.clientY < top + height / 2) row.before(dragged)
    else row.after(dragged)
  })
  body.addEventListener('drop', (event) => event.preventDefault())
  body.addEventListener('dragend', ({ dataTransfer }) => {
    if (!dragged) return
    // Nothing accepted the drop, for instance after Escape, so the row returns to its former
    // place. A former last row has null as its next, which appends it.
    if (dataTransfer!.dropEffect === 'none') body.insertBefore(dragged, formerNext)
    else updateWorkNumberOrder()
    dragged = null
  })
}
