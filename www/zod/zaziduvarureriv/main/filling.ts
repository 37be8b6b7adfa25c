/*
 * Spreads the one record of an opened calculation over the shared model objects. Localization and
 * configuration come first, then layout and vehicle, then parts and the positions. A parts list
 * that is only an address is fetched at the very end, so the promise of gotInitialData settles
 * when those parts are in place too. The check for repairs marked elsewhere reads the
 * configuration and therefore belongs after the filling.
 */
import { reportFailure } from '../../global/reportFailure.ts'
import { use } from '../../modules.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { addDialogData } from '../model/addDialogData.ts'
import { isPhonesWebPage } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import type { Fillable } from '../model/dataHelper.ts'
import { editorGalleryData } from '../model/editorGalleryData.ts'
import { graphicsData } from '../model/graphicsData.ts'
import { imageData } from '../model/imageData.ts'
import { layoutData } from '../model/layoutData.ts'
import { localizationData } from '../model/localizationData.ts'
import { positionsData } from '../model/positionsData.ts'
import { processCommentData } from '../model/processCommentData.ts'
import type { InitialData, Lookup, Maybe, PartsRecord, SelectablePart } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { tiresData } from '../model/tiresData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { zodImageData } from '../model/zodImageData.ts'

/**
 * A part of the record that is missing leaves its model as it was; nothing is reset here.
 */
function fill(data: Fillable, record: Maybe<object>): void {
  if (record) data.initializeData(record)
}

const olderHailGroup = 10000

/**
 * The parts go in before the location data of the same record. Numbers in completeGroups are
 * handed on unchanged.
 */
function addParts({ allParts, entriesByGroup, positionsByGroup }: PartsRecord, completeGroups: Maybe<number[]>): void {
  selectablePartsData.addParts(allParts as SelectablePart[], completeGroups)
  selectablePartsData.addLocationData(entriesByGroup, positionsByGroup)
}

/** Reads the parts from a file on another site, whose texts come in a file of their own. */
function loadPartsFile(address: string, delta: PartsRecord['delta']): Promise<void> {
  // The callback runs once for each file, and the promise settles only once: the first failure
  // rejects it, and whatever comes after that changes nothing.
  return new Promise((resolve, reject) => {
    let parts: string | undefined
    const { loadPartsData } = use('zod.view.mainLayout')
    loadPartsData(address, (contents, error, key) => {
      // An empty file counts as a failure as well.
      if (!contents) return reject(new Error(`${address} can't be read`, { cause: error }))
      if (key === 'readTrans_parts') selectablePartsData.translations = JSON.parse(contents) as Lookup<string>
      else parts = contents
      // Either file may come first. Nothing is added until both the parts and their texts are
      // there.
      if (parts === undefined || !selectablePartsData.translations) return
      // The texts are put into the JSON while it is still a string, so the parts are parsed only
      // once, already translated. The delta has to follow, since it is merged into these parts.
      selectablePartsData.addParts(JSON.parse(selectablePartsData.translateJsonString(parts)) as SelectablePart[], [])
      if (delta) selectablePartsData.mergeDeltaPartInformation(delta)
      resolve()
    })
  })
}

/** On the web; the app asks before it calculates. A page that calculates in its own way does so `afterwards`. */
export function askForMarkedElsewhere({ unaskedRepairs }: InitialData, afterwards?: () => void): void {
  // Without repairs to ask about, or where the user can't change anything or select equipment,
  // `afterwards` is not called from here either.
  const { readOnly, supressEquipmentSelection } = configurationData
  if (!unaskedRepairs?.length || readOnly || supressEquipmentSelection) return
  use('zod.controller.calculationController').invokeEquipmentCheck(unaskedRepairs, afterwards).catch(reportFailure)
}

/** Fills the data from the record of the opened calculation, in the order in which they need each other. */
export async function gotInitialData(record: InitialData): Promise<void> {
  localizationData.initializeData(record.localizationData)
  configurationData.initializeData(record.configurationData)
  Object.assign(zavInstance, {
    solvenra: configurationData.isSolvenra(),
    isHideVirtualKeyboardIcons: configurationData.hideCalculatorIcons,
  })
  layoutData.initializeData(record.layoutData)
  vehicleDependentData.initializeData(record.vehicleDependentData)
  activityRelatedData.initializeData(record.activityRelatedData)
  fill(tiresData, record.tiresData)
  fill(imageData, record.imageData)
  fill(zodImageData, record.zodImageData)
  // Needs zodImageData to be filled already. Testing the record as well keeps the gallery hidden
  // when the model still holds an order from a calculation before.
  layoutData.imageGalleryVisible = Boolean(record.zodImageData) && zodImageData.order.length > 0
  // They would leave nothing of the drawing. A stored arrangement is read later, and may bring the sum back.
  if (isPhonesWebPage()) Object.assign(layoutData, { imageGalleryVisible: false, stickyCalcMinimized: true })
  if (record.availableDVNs) {
    configurationData.goodwillDVNs = record.availableDVNs
    configurationData.goodwillRulesets = record.goodwillRulesets ?? {}
  }
  // The selection comes as JSON text inside the record. Text that can't be parsed throws here,
  // before any parts or positions are filled.
  if (record.goodwillPreviousSelection) {
    use('zod.controller.guaranteeGoodwillSystemController').selectedGoodwillData = JSON.parse(
      record.goodwillPreviousSelection,
    )
  }

  const { selectablePartsDataHail: hailParts, selectablePartsData: parts } = record
  if (hailParts?.allParts) addParts(hailParts, [olderHailGroup])
  // allParts is either the list itself or the address of a file. Only the list is added here; an
  // address waits for the last step.
  if (Array.isArray(parts?.allParts)) addParts(parts, parts.completeGroups)
  positionsData.initializeData(record.positionsData)
  selectablePartsData.mergeExtendedPartInformation(record.extendedPartInformation)

  fill(graphicsData, record.graphicsData)
  const mainLayout = use('zod.view.mainLayout')
  if (graphicsData.loader) {
    mainLayout.addLoaderFrame(graphicsData.loader)
    mainLayout.initializeLoaderMessageListener()
  }
  fill(calculationResultData, record.calculationResultData)
  if (record.addDialogData) {
    addDialogData.initializeData(record.addDialogData)
    addDialogData.initialized = true
  }
  // False is an answer too and gets stored. Only null and undefined leave the gallery data
  // untouched.
  if (record.hasManufacturerGraphics !== null && record.hasManufacturerGraphics !== undefined) {
    const { hasManufacturerGraphics, manufacturerGraphics } = record
    Object.assign(editorGalleryData, { hasManufacturerGraphics, manufacturerGraphics })
  }
  fill(processCommentData, record.processCommentData)
  configurationData.isOfflineInstallation = Boolean(record.isOfflineInstallation)
  if (typeof parts?.allParts === 'string') await loadPartsFile(parts.allParts, parts.delta)
}
