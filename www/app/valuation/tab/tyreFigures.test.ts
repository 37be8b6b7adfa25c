/*
 * Checks which changes to an axle or to the unit alter the text of `tyreFigures`, and which leave
 * it as it was.
 */
import { expect, test } from 'vitest'
import { tyreFigures } from './tyreFigures.ts'

const axle = {
  kind: 'mounted' as const,
  axle_number: 1,
  dimension: '315/80 R22.5',
  price: 520,
  tread_depth_left_outer: 9,
}
/**
 * No unit counts as 'mm', so the rows with 'mm' differ from this only by their axle.
 */
const before = tyreFigures({ mounted: [axle] }, undefined)

test.each<[string, object, string | undefined, boolean]>([
  ['another tread depth', { tread_depth_left_outer: 8 }, 'mm', true],
  ['the unit of the tread depths', {}, 'percent', true],
  ['twin tyres', { twins: true }, 'mm', true],
  ['another tyre of the catalogue, which has another tread when it is new', { tire_id: '7321' }, 'mm', true],
  ['another size', { dimension: '205/55 R16' }, 'mm', true],
  ['a comment', { comment: 'Cracked' }, 'mm', false],
  ['an answer that names what was empty', { twins: false, tread_depth_left_inner: null }, 'mm', false],
])('%s in the tyres of a valued vehicle', (_, change, unit, changes) => {
  // In the last row false and null both become empty, just like the members that `axle` lacks.
  expect(tyreFigures({ mounted: [{ ...axle, ...change }] }, unit) !== before).toBe(changes)
})
