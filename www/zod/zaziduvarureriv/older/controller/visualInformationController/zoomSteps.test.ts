/*
 * Checks the zoom steps by a table: a row holds a name, a computed zoom and the numbers it must
 * consist of, where a missing last one means that no entry is to be chosen.
 */
import { expect, test } from 'vitest'
import { fitted, whole, zoomedIn, zoomedOut, type Zoom } from './zoomSteps.ts'

// For 1.6 times the height, 100 * 500 / 800 is 62.5: 62 is shown, 60 kept, and 50 is the largest
// entry not above that.
test.each<[string, Zoom, applied: number, kept: number, entry?: number]>([
  ['in to an entry', zoomedIn(120), 125, 125, 125],
  ['in beyond an entry', zoomedIn(125), 130, 130],
  ['in at the limit', zoomedIn(250), 250, 250, 250],
  ['out at the limit', zoomedOut(5), 5, 5, 5],
  ['in after a large fit', zoomedIn(400), 250, 250, 250],
  ['out after a large fit', zoomedOut(400), 250, 250, 250],
  ['fit of twice the height', fitted(500, 1000), 50, 50, 50],
  ['fit of 1.6 times the height', fitted(500, 800), 62, 60, 50],
  ['fit of half the height', fitted(500, 250), 200, 200],
  ['fit of thirty times the height', fitted(100, 3000), 5, 5, 5],
  ['all of a large photo', whole(13.9), 13, 10, 10],
  ['all of a small photo', whole(240), 100, 100, 100],
])('%s', (_, zoom, applied, kept, entry = undefined) => {
  expect(zoom).toEqual({ applied, kept, entry })
})
