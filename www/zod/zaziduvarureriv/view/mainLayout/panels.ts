/** The panels that `mainLayout` keeps at hand, as the field `jq…` of their name. */
const names = [
  'TitleToolbar',
  'TitleToolbarLine',
  'ViewToolbar',
  'ViewToolbarLine',
  'CalcResult',
  'CalcResultSide',
  'CalcResultPositions',
  'CalcResultPositionsData',
  'CalcResultSummaryDivider',
  'CalcResultSummaryDividerHandle',
  'CalcResultSummary',
  'CalcResultSummaryData',
  'CalcResultBottom',
  'ZoneMain',
  'HailGraphics',
  'HailSvg',
  'StartImage',
  'MainGraphics',
  'MainSvg',
  'GraphicToolbar',
  'ImagePreviewTitle',
  'ImagePreview',
  'ManualTable',
  'DamageScope',
  'InvalidProcesses',
  'Maintenance',
  'ActivityRelatedData',
  'Images',
  'FillingQuantities',
  'RepairManuals',
  'ImagesTitle',
  'ImageGallery',
  'ImagesTypeSel',
  'StickyCalcResult',
  'EditorGallery',
  'EditorGalleryDivider',
  'EditorGalleryDividerHandle',
  'ConstructionGroupsTop',
  'ConstructionGroupsDropdown',
  'ConstructionGroupsTopShowAll',
  'ConstructionGroupsSide',
  'ConstructionGroupsSideGroups',
  'ConstructionGroupsSideShowAll',
  'BtnShowAllGroups',
  'ConstructionGroupsSideData',
  'ConstructionGroupsList',
  'ConstructionGroupsSideZone',
  'ZoneTitleDiv',
  'ZoneGraphics',
  'ConstructionGroupsSideZoneDivider',
  'SideBySideDivider',
  'SideBySideDividerHandle',
  'CalcResultSideDivider',
  'CalcResultSideDividerHandle',
  'CalcResultBottomDivider',
  'CalcResultBottomDividerHandle',
  'ConstructionGroupsTopDivider',
  'ConstructionGroupsSideDivider',
  'ConstructionGroupsSideDividerHandle',
  'ImageGalleryDividerHorizontal',
  'ImageGalleryDividerVertical',
  'ImageGalleryDividerHandleHorizontal',
  'ImageGalleryDividerHandleVertical',
  'ConstructionGroupsDropdownPopup',
  'Waiting',
] as const

type Handle = `jq${(typeof names)[number]}`
export type PanelHandles = Record<Handle, HTMLElement | null>

export const byId = (id: string): HTMLElement | null => document.getElementById(id)

export const isShown = (element: HTMLElement | null): boolean => Boolean(element?.getClientRects().length)

const idOf = (name: string): string => (name === 'RepairManuals' ? 'repairManuals' : `zidAd${name}`)

/** Looks the panels up anew. */
export const findPanels = (): PanelHandles =>
  Object.fromEntries(names.map((name) => [`jq${name}`, byId(idOf(name))])) as PanelHandles
