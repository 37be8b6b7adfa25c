import DataTable, { type Api, type Options } from 'datatables.net'
// Rows can be selected.
import 'datatables.net-select'
import { message } from '../../../global/zavInstance.ts'
import { loaded } from '../../../modules.ts'
import { formattingHelper } from '../formattingHelper.ts'
import { keepOrderWhileResizing, updateHeaderTooltips } from './header.ts'

const sortHint = (key: string): string => `: ${message(key)}`

/** What every table of the part selection begins with; callers lay their columns, order and switches over it. */
export function getDefaultOptions(): Options {
  const ascending = sortHint('vehicleRepair.lbl.tableSortAscending')
  return {
    data: [],
    autoWidth: false,
    paging: false,
    pagingType: 'simple_numbers',
    info: false,
    lengthChange: false,
    ordering: true,
    scrollCollapse: true,
    // A third click doesn't bring the first order back.
    columnDefs: [{ targets: '_all', orderSequence: ['asc', 'desc'] }],
    createdRow: (row, _data, index) => (row as HTMLElement).setAttribute('data-rowid', String(index)),
    // The table scrolls in its own cell, below the search field and above information and paging.
    classes: { layout: { ...DataTable.ext.classes.layout, tableCell: 'dataTables_zavScroll' } },
    layout: { topStart: null, topEnd: 'search', bottomStart: 'info', bottomEnd: 'paging' },
    headerCallback: (header) => keepOrderWhileResizing(header as HTMLElement),
    drawCallback: ({ tableWrapper }) => {
      updateHeaderTooltips(tableWrapper)
      loaded('zod.view.mainLayout')?.addTooltipEvents(tableWrapper as HTMLElement)
    },
    language: {
      emptyTable: message('common.lbl.emptyrecords'),
      zeroRecords: message('common.lbl.emptyrecords'),
      info: '_PAGE_ / _PAGES_',
      infoEmpty: '',
      infoFiltered: '(_MAX_)',
      paginate: { previous: '◀', next: '▶' },
      select: { rows: '' },
      search: formattingHelper
        .getSvgImage('buttons', 'btnSearch', null, 'zozavarudu.lbl.tableSearch', 'btnFlat24', 'fixed')
        .toString(),
      aria: {
        orderable: ascending,
        orderableRemove: ascending,
        orderableReverse: sortHint('vehicleRepair.lbl.tableSortDescending'),
      },
    },
  }
}

/** For modules that are loaded before the first table is needed, and so can't bring the library themselves. */
export const createTable = <Row>(tableId: string, options: Options): Api<Row> =>
  new DataTable(`#${tableId}`, { ...getDefaultOptions(), ...options }) as Api<Row>
