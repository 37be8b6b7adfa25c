/*
 * Turns mouse events on the container into clicks, drag scrolling, area selection and wheel zoom.
 * The state is touchMode: a press sets it, a move beyond the threshold turns PRESS into SCROLL,
 * and the release acts on it and returns to NONE. The start that rememberStart stores is the
 * reference for the threshold, the scroll distance and the length of the press. While
 * selectionDrag is set, a move draws the selection and does not scroll.
 */
import { layoutData } from '../../model/layoutData.ts'
import { placeInContainer } from './layout.ts'
import { touchModes, type Pointer, type Subject, type SvgHelper } from './viewer.ts'
import { endWheelZoom, startWheelZoom } from './wheel.ts'

/** Pixels from the press in one direction that turn it into scrolling. */
const dragThreshold = 10
/** A press that is shorter or moves less sets only the first corner of an area. */
const quickPress = { milliseconds: 200, pixels: 5 }

const rightButton = 2

export function stop(event: Event): void {
  event.preventDefault()
  event.stopPropagation()
}

/**
 * A right press with Ctrl and Shift is left to the browser, which then shows its own context menu.
 */
const isLeftAlone = (event: MouseEvent): boolean => event.button === rightButton && event.ctrlKey && event.shiftKey

/**
 * Each direction counts by itself, and exactly 10 pixels are not enough: a move by 8 and 8 is
 * still a press, though it is over 11 pixels long.
 */
export const isFarFromStart = (viewer: SvgHelper, x: number, y: number): boolean =>
  Math.abs(x - viewer.touchStartX1) > dragThreshold || Math.abs(y - viewer.touchStartY1) > dragThreshold

export function rememberStart(viewer: SvgHelper, x: number, y: number): void {
  viewer.touchStartTime = performance.now()
  viewer.touchStartX1 = x
  viewer.touchStartY1 = y
  viewer.touchEndX1 = x
  viewer.touchEndY1 = y
  viewer.oriScrollLeft = viewer.element.scrollLeft
  viewer.oriScrollTop = viewer.element.scrollTop
}

/**
 * Works from the scroll position at the press, so rounding in single moves does not add up.
 * Pressed at 300 with a scroll of 50, a move to 280 scrolls to 70.
 */
export function dragTo(viewer: SvgHelper, x: number, y: number): void {
  viewer.element.scrollTo(viewer.oriScrollLeft - x + viewer.touchStartX1, viewer.oriScrollTop - y + viewer.touchStartY1)
  viewer.adjustSvgSelElementPos()
}

/** The shape that listens to the mouse at the event's target. */
const sensitiveShape = ({ target }: MouseEvent): Element | null =>
  target instanceof Element ? target.closest('[pointer-events]') : null

/** Turns the mouse into clicks, scrolling and zoom steps. */
export const pointer: Subject<Pointer> = {
  // May be called again: aborting the old controller removes all listeners of the previous call at
  // once. The drawing must be in place by then, since the hover listeners are bound to it.
  bindInput() {
    this.listeners?.abort()
    this.listeners = new AbortController()
    const { signal } = this.listeners
    const { element } = this
    // Handlers that call preventDefault need listeners that are not passive.
    const active = { signal, passive: false }

    element.addEventListener('wheel', (event) => this.onMouseWheel(event), { ...active, capture: true })
    for (const legacy of ['mousewheel', 'DOMMouseScroll']) element.addEventListener(legacy, stop, active)
    // The capture phase ends a wheel zoom before the press handlers below read the scroll
    // position.
    for (const press of ['mousedown', 'touchstart'])
      element.addEventListener(press, () => endWheelZoom(this), { signal, capture: true })
    element.addEventListener('mousedown', (event) => this.onMouseDown(event), active)
    element.addEventListener('mousemove', (event) => this.onMouseMove(event), active)
    element.addEventListener('mouseup', (event) => this.onMouseUp(event), active)
    element.addEventListener('touchstart', (event) => this.onTouchStart(event), active)
    element.addEventListener('touchmove', (event) => this.onTouchMove(event), active)
    element.addEventListener('touchend', (event) => this.onTouchEnd(event), active)
    element.addEventListener('touchcancel', (event) => this.onTouchCancel(event), active)
    element.addEventListener('scroll', () => this.adjustSvgSelElementPos(), { signal })
    element.addEventListener(
      'contextmenu',
      (event) => {
        // LEFT_ALONE outlasts the release of the button, because some platforms send this event
        // only after it.
        if (this.touchMode !== touchModes.LEFT_ALONE) event.preventDefault()
      },
      active,
    )
    // A drag goes on outside the container, and its end is noticed there too.
    element.addEventListener(
      'pointerdown',
      (event) => {
        // Events made by a script have no active pointer, and capturing one would throw.
        if (event.pointerType === 'mouse' && event.isTrusted && !layoutData.dragging && !isLeftAlone(event))
          element.setPointerCapture(event.pointerId)
      },
      { signal },
    )

    // Makes enter and leave events out of mouseover and mouseout, which also fire between the
    // children of a shape. A move that stays within the same sensitive shape is ignored; one that
    // comes from or goes outside the window has no related target and counts.
    const crossed = (event: MouseEvent, handler: (event: MouseEvent) => void) => {
      const shape = sensitiveShape(event)
      if (shape && !(event.relatedTarget instanceof Node && shape.contains(event.relatedTarget))) handler(event)
    }
    const onEnter = (event: MouseEvent) => this.onMouseEnter(event)
    const onLeave = (event: MouseEvent) => this.onMouseLeave(event)
    this.$svgElement?.addEventListener('mouseover', (event) => crossed(event, onEnter), { signal })
    this.$svgElement?.addEventListener('mouseout', (event) => crossed(event, onLeave), { signal })
  },

  onMouseWheel(event) {
    stop(event)
    const place = placeInContainer(this, event.clientX, event.clientY)
    startWheelZoom(this)
    if (event.deltaY < 0) this.zoomIn(place.x, place.y)
    else this.zoomOut(place.x, place.y)
  },

  onMouseDown(event) {
    if (layoutData.dragging) return
    this.removeSpotlight()
    this.cancelTooltip()
    if (isLeftAlone(event)) {
      this.touchMode = touchModes.LEFT_ALONE
      return
    }
    stop(event)
    this.touchMode = event.button === rightButton ? touchModes.RIGHT_PRESS : touchModes.PRESS
    rememberStart(this, event.clientX, event.clientY)
    const mode = this.getCurrentSelectionMode()
    // The first corner is set by the press itself, so that the area can be drawn in one drag.
    if ((mode === 'square' || mode === 'poly') && this.selectionPoints.length === 0) {
      this.addSelectionPoint(this.createSvgPoint(event.clientX, event.clientY, true))
      this.selectionDrag = true
    }
  },

  onMouseMove(event) {
    if (layoutData.dragging) return
    stop(event)
    const { clientX: x, clientY: y } = event
    this.moveTooltip(x, y)
    // Only PRESS can become SCROLL; a right press never scrolls, however far it moves.
    if (this.touchMode === touchModes.PRESS && !this.selectionDrag && isFarFromStart(this, x, y)) {
      this.touchMode = touchModes.SCROLL
      this.$svgElement?.style.setProperty('cursor', 'grabbing')
    }
    if (this.touchMode === touchModes.SCROLL) dragTo(this, x, y)
    const isFree = this.touchMode === touchModes.NONE || this.touchMode === touchModes.PRESS
    if (isFree && this.getCurrentSelectionMode() && this.selectionPoints.length > 0) this.showCurrentSelection(x, y)
  },

  onMouseUp(event) {
    // Cleared before the check of the mode, so no release leaves a hover timer running.
    if (this.mouseOverTimeout) clearTimeout(this.mouseOverTimeout)
    this.mouseOverTimeout = null
    if (this.touchMode === touchModes.LEFT_ALONE) return
    stop(event)
    const { clientX: x, clientY: y } = event
    if (this.touchMode === touchModes.PRESS || this.touchMode === touchModes.RIGHT_PRESS) {
      const moved = Math.max(Math.abs(x - this.touchStartX1), Math.abs(y - this.touchStartY1))
      // Either limit is enough. In a selection drag, 40 pixels in 150 milliseconds only keep the
      // first corner, while 40 pixels in 300 milliseconds count as a click at the place of
      // release.
      const isQuick = performance.now() - this.touchStartTime < quickPress.milliseconds || moved < quickPress.pixels
      if (this.selectionDrag && isQuick) this.showCurrentSelection(x, y)
      else this.click(x, y, event.ctrlKey, event.shiftKey)
      this.selectionDrag = false
    }
    if (this.touchMode === touchModes.SCROLL) {
      // The pointer may now be above another shape without having crossed its border, so hover and
      // cursor are worked out again from the position.
      const id = this.getElementIdFromPos(x, y)
      // The drawing moved away below the pointer.
      if (id !== this.mouseOverElemId) this.endHover()
      this.$svgElement?.style.removeProperty('cursor')
      this.element.style.cursor = id ? 'pointer' : this.getCurrentSelectionMode() ? 'crosshair' : 'default'
    }
    this.touchMode = touchModes.NONE
  },
}
