/*
 * Runs each case through highlightStateOf twice, for an ordinary drawing and for a hail drawing,
 * with the facts answered from lists of DVNs. The two results differ only when both sides of a
 * pair are marked and just one of them has hail.
 */
import { expect, test } from 'vitest'
import { highlightStateOf } from './highlightState.ts'

const pair = { dvn: 1, dvn2: 2 }
const single = { dvn: 3 }

// A complete pair outranks a single part, and a single part outranks one side of a pair: marks on
// 1, 2 and 3 give "B", marks on 1 and 3 give "S".
test.each([
  { entries: [pair], marked: [], hail: [], group: '', hailDrawing: '' },
  { entries: [single], marked: [3], hail: [], group: 'S', hailDrawing: 'S' },
  { entries: [single], marked: [3], hail: [3], group: 'H', hailDrawing: 'H' },
  { entries: [pair], marked: [1], hail: [], group: 'L', hailDrawing: 'L' },
  { entries: [pair], marked: [2], hail: [2], group: 'HR', hailDrawing: 'HR' },
  { entries: [pair], marked: [1, 2], hail: [], group: 'B', hailDrawing: 'B' },
  { entries: [pair], marked: [1, 2], hail: [1, 2], group: 'H', hailDrawing: 'H' },
  { entries: [pair], marked: [1, 2], hail: [1], group: 'B', hailDrawing: 'HL' },
  { entries: [pair], marked: [1, 2], hail: [2], group: 'B', hailDrawing: 'HR' },
  { entries: [single, pair], marked: [1, 2, 3], hail: [], group: 'B', hailDrawing: 'B' },
  { entries: [single, pair], marked: [1, 3], hail: [], group: 'S', hailDrawing: 'S' },
  // The last single part decides about hail.
  { entries: [{ dvn: 4 }, single], marked: [3, 4], hail: [4], group: 'S', hailDrawing: 'S' },
])('$entries with positions on $marked and hail on $hail', ({ entries, marked, hail, group, hailDrawing }) => {
  const state = (isHailDrawing: boolean) =>
    highlightStateOf(entries, {
      isMarked: (dvn) => (marked as number[]).includes(dvn),
      isHail: (dvn) => (hail as number[]).includes(dvn),
      isHailDrawing,
    })
  expect([state(false), state(true)]).toEqual([group, hailDrawing])
})
