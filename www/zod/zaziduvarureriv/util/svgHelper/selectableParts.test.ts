/*
 * Checks how polygons are divided by whether they offer the chosen repair code on the chosen
 * sides, with a handful of choices run against one small index. Each case also checks that the two
 * lists together hold the five polygons once each, without the key g1.
 */
import { expect, test } from 'vitest'
import type { GraphicEntry } from '../../model/records.ts'
import { divideBySelectability } from './selectableParts.ts'

/**
 * Polygon 103 has no codes of its own and counts through g1, while 105 counts through its second
 * entry.
 */
const index: Record<string, GraphicEntry[]> = {
  101: [{ dvn: 1, dvn2: 2, rcsLeft: ['E'], rcsRight: ['I'] }],
  102: [{ dvn: 3, rcsLeft: ['E'] }],
  103: [{ dvnGr: 'g1' }],
  104: [{ dvn: 4 }],
  105: [
    { dvn: 5, rcsLeft: ['I'] },
    { dvn: 6, rcsLeft: ['E'] },
  ],
  g1: [{ dvn: 7, rcsLeft: ['E'] }],
}
const sides = { left: false, right: false, single: false }

test.each([
  { choice: { ...sides, single: true, repairCode: 'E' }, selectable: ['102', '103', '105'] },
  { choice: { ...sides, left: true, repairCode: 'E' }, selectable: ['101'] },
  { choice: { ...sides, right: true, repairCode: 'E' }, selectable: [] },
  { choice: { ...sides, right: true, repairCode: 'I' }, selectable: ['101'] },
  // Codes that follow from the listed ones count too.
  { choice: { ...sides, single: true, repairCode: 'R' }, selectable: ['102', '103', '105'] },
])('offered for $choice', ({ choice, selectable }) => {
  // E brings R with it, so ['E'] becomes ['E', 'R'].
  const complete = (codes: readonly string[]) => (codes.includes('E') ? [...codes, 'R'] : codes)
  const result = divideBySelectability(index, choice, complete)
  expect(result.selectable).toEqual(selectable)
  expect([...result.selectable, ...result.unselectable].toSorted()).toEqual(['101', '102', '103', '104', '105'])
})
