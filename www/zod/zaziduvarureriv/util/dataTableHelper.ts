import '../css/tables.css'
import { addHeaderTooltips, resizeColumns } from './dataTableHelper/header.ts'
import { createTable, getDefaultOptions } from './dataTableHelper/options.ts'
import { renderers } from './dataTableHelper/renderers.ts'
import { addDblClick, onDblClick, resizePagingArea, resizeScrollArea } from './dataTableHelper/rows.ts'
import { addSearchClearButton } from './dataTableHelper/search.ts'

/**
 * The tables of the part selection: `new DataTable('#id', { ...getDefaultOptions(), columns })`, with `DataTable` from
 * `datatables.net`. The other members work on a table that was made so.
 */
export const dataTableHelper = {
  getDefaultOptions,
  createTable,
  addHeaderTooltips,
  addSearchClearButton,
  resizeColumns,
  addDblClick,
  onDblClick,
  resizeScrollArea,
  resizePagingArea,
  ...renderers,
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.util.dataTableHelper': typeof dataTableHelper
  }
}
