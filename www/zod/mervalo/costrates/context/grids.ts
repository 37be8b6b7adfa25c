/** The list of sets, and the list of contexts that opens below one of its rows. */
import { format } from '../../../global/format.ts'
import { createElement, markup, noMarkup, type Markup } from '../../../global/markup.ts'
import { attrs } from '../../../global/templates.ts'
import { createGrid } from '../../../global/widgets/grid.ts'
import type { Grid, GridColumn } from '../../../global/widgets/gridTypes.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import type { SetContext, SetRow } from '../../administration/records.ts'
import { getHContext, positions } from './sets.ts'

const label = (name: string): string => message(`vehicleRepair.lbl.${name}`)
/**
 * The rows keep the order in which they are handed over, in both grids.
 */
const plainList = () => ({ ordering: false, emptyText: message('vehicleRepair.message.noGarageRule') })
const isDefault = ({ set }: SetRow): boolean => set.kzDefault === 1

/**
 * The shared `name` makes the browser keep at most one of the radios checked. `kzDefault` is
 * written beside `checked` because the checked state moves with a click while the attribute still
 * tells what was drawn.
 */
function radio(row: SetRow): Markup {
  const state = { checked: isDefault(row), kzDefault: Number(isDefault(row)) }
  const name = `${label('costRateDefault')}${colon()} ${row.set.benn}`
  return markup`<input type="radio" name="defaultCostRateRadio" class="editor-active" aria-label="${name}"${attrs(state)}>`
}

/**
 * The button depends on the first context of the row. A set without contexts, or whose first one
 * isn't active, gets an empty cell.
 */
function deleteButton(row: SetRow): Markup {
  if (getHContext(row)?.kzAktiv !== 1) return noMarkup
  return zavInstance.getChangeBtn(label('deleteGarageRule'), 'deleteEntity', null, isDefault(row))
}

/**
 * Adapts a function of the whole row to the signature of a column. The cell value is ignored, so
 * it also serves columns without `data`, such as those with buttons.
 */
const drawn = (draw: (row: SetRow) => Markup): Pick<GridColumn<SetRow>, 'render'> => ({
  render: (_cell, _purpose, row) => draw(row),
})

/**
 * A function, so that the labels are looked up when the grid is made and not when the module
 * loads. The first column has the button for a new set in its header and the one for changing a
 * set in its cells.
 */
const setColumns = (): GridColumn<SetRow>[] => [
  {
    width: '1%',
    title: zavInstance.getChangeBtn(label('newGarageRule'), 'newEntity'),
    ...drawn(() => zavInstance.getChangeBtn(label('modifyGarageRule'), 'modifyEntity')),
  },
  { width: '2%', ...drawn(deleteButton) },
  { data: 'set.lnr', visible: false },
  { width: '2%', className: 'details-control', ...drawn(() => zavInstance.getChangeBtn(label('contexts'), 'expand')) },
  { data: 'set.kzDefault', width: '3%', className: 'dt-center', title: label('costRateDefault'), ...drawn(radio) },
  {
    data: 'set.benn',
    title: label('designation'),
    ...drawn(({ set, parent }) => {
      // Only a set with a parent gets this line, which names the set it inherits from.
      const above = parent && markup`<small>${format(label('inheritsFrom'), parent.name)}</small>`
      return markup`<button type="button" class="setName">${set.benn}</button>${above}`
    }),
  },
]

export const createSetGrid = (table: HTMLTableElement, rows: SetRow[]): Grid<SetRow> =>
  createGrid(table, { ...plainList(), columns: setColumns(), rows, maxHeight: 260 })

/**
 * Shows the name at a position, else the raw value, else nothing. With values { 891: '12' } and no
 * names, the manufacturer column shows 12. An empty name counts as a name, because `??` passes
 * over only null and undefined.
 */
const positionColumn = (position: number, title: string): GridColumn<SetContext> => ({
  title: message(title),
  render: (_cell, _purpose, { positionNames, positionValues }) =>
    positionNames?.[position] ?? positionValues?.[position] ?? '',
})

const contextColumns = (): GridColumn<SetContext>[] => [
  { data: 'lnr', visible: false },
  {
    data: 'kzAktiv',
    title: label('costRateContextActive'),
    width: '60px',
    // For display only. Anything but the number 1 leaves the box unticked.
    render: (active) =>
      markup`<input type="checkbox" disabled aria-label="${label('costRateContextActive')}"${attrs({ checked: active === 1 })}>`,
  },
  { data: 'benn', title: label('designation') },
  positionColumn(positions.vehicleType, 'vehicleRepair.th.vehicleTypeName'),
  positionColumn(positions.manufacturer, 'vehicleRepair.th.vehicleManufacturerName'),
  positionColumn(positions.insurance, 'vehicleRepair.lbl.insurance'),
]

/** At most one is open. */
export function toggleContexts({ api }: Grid<SetRow>, element: HTMLTableRowElement, { lnr, contexts }: SetRow): void {
  // Read before the loop, which takes the class from this row too. Read afterwards it would be
  // false each time, and a second click would open the contexts again instead of closing them.
  const wasOpen = element.matches('.shown')
  // `:scope >` keeps the search to the direct children of this table body and out of the grid
  // nested in an open row.
  for (const open of element.parentElement!.querySelectorAll<HTMLElement>(':scope > .shown')) {
    open.classList.remove('shown')
    api.row(open).child.remove()
  }
  if (wasOpen) return
  // The number of the set keeps the id apart from those of other sets.
  const holder = createElement(markup`<div><table id="costRatesGrid_${lnr}_t"></table></div>`)
  api.row(element).child(holder).show()
  element.classList.add('shown')
  // By now the holder has been shown below its row, so the grid is built in its final place.
  createGrid(holder.querySelector('table')!, { ...plainList(), columns: contextColumns(), rows: contexts })
  // Below the last rows it would open out of sight.
  holder.scrollIntoView({ block: 'nearest' })
}
