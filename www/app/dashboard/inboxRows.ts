import dayjs from 'dayjs'
import type { InboxEntry } from './inboxService.ts'

export interface InboxColumn {
  headerName: string
  field: string
  sortable: false
  show: true
  sort_order: number
}
/** The values to show by column id, and what the row's buttons need to know of the order. */
export interface InboxRow {
  __id: string
  __order_state?: string
  __provider?: string
  __system__selection: string
  [column: string]: string | undefined
}

const first: Record<string, number> = { claim_type_gdv: 1, inspection_location: 2, vin: 3 }
const summary = ['plate_number', 'claim_type_gdv', 'inspection_location', 'vin']

export const inboxColumns = (ids: readonly string[]): InboxColumn[] =>
  ids
    .map((id, index): InboxColumn => ({
      headerName: id,
      field: id,
      sortable: false,
      show: true,
      sort_order: first[id] ?? 1000 + index,
    }))
    .toSorted((a, b) => a.sort_order - b.sort_order)

const dateText = (value: unknown): string => (value ? dayjs(value as string).format('DD.MM.YYYY') : '-')

export const inboxRow = (entry: InboxEntry, ids: readonly string[]): InboxRow => ({
  ...Object.fromEntries(ids.map((id) => [id, id.includes('_date') ? dateText(entry[id]) : (entry[id] as string)])),
  __id: entry.id,
  __order_state: entry.order_state,
  __provider: entry.provider,
  __system__selection: '',
})

/** What tells an order from the others where there is no room for all columns. */
export function summaryOf(row: InboxRow): string[] {
  const values = summary.flatMap((id) => row[id] || [])
  return values.length > 0 ? values : ['\u00a0']
}
