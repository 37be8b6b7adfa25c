/*
 * Checks by plain numbers how a table's width is shared between the dynamic column and the others.
 */
import { expect, test } from 'vitest'
import { shareWidth, type WidthLimits } from './columnWidths.ts'

const columns = [20, 15, 50].map((width, index) => ({ index, width, spacing: 8 }))
const limits: WidthLimits = { dynCol: 1, dynMinWidth: 50, dynMaxWidth: 400, fixedColumns: [0], maxAdd: 50 }
const growing = { ...limits, maxAdd: null }

// Columns 0 and 2 take 30 + 60 with spacing and borders, and 10 lie around the dynamic one. Of 600
// that leaves 500, which is 100 above its maximum; column 2 takes 50 or all 100.
test.each<[string, number, WidthLimits, number[], number | null]>([
  ['others grow up to their limit', 600, limits, [20, 100], 560],
  ['others take all that is too much', 600, growing, [20, 150], null],
  ['nothing is too much', 480, growing, [20, 50], null],
  ['nobody may grow', 600, { ...limits, fixedColumns: [0, 2] }, [], 510],
])('%s', (_, width, rules, widths, maxWidth) => {
  const shared = shareWidth(width, columns, rules)!
  expect([...shared.columns.values()]).toEqual(widths)
  expect([shared.minWidth, shared.maxWidth]).toEqual([150, maxWidth])
})

// 63 are free, 3 too much, rounded up to 1 for each of ten columns. That would leave 53, less than
// 55.
test('a step that leaves the dynamic column too small is taken back', () => {
  const many = Array.from({ length: 11 }, (_, index) => ({ index, width: 10, spacing: 0 }))
  const shared = shareWidth(185, many, { dynCol: 0, dynMinWidth: 55, dynMaxWidth: 60 })!
  expect(shared.columns.get(1)).toBe(10)
})

test('a table without the dynamic column stays as it is', () => {
  expect(shareWidth(600, columns, { ...limits, dynCol: 7 })).toBeNull()
})
