/*
 * Checks panning and zooming in pixels: a new viewport goes through viewBoxOf and back to the
 * screen place of one point of the drawing.
 */
import { expect, test } from 'vitest'
import { fitted, panned, viewBoxOf, zoomed, type Point, type Viewport } from './viewport.ts'

const stage = { drawing: { x: -50, y: 20, width: 200, height: 100 }, area: { width: 800, height: 600 } }
const start = fitted(stage.drawing)

/** As a browser draws the view box: in pixels from the area's upper left corner. */
function onScreen(viewport: Viewport, [x, y]: Point): number[] {
  const [left = 0, top = 0, width = 0, height = 0] = viewBoxOf(stage.drawing, viewport).split(' ').map(Number)
  const scale = Math.min(800 / width, 600 / height)
  return [400 + (x - left - width / 2) * scale, 300 + (y - top - height / 2) * scale].map(Math.round)
}

// At zoom 1 a unit is 4 pixels, the smaller of 800 / 200 and 600 / 100. In the second row the
// gutter stops the corner at 800 - 100 and 600 - 100.
test.each<[number, Point, Point, Point]>([
  [1, [30, -40], [-50, 20], [30, 60]],
  [1, [5000, 5000], [-50, 20], [700, 500]],
  [3, [-5000, -5000], [150, 120], [100, 100]],
  [0.8, [-5000, 5000], [150, 20], [100, 500]],
])('at zoom %d a pan by %j takes the corner %j to %j', (zoom, by, corner, place) => {
  expect(onScreen(panned(stage, { ...start, zoom }, by), corner)).toEqual(place)
})

test.each([
  [2, 2],
  [10, 3],
  [0.1, 0.8],
])('zooming to %d gives %d and keeps what lies between the fingers', (wanted, zoom) => {
  // [200, -80] from the middle is pixel [600, 220], where the start shows [100, 50]: 50 + 200 / 4
  // and 70 - 80 / 4.
  const next = zoomed(stage, start, wanted, [200, -80])
  expect(next.zoom).toBe(zoom)
  expect(onScreen(next, [100, 50])).toEqual([600, 220])
})
