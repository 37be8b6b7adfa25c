import DataTable, { type Api, type Options } from 'datatables.net'
import { message } from '../../../global/zavInstance.ts'
import { dataTableHelper } from '../../util/dataTableHelper.ts'
import { cells, hitColumns, renderNames } from './columns.ts'
import { dialog } from './types.ts'

/** The arrow keys go through the hits, so that the buttons below stay one step of the tabulator away; Enter and space select. */
function followKeys(element: HTMLElement, table: Api): void {
  table.on('draw', () => {
    for (const [index, row] of table.rows().nodes().toArray().entries()) {
      row.tabIndex = index === 0 ? 0 : -1
      row.classList.add('zidAdHandleReturn')
    }
  })
  element.addEventListener('keydown', (event) => {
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

export function createTable(element: HTMLElement): Api {
  const defaults = dataTableHelper.getDefaultOptions()
  const table = new DataTable(element, {
    ...defaults,
    searching: false,
    select: { style: 'single', toggleable: false },
    columns: hitColumns({ ...cells, formatNames: renderNames, formatPartNos: dataTableHelper.renderString }),
    order: [[1, 'asc']],
    language: { ...defaults.language, emptyTable: message('zozavarudu.lbl.partSearch.nothingFound') },
  } as Options)
  followKeys(element, table)
  table.on('select', dialog.selectExtEntry).on('deselect', dialog.deselectExtEntry)
  dataTableHelper.addDblClick(table, (event) => dialog.doubleclick(event))
  return table
}
