/*
 * Checks the scroll buttons, the bar and dragging in a real page, because the expected numbers
 * come from the browser's own layout. Each test builds a fresh area 300 pixels wide through
 * `createArea`, sends mouse events by hand and reads back the scroll position and visibility. Time
 * is faked, so held buttons, double clicks and the fading bar are stepped through exactly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import '../../../styles/theme.css'
import { markup, setMarkup } from '../../global/markup.ts'
import { scrollButtonHelper } from './scrollButtonHelper.ts'

const find = <E extends HTMLElement = HTMLElement>(selector: string): E => document.querySelector<E>(selector)!

/** An area of 300 by 40 pixels that scrolls sideways. */
function createArea(contentWidth: number) {
  setMarkup(
    document.body,
    markup`<div style="position: relative; width: 300px"><div id="area" style="width: 300px; height: 40px"><div
      id="content" style="width: ${contentWidth}px; height: 40px"></div></div></div>`,
  )
  // The instance starts out vertical. Changing the direction builds new buttons without positions,
  // so the update has to come last.
  const helper = scrollButtonHelper.getInstance(find('#area'), 'zidAdScrollToolbar', true)
  helper.setDirection(true)
  helper.updateScrollButtons()
  return helper
}

/**
 * The events must bubble, since the helper listens for moves and releases on the document.
 */
const mouse = (target: Element, type: string, clientX = 0): void =>
  void target.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, clientX }))

function click(target: Element): void {
  for (const type of ['mousedown', 'mouseup', 'click']) mouse(target, type)
}

const shown = () =>
  ['.zidAdScrollToolbarLeft', '.zidAdScrollToolbarRight', '.zidAdScrollBar'].map((name) => find(name).checkVisibility())
const barWidth = () => find('.zidAdScrollBar').offsetWidth

// Faked before the area exists, because creating the helper already starts the timer of the bar.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('buttons show where there is more to see', () => {
  const helper = createArea(900)
  // A third of the content is visible, so the bar takes a third of the area: 300 / 900 * 300 =
  // 100.
  expect([...shown(), barWidth()]).toEqual([false, true, true, 100])
  helper.scroll(scrollButtonHelper.DIR_RIGHT, 10)
  expect(shown()).toEqual([true, true, true])
  // The browser stops at 900 - 300 = 600, where nothing is left to the right.
  helper.scroll(scrollButtonHelper.DIR_RIGHT, 9999)
  expect([...shown(), find('#area').scrollLeft]).toEqual([true, false, true, 600])
  find('#content').style.width = '200px'
  helper.updateScrollButtons()
  expect(shown()).toEqual([false, false, false])
  // The bar would be 300 / 100000 * 300 = 0.9 pixels long and is raised to the minimum of 10. It
  // is 4 thick because the area is not higher than 40.
  find('#content').style.width = '100000px'
  helper.updateScrollButtons()
  expect([barWidth(), find('.zidAdScrollBar').offsetHeight]).toEqual([10, 4])
})

test('a click scrolls a step, a double click a page, and a held button step by step', () => {
  createArea(3000)
  const button = find('.zidAdScrollToolbarRight')
  const area = find('#area')
  click(button)
  // Nothing moves yet: the first click waits 300 milliseconds for a second one.
  expect(area.scrollLeft).toBe(0)
  vi.advanceTimersByTime(300)
  expect(area.scrollLeft).toBe(100)
  click(button)
  vi.advanceTimersByTime(200)
  // The second click comes after 200 milliseconds, so the waiting step is dropped and a page of
  // 300 is added to the 100.
  click(button)
  vi.advanceTimersByTime(1000)
  expect(area.scrollLeft).toBe(400)
  // Steps fall at 300, 600 and 900 milliseconds, which makes 3 * 100 on top of 400. The release
  // ends them.
  mouse(button, 'mousedown')
  vi.advanceTimersByTime(1000)
  mouse(document.body, 'mouseup')
  vi.advanceTimersByTime(1000)
  expect(area.scrollLeft).toBe(700)
})

// Five pixels are still within the tolerance, so the click gets through; with six it is swallowed
// before it reaches the content.
test.each([
  [5, 1],
  [6, 0],
])('the content follows the mouse, and a drag of %i pixels leaves %i clicks', (distance, clicks) => {
  createArea(900)
  const content = find('#content')
  const clicked = vi.fn()
  content.addEventListener('click', clicked)
  mouse(content, 'mousedown', 100)
  mouse(document.body, 'mousemove', 100 - distance)
  mouse(content, 'mouseup')
  mouse(content, 'click')
  expect([find('#area').scrollLeft, clicked.mock.calls.length]).toEqual([distance, clicks])
  // The release has removed the listeners, so a later move changes nothing.
  mouse(document.body, 'mousemove', 0)
  expect(find('#area').scrollLeft).toBe(distance)
})

test('the bar moves the content by its own scale', () => {
  createArea(900)
  mouse(find('.zidAdScrollBar'), 'mousedown', 0)
  mouse(document.body, 'mousemove', 100)
  mouse(document.body, 'mouseup')
  // 600 pixels of hidden content are spread over 200 pixels of free track, so 100 pixels of the
  // mouse make 300 of the content.
  expect(find('#area').scrollLeft).toBe(300)
})

test('the bar shows for a second after a change, and while the mouse is over the area', () => {
  const helper = createArea(900)
  const isShown = () => find('.zidAdScrollBar').classList.contains('zidAdScrollBarShown')
  vi.advanceTimersByTime(900)
  expect(isShown()).toBe(true)
  vi.advanceTimersByTime(200)
  expect(isShown()).toBe(false)
  find('#area').dispatchEvent(new MouseEvent('mouseenter'))
  helper.updateScrollButtons()
  vi.advanceTimersByTime(2000)
  expect(isShown()).toBe(true)
  // Moving on to one of the helper's own buttons doesn't count as leaving; moving to the body
  // does.
  find('#area').dispatchEvent(new MouseEvent('mouseleave', { relatedTarget: find('.zidAdScrollToolbarRight') }))
  expect(isShown()).toBe(true)
  find('#area').dispatchEvent(new MouseEvent('mouseleave', { relatedTarget: document.body }))
  expect(isShown()).toBe(false)
})
