/*
 * Drives a real viewer in a browser page with mouse, wheel and touch events and checks what
 * reaches its callbacks, its scroll position and its overlays. Each test starts with a fresh
 * viewer on the same drawing, whose places are given in drawing units and converted to window
 * coordinates by at. Most tests run on a fake clock, so waiting times can be stepped through
 * exactly. The few that need real input or image loading switch to real timers themselves.
 */
import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import { userEvent } from 'vitest/browser'
import { markup } from '../../../global/markup.ts'
import { at, createPanel, drawing, group, prepareGroup } from '../../../testing/vehicleDrawing.ts'
import '../../css/graphics.css'
import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { svgHelper, type SvgHelper } from '../svgHelper.ts'

let viewer: SvgHelper
let coordinator: Record<string, Mock>
const click = vi.fn()
const rightClick = vi.fn()

beforeEach(() => {
  // Set before the viewer exists, so that its timers are made on the fake clock.
  vi.useFakeTimers()
  // The two click mocks live as long as the module and would otherwise carry their calls into the
  // next test.
  vi.clearAllMocks()
  coordinator = prepareGroup()
  // The last callback supplies the tooltip text, here the description of the topmost entry.
  viewer = svgHelper.getInstance(createPanel(), click, rightClick, (_, entries) => markup`${entries[0]!.desc}`)
  viewer.initialize(group, drawing)
})
afterEach(() => {
  browserData.mobileMode = false
  // Comes before the return to real timers, so that the viewer can still clear those it made on
  // the fake clock.
  viewer.cleanup()
  vi.useRealTimers()
})

type Place = { clientX: number; clientY: number }
const beside = ({ clientX, clientY }: Place, x: number, y = 0): Place => ({
  clientX: clientX + x,
  clientY: clientY + y,
})

/**
 * Sends the event to the topmost element at the place and lets it bubble, as the browser would.
 * The place must lie inside the window, or there is no target.
 */
function mouse(type: string, place: Place, options: MouseEventInit = {}): void {
  const target = document.elementFromPoint(place.clientX, place.clientY)!
  target.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, ...place, ...options }))
}
/**
 * No click event is sent, so the viewer has to recognise a click from the press and the release
 * alone.
 */
function press(place: Place, options?: MouseEventInit): void {
  mouse('mousedown', place, options)
  mouse('mouseup', place, options)
}
/** Fingers that are down after the event, in the order in which they came. */
function touch(type: string, fingers: Place[], options: TouchEventInit = {}): void {
  const target = viewer.$svgElement!
  const touches = fingers.map((place, identifier) => new Touch({ identifier, target, ...place }))
  target.dispatchEvent(new TouchEvent(type, { bubbles: true, cancelable: true, touches, ...options }))
}
const dvns = (entries: { dvn?: number }[]) => entries.map(({ dvn }) => dvn)

test('a click hands on the parts under it, from the top down', () => {
  press(at(560, 160), { shiftKey: true })
  const { clientX, clientY } = at(560, 160)
  expect(click).toHaveBeenCalledTimes(1)
  const [x, y, parts, entries, shift] = click.mock.calls[0]!
  expect([x, y, shift]).toEqual([clientX, clientY, true])
  // Two parts overlap here, and 41 lies above 51.
  expect(dvns(entries)).toEqual([41, 51])
  expect(parts).toHaveLength(2)

  press(at(150, 350))
  expect(dvns(click.mock.calls[1]![3])).toEqual([82, 81])
  press(at(50, 50))
  // Nothing selectable lies at this place, so the count stays at two.
  expect(click).toHaveBeenCalledTimes(2)

  press(at(350, 150), { button: 2 })
  expect(dvns(rightClick.mock.calls[0]![3])).toEqual([21])
})

test('between the pieces of a part a click reaches what lies there', () => {
  // Two squares, 20 units wide, joined by a line along y = 140 that is drawn there and back. The
  // place 60,150 is inside the first square and gives 21, while 150,140 is on the joining line and
  // has to give 11, the part beneath.
  const pieces = '50,140 70,140 70,160 50,160 50,140 250,140 270,140 270,160 250,160 250,140 50,140'
  viewer.initialize(group, drawing.replace('300,100 400,100 400,200 300,200', pieces))
  press(at(60, 150))
  press(at(150, 140))
  expect(click.mock.calls.map(([, , , entries]) => dvns(entries))).toEqual([[21], [11]])
})

test('a real mouse clicks once, and a drag that ends outside the panel is over', async () => {
  // The browser's own mouse works in real time.
  vi.useRealTimers()
  const { clientX, clientY } = at(350, 150)
  // The position counts from the corner of the panel, so window coordinates fit only while the
  // panel begins at the corner of the window.
  await userEvent.click(viewer.element, { position: { x: clientX, y: clientY } })
  expect(click).toHaveBeenCalledTimes(1)
  const outside = document.createElement('button')
  outside.style.cssText = 'position: absolute; left: 900px; top: 300px'
  document.body.append(outside)
  await userEvent.dragAndDrop(viewer.element, outside, { sourcePosition: { x: clientX, y: clientY } })
  // The release happens outside the panel, yet the press must not stay active, or later movements
  // would go on scrolling.
  expect(viewer.touchMode).toBe(0)
  expect(click).toHaveBeenCalledTimes(1)
})

test('a movement of more than 10 pixels scrolls instead, up to the edges', () => {
  const start = at(150, 150)
  mouse('mousedown', start)
  // Exactly 10 pixels still count as a click.
  mouse('mousemove', beside(start, 10))
  mouse('mouseup', beside(start, 10))
  expect(click).toHaveBeenCalledTimes(1)

  // Enlarged first, because there has to be something to scroll in both directions.
  for (let step = 0; step < 5; step += 1) viewer.zoomIn()
  const { scrollLeft } = viewer.element
  const middle = { clientX: 400, clientY: 400 }
  mouse('mousedown', middle)
  mouse('mousemove', beside(middle, -50))
  expect(viewer.element.scrollLeft).toBe(scrollLeft + 50)
  mouse('mousemove', beside(middle, 380))
  // From -50 to 380 the pointer moves 430 pixels to the right, so the offset goes from 50 above
  // its start to 380 below it.
  expect(viewer.element.scrollLeft).toBe(scrollLeft - 380)
  for (let pull = 0; pull < 5; pull += 1) mouse('mousemove', beside(middle, 380))
  mouse('mouseup', beside(middle, 380))
  // The release after scrolling adds no click to the one from before.
  expect(click).toHaveBeenCalledTimes(1)
})

test('the wheel zooms at the pointer and never scrolls the page', () => {
  viewer.initialize(group, drawing)
  const wheel = (deltaY: number, deltaX = 0) => {
    const event = new WheelEvent('wheel', { bubbles: true, cancelable: true, deltaY, deltaX, ...at(100, 100) })
    viewer.$svgElement!.dispatchEvent(event)
    // A prevented default is what keeps the page from scrolling.
    return event.defaultPrevented
  }
  expect(wheel(-1)).toBe(true)
  // One step changes the width by a factor of 1.25: 800 becomes 1000, then 800 again, then 640.
  expect(viewer.imgWidth).toBe(1000)
  wheel(1)
  expect(viewer.imgWidth).toBe(800)
  // A purely sideways turn zooms too, and a positive one makes the drawing smaller.
  wheel(0, 1)
  expect(viewer.imgWidth).toBe(640)
})

test.each([
  ['the wheel rests', () => expect.poll(() => viewer.wheelScroll).toBeNull()],
  ['a press follows at once', () => mouse('mousedown', at(500, 350))],
])('the point under the pointer stays there, and the drawing can be scrolled when %s', async (_when, end) => {
  viewer.initialize(group, drawing)
  for (let step = 0; step < 3; step++) viewer.zoomIn()
  const pointer = at(500, 350)
  const underPointer = () => {
    const { left, top, width, height } = viewer.$svgElement!.getBoundingClientRect()
    // The place is measured as a share of the drawing's size, so it can be compared across zoom
    // levels.
    return [(pointer.clientX - left) / width, (pointer.clientY - top) / height]
  }
  // Two digits allow a deviation below 0.005 of the width or height.
  const same = underPointer().map((share) => expect.closeTo(share, 2))
  for (const deltaY of [-1, 1, -1])
    viewer.element.dispatchEvent(new WheelEvent('wheel', { cancelable: true, deltaY, ...pointer }))
  // A running animation would falsify the measured rectangle, so it is brought to its end.
  for (const glide of viewer.$svgElement!.getAnimations()) glide.finish()
  // Three steps and one more remain after in, out, in: 800 times 1.25 to the fourth power is about
  // 1953.
  expect(viewer.$svgElement!.getBoundingClientRect().width).toBeCloseTo(1953, 0)
  expect(underPointer()).toEqual(same)
  await end()
  // Measured again, as the place must also hold once the wheel zoom has ended.
  expect(underPointer()).toEqual(same)
  expect(viewer.element.scrollLeft).toBeGreaterThan(200)
})

test('a finger leaves no tint and no tooltip behind', () => {
  // Tells the page which kind of pointer was used last, which decides whether hovering is heeded.
  const use = (pointerType: string) =>
    document.body.dispatchEvent(new PointerEvent('pointermove', { bubbles: true, pointerType }))
  const tinted = () => document.querySelectorAll(`#mouseOverMask${group} [id]`).length
  mouse('mouseover', at(150, 150))
  expect(tinted()).toBe(1)
  use('touch')
  touch('touchstart', [at(350, 150)])
  touch('touchend', [])
  // The browser reports a mouse where the finger was.
  mouse('mouseover', at(150, 150))
  // As long as the tooltip delay, so a tooltip started by mistake would have appeared by now.
  vi.advanceTimersByTime(500)
  expect([tinted(), coordinator.showTooltip!.mock.calls]).toEqual([0, []])
  use('mouse')
  mouse('mouseover', at(150, 150))
  expect(tinted()).toBe(1)
})

test('a part is tinted and named while the mouse rests on it', () => {
  const tint = () => document.querySelector(`#mouseOverMask${group}`)!
  const place = at(150, 150)
  mouse('mouseover', beside(place, -20))
  mouse('mousemove', place)
  expect(tint().querySelector('[id="ZAVID_001101_mouseOver"]')).not.toBeNull()
  // Both ids begin with ZAVID_001, so the neighbour is not tinted a second time.
  expect(document.querySelector(`#includedMask${group} [id="ZAVID_001102_included"]`)).toBeNull()
  // The wait is 500 milliseconds: nothing shows after 499, and the tooltip comes with the next
  // one.
  vi.advanceTimersByTime(499)
  expect(coordinator.showTooltip).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  // Compared as strings, since the tooltip text is a markup object. The place is that of the last
  // movement plus 5 pixels each way, not the one where the mouse entered.
  expect(coordinator.showTooltip!.mock.calls[0]!.map(String)).toEqual([
    String(place.clientX + 5),
    String(place.clientY + 5),
    'Wing left@Wing right',
    'graphics',
  ])
  // It goes along inside the part, also onto its next shape.
  mouse('mousemove', beside(place, 9, 4))
  // 9 and 4 pixels of movement plus the offset of 5 give 14 and 9, without another wait.
  expect(coordinator.showTooltip!.mock.lastCall!.slice(0, 2)).toEqual([place.clientX + 14, place.clientY + 9])
  // Entering the same area again restarts the wait, after which the tooltip stands at 3 + 5 = 8
  // pixels.
  mouse('mouseover', beside(place, 3))
  vi.advanceTimersByTime(500)
  expect(coordinator.showTooltip!.mock.lastCall![0]).toBe(place.clientX + 8)

  // Forgets earlier calls, so that the press itself has to hide the tooltip.
  coordinator.hideTooltip!.mockClear()
  mouse('mousedown', place)
  expect(coordinator.hideTooltip).toHaveBeenCalled()
  mouse('mouseup', place)
  const shape = document.elementFromPoint(place.clientX, place.clientY)!
  // The event goes to the shape but names an empty place, because leaving is judged by the
  // coordinates.
  shape.dispatchEvent(new MouseEvent('mouseout', { bubbles: true, ...at(50, 50) }))
  expect(tint().querySelector('[id]')).toBeNull()

  layoutData.dragging = true
  mouse('mouseover', place)
  expect(tint().querySelector('[id]')).toBeNull()
})

test('a right press with Ctrl and Shift belongs to the web view until the next press', () => {
  const keys = { button: 2, ctrlKey: true, shiftKey: true }
  // Returns whether the viewer suppressed the context menu; false leaves it to the web view.
  const menu = () => {
    const event = new MouseEvent('contextmenu', { bubbles: true, cancelable: true, ...at(150, 150) })
    viewer.$svgElement!.dispatchEvent(event)
    return event.defaultPrevented
  }
  press(at(150, 150), keys)
  expect(rightClick).not.toHaveBeenCalled()
  expect(menu()).toBe(false)
  // Hovering stays off as well until the next press.
  mouse('mouseover', at(150, 150))
  expect(document.querySelector(`#mouseOverMask${group} [id]`)).toBeNull()
  // An ordinary right press ends that state, so the menu is suppressed again.
  press(at(150, 150), { button: 2 })
  expect(rightClick).toHaveBeenCalledTimes(1)
  expect(menu()).toBe(true)
})

test('a click on an image flag opens the images of its part, a fast-track mark counts as its part', () => {
  // Parts 12 and 21 have images. The value 1 gives 61 a fast-track mark, while 0 gives 71 none.
  zodImageData.idsByDvn = { 12: [7, 8], 21: [9] }
  zodImageData.dvnByFT = { 61: 1, 71: 0 }
  viewer.updateImageFlags()
  viewer.addFTImage()
  const marks = () => [...document.querySelectorAll('.zidAdImgFlag')].map(({ id }) => id)
  expect(marks()).toEqual(['ZAVID_001101_selection_flag', 'ZAVID_001102_selection_flag', 'ZAVID_001106_selection_ft'])
  // However small the drawing is shown, a finger hits the flag.
  press(at(150, 128))
  // The clicked part is opened with 12, the number that has images.
  expect(coordinator.openImageManagement).toHaveBeenCalledWith(12)
  press(at(760, 160))
  expect(dvns(click.mock.calls[0]![3])).toEqual([61])

  // An empty list counts as no images, so one of the three marks disappears.
  zodImageData.idsByDvn = { 12: [], 21: [9] }
  viewer.updateImageFlags()
  expect(marks()).toHaveLength(2)
})

test('a tap is a click, a resting finger a right click, a moving one scrolls', () => {
  const place = at(350, 150)
  touch('touchstart', [place])
  // 9 pixels are within the tolerance of a tap.
  touch('touchmove', [beside(place, 9)])
  touch('touchend', [])
  expect(click.mock.calls[0]!.slice(0, 2)).toEqual([place.clientX, place.clientY])
  // Lifting the finger has to stop the timer of the long press, or a right click would follow.
  vi.advanceTimersByTime(2000)
  expect(rightClick).not.toHaveBeenCalled()

  touch('touchstart', [place])
  // Resting for 800 milliseconds is enough, and the right click comes while the finger is still
  // down.
  vi.advanceTimersByTime(800)
  expect(rightClick).toHaveBeenCalledTimes(1)
  touch('touchend', [])

  for (let step = 0; step < 5; step += 1) viewer.zoomIn()
  const { scrollLeft, scrollTop } = viewer.element
  touch('touchstart', [place])
  touch('touchmove', [beside(place, -40, -30)])
  // The movement has ended the wait for a long press, so even a long rest afterwards gives no
  // right click.
  vi.advanceTimersByTime(2000)
  touch('touchend', [])
  expect([viewer.element.scrollLeft, viewer.element.scrollTop]).toEqual([scrollLeft + 40, scrollTop + 30])
  expect([click.mock.calls.length, rightClick.mock.calls.length]).toEqual([1, 1])
})

test('two fingers zoom around the first one; the one that stays scrolls on', () => {
  browserData.mobileMode = true
  const [first, second] = [at(500, 250), at(625, 250)]
  // The point of the drawing under the first finger, which must still be there after zooming.
  const point = viewer.createSvgPoint(first.clientX, first.clientY, true)
  touch('touchstart', [first])
  touch('touchstart', [first, second])
  touch('touchmove', [first, beside(second, 100)])
  touch('touchend', [first])
  // The fingers are 100 pixels apart and end at 200, so the width doubles from 800 to 1600.
  expect(viewer.imgWidth).toBe(1600)
  const after = viewer.createSvgPoint(first.clientX, first.clientY, true)
  expect([after.x, after.y].map(Math.round)).toEqual([point.x, point.y].map(Math.round))
  const { scrollLeft } = viewer.element
  // The remaining finger continues from its own place, so lifting the other causes no jump.
  touch('touchmove', [beside(first, -20)])
  expect(viewer.element.scrollLeft).toBe(scrollLeft + 20)
  touch('touchend', [])

  touch('touchstart', [first, second])
  touch('touchmove', [first, beside(first, 1)])
  touch('touchcancel', [])
  // One hundredth of 1600 would be 16, but the width stops at its lower limit of 200.
  expect(viewer.imgWidth).toBe(200)
  // Both fingers on one spot have no distance to compare with.
  touch('touchstart', [first, first])
  touch('touchmove', [first, second])
  touch('touchend', [])
  expect(viewer.imgWidth).toBe(200)
  // Neither pinching nor scrolling with the remaining finger may end as a tap.
  expect(click).not.toHaveBeenCalled()
})

test('while two fingers move, only a small picture of the drawing does', async () => {
  // Lets delayed work run on the fake clock before real time is needed for loading the picture.
  vi.advanceTimersByTime(1000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(viewer.$snapshot?.complete).toBe(true))
  expect([viewer.$snapshot!.naturalWidth, viewer.$snapshot!.naturalHeight]).toEqual([300, 150])
  const [first, second] = [at(500, 250), at(625, 250)]
  touch('touchstart', [first, second])
  touch('touchmove', [first, beside(second, 50)])
  // The drawing takes no room during the gesture and the picture stands in at the new size: 100
  // pixels grow to 150, so 800 becomes 1200.
  expect(viewer.$svgElement!.getBoundingClientRect().width).toBe(0)
  expect(viewer.$snapshot!.getBoundingClientRect().width).toBe(1200)
  touch('touchend', [])
  // Once the fingers are lifted they change places again, and the drawing itself has the new
  // width.
  expect(viewer.$snapshot!.getBoundingClientRect().width).toBe(0)
  expect(viewer.$svgElement!.getBoundingClientRect().width).toBe(1200)
})
