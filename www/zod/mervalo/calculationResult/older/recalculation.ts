/** Sends the user's choices, and draws the page that the server answers with. */
import { defineActions } from '../../../global/actions.ts'
import type { Dialog } from '../../../global/dialog.ts'
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import type { RequestData } from '../../../global/requests.ts'
import { message } from '../../../global/zavInstance.ts'
import { fillChangedValues, getSparePartInfoByPartNumberChanged, pointOut } from './changedPart.ts'
import { showEvalResult } from './evalResult.ts'
import { setChapterShown, setRecalcEnabled } from './frame.ts'
import { resultData, resultPage } from './page.ts'
import { showDoubleRequestAgain } from './pageLife.ts'
import { redrawWith, remoteHelper } from './redraw.ts'
import { readTicks, toggleActualize } from './ticks.ts'

interface RecalculationOptions {
  /** Parts that were linked in the order bridge. */
  linkParts?: string[]
  showEvalResultAsInfo?: boolean
}

/** The server has stored a change by itself, so the result on the page is out of date until the next one comes. */
export function recalculateStored(options?: RecalculationOptions): Promise<void> {
  resultData().isRecalcRequired = true
  return resultPage().recalculateForce(options, true)
}

export interface Recalculation {
  /** Settles when the page is drawn anew, or the user has been told why not. */
  recalculateForce(options?: RecalculationOptions | null, withDisplay?: boolean): Promise<void>
  /** Asks first. The title is not shown. */
  recalculate(title: unknown, question: Markup | string): void
  /** Whether the contract may still be calculated, after the action of this name. */
  onRecalcReady(action: string): Promise<boolean>
  showEvalResult: typeof showEvalResult
  toggleActualize: typeof toggleActualize
  fillChangedValues: typeof fillChangedValues
  getSparePartInfoByPartNumberChanged: typeof getSparePartInfoByPartNumberChanged
}

function doubleRequestFields(): RequestData {
  const { isDoubleRequest = false, doublerequestReason, newDoubleRequestBean, ...data } = resultData()
  const request = isDoubleRequest ? undefined : newDoubleRequestBean
  return {
    doubleRequest: isDoubleRequest,
    checkDoubleRequest: isDoubleRequest,
    sbReasonDoubleRequest: doublerequestReason ? JSON.stringify(doublerequestReason) : '',
    positions: request?.positions?.join(','),
    equipments: request?.equipments?.join(','),
    countDeltaPositions: data.countDeltaPositions,
    countDeltaEquipments: data.countDeltaEquipments,
  }
}

let running = 0

/** Also while its answer is drawn: one that is still out of date must not start the next by itself. */
export const isRecalculating = (): boolean => running > 0

/** The information chapter says that a calculation is running, or lies hidden above amounts that have been overtaken. */
function showNotCalculated(): void {
  const notice = document.querySelector('#pnlCalculationResultInformation')
  if (notice && resultData().isRecalcRequired) {
    setMarkup(notice, markup`<span class="errorText">${message('vehicleRepair.message.calculation.outOfDate')}</span>`)
    setChapterShown('pnlInformation', true)
  }
  setRecalcEnabled(true)
}

async function recalculateForce(options?: RecalculationOptions | null, withDisplay = false): Promise<void> {
  const page = resultPage()
  const changedPart = page.getSparePartInfoByPartNumberChanged()
  const linkParts = options?.linkParts?.join('##') ?? ''
  const call = withDisplay
    ? { componentName: remoteHelper, action: 'recalculate' }
    : { componentName: 'vehicleRepair.calculationResultPage', action: 'checkAndExecuteCalculation' }
  const request = { ...call, ...readTicks(), ...doubleRequestFields(), linkParts, recalculate: true }
  running += 1
  const update = await redrawWith(request, showNotCalculated)
  running -= 1
  if (!isRecalculating() && resultData().isRecalcRequired) showNotCalculated()
  if (!update) return
  if (options?.showEvalResultAsInfo) page.showEvalResult()
  if (linkParts) resultData().partLinkMode = update.partLinkMode
  if (changedPart) pointOut(changedPart)
  if (await page.onRecalcReady(call.action)) return
  for (const button of document.querySelectorAll('#btnActualize, #btnOptimize')) button.remove()
}

function confirmed(dialog: Dialog): void {
  dialog.close()
  void resultPage().recalculateForce(null, true)
  for (const next of document.querySelectorAll<HTMLButtonElement>('.btnNextGO, .btnNext')) next.disabled = false
  zavInstance.toggleMenuEntryVisibility(document.querySelectorAll('#menu_printAndSendPage'), true, true)
  setChapterShown('pnlInformation', false)
}

export const recalculation: Recalculation = {
  recalculateForce,
  showEvalResult,
  toggleActualize,
  fillChangedValues,
  getSparePartInfoByPartNumberChanged,

  recalculate(_title, question) {
    if (showDoubleRequestAgain()) return
    zavInstance.createDlg('confirmRecalculation', question, () => ({
      title: message('vehicleRepair.message.removeResultsTitle'),
      buttons: {
        cancel: { cssClass: 'btn_cancel', click: (dialog) => dialog.close() },
        ok: { cssClass: 'btn_ok', click: confirmed },
      },
    }))
  },

  onRecalcReady: () => Promise.resolve(!resultData().isReadonly),
}

defineActions({
  'olderResult.toggleActualize': (_, { element }) => toggleActualize(element as HTMLInputElement),
  'olderResult.recalculate': () => showDoubleRequestAgain() || resultPage()._checkDoubleRequest(),
})
