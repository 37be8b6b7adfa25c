import type { Markup } from '../../../global/markup.ts'
import type { SvgAttributes } from '../../model/formattingData.ts'
import type { LayoutValues } from '../../model/layoutData.ts'
import type {
  Dvn,
  EntriesOfGroup,
  GraphicEntry,
  GroupKey,
  LocationsOfGroup,
  Maybe,
  SelectablePart,
} from '../../model/records.ts'
import type { ElementSet } from '../svgFormatter.ts'
import type { Box, Point } from './geometry.ts'
import type { HighlightState } from './highlightState.ts'

type Timer = ReturnType<typeof setTimeout>
type SelectionMode = NonNullable<LayoutValues['selectionMode']>
export type OverlayType = 'mouseOver' | 'included' | 'selectableParts' | 'spotlight'

/** Milliseconds until a drawing that is not rendered yet is looked at again. */
export const renderCheckDelay = 100

/** What the press or touch in progress is. */
export const touchModes = {
  /** A mouse press that the web view handles. */
  LEFT_ALONE: -1,
  NONE: 0,
  PRESS: 1,
  /** Right button or long press. */
  RIGHT_PRESS: 2,
  SCROLL: 3,
  PINCH: 4,
  /** A mouse plays the second finger; the first one stays where Ctrl and Shift were held. */
  PINCH_SIMULATION: 5,
} as const
type TouchMode = (typeof touchModes)[keyof typeof touchModes]

/** A selectable area of the drawing. An area of several shapes has a record for each. */
export interface DrawnArea {
  id: string
  element: SVGElement
  /** Null for an area that has none, such as a picture. */
  shape: SVGElement | null
  /** The copy that shows highlights; null until it is needed. */
  outline: SVGElement | null
  /** The borders alone, for an outline with several. */
  path: SVGElement | null
}

/** A text of the drawing with the box that it had before any text changed. */
export interface LabelElement {
  element: SVGTextElement
  box: Box
}

export interface ViewerCallbacks {
  clickFunction(x: number, y: number, parts: SelectablePart[], entries: GraphicEntry[], shift?: boolean): void
  rightClickFunction(x: number, y: number, parts: SelectablePart[], entries: GraphicEntry[]): void
  /** The tooltip, or nothing when there is none to show. */
  mouseOverFunction(parts: SelectablePart[], entries: GraphicEntry[]): Markup | null
}

/** Lengths are CSS pixels unless they are called drawing units. */
export interface ViewerState extends ViewerCallbacks {
  /** The container, which scrolls the drawing. */
  element: HTMLElement
  /** -1 before a drawing is shown. */
  group: GroupKey
  $svgElement: SVGSVGElement | null
  $waitElement: HTMLElement | null
  /** To be spotlighted once the drawing is ready. */
  animatePartDvn: Maybe<Dvn>
  /** Ends the input handlers of the drawing shown. */
  listeners: AbortController | null
  /** What is being loaded; an answer for anything else comes too late to be shown. */
  loading: object | null
  displayedRetryTimeout: Timer | null
  /** Selectable areas by polygon number. */
  areas: Map<string, DrawnArea[]>

  /** 0 means not measured. */
  elementWidth: number
  elementHeight: number
  /** Coordinate window of the drawing, in drawing units; 0 before the drawing is prepared. */
  svgLeft: number
  svgTop: number
  svgWidth: number
  svgHeight: number
  /** 0 lets the next layout fit the drawing. */
  currentWidth: number
  minWidth: number
  maxWidth: number
  /** Where and how large the drawing is shown. */
  imgLeft: number
  imgTop: number
  imgWidth: number
  imgHeight: number
  zoomTimer: Timer | null
  /** Stands for the container's scroll position while the wheel turns. */
  wheelScroll: Point | null

  snapshotWidth: number
  snapshotTimer: Timer | null
  $snapshot: HTMLImageElement | null
  touchMode: TouchMode
  touchStartTime: number
  touchTimer: Timer | null
  touchStartX1: number
  touchStartY1: number
  touchStartX2: number
  touchStartY2: number
  touchEndX1: number
  touchEndY1: number
  touchEndX2: number
  touchEndY2: number
  pinchZoomStartWidth: number
  /** The point under the first finger, in drawing units from the drawing's corner. */
  pinchZoomSvgX: number
  pinchZoomSvgY: number
  oriScrollLeft: number
  oriScrollTop: number

  mouseOverElemId: string | null
  mouseOverElem: SVGElement | null
  mouseOverTooltip: Markup | null
  mouseOverTimeout: Timer | null
  /** Where the tooltip's mouse is in the window. */
  mouseOverPlace: { x: number; y: number }
  isTooltipShown: boolean

  /** The first corner of an area was set by a press that is still held. */
  selectionDrag: boolean
  selectionPoints: Point[]
  $selectionElement: SVGElement | null
  selectionColor: string
  /** Null means all. */
  selectablePositions: string[] | null
  unselectablePositions: string[] | null
  /** Ids without suffix, in the order chosen. */
  selectedElements: string[]
  selectedElementsOldStyle: Record<string, SvgAttributes>
  imageId: number | null
  selDivId: string
  selSvgId: string

  highlightedPositions: Record<string, HighlightState>
  highlightedDvns: Dvn[]
  labelsRetryTimeout: Timer | null
  flagsRetryTimeout: Timer | null
  spotlightBlinkTimer: Timer | null
  spotlightBlinkStopTimer: Timer | null
}

export interface Showing {
  /** Shows a drawing, given as markup or as a reference to its file. */
  initialize(group: GroupKey, drawing: string, animatePartDvn?: Maybe<Dvn>): void
  load(group: GroupKey, reference: string, animatePartDvn: Maybe<Dvn>): void
  /** Prepares the drawing once the browser has rendered it. */
  updateWhenDisplayed(): void
  /** Ends all that runs for the drawing shown. */
  release(): void
  cleanup(): void
}

export interface Preparing {
  prepareSvgElements(): void
  /** Gives the areas their outlines. Most areas of a drawing never need one. */
  outlineAreas(areas: readonly DrawnArea[]): void
  createSelectionPath(outline: SVGElement, layer: SVGElement): SVGPathElement | null
}

export interface Sizing {
  resize(): void
  fitToScreen(redraw?: boolean): void
  fitToWidth(redraw?: boolean): void
  /** Lays the drawing out at the wanted width and keeps the point under the given place, which counts from the container. */
  resizeImg(x?: number, y?: number): void
  zoomIn(x?: number, y?: number): void
  zoomOut(x?: number, y?: number): void
  scrollToTop(): void
  scrollToBottom(): void
  adjustSvgSelElementPos(): void
}

export interface Pointer {
  bindInput(): void
  onMouseWheel(event: WheelEvent): void
  onMouseDown(event: MouseEvent): void
  onMouseMove(event: MouseEvent): void
  onMouseUp(event: MouseEvent): void
}

export interface Touching {
  onTouchStart(event: TouchEvent): void
  onTouchMove(event: TouchEvent): void
  onTouchEnd(event: TouchEvent): void
  onTouchCancel(event: TouchEvent): void
  onTouchLongPress(): void
  clearTouchTimer(): void
}

export interface Pinching {
  startPinch(x: number, y: number): void
  endPinch(): void
  createSnapshotForPinchZoom(): void
  showSnapshotForPinchZoom(): void
  removeSnapshotForPinchZoom(): void
  /** Temporary resizes the snapshot instead of the drawing. */
  pinchResize(x1: number, y1: number, x2: number, y2: number, temporary: boolean): void
}

export interface Hovering {
  onMouseEnter(event: MouseEvent): void
  onMouseLeave(event: MouseEvent): void
  /** The tooltip goes along with the mouse, which may cross a large part. */
  moveTooltip(x: number, y: number): void
  onMouseOver(id: string, x: number, y: number): void
  onMouseOut(id: string): void
  endHover(): void
  cancelTooltip(): void
}

export interface Overlays {
  createOverlay(type: OverlayType, shown: ElementSet, hidden: ElementSet, background: boolean): void
  createOverlayElement(mask: Element, type: OverlayType, element: Element, color: string): void
  clearMask(mask: Element): void
}

export interface HitTesting {
  getElementFromPos(x: number, y: number): SVGElement | null
  getElementsFromPos(x: number, y: number): SVGElement[]
  getElementIdFromPos(x: number, y: number): string | null
  getElementIdsFromPos(x: number, y: number): string[]
  click(x: number, y: number, ctrl?: boolean, shift?: boolean): void
}

export interface Lookups {
  getEntriesForPolygons(polygons: readonly string[]): GraphicEntry[]
  getEntriesForIds(ids: readonly string[]): GraphicEntry[]
  getEntriesForId(id: string): GraphicEntry[]
  getPartsForEntries(entries: Maybe<readonly GraphicEntry[]>): SelectablePart[]
  getPartsForIds(ids: readonly string[]): SelectablePart[]
  getElementsForPositions(positions: readonly string[], includePaths?: boolean): SVGElement[] | null
  getElementsForDvn(dvn: Dvn | string): SVGElement[] | null
  getIncludedElements(parts: readonly SelectablePart[]): SVGElement[] | null
  /** What shows the choice of an area: its outline, or the area itself. */
  getMarkedElements(id: string): SVGElement[]
}

export interface AreaSelection {
  createSvgPoint(x: number, y: number, isPagePosition?: boolean): Point
  addSelectionPoint(point: Point): void
  showCurrentSelection(pageX: number, pageY: number): void
  drawSelection(): void
  blinker(): void
  showSelectedParts(): void
  entriesInSelection(): GraphicEntry[]
  pointInSelection(point: Point): boolean
  getMiddlePoint(elements: readonly SVGElement[]): Point
}

export interface Selection {
  startSquareSelection(): void
  startPolygonSelection(): void
  startMultipleSelection(): void
  startMultipleImgSelection(imageId: number): void
  startSelection(mode: SelectionMode, imageId?: number): void
  closeSelection(): void
  endSelection(): void
  /** Opens the dialog that the chosen parts go to; the selection ends when it closes. */
  handOver(entries: GraphicEntry[]): void
  handOverForImage(entries: GraphicEntry[]): void
  updateSelectableParts(): void
  toggleElement(id: string): void
  markElement(id: string): void
  getCurrentSelectionMode(): SelectionMode | null
}

export interface Highlights {
  updateHighlights(): void
  updatePolygonHighlight(polygon: string, selectedDvns: readonly Dvn[]): void
  checkPolygonForDvnPositions(dvn: Dvn, polygon: string): boolean
  getAttributesForState(state: string): SvgAttributes | null
  filterHailDvns(dvns: readonly Dvn[]): Dvn[]
  indexPositionInfo(
    polygon: string,
    metadata: Element,
    entriesByPolygon: EntriesOfGroup,
    polygonsByDvn: LocationsOfGroup,
  ): void
}

export interface Labels {
  restoreOriTexts(): void
  resizeTextBoxes(): void
  /** Spreads the translation of a label over its lines, top line first. */
  splitString(lines: readonly LabelElement[]): void
}

export interface Marks {
  updateImageFlags(): void
  addFTImage(): void
  spotlightPart(dvn: Dvn): void
  spotlightBlinker(): void
  removeSpotlight(): void
}

/** The viewer of one vehicle drawing. Its operations are grouped by subject, one file each, and reach each other through it. */
export type SvgHelper = ViewerState &
  Showing &
  Preparing &
  Sizing &
  Pointer &
  Touching &
  Pinching &
  Hovering &
  Overlays &
  HitTesting &
  Lookups &
  AreaSelection &
  Selection &
  Highlights &
  Labels &
  Marks

export type Subject<Operations> = Operations & ThisType<SvgHelper>
