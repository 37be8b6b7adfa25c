/*
 * Checks sizes and scroll positions of the preview in a real page, with a picture of 400 x 300 in
 * a panel of 800 x 400. Before each test the preview is drawn and fitted; the tests then send
 * wheel and pointer events to its viewport and read the resulting box.
 */
import { beforeEach, expect, test } from 'vitest'
import { layoutData } from '../model/layoutData.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { imagePreview } from './imagePreview.ts'

const viewport = () => document.getElementById('zidAdPreviewImgViewport')!

function box(): number[] {
  const { left, top, width, height } = document.getElementById('zidAdPreviewImg')!.getBoundingClientRect()
  return [left, top, width, height].map(Math.round)
}

const point = (type: string, clientX: number, more: PointerEventInit = {}) =>
  viewport().dispatchEvent(new PointerEvent(`pointer${type}`, { bubbles: true, clientX, clientY: 200, ...more }))

beforeEach(async () => {
  await openPageForDialogs()
  const panel = document.body.appendChild(document.createElement('div'))
  panel.style.cssText = 'position: fixed; left: 0; top: 0; width: 800px; height: 400px'
  const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 300 })
  const previewImage = canvas.toDataURL().split(',')[1]
  Object.assign(layoutData, { previewImage, previewImageType: 'image/png', dragging: false })
  imagePreview.initialize(panel)
  imagePreview.display()
  // The second call replaces the first picture, so each test works on a panel that was redrawn.
  imagePreview.display()
  // The height limits the fit: 400 * 4 / 3 = 533 wide, which leaves (800 - 533) / 2 = 133 on the
  // left. Polled, because the picture is decoded later.
  await expect.poll(box).toEqual([133, 0, 533, 400])
})

test('a notch of the wheel is 50 px, and zooming out ends at half the panel', () => {
  viewport().dispatchEvent(new WheelEvent('wheel', { bubbles: true, deltaY: -100, clientX: 400, clientY: 0 }))
  expect(box()).toEqual([108, 0, 583, 438])
  for (let step = 0; step < 20; step++) imagePreview.zoomOut()
  // At 283 the height is 212, still over half of 400; the next step to 233 would make it 175 and
  // is refused.
  expect(box()[2]).toBe(283)
})

test.each([
  { by: 10, button: 0, dragging: false, scrolled: 0 },
  { by: 11, button: 0, dragging: false, scrolled: 11 },
  { by: 50, button: 2, dragging: false, scrolled: 0 },
  { by: 50, button: 0, dragging: true, scrolled: 0 },
])('a drag of $by px with button $button scrolls by $scrolled', ({ by, button, dragging, scrolled }) => {
  imagePreview.resizeImg(1600, 1200)
  layoutData.dragging = dragging
  point('down', 300, { button })
  point('move', 300 - by)
  document.body.dispatchEvent(new PointerEvent('pointerup', { bubbles: true }))
  // Moves after the release must not scroll, although the release happened outside the viewport.
  point('move', 0)
  // A width of 1600 around the panel's centre starts at 0.5 * 1600 - 400 = 400.
  expect(viewport().scrollLeft).toBe(400 + scrolled)
})

test('a pinch keeps the picture under the first finger, and the finger that stays goes on dragging', () => {
  const [first, second] = [1, 2].map((pointerId) => ({ pointerId, pointerType: 'touch' }))
  point('down', 400, first)
  point('down', 500, second)
  point('move', 700, second)
  // The fingers go from 100 to 300 px apart, so 533 becomes 1600; the picture's middle stays under
  // the finger at 400, 200.
  expect(box()).toEqual([-400, -400, 1600, 1200])
  point('up', 400, first)
  point('move', 695, second)
  point('up', 695, second)
  expect(box()[0]).toBe(-405)
})
