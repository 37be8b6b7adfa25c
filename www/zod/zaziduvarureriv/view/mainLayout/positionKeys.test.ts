/*
 * Checks how a stored position becomes a distance from an edge, and how a key is split.
 */
import { expect, test } from 'vitest'
import { placeAlong, splitKey, type Axis } from './positionKeys.ts'

/**
 * With a padding of -1, places below 0 - 1 + 10 = 9 snap left, and those above 1200 - 700 - 230 +
 * 1 - 10 = 261 snap right.
 */
const across: Axis = { edges: ['l', 'r'], before: 0, after: 700, room: 1200, size: 230 }
const down: Axis = { edges: ['t', 'b'], before: 80, after: 0, room: 800, size: 190 }

test.each([
  ['l', across, { part: 'l', near: -1 }],
  ['r', across, { part: 'r', far: 699 }],
  ['261', across, { part: '261', near: 261 }],
  ['262', across, { part: 'r', far: 699 }],
  ['9', across, { part: '9', near: 9 }],
  ['8', across, { part: 'l', near: -1 }],
  ['-20', across, { part: 'l', near: -1 }],
  ['5', down, { part: 't', near: 79 }],
  ['400', down, { part: '400', near: 400 }],
  ['9000', down, { part: 'b', far: -1 }],
  ['somewhere', down, { part: 't', near: 79 }],
])('"%s" is kept, or snaps to an edge', (part, axis, place) => {
  expect(placeAlong(part, axis, -1)).toEqual(place)
})

test('in an area too narrow for the window, a place left of the limit snaps left and any other right', () => {
  // The right limit becomes 1200 - 1000 - 230 - 10 = -40, so whatever passes the left limit of 10
  // is already beyond it.
  const narrow = { ...across, after: 1000 }
  expect([placeAlong('5', narrow, 0).part, placeAlong('10', narrow, 0).part]).toEqual(['l', 'r'])
})

test('a window that has no room beside a gallery is not cut off at the edge of the main panel', () => {
  // The area begins at 1000, but a window of 340 has to start at 1200 - 340 = 860 to end inside.
  const besideGallery: Axis = { edges: ['l', 'r'], before: 1000, after: 0, room: 1200, size: 340 }
  expect(placeAlong('l', besideGallery, 0)).toEqual({ part: 'l', near: 860 })
})

test.each([
  ['r,b', ['r', 'b']],
  ['300,-5', ['300', '-5']],
  [null, ['l', 't']],
  ['tl', ['l', 't']],
])('the key %s has the parts %s', (key, parts) => {
  expect(splitKey(key)).toEqual(parts)
})
