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
import { manualTable as tab, noEdits, type ManualTable } from './manualTable/types.ts'
import { workNumbers } from './manualTable/workNumbers.ts'

const firstState = { element: null, displayed: false, positions: {}, processNames: {}, selectedTypes: [] }

export const manualTable: ManualTable = Object.assign(
  tab,
  firstState,
  noEdits(),
  building,
  contents,
  showing,
  filtering,
  newRows,
  order,
  editing,
  selection,
  saving,
  workNumbers,
)

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.manualTable': ManualTable
  }
}
