/*
 * Shows one view in the main area and hides the others. `resizeMainPanel` places the title, then
 * walks through `views`, where each tab has a function to show it within the given offsets and one
 * to hide it. These lead back to methods of `mainLayout`, which position panels through `fill` or,
 * for drawings within a frame, `fillWithDrawing`. `showGroup` and `hideViewsExcept` offer parts of
 * this to other layouts. The panels are read from `mainLayout` at each call, so they may be looked
 * up anew in between.
 */
import { browserData, isNarrowWebPage } from '../../model/browserData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData, type Tab } from '../../model/layoutData.ts'
import { dropPreviewWish } from '../../util/previewWish.ts'
import { freeRectangle, raise, setBox } from './boxes.ts'
import { eventCoordinator } from './neighbours.ts'
import { byId } from './panels.ts'
import { mainLayout, type MainLayout, type Offsets, type Panel } from './types.ts'

/** Height of the title bars. */
export const titleHeight = 36

/**
 * For panels without a drawing inside: prepared first, then positioned, and shown last, when the
 * box is set.
 */
function fill(panel: Panel, offsets: Offsets): void {
  mainLayout.preparePanel(panel)
  mainLayout.positionElement(panel, offsets)
  mainLayout.showPanel(panel)
}

/**
 * A missing panel counts as not seen, as `undefined` is not `false`. An inline `visibility` of any
 * value also makes it unseen, so a panel that is prepared but not yet shown is prepared again.
 */
const isSeen = (panel: Panel): boolean => panel?.hidden === false && panel.style.visibility === ''

/** A drawing fills its frame, which stands over the free rectangle. */
function fillWithDrawing(frame: Panel, drawing: Panel, offsets: Offsets): void {
  // Hiding a drawing and showing it again costs a new style for each of its shapes, twice.
  if (!isSeen(frame) || !isSeen(drawing)) {
    mainLayout.preparePanel(frame)
    mainLayout.preparePanel(drawing)
  }
  // Only the frame gets the offsets. The drawing lies inside it, so it takes the same size but
  // starts at 0, 0; with the offsets it would be shifted twice.
  mainLayout.positionElement(frame, offsets)
  const { windowWidth: width, windowHeight: height } = mainLayout
  setBox(drawing, { ...freeRectangle(offsets, { width, height }), left: 0, top: 0 })
  // `positionElement` raises this for the frame; the drawing is placed by `setBox` directly, so
  // its own listeners have to be told here.
  raise(drawing, 'panelResize')
  // The drawing goes first, so that the frame doesn't appear without it.
  mainLayout.showPanel(drawing)
  mainLayout.showPanel(frame)
}

/**
 * Without a group, which is 0 or `null`, the start image takes the place of the drawing, and the
 * graphic toolbar goes with the drawing. Each branch hides what the other one shows, so switching
 * needs no call of `hideGroup`.
 */
export function showGroup(offsets: Offsets): void {
  if (layoutData.currentGroup > 0) {
    mainLayout.resizeGroupGraphics(offsets)
    mainLayout.hideStartImage()
    mainLayout.resizeGraphicToolbar(offsets)
  } else {
    mainLayout.resizeStartImage(offsets)
    mainLayout.hideGroupGraphics()
    mainLayout.hidePanel(mainLayout.jqGraphicToolbar)
  }
}

function hideGroup(): void {
  mainLayout.hideGroupGraphics()
  mainLayout.hideStartImage()
  mainLayout.hidePanel(mainLayout.jqGraphicToolbar)
}

function showCalculationResult(offsets: Offsets): void {
  // With no result chosen yet the fallback makes this true, so for this variant the side panel is
  // the default in the main area.
  const isItalian =
    configurationData.isSolvenra() && (calculationResultData.currentCalculationResult ?? 'italy').startsWith('italy')
  if (isItalian) {
    mainLayout.hidePanel(mainLayout.jqCalcResult)
    fill(mainLayout.jqCalcResultSide, offsets)
    // The app and a phone's browser have no room to share out: positions and summary scroll as one page.
    mainLayout.jqCalcResultSide?.classList.toggle('zidAdOnePage', browserData.mobileMode || isNarrowWebPage())
    if (!browserData.mobileMode) mainLayout.resizeCalcResultSideElements()
  } else fill(mainLayout.jqCalcResult, offsets)
  // Comes after the panel has been positioned and shown, in both cases.
  eventCoordinator().updateResult()
}

export function hideManufacturerGraphics(): void {
  const { jqEditorGallery, jqEditorGalleryDivider, jqEditorGalleryDividerHandle } = mainLayout
  for (const panel of [jqEditorGallery, jqEditorGalleryDivider, jqEditorGalleryDividerHandle])
    mainLayout.hidePanel(panel)
}

/**
 * `hide` is also called for views that are not on show, at each pass of `resizeMainPanel`, so it
 * must bear repetition.
 */
interface View {
  tab: Tab
  show(offsets: Offsets): void
  hide(): void
}

const views: View[] = [
  { tab: 'zone', show: (offsets) => mainLayout.resizeZoneGraphics(offsets), hide: () => mainLayout.hideZoneGraphics() },
  { tab: 'hail', show: (offsets) => mainLayout.resizeHailGraphics(offsets), hide: () => mainLayout.hideHailGraphics() },
  { tab: 'group', show: showGroup, hide: hideGroup },
  {
    tab: 'damageScope',
    show: (offsets) => mainLayout.resizeDamageScope(offsets),
    hide: () => mainLayout.hideDamageScope(),
  },
  {
    tab: 'invalidProcesses',
    show: (offsets) => fill(mainLayout.jqInvalidProcesses, offsets),
    hide: () => mainLayout.hidePanel(mainLayout.jqInvalidProcesses),
  },
  {
    tab: 'manualTable',
    show: (offsets) => mainLayout.resizeManualTable(offsets),
    hide: () => mainLayout.hideManualTable(),
  },
  {
    tab: 'activityRelatedData',
    show: (offsets) => fill(mainLayout.jqActivityRelatedData, offsets),
    hide() {
      mainLayout.hidePanel(mainLayout.jqActivityRelatedData)
      // Tells listeners on the panel that it is gone. Since `hide` runs at each pass, they may
      // hear this for a panel that was hidden already.
      raise(mainLayout.jqActivityRelatedData, 'panelHide')
    },
  },
  {
    tab: 'maintenance',
    show: (offsets) => fill(mainLayout.jqMaintenance, offsets),
    hide() {
      mainLayout.hidePanel(mainLayout.jqMaintenance)
      raise(mainLayout.jqMaintenance, 'panelHide')
    },
  },
  {
    tab: 'repairManuals',
    show: (offsets) => mainLayout.resizeRepairManuals(offsets),
    hide: () => mainLayout.hideRepairManuals(),
  },
  {
    tab: 'calcResult',
    show: showCalculationResult,
    hide: () => mainLayout.hidePanel(mainLayout.jqCalcResult),
  },
]

/**
 * Without arguments it hides all views. Titles and dividers are left to the caller.
 */
export function hideViewsExcept(...tabs: Tab[]): void {
  for (const { tab, hide } of views) if (!tabs.includes(tab)) hide()
}

export const mainArea = {
  resizeMainPanel(offsets) {
    const mainTitle = byId('zidAdMainTitle')
    // Only one view fills the area here, so what belongs to a second one is taken away first.
    mainLayout.hidePanel(mainLayout.jqSideBySideDivider)
    mainLayout.hidePanel(mainLayout.jqSideBySideDividerHandle)
    mainLayout.hidePanel(byId('zidAdSideTitle'))
    mainLayout.preparePanel(mainTitle)
    // The title is placed before the areas and the view, which are given the same `offsets` object
    // afterwards.
    mainLayout.positionElement(mainTitle, offsets, 'top', titleHeight)
    for (const area of ['zidAdSideBySideArea', 'zidAdLeftTbArea', 'zidAdGraphicTbArea'])
      mainLayout.positionElement(byId(area), offsets)
    for (const { tab, show, hide } of views) {
      if (tab === layoutData.selectedTab) show(offsets)
      else hide()
    }
    mainLayout.showPanel(byId('zidAdMainPanel'))
    mainLayout.showPanel(mainTitle)
  },

  // There is one zone drawing for two places. It must be back in its frame before it is sized, as
  // its position 0, 0 counts from its parent.
  resizeZoneGraphics(offsets) {
    const { jqZoneMain, jqZoneGraphics } = mainLayout
    // The side bar of the construction groups may have it.
    if (jqZoneGraphics && jqZoneGraphics.parentElement !== jqZoneMain) jqZoneMain?.prepend(jqZoneGraphics)
    fillWithDrawing(jqZoneMain, jqZoneGraphics, offsets)
  },
  resizeHailGraphics: (offsets) => fillWithDrawing(mainLayout.jqHailGraphics, mainLayout.jqHailSvg, offsets),
  resizeGroupGraphics: (offsets) => fillWithDrawing(mainLayout.jqMainGraphics, mainLayout.jqMainSvg, offsets),
  resizeStartImage: (offsets) => fill(mainLayout.jqStartImage, offsets),
  resizeDamageScope: (offsets) => fill(mainLayout.jqDamageScope, offsets),
  resizeManualTable: (offsets) => fill(mainLayout.jqManualTable, offsets),
  resizeRepairManuals: (offsets) => fill(mainLayout.jqRepairManuals, offsets),

  // Hides the frame only: the drawing itself may be in use in the side bar.
  hideZoneGraphics: () => mainLayout.hidePanel(mainLayout.jqZoneMain),
  hideHailGraphics: () => mainLayout.hidePanel(mainLayout.jqHailGraphics),
  hideStartImage: () => mainLayout.hidePanel(mainLayout.jqStartImage),
  hideDamageScope: () => mainLayout.hidePanel(mainLayout.jqDamageScope),
  hideManualTable: () => mainLayout.hidePanel(mainLayout.jqManualTable),
  hideRepairManuals: () => mainLayout.hidePanel(mainLayout.jqRepairManuals),

  // Takes the manufacturer's panels along, and raises the event last, when everything is hidden.
  hideGroupGraphics() {
    mainLayout.hidePanel(mainLayout.jqMainSvg)
    mainLayout.hidePanel(mainLayout.jqMainGraphics)
    hideManufacturerGraphics()
    raise(mainLayout.jqMainSvg, 'panelHide')
  },

  // Covers both forms, at the side and at the top, and leaves the settings in `layoutData` as they
  // are, so the groups can return as before.
  hideConstructionGroups() {
    for (const panel of [
      mainLayout.jqConstructionGroupsSide,
      mainLayout.jqConstructionGroupsSideDivider,
      mainLayout.jqConstructionGroupsSideDividerHandle,
      mainLayout.jqConstructionGroupsTop,
      mainLayout.jqConstructionGroupsTopDivider,
    ])
      mainLayout.hidePanel(panel)
  },

  // Unlike the other hiding methods it also changes `layoutData`: image and id are cleared
  // together, so that no later pass finds one without the other.
  hideImagePreview() {
    dropPreviewWish()
    for (const panel of [mainLayout.jqImagePreview, mainLayout.jqImagePreviewTitle, byId('zidAdImageAssign')])
      mainLayout.hidePanel(panel)
    layoutData.previewImage = null
    layoutData.previewImageId = null
  },
} satisfies Partial<MainLayout>
