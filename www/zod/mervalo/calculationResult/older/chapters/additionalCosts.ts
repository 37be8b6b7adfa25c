/*
 * Draws the additional costs as two grids, the main list and the one for maintenance, from the
 * `addCosts` record of the page data. Both grids start with the same three columns and end with
 * the same total. The check box in the first column is built anew from what the server delivers.
 */
import { markup } from '../../../../global/markup.ts'
import { attrs } from '../../../../global/templates.ts'
import { message } from '../../../../global/zavInstance.ts'
import { column, columns, widths } from '../columns.ts'
import type { Formatter } from '../formatters.ts'
import { resultData } from '../page.ts'
import { drawGrids } from '../tables.ts'

/** Of the server's markup only a check box is taken, with its id and its state. */
const deliveredBox: Formatter = (value, _kind, { cakpBenn }) => {
  if (!value) return ''
  // A document parsed this way runs no scripts, and nothing of it but three properties of the box
  // goes into the page.
  const inert = new DOMParser().parseFromString(String(value), 'text/html')
  const delivered = inert.querySelector<HTMLInputElement>('input[type="checkbox"]')
  if (!delivered) return ''
  const { id, checked, disabled } = delivered
  // A box without an id reports an empty string, which becomes undefined here.
  const box = { id: id || undefined, checked, disabled, title: message('vehicleRepair.lbl.deselect') }
  return markup`<label class="cellBox"><input type="checkbox" class="ui-checkbox" aria-label="${cakpBenn}"${attrs(box)}></label>`
}

export function renderAdditionalCostsChapter(): void {
  // Without the record both lists are undefined, and `drawGrids` is still called.
  const { additionalCostsData, maintenanceAdditionalCostsData } = resultData().addCosts ?? {}
  const first = [
    columns.select({ render: deliveredBox }),
    columns.repairCode(),
    columns.processNumber({ render: undefined }),
  ]
  const total = columns.total('cakpBetrGes')
  // Maintenance rows get an untitled column as wide as the part number in its place.
  drawGrids('pnlAdditionalCosts', 'pnlCalculationResultAdditionalCosts', [
    {
      blockId: 'pnlCalculationResultAdditionalCostsMain',
      tableId: 'tblAdditionalCostsMain',
      rows: additionalCostsData,
      columns: [...first, columns.partNumber(), columns.name(), columns.count(), columns.pricePerUnit(), total],
    },
    {
      blockId: 'pnlCalculationResultAdditionalCostsMaintenance',
      tableId: 'tblAdditionalCostsMaintenance',
      title: 'vehicleRepair.lbl.maintenance',
      rows: maintenanceAdditionalCostsData,
      columns: [...first, column('cakpDummy', '', widths.WIDTH_COL_PARTNUMBER, 'center'), columns.name(), total],
    },
  ])
}
