/*
 * Drives pan, pinch, double tap and double click with made-up events and measures where the
 * drawing's square ends up. Every test starts from a fresh panel to which touchHandling is
 * attached, and detaches it afterwards. Results are read from the screen position, so gesture
 * recognition, the library's limits and its drawing are tested together.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { touchHandling } from './touchHandling.ts'

const drawing = () => document.querySelector('svg')!

beforeEach(() => {
  // The fixed panel gives known numbers: the square of 100 is centred in a width of 400, so its
  // middle begins at 200.
  document.body.innerHTML = `<div id="zidAdMainSvg" style="position: fixed; inset: 0 auto auto 0; width: 400px; height: 300px">
    <svg width="400" height="300"><rect width="100" height="100"/></svg></div>`
  touchHandling.init()
})
afterEach(() => touchHandling.destroy())

/** The component draws with the next frame. */
async function shown(): Promise<{ middle: number; width: number }> {
  await new Promise(requestAnimationFrame)
  const { left, width } = drawing().querySelector('rect')!.getBoundingClientRect()
  return { middle: Math.round(left + width / 2), width: Math.round(width) }
}

const finger = (type: string, clientX: number, pointerId = 1): PointerEvent =>
  new PointerEvent(`pointer${type}`, { bubbles: true, pointerType: 'touch', pointerId, clientX })
const send = (...events: Event[]): void => events.forEach((event) => drawing().dispatchEvent(event))

/**
 * The first step of 10 pixels exceeds the 9 that a tap may slip, so the whole 30 count as a pan,
 * from 200 to 230.
 */
const pan = (): void => send(finger('down', 100), ...[110, 120, 130].map((x) => finger('move', x)), finger('up', 130))
/**
 * The fingers begin 50 apart, and the second moves to scale times that distance. Scales of 20 and
 * 0.1 stop at the zoom limits 8 and 0.5, which gives widths of 800 and 50.
 */
const pinch = (scale: number): void =>
  send(finger('down', 0), finger('down', 50, 2), finger('move', 50 * scale, 2), finger('up', 0), finger('up', 0, 2))
function doubleTap(): void {
  const taps = ['down', 'up', 'down', 'up'].map((type) => finger(type, 10))
  // Equal time stamps keep the taps within the allowed interval, however slowly the test runs.
  send(...taps.map((event) => Object.defineProperty(event, 'timeStamp', { value: 0 })))
}

test.each([
  [2, 200],
  [20, 800],
  [0.1, 50],
])('a pinch by %d makes it %d wide', async (scale, width) => {
  pinch(scale)
  expect(await shown()).toEqual({ middle: 200, width })
})

test('a pan moves it by the whole way once and is no click; a double tap zooms in and centres', async () => {
  const click = vi.fn()
  const shape = drawing().querySelector('rect')!
  shape.addEventListener('click', click)
  pan()
  shape.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect(await shown()).toEqual({ middle: 230, width: 100 })
  expect(click).not.toHaveBeenCalled()
  doubleTap()
  expect(await shown()).toEqual({ middle: 200, width: 105 })
})

test('no gesture counts while it is disabled; a double click only once it is enabled again', async () => {
  const doubleClick = () =>
    send(...['mousedown', 'mouseup'].map((type) => new MouseEvent(type, { detail: 2, clientX: 200, clientY: 150 })))
  doubleClick()
  touchHandling.disable()
  pinch(2)
  doubleTap()
  pan()
  expect(await shown()).toEqual({ middle: 200, width: 100 })
  touchHandling.enable()
  // init() leaves the library's double-click zoom off and enable() turns it on, so only now do the
  // same events have an effect.
  doubleClick()
  expect((await shown()).width).toBeGreaterThan(100)
})

test('it follows the size of its panel until it is destroyed', () => {
  function widthAfterResize(width: number): string | null {
    drawing().parentElement!.style.width = `${width}px`
    dispatchEvent(new Event('resize'))
    return drawing().getAttribute('width')
  }
  expect(widthAfterResize(500)).toBe('500')
  touchHandling.destroy()
  expect(widthAfterResize(600)).toBe('500')
})
