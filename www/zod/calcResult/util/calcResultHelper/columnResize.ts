/** Dragging the border between two header cells, with the mouse or a finger. */
import { createElement, markup } from '../../../global/markup.ts'

/**
 * In pixels, and for both cells beside the border.
 */
const narrowest = 20

const headOf = (table: HTMLTableElement): HTMLTableCellElement[] => [...(table.tHead?.rows[0]?.cells ?? [])]

/** Each row is a grid of its own, which takes the widths of the header from the table. */
function shareWidths(table: HTMLTableElement): void {
  // Cells without a width share the remaining space: a header of "60px" and one cell without a
  // width give "60px minmax(0, 1fr)".
  const widths = headOf(table).map((cell) => cell.getAttribute('width') ?? 'minmax(0, 1fr)')
  table.style.setProperty('--columns', widths.join(' '))
}

export function columnResize(press: PointerEvent): void {
  // The handle sits in the cell to the right of the border. That cell has a left neighbour, since
  // addColumnResize gives the first cell no handle.
  const right = (press.target as Element).closest('th')!
  const left = right.previousElementSibling as HTMLElement
  const [leftWidth, rightWidth] = [left.offsetWidth, right.offsetWidth]
  const cover = document.body.appendChild(createElement(markup`<div id="resizeFiller"></div>`))
  // One abort takes off the three listeners of this drag together.
  const dragging = new AbortController()
  press.preventDefault()

  // A cell without a width takes what the others leave.
  const resize = (cell: HTMLElement, width: number): unknown =>
    cell.hasAttribute('width') && cell.setAttribute('width', `${width}px`)
  const follow = (event: PointerEvent): void => {
    event.stopPropagation()
    // What one cell gains the other loses, so their sum stays the same. With cells of 100 and 60
    // pixels the shift stays between -80 and 40.
    const shift = Math.min(Math.max(event.clientX - press.clientX, narrowest - leftWidth), rightWidth - narrowest)
    resize(left, leftWidth + shift)
    resize(right, rightWidth - shift)
    shareWidths(right.closest('table')!)
  }
  const end = (event: PointerEvent): void => {
    event.stopPropagation()
    dragging.abort()
    cover.remove()
  }
  // Capturing at the document lets the drag see these events before the elements inside it, and
  // stopPropagation then keeps them from going further.
  const options = { capture: true, signal: dragging.signal }
  document.addEventListener('pointermove', follow, options)
  document.addEventListener('pointerup', end, options)
  document.addEventListener('pointercancel', end, options)
}

export function addColumnResize(table: HTMLTableElement): void {
  shareWidths(table)
  for (const cell of headOf(table)) {
    const content = createElement(markup`<div class="${cell.className} calcResultTableHeader"></div>`)
    if (cell.cellIndex > 0) {
      const handle = content.appendChild(createElement(markup`<div class="calcResultResizableCol"></div>`))
      handle.addEventListener('pointerdown', columnResize)
    }
    // Moves the nodes instead of copying them, so the handle stays first and the title follows it.
    // The class has gone to the inner div already.
    content.append(...cell.childNodes)
    cell.removeAttribute('class')
    cell.append(content)
  }
}
