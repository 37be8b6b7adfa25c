/*
 * Checks, one column at a time, which date format `rowsOf` picks for a cell.
 */
import { expect, test } from 'vitest'
import { rowsOf } from './overviewRows.ts'
import type { OverviewColumn } from './overviewTable.ts'

/**
 * Fixed words instead of real dates show which format was used; `qvDate` gives an empty text for
 * no value, hence the empty cell for null.
 */
const formats = { qvDate: (value: unknown) => (value ? 'day' : ''), qvDateTime: () => 'day and time' }
const date = 'class java.util.Date'

test.each<[OverviewColumn, string | null, string, unknown]>([
  [{ id: 'case_date_of_order', type: date }, '2026-01-02', 'true', 'day and time'],
  [{ id: 'case_date_of_order', type: date }, '2026-01-02', 'false', 'day'],
  [{ id: 'case_date_of_order', type: date }, null, 'true', ''],
  [{ id: 'creation_date', type: date }, '2026-01-02', '', 'day and time'],
  [{ id: 'last_registration', type: date }, '2026-01-02', '', 'day'],
  [{ id: 'inspection_date', type: 'interface java.util.List' }, '["a","b"]', '', ['day and time', 'day and time']],
  [{ id: 'case_no', type: 'class java.lang.String' }, 'HH-1', '', 'HH-1'],
])('%o with %s shows %s', (column, value, hasTime, shown) => {
  // The order date comes before the cell that decides on its time, so it can only be formatted
  // after the whole row is read.
  const columns = [column, { id: 'case_date_of_order_usertime' }]
  const [row] = rowsOf({ row_count: 1, columns, rows: [{ id: '1', values: [value, hasTime] }] }, formats)
  expect([row!.id, row![column.id]]).toEqual(['1', shown])
})
