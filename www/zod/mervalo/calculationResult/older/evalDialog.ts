/** Corrects the facts by which the vehicle is valued. */
import type { PageDialogButton } from '../../../global/pageDialogs.ts'
import { reportedFailure } from '../../../global/requests.ts'
import { guardTyped } from '../../../global/typedInDialog.ts'
import { message } from '../../../global/zavInstance.ts'
import { renderEditRelevantData } from '../../editEvalRelevantData.ts'
import type { EvalStart } from '../../editEvalRelevantData/records.ts'
import { onOpenEditEvalRelevantData } from '../../editEvalRelevantData/state.ts'
import { resultPage } from './page.ts'

const toVehicleSelection = (): PageDialogButton => ({
  id: 'dlgBtnToVehicleSelection',
  cssClass: 'btnToVehicleSelection',
  title: message('vehicleRepair.lbl.toVehicleSelection'),
  // The dialog stays until the page is left: who has typed something is asked first, and may go on with it.
  click: () => zavInstance.menuClick({ link: 'model', target: 'modelPage', post: false }),
})

export async function openEvalDialog(): Promise<void> {
  const page = resultPage()
  const start = await page.ajaxCall<EvalStart>({
    componentName: 'vehicleRepair.calculationResultPage',
    action: 'startEditEvalRelevantData',
    mode: 'edit',
  })
  const refused = reportedFailure(start)
  if (refused) return page.showExceptions(refused.text, refused.title)
  // A second tap has asked a second time.
  if (document.getElementById('editEvalRelevantData')) return
  const form = renderEditRelevantData(page.getHtmlEncodedMessage, start.mileage, start.containers)
  page.createDlg('editEvalRelevantData', form, () => ({
    title: message('vehicleRepair.lbl.editEvalRelevantDataTitle'),
    buttons: {
      cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
      ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: () => page.editEvalRelevantData!.handleOk(true) },
      ...(start.can2VehicleSelection && { toVehicleSelection: toVehicleSelection() }),
    },
    open(_content, dialog) {
      onOpenEditEvalRelevantData(page, start)
      guardTyped(dialog)
    },
  }))
}
