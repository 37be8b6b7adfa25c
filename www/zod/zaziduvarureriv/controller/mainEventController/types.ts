import type { GoodwillOpening } from '../../dialog/guaranteeGoodwillSystem.ts'
import type { GoodwillOwner } from '../../dialog/guaranteeGoodwillSystem/owner.ts'
import type { Markup } from '../../../global/markup.ts'
import type { ImageId } from '../../model/imageData.ts'
import type { Tab } from '../../model/layoutData.ts'
import type {
  Dvn,
  GraphicEntry,
  GroupKey,
  Maybe,
  PositionGroup,
  RepairCode,
  RepairPosition,
  SelectablePart,
} from '../../model/records.ts'
import type { ContextMenuEntry } from '../../util/contextMenuHelper.ts'
import type { SaveCallback } from '../calculationController/types.ts'

/** What the user is about to do: leave for another tab, or something that needs the tab's input to be taken over first. */
export type GuardTarget =
  | Tab
  | 'submit'
  | 'partClicked'
  | 'group'
  | 'altPartsDialog'
  | 'additionalWorkDialog'
  | 'workbenchDialog'
  | 'workLogicDialog'
  | 'standardResult'

/** Lets no input of the selected tab get lost when something else is about to begin. */
interface Guard {
  hasModifications(): boolean
  /**
   * Takes over what was typed and goes on with `onSuccess`. Asks first when the input has errors; `onCancel` runs when the user
   * goes back to it.
   */
  checkForUnsavedModifications(
    target: Maybe<GuardTarget>,
    onSuccess: (saved: boolean, trigger?: string) => void,
    onCancel?: () => void,
    trigger?: string,
  ): void
  /** False when input errors kept the tab from handing over its input. */
  submitModifications(): boolean
}

interface Saving {
  /**
   * Answers whether the tab handed over its input; nothing in a calculation that can only be viewed. The callback runs after the
   * save, and at once when there is none; it doesn't run after a save that failed.
   */
  save(callback?: SaveCallback): boolean | undefined
  saveMobile(callback?: () => void): void
  backMobile(): void
  backMobileNoSave(): void
  /**
   * The last save before the page is left. It always goes to the database. `onStopped` runs in place of the callback after input
   * errors and failures.
   */
  submit(
    callback: SaveCallback | undefined,
    options?: { recalculate?: boolean; trigger?: string; fullCalculation?: boolean; onStopped?: () => void },
  ): void
  recalculate(): void
  reload(recalculate?: boolean): void
}

/** Brings the displays in line with the data. */
interface Refreshing {
  updateButtons(): void
  updateResult(): void
  updateCalcResultRecalculating(): void
  positionsUpdated(): void
  /** Repair positions were changed. Where the change came from makes no difference. */
  positionsModified(fromTab?: boolean): void
  graphicalPositionModified(dvnLeft: Maybe<Dvn>, dvnRight: Maybe<Dvn>): void
  activityRelatedDataModified(): void
  showWaitScreen(): void
  hideWaitScreen(): void
  reloadManualPositions(): void
}

/** What a tab needs to be opened with. */
export interface ModuleData {
  callModule?(data: ModuleData): void
  [member: string]: unknown
}

interface Tabs {
  switchToTab(tab: Tab, moduleData?: Maybe<ModuleData>): void
  callModuleIfDefined(moduleData?: Maybe<ModuleData>): void
  showFirstPage(): void
  showGroupGraphic(): void
  showZoneGraphics(): void
  showHailGraphics(): void
  showDamageScope(): void
  showManualTable(): void
  showInvalidProcesses(): void
  showMaintenance(): void
  showCalcResult(): void
  showCalcResultMobile(force?: boolean): void
  showRepairManualsPanel(dvns?: Maybe<Dvn[]>, keyword?: Maybe<string>): void
  showActivityRelatedData(moduleData: ModuleData): void
  openActivityRelatedData(): void
  switchResultToItalia(): void
  switchResultToZAV(): void
  showSideBySide(): void
  showLeftPanel(): void
  toggleLeftPanel(): void
}

interface Groups {
  /** The group with the most repair positions; 0 when there is none. */
  selectFirstGroup(): GroupKey
  showZoneConstructionGroups(zone: string | number, group?: Maybe<GroupKey>, dvn?: Maybe<Dvn>): void
  showAllConstructionGroups(): void
  toggleConstGroups(): void
  /** Shows a group, which is loaded first when it has to be. Without a group the one of the part is taken. */
  constructionGroupSelected(
    group: Maybe<GroupKey>,
    animatePartDvn?: Maybe<Dvn>,
    zone?: Maybe<string | number>,
    callback?: () => void,
  ): void
  _selectConstructionGroup(group: GroupKey, animatePartDvn?: Maybe<Dvn>): void
  constructionGroupSelectionForPart(
    part: SelectablePart,
    parent: HTMLElement,
    place: { x: number; y: number },
    callback?: () => void,
  ): void
  constructionGroupSelection(
    dvn: Maybe<Dvn>,
    groups: readonly GroupKey[],
    parent: HTMLElement,
    place: { x: number; y: number },
    callback?: () => void,
  ): void
  addConstructionGroupMenuEntry(
    entries: ContextMenuEntry[],
    name: string,
    group: GroupKey,
    dvn: Maybe<Dvn>,
    callback?: () => void,
  ): void
  removePartsOfGroup(group: GroupKey): void
  removePartsWithHail(): void
}

/** Commands for the drawing that is shown. */
interface Graphics {
  graphicsZoomIn(): void
  graphicsZoomOut(): void
  graphicsFitToScreen(): void
  graphicsScrollToTop(): void
  graphicsScrollToBottom(): void
  toggleMultipleSelection(): void
  toggleSquareSelection(): void
  togglePolygonSelection(): void
  graphicUpdateSelectableParts(): void
  graphicsEndSelection(): void
  graphicsRemoveSelection(): void
  updateGraphicsToolbar(): void
  zoomZoneGraphics(): void
  resizeZoneGraphics(): void
}

/** Positions are window pixels. */
interface Popups {
  showContextMenu(x: number, y: number, entries: ContextMenuEntry[]): void
  hideContextMenu(): void
  showTooltip(x: number, y: number, content: Markup, type?: string, size?: { width: number; height: number }): void
  hideTooltip(): void
  showMainMenu(): void
}

/** "zav" always opens the standard selection, "italia" the Italian one where the part allows it. */
export type SelectionType = 'hail' | 'zav' | 'italia'

/** How an extended selection opens. */
export interface SelectionOpening {
  /** The entry to begin with. */
  selectedIndex?: Maybe<number>
  dvn?: Maybe<Dvn>
  repairCode?: Maybe<RepairCode | PositionGroup>
  onClose?: Maybe<() => void>
}

type ExtendedSelection = (
  type: Maybe<SelectionType>,
  group: Maybe<GroupKey>,
  entries: GraphicEntry[],
  opening?: SelectionOpening,
) => void

interface PartSelection {
  graphicsPartClicked(
    group: Maybe<GroupKey>,
    entries: GraphicEntry[],
    left?: number,
    top?: number,
    shift?: boolean,
  ): void
  showExtendedPartSelectionByDvn(
    type: Maybe<SelectionType>,
    group: Maybe<GroupKey>,
    dvn: Dvn,
    opening?: Pick<SelectionOpening, 'repairCode' | 'onClose'>,
  ): void
  showExtendedPartSelectionForPart(
    type: Maybe<SelectionType>,
    group: Maybe<GroupKey>,
    part: SelectablePart,
    opening?: Omit<SelectionOpening, 'selectedIndex'>,
  ): void
  showExtendedPartSelectionForPosition(
    type: Maybe<SelectionType>,
    position: RepairPosition,
    opening?: Pick<SelectionOpening, 'onClose'>,
  ): void
  /** Loads what is missing of the parts, then opens the selection. */
  showExtendedPartSelectionWithEntries: ExtendedSelection
  showExtendedPartSelection: ExtendedSelection
  convertPartToOldStructure(part: SelectablePart): OldPart
}

/** A part as older pages know it. */
export interface OldPart {
  stnr: unknown
  kzite: Maybe<string>
  tooltiptext: Maybe<string>
  desc: Maybe<string>
  dvnleft?: OldPartSide
  dvnright?: OldPartSide
}
export interface OldPartSide {
  dvn: Dvn
  repairCodes: Maybe<RepairCode[]>
  etBauart: Maybe<string>
  etBauartOptKz: Maybe<string | number>
}

interface PositionDialogs {
  showPartInformation(dvn: Dvn): void
  showPartSearchDialog(): void
  /** The dialog for adding positions, on the tab "man" with the code "E" unless told otherwise. */
  showAddDialog(tab?: string, repairCode?: RepairCode | PositionGroup): void
  addPosition(): void
  showEditDialog(position: RepairPosition): void
  /** Part numbers as one text; with them the dialog shows prices. */
  showAddManualDialog(description: string, partNumbers?: Maybe<string>): void
  showGoodwillDialog(parent: GoodwillOwner | null, dvn: Dvn, ...opening: GoodwillOpening): void
  addPositionItalia(): void
  showItaliaCalcInfo(dvn: Dvn): void
}

/** A line of the phone's tool menu hands in itself and what hides the menu. */
type PhoneTool = (line?: unknown, hidePopup?: () => void) => void

interface Tools {
  openConstructionTimeDialog(): void
  openFgServices(): void
  openRimDialog(): void
  showEvalData(): void
  /** With the filling types of a part the user chooses an amount. */
  showFillingQuantities(types?: Maybe<unknown[]>, callback?: (choice: { amount: number | null }) => void): void
  showMaterialLegend(): void
  showPredifinedManPosDlg(): void
  showTireSelection(): void
  showZidAdSettings(): void
  zavodiDudezLink(): void
  showRimsDialog: PhoneTool
  showCalcPreview: PhoneTool
  showCostRatesDialog: PhoneTool
}

interface CaseImages {
  /** Reads the case images anew, and shows them wherever they appear. */
  imagesUpdated(): void
  toggleImageGallery(): void
  displayImage(imageId: ImageId): void
  displayImageDialog(imageId: ImageId): void
  /** Lets the user choose among the parts that have positions or images. */
  assignImageExisting(imageId: ImageId): void
  /** Lets the user choose parts in the drawing of the current group. */
  assignImageSelect(imageId: ImageId): void
  updateImageAssignment(imageId: ImageId, assignedDvns: Dvn[], unassignedDvns: Dvn[]): void
  addImageAssignment(imageId: ImageId, dvn: Dvn): void
  removeImageAssignment(imageId: ImageId, dvn: Dvn): void
  /** For the groups of the given parts, else for all that have images. */
  openImageManagement(dvns?: Maybe<Dvn | Dvn[]>, imageId?: Maybe<number>): void
  editImage(imageId: number): void
}

/**
 * Where presenters, dialogs, toolbars and menus hand in every event that concerns more than one of them. It keeps no state.
 */
export interface MainEventController
  extends
    Guard,
    Saving,
    Refreshing,
    Tabs,
    Groups,
    Graphics,
    Popups,
    PartSelection,
    PositionDialogs,
    Tools,
    CaseImages {}

/** The one shared object. Its members call each other through it. */
export const mainEventController = {} as MainEventController
