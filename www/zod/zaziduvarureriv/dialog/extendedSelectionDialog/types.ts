import type { Markup } from '../../../global/markup.ts'
import type { SelectionOpening, SelectionType } from '../../controller/mainEventController.ts'
import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import type {
  Dvn,
  GraphicEntry,
  GroupKey,
  Maybe,
  PartPositions,
  PositionGroup,
  RepairCode,
  RepairPosition,
  SelectablePart,
} from '../../model/records.ts'
import type { PanelHost, SelectableDetailPanel } from '../../presenter/positionDetails/detailPanel.ts'
import type { ScrollButtonHelper } from '../../util/scrollButtonHelper.ts'
import type { ZodImgGalleryHelper } from '../../util/zodImgGalleryHelper.ts'

export type Side = 'Left' | 'Right'
export const bothSides: readonly Side[] = ['Left', 'Right']

type OfSides<Name extends string, Type> = { [member in `${Name}${Side}`]: Type }

interface State
  extends
    OfSides<'dvn', Dvn | null>,
    OfSides<'part', SelectablePart | null>,
    /** What the side offers; null for a side without part. */
    OfSides<'rcs', CodeOrGroup[] | null>,
    OfSides<'scrollHelper', ScrollButtonHelper | null> {
  /** The content; null while the dialog is closed. */
  $dialog: HTMLElement | null
  type: Maybe<SelectionType>
  /** The construction group from which the dialog was opened. */
  group: Maybe<GroupKey>
  /** What was clicked stands for these parts; one of them is shown. */
  entries: GraphicEntry[]
  entryIdx: number
  endCallback: (() => void) | null
  /** Part and repair code, or group, of the tab that is shown; until the first one is, what the caller wants to see. */
  selDvn: Dvn | null
  selRc: CodeOrGroup | null
  /** Of a pair: which part the user means. Null until that is known; with a tab for each side nobody has to say. */
  side: Side | null
  /** Sides that offer repair codes, at least 1. */
  partCount: 1 | 2
  /** The working copies of all parts shown since the dialog was opened. */
  positions: PartPositions
  /** What the panel shows; null for a group. */
  position: RepairPosition | null
  /** The first selected position in the order of the tabs. */
  firstExistingPos: RepairPosition | null
  detailPanel: SelectableDetailPanel | null
  /** Parts that can have a hail repair. */
  hailPossible: Record<Dvn, boolean>
  /** Parts for which the goodwill dialog has saved a choice. */
  hasGuaranteeGoodwillData: Record<Dvn, boolean>
  /** Pixels. */
  tabWidthDef: number
  tabWidthSmall: number
  /** 0 while there is no room for tabs. */
  tabWidth: number
  /** The side whose images or comment are shown below the panel. */
  showGallery: Side | null
  showComment: Side | null
  galleryHelper: ZodImgGalleryHelper | null
  /** As it was stored when the editor was opened, and as it was sent last. */
  comment: string | null
  sentComment: string | null
}

interface Opening {
  /** Shows the parts and, where nothing speaks against it, selects the repair code or group at once. */
  showExtendedSelection(
    type: Maybe<SelectionType>,
    group: Maybe<GroupKey>,
    entries: Maybe<GraphicEntry[]>,
    opening?: SelectionOpening,
  ): void
  _showExtendedSelection(): void
  open(): void
  initialize(): void
  initializeWait(): void
  /** Closes without saving. */
  closeDialog(): void
  isTiresDvn(dvn: Dvn): boolean
}

interface Parts {
  setPartDataFromEntry(): void
  initializePart(): void
  /** False when the input has to be corrected first. */
  onChangePart(): boolean
  /** The part of the shown tab. */
  getSelectedPart(): SelectablePart | null
  /** Brings the part into the drawing behind the dialog. */
  selectPartGroup(): void
}

interface Layout {
  createHtml(): Markup
  resize(): void
}

/** Code list and side button, which take the place of the tabs where there is no room for them. */
interface TopArea {
  getPopupDvn(): Dvn | null
  onChangeRc(): void
  /** To the other one, unless the user has named one. */
  onChangeSide(side?: Side): void
  selectTabByTopSelection(): void
  /** Offers the work for one part of a pair. */
  chooseSide(side: Side): void
  _updatePartInfo(dvn: Maybe<Dvn>): void
}

interface RepairCodes {
  createRcs(dvn: Dvn, codes: readonly CodeOrGroup[], side: Side, label: string | null): Markup
  isPlastic(dvn: Maybe<Dvn>): boolean
  _toggleRcSelection(dvn: Dvn, code: RepairCode): void
  /** Shows the fields of a repair code, and selects it if told so. */
  _activateRcTab(dvn: Dvn, code: RepairCode, selected?: boolean): void
  noTabActive(): void
  /** No lacquer data for the lacquer method of the calculation. */
  isInvalidEuro(entry: Maybe<GraphicEntry>): boolean
  isInvalidManuf(entry: Maybe<GraphicEntry>): boolean
  isInvalidLacquerMethod(entry: Maybe<GraphicEntry>): boolean
  updateRcSelections(dvn: Dvn, code?: Maybe<CodeOrGroup>): void
  updateRcSelection(dvn: Dvn, code: RepairCode, selected: boolean, group?: PositionGroup): void
  getRcBtnElem(dvn: Dvn, code: RepairCode): HTMLButtonElement | null
  getTabElem(dvn: Dvn, code: RepairCode): HTMLElement | null
  getTabLabelElem(dvn: Dvn, code: CodeOrGroup): HTMLElement | null
}

interface Groups {
  _toggleGroupSelection(group: PositionGroup, dvn: Dvn): void
  _activateGroupTab(group: PositionGroup, dvn: Dvn): void
  createDetailPanelHail(dvn: Dvn): void
  createDetailPanelGoodwill(dvn: Dvn): void
}

/** At most one of the two is open. */
interface InfoPanels {
  toggleImageGallery(side: Side): void
  toggleComment(side: Side): void
  /** Stores what was typed, without waiting for the answer. */
  saveComment(): void
  /** Lets the open one follow the side of the shown tab. */
  checkInfoPanelSide(): void
}

interface Saving {
  /** Takes over the input of the shown panel. False when errors were shown, and so the user has to stay. */
  submitDetailPanel(showErrors?: boolean): boolean
  /** False when the dialog has to stay open. */
  saveChanges(): boolean
  syncGlobalFlags(): void
}

/** The dialog in which the user says what is to be done with a part, or with a left and a right one. */
export interface ExtendedSelectionDialog
  extends
    State,
    Opening,
    Parts,
    Layout,
    TopArea,
    RepairCodes,
    Groups,
    InfoPanels,
    Saving,
    Required<Pick<PanelHost, 'updateRcSelections' | 'updateRcSelection' | '_toggleGroupSelection' | 'closeDialog'>> {
  positions: PartPositions
}

export const closedState = (): State => ({
  $dialog: null,
  type: null,
  group: null,
  entries: [],
  entryIdx: 0,
  endCallback: null,
  selDvn: null,
  selRc: null,
  side: null,
  dvnLeft: null,
  dvnRight: null,
  partLeft: null,
  partRight: null,
  rcsLeft: null,
  rcsRight: null,
  partCount: 1,
  positions: {},
  position: null,
  firstExistingPos: null,
  detailPanel: null,
  hailPossible: {},
  hasGuaranteeGoodwillData: {},
  tabWidthDef: 86,
  tabWidthSmall: 60,
  tabWidth: 0,
  showGallery: null,
  showComment: null,
  galleryHelper: null,
  comment: null,
  sentComment: null,
  scrollHelperLeft: null,
  scrollHelperRight: null,
})

/** The one shared object. Its members call each other through it. */
export const dialog = {} as ExtendedSelectionDialog
