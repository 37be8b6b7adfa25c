import { fitted, panned, viewBoxOf, zoomed, type Box, type Point, type Stage, type Viewport } from './viewport.ts'

export interface PanZoom {
  zoomIn(): void
  zoomOut(): void
  fit(): void
  destroy(): void
}

const zoomStep = 1.4
/** Pixels that a finger may slip in a tap. */
const slip = 10
const doubleTap = { milliseconds: 300, pixels: 40 }

const distance = (a: Point, b: Point): number => Math.hypot(a[0] - b[0], a[1] - b[1])
/** The middle between the first two fingers, and how far they are apart. A single one counts as both. */
const gripOf = ([a = [0, 0], b = a]: Iterable<Point>): { middle: Point; width: number } => ({
  middle: [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2],
  width: distance(a, b),
})

/** Lets fingers and mouse move a drawing that fills its area. A gesture that has moved it is no click on a part. */
export function attachPanZoom(svg: SVGSVGElement, drawing: Box): PanZoom {
  const ending = new AbortController()
  const { signal } = ending
  const fingers = new Map<number, Point>()
  let viewport = fitted(drawing)
  /** How things stood when the last finger came or went. */
  let start = { viewport, grip: gripOf([]) }
  let hasMoved = false
  let lastTap: { at: number; place: Point } | undefined

  const stage = (): Stage => ({ drawing, area: svg.getBoundingClientRect() })
  function show(next: Viewport): void {
    viewport = next
    svg.setAttribute('viewBox', viewBoxOf(drawing, viewport))
  }
  const zoomBy = (factor: number, around?: Point): void =>
    show(zoomed(stage(), viewport, viewport.zoom * factor, around))

  function placeOf({ clientX, clientY }: PointerEvent): Point {
    const { x, y, width, height } = svg.getBoundingClientRect()
    return [clientX - x - width / 2, clientY - y - height / 2]
  }
  const restart = (): void => void (start = { viewport, grip: gripOf(fingers.values()) })

  function press(event: PointerEvent): void {
    if (event.button !== 0) return
    if (event.isPrimary) fingers.clear()
    fingers.set(event.pointerId, placeOf(event))
    hasMoved = fingers.size > 1
    restart()
  }

  function move(event: PointerEvent): void {
    if (!fingers.has(event.pointerId)) return
    const grip = gripOf(fingers.set(event.pointerId, placeOf(event)).values())
    const [from, to] = [start.grip.middle, grip.middle]
    hasMoved ||= distance(from, to) > slip
    if (!hasMoved) return
    const spread = grip.width / start.grip.width || 1
    const pinched = zoomed(stage(), start.viewport, start.viewport.zoom * spread, from)
    show(panned(stage(), pinched, [to[0] - from[0], to[1] - from[1]]))
  }

  function release(event: PointerEvent): void {
    if (!fingers.delete(event.pointerId)) return
    const tap = hasMoved || event.type === 'pointercancel' ? undefined : { at: event.timeStamp, place: placeOf(event) }
    const isSecond =
      tap &&
      lastTap &&
      tap.at - lastTap.at < doubleTap.milliseconds &&
      distance(tap.place, lastTap.place) < doubleTap.pixels
    lastTap = isSecond ? undefined : tap
    if (isSecond) {
      zoomBy(zoomStep, tap.place)
      hasMoved = true
    }
    restart()
  }

  svg.addEventListener('pointerdown', press, { signal })
  // A mouse may leave the drawing while it drags.
  addEventListener('pointermove', move, { signal })
  addEventListener('pointerup', release, { signal })
  addEventListener('pointercancel', release, { signal })
  // A click that a screen reader makes follows no gesture.
  svg.addEventListener('click', (event) => hasMoved && event.detail > 0 && event.stopPropagation(), { signal })
  show(viewport)

  return {
    zoomIn: () => zoomBy(zoomStep),
    zoomOut: () => zoomBy(1 / zoomStep),
    fit: () => show(fitted(drawing)),
    destroy: () => ending.abort(),
  }
}
