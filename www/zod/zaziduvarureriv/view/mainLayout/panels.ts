/** The panels that `mainLayout` keeps at hand: "jqMainSvg" is the element "zidAdMainSvg". */
const handles = [
  'jqTitleToolbar',
  'jqTitleToolbarLine',
  'jqViewToolbar',
  'jqViewToolbarLine',
  'jqCalcResult',
  'jqCalcResultSide',
  'jqCalcResultPositions',
  'jqCalcResultPositionsData',
  'jqCalcResultSummaryDivider',
  'jqCalcResultSummaryDividerHandle',
  'jqCalcResultSummary',
  'jqCalcResultSummaryData',
  'jqCalcResultBottom',
  'jqZoneMain',
  'jqHailGraphics',
  'jqHailSvg',
  'jqStartImage',
  'jqMainGraphics',
  'jqMainSvg',
  'jqGraphicToolbar',
  'jqImagePreviewTitle',
  'jqImagePreview',
  'jqManualTable',
  'jqDamageScope',
  'jqInvalidProcesses',
  'jqMaintenance',
  'jqActivityRelatedData',
  'jqImages',
  'jqFillingQuantities',
  'jqRepairManuals',
  'jqImagesTitle',
  'jqImageGallery',
  'jqImagesTypeSel',
  'jqStickyCalcResult',
  'jqEditorGallery',
  'jqEditorGalleryDivider',
  'jqEditorGalleryDividerHandle',
  'jqConstructionGroupsTop',
  'jqConstructionGroupsDropdown',
  'jqConstructionGroupsTopShowAll',
  'jqConstructionGroupsSide',
  'jqConstructionGroupsSideGroups',
  'jqConstructionGroupsSideShowAll',
  'jqBtnShowAllGroups',
  'jqConstructionGroupsSideData',
  'jqConstructionGroupsList',
  'jqConstructionGroupsSideZone',
  'jqZoneTitleDiv',
  'jqZoneGraphics',
  'jqConstructionGroupsSideZoneDivider',
  'jqSideBySideDivider',
  'jqSideBySideDividerHandle',
  'jqCalcResultSideDivider',
  'jqCalcResultSideDividerHandle',
  'jqCalcResultBottomDivider',
  'jqCalcResultBottomDividerHandle',
  'jqConstructionGroupsTopDivider',
  'jqConstructionGroupsSideDivider',
  'jqConstructionGroupsSideDividerHandle',
  'jqImageGalleryDividerHorizontal',
  'jqImageGalleryDividerVertical',
  'jqImageGalleryDividerHandleHorizontal',
  'jqImageGalleryDividerHandleVertical',
  'jqConstructionGroupsDropdownPopup',
  'jqWaiting',
] as const

/**
 * Derived from the list, whose `as const` keeps the single names; without it this would be just
 * `string`. A new panel needs its name in the list and an element with the matching id.
 */
type Handle = (typeof handles)[number]
/**
 * `null` stands for a panel that the page doesn't have, so users must allow for it.
 */
export type PanelHandles = Record<Handle, HTMLElement | null>

export const byId = (id: string): HTMLElement | null => document.getElementById(id)

/**
 * An element has no rectangles if it or an ancestor has `display: none`, or if it is not in the
 * document. One with `visibility: hidden` still has them and counts as shown. `null` gives
 * `false`.
 */
export const isShown = (element: HTMLElement | null): boolean => Boolean(element?.getClientRects().length)

/**
 * The element of the repair manuals has an id without the usual prefix.
 */
const idOf = (handle: Handle): string =>
  handle === 'jqRepairManuals' ? 'repairManuals' : handle.replace('jq', 'zidAd')

/** Looks the panels up anew. */
export const noPanels = (): PanelHandles => Object.fromEntries(handles.map((handle) => [handle, null])) as PanelHandles

/**
 * Holds the elements present at the moment of the call. One that is added or replaced later is
 * found only by another call.
 */
export const findPanels = (): PanelHandles =>
  Object.fromEntries(handles.map((handle) => [handle, byId(idOf(handle))])) as PanelHandles
