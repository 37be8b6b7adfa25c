/** The insurers' times of one side. Every cell and heading is a button; a phone shows the table turned, so that all of it fits. */
import { markup, type Markup } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { replacement, type Code, type Mark, type RowCode } from './levels.ts'
import type { Selection } from './selection.ts'

/**
 * A replacement has no row of its own; its time stands in the repair's row, as `ownerOf` tells.
 */
const rowCodes: readonly RowCode[] = ['A', 'I', 'L']
/**
 * A cell's number is three times the index of its difficulty plus the index of its range. Cell 5
 * is thus 'medium' (5 / 3 rounded down is 1) with 'timeMax' (5 % 3 is 2).
 */
const difficulties = ['easy', 'medium', 'hard']
const ranges = ['timeMin', 'timeAvg', 'timeMax']

const markClasses: Record<Mark, string> = {
  selected: 'zidAdItaliaRcRowSelected',
  outOfRange: 'zidAdItaliaRcRowSelectedOutOfRange',
  invalid: 'zidAdItaliaRcRowSelectedInvalid',
}

const text = (name: string): string => message(`zozavarudu.lbl.italia.${name}`)
const titleOf = (code: RowCode): string => text(`repairCodes.info.${code}`)
const columnName = (cell: number): string =>
  cell === replacement ? text('replace') : `${text(difficulties[Math.floor(cell / 3)]!)}, ${text(ranges[cell % 3]!)}`

/** Whose time a cell holds. */
const ownerOf = (code: RowCode, cell: number): Code => (code === 'I' && cell === replacement ? 'E' : code)

/**
 * Only a missing time gives an empty text; 0 is formatted like any other.
 */
export const formatHundredths = (time: number | undefined): string =>
  time === undefined ? '' : formattingHelper.formatTimeUnits(time / 100, false, 'hours', 'hours')

/**
 * Begins with a blank, as it is put directly behind a tag name or another attribute.
 */
const place = (row: number | string, column: number | string): Markup =>
  markup` style="--row: ${row}; --column: ${column}"`
const bothHeadings = '1 / span 2'

/**
 * The headings take rows 1 and 2, the titles column 1. Hence the offsets: cell 4 of the repair,
 * whose index is 1, lies in row 4 and column 6. The columns are counted from the times of 'A', so
 * the other codes need times for the same cells.
 */
export function drawTimesTable({ times }: Selection, isLocked: boolean): Markup {
  const lock = (isEmpty = false) => (isLocked || isEmpty) && markup` disabled`
  const cells = [...times.A.keys()]
  const heading = (cell: number): Markup =>
    markup`<button type="button" data-cell="${cell}" aria-label="${columnName(cell)}"${place(
      cell === replacement ? bothHeadings : 2,
      cell + 2,
    )}${lock()}>${text(cell === replacement ? 'replace' : ranges[cell % 3]!)}</button>`
  // A cell without a time is locked even when the table is not, so an empty time cannot be taken
  // from it.
  const row = (code: RowCode, index: number): Markup =>
    markup`<button type="button" data-code="${code}"${place(index + 3, 1)}${lock()}>${titleOf(code)}</button>${cells.map(
      (cell) => {
        const time = formatHundredths(times[ownerOf(code, cell)][cell])
        const name = ownerOf(code, cell) === 'E' ? columnName(cell) : `${titleOf(code)}, ${columnName(cell)}`
        return markup`<button type="button" data-code="${code}" data-cell="${cell}" aria-label="${name}${colon()} ${time}"${place(
          index + 3,
          cell + 2,
        )}${lock(!time)}>${time}</button>`
      },
    )}`
  // Each difficulty spans its three ranges: the second, with index 1, starts at column 5.
  return markup`<div class="zidAdItaliaTimes" role="group" aria-label="${text('insuranceTimes')}"><span${place(
    bothHeadings,
    1,
  )}>${text('insuranceTimes')}</span>${difficulties.map(
    (name, index) => markup`<span${place(1, `${3 * index + 2} / span 3`)}>${text(name)}</span>`,
  )}${cells.map(heading)}${rowCodes.map(row)}</div>`
}

/** A row title has no cell, a column heading no code. */
function addressOf({ dataset }: HTMLElement): { code?: RowCode; cell?: number } {
  // The text is tested, not the number. '0' is a true value, so the first cell is not mistaken for
  // a title.
  return { code: dataset.code as RowCode | undefined, cell: dataset.cell ? Number(dataset.cell) : undefined }
}

export function tap(selection: Selection, button: HTMLElement): void {
  const { code, cell } = addressOf(button)
  if (cell === undefined) selection.tapTitle(code!)
  else if (code) selection.tapCell(code, cell)
  else if (cell === replacement) selection.tapReplacement()
  else selection.tapColumn(cell)
}

/**
 * Sets every state anew from the `Selection`, so marks of an earlier choice disappear. During a
 * replacement no row title is pressed, even though removal and paint are selected.
 */
export function showMarks(table: HTMLElement, { marks, selected, isReplaced }: Selection): void {
  for (const button of table.querySelectorAll('button')) {
    const { code, cell } = addressOf(button)
    if (cell === undefined) button.ariaPressed = String(!isReplaced && selected.has(code!))
    else if (code) {
      // A time outside the range or an unreadable one gets its colour, but does not count as
      // pressed.
      const mark = marks[ownerOf(code, cell)]?.[cell]
      button.className = mark ? markClasses[mark] : ''
      button.ariaPressed = String(mark === 'selected')
    } else if (cell === replacement) button.ariaPressed = String(isReplaced)
  }
}
