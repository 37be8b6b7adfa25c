/** The two ways in which this page orders parts: all at once, or by the basket, to which the partner answers. */
import { isBlocked, orderForm } from '../../../../calcResult/dialog/sparePartOrderDialog/form.ts'
import type { DossierPart } from '../../../../calcResult/dialog/sparePartOrderDialog/records.ts'
import { readDossier, sendDossier, textOfReceipt } from '../../../../calcResult/dialog/sparePartOrderDialog/requests.ts'
import type { Dialog } from '../../../../global/dialog.ts'
import { createElement, markup } from '../../../../global/markup.ts'
import { openPageDialog } from '../../../../global/pageDialogs.ts'
import { message } from '../../../../global/zavInstance.ts'
import { showBasket } from '../../../orderBridge/basketDialog.ts'
import type { DvnCell } from '../../../orderBridge/partColumns.ts'
import { columns } from '../columns.ts'
import { featureGrid } from '../featureGrid.ts'
import { formatters, type Formatter } from '../formatters.ts'
import { recalculateStored } from '../recalculation.ts'
import { stillPage } from '../stillPage.ts'

/** The request can't carry a choice, so the box offers none. */
const checkboxSendOrderFormatter: Formatter = (_value, _kind, { cakpBenn }) =>
  markup`<input type="checkbox" checked disabled aria-label="${cakpBenn}">`

/**
 * Sorting is switched off, so the rows stay in the order in which the dossier lists them.
 */
function generatePartsToOrderGrid(rows: DossierPart[], table: HTMLTableElement): void {
  const box = columns.select({ render: checkboxSendOrderFormatter, className: 'orderBox' })
  featureGrid(table, [box, columns.processNumber(), columns.partNumber(), columns.name()], { rows, ordering: false })
}

/** Whether the partner has taken the order. The user has been told either way. */
export async function sendRevudadeDossier(partner: string): Promise<boolean> {
  const receipt = await sendDossier(partner)
  if (!receipt) return false
  if (receipt.error) zavInstance.showExceptions(receipt.error, receipt.title)
  else zavInstance.showInfo(textOfReceipt(receipt))
  return !receipt.error
}

/**
 * Reads the dossier first and opens nothing without one. A blocked dossier still opens, so that
 * its parts and the note can be seen, but with OK disabled.
 */
export async function showSendDossierDlg(): Promise<void> {
  const dossier = await readDossier()
  if (!dossier) return
  const { content, table, partner } = orderForm('sendDossierD', dossier, true)
  const disabled = isBlocked(dossier)
  // The customer number goes first, even if the order is blocked. Without it there is a note just
  // for a blocked order, since `disabled && …` gives false otherwise.
  const note = dossier.extCustNoFromUrl || (disabled && message('vehicleRepair.lbl.sendOrderNote'))
  if (note)
    table.before(createElement(markup`<p id="lblNote" class="calcResultNote${disabled && ' isBlocked'}">${note}</p>`))
  if (dossier.sparePartsData) generatePartsToOrderGrid(dossier.sparePartsData, table)
  content.classList.add('orderTables')
  // It stays until the order is out: another try must not go to another partner.
  async function send(dialog: Dialog): Promise<void> {
    // The partner is read at the click, so it is the one chosen by then.
    if (await sendRevudadeDossier(partner())) dialog.close()
  }
  openPageDialog(content, {
    title: message('vehicleRepair.lbl.sendOrderTitle'),
    width: 700,
    resizable: false,
    ...stillPage,
    buttons: {
      cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
      ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', text: message('vehicleRepair.button.order'), disabled, click: send },
    },
  })
}

/**
 * Draws the cell with this page's own formatter, so it looks as in the results. The whole part
 * stands in for the row's record, and the row number is fixed at 0.
 */
const dvnCell: DvnCell = (dvn, part, isReadonly) =>
  formatters.dvnFormatter(dvn, 'display', part, { row: 0, formatoptions: { isLink: 'isInCadv', isReadonly } })

/**
 * Opens the shared basket with the settings of this page. Each entry of `stages` names the buttons
 * of one step, and their order counts: with a `partLinkMode` of 2 the third entry applies, Delete
 * and Calculate.
 */
export const showOrderBridge = (mode: number): Promise<void> =>
  showBasket(
    {
      element: document.getElementById('main'),
      stages: [['Send'], ['Fetch'], ['Delete', 'Calculate']],
      namesMode: true,
      goesOnToFetch: false,
      warnsOfChange: false,
      sentText: 'vehicleRepair.lbl.partsKorb.sent',
      dvnCell,
      // The wrapper drops whatever arguments the basket may pass, so they can't be taken for
      // recalculation options.
      recalculate: () => recalculateStored(),
    },
    mode,
  )
