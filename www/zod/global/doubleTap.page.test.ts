/*
 * Plays taps with made-up times and positions on a part, in a dialog and on a panel, and checks
 * which clicks get through. The steps build on each other, as each tap is compared with the one
 * before it.
 */
import { expect, test, vi } from 'vitest'
import { createElement, markup } from './markup.ts'
import { openDialog } from './dialog.ts'
import { ignoreSecondTaps } from './doubleTap.ts'

test('a second tap does not press what the first one brought to light', () => {
  ignoreSecondTaps()
  const clicks: string[] = []
  const part = createElement(markup`<button>Part</button>`)
  part.addEventListener('click', () => clicks.push('part'))
  document.body.append(part)
  const content = createElement(markup`<div><button>Replace</button></div>`)
  const work = content.querySelector('button')!
  work.addEventListener('click', () => clicks.push('work'))

  const tap = (target: Element, time: number, clientX = 100, pointerType = 'touch'): void => {
    const press = new PointerEvent('pointerdown', { bubbles: true, isPrimary: true, clientX, pointerType })
    // `timeStamp` is read-only on an event, so it is overridden to set the time in milliseconds.
    Object.defineProperty(press, 'timeStamp', { value: time })
    target.dispatchEvent(press)
    target.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1 }))
  }
  tap(part, 0)
  tap(part, 150)
  const dialog = openDialog({ content })
  tap(work, 300)
  // 300 is dropped, being 150 after a tap outside the dialog. It keeps that tap's place, so 450 is
  // dropped as well.
  tap(work, 450)
  expect(clicks).toEqual(['part', 'part'])
  // A click from the program has a `detail` of 0 and passes, even right after a dropped tap.
  work.click()
  tap(work, 900)
  tap(work, 1050)
  expect(clicks.splice(0)).toEqual(['part', 'part', 'work', 'work', 'work'])

  dialog.close()
  tap(part, 1200)
  expect(clicks).toEqual([])
  // Only 100 milliseconds later, but 200 pixels away, so it counts.
  tap(part, 1300, 300)
  expect(clicks.splice(0)).toEqual(['part'])

  const zones = createElement(markup`<div data-presenter="zones"></div>`)
  document.body.append(zones)
  tap(zones, 2000)
  zones.replaceWith(part)
  tap(part, 2150)
  expect(clicks).toEqual([])

  const fingers = [1, 2].map((identifier) => new Touch({ identifier, target: part }))
  const touched = vi.fn()
  part.addEventListener('touchstart', touched)
  // One finger goes first: it is still dropped, while two fingers lift the block.
  for (const touches of [fingers.slice(1), fingers]) {
    part.dispatchEvent(new TouchEvent('touchstart', { bubbles: true, touches }))
  }
  expect(touched).toHaveBeenCalledOnce()
  part.remove()
})
