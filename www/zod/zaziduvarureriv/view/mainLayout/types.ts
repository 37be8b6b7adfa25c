import type { Markup } from '../../../global/markup.ts'
import type { ModuleId } from '../../../modules.ts'
import type { MenuAnchor } from '../../model/layoutData.ts'
import type { ScreenType } from '../../model/layoutData/storing.ts'
import type { GroupKey, Maybe, SelectablePart } from '../../model/records.ts'
import type { ContextMenuEntry } from '../../util/contextMenuHelper.ts'
import type { PanelHandles } from './panels.ts'

/** An element of the page; an operation on one that the page doesn't hold does nothing. */
export type Panel = Maybe<HTMLElement>

/** Pixels already taken at each edge of the main panel's inner area. What is left between them is the free rectangle. */
export interface Offsets {
  top: number
  bottom: number
  left: number
  right: number
}
export type Side = keyof Offsets

/** "horizontal" is dragged sideways and stands between neighbours, "vertical" is dragged up and down. */
export type DividerAlign = 'horizontal' | 'vertical'

export type DividerName =
  | 'constGroupsSide'
  | 'imageGallerySide'
  | 'imageGalleryAcross'
  | 'sideBySide'
  | 'calcResultSide'
  | 'calcResultBottom'
  | 'calcResultSummary'
  | 'editorGalleryAcross'

/** Fields of the layout data that say where a floating window stands. */
export type PositionField = 'graphicTbPos' | 'stickyCalcPos' | 'imageAssignPos'

/**
 * One draggable element. The caller gives the first five members, the drag engine fills the others. Positions are pixels from
 * the first content pixel of the main panel.
 */
export interface DragData {
  start?(phase: 'start', data: DragData, event: Event): void
  drag?(data: DragData, event: Event): void
  stop?(data: DragData, event: Event): void
  /** Shown over the whole main panel during the drag; "grabbing" when absent. */
  cursor?: string
  /** Its box is given below; keeping to it is up to the callbacks. */
  $containment?: Panel

  $element?: HTMLElement
  dragging?: boolean
  startX?: number
  startY?: number
  /** The press, seen from the corner of the element. */
  elemOffsetX?: number
  elemOffsetY?: number
  /** Absent until the pointer has moved. */
  posX?: number | null
  posY?: number | null
  dragStartTime?: number
  containmentLeft?: number
  containmentTop?: number
  containmentRight?: number
  containmentBottom?: number
}

/** Which construction groups a list offers: all, those without hail, or those with hail. */
export type GroupFilter = 0 | 1 | 2

interface State {
  /** Inner size of the main panel; -1 until it was laid out. */
  windowWidth: number
  windowHeight: number
  /** Top of the main panel in the document. */
  windowTop: number
  readonly borderSize: number
  readonly dividerSize: number
  isFullscreen: boolean
  /** The screen type whose stored layout is in use. */
  screenType: ScreenType | null
  /** The layout is being dragged; buttons and menus ignore clicks meanwhile. */
  dragging: boolean
  /** Two drawings are shown side by side. */
  sideBySide: boolean
  resizeCheckTimer: ReturnType<typeof setInterval> | null
  /** The groups in the open drop-down list; null while it is closed. */
  visibleConstGroupDropdown: GroupFilter | null
  tootipExists: boolean
  /** Whether the drop before put the groups at the top. */
  oldConstGroupsTop: boolean | null
}

interface Start {
  /** Shows the wait screen over an empty main panel, before any data are there. */
  initializeLoad(): void
  /** Lays the panels out for the first time, once their presenters are bound. */
  initialize(): void
  /** Uncovers the panels and follows the size of the window from now on. */
  showMain(): void
  initializeElements(): void
  initializeLabelsAndEvents(): void
  initializeEvents(): void
  resizeMainPanelForInit(): void
  /** Puts a flat icon button in place of the element with this id. `title` is a message string. */
  initTitleButton(id: string, image: string, title: string, clickFunction: (event: MouseEvent) => void): Panel
}

interface Panels {
  /** The panel takes part in the layout and can be measured, but is not seen yet. */
  preparePanel(element: Panel): void
  showPanel(element: Panel): void
  hidePanel(element: Panel): void
  showWaitScreen(text?: string): void
  hideWaitScreen(): void

  /** Side of a square toolbar button. */
  getToolbarButtonSize(): number
  getToolbarDropdownButtonSize(): number
  getToolbarDropdownArrowSize(): number
  /** From the leading edge of a touch handle to that of its bar, across the bar. */
  getDividerOffset(): number
  saveLayout(): void
}

interface Geometry {
  /** Measures the window and lays the panels out when the room has changed. */
  resize(): void
  onResize(): void
  /** Finds out which side panels fit, and how large they may be. */
  checkLimits(): void
  /** Lays all panels out for the current tab, without measuring the window. */
  resizePanels(): void
}

/** The area that the side panels leave. Operations with offsets place over their free rectangle. */
interface MainArea {
  resizeMainPanel(offsets: Offsets): void
  resizeZoneGraphics(offsets: Offsets): void
  resizeHailGraphics(offsets: Offsets): void
  resizeGroupGraphics(offsets: Offsets): void
  resizeStartImage(offsets: Offsets): void
  resizeDamageScope(offsets: Offsets): void
  resizeManualTable(offsets: Offsets): void
  resizeRepairManuals(offsets: Offsets): void
  hideZoneGraphics(): void
  hideHailGraphics(): void
  hideGroupGraphics(): void
  hideStartImage(): void
  hideDamageScope(): void
  hideManualTable(): void
  hideRepairManuals(): void
  hideConstructionGroups(offsets?: Offsets): void
  hideImagePreview(): void
}

interface ToolbarsAndFloatingWindows {
  resizeToolbar(offsets: Offsets): void
  /** Each shows its window after the running layout pass, if it is wanted then, or hides it. */
  resizeGraphicToolbar(offsets: Offsets): void
  resizeStickyCalcResult(): void
  resizeImageAssignment(): void
  redrawGraphicToolbar(): void
  hideStickyCalcResult(): void
  /** Moves the result to the corner of the main area that it was dragged nearest to. */
  dragStickyCalcResult(event: Event, widget: { position: { left: number; top: number } }): void
}

interface Placement {
  /** Places a band along a side of the free rectangle and takes it from the offsets; without a side fills the rectangle. */
  positionElement(element: Panel, offsets: Offsets, side?: Maybe<Side>, thickness?: Maybe<number>): void
  /** Places a window where the field of the layout data says, inside an area, and lets it snap to the area's edges. */
  positionFloatElement(
    element: Panel,
    area: Offsets,
    size: { width: number; height: number },
    positionField: PositionField,
    padding: number,
  ): void
  calcOffsetsInMainPanel(element: Panel): Offsets
  calcDragContainment(data: DragData): void
  /** Add the room of these panels to the offsets. */
  removeToolbarOffset(offsets: Offsets): void
  removeCalcResultOffset(offsets: Offsets): void
  removeImageGalleryOffset(offsets: Offsets): void
  positionDividerHandle(align: DividerAlign, name: DividerName, bar: Panel, handle: Panel): void
}

interface Dragging {
  /** Binds the dividers and floating windows anew. */
  initializeDragging(): void
  initializeDraggingToolbar(): void
  initializeDraggingCalcResultSticky(): void
  initializeDraggingConstructionGroupsDivider(): void
  initializeDraggingSideBySideDivider(): void
  initializeDraggingCalcResultSide(): void
  initializeDraggingCalcResultBottom(): void
  initializeDraggingCalcResultSummary(): void
  /** Lets the mouse or a finger drag the element, by the part that the selector `handle` names or anywhere. */
  handleDragging($element: Panel, handle: Maybe<string>, dragData: DragData): void
  startDragging(): void
  stopDraggingWithSave(): void
  stopDraggingWithoutRedrawWithSave(): void
}

/** What opens over the main panel. */
interface Popups {
  /** Shows a module in the popup window beside a control, whose place is in document pixels. */
  showPopupWindow(
    componentName: ModuleId,
    left: number,
    top: number,
    width: number,
    height: number,
    pos: MenuAnchor['pos'],
  ): void
  hidePopupWindow(): void
  showConstGroupDropdown(left: number, top: number, width: number, filter: GroupFilter): void
  hideConstGroupDropdown(): void
  hideContextMenu(): void
  selectConstructionGroup(id?: Maybe<GroupKey>, constructionGroupName?: Maybe<string>): void
  showConstructionGroup(id: GroupKey, constructionGroupName?: Maybe<string>): void
  scrollToHighlightedGroup(): void
  restoreZoneGraphics(): void
  restoreHailGraphics(): void
}

interface Tooltips {
  /** With its expected size the tooltip stays inside the main panel. */
  showTooltip(
    left: number,
    top: number,
    html: Markup,
    type?: Maybe<string>,
    size?: { width: number; height: number },
  ): void
  hideTooltip(): void
  /** Shows the `data-title` of every element in the container as a tooltip. */
  addTooltipEvents(container: Panel): void
  /** The lines of a context menu as a list, with sub menus inside it. */
  createMenuHtml(entries: readonly ContextMenuEntry[]): Markup
  /** Asks which side of the car a hail part is on. The place is seen from the first content pixel of the main panel. */
  showSideSelection(type: string, x: number, y: number, part: SelectablePart): void
}

export interface FileCallback {
  (contents: Maybe<string>, error?: unknown, id?: string): void
}

/** A window message to the loader page. It names exactly one file: a drawing, a table of texts, or any other. */
export interface LoaderRequest {
  graphicsLoaderId: string
  svg?: string
  transfile?: string
  file?: string
  lang?: string
}

export interface LoaderAnswer {
  graphicsLoaderId: string
  image?: string
  data?: string
  error?: unknown
}

/** Files from another site, read through a hidden frame. */
export interface LoaderFrame {
  addLoaderFrame(url: string): void
  initializeLoaderMessageListener(): void
  loadImage(group: GroupKey | 'zone', image: string, callback: FileCallback): void
  loadPartsData(partsUrl: string, callback: FileCallback): void
  loadCdnData(id: string, url: string, callback: FileCallback): void
}

interface FullScreen {
  toggleFullscreen(): void
  enterFullscreenMode(): void
  leaveFullscreenMode(): void
}

interface Images {
  showImagePreview(mimetype: string, image: string, info?: Maybe<string>, imgId?: Maybe<string | number>): void
  focusFirstElementBelowToolbars(): void
}

interface SideBySide {
  validateSideBySideType(): void
  resizeMainPanelSideBySide(offsets: Offsets): void
  showHailConstGrpDropdown(): void
}

/** Where the construction groups and the zone drawing stand beside the main area. */
interface Groups {
  moveZoneToTop(): void
  moveZoneToBottom(): void
  /** Brings the groups into view after they were limited to a zone. */
  showZoneConstructionGroups(): void
  /** Opens or closes the groups over the main area, where there is no room beside it. */
  toggleConstructionGroupsSmallScreen(): void
  /** A side bar with the groups would leave too little of the drawing. */
  isTooNarrowForGroups(): boolean
}

/** The construction groups beside the main area, or in the zone tab as a bar above it. */
interface GroupBar {
  resizeConstructionGroups(offsets: Offsets): void
  resizeConstructionGroupsTop(offsets: Offsets): void
  resizeConstructionGroupsSide(offsets: Offsets): void
  /** Shares the side bar out among the list and the zone drawing. */
  resizeConstructionGroupsSideZoneAndList(): void
  showConstGrpsMoveOptions(event: MouseEvent): void
  closeConstGrps(): void
  /** Moves the groups to the top or to the side that they were dropped at. */
  constructionGroupsDragging(data: DragData): void
}

/** The calculation result beside the main area. */
interface ResultBar {
  resizeCalcResult(offsets: Offsets): void
  hideCalcResult(): void
  /** Shares the side bar out among the positions and the summary. */
  resizeCalcResultSideElements(): void
}

interface Galleries {
  initializeDraggingImageAssignment(): void
  initializeDraggingImageGalleryDivider(): void
  initializeDraggingEditorGallery(): void
  resizeImageGallery(offsets: Offsets): void
  hideImageGallery(): void
  resizeEditorGallery(offsets: Offsets): void
  resizePreviewImage(offsets: Offsets): void
}

interface MovablePanels {
  showImgMoveOptions(): void
}

/** The layout of everything inside the main panel. */
export interface MainLayout
  extends
    PanelHandles,
    State,
    Start,
    Panels,
    Geometry,
    MainArea,
    ToolbarsAndFloatingWindows,
    Placement,
    Dragging,
    Popups,
    Tooltips,
    FullScreen,
    Groups,
    GroupBar,
    ResultBar,
    SideBySide,
    LoaderFrame,
    Images,
    Galleries,
    MovablePanels {}

/** The one shared object. Its members call each other through it. */
export const mainLayout = {} as MainLayout
