/*
 * Makes the cells of the result tables and fills them. addCell appends an empty cell with its
 * class and width; fillListCell then gives a cell of a list row its content, emphasis and link.
 * The order matters there: filling replaces what the cell holds, the link wraps what it finds, and
 * the optional note and the combination button are added after that. Links appear only where the
 * host has set a hook on the shared renderer.
 */
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { FieldDefault, ResultRow, RowStyle } from '../../model/records.ts'
import { combinationButton } from './combinations.ts'
import { renderer } from './state.ts'

export interface Column extends FieldDefault {
  /**
   * Serves as the key into the row, as a class name and as the key into links.
   */
  field: string
  /** In the layout's list, where fields without a column count too. */
  position: number
  heading: Markup | null
  headingText: string
}

export function addCell(row: HTMLTableRowElement, column: FieldDefault, tag: 'td' | 'th' = 'td'): HTMLTableCellElement {
  const cell = row.appendChild(document.createElement(tag))
  if (column.class) cell.className = column.class
  if (column.width) cell.setAttribute('width', column.width)
  return cell
}

/**
 * Null becomes a non-breaking space and the mark data-empty. An escaped text such as "a &lt; b"
 * holds an "&" and so goes to the parser; otherwise its escapes would be shown literally.
 */
export function fillCell(cell: HTMLElement, content: Markup | null): void {
  const html = content?.toString() ?? '\u00A0'
  // Nearly all of the thousands of cells are plain text, which needs no parser.
  if (content && /[<&]/.test(html)) setMarkup(cell, content)
  else cell.textContent = html
  if (!content) cell.dataset.empty = ''
}

export function styleCell(cell: HTMLElement, { bold, overline, underline }: RowStyle): void {
  if (bold) cell.classList.add('calcResultBold')
  if (overline) cell.classList.add('calcResultOverline')
  if (underline) cell.classList.add('calcResultUnderline')
}

/** The whole cell takes the tap. */
function makeLink(cell: HTMLElement, hintKey: string, follow: () => void): void {
  const link = Object.assign(document.createElement('span'), { className: 'calcResultLink', role: 'link', tabIndex: 0 })
  // Moves the existing nodes into the link, so the cell must be filled before this.
  link.append(...cell.childNodes)
  cell.append(link)
  cell.title = message(hintKey)
  cell.addEventListener('click', follow)
  // A span does not react to the keyboard by itself, so Enter is handled here.
  link.addEventListener('keydown', (event) => event.key === 'Enter' && follow())
}

function linkDvn(cell: HTMLElement, number: string | number): void {
  const dvn = Number.parseInt(String(number), 10)
  // The texts "0" and "abc" give 0 and NaN, and neither is linked. Comparing with false lets a
  // missing check function, which yields undefined, count as consent.
  if (!dvn || !renderer.dvnLinkFunction || renderer.dvnLinkCheckFunction?.(dvn) === false) return
  makeLink(cell, 'vehicleRepair.lbl.search.show', () => renderer.dvnLinkFunction?.(dvn))
}

/**
 * Hands over the whole row and not just the number, so the host can use its internal fields.
 */
function linkPartNo(cell: HTMLElement, row: ResultRow): void {
  if (!renderer.partNoLinkFunction || renderer.partNoLinkCheckFunction?.(row) === false) return
  makeLink(cell, 'vehicleRepair.lbl.sparePartsSearchTitle', () => renderer.partNoLinkFunction?.(row))
}

const linkOwnText = (cell: HTMLElement): void => linkDvn(cell, cell.textContent)

/** For cells that have a text. */
const links: Record<string, ((cell: HTMLElement, row: ResultRow) => void) | undefined> = {
  // The internal number comes first, because the shown text may be missing or formatted.
  processNo: (cell, row) => linkDvn(cell, row.processNoInternal ?? cell.textContent),
  processNoProtocol: linkOwnText,
  processNoRemoved: linkOwnText,
  processNoContaining: linkOwnText,
  partNo: linkPartNo,
}

export function fillListCell(cell: HTMLElement, column: Column, row: ResultRow, text: Markup | null): void {
  const { field } = column
  if (column.class) cell.classList.add(field)
  // Where there is no room for a table, each value stands behind the heading of its column.
  cell.setAttribute('data-label', column.headingText)
  // An indented column gets no bold or lines, even in a row that asks for them.
  if (field.includes('Indent')) cell.classList.add('calcResultIndent')
  else
    styleCell(cell, {
      bold: row.row_bold === 'true',
      overline: row.row_overline === 'true',
      underline: row.row_underline === 'true',
    })

  // A row may have an internal number but no shown one. It then appears greyed, and as it counts
  // as content it can still become a link.
  const hasHiddenDvn = field === 'processNo' && !text && row.processNoInternal
  const content = hasHiddenDvn ? markup`<span class="calcResultGrayed">${row.processNoInternal}</span>` : text
  fillCell(cell, content)
  // An empty cell never becomes a link, even if the host could follow one.
  if (content) links[field]?.(cell, row)
  if (field === 'totalSum') cell.id = 'totalSum'
  // Number() accepts both 1 and "1", as the field may be either.
  if (field === 'description' && Number(row.optional) === 1)
    cell.append(` (${message('vehicleRepair.lbl.optionalNotIncluded')})`)
  if (field === 'description' && row.isCombi) cell.append(document.createElement('br'), combinationButton(row.isCombi))
}
