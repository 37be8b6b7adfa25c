/*
 * Checks the functions that look up, filter, sort and index graphic entries, using small literal
 * lookups in place of real vehicle data. Where order matters, entries are named by one-letter
 * descriptions, so an expected result reads as a short string.
 */
import { expect, test } from 'vitest'
import type { GraphicEntry, SelectablePart } from '../../model/records.ts'
import {
  compareEntriesByDvn,
  entriesOfPolygons,
  indexDvn,
  partsOfEntries,
  removeDuplicateEntries,
  removeHiddenEntries,
} from './entryLists.ts'

const names = (entries: GraphicEntry[]) => entries.map(({ desc }) => desc).join(' ')

test('a DVN group comes once, and for a single polygon its entries there come first', () => {
  const index = {
    123: [{ desc: 'A' }, { dvnGr: 'g7' }],
    200: [{ desc: 'F' }, { dvnGr: 'g7' }, { dvnGr: 'g8' }],
    g7: [
      { desc: 'C', pos: '200' },
      { desc: 'D', pos: '123' },
      { desc: 'E', pos: '123' },
    ],
    g8: [{ desc: 'G', pos: '200' }],
  }
  // With one polygon asked for, group g7 is reordered: D and E have pos 123 and come before C,
  // which is stored first.
  expect(names(entriesOfPolygons(index, ['123']))).toBe('A D E C')
  // With two polygons g7 keeps its stored order C D E. It is used up by 123, so under 200 only F
  // and the group g8 remain.
  expect(names(entriesOfPolygons(index, ['123', '200']))).toBe('A C D E F G')
  expect(entriesOfPolygons(index, ['999'])).toEqual([])
  expect(entriesOfPolygons(undefined, ['123'])).toEqual([])
})

const pair: SelectablePart = {
  dvnLeft: 1,
  dvnRight: 2,
  desc: 'Wing left @ Wing right',
  rcsLeft: ['E'],
  rcsRight: ['I'],
}
const single: SelectablePart = { dvnLeft: 3, desc: 'Bumper' }

test('parts come once each, and DVNs without a part are passed over', () => {
  // Both DVNs of the pair lead to the same object, because parts are told apart by identity and
  // not by content.
  const parts = { 1: pair, 2: pair, 3: single }
  // The 0 counts as no DVN and 5 has no part. The last entry finds the pair twice but yields it
  // once, and the result keeps the order of the entries.
  expect(partsOfEntries(parts, [{ dvn: 3, dvn2: 0 }, { dvn: 5 }, { dvn: 2, dvn2: 1 }])).toEqual([single, pair])
  expect(partsOfEntries(parts, null)).toEqual([])
})

// Hiding one side of a full entry also cuts the description at "@" and trims the half that is
// left. In the last case the entry never had a left side, so nothing is taken out and the
// description stays whole.
test.each([
  { hidden: { hideLeft: true }, entry: { dvn: 1, dvn2: 2 }, shown: [{ dvn2: 2, desc: 'Wing right' }] },
  { hidden: { hideRight: true }, entry: { dvn: 1, dvn2: 2 }, shown: [{ dvn: 1, desc: 'Wing left' }] },
  { hidden: { hideLeft: true, hideRight: true }, entry: { dvn: 1, dvn2: 2 }, shown: [] },
  { hidden: { hideLeft: true }, entry: { dvn: 1 }, shown: [] },
  { hidden: { hideLeft: true }, entry: { dvn2: 2 }, shown: [{ dvn2: 2, desc: 'Wing left @ Wing right' }] },
])('hidden sides are not offered: $hidden of $entry', ({ hidden, entry, shown }) => {
  const part = { ...pair, ...hidden }
  const given = { ...entry, desc: 'Wing left @ Wing right' }
  // The copy is compared at the end, because sides are deleted from a shallow copy and the
  // caller's entry must keep both.
  const copy = structuredClone(given)
  expect(removeHiddenEntries({ 1: part, 2: part }, [given])).toEqual(shown)
  expect(given).toEqual(copy)
})

test('entries are told apart by DVNs, codes and description', () => {
  const entries = [
    { dvn: 1, rcsLeft: ['E'], desc: 'a' },
    { dvn: 1, rcsLeft: ['E'], desc: 'a' },
    { dvn: 1, rcsLeft: ['I'], desc: 'a' },
    { dvn2: 1, rcsRight: ['E'], desc: 'a' },
    { dvn: 1, rcsLeft: ['E'], desc: 'b' },
  ]
  // Only the second entry goes. The same DVN and code on the right makes another key: "/1Ea"
  // instead of "1E/a".
  expect(removeDuplicateEntries(entries)).toEqual([entries[0], ...entries.slice(2)])
})

test('right parts alone come first, then the DVNs from the highest down, "E" before other codes', () => {
  const entries = [
    { desc: 'f', dvn: 7, rcsLeft: ['I'] },
    { desc: 'e', dvn: 7, rcsLeft: ['E'] },
    { desc: 'd', dvn: 7, rcsLeft: ['E', '/'] },
    { desc: 'c', dvn: 9 },
    { desc: 'b', dvn2: 4 },
    { desc: 'a', dvn2: 5 },
  ]
  // The input is nearly the reverse of the result, so a comparison that did nothing would fail.
  // Among the entries for 7, "E" is compared as a space, which puts "E" before "E/" and both
  // before "I".
  expect(names(entries.toSorted(compareEntriesByDvn))).toBe('a b c e d f')
})

test('the left and the right DVN of a part share one entry, whichever is found first', () => {
  const parts = { 1: pair, 2: pair, 3: single }
  const entries = {}
  const polygons = {}
  for (const [polygon, dvn] of [
    ['101', 2],
    ['101', 1],
    ['101', 1],
    ['102', 1],
    ['102', 9],
  ] as const)
    indexDvn(polygon, dvn, parts, entries, polygons)
  // In 101 the right DVN comes first and the left one is merged into its entry; the repeated call
  // adds nothing. DVN 9 has no part, so it is listed with its polygon but gets no entry.
  const left = { dvn: 1, rcsLeft: ['E'], desc: pair.desc }
  expect(entries).toEqual({ 101: [{ ...left, dvn2: 2, rcsRight: ['I'] }], 102: [left] })
  expect(polygons).toEqual({ 1: ['101', '102'], 2: ['101'], 9: ['102'] })
})
