/** What the vehicle drawings call of the modules around them, which the start has loaded by then. */
import { loadIfAvailable, use } from '../../../modules.ts'
import type { MainEventController } from '../../controller/mainEventController.ts'
import type { GraphicEntry, GroupKey, RepairCode } from '../../model/records.ts'

export interface QuickSelectionDialog {
  isQuickSelectionPossible(entries: GraphicEntry[], multiple: boolean): boolean
  showQuickSelection(
    group: GroupKey | null,
    entries: GraphicEntry[],
    type: 'multi' | 'img',
    onClose: () => void,
    /** The image's number for the type "img". */
    repairCode: RepairCode | number | null,
    left: boolean,
    right: boolean,
    single: boolean,
  ): void
}

export const eventCoordinator = (): MainEventController => use('zod.controller.mainEventController')
export const quickSelectionDialog = (): Promise<QuickSelectionDialog | null> =>
  loadIfAvailable('zod.dialog.quickSelectionDialog')
