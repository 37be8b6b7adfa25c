/*
 * Checks which photos a tab lists, in which order, and which number a newly tagged photo gets,
 * with one set of records for both. The ids are single letters, so that a whole list compares as
 * one word.
 */
import { expect, test } from 'vitest'
import type { FileRecord } from '../store/types.ts'
import { filterPhotosForCategory, getNextOrderNumberForCategory } from './photoTabs.ts'

const records: Record<string, Partial<FileRecord>> = {
  a: { order: 5, assessment: true, order_assessment: null, properties: { stateassessment_item_id: '1' } },
  b: { order: 4, assessment: true, order_assessment: 7, order_salvage: 9 },
  c: { order: 3, assessment: true, order_assessment: 7, salvage: true, order_salvage: 2 },
  d: { state_assessment: true },
  e: { order: 1, properties: { stateassessment_item_id: '2' } },
  f: { order: 2, assessment: true },
  g: { order: 3 },
}
const photos = Object.entries(records).map(([id, record]) => ({ envelope: { id, ...record } as FileRecord }))

// On `assessment`, c and b tie at 7, so `order` puts 3 before 4; f and a have no number there and
// follow by `order`, 2 before 5.
test.each([
  ['assessment', 'cbfa'],
  ['salvage', 'c'],
  ['repair_confirmation', ''],
  ['state_assessment', 'ae'],
  ['additional', 'gd'],
  ['all', 'efcgbad'],
] as const)('the tab "%s" shows "%s"', (tab, ids) => {
  expect(
    filterPhotosForCategory(photos, tab)
      .map(({ envelope }) => envelope.id)
      .join(''),
  ).toBe(ids)
})

// The 9 of b does not count for `salvage`, since b lacks that tag: c has 2, so the next is 3.
test.each([
  ['assessment', 8],
  ['salvage', 3],
  ['followup_inspection', 1],
] as const)('the next photo of "%s" gets the number %i', (tag, number) => {
  expect(getNextOrderNumberForCategory(photos, tag)).toBe(number)
})
