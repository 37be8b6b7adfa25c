/** Makes pans, pinches and double taps of what the pointers do. */
interface GestureHandlers {
  panStart(): void
  /** How far the pointer is from where the pan began. */
  pan(x: number, y: number): void
  pinchStart(): void
  /** The distance of the fingers, as a multiple of that at the start. */
  pinch(scale: number): void
  doubleTap(): void
}

interface Point {
  x: number
  y: number
}

/** Pixels that a finger may slip in a tap, and that may lie between the two of a double tap. */
const slip = 9
const tapDistance = 30
/** Milliseconds from tap to tap. */
const tapInterval = 300

const placeOf = ({ clientX, clientY }: PointerEvent): Point => ({ x: clientX, y: clientY })
const distance = (a: Point, b: Point): number => Math.hypot(a.x - b.x, a.y - b.y)

export function recogniseGestures(element: SVGElement, handlers: GestureHandlers, signal: AbortSignal): void {
  const pointers = new Map<number, Point>()
  let origin: Point = { x: 0, y: 0 }
  let spread = 0
  let isPanning = false
  let hasMoved = false
  let lastTap: (Point & { time: number }) | null = null

  /** Whenever a finger comes or goes, those that are down begin a new gesture. */
  function begin(): void {
    const [first, second] = pointers.values()
    isPanning = false
    if (first) origin = first
    if (!first || !second) return
    spread = distance(first, second)
    hasMoved = true
    handlers.pinchStart()
  }

  function press(event: PointerEvent): void {
    if (event.button !== 0) return
    if (pointers.size === 0) hasMoved = false
    pointers.set(event.pointerId, placeOf(event))
    begin()
  }

  function move(event: PointerEvent): void {
    if (!pointers.has(event.pointerId)) return
    const place = placeOf(event)
    const [first, second] = pointers.set(event.pointerId, place).values()
    if (second) {
      if (spread > 0) handlers.pinch(distance(first!, second) / spread)
      return
    }
    if (!isPanning) {
      if (distance(place, origin) <= slip) return
      isPanning = hasMoved = true
      handlers.panStart()
    }
    handlers.pan(place.x - origin.x, place.y - origin.y)
  }

  function release(event: PointerEvent): void {
    if (!pointers.delete(event.pointerId)) return
    begin()
    const isTap = event.type === 'pointerup' && event.pointerType !== 'mouse' && !hasMoved
    const tap = isTap ? { ...placeOf(event), time: event.timeStamp } : null
    const isSecond = tap && lastTap && tap.time - lastTap.time <= tapInterval && distance(tap, lastTap) <= tapDistance
    lastTap = isSecond ? null : tap
    if (isSecond) handlers.doubleTap()
  }

  element.addEventListener('pointerdown', press, { signal })
  // A mouse may be released outside the element.
  addEventListener('pointermove', move, { signal })
  addEventListener('pointerup', release, { signal })
  addEventListener('pointercancel', release, { signal })
  // The end of a drag is no click on what it has dragged along.
  element.addEventListener('click', (event) => hasMoved && event.stopPropagation(), { signal, capture: true })
}
