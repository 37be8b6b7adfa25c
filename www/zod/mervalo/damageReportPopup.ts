/** The damage report for the insurer: what is damaged, how it happened, and where the vehicle was hit. */
import { dialogOf, type Dialog } from '../global/dialog.ts'
import { loadInto } from '../global/dialogLoading.ts'
import { attribute, createElement, markup, type Markup } from '../global/markup.ts'
import { postAction } from '../global/postAction.ts'
import { RequestFailure } from '../global/requests.ts'
import { noticeRemover } from '../global/statusPanel.ts'
import { guardTyped } from '../global/typedInDialog.ts'
import { colon, findMessage, message } from '../global/zavInstance.ts'
import './damageReportPopup.css'
import { changedNames, keepDialog, keyInContract, type Entries } from './keptInput.ts'
import type { DamageReport, SavedReport } from './damageReportPopup/record.ts'

const content = () => document.getElementById('dlgDamgeReport')
/**
 * Callers must make sure that the dialog is open, as the missing element is not checked for.
 */
const area = (name: string) => document.querySelector<HTMLTextAreaElement>(`#${name}DescTextArea`)!
const boxes = () => [...document.querySelectorAll<HTMLInputElement>('#table_vg input')]
const isReadOnly = (): boolean => zavInstance.data?.isReadOnly === true
/**
 * Counts from 1, as the ids of the boxes do: 3 gives 1, 2, 3.
 */
const upTo = (count: number): number[] => Array.from({ length: count }, (_, index) => index + 1)

/** Nothing can be typed before the record is there: it would be overwritten. */
const description = (name: string, label: string): Markup =>
  markup`<p><label for="${name}DescTextArea">${label}${colon()}</label>
    <textarea id="${name}DescTextArea" rows="10" cols="50" maxlength="4000" readonly></textarea></p>`

/** What the user has seen, so that the server can tell what was changed here from what others have stored meanwhile. */
let shown: DamageReport | undefined

/**
 * An empty string or null means that nothing is stored yet, and leaves empty texts and no box
 * ticked. This also lifts the lock under which the fields were created, unless the contract is
 * read-only.
 */
function show(record: Partial<DamageReport> | '' | null): void {
  const { damageDesc, accidentDesc, selCheckBoxes } = record || {}
  Object.assign(area('damage'), { value: damageDesc ?? '', readOnly: isReadOnly() })
  Object.assign(area('accident'), { value: accidentDesc ?? '', readOnly: isReadOnly() })
  for (const box of boxes()) Object.assign(box, { checked: selCheckBoxes?.includes(box.id), disabled: isReadOnly() })
  // Read back from the form instead of taken from the record, so that absent values become '' or
  // an empty list, and line breaks have the form a textarea gives them. Later comparisons then
  // find no difference the user did not make.
  shown = damageReportPopup.getDamageDialogInputValues()
}

/** Each point of impact by itself: others may have added theirs. */
const entriesOf = ({ selCheckBoxes, ...texts }: DamageReport): Entries => ({
  ...texts,
  ...Object.fromEntries(selCheckBoxes.map((id) => [id, true])),
})

/** To be called when the dialog was saved. */
let keepEntered: (() => void) | undefined

/**
 * Needs `shown`, so it may run only after `show`.
 */
function keepReport(): void {
  const report = content()!
  keepEntered = keepDialog(dialogOf(report)!, {
    key: keyInContract('damageReport'),
    // A function, because `shown` is replaced by a save while the dialog stays open for printing.
    saved: () => entriesOf(shown!),
    entered: () => entriesOf(damageReportPopup.getDamageDialogInputValues()),
    restore(kept) {
      // What remains in `points` are the ids of ticked boxes. A box that was not ticked has no
      // entry at all, rather than one that is false.
      const { damageDesc, accidentDesc, ...points } = kept.entered
      const changed = changedNames(kept)
      if (changed.includes('damageDesc')) area('damage').value = String(damageDesc)
      if (changed.includes('accidentDesc')) area('accident').value = String(accidentDesc)
      // Only changed boxes are touched. If 1_1 was unticked, it is among the changed names but not
      // in `points`, and so is cleared; a point that others have added since keeps its tick.
      for (const box of boxes()) if (changed.includes(box.id)) box.checked = box.id in points
      // Values set by script fire no event, so listeners on the content are told here.
      report.dispatchEvent(new Event('input'))
    },
  })
}

/** The dialog stays open for printing, and the paper has what others have stored, too. */
function showOthers(stored: DamageReport, sent: string): void {
  // Whoever typed on while the save was running keeps that text, since the form then no longer
  // equals what was sent. The dialog may also have been closed by now.
  const isAsSent = content() && JSON.stringify(damageReportPopup.getDamageDialogInputValues()) === sent
  // Compared as text, so a reply with its keys in another order counts as different. That merely
  // shows the same values again.
  if (isAsSent && JSON.stringify(stored) !== sent) show(stored)
}

function groupPrintButton({ frame }: Dialog): void {
  const group = createElement(markup`<div id="dlgDmgButtons"></div>`)
  // Appending an element that is already in the document moves it, so the button leaves its old
  // place and keeps its click handler.
  group.append(frame.querySelector('#printDmgReport')!)
  frame.querySelector('footer')!.prepend(group)
}

export const damageReportPopup = {
  /** The callback gets the content once it shows the stored record. */
  openDamageReportPopup(componentName: string, openCallback?: ((content: HTMLElement) => void) | null): void {
    // The fields are found by id throughout, so there can be only one such dialog at a time.
    if (content()) return
    // The global setting goes before that of the instance. If the chosen one has no `css`, the
    // local path is used.
    const styles = (globalThis.remoteStaticServer ?? zavInstance.remoteStaticServer)?.css ?? '/zod/'
    const html = damageReportPopup.getDamageDialogHtml(
      {
        damage: message('vehicleRepair.lbl.dlgDmgReport_damagedescription'),
        accident: message('vehicleRepair.lbl.dlgDmgReport_accidentdescription'),
        sketch: message('vehicleRepair.lbl.vehiclegrafic'),
      },
      `${styles}global/img/Anstosspunkte.svg`,
      5,
      5,
    )
    // A failed save throws before the dialog is closed, so the text stays in front of the user.
    async function saveAndClose(dialog: Dialog): Promise<void> {
      await damageReportPopup.setDamageDialogJson(componentName)
      dialog.close()
    }
    const print = () => damageReportPopup.printAndSave(componentName)
    const cancelText = isReadOnly() ? message('common.btn.close') : undefined
    zavInstance.createDlg('dlgDamgeReport', html, () => ({
      title: message('vehicleRepair.lbl.insuranceDamageReport'),
      width: 610,
      height: 520,
      buttons: {
        Cancel: {
          id: 'dlgBtnCancel',
          cssClass: 'btn_cancel no-hover',
          text: cancelText,
          click: (dialog) => dialog.close(),
        },
        ...(!isReadOnly() && {
          Ok: { id: 'dlgBtnOk', cssClass: 'btn_ok no-hover', disabled: true, click: saveAndClose },
        }),
        Print: { id: 'printDmgReport', cssClass: 'btnPrint no-hover', disabled: true, click: print },
      },
      open(element, dialog) {
        guardTyped(dialog)
        groupPrintButton(dialog)
        damageReportPopup.initDamageDialog(componentName, openCallback, element)
      },
    }))
  },

  getDamageDialogHtml: (
    labels: { damage: string; accident: string; sketch: string },
    image: string,
    rows: number,
    columns: number,
  ): Markup =>
    markup`<div class="damageDescriptions webFields">${description('damage', labels.damage)}${description('accident', labels.accident)}</div>
      <div class="damageSketch" role="group" aria-labelledby="titlegrafic">
        <p id="titlegrafic">${labels.sketch}</p>
        <table id="table_vg" role="presentation">${damageReportPopup.genCheckBoxes(image, rows, columns, 'chkBox')}</table>
      </div>`,

  /** Boxes along the border, and the sketch in one cell between them. */
  genCheckBoxes(image: string, rows: number, columns: number, prefix: string): Markup {
    // With 5 rows and 5 columns the border has 16 boxes. The cell at 2, 2 holds the sketch and
    // spans 3 by 3, so the other eight inner places, such as 3, 3, yield false: a cell there would
    // push the row out of line.
    function cell(row: number, column: number): Markup | false {
      const id = `${prefix}_${row}_${column}`
      const name = attribute('aria-label', findMessage(`vehicleRepair.lbl.impactPoint.${row}_${column}`))
      // Disabled until `show` has set the ticks, for the same reason as the texts are read-only.
      if (row === 1 || row === rows || column === 1 || column === columns)
        return markup`<td><input type="checkbox" id="${id}"${name} disabled><label for="${id}"></label></td>`
      return (
        row === 2 &&
        column === 2 &&
        markup`<td rowspan="${rows - 2}" colspan="${columns - 2}"><img src="${image}" alt=""></td>`
      )
    }
    return markup`${upTo(rows).map((row) => markup`<tr>${upTo(columns).map((column) => cell(row, column))}</tr>`)}`
  },

  // The argument is passed through untouched; the popup hands over its content element.
  initDamageDialog<Argument>(
    componentName: string,
    callback: ((argument: Argument) => void) | null | undefined,
    argument: Argument,
  ): void {
    loadInto<Partial<DamageReport> | '' | null>(
      dialogOf(content()!)!,
      { componentName, action: 'getDamageDialogJson' },
      (record) => {
        // The order matters: `show` sets `shown`, which `keepReport` relies on, and the callback
        // comes last so that it finds the form filled.
        show(record)
        if (!isReadOnly()) keepReport()
        callback?.(argument)
      },
    )
  },

  // `showOthers` compares these values as JSON text, so the sent and the current report must both
  // come from here, with the same order of keys. The ids follow the table row by row, whatever
  // order they were ticked in.
  getDamageDialogInputValues: (): DamageReport => ({
    damageDesc: area('damage').value,
    selCheckBoxes: boxes().flatMap(({ id, checked }) => (checked ? id : [])),
    accidentDesc: area('accident').value,
  }),

  setDamageDialogJson: (componentName: string): Promise<void> =>
    damageReportPopup.savedamageDialogData(damageReportPopup.getDamageDialogInputValues(), componentName),

  // Sends the report along with what the user had seen. If a refusal names 'Wing' as replaced,
  // that goes into `shown`, and the next attempt tells the server that 'Wing' has been read. The
  // typed text stays as it is.
  async savedamageDialogData(record: DamageReport, componentName: string): Promise<void> {
    const removeOldFailure = noticeRemover()
    // Before a record was loaded there is nothing seen, and the field is left out.
    const fields = { data: JSON.stringify(record), ...(shown && { shown: JSON.stringify(shown) }) }
    try {
      const reply = await postAction<SavedReport | null>({ componentName, action: 'setDamageDialogJson', ...fields })
      // Must come before `showOthers`, which may set `shown` anew to what others have stored.
      shown = record
      if (reply?.stored) showOthers(reply.stored, fields.data)
      // After a print the dialog is still open, and its entries now count as saved. If it was
      // closed during the request, there is nothing left to mark.
      if (content()) keepEntered?.()
    } catch (error) {
      // Who has read what others wrote may replace it.
      if (shown && error instanceof RequestFailure)
        Object.assign(shown, (error.reply as SavedReport | undefined)?.replaced)
      // Passed on so that `saveAndClose` does not close and `printAndSave` does not print.
      throw error
    }
    // Not reached after a failure.
    removeOldFailure()
  },

  /** The dialog stays open. */
  async printAndSave(componentName: string): Promise<void> {
    // Waits for the save, so that the print is not requested before the report is stored. A failed
    // save prevents it.
    if (!isReadOnly()) await damageReportPopup.setDamageDialogJson(componentName)
    zavInstance.print('DamageOverviewPrintAct')
  },
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.damageReportPopup': typeof damageReportPopup
  }
}
