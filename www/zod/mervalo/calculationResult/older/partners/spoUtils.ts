/** The optimisation of parts, in the look and with the recalculation of this page. */
import { choiceTable, type ChoiceLook } from '../../../../calcResult/dialog/sparePartOptimizationDialog/choiceTable.ts'
import { profileForm } from '../../../../calcResult/dialog/sparePartOptimizationDialog/profileForm.ts'
import type { Profiles, SpoParts } from '../../../../calcResult/dialog/sparePartOptimizationDialog/records.ts'
import { componentName, savingRequest } from '../../../../calcResult/dialog/sparePartOptimizationDialog/requests.ts'
import { normalizeSPOParts } from '../../../../calcResult/dialog/sparePartOptimizationDialog/rows.ts'
import type { Dialog } from '../../../../global/dialog.ts'
import { openPageDialog } from '../../../../global/pageDialogs.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { askUnlessRefused } from '../../../../global/tools/askAction.ts'
import { message } from '../../../../global/zavInstance.ts'
import { setRecalcEnabled } from '../frame.ts'
import { resultData } from '../page.ts'
import { redrawWith } from '../redraw.ts'
import { stillPage } from '../stillPage.ts'
import { readTicks } from '../ticks.ts'

/**
 * What this page sets for the shared table of alternatives. Prices get two decimals, so 305 is
 * shown as 305.00, and of the sums just the two named here are passed on, which leaves out the
 * savings.
 */
const look: ChoiceLook = {
  id: 'spoPartsSelection',
  formatPrice: (price) => price.toFixed(2),
  sums: ({ partsSummary, amSummary }) => ({ partsSummary, amSummary }),
  symbols: { PRICE_TRESHOLD_MAX: '▼', PRICE_TRESHOLD_MIN: '▲', SUPPLIER_LEVEL: '⊘' },
  maxHeight: 450,
}

/**
 * Shared by both dialogs; each click hands in the dialog it belongs to.
 */
const cancel = { id: 'dlgBtnCancel', cssClass: 'btn_cancel', click: (dialog: Dialog) => dialog.close() }

/**
 * Undefined if nothing is ticked. The callers choose their own substitute: an empty text for the
 * search, 1 for the new calculation.
 */
const tickedType = (): string | undefined =>
  document.querySelector<HTMLInputElement>('#pnlCalculationResultCalcType :checked')?.value

/**
 * Settles once the dialog is open or it is clear that none will be; the chosen profile comes
 * later, through `success`.
 */
export async function showProfileSelection(
  country: string | undefined,
  success: (profileId: string) => void,
): Promise<void> {
  const profiles = await askUnlessRefused<Profiles>({ componentName, action: 'listSpoProfiles', country }, 'POST')
  // Looked up after the answer, because a second call may have opened the dialog in the meantime.
  if (!profiles || document.getElementById('profileSelection')) return
  if (Object.keys(profiles).length === 0)
    return zavInstance.showExceptions(
      message('vehicleRepair.lbl.spo.noProfileDefinedForCountry'),
      message('vehicleRepair.message.errorTitle'),
    )
  const { content, read } = profileForm(profiles, Boolean(resultData().vehicle?.regDate), resultData().spoProfile)
  function choose(dialog: Dialog): void {
    // Closed first, since the dialog that follows has buttons with the same ids.
    dialog.close()
    success(read().profileId)
  }
  openPageDialog(content, {
    title: message('vehicleRepair.lbl.spo.selectProfile'),
    width: 400,
    buttons: { cancel, ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: choose } },
  })
}

/**
 * Shows the alternatives and, on OK, stores the choice and then has the page calculated anew. The
 * storing must come first, for the new calculation is to contain the choice.
 */
export function prepareSPODialog(spoParts: SpoParts, profileId: string): void {
  setRecalcEnabled(true)
  const { content, selection } = choiceTable(normalizeSPOParts(spoParts).parts, look)
  // It stays open until the choice is stored.
  async function save(dialog: Dialog): Promise<void> {
    // Null means that the request was refused: the dialog stays, and no calculation starts.
    if ((await askUnlessRefused(savingRequest(selection(), profileId), 'POST')) === null) return
    dialog.close()
    const call = { componentName: 'vehicleRepair.calculationResultPage', action: 'checkAndExecuteCalculation' }
    // The ticks are read at this moment, so the new calculation keeps what the user has changed on
    // the page. The fields after them would win over ticks of the same name.
    const request = { ...call, ...readTicks(), forceRecalculate: true, variantSpo: tickedType() ?? 1 }
    await redrawWith(request, () => setRecalcEnabled(true))
  }
  openPageDialog(content, {
    title: message('vehicleRepair.lbl.spo.optimizeCalc'),
    width: 1000,
    position: 'top',
    ...stillPage,
    buttons: { cancel, ok: { id: 'dlgBtnOk', cssClass: 'btn_ok', click: save } },
  })
}

/**
 * Checks what can be checked without the server, then leads from the profile to the alternatives.
 * A ticked type 10 is turned away before the parts are looked at.
 */
export async function optimizeDLG(): Promise<void> {
  const baseCalcType = tickedType() ?? ''
  const { sparePart, activeCountry } = resultData()
  if (baseCalcType === '10') return zavInstance.showInfo('vehicleRepair.lbl.spo.wrongBaseCalc')
  // Counts the keys and not their values: `{ hasSparePart: false }` passes, a missing or empty
  // object does not.
  if (Object.keys(sparePart ?? {}).length === 0)
    return zavInstance.showInfo('vehicleRepair.lbl.calculationResult.warning.noValidSPOPositions')
  async function search(profileId: string): Promise<void> {
    const found = await askUnlessRefused<SpoParts>({
      componentName,
      action: 'findAlternatives',
      baseCalcType,
      profileId,
    })
    if (found) prepareSPODialog(found, profileId)
  }
  // The search starts from a click, after this function has settled, so its failure can't reach
  // the caller and is reported here.
  await showProfileSelection(activeCountry, (profileId) => void search(profileId).catch(reportFailure))
}
