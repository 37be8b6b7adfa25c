import DataTable, { type Api, type Options } from 'datatables.net'
// Rows can be selected.
import 'datatables.net-select'
import { textsOf } from '../cellFormatters.ts'
import '../grid.css'
import { createElement, escapeMarkup, Markup, markup } from '../markup.ts'
import { colon, message } from '../zavInstance.ts'
import type { Grid, GridColumn, GridOptions } from './gridTypes.ts'
import { followRowKeys } from './rowKeys.ts'

const sortHint = (key: string): string => `${colon()} ${message(key)}`

/** What every grid begins with; callers lay their columns, order and switches over it. */
export function gridDefaults(): Options {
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
    language: {
      emptyTable: message('common.lbl.emptyrecords'),
      zeroRecords: message('common.lbl.emptyrecords'),
      info: '_PAGE_ / _PAGES_',
      infoEmpty: '',
      infoFiltered: '(_MAX_)',
      paginate: { previous: '◀', next: '▶' },
      select: { rows: '' },
      search: message('zozavarudu.lbl.tableSearch'),
      aria: {
        orderable: ascending,
        orderableRemove: ascending,
        orderableReverse: sortHint('vehicleRepair.lbl.tableSortDescending'),
      },
    },
  }
}

/** The library takes every text for markup. A column is sorted by its data, and searched by what it shows unless that is markup. */
function safeColumn<Row>({ render, title, ...column }: GridColumn<Row>): object {
  return {
    data: null,
    defaultContent: '',
    ...column,
    title: markup`${title}`.toString(),
    render(data: never, purpose: string, row: Row, meta: never): unknown {
      const isShown = purpose === 'display' || purpose === 'filter' || !column.data
      const drawn: unknown = render && isShown ? render(data, purpose, row, meta) : data
      if (purpose === 'display' && drawn instanceof Markup) return drawn.toString()
      const value: unknown = drawn instanceof Markup ? data : drawn
      if (typeof value === 'object') return Array.isArray(value) ? escapeMarkup(textsOf(value).join(', ')) : ''
      return typeof value === 'string' ? escapeMarkup(value) : value
    },
  }
}

const grids = new WeakMap<Element, unknown>()

export function gridOf<Row = Record<string, unknown>>(tableId: string): Grid<Row> | undefined {
  const table = document.getElementById(tableId)
  return table ? (grids.get(table) as Grid<Row> | undefined) : undefined
}

/** Makes a table of the page a grid, in place of the one that it may have been. Searching is off unless it is asked for. */
export function createGrid<Row>(table: HTMLTableElement, options: GridOptions<Row>): Grid<Row> {
  const { columns, rows = [], maxHeight, toolbar, emptyText, ...more } = options
  const defaults = gridDefaults()
  if (DataTable.isDataTable(table)) {
    new DataTable(table).destroy()
    // The library would take the old head and cells for the new grid's.
    table.replaceChildren()
  }
  const api = new DataTable(table, {
    ...defaults,
    searching: false,
    order: [],
    layout: {
      ...defaults.layout,
      topStart: toolbar ? createElement(markup`<div class="gridToolbar">${toolbar}</div>`) : null,
    },
    language: { ...defaults.language, ...(emptyText && { emptyTable: escapeMarkup(emptyText) }) },
    ...more,
    data: rows,
    columns: columns.map(safeColumn),
  } as Options) as Api<Row>
  const container = api.table().container()
  container.classList.add('webGrid')
  if (more.select) followRowKeys(api as Api)
  if (maxHeight) container.style.setProperty('--max-height', `${maxHeight}px`)

  const grid: Grid<Row> = {
    api,
    columns,
    rows: () => api.rows({ order: 'index' }).data().toArray() as Row[],
    setRows: (next) =>
      void api
        .clear()
        .rows.add([...next])
        .draw(false),
    indexOf(element) {
      let row = element.closest('tr')
      while (row && row.closest('table') !== table) row = row.parentElement!.closest('tr')
      return row && api.row(row).any() ? (api.rows({ order: 'index' }).nodes().toArray() as Element[]).indexOf(row) : -1
    },
  }
  grids.set(table, grid)
  return grid
}
