/** Corrects the facts by which the vehicle is valued, and shows what they mean for the repair. */
import './dialogs.css'
import type { Dialog } from '../../../global/dialog.ts'
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { postAction } from '../../../global/postAction.ts'
import { guardTyped } from '../../../global/typedInDialog.ts'
import { message } from '../../../global/zavInstance.ts'
import type { EvalStart } from '../../../mervalo/editEvalRelevantData/records.ts'
import type { EvalFormHost } from '../../../mervalo/editEvalRelevantData/state.ts'
import { selectionPage, type SelectionPage } from '../mixin/types.ts'

/**
 * The outcome of a valuation, as `showValuation` reads it.
 */
export interface Valuation {
  /** "true" when it is to be shown. */
  _show?: string
  /** Present when the vehicle could not be valued; `comparision` says why. */
  comparision_tc?: string
  /**
   * The reason after a failure, otherwise the sentence below the table.
   */
  comparision?: string
  /** The address of the traffic light. */
  imgComparisionSignal?: string
  /**
   * The rows of the table; without them it is empty.
   */
  listData?: { description: string; total: string }[]
}

/**
 * Both levels may be missing, and then the dialog stays as it is.
 */
export interface CalculationWithValuation {
  Summary?: { Valuation?: Valuation }
}

/** The content has the area `evalResult`, and either the form or the place `evalForm` for the one that the pages share. */
export type EvaluationStart = EvalStart & { html: string }

const dialogId = 'editEvalRelevantData'

/**
 * A function, so the page is looked up at each use; the cast adds the members that the shared form
 * expects of its host.
 */
const page = () => selectionPage() as SelectionPage & EvalFormHost

/**
 * The dialog is closed before the page moves on to the choice of the model.
 */
function toVehicleSelection(dialog: Dialog): void {
  dialog.close()
  page().menuClick({ post: true, link: 'model', target: 'modelPage' })
}

/**
 * Makes a click handler: OK saves and closes, reload saves and leaves the dialog open for the new
 * result. `editEvalRelevantData` is read at the click, not when the buttons are made.
 */
const save = (closes: boolean) => () => page().editEvalRelevantData!.handleOk(closes)

export async function openEvaluation(): Promise<void> {
  const componentName = 'vehicleRepair.calculationResultRemoteHelper'
  // The request and the modules load side by side; if one of them fails, the whole call rejects
  // and no dialog opens.
  const [start, { cleanMarkup }, { renderEditRelevantData }, { onOpenEditEvalRelevantData }] = await Promise.all([
    postAction<EvaluationStart>({ componentName, action: 'startEditEvalRelevantData', mode: 'edit' }),
    import('../../../global/cleanMarkup.ts'),
    import('../../../mervalo/editEvalRelevantData.ts'),
    import('../../../mervalo/editEvalRelevantData/state.ts'),
  ])
  // Checked after the wait, because two quick calls can both get this far; the second then finds
  // the dialog of the first.
  if (document.getElementById(dialogId)) return
  // The button to the vehicle selection is dropped only when `can2VehicleSelection` is exactly
  // false, so an answer without that field keeps it.
  page().createDlg(dialogId, cleanMarkup(start.html, { withFields: true }), () => ({
    title: message('vehicleRepair.lbl.editEvalRelevantDataTitle'),
    buttons: {
      ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: save(true) },
      cancel: { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
      ...(start.can2VehicleSelection !== false && {
        toVehicleSelection: {
          id: 'dlgBtnToVehicleSelection',
          title: message('vehicleRepair.lbl.toVehicleSelection'),
          click: toVehicleSelection,
        },
      }),
      reload: { id: 'dlgBtnReload', title: message('vehicleRepair.lbl.evalSaveAndShow'), click: save(false) },
    },
    open(content, dialog) {
      guardTyped(dialog)
      const place = content.querySelector<HTMLElement>('#evalForm')
      // The shared form is put in before `onOpenEditEvalRelevantData` runs, so the fields are in
      // place by then, whether the server sent them or just the place for them.
      if (place) setMarkup(place, renderEditRelevantData(page().getHtmlEncodedMessage, start.mileage, start.containers))
      onOpenEditEvalRelevantData(page(), start)
    },
  }))
}

const verdict = ({ comparision, imgComparisionSignal, listData = [] }: Valuation): Markup =>
  markup`<img src="${imgComparisionSignal}" alt="" width="45" height="60">
    <div><table>${listData.map(
      ({ description, total }) => markup`<tr><td>${description}</td><td>${total}</td></tr>`,
    )}</table><p>${comparision}</p></div>`

export function showValuation({ Summary }: CalculationWithValuation): void {
  const valuation = Summary?.Valuation
  // Searched for inside the dialog, so a result that arrives after the closing is dropped.
  const area = document.querySelector<HTMLElement>(`#${dialogId} #evalResult`)
  if (!area || valuation?._show !== 'true') return
  // The presence of the field counts, not its content: even an empty text means failure.
  const hasFailed = valuation.comparision_tc !== undefined
  setMarkup(area, hasFailed ? markup`<p class="error">${valuation.comparision}</p>` : verdict(valuation))
  // The area is revealed once it is filled. A later answer that isn't to be shown returns earlier
  // and leaves the former result standing.
  area.hidden = false
}
