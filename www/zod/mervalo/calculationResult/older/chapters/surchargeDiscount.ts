/*
 * Draws the chapter of surcharges and discounts as a single grid. The markup has to be in the
 * panel before reloadTable runs, because the table and its block are then looked up by id.
 */
import { markup } from '../../../../global/markup.ts'
import { fillChapter } from '../cells.ts'
import { asNumber, column, columns, widths } from '../columns.ts'
import { formatters } from '../formatters.ts'
import { grids } from '../grids.ts'
import { resultData } from '../page.ts'
import { gridBlock } from '../resultGrid.ts'

/**
 * Plain ids for the markup; the selectors below put the # in front.
 */
const [blockId, tableId] = ['pnlCalculationResultSurchargeDiscountMain', 'tblSurchargeDiscountMain']

export function renderSurchargeDiscountChapter(): void {
  fillChapter(
    'pnlSurchargeDiscount',
    markup`<div id="pnlCalculationResultSurchargeDiscount">${gridBlock(blockId, tableId)}</div>`,
  )
  // Replaces the default options of processNumber as a whole, so its isLink and the page's
  // isReadonly do not apply here.
  const formatoptions = { isReadonly: false, isVisible: 'isRootNode' }
  grids.reloadTable(`#${tableId}`, `#${blockId}`, resultData().surchargeDiscount?.surchargeDiscountData, {
    columns: [
      columns.repairCode({ render: formatters.rcFormatter, formatoptions }),
      columns.processNumber({ formatoptions }),
      columns.name(),
      columns.total('cakpBetrGes', asNumber()),
      column('select', '', widths.WIDTH_COL_SELECT, 'center', {
        render: formatters.checkboxTristateFormatter,
        formatoptions: { disabledFlag: 'hideCheckbox', checkedFlag: 'isInCalc' },
      }),
    ],
  })
}
