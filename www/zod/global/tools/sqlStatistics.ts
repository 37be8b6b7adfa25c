/** The statements that the server ran, in one block of rows for each request. */
import { attribute, createElement, markup, type Markup } from '../markup.ts'
import { message } from '../zavInstance.ts'
import type { SqlFigures, SqlStatistics } from './records.ts'
import './tools.css'

/**
 * The row carries its figures along, so sorting reads them from `stat` and not from the text of
 * the cells.
 */
type StatementRow = HTMLTableRowElement & { stat: SqlFigures }

const sortLink = (caption: string, member: keyof SqlFigures, classes = ''): Markup =>
  markup`<th><a href="#" class="sortable ${classes}" data-member="${member}">${caption}</a></th>`

/**
 * The `#` column starts as ascending because showStatistics appends the statements numbered 1, 2,
 * 3. The first click on it therefore sorts descending.
 */
const emptyTable = markup`<table><thead><tr>
  <th>Request</th>${sortLink('#', 'count', 'Integer order-asc')}${sortLink('DB total', 'totalTimeTxt')}
  <th>Java code</th><th>Request</th><th>DB</th><td></td>
</tr></thead></table>`

/**
 * Draws a request and a statement alike; `kind` becomes the class by which sortStatements picks
 * its rows. A row without a Java time but with SQL shows a preview of the SQL instead, with the
 * full text as its title.
 */
function row(kind: 'request' | 'statement', figures: SqlFigures): StatementRow {
  const { request, count, totalTimeTxt, javaExecutionTimeTxt, netoRequestDurationTxt, db, stackTrace, debugSQL } =
    figures
  const code =
    !javaExecutionTimeTxt && debugSQL
      ? markup`<td colspan="2" class="sql" title="${debugSQL}">${zavInstance._extractSqlPreview(debugSQL)}</td>`
      : markup`<td>${javaExecutionTimeTxt}</td>`
  const stack = stackTrace && markup`<a class="btnIcon16 viewEntity"${attribute('title', stackTrace.join('\n'))}></a>`
  const element = createElement<HTMLTableRowElement>(
    markup`<tr class="${kind}"><td>${request}</td><td>${count}</td><td>${totalTimeTxt}</td>${code}<td>${netoRequestDurationTxt}</td><td>${db}</td><td>${stack}</td></tr>`,
  )
  return Object.assign(element, { stat: figures })
}

/** Each request keeps its statements below it. */
function sortStatements(table: HTMLTableElement, link: HTMLElement): void {
  // Has to be read before the loop below clears the classes. A column that is ascending turns
  // descending; any other one starts ascending.
  const direction = link.classList.contains('order-asc') ? -1 : 1
  for (const other of table.querySelectorAll('.sortable')) other.classList.remove('order-asc', 'order-desc')
  link.classList.add(direction > 0 ? 'order-asc' : 'order-desc')
  // Times are texts, so the leading number counts: "12.5 ms" sorts as 12.5.
  const valueOf = ({ stat }: StatementRow) => Number.parseFloat(String(stat[link.dataset.member as keyof SqlFigures]))
  for (const block of table.tBodies) {
    const rows = [...block.querySelectorAll<StatementRow>('.statement')]
    // append moves the existing rows to the end of their block. The request row isn't among them
    // and so stays first.
    block.append(...rows.toSorted((a, b) => direction * (valueOf(a) - valueOf(b))))
  }
}

/**
 * Looked up anew each time; whether the table is in the document tells showStatistics if the
 * dialog has to be opened.
 */
const findTable = () => document.querySelector<HTMLTableElement>('#sqlStatisticsDialog table')

function open(): HTMLTableElement {
  // Taken before the dialog is created, which may move the focus.
  const focused = document.activeElement
  zavInstance.createDlg('sqlStatisticsDialog', emptyTable, () => ({
    title: message('common.lbl.sqlStatisticsDialog'),
    modal: false,
    dialogClass: 'sqlStatistics',
    appendTo: document.body,
  }))
  // It opens by itself, while the user may be typing.
  if (focused instanceof HTMLElement && !focused.closest('nav')) focused.focus()
  const table = findTable()!
  // The listeners belong to the links of this one table, so each newly opened dialog needs its
  // own.
  for (const link of table.querySelectorAll<HTMLElement>('.sortable')) {
    link.addEventListener('click', (event) => {
      event.preventDefault()
      sortStatements(table, link)
    })
  }
  return table
}

/**
 * Without statistics this just makes sure that the dialog is there. Otherwise each call adds a
 * table body of its own, below those of earlier requests.
 */
export function showStatistics(statistics?: SqlStatistics): void {
  const table = findTable() ?? open()
  if (!statistics) return
  const { request, data } = statistics
  // The numbers start at 1 and go into copies, so the given records stay unchanged. Sorting by `#`
  // can thus restore the order in which the statements came.
  const statements = data.statements.map((statement, index) => row('statement', { ...statement, count: index + 1 }))
  table.createTBody().append(row('request', { ...data, request }), ...statements)
}
