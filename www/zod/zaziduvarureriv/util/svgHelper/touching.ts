/*
 * Interprets touches as a small state machine kept in touchMode. A first finger starts a press,
 * which becomes a scroll when it moves far, a right click when it rests, or a pinch when a second
 * finger joins; lifting it early makes a click. Start and end positions of both fingers are kept
 * on the viewer, where the pinch and click operations work with them.
 */
import { dragTo, isFarFromStart, rememberStart, stop } from './pointer.ts'
import { touchModes, type Subject, type SvgHelper, type Touching } from './viewer.ts'

/** Milliseconds that a finger rests until it counts as a right click. */
const longPress = 800

/**
 * The event lists all fingers on the screen; only those that went down inside the container count.
 */
const touchesOn = (viewer: SvgHelper, event: TouchEvent): Touch[] =>
  [...event.touches].filter(({ target }) => viewer.element.contains(target as Node))

function rememberSecondFinger(viewer: SvgHelper, touch: Touch): void {
  // Start and end are set alike, so the second finger has not moved yet.
  viewer.touchStartX2 = viewer.touchEndX2 = touch.clientX
  viewer.touchStartY2 = viewer.touchEndY2 = touch.clientY
}

function followSecondFinger(viewer: SvgHelper, touch: Touch): void {
  viewer.touchEndX2 = touch.clientX
  viewer.touchEndY2 = touch.clientY
  viewer.pinchResize(viewer.touchEndX1, viewer.touchEndY1, viewer.touchEndX2, viewer.touchEndY2, true)
}

const isPinching = (viewer: SvgHelper): boolean =>
  viewer.touchMode === touchModes.PINCH || viewer.touchMode === touchModes.PINCH_SIMULATION

/** Turns one finger into clicks and scrolling, two fingers into a pinch. */
export const touching: Subject<Touching> = {
  onTouchStart(event) {
    stop(event)
    this.removeSpotlight()
    this.endHover()
    const [first, second] = touchesOn(this, event)
    if (!first) return
    if (second) {
      this.touchMode = touchModes.PINCH
      rememberStart(this, first.clientX, first.clientY)
      rememberSecondFinger(this, second)
      this.startPinch(first.clientX, first.clientY)
    } else if (this.touchMode === touchModes.PINCH_SIMULATION) {
      // The only finger plays the second one, while the first stays where the earlier press began.
      rememberSecondFinger(this, first)
      this.startPinch(this.touchStartX1, this.touchStartY1)
    } else {
      this.touchMode = touchModes.PRESS
      rememberStart(this, first.clientX, first.clientY)
      this.clearTouchTimer()
      this.touchTimer = setTimeout(() => this.onTouchLongPress(), longPress)
    }
  },

  onTouchMove(event) {
    stop(event)
    const [first, second] = touchesOn(this, event)
    if (!first) return
    if (this.touchMode === touchModes.PINCH_SIMULATION) {
      followSecondFinger(this, first)
      return
    }
    // Updated before the second finger is followed, as the pinch is measured between both end
    // positions.
    this.touchEndX1 = first.clientX
    this.touchEndY1 = first.clientY
    // Small trembling leaves the press intact, so it can still become a click. Real movement also
    // stops the long press, and the same event already scrolls.
    if (this.touchMode === touchModes.PRESS && isFarFromStart(this, first.clientX, first.clientY)) {
      this.touchMode = touchModes.SCROLL
      this.clearTouchTimer()
    }
    if (this.touchMode === touchModes.SCROLL) dragTo(this, first.clientX, first.clientY)
    if (this.touchMode === touchModes.PINCH && second) followSecondFinger(this, second)
  },

  onTouchEnd(event) {
    stop(event)
    const [first, second] = touchesOn(this, event)
    if (isPinching(this) && !second) {
      this.endPinch()
      // The remaining finger goes on scrolling from where it is now, not from where the pinch
      // began.
      if (this.touchMode === touchModes.PINCH && first) {
        this.touchMode = touchModes.SCROLL
        rememberStart(this, first.clientX, first.clientY)
      }
    }
    // The gesture ends with the last finger; until then the mode is kept.
    if (first) return
    this.clearTouchTimer()
    // No click follows here. The mode outlasts the lifted finger, so that the next touch can start
    // the simulated pinch.
    if (this.touchMode === touchModes.PRESS && event.ctrlKey && event.shiftKey) {
      this.touchMode = touchModes.PINCH_SIMULATION
      return
    }
    // Clicks where the finger went down. After a long press the mode is RIGHT_PRESS, so lifting
    // the finger does not click again.
    if (this.touchMode === touchModes.PRESS) this.click(this.touchStartX1, this.touchStartY1)
    this.touchMode = touchModes.NONE
  },

  /** The system took the touch away, for a gesture of its own or a call. */
  onTouchCancel() {
    // A cancelled press makes no click; only a running pinch is finished.
    if (isPinching(this)) this.endPinch()
    this.clearTouchTimer()
    this.touchMode = touchModes.NONE
  },

  onTouchLongPress() {
    this.touchTimer = null
    this.touchMode = touchModes.RIGHT_PRESS
    this.click(this.touchStartX1, this.touchStartY1)
  },

  clearTouchTimer() {
    if (this.touchTimer) clearTimeout(this.touchTimer)
    this.touchTimer = null
  },
}
