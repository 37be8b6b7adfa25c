/** It only sorts, so it does without the grid library, which would be a third of the page's script. */
import { action, defineActions } from '../../global/actions.ts'
import '../../global/grid.css'
import { attribute, markup, setMarkup, type Markup } from '../../global/markup.ts'
import { pageData } from '../../global/pageFrame.ts'
import { isWebAddress } from '../../global/webAddress.ts'
import { message } from '../../global/zavInstance.ts'
import { page } from './page.ts'
import type { AttachmentRow } from './records.ts'

/**
 * Each name serves three times: as the field of the row, as the end of the message key and in the
 * button's id. A new column has to fit all of them.
 */
type Column = 'description' | 'docType'

/**
 * The last list in the order it was given. Sorting works on a copy.
 */
let rows: AttachmentRow[] = []
/**
 * Undefined until a heading is clicked. It outlasts new rows, so a list that arrives after a
 * deletion is shown in the chosen order.
 */
let order: { column: Column; isAscending: boolean } | undefined

const button = (tooltip: string, cssClass: string, mode: string): Markup =>
  page().getChangeBtn(message(tooltip), cssClass, ['printAndSend.attachment', mode], pageData().isReadOnly)

function head(column: Column, width?: number): Markup {
  // False for a column that is not sorted, which then gets neither class nor `aria-sort`.
  // Otherwise "asc" is completed to "ascending" in the markup.
  const direction = order?.column === column && (order.isAscending ? 'asc' : 'desc')
  const state = direction && markup` class="dt-ordering-${direction}" aria-sort="${direction}ending"`
  return markup`<th scope="col"${state}${attribute('width', width)}>
    <button type="button" id="sortBy_${column}" class="dt-column-header"${action('printAndSend.sort', column)}>
      <span class="dt-column-title">${message(`common.lbl.${column}`)}</span><span class="dt-column-order"></span>
    </button>
  </th>`
}

/**
 * A link that `isWebAddress` turns down, such as one that starts with `javascript:`, leaves the
 * plain type with nothing to click.
 */
const download = ({ docType, link }: AttachmentRow): Markup | string =>
  isWebAddress(link)
    ? markup`<a href="${link}" target="_blank" rel="noopener"><span class="btnDownload btnIcon16"></span>${docType}</a>`
    : docType

const line = (row: AttachmentRow): Markup => markup`<tr data-id="${row.id}">
  <td class="dt-center">${button('vehicleRepair.lbl.deleteAttachment', 'deleteEntity', 'delete')}</td>
  <td>${row.description}</td>
  <td>${download(row)}</td>
</tr>`

function sorted(): AttachmentRow[] {
  if (!order) return rows
  const { column, isAscending } = order
  // `compare` comes bound to its collator, so it can be taken out and used alone. `numeric` puts
  // "Scan 9" before "Scan 10".
  const { compare } = new Intl.Collator(page().langID, { numeric: true })
  return rows.toSorted((a, b) => compare(a[column], b[column]) * (isAscending ? 1 : -1))
}

/**
 * Without an argument it redraws the rows it has. The whole content of the table is replaced,
 * including the headings and their buttons.
 */
export function drawAttachmentTable(next = rows): void {
  rows = next
  const none = message(pageData().isReadOnly ? 'common.lbl.emptyrecords' : 'vehicleRepair.lbl.noAttachments')
  setMarkup(
    document.getElementById('tblAttachments')!,
    markup`<thead><tr>
      <th class="dt-center" width="22">${button('vehicleRepair.lbl.uploadAttachment', 'newEntity', 'new')}</th>
      ${head('description')}${head('docType', page().WIDTH_COL_DOC_TYPE)}
    </tr></thead>
    <tbody>${rows.length > 0 ? sorted().map(line) : markup`<tr><td class="dt-empty" colspan="3">${none}</td></tr>`}</tbody>`,
  )
}

defineActions({
  'printAndSend.sort'([name]) {
    const column = name as Column
    // The first click on a column sorts it ascending, the second on the same column descending,
    // the third ascending again. Changing the column starts with ascending.
    order = { column, isAscending: order?.column !== column || !order.isAscending }
    drawAttachmentTable()
    // The clicked button was replaced by the redraw and the focus went with it; this sets it on
    // the new one for keyboard users.
    document.getElementById(`sortBy_${column}`)!.focus()
  },
})
