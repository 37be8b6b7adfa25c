/*
 * Checks layOut with plain numbers, without a dialog or a browser page. The cases lie on both
 * sides of the widths where the tabs shrink or give way to the strip at the top.
 */
import { expect, test } from 'vitest'
import { layOut, type Room } from './layout.ts'

const room = (more: Partial<Room> = {}): Room => ({
  width: 700,
  height: 600,
  left: true,
  right: true,
  tabWidthDef: 86,
  tabWidthSmall: 60,
  touch: false,
  hasParts: false,
  hasNote: false,
  hasInfo: false,
  ...more,
})

// The fields need more than 450 pixels. For one side 537 - 86 leaves 451, so the wide tabs fit;
// 536 leaves exactly 450 and takes the small ones; 510 - 60 is 450 again, so there are none.
test.each([
  ['one side', { right: false }, 537, 86],
  ['one side', { right: false }, 536, 60],
  ['one side', { right: false }, 510, 0],
  ['two sides', {}, 623, 86],
  ['two sides', {}, 622, 60],
  ['two sides', {}, 570, 0],
  ['one side with wide tabs', { right: false, tabWidthDef: 120 }, 571, 120],
  ['two sides with wide tabs', { tabWidthDef: 120 }, 690, 60],
])('%s %o at a width of %i pixels: tabs of %i', (_, more, width, tabWidth) => {
  const { tabWidth: found, boxes } = layOut(room({ ...more, width }))
  expect(found).toBe(tabWidth)
  expect([Boolean(boxes.left), boxes.top?.height]).toEqual([tabWidth > 0, tabWidth > 0 ? undefined : 94])
  const columns = [boxes.left, boxes.right].filter(Boolean).length
  expect(boxes.detail).toMatchObject({ left: tabWidth, width: width - columns * tabWidth })
})

// The right column begins at 700 - 86 = 614, and the fields start at 0.
test('the only tabs stand on the side of their part', () => {
  const { boxes } = layOut(room({ left: false }))
  expect([boxes.left, boxes.right?.left, boxes.detail?.left]).toEqual([undefined, 614, 0])
})

// With 400 - 2 * 60 = 280 no tabs fit, so the top strip appears. The five heights add up to 600.
test('everything that is shown gets its own place', () => {
  const { boxes } = layOut(room({ width: 400, touch: true, hasParts: true, hasNote: true, hasInfo: true }))
  const places = ['parts', 'top', 'detail', 'info', 'note'] as const
  expect(places.map((name) => [boxes[name]?.top, boxes[name]?.height])).toEqual([
    [0, 38],
    [38, 94],
    [132, 323],
    [455, 120],
    [575, 25],
  ])
})
