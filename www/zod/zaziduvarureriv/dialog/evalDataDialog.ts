/*
 * Asks for the registration date, mileage and container of the vehicle and sends them for the
 * evaluation. Opening fills the form from `vehicleDependentData`, but prefers what is left in
 * `unsent` from an update that didn't get through. `saveChanges` reads the open `form`, keeps the
 * dialog open on errors, and otherwise lets it close without waiting for the server.
 */
import { dialogOf } from '../../global/dialog.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { evalDataForm, type EvalData, type EvalDataForm } from '../../global/widgets/evalDataForm.ts'
import { message } from '../../global/zavInstance.ts'
import { updateEvalData } from '../controller/calculationController/evaluation.ts'
import { configurationData } from '../model/configurationData.ts'
import { localizationData } from '../model/localizationData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { inputHelper } from '../util/inputHelper.ts'

let form: EvalDataForm | null = null
/** What the server doesn't have yet. It is there for another try when the update has failed. */
let unsent: EvalData | null = null

/** A construction time counts 120 for each year since 1970, and 10 for each month. */
function firstDayOf(constTime: number): Date {
  // Taking 1 off first keeps December in its year: 5520 is 45 * 120 + 120, so 5519 gives year 45
  // and remainder 119, and (119 + 1) / 10 is month 12, December 2015. Without it the result would
  // be year 46 and month 0. A last digit other than 0 is dropped: 5415 is January 2015.
  const month = Math.floor((((constTime - 1) % 120) + 1) / 10)
  return new Date(1970 + Math.floor((constTime - 1) / 120), month - 1, 1)
}

async function send(data: EvalData): Promise<void> {
  unsent = data
  await updateEvalData(data)
  // Not reached when the update fails, so the data stay for the next opening. The comparison
  // protects a later save: if newer data were put into `unsent` during the wait, the end of this
  // update must not clear them.
  if (unsent === data) unsent = null
}

/** Asks for what the traffic light needs to know about the vehicle. */
export const evalDataDialog = {
  showEvalDataDialog(): void {
    evalDataDialog.closeDialog()
    const { evalRegDate, evalMileage, evalContainer, evalContainers, constTime } = vehicleDependentData
    const { dateFormat, thousandsSeparator } = localizationData
    // Each unsent value is preferred on its own; where it is null or undefined, the stored one
    // shows. Without a construction time no date is proposed.
    form = evalDataForm({
      inputs: inputHelper,
      readOnly: configurationData.readOnly,
      evalRegDate: unsent?.firstPermission ?? evalRegDate,
      evalMileage: unsent?.mileage ?? evalMileage,
      evalContainer: unsent?.container ?? evalContainer,
      evalContainers,
      dateFormat,
      proposedDate: constTime ? firstDayOf(constTime) : null,
      invalidMileageText:
        formattingHelper.formatMessage('zozavarudu.lbl.msgErrorInvalidInt', [thousandsSeparator]) ?? '',
    })
    dialogHelper.openSized(
      {
        content: form.content,
        title: message('vehicleRepair.tt.eval'),
        buttons: [
          { id: 'evalDataCancel', class: 'btn_cancel btn32px', click: (dialog) => dialog.close() },
          {
            id: 'evalDataOK',
            class: 'btn_ok btn32px',
            click: (dialog) => evalDataDialog.saveChanges() && dialog.close(),
          },
        ],
        open: form.start,
        // A null `form` means that no dialog is open, which is what `closeDialog` goes by.
        close: () => (form = null),
      },
      // Three rows for fingers need more than 200 px.
      [600, 'auto', 600, 'auto'],
    )
  },

  saveChanges(): boolean {
    const entered = form!.read()
    if ('errors' in entered) {
      dialogHelper.showValidationErrors(entered.errors)
      return false
    }
    // When read-only, the input is still checked and the dialog closes, but nothing is sent.
    if (!configurationData.readOnly) send(entered.data).catch(reportFailure)
    return true
  },

  closeDialog(): void {
    if (form) dialogOf(form.content)?.close()
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.evalDataDialog': typeof evalDataDialog
  }
}
