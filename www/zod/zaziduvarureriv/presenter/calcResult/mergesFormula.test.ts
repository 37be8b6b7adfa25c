/*
 * Checks which members a position changes when risk work or an extension is merged into it, and
 * that null comes back where no rule fits. The tables feed plain positions to riskMerge and
 * extensionMerge and compare the whole change, so an additional member with a value fails too.
 */
import { expect, test } from 'vitest'
import type { RepairPosition } from '../../model/records.ts'
import { graphical } from '../../testing/positions.ts'
import { extensionMerge, riskMerge } from './mergesFormula.ts'

type Members = Partial<RepairPosition>
const work = (manualWorkTime: number | null, time?: number, more?: Members): Members => ({
  manualWorkTime,
  time,
  ...more,
})

// Against a subtracted time (4) the hours are set off: 2 less 0.5 leaves 1.5, 0.5 less 2 turns
// into 1.5 added (3), and 1.5 less 1.5 returns to 0 without a time. The row with 0.1 and 0.2 needs
// the rounding, as the bare sum is not exactly 0.3.
test.each<[Members, Members, Members | null]>([
  [work(null), work(1, 0.5), { manualWorkTime: 3, time: 0.5 }],
  [work(0), work(1, 0.5), { manualWorkTime: 3, time: 0.5 }],
  [work(1, 0.1), work(1, 0.2), { time: 0.3 }],
  [work(3), work(1, 0.5), { time: 0.5 }],
  [work(4, 2), work(1, 0.5), { time: 1.5 }],
  [work(4, 0.5), work(1, 2), { manualWorkTime: 3, time: 1.5 }],
  [work(4, 1.5), work(1, 1.5), { manualWorkTime: 0, time: null }],
  [{ manualWorkTime: 5, supplementDifficulty: 1 }, work(1, 0.5), { supplementDifficulty: 1.5 }],
  [{ manualWorkTime: 2, workFlatRate: 10.1 }, { manualWorkTime: 2, workFlatRate: 20.2 }, { workFlatRate: 30.3 }],
  [{ manualWorkTime: 6 }, { manualWorkTime: 2, workFlatRate: 20 }, { price: 20 }],
  [{ manualWorkTime: 2, workFlatRate: 10 }, work(1, 0.5), null],
  [work(1, 1), { manualWorkTime: 2, workFlatRate: 20 }, null],
])('%j takes the risk work %j', (existing, risk, change) => {
  expect(riskMerge(graphical(1, 'E', existing), graphical(1, 'R', risk))).toEqual(change)
})

// An extension of 0 hours still counts as set, so it is merged and cleared like the others.
test.each<[Members, number, Members]>([
  [work(0), 1, { manualWorkTime: 3, time: 1 }],
  [work(1, 2), 1, { time: 3 }],
  [work(4), 0, { manualWorkTime: 0, time: null }],
  [work(4), 1, { manualWorkTime: 3, time: 1 }],
  [work(4, 3), 1, { time: 2 }],
])('%j takes an extension of %d hours, once', (position, extensionTime, change) => {
  const extended = graphical(1, 'E', { ...position, extensionTime })
  expect(extensionMerge(extended)).toEqual({ ...change, extensionTime: null })
})

test('a flat amount takes only an extension price', () => {
  const flat = graphical(1, 'I', { manualWorkTime: 6, price: 50, extensionTime: 1 })
  expect(extensionMerge(flat)).toBeNull()
  // 50 and 20 make 70; the extension time is not part of the change.
  expect(extensionMerge({ ...flat, extensionPrice: 20 })).toEqual({ price: 70, extensionPrice: null })
})
