/*
 * Lays out the whole window in one pass, from the toolbar through the galleries, the calculation
 * result and the groups to the main area. The steps share one offsets object, so their order
 * decides who gets room first, and the main area gets what is left. Whether two drawings stand
 * side by side is decided after the groups have their place, because it depends on the remaining
 * width. That decision can change what the side bar holds, so the groups may be laid out a second
 * time.
 */
import { configurationData } from '../../model/configurationData.ts'
import { editorGalleryData } from '../../model/editorGalleryData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData, type Tab } from '../../model/layoutData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { noOffsets } from './boxes.ts'
import { hideManufacturerGraphics } from './mainArea.ts'
import { callPresenter, eventCoordinator } from './neighbours.ts'
import { mainLayout, type MainLayout, type Offsets } from './types.ts'

/** The start data may hold null for a vehicle without hail drawings. */
export const isHailAvailable = (): boolean =>
  Boolean(graphicsData.hail?.length) || vehicleDependentData.withHailGraphics

export function startTab(): Tab {
  if (layoutData.currentGroup > 0) return 'group'
  // Group 0 without hail drawings goes on to the last line, as does a missing group: the zone tab
  // if there is a zone drawing, otherwise the group tab.
  if (layoutData.currentGroup === 0 && isHailAvailable()) return 'hail'
  return graphicsData.zone ? 'zone' : 'group'
}

/** Half of this is too little to tap a panel of the hail drawing. */
const phoneWidth = 600

/** Whether the tab shows two drawings when nobody has chosen. */
export function isSideBySideByDefault({ left, right }: Offsets): boolean {
  const { selectedTab, currentGroup, sideBySideEnabledHail, sideBySideEnabledZone, sideBySideLimit } = layoutData
  if (selectedTab === 'hail')
    return currentGroup !== 0 && (sideBySideEnabledHail ?? mainLayout.windowWidth > phoneWidth)
  // A stored choice wins, even when it is false; only null or undefined lets the width decide. In
  // a window of 1180 with 307 taken at the right, 873 is compared with the limit.
  if (selectedTab === 'group') return sideBySideEnabledZone ?? mainLayout.windowWidth - left - right > sideBySideLimit
  return false
}

function isSideBySideShown(): boolean {
  const { selectedTab, currentGroup, sideBySidePossible, sideBySideEnabled } = layoutData
  // The second drawing needs something to show: the zones beside a group, or on the hail tab a
  // group above 0.
  const hasOverview = selectedTab === 'group' ? Boolean(graphicsData.zone) : selectedTab === 'hail' && currentGroup > 0
  return hasOverview && sideBySidePossible && Boolean(sideBySideEnabled)
}

const areGroupsShown = (): boolean => !layoutData.isFullscreenTab() && !layoutData.isConstructionGroupsHidden()

function placeImageGallery(offsets: Offsets): void {
  if (configurationData.showImageGallery && layoutData.imageGalleryVisible) mainLayout.resizeImageGallery(offsets)
  else mainLayout.hideImageGallery()
}

function placeCalculationResult(offsets: Offsets): void {
  if (!layoutData.isFullscreenTab() && layoutData.calcResultDisplayed) mainLayout.resizeCalcResult(offsets)
  else mainLayout.hideCalcResult()
}

function placeManufacturerGraphics(offsets: Offsets): void {
  const { hasManufacturerGraphics, manufacturerGraphics } = editorGalleryData
  // An empty list of graphics has the length 0 and counts as none.
  const isWanted = hasManufacturerGraphics && layoutData.selectedTab === 'group' && manufacturerGraphics?.length
  if (isWanted) {
    mainLayout.resizeEditorGallery(offsets)
    callPresenter('zod.presenter.editorGallery', 'showEditorGallery')
  } else hideManufacturerGraphics()
}

export const layoutPass = {
  resizePanels() {
    mainLayout.validateSideBySideType()
    // A tab has to be chosen before anything is placed, as most steps below depend on it. This
    // happens even in a window without width.
    if (!layoutData.selectedTab) {
      layoutData.selectedTab = startTab()
      eventCoordinator().updateButtons()
    }
    // In a frame that is not shown yet nothing has a place. The window tells when there is room.
    if (mainLayout.windowWidth <= 0) return

    const offsets = noOffsets()
    mainLayout.resizeToolbar(offsets)
    placeImageGallery(offsets)
    placeCalculationResult(offsets)
    // The copy holds the room as it was before the groups took theirs. A second run with the used
    // offsets would take that room twice.
    const groupOffsets = { ...offsets }
    if (areGroupsShown()) mainLayout.resizeConstructionGroups(offsets)
    else mainLayout.hideConstructionGroups()

    layoutData.sideBySidePossible = true
    // This must be read before the next line, which replaces null with a decision.
    const isUndecided = layoutData.sideBySideEnabled === null
    layoutData.sideBySideEnabled ??= isSideBySideByDefault(offsets)

    placeManufacturerGraphics(offsets)
    mainLayout.resizePreviewImage(offsets)

    const wasSideBySide = mainLayout.sideBySide
    mainLayout.sideBySide = isSideBySideShown()
    if (mainLayout.sideBySide) mainLayout.resizeMainPanelSideBySide(offsets)
    else mainLayout.resizeMainPanel(offsets)

    // The groups show the zone drawing only while it doesn't stand beside the group.
    const isAtTop = layoutData.selectedTab === 'zone' && layoutData.constructionGroupsTopZone
    // A second run is needed when the first had no decision to go by, or when the main area
    // changed between one and two drawings. The bar at the top never holds the zone drawing, so it
    // is left out.
    if ((isUndecided || wasSideBySide !== mainLayout.sideBySide) && areGroupsShown() && !isAtTop)
      mainLayout.resizeConstructionGroups(groupOffsets)

    mainLayout.resizeStickyCalcResult()
  },
} satisfies Partial<MainLayout>
