/** What the vehicle drawings call of the modules around them, which the start has loaded by then. */
import type { Markup } from '../../../global/markup.ts'
import { loadByName, use } from '../../../modules.ts'
import type { MainEventController } from '../../controller/mainEventController.ts'
import type { GraphicEntry, GroupKey, RepairCode } from '../../model/records.ts'

export interface ContextMenuEntry {
  /** Message key of the text. */
  message?: string
  /** The text itself. */
  label?: Markup
  function?(coordinator: MainEventController, entry: ContextMenuEntry): void
  submenu?: ContextMenuEntry[]
  /** What a double click on the drawing would choose. */
  dblClickDefault?: boolean
}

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
export const quickSelectionDialog = (): Promise<QuickSelectionDialog> =>
  loadByName('zod.dialog.quickSelectionDialog') as Promise<QuickSelectionDialog>
