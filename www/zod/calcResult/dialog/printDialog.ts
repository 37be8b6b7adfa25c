/** Lets the user choose the print-outs of a calculation, and posts the choice. */
import type { Dialog } from '../../global/dialog.ts'
import { capitalize } from '../../global/format.ts'
import { createElement, markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { encodeForm, reportedFailure, type RequestData } from '../../global/requests.ts'
import { message } from '../../global/zavInstance.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { openSized } from '../util/dialogHelper/opening.ts'
import './printDialog/dialog.css'
import * as builders from './printDialog/form.ts'
import { preselectionOf } from './printDialog/preselection.ts'
import type { PrintData } from './printDialog/records.ts'

const componentName = 'vehicleRepair.calculationPrintDlgHelper'
const frameName = 'printIFrame'
/**
 * Start of the ids of the boxes that hide chapters. The chapter equipment belongs to
 * calcPrinthideEquipment, an id that form.ts puts together from calcPrint and hideEquipment, so
 * both places must change together.
 */
const hidingBox = 'calcPrinthide'

/**
 * These three belong together: they describe the dialog opened last and are replaced when the next
 * one is shown.
 */
let shown: Dialog | null = null
let printData: PrintData = {}
let defaultPrint: string | null = null

/**
 * Searches the whole frame, since the buttons lie outside the content. Ids may come from the data
 * and are therefore escaped.
 */
const byId = <Kind extends HTMLElement = HTMLInputElement>(id: string): Kind | null =>
  shown?.frame.querySelector<Kind>(`#${CSS.escape(id)}`) ?? null

const ticked = (selector: string): HTMLInputElement[] => [
  ...(shown?.content.querySelectorAll<HTMLInputElement>(`${selector}:checked`) ?? []),
]

const chosenActs = (): string[] => ticked('[name="selectedPP"]').map(({ value }) => value)

/** Null when the server has refused; the user has been told. */
async function ask<Reply>(action: string, fields?: RequestData): Promise<Reply | null> {
  const reply = await zavInstance.ajaxCall<Reply>({ componentName, action, ...fields })
  const failure = reportedFailure(reply)
  if (failure) zavInstance.showExceptions(failure.text, failure.title)
  return failure ? null : reply
}

/** A download leaves the frame as it is: a page that loads in it is the server's refusal. */
function addPrintFrame(): void {
  // The frame outlives the dialog and serves later prints; a second one would share its name and
  // report failures of its own.
  if (document.getElementById(frameName)) return
  const frame = createElement<HTMLIFrameElement>(markup`<iframe id="${frameName}" name="${frameName}" hidden></iframe>`)
  document.body.append(frame)
  frame.addEventListener('load', () => {
    const page = frame.contentDocument
    // The empty page a frame starts with is no reply.
    if (page?.URL === 'about:blank') return
    zavInstance.showExceptions(
      page?.body?.textContent.trim().slice(0, 300) ?? '',
      message('vehicleRepair.message.printFailed'),
    )
  })
}

/**
 * Copies the state of a box to its label for the style sheet. Fields without such a label, like
 * the selections, are passed over.
 */
function markToggle(box: HTMLInputElement): void {
  const toggle = byId<HTMLElement>(`${box.id}Btn`)
  if (box.checked) toggle?.setAttribute('data-status', 'checked')
  else toggle?.removeAttribute('data-status')
}

export const printDialog = {
  ...builders,

  // Data that was handed over is used directly, otherwise it is fetched first. After a refusal no
  // dialog opens, and the one shown before keeps its data.
  showPrintDialog(data: PrintData | null | undefined, preselected: string | null): void {
    function show(known: PrintData | null): void {
      if (!known) return
      printData = known
      defaultPrint = preselected
      printDialog._showPrintDialog()
    }
    if (data) show(data)
    else ask<PrintData>('getPrintData').then(show).catch(reportFailure)
  },

  _showPrintDialog(): void {
    printDialog.closeDialog()
    addPrintFrame()
    shown = openSized(
      {
        content: builders.createHtml(printData),
        class: 'calcPrintDialog',
        title: message('common.lbl.printPage'),
        buttons: [
          { id: 'printOK', class: 'btn_ok btn32px', click: () => printDialog.print() && printDialog.closeDialog() },
          { id: 'printCancel', class: 'btn_cancel btn32px', click: printDialog.closeDialog },
        ],
      },
      600,
    )
    printDialog.open()
  },

  open(): void {
    // Has to be in place before the boxes are clicked below, because those clicks mark the labels
    // through this listener.
    shown!.content.addEventListener('change', ({ target }) => {
      markToggle(target as HTMLInputElement)
      printDialog.updateOkButton()
    })
    const { printActs, invoiceCalcType } = preselectionOf(defaultPrint ?? '', (printAct) => byId(printAct) !== null)
    // The list "equipment,extension" becomes calcPrinthideEquipment and calcPrinthideExtension. A
    // name without a box is skipped by cbClick.
    const hidden = (printData.hiddenChapters ?? '').split(',').map((name) => hidingBox + capitalize(name))
    // A click toggles, so an id that came twice would end up unticked; the set prevents that.
    for (const id of new Set([...printActs, ...hidden])) printDialog.cbClick(id)
    for (const option of byId<HTMLSelectElement>('invoiceCalcType')?.options ?? [])
      if (option.value === invoiceCalcType) option.selected = true
    // Needed when no box was clicked, as OK would otherwise stay enabled with nothing chosen.
    printDialog.updateOkButton()
    byId('calcPrintSaveSettings')?.addEventListener('click', () => printDialog.saveSettings().catch(reportFailure))
  },

  cbClick: (id: string): void => byId(id)?.click(),

  updateOkButton(): void {
    const button = byId<HTMLButtonElement>('printOK')!
    button.disabled = chosenActs().length === 0
    if (button.disabled) button.dataset.disabled = '1'
    else delete button.dataset.disabled
  },

  /** False when nothing is chosen. */
  print(): boolean {
    const acts = chosenActs()
    if (acts.length === 0) return false
    // One chosen print-out with an entry in ppFormat is enough to make the whole request something
    // other than a PDF.
    const isPdf = !acts.some((act) => printData.ppFormat?.[act])
    const { serverBasePath, cid } = zavInstance
    // A browser names the window by the end of the path.
    const path = `${serverBasePath}dispatcher--/${encodeURIComponent(message('common.lbl.printPreview'))}`
    const form = byId<HTMLFormElement>('calcPrintForm')!
    // Must be set before submitting, since the hidden field is posted with the rest.
    byId('calcPrintInline')!.value = String(isPdf)
    form.action = zavInstance.encodeJSessionId(`${path}?${encodeForm({ componentName, action: 'print', cid })}`)
    form.target = isPdf ? '_blank' : frameName
    // The form has to be in the page at this point, so the OK button closes the dialog only after
    // print has returned true.
    form.submit()
    return true
  },

  async saveSettings(): Promise<void> {
    // Held across the wait, because another dialog may have replaced printData by the time the
    // server answers.
    const data = printData
    // Turns the ids back into names, in the order of the form: calcPrinthideExtension gives
    // extension.
    const hiddenChapters = ticked(`[id^="${hidingBox}"]`)
      .map(({ id }) => id.slice(hidingBox.length).toLowerCase())
      .join(',')
    if ((await ask('saveSettings', { hiddenChapters })) === null) return
    // Written only after the server has accepted. This is the caller's own object, so a dialog
    // opened with it again starts with the saved choice.
    data.hiddenChapters = hiddenChapters
    dialogHelper.showMessage('vehicleRepair.lbl.printSaveDefaultsOk', 'common.lbl.info')
  },

  // Can be called when nothing is open. Clearing the variable makes byId and ticked find nothing
  // afterwards.
  closeDialog(): void {
    shown?.close()
    shown = null
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.dialog.printDialog': typeof printDialog
  }
}
