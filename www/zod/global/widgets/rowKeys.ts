import type { Api } from 'datatables.net'

/** The dialogs of both kinds leave Enter to an element with their class. */
const ownReturn = ['zidAdHandleReturn', 'calcResultHandleReturn']

/**
 * For a table in which a row can be selected. The arrow keys go through the rows, so that what follows stays one step of the tabulator
 * away; Enter and space select.
 */
export function followRowKeys(table: Api): void {
  const prepare = (): void => {
    for (const [index, row] of table.rows({ page: 'current' }).nodes().toArray().entries()) {
      row.tabIndex = index === 0 ? 0 : -1
      row.classList.add(...ownReturn)
    }
  }
  table.on('draw', prepare)
  prepare()
  table
    .table()
    .body()
    .addEventListener('keydown', (event) => {
      const row = event.target as HTMLElement
      if (row.dataset.rowid === undefined) return
      const neighbours: Record<string, Element | null> = {
        ArrowDown: row.nextElementSibling,
        ArrowUp: row.previousElementSibling,
      }
      const next = neighbours[event.key]
      if (next instanceof HTMLElement) next.focus()
      else if (event.key === 'Enter' || event.key === ' ') table.row(row).select()
      else return
      event.preventDefault()
    })
}
