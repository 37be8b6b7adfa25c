/*
 * Lets the user enter the area and level of a dent and hands the resulting working time to the
 * page. `openDentDialog` sends the parameters to the server, builds the form and wires the
 * buttons; OK runs `accept`, which checks the area, gets an up-to-date time and passes the values
 * to `updateBulgeTime`. However the dialog is left, its closing removes the stored measurement.
 * Calculation, messages and reading of the form go through methods of the page, looked up at each
 * use, so page variants can differ in them.
 */
import './dialogs.css'
import type { Dialog } from '../../../global/dialog.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { guardTyped } from '../../../global/typedInDialog.ts'
import { fieldProblem } from '../../../global/validation/rules.ts'
import { message } from '../../../global/zavInstance.ts'
import { createDentForm } from '../../dialog/dentRemovalHelp/form.ts'
import { isTimeOutdated, MEASURING_COMPONENT, showBulgeTime, type DentParameters } from '../mixin/dentHelp.ts'
import { PAGE_COMPONENT } from '../mixin/requests.ts'
import { selectionPage as page } from '../mixin/types.ts'
import { measuringContent } from './measuring.ts'

const dialogId = 'bulgeHelpDialog'
const measureId = 'bulgearea_vi_softedge_input'

/**
 * The measuring button is there only on pages with `hasDentMeasuring`.
 */
const areaField = (): Markup =>
  markup`<span id="bulgearea"><input type="text" id="bulgearea_input" size="10" inputmode="decimal" autocomplete="off"
    class="zidAdDialogInput zidAdExtSelTime virtualKeyboard" data-keyboard-layout="custom-float">${
      page().hasDentMeasuring &&
      markup`<button type="button" id="${measureId}" class="webButton">${message('mervalo.lbl.bulgehelp.measure')}</button>`
    }</span>`

/**
 * The dialog doesn't wait for this request; a failure is only reported.
 */
function storeParameters(data: DentParameters): void {
  page().ajaxCall(
    { componentName: PAGE_COMPONENT, action: 'setCalculationBulgeParameter', data },
    {
      type: 'POST',
      dataType: 'json',
      global: false,
      fail: () => page().showExceptions('failed by setCalculationBulgeParameter'),
    },
  )
}

/** An OK that is quicker than the server waits for it, or the new area would be stored with the old time. */
async function accept(dialog: Dialog, parameters: DentParameters): Promise<void> {
  const area = dialog.content.querySelector<HTMLInputElement>('#bulgearea_input')!
  const problem = fieldProblem(area)
  area.classList.toggle('error', problem !== null)
  // An invalid area keeps the dialog open, with the field marked.
  if (problem) return page().showValidationErrors(null, [problem])
  // A function, since the values have to be read again after the wait for the server.
  const read = () => page().getBulgeDialogValues(parameters)
  // If the calculation fails, the time is still outdated afterwards, so the check that follows
  // keeps the dialog open and hands nothing on.
  if (isTimeOutdated(read())) await showBulgeTime(read())
  // The user may have typed on, or cancelled.
  if (!dialog.isOpen || isTimeOutdated(read())) return
  // With an emptied area there is no time, so the dialog closes without changing the part.
  if (read().workTime) page().updateBulgeTime({ ...read(), side: parameters.side })
  dialog.close()
}

/** The server keeps one measurement, whichever part it was made for; the dialog of the next part would show it as that part's. */
const discardMeasurement = (): void =>
  void page().ajaxCall(
    { componentName: MEASURING_COMPONENT, action: 'removeDentDataFromSoftEdge' },
    { type: 'POST', dataType: 'json' },
  )

export function openDentDialog(parameters: DentParameters): void {
  // A second call while the dialog is open ends here, before it sends parameters or builds a form
  // with the same ids.
  if (document.getElementById(dialogId)) return
  storeParameters(parameters)
  const form = createDentForm({
    areaId: 'bulgearea_input',
    areaField: areaField(),
    timeId: 'worktime_input',
    timeUnit: parameters.timeUnits ?? '',
  })
  page().createDlg(dialogId, form, () => ({
    title: message('mervalo.lbl.bulgehelp.title'),
    dialogClass: 'rcDialog',
    resizable: false,
    buttons: {
      cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
      ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: (dialog) => accept(dialog, parameters) },
    },
    // Asks for a stored measurement, which may take the place of the area from the parameters.
    create: () => page().setDentValueFromSoftEdge(),
    closed: discardMeasurement,
    open(content, dialog) {
      guardTyped(dialog)
      page().initBulgeHelpDialog(parameters)
      content.querySelector(`#${measureId}`)?.addEventListener('click', () => page().visualInfoCall(measuringContent()))
    },
  }))
}
