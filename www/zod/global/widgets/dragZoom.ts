/** Scrolls a picture by dragging, with the mouse or a finger, and tells its owner of clicks, the wheel and two fingers. */

/** Window pixels. */
export interface Point {
  clientX: number
  clientY: number
}

interface Gestures {
  /** While this holds, the pointer is left to others. */
  isIgnored?(): boolean
  /** False while a drag does something else, such as drawing with a pen. */
  mayScroll?(): boolean
  press?(event: PointerEvent): void
  /** The pointer has moved without scrolling, pressed or not. */
  move?(event: PointerEvent, isPressed: boolean): void
  /** The end of a press that was neither a scroll nor a pinch. */
  release?(event: PointerEvent): void
  /** The press has become a scroll or a pinch, or the browser has taken it away. */
  cancel?(): void
  /** One notch of the wheel. Without this the wheel scrolls. */
  zoom?(isIn: boolean, at: Point): void
  /** Two fingers have come down. Gives what follows them: `factor` is their distance by that at the start. */
  pinch?(first: Point): (factor: number, first: Point) => void
}

/** A press that moves further than this in either direction is a drag. */
const threshold = 10
const rightButton = 2

const distance = (a: Point, b: Point): number => Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY)

/** `viewport` scrolls its content; the listeners end with the signal, or with the element. */
export function watchDragAndZoom(viewport: HTMLElement, gestures: Gestures, signal?: AbortSignal): void {
  const pointers = new Map<number, Point>()
  let mode: 'idle' | 'pressed' | 'scrolling' | 'pinching' = 'idle'
  let start = { clientX: 0, clientY: 0, left: 0, top: 0, canScroll: true }
  let followPinch: ((first: Point, second: Point) => void) | undefined
  /** A tap with Ctrl and Shift stands in for the first finger of the next pinch. */
  let fixedFinger: Point | undefined
  let following = new AbortController()

  const fingers = (): Point[] => [...(fixedFinger ? [fixedFinger] : []), ...pointers.values()]

  function begin(next: typeof mode, { clientX, clientY }: Point, canScroll = true): void {
    mode = next
    start = { clientX, clientY, left: viewport.scrollLeft, top: viewport.scrollTop, canScroll }
  }

  function beginPinch(first: Point, second: Point): void {
    if (mode === 'pressed') gestures.cancel?.()
    mode = 'pinching'
    const follow = gestures.pinch?.(first)
    const apart = Math.max(1, distance(first, second))
    followPinch = (one, other) => follow?.(distance(one, other) / apart, one)
  }

  function press(event: PointerEvent): void {
    if (gestures.isIgnored?.() || (event.button === rightButton && event.ctrlKey && event.shiftKey)) return
    const isOnScrollBar =
      event.target === viewport && (event.offsetX >= viewport.clientWidth || event.offsetY >= viewport.clientHeight)
    if (isOnScrollBar && event.pointerType === 'mouse') return
    event.preventDefault()
    if (event.pointerType !== 'touch') fixedFinger = undefined
    if (pointers.size === 0) followOnWindow()
    pointers.set(event.pointerId, event)
    const [first, second] = fingers()
    if (second) return beginPinch(first!, second)
    begin('pressed', event, event.button !== rightButton)
    gestures.press?.(event)
  }

  function drag(event: PointerEvent): void {
    if (!pointers.has(event.pointerId) || gestures.isIgnored?.()) return
    pointers.set(event.pointerId, event)
    const [first, second] = fingers()
    if (second) return followPinch?.(first!, second)
    const [x, y] = [event.clientX - start.clientX, event.clientY - start.clientY]
    if (mode === 'pressed') {
      const isFar = Math.max(Math.abs(x), Math.abs(y)) > threshold
      if (!isFar || !start.canScroll || gestures.mayScroll?.() === false) return gestures.move?.(event, true)
      mode = 'scrolling'
      viewport.style.cursor = 'grabbing'
      gestures.cancel?.()
    }
    viewport.scrollTo(start.left - x, start.top - y)
  }

  function release(event: PointerEvent): void {
    if (!pointers.delete(event.pointerId)) return
    fixedFinger = undefined
    const [first, second] = fingers()
    if (first) return second ? beginPinch(first, second) : begin('scrolling', first)
    const wasPressed = mode === 'pressed'
    mode = 'idle'
    following.abort()
    viewport.style.cursor = ''
    if (!wasPressed) return
    if (event.type === 'pointercancel') gestures.cancel?.()
    else if (gestures.pinch && event.pointerType === 'touch' && event.ctrlKey && event.shiftKey) fixedFinger = event
    else gestures.release?.(event)
  }

  /** A release outside the picture must end the drag too. */
  function followOnWindow(): void {
    following = new AbortController()
    const options = { capture: true, signal: signal ? AbortSignal.any([signal, following.signal]) : following.signal }
    addEventListener('pointermove', drag, options)
    addEventListener('pointerup', release, options)
    addEventListener('pointercancel', release, options)
  }

  function turnWheel(event: WheelEvent): void {
    if (!gestures.zoom || event.deltaY === 0) return
    event.preventDefault()
    event.stopPropagation()
    gestures.zoom(event.deltaY < 0, event)
  }

  Object.assign(viewport.style, { touchAction: 'none', userSelect: 'none' })
  viewport.addEventListener('pointerdown', press, { signal })
  viewport.addEventListener('pointermove', (event) => mode === 'idle' && gestures.move?.(event, false), { signal })
  viewport.addEventListener('wheel', turnWheel, { passive: false, signal })
  for (const type of ['contextmenu', 'dragstart'])
    viewport.addEventListener(type, (event) => event.preventDefault(), { signal })
}
