import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { Maybe } from '../../model/records.ts'
import { mainLayout, type MainLayout } from './types.ts'

/** Room that always stays beside the calculation result. */
const besideResult = 400

/** A narrower result could not be read, and would be stored so. */
const leastResultWidth = 240

/** Less than this is no room for the construction groups beside the drawing. */
const leastWithGroups = 700

const leastWithSideGallery = 600

const within = (size: Maybe<number>, fallback: number, least: number, most: number): number =>
  Math.min(most, Math.max(least, size ?? Math.round(fallback)))

function limitTitleBar(): void {
  const { windowWidth, windowHeight, isFullscreen } = mainLayout
  layoutData.hideTitleBar = !layoutData.customForCH && windowWidth > 1000 && windowHeight < 1000 && !isFullscreen
}

/** The width that the calculation result takes. */
function limitCalculationResult(): number {
  const { windowWidth, windowHeight } = mainLayout
  const isWanted = layoutData.calcResultVisible && !layoutData.isMobile
  const isAlwaysVisible = configurationData.isSolvenra() && layoutData.zidadUserLayoutType === 3
  const widest = windowWidth - besideResult
  layoutData.calcResultDisplayed =
    isWanted && widest >= leastResultWidth && (isAlwaysVisible || windowWidth >= 1000 || windowHeight >= 500)
  if (!layoutData.calcResultDisplayed) return 0

  layoutData.calcResultWidth = Math.min(layoutData.calcResultWidth, widest)
  if (windowHeight < 600 || layoutData.calcResultWidth >= layoutData.calcResultThreshold)
    layoutData.calcResultPositionsBottom = false

  const toolbarRows = layoutData.hideTitleBar ? 1 : 2
  const height = windowHeight - toolbarRows * mainLayout.getToolbarButtonSize()
  const field = layoutData.calcResultPositionsBottom ? 'calcResultSummaryBottomHeight' : 'calcResultSummarySideHeight'
  layoutData[field] = within(layoutData[field], height / 3, 120, 400)
  return layoutData.calcResultWidth
}

/** Takes groups away where there is no room; only the user brings them back. */
function limitConstructionGroups(width: number): void {
  const isTiny = mainLayout.windowWidth < 400 && mainLayout.windowHeight < 400
  layoutData.constructionGroupsFullscreenBtn = isTiny
  if (isTiny) {
    layoutData.constructionGroupsHidden = true
    layoutData.constructionGroupsHiddenZone = true
    return
  }
  if (width < leastWithGroups) {
    layoutData.constructionGroupsTopZone = true
    layoutData.constructionGroupsHidden = true
  }
  const isAtTop = layoutData.selectedTab === 'zone' && layoutData.constructionGroupsTopZone
  if (!layoutData.isConstructionGroupsHidden() && !isAtTop)
    layoutData.constructionGroupsSideWidth = within(layoutData.constructionGroupsSideWidth, width / 4, 300, 500)
}

/** A gallery at a side would take half of a phone. The user may move it back. */
function limitImageGallery(): void {
  const isUpright = layoutData.imageGalleryPos === 'left' || layoutData.imageGalleryPos === 'right'
  if (isUpright && mainLayout.windowWidth < leastWithSideGallery) layoutData.imageGalleryPos = 'bottom'
}

export function hasRoomForSideBar(): boolean {
  const { calcResultDisplayed, calcResultWidth } = layoutData
  return mainLayout.windowWidth - (calcResultDisplayed ? calcResultWidth : 0) >= leastWithGroups
}

export const limits = {
  checkLimits() {
    limitTitleBar()
    const resultWidth = limitCalculationResult()
    limitConstructionGroups(mainLayout.windowWidth - resultWidth)
    limitImageGallery()
  },

  isTooNarrowForGroups() {
    const isAtTop = layoutData.selectedTab === 'zone' && layoutData.constructionGroupsTopZone
    return !isAtTop && !hasRoomForSideBar()
  },
} satisfies Partial<MainLayout>
