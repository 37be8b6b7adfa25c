/*
 * Opens a contract from the store on the device. It reads the vehicle, the contract's info, the
 * unsent modifications and the toolbar settings side by side, fills the models in the same way as
 * the web page does, and then lays the phone's own settings over them. The order matters
 * throughout: each later assignment is meant to win over what the record or a stored arrangement
 * has brought.
 */
import { use } from '../../modules.ts'
import type { ContractInfo, Modifications } from '../controller/mobileController.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { localizationData } from '../model/localizationData.ts'
import { gotInitialData } from './filling.ts'
import type { StartOptions } from './options.ts'

/** What needs the web application, or has no room on a phone. */
const configuration: Partial<typeof configurationData> = {
  vazezaviziActivated: false,
  saveImmediately: false,
  calculateImmediately: false,
  supressEquipmentSelection: false,
  useRepairManuals: false,
  showZavodiDudezDialog: false,
  materialColors: true,
  showImageGallery: false,
  showConstructionTimeButton: false,
  showTires: false,
  evaluationAllowed: false,
  showDamageReportSubMenu: false,
  activityRelatedDataBtnActive: true,
  activityRelatedDataWageEditable: true,
  useCalculatorsOnInputFields: false,
}

/**
 * Every contract starts with this view, whatever the one before has left in layoutData.
 */
const firstView: Partial<typeof layoutData> = {
  isMobile: true,
  includeGraphicsInMainToolbar: false,
  constructionGroupsHidden: true,
  imageGalleryVisible: false,
  hideTitleBar: false,
  calcResultVisible: true,
  selectedTab: 'zone',
  currentZone: null,
  currentSide: null,
  namedSide: null,
  currentGroup: 0,
  currentHailGroup: 0,
}

/** Reads the stored contract and puts the work back that the server does not have yet. */
export async function readContract({ customVariant }: StartOptions, isWanted: () => boolean): Promise<void> {
  const contract = use('zod.controller.mobileController')
  const isSwiss = customVariant === 'CH'
  contract.initialize()
  await contract.completeContract()
  const [record, info, modifications, toolbarSettings] = await Promise.all([
    contract.getGlobalAndVehicle(contract.getLanguageCode()),
    contract.getGlobalData<ContractInfo>('info'),
    contract.getGlobalData<Modifications>('modifications'),
    // A contract opens also without the buttons that the user has chosen.
    contract.retrieveSettings().catch((error: unknown) => {
      console.error(error)
      return {}
    }),
  ])
  // The page may have been left during the reading. Stopping here keeps this contract's record out
  // of the shared models.
  if (!isWanted()) return
  // The vehicle key has to be the new one before the models are filled, and parts kept from
  // another contract are dropped.
  Object.assign(contract, { vehicleKey: record.vehicleKey, info, selectableParts: null, serverVersion: '' })
  await contract.resetComponents()
  await gotInitialData(record)
  // The unsent work changes the positions of the record, so it can only follow the filling.
  contract.applyModifications(modifications)

  // Comes after gotInitialData, which would otherwise put the values of the record back.
  Object.assign(configurationData, configuration)
  if (!isSwiss) configurationData.quickSelection = false
  Object.assign(layoutData, { graphicTbPos: 'r,t', constructionGroupsTop: true })
  layoutData.load()
  // Assigned after load(), so that a stored arrangement can't change the first view. The two
  // toolbar values above are set before it and are only defaults.
  Object.assign(layoutData, firstView, { customForCH: isSwiss, customForQM3: customVariant === 'QM3' })
  if (isSwiss) layoutData.toolbarDefaultsMobile.calcPreview = false
  else Object.assign(layoutData.toolbarDefaultsMobile, toolbarSettings)
  contract.saveOrderComment(record.cafiComment)
  calculationResultData.hasCalcResult = false
  // Copies the values alone. A text that changes in localizationData later doesn't change on
  // zavInstance.
  for (const [name, value] of Object.entries(localizationData)) {
    if (typeof value !== 'function') Object.assign(zavInstance, { [name]: value })
  }
}
