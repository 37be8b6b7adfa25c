/*
 * Checks the outline geometry on shapes small enough to work out by hand. Outlines are written as
 * `points` text and read by readPoints, except for bordersPath, which takes the text itself.
 */
import { expect, test } from 'vitest'
import { bordersPath, isInside, markPoint, readPoints } from './geometry.ts'

/**
 * The first corner is repeated at the end, because isInside only walks from one listed corner to
 * the next.
 */
const square = readPoints('0,0 10,0 10,10 0,10 0,0')

test.each([
  { name: 'square', outline: square, at: [5, 5], inside: true },
  { name: 'square the other way round', outline: square.toReversed(), at: [1, 9], inside: true },
  { name: 'beside a square', outline: square, at: [12, 5], inside: false },
  { name: 'notch of an L', outline: readPoints('0 0 10 0 10 4 4 4 4 10 0 10 0 0'), at: [8, 8], inside: false },
  { name: 'one loop of an eight', outline: readPoints('0 0 10 10 10 0 0 10 0 0'), at: [2, 5], inside: true },
  { name: 'other loop of an eight', outline: readPoints('0 0 10 10 10 0 0 10 0 0'), at: [8, 5], inside: true },
])('inside an outline: $name', ({ outline, at, inside }) => {
  expect(isInside(outline, { x: at[0]!, y: at[1]! })).toBe(inside)
})

test('a mark sits on the shape, halfway between the outermost crossings of its middle line', () => {
  const box = { x: 0, y: 0, width: 10, height: 10 }
  expect(markPoint(box, square)).toEqual({ x: 5, y: 5 })
  // A U: its middle is empty, its floor reaches from 8 to 10.
  expect(markPoint(box, readPoints('0 0 2 0 2 8 8 8 8 0 10 0 10 10 0 10 0 0'))).toEqual({ x: 5, y: 9 })
  // Without edges there are no crossings, and the middle of the box is kept.
  expect(markPoint(box, [])).toEqual({ x: 5, y: 5 })
})

test('only the borders of a polygon with a cut-out are drawn', () => {
  const [A, B, C, D, E, F] = ['0,0', '9,0', '9,9', '1,1', '5,1', '5,5']
  const spaced = (point: string) => point.replace(',', ' ')
  // A and D recur, so the steps between them, A to D and back, become moves instead of lines. The
  // last "M" therefore draws nothing.
  expect(bordersPath([A, B, C, A, D, E, F, D, A].join(' '))).toBe(
    `M ${spaced(A!)} L ${spaced(B!)}, ${spaced(C!)}, ${spaced(A!)} M ${spaced(D!)} L ${spaced(E!)}, ${spaced(F!)}, ${spaced(D!)} M ${spaced(A!)}`,
  )
  // One recurring point is just a closed border; a path needs at least two. In the next case the
  // doubled A collapses into one point, so nothing recurs at all.
  expect(bordersPath([A, B, C, A].join(' '))).toBeNull()
  expect(bordersPath([A, A, B, C].join(' '))).toBeNull()
  expect(bordersPath('')).toBeNull()
})
