import type { Api } from 'datatables.net'
import { wrapperOf } from './header.ts'

/** Gets the row's data index as text. */
type RowCallback = (event: MouseEvent, rowId: string) => void

const editableField = ':is(input, select):not(:disabled, :read-only:not(select))'

export function onDblClick(event: MouseEvent, table: Api, callback: RowCallback, selectPos?: boolean): void {
  const target = event.target as Element
  const rowId = target.closest('tr')?.dataset.rowid
  if (target.matches(editableField) || rowId === undefined) return
  const select = () => {
    if (selectPos ?? true) table.row(Number(rowId)).select()
  }
  select()
  callback(event, rowId)
  // The callback may have taken it back.
  select()
  event.stopPropagation()
}

/** Runs the callback for a double click on a row, unless the click was into a field that can be changed. */
export function addDblClick(table: Api, callback: RowCallback, selectPos?: boolean): void {
  table
    .table()
    .node()
    .addEventListener('dblclick', (event) => onDblClick(event, table, callback, selectPos))
}

const scrollBodyOf = (wrapper: Element | null) => wrapper?.querySelector<HTMLElement>('.dataTables_zavScroll')

/** What search field, information and paging leave of a height. */
const heightLeft = (wrapper: HTMLElement, scrollBody: HTMLElement, totalHeight: number): number =>
  totalHeight - (wrapper.offsetHeight - scrollBody.offsetHeight)

/** Fits a table into a height, in which its rows then scroll. */
export function resizeScrollArea(tableId: string, totalHeight: number): void {
  const wrapper = wrapperOf(tableId)
  const scrollBody = scrollBodyOf(wrapper)
  if (wrapper && scrollBody) scrollBody.style.height = `${heightLeft(wrapper, scrollBody, totalHeight)}px`
}

/** Shows as many rows on a page as fit into a height, at least three. */
export function resizePagingArea(table: Api, tableId: string, totalHeight: number): void {
  const wrapper = wrapperOf(tableId)
  const scrollBody = scrollBodyOf(wrapper)
  const row = wrapper?.querySelector<HTMLElement>('tbody tr')
  if (!wrapper || !scrollBody || !row?.offsetHeight) return
  const header = wrapper.querySelector<HTMLElement>('thead tr')?.offsetHeight ?? 0
  const rows = Math.floor((heightLeft(wrapper, scrollBody, totalHeight) - header) / row.offsetHeight)
  table.page.len(Math.max(3, rows)).draw()
}
