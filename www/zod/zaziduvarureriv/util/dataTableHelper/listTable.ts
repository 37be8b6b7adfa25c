import type { Api, Options } from 'datatables.net'
import 'datatables.net-select'
import { markup, setMarkup } from '../../../global/markup.ts'
import { dataTableHelper } from '../dataTableHelper.ts'

export interface ListColumn<Row> {
  title?: string
  data: (keyof Row & string) | null
  width?: string
  className?: string
  searchable?: boolean
  orderable?: boolean
  orderData?: number[]
  /** "display" asks for the cell's markup, any other purpose for what is sorted and searched. */
  render(data: never, purpose: string, row: Row): unknown
}

type ListOptions<Row> = Omit<Options, 'columns'> & { columns: ListColumn<Row>[] }

/** Fills an element of the page with a table of all rows, without pages. */
export function showListTable<Row>(holder: HTMLElement, id: string, rows: Row[], options: ListOptions<Row>): Api<Row> {
  setMarkup(holder, markup`<table id="${id}" class="dataTable stripe" style="width: 100%"></table>`)
  const table = dataTableHelper.createTable<Row>(
    holder.firstElementChild as HTMLElement,
    {
      paging: false,
      info: false,
      ...options,
      data: rows,
      columns: options.columns.map((column) => ({ defaultContent: '', ...column })),
    } as Options,
  )
  dataTableHelper.addSearchClearButton(id)
  return table
}
