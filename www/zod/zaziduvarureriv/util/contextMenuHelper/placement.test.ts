/*
 * Checks the place of a menu by plain numbers, without a page. The area doesn't start at zero, so
 * a mix-up of offset and size would show.
 */
import { expect, test } from 'vitest'
import { placeMenu } from './placement.ts'

const area = { left: 100, top: 50, width: 800, height: 600 }
const point = (left: number, top: number) => ({ left, top, width: 0, height: 0 })
const entry = (left: number, top: number) => ({ left, top, width: 200, height: 40 })

test.each([
  ['opens right of a point', point(300, 100), [300, 100]],
  ['opens left of a point near the right edge', point(850, 100), [650, 100]],
  ['ends at a point near the bottom', point(300, 600), [300, 300]],
  ['opens right of an entry', entry(300, 100), [500, 100]],
  ['opens left of an entry, with both bottoms in line', entry(650, 560), [450, 300]],
])('a menu %s', (_, anchor, corner) => {
  expect(placeMenu(anchor, { width: 200, height: 300 }, area)).toEqual({
    left: corner[0],
    top: corner[1],
    width: 200,
    height: 300,
  })
})

// To the right 500 + 600 passes the edge at 900, to the left 500 - 600 falls below 100, so left is
// 100 + (800 - 600) / 2 = 200.
test('a menu with no room on either side stands in the middle, cut to the area', () => {
  expect(placeMenu(point(500, 300), { width: 600, height: 900 }, area)).toEqual({
    left: 200,
    top: 50,
    width: 600,
    height: 600,
  })
})
