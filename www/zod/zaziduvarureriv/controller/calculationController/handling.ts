/** What happens after a change: first the equipment that new positions ask for, then saving when the configuration wants it at once. */
import { load, loaded } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import { browserData } from '../../model/browserData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { equipmentController } from '../equipmentController.ts'
import { dropItalianAmounts } from '../mainEventController/italianResult.ts'
import { eventCoordinator, offlineStore, type EquipmentAnswer } from '../neighbours.ts'
import { levelMemberOf, workWithPaint } from '../positionsController/automaticPaintFormula.ts'
import { controller, REMOTE_HELPER } from './controller.ts'
import type { CalculationController, ProcessKey } from './types.ts'

/** The phone calculates only when it is asked to. Until then no amount of the last result may pass for the present one. */
export function dropPreview(): void {
  calculationResultData.hasCalcResult = false
  loaded('zod.presenter.calcResult')?.dropAmounts()
  dropItalianAmounts()
  loaded('zod.presenter.viewToolbar')?.removeTbCalcResult()
  loaded('zod.presenter.titleToolbar')?.removeTbCalcResult()
}

export function flagModified(enforceSubmit = false): void {
  if (configurationData.readOnly) return
  controller.enforceSubmit ||= enforceSubmit
  controller.unsavedModifications = true
  controller.uncalculatedModifications = true
  if (browserData.mobileMode) {
    dropPreview()
    loaded('zod.controller.mobileController')?.noteChange()
  } else if (controller.activeBackendCall) controller.modificationsDuringBackendCall = true
  else controller.handleModifications()
}

/** With the paint that comes by itself. */
function processesOf({ processNumber, repairCode }: RepairPosition): ProcessKey[] {
  if (!processNumber) return []
  const work = configurationData.lacquerAutomatics ? workWithPaint([repairCode ?? ''], []) : null
  const level = work && selectablePartsData.partsByDvn[processNumber]?.[levelMemberOf(work)]
  const key = `${processNumber}${repairCode ?? ''}`
  return (level ?? null) === null ? [key] : [key, `${processNumber}L`]
}

const nameOf = ({ internalId, repairCode }: RepairPosition): string => `${internalId}${repairCode}`

const newProcesses = (): ProcessKey[] =>
  positionsData.newPositions.filter((own) => !controller.answeredPositions.has(nameOf(own))).flatMap(processesOf)

/** The running or last equipment check. Changes made while it runs are handled after it. */
const check = {
  isRunning: false,
  processes: [] as ProcessKey[],
  changedMeanwhile: false,
  /** On the web: the user has not answered yet, or could not be asked. */
  isOpen: false,
  /** What waits for the answer, in place of the usual saving. */
  afterwards: null as (() => void) | null,
}

/** What is changed meanwhile is taken along, unlike what is changed under any other wait. */
export const isEquipmentChecked = (): boolean => check.isRunning

function saveWhenDue(): void {
  if (configurationData.readOnly) return
  const { unsavedModifications, uncalculatedModifications, enforceSubmit } = controller
  const save = configurationData.saveImmediately || enforceSubmit
  const calculate = configurationData.calculateImmediately
  const isDue =
    (unsavedModifications && save) ||
    (uncalculatedModifications && (calculate || enforceSubmit)) ||
    equipmentController.hasModifications() ||
    equipmentController.getWasModified()
  if (isDue) void controller.invokeSaveAndRecalculate(save, calculate)
  // No new result follows, and the amounts in sight are older than the positions.
  if (uncalculatedModifications && !(isDue && calculate)) eventCoordinator().updateResult()
}

function runWaitingCallback(isEquipmentOpen = false): void {
  const callback = controller.afterEquipmentCallback
  controller.afterEquipmentCallback = null
  callback?.(isEquipmentOpen)
}

function goOn(): void {
  const { afterwards } = check
  check.afterwards = null
  if (afterwards) afterwards()
  else saveWhenDue()
}

function handle(processesToCheck: () => ProcessKey[]): void {
  if (controller.inSave) return
  if (check.isRunning) {
    check.changedMeanwhile = true
    return
  }
  const isCheckWanted = controller.unsavedModifications && !configurationData.supressEquipmentSelection
  const processes = isCheckWanted ? processesToCheck() : []
  if (processes.length > 0) void controller.invokeEquipmentCheck(processes)
  else if (browserData.mobileMode) runWaitingCallback()
  else goOn()
  if (controller.shuldUpdateButtons) eventCoordinator().updateButtons()
}

export function handleModifications(): void {
  check.afterwards = null
  handle(newProcesses)
}

/**
 * Asks for the equipment once more when the user has left that open: amounts would be those of another part. False when there is nothing
 * to ask; `wish` runs after the answer, and not at all when it stays open.
 */
export function askFirst(wish: () => void): boolean {
  // A host saves by itself while the user goes on typing.
  if (!check.isOpen || configurationData.zelkora || newProcesses().length === 0) return false
  check.afterwards = wish
  handle(newProcesses)
  return true
}

export function handleModificationsAfterEquipment(): void {
  check.isOpen = false
  if (browserData.mobileMode) void noteAnswer(check.processes, true)
  handle(() => {
    const isComplete = !check.changedMeanwhile
    check.changedMeanwhile = false
    return isComplete ? [] : newProcesses().filter((key) => !check.processes.includes(key))
  })
}

export const handleModificationsOffline: CalculationController['handleModificationsOffline'] = (callback) => {
  const earlier = controller.afterEquipmentCallback
  controller.afterEquipmentCallback = earlier
    ? (isEquipmentOpen) => {
        earlier(isEquipmentOpen)
        callback(isEquipmentOpen)
      }
    : callback
  controller.handleModifications()
}

const askForEquipment = (processes: ProcessKey[]): Promise<EquipmentAnswer> =>
  browserData.mobileMode
    ? offlineStore().getOfflineDvnEquipments(processes)
    : zavInstance.ajaxCall<EquipmentAnswer>(
        { componentName: REMOTE_HELPER, action: 'checkEquipmentForProcesses', processes },
        { type: 'POST', dataType: 'json' },
      )

/** Whoever leaves it open is asked again, also by the app before it calculates. */
async function noteAnswer(processes: ProcessKey[], isAnswered: boolean): Promise<void> {
  const isOfThese = (own: RepairPosition): boolean => processesOf(own).every((process) => processes.includes(process))
  const names = isAnswered ? positionsData.newPositions.filter(isOfThese).map(nameOf) : []
  controller.answeredPositions = new Set([...controller.answeredPositions, ...names])
  try {
    await offlineStore().noteEquipment(processes, isAnswered)
  } catch (error) {
    console.error('It was not noted what is to be asked', error)
  }
}

/** Opens the dialog when there is something to choose. Answers whether it did. */
async function offerEquipment(processes: ProcessKey[]): Promise<boolean> {
  const entries = (await askForEquipment(processes))?.equipmentSelection
  if (!entries?.length) return false
  const dialog = await load('zod.dialog.equipmentSelection')
  // The phone waits for the answer before it closes a contract.
  if (browserData.mobileMode) eventCoordinator().hideWaitScreen()
  function goOnOffline(isChanged: boolean): void {
    void noteAnswer(processes, isChanged)
    runWaitingCallback(!isChanged)
  }
  dialog.showEquipmentSelection(entries, browserData.mobileMode ? goOnOffline : undefined)
  return true
}

export async function invokeEquipmentCheck(processes: ProcessKey[], afterwards?: () => void): Promise<void> {
  if (afterwards) check.afterwards = afterwards
  if (configurationData.manualMode) {
    controller.handleModificationsAfterEquipment()
    return
  }
  Object.assign(check, { isRunning: true, processes, changedMeanwhile: false })
  const isOffered = await offerEquipment(processes).catch((error: unknown) => {
    console.warn('No equipment check', error)
    return null
  })
  check.isRunning = false
  check.isOpen = isOffered !== false && !browserData.mobileMode
  if (isOffered === false) controller.handleModificationsAfterEquipment()
  // On the web the page has shown the failure, and the changes wait for the next occasion. The phone stores them without choices.
  if (isOffered === null && browserData.mobileMode) {
    void noteAnswer(processes, false)
    runWaitingCallback(true)
  }
  // The amounts in sight no longer match the positions, and who leaves the question open gets no others.
  else if (isOffered !== false) eventCoordinator().updateResult()
}

/** While the edits of a tab are taken over, the many changes only set the flags. */
export function startSaveBatch(): void {
  controller.inSave = true
}
export function endSaveBatch(): void {
  controller.inSave = false
}
