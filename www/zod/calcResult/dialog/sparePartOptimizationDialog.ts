/** Puts cheaper parts of other suppliers in place of the maker's: the user picks a profile, then the parts. */
import { dialogOf, openDialog, type Dialog, type DialogOptions } from '../../global/dialog.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import type { RequestData } from '../../global/requests.ts'
import { askUnlessRefused } from '../../global/tools/askAction.ts'
import { message } from '../../global/zavInstance.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { openSized } from '../util/dialogHelper/opening.ts'
import { inputHelper } from '../util/inputHelper.ts'
import { choiceTable, type ChoiceLook } from './sparePartOptimizationDialog/choiceTable.ts'
import { profileForm } from './sparePartOptimizationDialog/profileForm.ts'
import type { Profiles, SpoParts, SpoSelection } from './sparePartOptimizationDialog/records.ts'
import { componentName, savingRequest } from './sparePartOptimizationDialog/requests.ts'
import { normalizeSPOParts } from './sparePartOptimizationDialog/rows.ts'

/**
 * Gets the extra fields for a new calculation and the chapter to show. What it returns is not
 * used.
 */
type Callback = (extras: RequestData, chapter: string) => unknown

/**
 * Shared by the steps: showProfileSelection sets it, and saveSpoSelection calls it once the choice
 * is stored. A call without a callback keeps the earlier one.
 */
let callback: Callback | undefined
/**
 * Replaced at every call of showProfileSelection, also by nothing, unlike the callback.
 */
let lastProfile: string | null | undefined

/**
 * Gives null when the server refuses, after showing its words, so each caller has to test for null
 * before going on. The asterisk precedes the server's own text, where other calls of showMessage
 * pass a message key.
 */
const ask = <Reply>(data: RequestData, type: 'GET' | 'POST'): Promise<Reply | null> =>
  askUnlessRefused<Reply>(data, type, (text, title = '') => dialogHelper.showMessage(`*${text}`, `*${title}`))

const look: ChoiceLook = {
  id: 'spoDialog',
  formatPrice: (price) => inputHelper.formatCurrency(price),
  sums: (all) => all,
  maxHeight: 600,
}

async function showProfileSelection(
  baseCalcType: number,
  country: string,
  regDate: number | null,
  onSaved?: Callback | null,
  profileId?: string | null,
): Promise<void> {
  callback = onSaved ?? callback
  lastProfile = profileId
  // Neither list needs the other, so both are asked for at once. If either is refused, no form
  // opens.
  const [profiles, priceDates] = await Promise.all([
    ask<Profiles>({ componentName, action: 'listSpoProfiles', country }, 'POST'),
    ask<string[]>({ componentName, action: 'getDatabases', country }, 'POST'),
  ])
  // An empty object and an empty array pass this test. A country without profiles is thus told of
  // it in the next step, and a lack of price dates does not stop the dialog.
  if (profiles && priceDates) showProfileSelectionDlg(baseCalcType, country, regDate, profiles, priceDates)
}

function showProfileSelectionDlg(
  baseCalcType: number,
  _country: string,
  regDate: number | null,
  profiles: Profiles,
  priceDates: readonly string[],
): void {
  // Tested before an earlier dialog is closed, so that one stays if there is nothing to choose.
  if (Object.keys(profiles).length === 0)
    return dialogHelper.showMessage(
      'vehicleRepair.lbl.spo.noProfileDefinedForCountry',
      'vehicleRepair.message.errorTitle',
    )
  // A second tap while this file was loading.
  const earlier = document.getElementById('profileSelection')
  if (earlier) dialogOf(earlier)?.close()
  // Only null means that the registration date is unknown; 0 counts as a date. The profile used
  // last comes from the shared variable, not from a parameter.
  const { content, read } = profileForm(profiles, regDate !== null, lastProfile, priceDates)
  function search(dialog: Dialog): void {
    // The form is read before its dialog closes. The search then runs on by itself, so its failure
    // has to be reported here.
    const { profileId, priceDate } = read()
    dialog.close()
    findAlternatives(baseCalcType, profileId, priceDate).catch(reportFailure)
  }
  const buttons = [
    { id: 'dlgBtnCancel', class: 'btn_cancel btn32px', click: (dialog: Dialog) => dialog.close() },
    { id: 'dlgBtnOk', class: 'btn_ok btn32px', click: search },
  ]
  openSized({ content, title: message('vehicleRepair.lbl.spo.selectProfile'), buttons }, 400)
}

async function findAlternatives(baseCalcType: number, profileId: string, priceDate = ''): Promise<void> {
  const found = await ask<SpoParts>(
    { componentName, action: 'findAlternatives', baseCalcType, profileId, priceDate },
    'GET',
  )
  // The profile goes along to the table, so that the choice is stored under the profile by which
  // its parts were found.
  if (found) showSPODialog(found, profileId)
}

function showSPODialog(spoParts: SpoParts, profileId: string): void {
  // The table gives a function for the selection, not a fixed value. Calling it at each save takes
  // in what the user has changed since the last try.
  const { content, selection } = choiceTable(normalizeSPOParts(spoParts).parts, look)
  // It stays open until the choice is stored.
  async function save(dialog: Dialog): Promise<void> {
    const ok = dialog.frame.querySelector<HTMLButtonElement>('#spoDlgBtnOk')!
    // Keeps a second press from storing twice. The button is freed after success, refusal and
    // failure alike, but only a true result closes the dialog, so the user can try again with the
    // same choice.
    ok.disabled = true
    if (await saveSpoSelection(selection(), profileId).finally(() => (ok.disabled = false))) dialog.close()
  }
  const options: DialogOptions = {
    content,
    title: message('vehicleRepair.lbl.spo.optimizeCalc'),
    open: dialogHelper.adjustStyles,
    buttons: [
      { id: 'spoDlgBtnOk', class: 'btn_ok btn32px', click: (dialog) => void save(dialog).catch(reportFailure) },
      { id: 'spoDlgBtnCancel', class: 'btn_cancel btn32px', click: (dialog) => dialog.close() },
    ],
  }
  // The size goes into the options before the dialog is opened with them. The frame exists only
  // after that, and the adjustment to the window follows for the content that is then in place.
  dialogHelper.adjustDialogSize(options, 1000, 'auto', null, null)
  openDialog(options).frame.dataset.position = 'top'
  dialogHelper.adjustDialogSizeOnWindowResize(content, null, 920, 'auto', null, null)
}

/** Gives whether it is stored. */
async function saveSpoSelection(selection: SpoSelection, profileId: string): Promise<boolean> {
  // Only null is a refusal; any other reply, even an empty one, counts as stored.
  if ((await ask(savingRequest(selection, profileId), 'POST')) === null) return false
  // Called after the storing, so that a new calculation can find the choice.
  callback?.({ forceRecalculate: true, variantSpo: 1 }, 'calculation')
  return true
}

/**
 * Each step can be called by itself. Whoever starts at a later one gets the callback and the last
 * profile that an earlier call of showProfileSelection has left, if there was one.
 */
export const sparePartOptimizationDialog = {
  showProfileSelection,
  showProfileSelectionDlg,
  findAlternatives,
  showSPODialog,
  saveSpoSelection,
  normalizeSPOParts,
}

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.dialog.sparePartOptimizationDialog': typeof sparePartOptimizationDialog
  }
}
