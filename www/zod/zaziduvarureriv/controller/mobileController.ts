import * as download from './mobileController/contractDownload.ts'
import * as tools from './mobileController/contractTools.ts'
import { controller } from './mobileController/controller.ts'
import * as draft from './mobileController/draft.ts'
import * as lateUploads from './mobileController/lateUploads.ts'
import * as language from './mobileController/language.ts'
import * as dialogs from './mobileController/messageDialog.ts'
import * as modifications from './mobileController/modifications.ts'
import * as openEquipment from './mobileController/openEquipment.ts'
import { repairStore } from './mobileController/repairing.ts'
import * as service from './mobileController/serviceClient.ts'
import * as session from './mobileController/session.ts'
import * as preparation from './mobileController/startPreparation.ts'
import * as contracts from './mobileController/storedContracts.ts'
import * as files from './mobileController/storedFiles.ts'
import * as transfers from './mobileController/transfers.ts'
import type { MobileController, State } from './mobileController/types.ts'
import * as upload from './mobileController/upload.ts'
import * as graphics from './mobileController/vehicleGraphics.ts'

export type * from './mobileController/types.ts'

export const mobileController: MobileController = Object.assign(controller, {
  invokeService: service.invokeService,
  getServerVersion: service.getServerVersion,
  checkDeviceConnection: service.checkDeviceConnection,
  onOfflineMode: service.onOfflineMode,
  onOnlineMode: service.onOnlineMode,
  cancelTask: transfers.cancelTask,
  cancelTasks: transfers.cancelTasks,
  getGraphicsProgress: transfers.getGraphicsProgress,
  getProcessProgress: transfers.getProcessProgress,
  resetGraphicsProgress: transfers.resetGraphicsProgress,
  resetProcessProgress: transfers.resetProcessProgress,

  getLanguageCode: language.getLanguageCode,
  setLanguageCode: language.setLanguageCode,
  getGraphicsId: language.getGraphicsId,

  saveDataForOffline: files.saveDataForOffline,
  loadDataForOffline: files.loadDataForOffline,
  getGlobalData: files.getGlobalData,
  getOfflineDirectories: files.getOfflineDirectories,
  renameOfflineDirectory: files.renameOfflineDirectory,
  deleteFilesForOffline: files.deleteFilesForOffline,
  repairStore,

  saveContractForOffline: download.saveContractForOffline,
  saveVehicleGraphicsForOffline: graphics.saveVehicleGraphicsForOffline,
  saveGroupsForOffline: graphics.saveGroupsForOffline,
  getGroupData: graphics.getGroupData,
  whenGraphicsCame: graphics.whenGraphicsCame,
  getSavedContractsInfo: contracts.getSavedContractsInfo,
  getOnlineContractsInfo: contracts.getOnlineContractsInfo,
  removeGraphics: contracts.removeGraphics,
  deleteOfflineFolder: contracts.deleteOfflineFolder,
  getLastGraphicsUpdate: contracts.getLastGraphicsUpdate,

  hasModifications: modifications.hasModifications,
  hasPositionsData: modifications.hasPositionsData,
  retrieveModifications: modifications.retrieveModifications,
  saveModificationsForOffline: modifications.saveModificationsForOffline,
  saveModifications: modifications.saveModifications,
  applyModifications: modifications.applyModifications,
  hasNewWork: draft.hasNewWork,
  noteChange: draft.noteChange,

  submitModifications: upload.submitModifications,
  uploadModifications: upload.uploadModifications,
  findUnsentWork: upload.findUnsentWork,
  hasLateUploads: lateUploads.hasLateUploads,
  undoLateUploads: lateUploads.undoLateUploads,
  finishSynchronization: upload.finishSynchronization,
  synchronizeModifications: upload.synchronizeModifications,
  retrieveGlobalData: upload.retrieveGlobalData,
  retrieveContractData: upload.retrieveContractData,
  saveCostRates: upload.saveCostRates,

  showPartSelection: session.showPartSelection,
  close: session.close,
  changeLanguage: session.changeLanguage,
  disableComponents: session.disableComponents,
  showMessageDialog: dialogs.showMessageDialog,
  preparePage: dialogs.preparePage,

  initialize: preparation.initialize,
  resetComponents: preparation.resetComponents,
  completeContract: preparation.completeContract,
  getGlobalAndVehicle: preparation.getGlobalAndVehicle,
  retrieveSettings: preparation.retrieveSettings,
  saveSettings: preparation.saveSettings,
  saveOrderComment: preparation.saveOrderComment,

  noteEquipment: openEquipment.noteEquipment,
  noteUnasked: openEquipment.noteUnasked,
  hasOpenEquipment: openEquipment.hasOpenEquipment,
  findOpenEquipment: openEquipment.findOpenEquipment,
  answerEquipment: openEquipment.answerEquipment,

  searchParts: tools.searchParts,
  retrieveSelectableParts: tools.retrieveSelectableParts,
  getCalcResultData: tools.getCalcResultData,
  getRimImages: tools.getRimImages,
  getOfflineDvnEquipments: tools.getOfflineDvnEquipments,
  updateEquipment: tools.updateEquipment,
  updateEquipmentsInInfo: tools.updateEquipmentsInInfo,
} satisfies Omit<MobileController, keyof State>)

declare module '../../modules.ts' {
  interface Modules {
    'zod.controller.mobileController': MobileController
  }
}
