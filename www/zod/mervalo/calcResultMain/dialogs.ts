/** The dialogs that the page's commands open; each is loaded when it is first needed. */
import { calculationResultData as result } from '../../calcResult/model/calculationResultData.ts'
import type { DepreciationData } from '../../calcResult/model/records.ts'
import { blockAt, currentTypeOf, isShown, treeOf } from '../../calcResult/util/calcResultHelper/blocks.ts'
import { dialogHelper } from '../../calcResult/util/dialogHelper.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { withModule } from '../../modules.ts'
import { showRunning } from './area.ts'
import { saveTypedBlanket } from './blanket.ts'
import { recalculate, renderContents } from './recalculation.ts'
import type { ResultReply } from './records.ts'
import { ask } from './requests.ts'
import { state, takeReply } from './state.ts'

/**
 * A panel that is not listed here gives undefined, so that defaultPrint goes on to the ticked
 * result type.
 */
const printsOfTabs: Record<string, string | undefined> = {
  calcResult_protocol: 'protocol',
  calcResult_blanket: 'blanketCalculation',
}

/** What the user is looking at. */
function defaultPrint(): string {
  const panel = state.area.querySelector('.calcResultTabPanel:not([hidden])')
  const type = state.area.querySelector<HTMLInputElement>('input[name$="CalcTypeSel"]:checked')?.value
  // An open blanket tab wins over a ticked type. With neither tab listed, a ticked "spo" gives
  // "calculationResult_spo", and no tick gives plain "calculationResult".
  return printsOfTabs[panel?.id ?? ''] ?? (type ? `calculationResult_${type}` : 'calculationResult')
}

async function openPrint(): Promise<void> {
  // Typed amounts must reach the server before anything is printed; if saving them fails, no
  // dialog opens.
  if (state.typedBlanket && !(await saveTypedBlanket(state.typedBlanket))) return
  // The print data and the default are read once the module is there, so they match the page at
  // that moment, not at the tap.
  withModule('calcResult.dialog.printDialog', (dialog) => dialog.showPrintDialog(state.data.printData, defaultPrint()))
}

export const print = (): void => void openPrint().catch(reportFailure)

/**
 * The mail takes the result type that is current when the module has loaded.
 */
export const sendEmail = (supportMail: string | null, asDraft: boolean): void =>
  withModule('calcResult.dialog.sendMailDialog', (dialog) =>
    dialog.sendEmailFiles(supportMail, asDraft, result.currentCalculationResult).catch(reportFailure),
  )

/** Gives whether the dialog may close. */
export async function updateEvalData(
  evalRegDate: number,
  evalMileage: number,
  evalContainer: string,
): Promise<boolean> {
  // Nothing can be changed then, so the dialog closes without a request.
  if (state.data.isReadOnly) return true
  const values = { evalRegDate, evalMileage, evalContainer }
  // The running notice replaces the result, so renderContents has to follow after a failure as
  // well; it then draws the old result again.
  showRunning()
  const reply = await ask<ResultReply>('updateEvalData', () => values)
  // Somebody else may have changed one that was left alone here.
  if (reply) takeReply({ ...values, ...reply })
  renderContents()
  // A null reply means that the request failed, and false keeps the dialog open with what was
  // entered.
  return reply !== null
}

/**
 * The values are taken at the call, before the module loads. The dialog hands its entries to
 * updateEvalData and learns from the promise whether it may close.
 */
export function showEvalDialog(): void {
  const { isReadOnly, evalRegDate, evalMileage, evalContainer, evalContainers, dateFormat } = state.data
  withModule('calcResult.dialog.evalDataDialog', (dialog) =>
    dialog.showEvalDataDialog(
      { readOnly: isReadOnly, evalRegDate, evalMileage, evalContainer, evalContainers, dateFormat },
      updateEvalData,
    ),
  )
}

/**
 * No running notice is shown here, so after a failure the result simply stays as it stands.
 */
async function reloadCalculation(): Promise<void> {
  const reply = await ask<ResultReply>('reloadCalculation')
  if (!reply) return
  takeReply(reply)
  renderContents()
}

/**
 * The inner catch covers the reload that the dialog starts later, the outer one the dialog itself.
 */
export const showOrderCommentDialog = (): void =>
  withModule('vehicleRepair.commentWidget', (widget) =>
    widget.showOrderCommentDialog(() => reloadCalculation().catch(reportFailure)).catch(reportFailure),
  )

/**
 * Two conditions come before the dialog: the current type is not already "spo", and the result
 * shows a parts block. The dialog gets recalculate as its callback, which switches to "spo" when
 * variantSpo is 1 and the reply brings such a result.
 */
export function optimizeDLG(): void {
  const type = currentTypeOf(result) ?? ''
  if (type === 'spo') return dialogHelper.showMessage('vehicleRepair.lbl.spo.wrongBaseCalc', 'common.lbl.error')
  if (!isShown(blockAt(treeOf(result), ['Parts'])))
    return dialogHelper.showMessage(
      'vehicleRepair.lbl.calculationResult.warning.noValidSPOPositions',
      'common.lbl.error',
    )
  const { calcTypeIds, country, evalRegDate, spoProfile } = state.data
  withModule('calcResult.dialog.sparePartOptimizationDialog', (dialog) =>
    dialog.showProfileSelection(calcTypeIds[type]!, country, evalRegDate, recalculate, spoProfile).catch(reportFailure),
  )
}

/** The whole result is drawn anew, since it may have had no such chapter so far. */
async function showDepreciation(): Promise<void> {
  const data = await ask<DepreciationData>('getDepreciationData')
  if (!data) return
  result.depreciationData = data
  // These print data date from before the new depreciation; openPrint hands on null until a reply
  // brings others.
  state.data.printData = null
  renderContents('deprecation')
  // Every answer takes the last notice away.
  zavInstance.showInfo('common.lbl.depreciationCalculationButton.savedData')
}

export const showDepreciationDialog = (): void =>
  withModule('calcResult.dialog.depreciationCalculationWidget', (widget) =>
    widget.showDepreciationCalculationDialog(() => void showDepreciation().catch(reportFailure)),
  )
