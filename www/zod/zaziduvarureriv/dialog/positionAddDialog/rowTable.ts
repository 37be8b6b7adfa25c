/** The table of a tab: buttons in the first column, a search field above. */
import type { Api, Options } from 'datatables.net'
import { firstTapsOnly } from '../../../global/doubleTap.ts'
import type { Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { browserData } from '../../model/browserData.ts'
import { dataTableHelper } from '../../util/dataTableHelper.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { dialog } from './types.ts'

const rowButtons = {
  addPos: ['btnAdd', 'vehicleRepair.lbl.positions.add'],
  editPos: ['btnEdit', 'vehicleRepair.lbl.positions.edit'],
  removePos: ['btnRemove', 'vehicleRepair.lbl.positions.delete'],
} as const

export function createRowButton(kind: keyof typeof rowButtons, name: string, index: number): Markup {
  const [icon, title] = rowButtons[kind]
  const cssClass = `btnFlat${browserData.touch ? 32 : 24} ${kind}`
  return formattingHelper.getSvgImage('buttons', icon, { id: `${kind}${name}${index}`, title, cssClass })
}

export interface Column<Row> {
  data: (keyof Row & string) | null
  /** A message key. */
  title: string
  width?: string
  className: string
  render(value: never, purpose: string, row: Row): unknown
}

export const repairCodeColumn = {
  title: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.rc',
  width: '30px',
  className: 'dt-center',
  render: dataTableHelper.renderRepairCode,
}

export interface TableLayout<Row> {
  orderOfButtons: number[]
  /** Those behind the buttons, each with the columns by which a click on it sorts. */
  columns: [Column<Row>, orderData: number[]][]
  firstOrder: number
}

interface RowTable<Row> extends TableLayout<Row> {
  id: string
  data?: readonly Row[]
  emptyText?: string
  createButtons(row: Row, index: number): Markup
  /** What the column of the buttons is sorted by. */
  rankOf(row: Row): number
  /** Also for a double click on the row. */
  edit(row: Row): void
  remove(row: Row): void
}

export function initRowTable<Row>({ id, data = [], emptyText, edit, remove, ...layout }: RowTable<Row>): Api<Row> {
  const buttons = {
    data: null,
    className: 'dt-center zidAdRowButtons',
    width: dialog.getEditButtonWidth(),
    orderData: layout.orderOfButtons,
    searchable: false,
    render: (_: unknown, purpose: string, row: Row, place: { row: number }) =>
      purpose === 'display' ? layout.createButtons(row, place.row) : layout.rankOf(row),
  }
  const table = dataTableHelper.createTable<Row>(id, {
    data: [...data],
    select: { style: 'single', info: false },
    order: [[layout.firstOrder, 'asc']],
    columns: [
      buttons,
      ...layout.columns.map(([column, orderData]) => ({
        ...column,
        title: message(column.title),
        orderData,
        defaultContent: '',
        // For a phone, where rows may be cards without a header.
        createdCell: (cell: HTMLElement) => cell.setAttribute('data-label', message(column.title)),
      })),
    ],
    language: { ...dataTableHelper.getDefaultOptions().language, ...(emptyText && { emptyTable: emptyText }) },
  } as Options)
  dataTableHelper.addHeaderTooltips(id)
  dataTableHelper.addSearchClearButton(id)
  const element = table.table().node() as HTMLElement
  const isFirstTap = firstTapsOnly()
  element.addEventListener('click', (event) => {
    const button = (event.target as Element).closest('.addPos, .editPos, .removePos')
    if (!button || event.detail > 1) return
    const row = table.row(button.closest('tr')!).data()
    if (!button.matches('.removePos')) edit(row)
    // The second tap would hit the row that has moved up.
    else if (isFirstTap(event)) remove(row)
  })
  dataTableHelper.addDblClick(table as Api, ({ target }, rowId) => {
    if (!(target as Element).closest('button')) edit(table.row(Number(rowId)).data())
  })
  return table
}
