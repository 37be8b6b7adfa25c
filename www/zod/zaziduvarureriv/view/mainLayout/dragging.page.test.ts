/*
 * Drives `handleDragging` with made-up mouse and touch events on a real page. The setup places one
 * bar at a known spot and gives it callbacks that merely record their calls. `mouse` and `touch`
 * take pixels of the main panel, so the numbers in the tests can be compared directly with what
 * the drag data holds. Several tests count calls, since a drag listens in more than one place and
 * must still react once.
 */
import { beforeEach, expect, test, vi, type Mock } from 'vitest'
import { element, openPage, startPage } from '../../../testing/partSelectionPage.ts'
import { layoutData } from '../../model/layoutData.ts'
import { mainLayout, type DragData } from '../mainLayout.ts'

let bar: HTMLElement
let data: DragData
let click: Mock<() => void>

beforeEach(() => {
  const { container } = openPage()
  // Moves the main panel away from the window's corner, so that mixing up the two kinds of
  // coordinates would show.
  container.style.paddingTop = '50px'
  startPage()
  bar = element('zidAdEditorGallery')
  mainLayout.showPanel(bar)
  Object.assign(bar.style, { left: '100px', top: '200px', width: '300px', height: '40px' })
  // The grip covers x from 100 to 150 and y from 200 to 240 in the main panel. The text beside it
  // serves as a press target inside the bar.
  bar.innerHTML = '<b id="grip" style="position:absolute;left:0;width:50px;height:40px"></b><i>text</i>'
  data = { start: vi.fn(), drag: vi.fn(), stop: vi.fn() }
  click = vi.fn()
  bar.addEventListener('click', click)
})

/** Pixels of the main panel, which stands 50 below the top of the window and has a border of 1. */
const at = (x: number, y: number) => ({ clientX: x + 1, clientY: y + 51 })

/**
 * Returns false when a listener called `preventDefault`, which is how the tests see that a press
 * was taken.
 */
function mouse(type: string, x: number, y: number, target: Element = bar, button = 0): boolean {
  return target.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, button, ...at(x, y) }))
}
/**
 * `fingers` are those still on the screen, so a release of the last one passes an empty list.
 */
function touch(type: string, fingers: [number, number][], target: Element = bar): void {
  const touches = fingers.map(([x, y], identifier) => new Touch({ identifier, target, ...at(x, y) }))
  target.dispatchEvent(new TouchEvent(type, { bubbles: true, cancelable: true, touches }))
}

test('a drag tells where the pointer is, from the press to the release anywhere', () => {
  mainLayout.handleDragging(bar, null, { ...data, $containment: element('zidAdSideBySideArea') })
  // The second binding replaces the first; if both stayed, one press would start two drags.
  mainLayout.handleDragging(bar, null, (data = { ...data, $containment: element('zidAdSideBySideArea') }))
  // Button 2 drags as well, for the button is not looked at. The bar stands at 100, 200, so a
  // press at 120, 210 lies 20 and 10 inside it.
  expect(mouse('mousedown', 120, 210, bar.lastElementChild!, 2)).toBe(false)
  expect(data.start).toHaveBeenCalledTimes(1)
  expect(data).toMatchObject({ startX: 120, startY: 210, elemOffsetX: 20, elemOffsetY: 10, posX: null })

  // Outside the bar and above the main panel: positions are passed on without being limited to the
  // containment.
  mouse('mousemove', 900, -30, document.body)
  expect(data.drag).toHaveBeenCalledTimes(1)
  expect(data).toMatchObject({ posX: 900, posY: -30, containmentLeft: 0, containmentTop: 73 })

  const released = vi.fn()
  document.body.addEventListener('mouseup', released, { once: true })
  mouse('mouseup', 900, -30, document.body)
  // Must not reach `drag` any more, since the release removed the listeners.
  mouse('mousemove', 0, 0)
  expect([data.stop, data.drag].map((callback) => vi.mocked(callback!).mock.calls.length)).toEqual([1, 1])
  // The drag catches the release on the document in the capture phase and stops it there, before
  // the body gets it.
  expect(released).not.toHaveBeenCalled()
})

test('the cursor of the drag shows over every panel, and goes with it', () => {
  const cursorOver = (id: string) => getComputedStyle(element(id)).cursor
  element('zidAdSideBySideDivider').hidden = false
  mainLayout.handleDragging(bar, null, { ...data, cursor: 'row-resize' })
  mouse('mousedown', 120, 210)
  // Drawn after the press, so the cursor can't depend on styles set on single elements at the
  // start.
  element('zidAdMainTitle').innerHTML = '<a id="new" href="#">new</a>'
  expect([cursorOver('new'), cursorOver('zidAdSideBySideDivider')]).toEqual(['row-resize', 'row-resize'])
  expect(layoutData.dragCursor).toBe('row-resize')
  mouse('mouseup', 120, 210)
  expect([cursorOver('new'), cursorOver('zidAdSideBySideDivider')]).toEqual(['pointer', 'col-resize'])
})

test('with a handle only a press on it drags; without it in the page any does', () => {
  mainLayout.handleDragging(bar, '#grip', data)
  // 50 pixels to the right of the grip. The press is left alone, so the browser's default for it
  // stays.
  expect(mouse('mousedown', 200, 210)).toBe(true)
  expect(data.start).not.toHaveBeenCalled()
  // The far corner of the grip: its edges belong to it.
  mouse('mousedown', 150, 240)
  mouse('mouseup', 150, 240)
  expect(data.start).toHaveBeenCalledTimes(1)
  element('grip').remove()
  mouse('mousedown', 200, 210)
  mouse('mouseup', 200, 210)
  expect(data.start).toHaveBeenCalledTimes(2)
})

test('a tap of a finger is a click, a pull is none', () => {
  // Also replaces `Date.now`, so advancing the timers makes a press longer.
  vi.useFakeTimers()
  mainLayout.handleDragging(bar, null, data)
  const pull = (x: number, time = 0): number => {
    click.mockClear()
    touch('touchstart', [[120, 210]])
    touch('touchmove', [[120 + x, 210]])
    vi.advanceTimersByTime(time)
    touch('touchend', [])
    return click.mock.calls.length
  }
  // Both limits at their edges: 10 pixels are still a tap and 11 are not; 499 milliseconds are and
  // 500 are not.
  expect([pull(0), pull(10), pull(11), pull(100), pull(0, 499), pull(0, 500)]).toEqual([1, 1, 0, 0, 1, 0])
  // The browser clicks by itself.
  click.mockClear()
  // Made-up mouse events cause no click of the browser, so a click counted here would come from
  // the drag code and be a second one for a real user.
  mouse('mousedown', 120, 210)
  mouse('mouseup', 120, 210)
  expect(click).not.toHaveBeenCalled()
  vi.useRealTimers()
})

test('a second finger neither starts nor moves a drag', () => {
  mainLayout.handleDragging(bar, null, data)
  touch('touchstart', [
    [120, 210],
    [130, 210],
  ])
  expect(data.start).not.toHaveBeenCalled()
  touch('touchstart', [[120, 210]])
  touch('touchmove', [
    [150, 210],
    [130, 210],
  ])
  // With two fingers there is no single point, so the move is dropped and the position stays null.
  expect([vi.mocked(data.drag!).mock.calls.length, data.posX]).toEqual([0, null])
  // One finger is still down, yet the end of any touch ends the drag.
  touch('touchend', [[150, 210]])
  expect(data.stop).toHaveBeenCalledTimes(1)
})

test('when the system takes the touch away, the drag ends and buttons work again', () => {
  // The real callbacks, because the flags they set on `mainLayout` and `layoutData` are what is
  // checked.
  Object.assign(data, { start: mainLayout.startDragging, stop: mainLayout.stopDraggingWithoutRedrawWithSave })
  mainLayout.handleDragging(bar, null, data)
  touch('touchstart', [[120, 210]])
  expect([mainLayout.dragging, layoutData.dragging]).toEqual([true, true])
  touch('touchcancel', [])
  expect([mainLayout.dragging, layoutData.dragging, data.dragging]).toEqual([false, false, false])
  expect(click).not.toHaveBeenCalled()
})

test('a panel that is drawn anew under the finger can be dragged on', () => {
  mainLayout.handleDragging(bar, null, data)
  const touched = bar.lastElementChild!
  touch('touchstart', [[120, 210]], touched)
  // Takes the touched element out of the document. Its later events no longer pass through the
  // document, so they arrive just because the drag also listens on the element itself.
  bar.innerHTML = '<i>new</i>'
  touch('touchmove', [[180, 210]], touched)
  expect(data.posX).toBe(180)
  touch('touchend', [], touched)
  expect(data.stop).toHaveBeenCalledTimes(1)
})
