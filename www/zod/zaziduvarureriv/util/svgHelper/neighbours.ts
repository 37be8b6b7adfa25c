/** What the vehicle drawings call of the modules around them, which the start has loaded by then. */
import { isAvailable, loadByName, use } from '../../../modules.ts'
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
/** Null while it is still to come. */
export const quickSelectionDialog = async (): Promise<QuickSelectionDialog | null> => {
  const id = 'zod.dialog.quickSelectionDialog'
  return isAvailable(id) ? ((await loadByName(id)) as QuickSelectionDialog) : null
}
