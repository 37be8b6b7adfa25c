/*
 * Checks how bands are cut from the sides of a room and what rectangle stays free.
 */
import { expect, test } from 'vitest'
import { freeRectangle, takeBand } from './boxes.ts'
import type { Offsets, Side } from './types.ts'

const room = { width: 1200, height: 800 }
/**
 * Leaves 1200 - 20 - 30 = 1150 by 800 - 73 - 10 = 717 pixels free.
 */
const taken: Offsets = { top: 73, bottom: 10, left: 20, right: 30 }

test.each<[Side, number, object]>([
  ['left', 300, { left: 20, top: 73, width: 300, height: 717 }],
  ['right', 300, { left: 870, top: 73, width: 300, height: 717 }],
  ['top', 36, { left: 20, top: 73, width: 1150, height: 36 }],
  ['bottom', 200, { left: 20, top: 590, width: 1150, height: 200 }],
])('a band at the %s takes its thickness from that side only', (side, thickness, band) => {
  // `takeBand` changes the offsets it is given, so each case works on a copy.
  const offsets = { ...taken }
  expect(takeBand(offsets, room, side, thickness)).toEqual(band)
  expect(offsets).toEqual({ ...taken, [side]: taken[side] + thickness })
})

test('a second band at the same side stands nearer the middle', () => {
  const offsets = { ...taken }
  takeBand(offsets, room, 'right', 300)
  // The right side has lost 30 + 300 by now, so a band of 7 starts at 1200 - 330 - 7 = 863.
  expect(takeBand(offsets, room, 'right', 7).left).toBe(863)
  expect(freeRectangle(offsets, room)).toEqual({ left: 20, top: 73, width: 843, height: 717 })
})
