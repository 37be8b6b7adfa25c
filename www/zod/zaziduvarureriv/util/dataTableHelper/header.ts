import { shareWidth, type ColumnSize, type WidthLimits } from './columnWidths.ts'

export const wrapperOf = (tableId: string): HTMLElement | null => document.getElementById(`${tableId}_wrapper`)

const headerCells = (wrapper: ParentNode): HTMLTableCellElement[] => [
  ...wrapper.querySelectorAll<HTMLTableCellElement>('thead :is(th, td)'),
]

/** Title and sort hint, as a screen reader tells them. */
const labelOf = (cell: Element): string =>
  (cell.querySelector('.dt-column-order')?.ariaLabel ?? cell.textContent).trim()

const tooltipMark = 'zidAdHeaderTooltips'

/** The sort hint changes with the order. */
export function updateHeaderTooltips(wrapper: Element): void {
  if (!wrapper.classList.contains(tooltipMark)) return
  for (const cell of headerCells(wrapper)) {
    const label = labelOf(cell)
    if (label) cell.dataset.title = label
  }
}

/** Shows the label of every column as a tooltip. */
export function addHeaderTooltips(tableId: string): void {
  const wrapper = wrapperOf(tableId)
  wrapper?.classList.add(tooltipMark)
  if (wrapper) updateHeaderTooltips(wrapper)
}

const widthOf = ({ target }: Event): number | undefined => (target as Element).closest<HTMLElement>('th')?.offsetWidth

let pressedWidth: number | undefined

const press = (event: Event): void => void (pressedWidth = widthOf(event))

function release(event: Event): void {
  if (pressedWidth !== undefined && pressedWidth !== widthOf(event)) event.stopPropagation()
  pressedWidth = undefined
}

/** The browser lets the user drag the corner of a header, and then takes it for a click, which would sort. */
export function keepOrderWhileResizing(header: HTMLElement): void {
  header.addEventListener('pointerdown', press)
  header.addEventListener('click', release, { capture: true })
}

const pixels = (size: string): number => Math.trunc(Number.parseFloat(size)) || 0

function measure(cell: HTMLTableCellElement): ColumnSize {
  const { minWidth, width, paddingLeft, paddingRight } = getComputedStyle(cell)
  return {
    index: Number(cell.dataset.dtColumn),
    width: pixels(minWidth) || pixels(width) || 15,
    spacing: pixels(paddingLeft) + pixels(paddingRight),
  }
}

/** Gives one column the width that the others leave; to be called whenever the table has another width than before. */
export function resizeColumns(tableId: string, limits: WidthLimits): void {
  const wrapper = wrapperOf(tableId)
  const table = wrapper?.querySelector('table')
  if (!wrapper || !table) return
  const cells = headerCells(wrapper)
  const sizes = cells.map(measure)
  const shared = shareWidth(table.offsetWidth, sizes, limits)
  cells.forEach((cell, place) => {
    const { index, width } = sizes[place]!
    if (index === limits.dynCol) return
    // From now on this is the least width of the column.
    if (pixels(cell.style.minWidth) === 0) cell.style.minWidth = `${width}px`
    const shareOf = shared?.columns.get(index)
    if (shareOf !== undefined) cell.style.width = `${shareOf}px`
  })
  if (!shared) return
  table.style.minWidth = `${shared.minWidth}px`
  if (shared.maxWidth !== null) wrapper.style.maxWidth = `${shared.maxWidth}px`
}
