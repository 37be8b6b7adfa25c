/*
 * Lays out the calculation result, which has two parts, the summary and the positions. The summary
 * lies in a bar at the side. The positions go either into a band along the bottom or into the same
 * bar above the summary, with a divider between the two. resizeCalcResult makes that choice on
 * every call from the window height and the stored bar width, and records it in layoutData. The
 * sizes are read from layoutData and the elements from mainLayout.
 */
import '../../css/resultBar.css'
import { layoutData } from '../../model/layoutData.ts'
import { raise, setBox, type Box } from './boxes.ts'
import { titleHeight } from './mainArea.ts'
import { hide } from './showing.ts'
import { mainLayout, type DividerAlign, type DividerName, type MainLayout, type Offsets, type Panel } from './types.ts'

/** A lower window keeps the positions in the side bar. */
const leastHeightWithBand = 600

/** A part of the result: its title, and below that its data. */
function placePart(part: Panel, data: Panel, box: Box): void {
  mainLayout.showPanel(part)
  setBox(part, box)
  // The data box counts from the corner of the part, not of the window. With a title 36 high, a
  // part of 300 leaves 264 for the data.
  setBox(data, { left: 0, top: titleHeight, width: box.width, height: box.height - titleHeight })
  // Raised after both boxes are set, so a listener that measures the data finds its new size.
  raise(data, 'panelResize')
}

function placePositions(container: Panel, width: number, height: number): void {
  // One and the same element serves the band and the side bar, so it changes its parent when the
  // layout switches between them.
  const { jqCalcResultPositions: part, jqCalcResultPositionsData: data } = mainLayout
  // Moving it would lose its scroll position.
  if (part && part.parentElement !== container) container?.prepend(part)
  placePart(part, data, { left: 0, top: 0, width, height })
}

const placeSummary = (box: Box): void =>
  placePart(mainLayout.jqCalcResultSummary, mainLayout.jqCalcResultSummaryData, box)

function showDivider(align: DividerAlign, name: DividerName, bar: Panel, handle: Panel): void {
  mainLayout.showPanel(bar)
  mainLayout.positionDividerHandle(align, name, bar, handle)
}

function placeBand(offsets: Offsets): void {
  const { jqCalcResultBottom: band, jqCalcResultBottomDivider: divider } = mainLayout
  const height = layoutData.calcResultSummaryBottomHeight
  // Summary and positions are no longer neighbours here, so the divider between them has nothing
  // to divide.
  hide(mainLayout.jqCalcResultSummaryDivider, mainLayout.jqCalcResultSummaryDividerHandle)
  mainLayout.showPanel(band)
  mainLayout.positionElement(band, offsets, 'bottom', height)
  placePositions(band, mainLayout.windowWidth - offsets.left - offsets.right, height)
  mainLayout.positionElement(divider, offsets, 'bottom', mainLayout.dividerSize)
  showDivider('vertical', 'calcResultBottom', divider, mainLayout.jqCalcResultBottomDividerHandle)
}

const hideBand = (): void =>
  hide(mainLayout.jqCalcResultBottom, mainLayout.jqCalcResultBottomDivider, mainLayout.jqCalcResultBottomDividerHandle)

export const resultBar = {
  resizeCalcResult(offsets) {
    const { jqCalcResultSide: bar, jqCalcResultSideDivider: divider, windowHeight } = mainLayout
    const { calcResultPos: side, calcResultWidth: width, calcResultThreshold } = layoutData
    // Both conditions must hold. With a threshold of 400, a bar of 300 gets the band at a window
    // height of 600, but not at 599; a bar of 401 gets none at any height.
    const hasBand = windowHeight >= leastHeightWithBand && width <= calcResultThreshold
    layoutData.calcResultPositionsBottom = hasBand
    if (hasBand) placeBand(offsets)

    // The window may have been narrow when the result last filled it.
    bar?.classList.remove('zidAdOnePage')
    mainLayout.showPanel(bar)
    mainLayout.positionElement(bar, offsets, side, width)
    mainLayout.positionElement(divider, offsets, side, mainLayout.dividerSize)
    // Comes after the bar is shown and positioned, because resizeCalcResultSideElements measures
    // the bar itself instead of taking a size.
    if (hasBand) placeSummary({ left: 0, top: 0, width, height: windowHeight - offsets.top - offsets.bottom })
    else mainLayout.resizeCalcResultSideElements()
    showDivider('horizontal', 'calcResultSide', divider, mainLayout.jqCalcResultSideDividerHandle)
  },

  hideCalcResult() {
    hide(mainLayout.jqCalcResultSide, mainLayout.jqCalcResultSideDivider, mainLayout.jqCalcResultSideDividerHandle)
    hideBand()
  },

  // Works from the current size of the bar, so it can also run alone when only the split inside
  // has changed.
  resizeCalcResultSideElements() {
    const { jqCalcResultSide: bar, jqCalcResultSummaryDivider: divider, dividerSize } = mainLayout
    if (!bar) return
    hideBand()
    const { clientWidth: width, clientHeight: height } = bar
    // The divider stays within reach when the stored height is more than this window has.
    const summaryHeight = Math.min(layoutData.calcResultSummarySideHeight, height - dividerSize)
    // In a bar 700 high with a divider of 7, a stored 300 gives the positions 393, the divider
    // starts at 393 and the summary at 400. A stored 900 is cut to 693 and leaves the positions 0.
    const positionsHeight = height - summaryHeight - dividerSize
    placePositions(bar, width, positionsHeight)
    setBox(divider, { left: 0, top: positionsHeight, width, height: dividerSize })
    placeSummary({ left: 0, top: height - summaryHeight, width, height: summaryHeight })
    showDivider('vertical', 'calcResultSummary', divider, mainLayout.jqCalcResultSummaryDividerHandle)
  },
} satisfies Partial<MainLayout>
