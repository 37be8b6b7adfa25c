/*
 * Assembles the shared manualTable object from its start state and the method groups of the
 * imported modules, then exports it and adds its type to the Modules interface. The groups call
 * each other through this object, so its methods can be used only once the assignment below has
 * run.
 */
import '../../global/grid.css'
import '../css/tables.css'
import '../css/damageScope.css'
import '../css/manualTable.css'
import { building } from './manualTable/building.ts'
import { contents } from './manualTable/columns.ts'
import { editing } from './manualTable/editing.ts'
import { filtering } from './manualTable/filtering.ts'
import { newRows } from './manualTable/newRows.ts'
import { order } from './manualTable/order.ts'
import { saving } from './manualTable/saving.ts'
import { selection } from './manualTable/selection.ts'
import { showing } from './manualTable/showing.ts'
import { manualTable, noEdits, type ManualTable } from './manualTable/types.ts'
import { workNumbers } from './manualTable/workNumbers.ts'

// Where two groups hold the same name, the later spread wins without a warning.
Object.assign(manualTable, {
  element: null,
  displayed: false,
  positions: {},
  processNames: {},
  selectedTypes: [],
  ...noEdits(),
  ...building,
  ...contents,
  ...showing,
  ...filtering,
  ...newRows,
  ...order,
  ...editing,
  ...selection,
  ...saving,
  ...workNumbers,
} satisfies ManualTable)

export { manualTable }

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.manualTable': ManualTable
  }
}
