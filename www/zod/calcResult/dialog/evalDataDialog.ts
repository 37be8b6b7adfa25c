/** Asks for what the traffic light of a result needs to know about the vehicle. The caller stores it. */
import type { Dialog, DialogButton } from '../../global/dialog.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { guardTyped } from '../../global/typedInDialog.ts'
import { evalDataForm, type EvalDataForm, type EvalDataFormOptions } from '../../global/widgets/evalDataForm.ts'
import { message } from '../../global/zavInstance.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { openSized } from '../util/dialogHelper/opening.ts'
import { inputHelper } from '../util/inputHelper.ts'

/** The dialog waits for a promise, and stays open with what was typed when that gives false. */
type Callback = (regDate: number, mileage: number, container: string) => void | Promise<boolean>

/**
 * Holds what saveChanges needs of the dialog shown last; there is one at a time.
 */
let shown: { dialog: Dialog; form: EvalDataForm; callback: Callback } | null = null

export const evalDataDialog = {
  // An earlier dialog is closed first. The form is built and its marks corrected before it is
  // opened, and it is started only when the dialog stands and can be changed.
  showEvalDataDialog(facts: Omit<EvalDataFormOptions, 'inputs' | 'invalidMileageText'>, callback: Callback): void {
    evalDataDialog.closeDialog()
    const form = evalDataForm({
      ...facts,
      inputs: inputHelper,
      invalidMileageText:
        inputHelper.formatMessage('zozavarudu.lbl.msgErrorInvalidInt', [inputHelper.thousandsSeparator]) ?? '',
    })
    const containers = form.content.querySelector('select')!
    containers.classList.add(`${inputHelper.cssPrefix}EvalContainers`, `${inputHelper.cssPrefix}ExtSelFullWidth`)
    form.content.querySelector('#evalFirstPermission')!.classList.add(`${inputHelper.cssPrefix}FirstPermission`)
    // The date and the first container were put in after their fields were drawn.
    for (const field of form.content.querySelectorAll<HTMLInputElement>('input, select'))
      if (field.value) field.classList.remove(`${inputHelper.cssPrefix}InputRequired`)
    // For a reader OK merely closes, without reading the form or calling back. Otherwise a failed
    // save ends in reportFailure.
    const ok: DialogButton = {
      id: 'evalDataOK',
      class: 'btn_ok btn32px',
      click: facts.readOnly ? evalDataDialog.closeDialog : () => evalDataDialog.saveChanges().catch(reportFailure),
    }
    const cancel = { id: 'evalDataCancel', class: 'btn_cancel btn32px', click: evalDataDialog.closeDialog }
    const dialog = openSized(
      {
        content: form.content,
        title: message('vehicleRepair.tt.eval'),
        buttons: facts.readOnly ? [ok] : [ok, cancel],
      },
      600,
    )
    guardTyped(dialog)
    shown = { dialog, form, callback }
    if (!facts.readOnly) form.start()
  },

  async saveChanges(): Promise<void> {
    if (!shown) return
    // Taken before the wait, so that the dialog closed afterwards is the one that was saved, even
    // if another has been shown meanwhile.
    const { dialog, form, callback } = shown
    const entered = form.read()
    // Invalid entries end here: the callback is not called and the dialog stays open.
    if ('errors' in entered) return dialogHelper.showValidationErrors(entered.errors)
    const { firstPermission, mileage, container } = entered.data
    const ok = dialog.frame.querySelector<HTMLButtonElement>('#evalDataOK')!
    // A second click while the callback is pending would store the data twice.
    ok.disabled = true
    try {
      // Only false itself keeps the dialog open. A callback that returns nothing lets it close at
      // once, and one that rejects skips the closing.
      if ((await callback(firstPermission, mileage, container)) !== false) dialog.close()
    } finally {
      // Also runs after a failure, so that the user can try again.
      ok.disabled = false
    }
  },

  closeDialog(): void {
    shown?.dialog.close()
    shown = null
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.dialog.evalDataDialog': typeof evalDataDialog
  }
}
