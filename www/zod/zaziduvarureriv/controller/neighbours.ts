/** What positions and saving call of the modules around them, which the start has loaded by then. */
import { loadByName, use, type ModuleId } from '../../modules.ts'

export interface EventCoordinator {
  positionsModified(fromTab: boolean): void
  positionsUpdated(): void
  updateButtons(): void
  updateResult(): void
  updateCalcResultRecalculating(): void
  hideWaitScreen(): void
}

export interface MainLayout {
  showWaitScreen(text?: string): void
  hideWaitScreen(): void
}

interface QuickSelection {
  changeRc(code: string): void
}

interface MessageBoxes {
  showMessage(message: string, title: string): void
}

const module = <Type>(id: string): Type => use(id as ModuleId) as unknown as Type

export const eventCoordinator = (): EventCoordinator => module('zod.controller.mainEventController')
export const mainLayout = (): MainLayout => module('zod.view.mainLayout')

export const quickSelection = (): QuickSelection => module('zod.dialog.quickSelectionDialog')

/** The display order of repair codes and groups, with "-" between blocks. */
export const repairCodeOrder = (): readonly string[] =>
  module<{ rcOrder: readonly string[] }>('zod.util.inputHelper').rcOrder

/** Tells the user in a message box; both texts are message keys. */
export function tellUser(messageKey: string, titleKey = 'vehicleRepair.message.errorTitle'): void {
  loadByName('zod.util.dialogHelper').then(
    (dialogHelper) => (dialogHelper as MessageBoxes).showMessage(messageKey, titleKey),
    (error: unknown) => console.error(`Could not show ${messageKey}`, error),
  )
}

/** Programming errors reach the user at once, since what follows would work on wrong data. */
export function reportInternalError(text: string): void {
  console.error(text)
  globalThis.alert?.(text)
}
