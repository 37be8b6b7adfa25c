import { layoutData } from '../../model/layoutData.ts'
import { noOffsets } from './boxes.ts'
import { byId } from './panels.ts'
import { mainLayout, type DragData, type MainLayout, type Panel } from './types.ts'

/** The groups keep at least this width while their divider is dragged. */
const leastGroupsWidth = 150
const handleLength = 30

const within = (value: number, most: number): number => Math.max(0, Math.min(value, most))

/** Gets the corner of the dragged element in the main panel. */
type Move = (x: number, y: number) => void

function bind(
  element: Panel,
  cursor: string,
  move: Move,
  handle?: string,
  stop = mainLayout.stopDraggingWithSave,
): void {
  const { startDragging: start } = mainLayout
  const drag = ({ posX, posY, elemOffsetX, elemOffsetY }: DragData): void =>
    move(posX! - elemOffsetX!, posY! - elemOffsetY!)
  mainLayout.handleDragging(element, handle, { start, drag, stop, cursor })
}

function placeGroupsHandle(): void {
  const { jqConstructionGroupsSideDivider: bar, jqConstructionGroupsSideDividerHandle: handle } = mainLayout
  mainLayout.positionDividerHandle('horizontal', 'constGroupsSide', bar, handle)
}

function moveGroupsDivider(x: number): void {
  const { jqConstructionGroupsSideDivider: bar, windowWidth, dividerSize } = mainLayout
  const side = layoutData[layoutData.selectedTab === 'zone' ? 'constructionGroupsPosZone' : 'constructionGroupsPos']
  const offsets = noOffsets()
  mainLayout.removeCalcResultOffset(offsets)
  mainLayout.removeImageGalleryOffset(offsets)
  const room = windowWidth - offsets.left - offsets.right - dividerSize
  const width = side === 'left' ? x - offsets.left : offsets.left + room - x
  layoutData.constructionGroupsSideWidth = Math.max(leastGroupsWidth, within(width, room))
  bar?.style.setProperty('left', `${x}px`)
  placeGroupsHandle()
}

/** The handle moves its bar, and also along it. */
function moveGroupsHandle(x: number, y: number): void {
  const { jqConstructionGroupsSideDivider: bar } = mainLayout
  const along = within(y - bar!.offsetTop, bar!.offsetHeight - handleLength)
  layoutData.dividerHandlePositions = { ...layoutData.dividerHandlePositions, constGroupsSide: along }
  moveGroupsDivider(x + mainLayout.getDividerOffset())
}

/** It lies in the side bar of the groups. */
function moveZoneDivider(_x: number, y: number): void {
  const { jqConstructionGroupsSide: side, jqConstructionGroupsSideZoneDivider: bar, dividerSize } = mainLayout
  const room = side!.offsetHeight - dividerSize
  const top = within(y - side!.offsetTop, room)
  layoutData.zoneGraphicsGroupHeight = layoutData.zoneGraphicsGroupsPos === 'top' ? top : room - top
  bar?.style.setProperty('top', `${top}px`)
}

function moveGraphicToolbar(x: number, y: number): void {
  const element = mainLayout.jqGraphicToolbar!
  const area = mainLayout.calcOffsetsInMainPanel(byId('zidAdGraphicTbArea'))
  layoutData.graphicTbPos = `${Math.round(x)},${Math.round(y)}`
  mainLayout.positionFloatElement(element, area, element.offsetWidth, element.offsetHeight, 'graphicTbPos', -1)
}

export const dividers = {
  initializeDragging() {
    // A layout pass would draw the window anew, and with that forget its repair code and lock its OK.
    bind(
      mainLayout.jqGraphicToolbar,
      'grabbing',
      moveGraphicToolbar,
      '#zidAdGraphicToolbarDragHandle',
      mainLayout.stopDraggingWithoutRedrawWithSave,
    )
    bind(mainLayout.jqConstructionGroupsSideDivider, 'col-resize', moveGroupsDivider)
    bind(mainLayout.jqConstructionGroupsSideDividerHandle, 'grabbing', moveGroupsHandle)
    bind(mainLayout.jqConstructionGroupsSideZoneDivider, 'row-resize', moveZoneDivider)
  },
} satisfies Partial<MainLayout>
