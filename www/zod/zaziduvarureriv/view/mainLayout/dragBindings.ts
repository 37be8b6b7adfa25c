/** What the dividers and the floating windows share when they are bound to the drag engine. */
import { layoutData } from '../../model/layoutData.ts'
import type { PositionKey } from '../../model/layoutData/values.ts'
import { boxInMainPanel } from './placement.ts'
import { mainLayout, type DividerAlign, type DividerName, type DragData, type Panel } from './types.ts'

const handleLength = 30

export const within = (value: number, most: number): number => Math.max(0, Math.min(value, most))

/** Gets the corner of the dragged element in the main panel. */
type Move = (x: number, y: number) => void

export function bind(
  element: Panel,
  cursor: string,
  move: Move,
  stop = mainLayout.stopDraggingWithSave,
  handle?: string,
): void {
  const { startDragging: start } = mainLayout
  const drag = ({ posX, posY, elemOffsetX, elemOffsetY }: DragData): void =>
    move(posX! - elemOffsetX!, posY! - elemOffsetY!)
  mainLayout.handleDragging(element, handle, { start, drag, stop, cursor })
}

/** A window places itself at every step, so no layout pass follows. */
export const bindWindow = (element: Panel, handle: string, move: (position: PositionKey) => void): void =>
  bind(
    element,
    'grabbing',
    (x, y) => move(`${Math.round(x)},${Math.round(y)}`),
    mainLayout.stopDraggingWithoutRedrawWithSave,
    handle,
  )

interface Divider {
  name: DividerName
  align: DividerAlign
  bar: Panel
  handle: Panel
  /** That of the bar unless given. */
  handleCursor?: string
  /** Stores the size that goes with this edge of the bar in the main panel, and returns the `left` or `top` that the bar gets. */
  resize(edge: number): number
  stop?: () => void
}

/** Binds a bar and its touch handle, which moves the bar and also slides along it. */
export function bindDivider({ name, align, bar, handle, handleCursor, resize, stop }: Divider): void {
  if (!bar) return
  const isSideways = align === 'horizontal'
  const cursor = isSideways ? 'col-resize' : 'row-resize'
  const moveBar: Move = (x, y) => {
    bar.style[isSideways ? 'left' : 'top'] = `${resize(Math.round(isSideways ? x : y))}px`
    mainLayout.positionDividerHandle(align, name, bar, handle)
  }
  const moveHandle: Move = (x, y) => {
    const { left, top, width, height } = boxInMainPanel(bar)
    const along = isSideways ? within(y - top, height - handleLength) : within(x - left, width - handleLength)
    layoutData.dividerHandlePositions = { ...layoutData.dividerHandlePositions, [name]: along }
    const toBar = mainLayout.getDividerOffset()
    moveBar(x + toBar, y + toBar)
  }
  bind(bar, cursor, moveBar, stop)
  bind(handle, handleCursor ?? cursor, moveHandle, stop)
}
