import { controller } from './calculationController/controller.ts'
import * as handling from './calculationController/handling.ts'
import { cancelWaitForPendingSave, checkPendingSave } from './calculationController/pendingSave.ts'
import { reload } from './calculationController/reload.ts'
import { invokeSaveAndRecalculate, recalculate, save, submit } from './calculationController/saving.ts'
import type { CalculationController } from './calculationController/types.ts'
import { positionsController } from './positionsController.ts'

export type * from './calculationController/types.ts'

export const calculationController: CalculationController = Object.assign(controller, {
  flagModified: handling.flagModified,
  handleModifications: handling.handleModifications,
  handleModificationsAfterEquipment: handling.handleModificationsAfterEquipment,
  handleModificationsOffline: handling.handleModificationsOffline,
  invokeEquipmentCheck: handling.invokeEquipmentCheck,
  startSaveBatch: handling.startSaveBatch,
  endSaveBatch: handling.endSaveBatch,

  save,
  recalculate,
  submit,
  invokeSaveAndRecalculate,
  checkPendingSave,
  cancelWaitForPendingSave,

  reload,
  getSaveDataForOffline: () => positionsController.getSaveData(),
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.controller.calculationController': CalculationController
  }
}
