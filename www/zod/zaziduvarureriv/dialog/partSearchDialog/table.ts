/*
 * Builds the result table of the part search on the given element and ties its events to the
 * shared dialog. Settings after the spread defaults win; language is spread once more, since
 * emptyTable alone would replace the default texts.
 */
import DataTable, { type Api, type Options } from 'datatables.net'
import { followRowKeys } from '../../../global/widgets/rowKeys.ts'
import { message } from '../../../global/zavInstance.ts'
import { dataTableHelper } from '../../util/dataTableHelper.ts'
import { cells, hitColumns, renderNames } from './columns.ts'
import { dialog } from './types.ts'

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
  followRowKeys(table)
  // These two handlers are read from dialog here, so they must be in place before the table is
  // created.
  table.on('select', dialog.selectExtEntry).on('deselect', dialog.deselectExtEntry)
  dataTableHelper.addDblClick(table, (event) => dialog.doubleclick(event))
  return table
}
