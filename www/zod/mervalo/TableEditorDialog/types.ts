import type { RequestData } from '../../global/requests.ts'

export type RowAction = 'editGridRow' | 'delGridRow'
/** The row's place in the grid's data, or "new". */
export type RowIndex = number | string

export interface EditorOptions {
  /** Component, action and whatever else an edit sends besides the row; `delData` is that for a deletion. */
  editData?: RequestData
  delData?: RequestData
  /** What the question before a deletion calls the row; else its first text. */
  rowName?: string
  beforeShowForm?(rowIndex: RowIndex): void
  onInitializeForm?(dialogId: string): void
  /** Before the dialog moves to another row. */
  afterclickPgButtons?(direction: 'next' | 'prev', dialogId: string, rowIndex: number): void
  /** False with a message stops the submit. */
  beforeSubmit?(parameters: RequestData, dialogId: string): readonly [goesOn: boolean, message?: string] | undefined
  /** With `ajaxParams`, takes the place of the request; the caller then closes the dialog. */
  ajaxCall?(gridId: string, parameters: RequestData, dialogId: string, ajaxParams: object): unknown
  ajaxParams?: object
  /** The submit has been started. */
  afterShowForm?(dialogId: string): void
  /** The reply is a JSON text. */
  parseResult?: boolean
  /** Takes the place of filling the grid with the reply. */
  renderTable?(reply: unknown): void
  afterDoneFn?(reply: unknown): void
}
