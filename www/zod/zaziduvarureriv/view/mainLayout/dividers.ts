/*
 * Turns drags of the dividers and of the graphic toolbar into stored layout values. The binding
 * helpers hand over the wanted corner of the dragged element in pixels of the main panel; the
 * functions here limit it, write a size or position to `layoutData` and give back or set the place
 * of the bar. For the dividers bound here, the release saves the layout and runs a layout pass,
 * while the toolbar places itself at every step.
 */
import { layoutData } from '../../model/layoutData.ts'
import { noOffsets } from './boxes.ts'
import { bind, bindDivider, bindWindow, within } from './dragBindings.ts'
import { byId } from './panels.ts'
import { boxInMainPanel } from './placement.ts'
import { mainLayout, type MainLayout } from './types.ts'

/** The groups keep at least this width while their divider is dragged. */
const leastGroupsWidth = 150

/**
 * `x` is the wanted left edge of the bar. With the groups at the right, a window of 1200, an
 * offset of 30, a divider of 6 and x = 900 give a width of 1200 - 30 - 6 - 900 = 264.
 */
function resizeGroups(x: number): number {
  const { windowWidth, dividerSize } = mainLayout
  const side = layoutData[layoutData.selectedTab === 'zone' ? 'constructionGroupsPosZone' : 'constructionGroupsPos']
  const offsets = mainLayout.calcOffsetsInMainPanel(mainLayout.jqConstructionGroupsSide)
  // Counts just what the calculation result and the image gallery take from the sides, which the
  // groups can't have.
  const taken = noOffsets()
  mainLayout.removeCalcResultOffset(taken)
  mainLayout.removeImageGalleryOffset(taken)
  const width = side === 'left' ? x - offsets.left : windowWidth - offsets.right - dividerSize - x
  const room = windowWidth - taken.left - taken.right - dividerSize
  // The least width is applied last, so it wins even when the room is smaller than that.
  layoutData.constructionGroupsSideWidth = Math.max(leastGroupsWidth, within(Math.round(width), room))
  // Not limited: the bar stays with the pointer even where the stored width has stopped.
  return x
}

/** It lies in the side bar of the groups. */
function moveZoneDivider(_x: number, y: number): void {
  const { jqConstructionGroupsSide: side, jqConstructionGroupsSideZoneDivider: bar, dividerSize } = mainLayout
  // The bar's top runs from 0 to this. With a room of 600 and a top of 200, the zone graphics get
  // 200 when they stand above the bar and 400 when they stand below.
  const room = side!.offsetHeight - dividerSize
  const top = within(y - side!.offsetTop, room)
  layoutData.zoneGraphicsGroupHeight = layoutData.zoneGraphicsGroupsPos === 'top' ? top : room - top
  // `bind` moves nothing by itself, unlike `bindDivider`, so the bar is moved here.
  bar?.style.setProperty('top', `${top}px`)
}

function resizeSideBySide(x: number): number {
  const { left, width } = boxInMainPanel(byId('zidAdSideBySideArea')!)
  // Stored relative to the area, not to the main panel. With left 200, width 800 and a divider of
  // 6, x = 1100 gives 900, limited to 794, and the bar stops at 994.
  const position = within(Math.round(x - left), width - mainLayout.dividerSize)
  layoutData.sideBySideDividerPos = position
  if (layoutData.selectedTab === 'group') layoutData.sideBySideDividerPosZone = position
  if (layoutData.selectedTab === 'hail') layoutData.sideBySideDividerPosHail = position
  return left + position
}

export const dividers = {
  // Can run again for the same elements, since `handleDragging` drops the earlier binding of an
  // element. A panel that is null is passed over by the binding helpers.
  initializeDragging() {
    mainLayout.initializeDraggingToolbar()
    mainLayout.initializeDraggingCalcResultSticky()
    mainLayout.initializeDraggingImageAssignment()
    mainLayout.initializeDraggingConstructionGroupsDivider()
    mainLayout.initializeDraggingImageGalleryDivider()
    mainLayout.initializeDraggingSideBySideDivider()
    bind(mainLayout.jqConstructionGroupsSideZoneDivider, 'row-resize', moveZoneDivider)
    mainLayout.initializeDraggingCalcResultSide()
    mainLayout.initializeDraggingCalcResultBottom()
    mainLayout.initializeDraggingCalcResultSummary()
    mainLayout.initializeDraggingEditorGallery()
  },

  // A layout pass would draw the window anew, and with that forget its repair code and lock its OK.
  initializeDraggingToolbar: () =>
    bindWindow(mainLayout.jqGraphicToolbar, '#zidAdGraphicToolbarDragHandle', (position) => {
      const element = mainLayout.jqGraphicToolbar!
      // Measured at every step. The new position has to be stored before the call below, which
      // gets just its key.
      const area = mainLayout.calcOffsetsInMainPanel(byId('zidAdGraphicTbArea'))
      layoutData.graphicTbPos = position
      mainLayout.positionFloatElement(
        element,
        area,
        { width: element.offsetWidth, height: element.offsetHeight },
        'graphicTbPos',
        -1,
      )
    }),

  initializeDraggingConstructionGroupsDivider: () =>
    bindDivider({
      name: 'constGroupsSide',
      align: 'horizontal',
      bar: mainLayout.jqConstructionGroupsSideDivider,
      handle: mainLayout.jqConstructionGroupsSideDividerHandle,
      handleCursor: 'grabbing',
      resize: resizeGroups,
    }),

  initializeDraggingSideBySideDivider: () =>
    bindDivider({
      name: 'sideBySide',
      align: 'horizontal',
      bar: mainLayout.jqSideBySideDivider,
      handle: mainLayout.jqSideBySideDividerHandle,
      handleCursor: 'grabbing',
      resize: resizeSideBySide,
    }),
} satisfies Partial<MainLayout>
