/**
 * Who taps twice means one tap. When the first one opens or closes a dialog or a panel, the second would press whatever lies there
 * now: a kind of repair in the dialog of the part, another part behind the dialog that was just confirmed, or any part in the drawing
 * of the zone that was just chosen.
 */
export const SECOND_TAP = { milliseconds: 400, pixels: 40 }

interface Tap {
  time: number
  x: number
  y: number
  /** The dialog, else the panel; null for what lies above the panels, such as a menu. */
  place: Element | null
}

const isSecond = (tap: Tap, first: Tap): boolean =>
  tap.place !== first.place &&
  tap.time - first.time < SECOND_TAP.milliseconds &&
  Math.hypot(tap.x - first.x, tap.y - first.y) < SECOND_TAP.pixels

/** For the bins of a list, by finger or mouse: the next row moves up, and the second tap would remove that one too. */
export function firstTapsOnly(): (tap: Event) => boolean {
  let last = -Infinity
  return ({ timeStamp }) => {
    if (timeStamp - last < SECOND_TAP.milliseconds) return false
    last = timeStamp
    return true
  }
}

const listening = new WeakSet<Window>()

/** Drops second taps on the page; a second call for the same page does nothing. */
export function ignoreSecondTaps(page: Window = window): void {
  if (listening.has(page)) return
  listening.add(page)
  let last: Tap | null = null
  let isIgnored = false

  const notice = (event: PointerEvent): void => {
    if (!event.isPrimary) return
    const target = event.target as Element
    const place = target.closest('dialog') ?? target.closest('[data-presenter]')
    const tap = { time: event.timeStamp, x: event.clientX, y: event.clientY, place }
    isIgnored = event.pointerType !== 'mouse' && last !== null && isSecond(tap, last)
    // A third tap belongs to the first one, too.
    last = isIgnored ? { ...tap, place: last!.place } : tap
  }
  const drop = (event: UIEvent): void => {
    // Two fingers begin to zoom.
    if ('touches' in event && (event as TouchEvent).touches.length > 1) isIgnored = false
    // A click without a count comes from a key or the program.
    if (!isIgnored || (event.type === 'click' && event.detail === 0)) return
    event.stopImmediatePropagation()
    // The touch may still become the beginning of a scroll.
    if (event.type !== 'touchstart' && event.cancelable) event.preventDefault()
  }
  page.addEventListener('pointerdown', notice, { capture: true })
  for (const type of ['touchstart', 'touchend', 'click'] as const) {
    page.addEventListener(type, drop, { capture: true, passive: type === 'touchstart' })
  }
}
