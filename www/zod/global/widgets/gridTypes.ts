import type { Api, Options } from 'datatables.net'
import type { Markup } from '../markup.ts'

/** What the row editor needs to know of a field. */
interface EditOptions {
  required?: boolean
  maxlength?: number
  /** The entries of a select, as pairs of value and text or as ready options. */
  value?: readonly (readonly [value: string | number, text: string])[] | ((current: unknown) => Markup)
  dataEvents?: { type: string; fn(event: Event): void }[]
}

export interface GridColumn<Row> {
  /** The member of the row. */
  data?: string | null
  title?: string | Markup
  /** A text is shown as text. */
  render?(data: never, purpose: string, row: Row, meta: never): Markup | string | number | null | undefined
  /** For the page's formatters, such as `btnFormatterDT` and `numberFormatterDT`. */
  formatoptions?: object
  name?: string
  className?: string
  width?: string
  visible?: boolean
  orderable?: boolean
  /** The columns by which a click on this one sorts. */
  orderData?: number[]
  searchable?: boolean

  /** Makes it a field of the row editor, where it is visible too. */
  editable?: boolean
  edittype?: 'text' | 'checkbox' | 'select'
  editoptions?: EditOptions
}

/** All other options are the library's. */
export interface GridOptions<Row> extends Omit<Options, 'columns' | 'data' | 'columnDefs'> {
  columns: readonly GridColumn<Row>[]
  rows?: readonly Row[]
  /** Pixels; further rows scroll below the header. */
  maxHeight?: number
  /** Stands above the table. */
  toolbar?: Markup
  emptyText?: string
}

export interface Grid<Row> {
  api: Api<Row>
  columns: readonly GridColumn<Row>[]
  /** In the order in which they were given, also those that a search hides. */
  rows(): Row[]
  setRows(rows: readonly Row[]): void
  /** The place among `rows()` of the row that holds the element; -1 for none. */
  indexOf(element: Element): number
}
