import type { Maybe } from '../../model/records.ts'
import { layoutData } from '../../model/layoutData.ts'
import { byId } from './panels.ts'
import { boxInMainPanel, pointInMainPanel, type Point } from './placement.ts'
import { mainLayout, type DragData, type MainLayout } from './types.ts'

type Pointer = MouseEvent | TouchEvent

/** A press shorter than this, in milliseconds, that stays within this many pixels is a tap. */
const tapTime = 500
const tapDistance = 10

/** The place of the mouse or of the only finger; null with several fingers. */
function pointOf(event: Pointer): Point | null {
  if (!('touches' in event)) return pointInMainPanel(event.clientX, event.clientY)
  const [finger, ...others] = event.touches
  return finger && others.length === 0 ? pointInMainPanel(finger.clientX, finger.clientY) : null
}

/** The handle is looked up at each press, since presenters draw it anew. Without it in the page all drags but the window's buttons. */
function isOnHandle({ x, y }: Point, target: Element, handle: Maybe<string>): boolean {
  if (!handle) return true
  const element = document.querySelector(handle)
  if (!element) return !target.closest('button')
  const { left, top, width, height } = boxInMainPanel(element)
  return x >= left && x <= left + width && y >= top && y <= top + height
}

/** Shown over everything in the main panel, whatever is drawn there meanwhile. */
function showCursor(cursor: string | null): void {
  layoutData.dragCursor = cursor
  const panel = byId('zidAdMainPanel')
  panel?.classList.toggle('zidAdDragging', cursor !== null)
  panel?.style.setProperty('--drag-cursor', cursor)
}

const isTap = ({ dragStartTime, startX, startY, posX, posY }: DragData): boolean =>
  Date.now() - dragStartTime! < tapTime &&
  Math.abs((posX ?? startX!) - startX!) <= tapDistance &&
  Math.abs((posY ?? startY!) - startY!) <= tapDistance

function follow(data: DragData, event: Pointer): void {
  const point = pointOf(event)
  if (point) {
    data.posX = point.x
    data.posY = point.y
    mainLayout.calcDragContainment(data)
    data.drag?.(data, event)
  }
  event.stopPropagation()
}

function begin(data: DragData, handle: Maybe<string>, event: Pointer): void {
  const point = pointOf(event)
  if (data.dragging || !point || !isOnHandle(point, event.target as Element, handle)) return
  const element = data.$element!
  const { left, top } = boxInMainPanel(element)
  Object.assign(data, {
    dragging: true,
    dragStartTime: Date.now(),
    startX: point.x,
    startY: point.y,
    elemOffsetX: point.x - left,
    elemOffsetY: point.y - top,
    posX: null,
    posY: null,
  } satisfies DragData)
  showCursor(!data.cursor || data.cursor === 'grab' ? 'grabbing' : data.cursor)
  mainLayout.calcDragContainment(data)
  data.start?.('start', data, event)

  const drag = new AbortController()
  const move = (moved: Event): void => follow(data, moved as Pointer)
  const stop = (released: Event): void => {
    showCursor(null)
    data.stop?.(data, released)
    drag.abort()
    data.dragging = false
    // The browser itself clicks after a tap with the mouse.
    if (released.type === 'touchend' && !handle && isTap(data)) element.click()
    // A touch that the system took away can't be held any more.
    if (released.cancelable) released.preventDefault()
    released.stopPropagation()
  }
  // What the finger touched gets its events even when it is drawn anew and no longer in the document.
  for (const source of [document, event.target!]) {
    for (const type of ['mousemove', 'touchmove'])
      source.addEventListener(type, move, { capture: true, signal: drag.signal })
    for (const type of ['mouseup', 'touchend', 'touchcancel'])
      source.addEventListener(type, stop, { capture: true, signal: drag.signal })
  }
  event.preventDefault()
  event.stopPropagation()
}

const bindings = new WeakMap<HTMLElement, AbortController>()

function markDragging(isDragging: boolean): void {
  mainLayout.dragging = isDragging
  layoutData.dragging = isDragging
}

export const dragging = {
  handleDragging($element, handle, dragData) {
    if (!$element) return
    bindings.get($element)?.abort()
    const binding = new AbortController()
    bindings.set($element, binding)
    dragData.$element = $element
    const press = (event: Event): void => begin(dragData, handle, event as Pointer)
    for (const type of ['mousedown', 'touchstart'])
      $element.addEventListener(type, press, { passive: false, signal: binding.signal })
  },

  startDragging: () => markDragging(true),
  stopDraggingWithSave() {
    markDragging(false)
    mainLayout.saveLayout()
    mainLayout.resizePanels()
  },
  stopDraggingWithoutRedrawWithSave() {
    markDragging(false)
    mainLayout.saveLayout()
  },
} satisfies Partial<MainLayout>
