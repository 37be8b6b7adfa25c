import type { I18nService } from '../shell/i18nService.ts'
import type { OverviewAnswer, OverviewColumn } from './overviewTable.ts'

/** A case in one of the lists: the value to show for each column, by the column's id. */
export interface CaseRow {
  id: string
  isOpenCase?: boolean
  [column: string]: unknown
}

/** What the lists ask for beside the columns that the user chose. */
export const furtherColumns = [
  'case_date_of_order_usertime',
  'case_offline',
  'case_offline_user_name',
  'lock_user_id',
  'dorozodu_order_state',
  'calculations_selected',
]
export const columnsParameter = (columns: readonly Pick<OverviewColumn, 'id'>[]): string =>
  [...columns.map(({ id }) => id), ...furtherColumns].join(',')

type Formats = Pick<I18nService, 'qvDate' | 'qvDateTime'>
const withTime = new Set(['creation_date', 'claim_date'])

function cellOf({ id, type }: OverviewColumn, value: string | null, { qvDate, qvDateTime }: Formats): unknown {
  if (type === 'class java.util.Date') {
    // The order date waits for the cell that tells whether it has a time.
    if (id === 'case_date_of_order' && value) return value
    return withTime.has(id) && value ? qvDateTime(value) : qvDate(value)
  }
  if (type === 'interface java.util.List' && id === 'inspection_date' && value)
    return (JSON.parse(value) as string[]).map(qvDateTime)
  return value
}

/** For a row that the device has made, whose dates are as the case holds them. */
export function withDatesShown(row: CaseRow, { qvDate, qvDateTime }: Formats): CaseRow {
  const shown = { ...row }
  for (const id of withTime) shown[id] &&= qvDateTime(row[id])
  const hasTime = String(row.case_date_of_order_usertime) === 'true'
  shown.case_date_of_order &&= (hasTime ? qvDateTime : qvDate)(row.case_date_of_order)
  shown.inspection_date &&= (row.inspection_date as unknown[]).filter(Boolean).map(qvDateTime)
  return shown
}

export function rowsOf({ columns, rows }: OverviewAnswer, formats: Formats): CaseRow[] {
  return rows.map(({ id, values }) => {
    const cells = columns.map((column, index) => [column.id, cellOf(column, values[index] ?? null, formats)])
    const row: CaseRow = { ...Object.fromEntries(cells), id, isOpenCase: false }
    const ordered = row.case_date_of_order
    if (ordered) {
      const hasTime = row.case_date_of_order_usertime === 'true'
      row.case_date_of_order = hasTime ? formats.qvDateTime(ordered) : formats.qvDate(ordered)
    }
    return row
  })
}
