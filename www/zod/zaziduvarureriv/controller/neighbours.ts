/** What positions and saving call of the modules around them, which the start has loaded by then. */
import { reportFailure } from '../../global/reportFailure.ts'
import { load, use } from '../../modules.ts'
import type { ConstructionGroups } from '../presenter/constructionGroups/types.ts'
import type { MainLayout } from '../view/mainLayout.ts'
import type { MainEventController } from './mainEventController.ts'
import type { MobileController } from './mobileController/types.ts'

export interface EquipmentEntry {
  /** The equipment's number. */
  av: number
  name: string
  selected?: boolean
  fromVin?: boolean
}

export interface EquipmentAnswer {
  equipmentSelection?: EquipmentEntry[] | null
}

export const eventCoordinator = (): MainEventController => use('zod.controller.mainEventController')
export const mainLayout = (): MainLayout => use('zod.view.mainLayout')

export const offlineStore = (): MobileController => use('zod.controller.mobileController')

export const constructionGroupList = (): Promise<ConstructionGroups> => load('zod.presenter.constructionGroups')

/** Tells the user in a message box; both texts are message keys. */
export function tellUser(messageKey: string, titleKey = 'vehicleRepair.message.errorTitle'): void {
  load('zod.util.dialogHelper').then((dialogHelper) => dialogHelper.showMessage(messageKey, titleKey), reportFailure)
}

/** Programming errors reach the user at once, since what follows would work on wrong data. */
export function reportInternalError(text: string): void {
  console.error(text)
  globalThis.alert?.(text)
}
