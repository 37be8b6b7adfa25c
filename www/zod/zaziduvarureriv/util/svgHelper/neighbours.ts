/** What the vehicle drawings call of the modules around them, which the start has loaded by then. */
import type { Markup } from '../../../global/markup.ts'
import { loadByName, use, type ModuleId } from '../../../modules.ts'
import type { Dvn, GraphicEntry, GroupKey, Maybe, RepairCode } from '../../model/records.ts'

export interface ContextMenuEntry {
  /** Message key of the text. */
  message?: string
  /** The text itself. */
  label?: Markup
  function?(coordinator: EventCoordinator, entry: ContextMenuEntry): void
  submenu?: ContextMenuEntry[]
  /** What a double click on the drawing would choose. */
  dblClickDefault?: boolean
}

export interface EventCoordinator {
  /** Positions are window pixels. */
  showTooltip(left: number, top: number, content: Markup, type: 'graphics' | 'zone' | 'hail'): void
  hideTooltip(): void
  showContextMenu(left: number, top: number, entries: ContextMenuEntry[]): void
  updateButtons(): void
  updateGraphicsToolbar(): void
  openImageManagement(dvns: Dvn | null): void
  graphicsPartClicked(
    group: Maybe<GroupKey>,
    entries: GraphicEntry[],
    left?: number,
    top?: number,
    shift?: boolean,
  ): void
  showExtendedPartSelectionWithEntries(
    type: string | null,
    group: Maybe<GroupKey>,
    entries: GraphicEntry[],
    index: number,
    dvn?: Dvn | null,
    repairCode?: RepairCode | null,
    onClose?: () => void,
  ): void
  showPartInformation(dvn: Dvn): void
  graphicsZoomIn(): void
  graphicsZoomOut(): void
  graphicsFitToScreen(): void
  showZoneConstructionGroups(zone: number): void
  constructionGroupSelected(group: GroupKey, dvn: Dvn | null, zone: number): void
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

export const eventCoordinator = (): EventCoordinator =>
  use('zod.controller.mainEventController' as ModuleId) as unknown as EventCoordinator
export const quickSelectionDialog = (): Promise<QuickSelectionDialog> =>
  loadByName('zod.dialog.quickSelectionDialog') as Promise<QuickSelectionDialog>
