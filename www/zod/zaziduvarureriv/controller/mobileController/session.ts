import { setMarkup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { load, loaded } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import { vorAzUve } from '../../panel/vorAzUve.ts'
import { tellUser } from '../neighbours.ts'
import type { Claim } from './claims.ts'
import { controller } from './controller.ts'
import { acceptWork, dropDraft, giveUpWork, saveForRestart, stopDrafts } from './draft.ts'
import { getGraphicsId, getLanguageCode, setLanguageCode } from './language.ts'
import { loadLanguage } from './languageScripts.ts'
import { calculation, coordinator } from './neighbours.ts'
import { claimContract } from './repairing.ts'
import { noConnection } from './serviceClient.ts'
import { contractFolder } from './storedFiles.ts'
import { findTypedRates } from './typedRates.ts'
import { findTypedResult, leaveTypedResult } from './typedResult.ts'
import type { CloseCallback, ContractId, ContractInfo } from './types.ts'
import { hasUnsentWork } from './upload.ts'

const hidden = { position: 'absolute', width: '0', height: '0', minWidth: '0', minHeight: '0', display: 'none' }
const fullScreen = {
  position: 'absolute',
  inset: '0',
  width: '100%',
  height: '100%',
  minWidth: '100%',
  minHeight: '100%',
  border: '0',
  zIndex: '9999',
  background: 'white',
  display: 'block',
  visibility: 'visible',
}

const frameOf = (window: Window): HTMLElement => window.document.getElementById('zidadIframe')!

/** Empties the page and gives the screen back to the app. */
function hide(): void {
  stopDrafts()
  const container = document.getElementById('zod_container')!
  container.replaceChildren()
  // Open dialogs and menus stand beside it.
  document.body.replaceChildren(container)
  const mainLayout = loaded('zod.view.mainLayout')
  if (mainLayout) removeEventListener('resize', mainLayout.onResize)
  if (controller.rootWindow) Object.assign(frameOf(controller.rootWindow).style, hidden)
  controller.isShown = false
  // Else closing the next contract early would take this one's positions for its own.
  const calculationController = loaded('zod.controller.calculationController')
  if (calculationController) calculationController.unsavedModifications = false
}

/** The showing that still counts; a later one or closing puts an end to it. */
let showing: Claim | null = null

/** Leaves the contract to other tabs. */
export async function endShowing(): Promise<void> {
  const claim = showing
  showing = null
  await claim?.end()
}

async function show(
  contractId: ContractId,
  success: CloseCallback | undefined,
  failure: (() => void) | undefined,
  rootWindow: Window,
): Promise<void> {
  const own = claimContract(contractId)
  void endShowing()
  showing = own
  Object.assign(controller, {
    contractId,
    successCallback: success,
    failureCallback: failure,
    rootWindow,
    isOffline: !controller.checkDeviceConnection(),
    isShown: true,
    hasSentEquipment: false,
    _callBack: success ?? null,
  })
  try {
    // The scripts of the languages run there.
    Object.assign(rootWindow, { zavInstance: globalThis.zavInstance })
    Object.assign(frameOf(rootWindow).style, fullScreen)
    frameOf(rootWindow).focus()
    setMarkup(document.getElementById('zod_container')!, vorAzUve)
    const [main] = await Promise.all([load('zod.main'), loadLanguage(rootWindow.document), own.granted])
    const hasTypedResult = await findTypedResult(contractId)
    await main.initialize({ mobile: true, customVariant: controller.customVariant })
    const typedRates = await findTypedRates(contractId)
    // Without a connection their tabs are closed, and they wait for a later visit.
    if (showing !== own || controller.isOffline || configurationData.readOnly) return
    if (typedRates) coordinator().openActivityRelatedData()
    else if (hasTypedResult) {
      coordinator().showCalcResultMobile()
      tellUser('solvenra.message.typedValuesBack', 'zozavarudu.lbl.warning')
    }
  } catch (error) {
    if (showing !== own) return
    acceptWork()
    console.error(`Contract ${contractId} can't be shown`, error)
    hide()
    await endShowing()
    failure?.()
  }
}

export function showPartSelection(
  contractId: ContractId,
  success?: CloseCallback,
  failure?: () => void,
  rootWindow: Window = window.parent,
): Promise<void> {
  // Only a new start with the same contract goes on with what was not saved before.
  acceptWork()
  return show(contractId, success, failure, rootWindow)
}

/** Waits until the user has read it. */
const tell = (key: string): Promise<void> =>
  new Promise((close) =>
    controller.showMessageDialog(message(key), { title: message('vehicleRepair.message.errorTitle'), close }),
  )

/** Whether the tab that is shown has nothing left that was typed but not taken over. */
function isInputTakenOver(): boolean {
  const isStarted = loaded('zod.controller.mainEventController') && loaded('zod.controller.calculationController')
  return !isStarted || configurationData.readOnly || coordinator().submitModifications()
}

/** Writes everything down that the user has entered; false when something keeps the contract open. */
async function keepWork(contractId: ContractId): Promise<boolean> {
  coordinator().showWaitScreen()
  // The server may take its time to answer which equipment the new positions ask for. What stays here is asked about when it is sent.
  if (controller.device.mayUpload())
    await new Promise<void>((resolve) => calculation().handleModificationsOffline(() => resolve()))
  try {
    await controller.saveModificationsForOffline(contractFolder(contractId))
    coordinator().hideWaitScreen()
    return true
  } catch (error) {
    coordinator().hideWaitScreen()
    console.error(error)
    await tell('common.message.saveError')
    return false
  }
}

/** Gives the names of the parts on which the work was left out. */
async function sendWork(contractId: ContractId): Promise<string[]> {
  if (!controller.device.mayUpload()) {
    await tell('tamberil.keptFromOthers')
    return []
  }
  coordinator().showWaitScreen()
  try {
    const overruled = await controller.uploadModifications(contractId)
    calculation().unsavedModifications = false
    // The server has the work; a stored copy that fails to follow does so when it is opened again.
    await controller.finishSynchronization(contractId).catch(console.error)
    coordinator().hideWaitScreen()
    return overruled
  } catch (failure) {
    console.error(failure)
    coordinator().hideWaitScreen()
    await tell(failure === noConnection ? 'tamberil.keptWithoutConnection' : 'tamberil.keptAfterFailure')
    return []
  }
}

async function closeOnce(saveChanges: boolean): Promise<void> {
  if (!controller.isShown) return
  const { contractId, hasSentEquipment, _callBack } = controller
  let overruled: string[] = []
  if (saveChanges && !isInputTakenOver()) return
  if (saveChanges && loaded('zod.controller.calculationController')?.unsavedModifications) {
    if (!(await keepWork(contractId))) return
    overruled = await sendWork(contractId)
  }
  const claim = showing
  showing = null
  // The server has them already, whatever becomes of the other work.
  const hasSentRates = loaded('zod.presenter.activityRelatedData')?.hasSentRates === true
  hide()
  // Work that was given up comes back when its draft stays.
  await dropDraft(contractId).catch(console.error)
  if (saveChanges) acceptWork()
  else await giveUpWork(contractId).catch(console.error)
  await leaveTypedResult(!saveChanges)
  await claim?.end()
  // What can't be read must not be thrown away either.
  _callBack?.(
    saveChanges || hasSentRates || hasSentEquipment,
    await hasUnsentWork(contractId).catch(() => true),
    overruled,
  )
}

let closing: Promise<void> | null = null

/** Uploads the work when it is to be saved, and gives the screen back to the app. */
export function close(saveChanges: boolean): Promise<void> {
  closing ??= closeOnce(saveChanges).finally(() => (closing = null))
  return closing
}

export async function changeLanguage(languageCode: string): Promise<void> {
  if (languageCode === getLanguageCode()) return
  const { contractId, vehicleKey, successCallback, failureCallback, rootWindow } = controller
  const locale = { ...controller.locale }
  const own = showing
  coordinator().showWaitScreen()
  try {
    if (!coordinator().submitModifications()) return coordinator().hideWaitScreen()
    await saveForRestart(contractId)
    const { lastChangeGraphics } = await controller.getGlobalData<ContractInfo>('info')
    // The user has closed the contract, or opened another one.
    if (showing !== own) return acceptWork()
    setLanguageCode(languageCode)
    await controller.saveVehicleGraphicsForOffline(contractId, getGraphicsId(vehicleKey), true, lastChangeGraphics)
  } catch (failure) {
    console.error(failure)
    if (showing !== own) return
    controller.locale = locale
    coordinator().hideWaitScreen()
    await tell(failure === noConnection ? noConnection : 'tamberil.languageFailed')
    return
  }
  if (showing !== own) return
  hide()
  await show(contractId, successCallback, failureCallback, rootWindow!)
}

/** Tabs that ask the server. A line of a menu may have the id of a tab's button. */
const onlineButtons = '#btnCalcResult, #btnCostRates'

export function disableComponents(isDisabled: boolean): void {
  for (const button of document.querySelectorAll<HTMLElement>(onlineButtons)) {
    button.toggleAttribute('disabled', isDisabled)
    button.style.pointerEvents = isDisabled ? 'none' : ''
    if (isDisabled) button.dataset.status = 'disabled'
    else if (button.dataset.status === 'disabled') delete button.dataset.status
  }
}
