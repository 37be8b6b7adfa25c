import { loaded, type ModuleId } from '../../../modules.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { editorGalleryData } from '../../model/editorGalleryData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { imageData } from '../../model/imageData.ts'
import { localizationData } from '../../model/localizationData.ts'
import { mobileCommentData } from '../../model/mobileCommentData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { processCommentData } from '../../model/processCommentData.ts'
import type { InitialData, Maybe } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import type { ToolbarSwitches } from '../../model/layoutData.ts'
import { tiresData } from '../../model/tiresData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { equipmentController } from '../equipmentController.ts'
import { guaranteeGoodwillSystemController } from '../guaranteeGoodwillSystemController.ts'
import { controller } from './controller.ts'
import { getGraphicsId, getLanguageCode, setLanguageCode } from './language.ts'
import { calculation, dialogHelper } from './neighbours.ts'
import { contractFolder, findData, saveDataForOffline, settingsFolder } from './storedFiles.ts'
import type { ContractInfo } from './types.ts'
import { vehicleFile } from './vehicleGraphics.ts'
import { followLanguage } from './wording.ts'

/** All that tells of one contract. The frame outlives it, and records leave out what has no value. */
const contractData = [
  localizationData,
  configurationData,
  vehicleDependentData,
  activityRelatedData,
  tiresData,
  imageData,
  zodImageData,
  selectablePartsData,
  positionsData,
  graphicsData,
  calculationResultData,
  addDialogData,
  editorGalleryData,
  processCommentData,
  mobileCommentData,
]

/** These draw themselves anew at their next resize. */
const drawnOnce = ['zod.presenter.titleToolbar', 'zod.presenter.manualTable']

export async function resetComponents(): Promise<void> {
  for (const data of contractData) data.resetToDefaults()
  equipmentController.reset()
  equipmentController.setWasModified(false)
  Object.assign(guaranteeGoodwillSystemController, { selectedGoodwillData: {}, tempGoodwillData: {} })
  Object.assign(calculation(), {
    unsavedModifications: false,
    uncalculatedModifications: true,
    enforceSubmit: false,
    modifiedCostrates: false,
    inSave: false,
    afterEquipmentCallback: null,
    answeredPositions: new Set(),
  })
  for (const id of drawnOnce) {
    const presenter = loaded(id as ModuleId) as { displayed: boolean } | undefined
    if (presenter) presenter.displayed = false
  }
}

let sizeTimer: ReturnType<typeof setTimeout> | undefined

/** Dialogs fill the screen, so they follow it when the device is turned. */
function fitDialogs(): void {
  clearTimeout(sizeTimer)
  sizeTimer = setTimeout(() => {
    for (const dialog of document.querySelectorAll('.zidadMobileDialog:not(.messageDialog)')) {
      dialogHelper().adjustDialogFrame(dialog)
    }
  }, 50)
}

export function initialize(): void {
  addEventListener('resize', fitDialogs)
}

/** Without a connection, parts with names in another language are better than none. */
function useStoredLanguage(language: string | undefined, failure: unknown): void {
  if (!language || language === getLanguageCode()) throw failure
  console.warn(`The contract opens with the words of ${language}`, failure)
  setLanguageCode(language)
}

/** The words of the vehicle come with its drawings. Drawings alone are asked for when somebody needs them. */
async function completeWords({ vehicleKey, lastChangeGraphics, language }: ContractInfo): Promise<void> {
  const { contractId } = controller
  if (await findData(contractFolder(contractId), vehicleFile(getLanguageCode()))) return
  await controller
    .saveVehicleGraphicsForOffline(contractId, getGraphicsId(vehicleKey), true, lastChangeGraphics)
    .catch((failure: unknown) => useStoredLanguage(language, failure))
}

export async function completeContract(): Promise<void> {
  await controller.finishSynchronization(controller.contractId)
  const info = await controller.getGlobalData<ContractInfo>('info')
  await completeWords(info)
  await followLanguage(info)
}

export async function getGlobalAndVehicle(languageCode: string): Promise<InitialData> {
  const vehicleDependentData = await controller.getGlobalData<Record<string, unknown>>(vehicleFile(languageCode))
  const global = await controller.getGlobalData<InitialData>('global')
  controller.partFacts = global.extendedPartInformation ?? {}
  return { ...global, vehicleDependentData }
}

const settingsFile = 'toolbarSettings'

/** What they don't name stays as it is stored. A damaged file is written anew. */
export async function saveSettings(switches: ToolbarSwitches): Promise<void> {
  const stored = await findData<ToolbarSwitches>(settingsFolder, settingsFile).catch(() => undefined)
  await saveDataForOffline(settingsFolder, settingsFile, { ...stored, ...switches })
}

export async function retrieveSettings(): Promise<ToolbarSwitches> {
  try {
    const stored = await findData<ToolbarSwitches>(settingsFolder, settingsFile)
    if (!stored) await saveSettings({})
    return stored ?? {}
  } catch (cause) {
    throw new Error('Error retrieving settings', { cause })
  }
}

/** Takes the comment that the server has, unless the user has written another one since. */
export function saveOrderComment(comment: Maybe<string>): void {
  if (!mobileCommentData.isOrderCommentModified()) mobileCommentData.saveOrderComment(comment ?? null, false)
}
