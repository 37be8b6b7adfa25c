/*
 * Checks the geometry of drawn shapes, meaning where a click completes one, its box and its arrow
 * head, and the history of drawing steps.
 */
import { expect, test } from 'vitest'
import { arrowHead, boxOf, endOf, type Point, type Tool } from './shapes.ts'
import { UndoHistory } from './undoHistory.ts'

const first: Point = [10, 10]
const last: Point = [50, 10]

// Undefined means that the shape goes on. A polygon ends on a click near its first or last point,
// less than 5 away on each axis: 14, 6 is 4 off both ways and hits, 15, 10 is 5 off and misses.
test.each<[Tool, Point[], Point, Point | undefined]>([
  ['text', [], [3, 4], [3, 4]],
  ['square', [], [3, 4], undefined],
  ['arrow', [first], [3, 4], [3, 4]],
  ['triangle', [first], [3, 4], undefined],
  ['triangle', [first, last], [3, 4], [3, 4]],
  ['polygon', [first], first, undefined],
  ['polygon', [first, last], [14, 6], first],
  ['polygon', [first, last], [15, 10], undefined],
  ['polygon', [first, last], [47, 12], last],
  ['polygon', [first, [12, 12]], first, [12, 12]],
])('a %s with the points %j and a click at %j ends at %j', (tool, points, click, end) => {
  expect(endOf(tool, points, click, 5)).toEqual(end)
})

test('a box is spanned from any corner, and has an extent', () => {
  expect(boxOf(last, [20, 4])).toEqual([20, 4, 30, 6])
  expect(boxOf(first, first)).toEqual([10, 10, 1, 1])
})

test('the head of an arrow points along its shaft', () => {
  const head = arrowHead([100, 0], [100, 50]).map((point) => point.map(Math.round).join())
  // The tip is the second point; the barbs lie 20 back and 10 to each side.
  expect(head).toEqual(['110,30', '100,50', '90,30', '100,35'])
})

test('a new step drops what was taken back', () => {
  const history = new UndoHistory<number>()
  for (const step of [1, 2, 3, 4, 5]) history.add(step)
  // The calls run from left to right: three undos leave 1 and 2, the redo brings back 3, so adding
  // 6 discards 4 and 5.
  expect([history.undo(), history.undo(), history.undo(), history.redo()]).toEqual([5, 4, 3, 3])
  history.add(6)
  expect([history.applied, history.canRedo, history.redo()]).toEqual([[1, 2, 3, 6], false, undefined])
})
