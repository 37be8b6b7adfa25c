/** Orders all parts of the calculation from a partner. */
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { bringNoticeInto } from '../../global/statusPanel.ts'
import { createGrid } from '../../global/widgets/grid.ts'
import { message } from '../../global/zavInstance.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { openSized } from '../util/dialogHelper/opening.ts'
import { isBlocked, orderForm } from './sparePartOrderDialog/form.ts'
import type { Dossier, DossierPart } from './sparePartOrderDialog/records.ts'
import { readDossier, sendDossier, textOfReceipt } from './sparePartOrderDialog/requests.ts'

/**
 * If the reading yields nothing, no dialog opens.
 */
async function showSparePartOrderDialog(): Promise<void> {
  const dossier = await readDossier()
  if (dossier) createDialog(dossier)
}

/**
 * The user can search and mark a row, but that doesn't narrow the order: sending passes on the
 * partner, not the rows.
 */
function initPartsTable(table: HTMLTableElement, rows: DossierPart[] = []): void {
  createGrid(table, {
    rows,
    searching: true,
    select: { style: 'single', info: false, toggleable: false },
    columns: [
      { data: 'cakpDvn', title: message('vehicleRepair.lbl.processNumber'), className: 'dt-center', width: '50px' },
      { data: 'capmEt', title: message('vehicleRepair.lbl.sparePartNumber'), className: 'dt-center', width: '120px' },
      { data: 'cakpBenn', title: message('vehicleRepair.lbl.processName') },
    ],
  })
}

/**
 * orderForm closes an earlier dialog of the same id before this one is built. With a note in the
 * dossier the form has no select, and partner() gives the empty text.
 */
function createDialog(dossier: Dossier): void {
  const { content, table, partner } = orderForm('sparePartOrderDialog', dossier, false)
  // Each note goes to the very top, so the warning, added last, stands above the customer note.
  const note = (look: string, text: string) => content.prepend(createElement(markup`<p class="${look}">${text}</p>`))
  if (dossier.extCustNoFromUrl) note('calcResultNote', dossier.extCustNoFromUrl)
  if (isBlocked(dossier)) note('calcResultWarning', message('vehicleRepair.lbl.sendOrderNote'))
  initPartsTable(table, dossier.sparePartsData)
  // Return after a search word must not order.
  content.querySelector('[type="search"]')!.classList.add('calcResultHandleReturn')
  // It stays until the order is out: another try must not go to another partner.
  async function send(dialog: Dialog): Promise<void> {
    const button = dialog.frame.querySelector<HTMLButtonElement>('#dlgBtnOk')!
    // Blocks a second order while the first is on its way.
    button.disabled = true
    try {
      // A refusal keeps the dialog and the chosen partner, and the notice is brought into it, so
      // the user can try again from there.
      if (await sendRevudadeDossier(partner())) dialog.close()
      else bringNoticeInto(content)
    } finally {
      // Runs after a thrown error as well, or the dialog would stay without a usable OK button. A
      // blocked dossier never gets here, because its button is disabled from the start.
      button.disabled = false
    }
  }
  const label = message('vehicleRepair.button.order')
  const buttons = [
    { id: 'dlgBtnCancel', class: 'btn_cancel btnFooter32', click: (dialog: Dialog) => dialog.close() },
    {
      id: 'dlgBtnOk',
      class: 'btn_ok btnFooter32',
      label,
      disabled: isBlocked(dossier),
      // The click doesn't wait for the order, so a failure has to be caught here or it would go
      // unreported.
      click: (dialog: Dialog) => void send(dialog).catch(reportFailure),
    },
  ]
  // The dialog isn't modal, so the page behind it stays usable and can ask for another one; that
  // is why orderForm closes the earlier one.
  const { frame } = openSized(
    { content, title: message('vehicleRepair.lbl.sendOrderTitle'), modal: false, resizable: false, buttons },
    525,
  )
  // The cursor starts on OK: the Return that has opened the dialog must not order too, however long it is held.
  frame.addEventListener('keydown', (event) => event.key === 'Enter' && event.repeat && event.preventDefault())
}

/** Whether the partner has taken the order. The user has been told either way. */
async function sendRevudadeDossier(partner?: string | null): Promise<boolean> {
  // Without a receipt it is not known that the order was taken, so this counts as not taken and
  // the dialog stays open.
  const receipt = await sendDossier(partner)
  if (!receipt) return false
  // sendDossier has already turned a partner's status of 400 or more into an error, so a 503 takes
  // this branch although the request itself went through.
  if (receipt.error) dialogHelper.showMessage(`*${receipt.error}`, `*${receipt.title ?? ''}`)
  else dialogHelper.showMessage(`*${textOfReceipt(receipt)}`, null)
  // True only for a receipt whose error is absent or empty; send closes the dialog on that alone.
  return !receipt.error
}

/**
 * createDialog is offered too, for a dossier that has already been read.
 */
export const sparePartOrderDialog = { showSparePartOrderDialog, createDialog, sendRevudadeDossier }

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.dialog.sparePartOrderDialog': typeof sparePartOrderDialog
  }
}
