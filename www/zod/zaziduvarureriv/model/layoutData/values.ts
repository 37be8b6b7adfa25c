import { dataHelper, type Tracked } from '../dataHelper.ts'
import type { CarSide, GroupKey } from '../records.ts'

export type Tab =
  | 'zone'
  | 'group'
  | 'hail'
  | 'damageScope'
  | 'invalidProcesses'
  | 'manualTable'
  | 'maintenance'
  | 'repairManuals'
  | 'activityRelatedData'
  | 'images'
  | 'fillingQuantities'
  | 'calcResult'

/** Where a floating element stands: "l" or "r", "t" or "b" for the edge that holds it, or pixels: "r,t", "300,b", "12,40". */
export type PositionKey = string

/** The action buttons that the user can switch on. */
export type ToolbarSwitch =
  | 'maintenance'
  | 'ard'
  | 'repInstr'
  | 'constTime'
  | 'tires'
  | 'rims'
  | 'valuation'
  | 'damageReport'
  | 'decisionWizard'
  | 'comments'
  | 'fillQuantities'
  | 'airc'
  | 'zavodidudez'
  | 'print'
  | 'zodSettings'
  | 'tbSettings'
  | 'calcPreview'
/** A missing switch is off. */
export type ToolbarSwitches = Partial<Record<ToolbarSwitch, boolean>>

/** The control that opened the main menu, in page pixels, and the side of it on which the menu stands. */
export interface MenuAnchor {
  left: number
  top: number
  width: number
  height: number
  pos: 'below' | 'above' | 'left' | 'right'
}

const toolbarDefaults: ToolbarSwitches = {
  maintenance: true,
  ard: true,
  repInstr: true,
  constTime: false,
  tires: true,
  rims: false,
  valuation: false,
  damageReport: false,
  decisionWizard: false,
  comments: false,
  fillQuantities: false,
  airc: false,
  zavodidudez: false,
  print: false,
  zodSettings: false,
  tbSettings: true,
}

const toolbarDefaultsMobile: ToolbarSwitches = {
  maintenance: false,
  ard: true,
  repInstr: false,
  constTime: false,
  tires: false,
  rims: false,
  valuation: false,
  damageReport: false,
  comments: false,
  fillQuantities: false,
  airc: false,
  zavodidudez: false,
  print: false,
  zodSettings: false,
  tbSettings: false,
  calcPreview: true,
}

/** Widths, heights and positions are pixels. */
const values = {
  selectedTab: null as Tab | null,
  currentZone: null as string | number | null,
  /** Where the user touched that zone. Null in the middle of the car, and when the drawing doesn't tell. */
  currentSide: null as CarSide | null,
  /** Which side the user has named last, and in which drawing. */
  namedSide: null as { group: GroupKey; side: 'Left' | 'Right' } | null,
  /** 0 means none. */
  currentGroup: 0 as GroupKey,
  /** 0 means none. */
  currentHailGroup: 0 as GroupKey,
  hideTitleBar: true,
  viewToolbarPos: 'top',
  actionsToolbarPos: 'bottom',
  toolbarSize: 36,

  constructionGroupsPos: 'right' as 'left' | 'right',
  constructionGroupsPosZone: 'right' as 'left' | 'right',
  /** An older arrangement; the groups are a list in the title instead. */
  constructionGroupsTop: false,
  constructionGroupsTopZone: false,
  constructionGroupsAllShown: true,
  constructionGroupsSideWidth: 300,
  constructionGroupsHeight: 36,
  constructionGroupsWidth: 300,
  constructionGroupsFullscreenBtn: false,
  constructionGroupsHidden: true,
  constructionGroupsHiddenZone: false,
  zoneGraphicsGroupsPos: 'bottom' as 'top' | 'bottom',
  zoneGraphicsGroupHeight: 200,
  /** Window width above which the zone graphic leaves the groups bar. */
  zoneGraphicsSideThreshold: 750,

  /** Wanted; `calcResultDisplayed` tells whether there is room. */
  calcResultVisible: false,
  calcResultPossible: false,
  calcResultDisplayed: false,
  zidadUserLayoutType: 4,
  calcResultPos: 'right' as 'left' | 'right',
  calcResultPositionsBottom: false,
  calcResultWidth: 300,
  calcResultSummaryBottomHeight: 200,
  calcResultSummarySideHeight: 300,
  calcResultThreshold: 1000,
  calcResultSummaryOverlay: false,
  stickyCalcPos: 'l,b' as PositionKey,
  stickyCalcMinimized: false,
  stickyCalcRows: 'all',

  navigationBarTop: 5,
  navigationBarLeft: 5,
  navigationBarSeparate: false,
  navigationBarVertical: false,
  tooltipLeft: false,
  graphicTbPos: 'r,t' as PositionKey,
  graphicTbMaximized: false,
  quickSelLeft: false,
  quickSelRight: false,
  quickSelSingle: false,
  includeGraphicsInMainToolbar: false,
  repairManualsDividerPos: null as number | null,

  /** null lets the main layout decide. */
  sideBySideEnabled: true as boolean | null,
  sideBySideEnabledHail: null as boolean | null,
  sideBySideEnabledZone: null as boolean | null,
  sideBySideLimit: 1000,
  sideBySidePossible: false,
  sideBySideDividerPos: null as number | null,
  sideBySideDividerPosZone: null as number | null,
  sideBySideDividerPosHail: null as number | null,
  sideBySideLeft: null as 'zone' | 'hail' | 'none' | null,
  sideBySideLeftRecent: null as 'zone' | 'hail' | 'none' | null,
  sideBySideLeftTbPos: 'l,t' as PositionKey,

  imageGalleryVisible: false,
  imageGalleryPos: 'left' as 'left' | 'right' | 'top' | 'bottom',
  imageGalleryWidth: 180,
  imageGalleryHeight: 150,
  imageAssignPos: 'r,t' as PositionKey,
  editorGalleryHeight: 116,
  /** Base64. */
  previewImage: null as string | null,

  isMobile: false,
  /** The Swiss variant of the app. */
  customForCH: false,
  customForQM3: false,
  manufacturerGraphics: null as unknown,
  /** The switches in use. */
  toolbar: {} as ToolbarSwitches,
  toolbarDefaults,
  toolbarDefaultsMobile,
  /** Menu id to the `option` of the entry chosen last. */
  dropDownDefault: { multiSelect: 'multi', sideBySideLeft: 'zone', zoom: 'screen', vehicleData: 'tires' } as Record<
    string,
    string
  >,
  /** By divider. */
  dividerHandlePositions: {} as Record<string, number>,
  mainMenuPos: null as MenuAnchor | null,
  selectionMode: null as 'square' | 'poly' | 'multi' | 'multiImg' | null,
  selectionImgId: null as number | null,
  /** The arrangement was read from the cookie or written to it. */
  fromCookie: false,
}

export type LayoutValues = typeof values

const fieldsToSave = [
  'actionsToolbarPos',
  'viewToolbarPos',
  'constructionGroupsPos',
  'constructionGroupsPosZone',
  'constructionGroupsTop',
  'constructionGroupsTopZone',
  'constructionGroupsSideWidth',
  'constructionGroupsHidden',
  'constructionGroupsHiddenZone',
  'zoneGraphicsGroupsPos',
  'zoneGraphicsGroupHeight',
  'calcResultPos',
  'calcResultPositionsBottom',
  'calcResultWidth',
  'calcResultSummaryBottomHeight',
  'calcResultSummarySideHeight',
  'stickyCalcPos',
  'stickyCalcMinimized',
  'graphicTbPos',
  'graphicTbMaximized',
  'sideBySideDividerPosZone',
  'sideBySideDividerPosHail',
  'sideBySideLeftTbPos',
  'sideBySideLeftRecent',
  'imageGalleryPos',
  'imageGalleryWidth',
  'imageGalleryHeight',
] as const satisfies (keyof LayoutValues)[]

/** What other modules keep here for the moment; it is neither tracked nor stored. */
interface LayoutNotes {
  previewImageType?: string | null
  previewImageInfo?: string | null
  previewImageId?: number | null
  zoneGraphicsZoomed?: boolean
  hailGraphicsZoomed?: boolean
  dragCursor?: string | null
  dragging?: boolean
}

const plainMembers = {
  /** A save on the server waits or runs. */
  activeBackendCall: false,
  /** The arrangement that is kept for each screen type. */
  fieldsToSave,
}

export const layout: Tracked<LayoutValues> & typeof plainMembers & LayoutNotes = Object.assign(
  dataHelper.addModificationCheck(values),
  plainMembers,
)
