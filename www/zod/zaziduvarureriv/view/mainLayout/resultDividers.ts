/** Sizes are measured from the outer edge of the panel itself, so that a bar stays where it is dropped whatever stands behind it. */
import { layoutData } from '../../model/layoutData.ts'
import { bindDivider, bindWindow, within } from './dragBindings.ts'
import { eventCoordinator } from './neighbours.ts'
import { boxInMainPanel } from './placement.ts'
import { mainLayout, type MainLayout } from './types.ts'

/** Left to the main area by a result at the left. */
const leastMainWidth = 200
/** Left above the band; without room the titles and handles there would lie over the positions. */
const leastMainHeight = 120

function limitedEdge(x: number): number {
  const { windowWidth, dividerSize } = mainLayout
  const { calcResultPos, constructionGroupsPos, constructionGroupsSideWidth: groupsWidth } = layoutData
  if (calcResultPos === 'left') return Math.min(x, windowWidth - groupsWidth - leastMainWidth - 2 * dividerSize)
  return constructionGroupsPos === 'left' ? Math.max(x, groupsWidth) : Math.min(x, windowWidth - groupsWidth)
}

function resizeSideBar(x: number): number {
  const { jqCalcResultSide, windowWidth, dividerSize } = mainLayout
  const { left, width } = boxInMainPanel(jqCalcResultSide!)
  const edge = within(limitedEdge(x), windowWidth - dividerSize)
  const wanted = layoutData.calcResultPos === 'left' ? edge - left : left + width - edge - dividerSize
  layoutData.calcResultWidth = Math.max(0, Math.round(wanted))
  return edge
}

function releaseSideBar(): void {
  mainLayout.checkLimits()
  mainLayout.stopDraggingWithSave()
  // The limits may have taken the groups away; their button brings them back.
  eventCoordinator().updateButtons()
}

function resizeBand(y: number): number {
  const band = boxInMainPanel(mainLayout.jqCalcResultBottom!)
  const highest = boxInMainPanel(mainLayout.jqCalcResultSide!).top + leastMainHeight
  const lowest = band.top + band.height - mainLayout.dividerSize
  const height = Math.round(within(lowest - y, lowest - highest))
  layoutData.calcResultSummaryBottomHeight = height
  return lowest - height
}

/** Its bar lies in the side bar. */
function resizeSummary(y: number): number {
  const { top, height } = boxInMainPanel(mainLayout.jqCalcResultSide!)
  const room = height - mainLayout.dividerSize
  const edge = within(y - top, room)
  layoutData.calcResultSummarySideHeight = Math.round(room - edge)
  return edge
}

export const resultDividers = {
  initializeDraggingCalcResultSticky: () =>
    bindWindow(mainLayout.jqStickyCalcResult, '#zidAdCalcResultStickyTitle', (position) => {
      layoutData.stickyCalcPos = position
      mainLayout.resizeStickyCalcResult()
    }),

  initializeDraggingCalcResultSide: () =>
    bindDivider({
      name: 'calcResultSide',
      align: 'horizontal',
      bar: mainLayout.jqCalcResultSideDivider,
      handle: mainLayout.jqCalcResultSideDividerHandle,
      resize: resizeSideBar,
      stop: releaseSideBar,
    }),

  initializeDraggingCalcResultBottom: () =>
    bindDivider({
      name: 'calcResultBottom',
      align: 'vertical',
      bar: mainLayout.jqCalcResultBottomDivider,
      handle: mainLayout.jqCalcResultBottomDividerHandle,
      resize: resizeBand,
    }),

  initializeDraggingCalcResultSummary: () =>
    bindDivider({
      name: 'calcResultSummary',
      align: 'vertical',
      bar: mainLayout.jqCalcResultSummaryDivider,
      handle: mainLayout.jqCalcResultSummaryDividerHandle,
      resize: resizeSummary,
    }),
} satisfies Partial<MainLayout>
