/*
 * Takes the server's answer to a save or calculation into the data objects and decides whether
 * another request has to follow. applyAnswer leads: it notes what changed during the call, settles
 * the controller's flags, replaces the data and may end in handleModifications. Newer input
 * survives: positions through a snapshot that is merged back, tires and cost rates by comparison
 * with what was sent. Construction groups and the equipment dialog are shown asynchronously;
 * applyAnswer does not wait for them, and their failures go to reportFailure.
 */
import { reportFailure } from '../../../global/reportFailure.ts'
import { load } from '../../../modules.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { ConstructionGroup } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { tiresData } from '../../model/tiresData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { activityRelatedController } from '../activityRelatedController.ts'
import { equipmentController } from '../equipmentController.ts'
import { constructionGroupList, eventCoordinator, tellUser } from '../neighbours.ts'
import { takeCostRates } from '../paintMethod.ts'
import { controller } from './controller.ts'
import { migratePositionChanges, takeSnapshot, type SentPositions } from './merge.ts'
import type { Sent } from './request.ts'
import type { EquipmentResult, SaveAnswer } from './types.ts'

/** Takes over the positions of an answer and keeps what the user did since. */
export function applyPositions(data: object, sent?: SentPositions, isRefused?: boolean): void {
  // Has to be taken before initializeData replaces the positions. Without unsaved changes there is
  // nothing to carry over, and the answer stands as it is.
  const snapshot = controller.unsavedModifications ? takeSnapshot(sent, isRefused) : null
  positionsData.initializeData(data)
  if (snapshot) migratePositionChanges(snapshot)
  eventCoordinator().positionsUpdated()
}

/** What was changed while the call ran counts, whatever the answer says about the rest. */
function settleFlags(answer: SaveAnswer, hasNewChanges: boolean, isRefused: boolean): void {
  // With new changes both flags go up, even if the answer reports a save. Otherwise each flag
  // falls only for what the answer contains: a result without positionsSaved leaves
  // unsavedModifications as it was.
  if (hasNewChanges) {
    controller.unsavedModifications = true
    controller.uncalculatedModifications = true
  } else {
    if (answer.calculationResultData) controller.uncalculatedModifications = false
    if (answer.positionsSaved) controller.unsavedModifications = false
    if (!isRefused) controller.enforceSubmit = false
  }
  controller.modificationsDuringBackendCall = false
}

function applyCostData({ tiresData: tires, activityRelatedData: costRates }: SaveAnswer, sent: Sent): void {
  // If the tires no longer match the text that was sent, the user has changed them since, and
  // those of the answer are dropped. The same goes for the cost rates, whose `modified` flag then
  // stays set for the next save.
  if (tires && JSON.stringify(tiresData) === sent.tires) tiresData.initializeData(tires)
  if (costRates && JSON.stringify(activityRelatedData) === sent.costRates) {
    takeCostRates(costRates)
    activityRelatedController.modified = false
  }
}

async function showConstructionGroups(groups: ConstructionGroup[]): Promise<void> {
  const list = await constructionGroupList()
  // Replaced only once the list is loaded, so that data and display change together.
  vehicleDependentData.constructionGroups = groups
  vehicleDependentData.initializeGroups()
  const { currentZone } = layoutData
  if (currentZone === null) return list.showAll()
  list.showZone(currentZone)
  list.updateSelection()
}

async function showEquipmentResult(result: EquipmentResult): Promise<void> {
  if (result.equipment) vehicleDependentData.equipment = result.equipment
  const dialog = await load('zod.dialog.equipmentResultInfo')
  if (dialog.checkDialogRequired(result)) dialog.showEquipmentResult(result)
}

function applyVehicle({ constructionGroups, vehicleDependentData: vehicle, equipmentResult }: SaveAnswer): void {
  if (constructionGroups) showConstructionGroups(constructionGroups).catch(reportFailure)
  if (vehicle) vehicleDependentData.initializeData(vehicle)
  if (equipmentResult) showEquipmentResult(equipmentResult).catch(reportFailure)
}

/** Whether the configuration wants at once what this request did not ask for. What the server declined is not asked again. */
function isWorkLeft({ request }: Sent): boolean {
  // Example: a request that only saved, with calculateImmediately on and the result still old,
  // gives true. Had it asked for the calculation too, the answer is false; otherwise a declining
  // server would be asked in an endless loop.
  const { saveImmediately, calculateImmediately } = configurationData
  const { unsavedModifications, uncalculatedModifications, enforceSubmit } = controller
  return (
    (unsavedModifications && (saveImmediately || enforceSubmit) && !request.save) ||
    (uncalculatedModifications && calculateImmediately && !request.recalculate)
  )
}

/** Brings the answer into all data objects and displays, then sends on what was changed meanwhile. */
export function applyAnswer(answer: SaveAnswer, sent: Sent, isRefused: boolean): void {
  // Read before settleFlags, which clears modificationsDuringBackendCall.
  const { modificationsDuringBackendCall, modifiedCostrates, shuldUpdateButtons } = controller
  const hasNewChanges = modificationsDuringBackendCall || modifiedCostrates || equipmentController.getWasModified()
  if (!isRefused) equipmentController.reset(sent.equipment)
  selectablePartsData.mergeExtendedPartInformation(answer.extendedPartInformation)
  const { lacquerExtWorkNumber } = answer
  // Null and undefined both mean that the answer brings no number; an empty string would be
  // stored.
  if ((lacquerExtWorkNumber ?? null) !== null) configurationData.lacquerExtWorkNumberSaved = lacquerExtWorkNumber!
  // Must come before applyPositions, which decides by unsavedModifications whether it takes a
  // snapshot.
  settleFlags(answer, hasNewChanges, isRefused)
  if (shuldUpdateButtons) eventCoordinator().updateButtons()

  if (answer.calculationResultData) calculationResultData.initializeData(answer.calculationResultData)
  if (answer.positionsData) applyPositions(answer.positionsData, sent.positions, isRefused)
  // Which rows can be ticked depends on the positions.
  if (answer.calculationResultData || sent.isResultBusy) eventCoordinator().updateResult()
  applyCostData(answer, sent)
  if (answer.costRatesLocked) tellUser('zozavarudu.message.costRatesLocked')
  applyVehicle(answer)
  const isFollowUpDue =
    answer.positionsData && !controller.inPageSubmit && (hasNewChanges || (!isRefused && isWorkLeft(sent)))
  // A refused answer leads to another request only if something changed during the call.
  if (isFollowUpDue) controller.handleModifications()
}
