/*
 * Assembles the damage scope presenter from its parts when the module is loaded. Start values and
 * method groups are copied onto the one damageScope object that types.ts exports, so modules that
 * already hold that object find the finished presenter in it. The methods reach each other and the
 * shared state through this object.
 */
import '../css/damageScope.css'
import { building } from './damageScope/building.ts'
import { editing } from './damageScope/editing.ts'
import { editRules } from './damageScope/editRules.ts'
import { fields } from './damageScope/fields.ts'
import { filterBar } from './damageScope/filterBar.ts'
import { filtering } from './damageScope/filtering.ts'
import { hailRows } from './damageScope/hailRows.ts'
import { inputCells } from './damageScope/inputCells.ts'
import { lacquerColumns } from './damageScope/columns.ts'
import { opening } from './damageScope/opening.ts'
import { rowCells } from './damageScope/rowCells.ts'
import { rows } from './damageScope/rows.ts'
import { saving } from './damageScope/saving.ts'
import { selection } from './damageScope/selection.ts'
import { noEdits, showing } from './damageScope/showing.ts'
import { tableCreators } from './damageScope/tables.ts'
import { textCells } from './damageScope/textCells.ts'
import { damageScope, type DamageScope } from './damageScope/types.ts'

// Later spreads win over earlier ones, so a member name must not occur in two groups. The check
// with satisfies makes the compiler complain as soon as a member of DamageScope is left out here.
Object.assign(damageScope, {
  element: null,
  displayed: false,
  positions: [],
  selectedTypes: [],
  allTables: {},
  $materialPosTable: null,
  $workPosTable: null,
  $hailPosTable: null,
  $lacquerPosTable: null,
  $spotPosTable: null,
  $opelGoodwillPosTable: null,
  $removedPosTable: null,
  $invalidPosTable: null,
  rowContexts: {},
  manualDescriptions: {},
  manualDescriptionsById: {},
  hailWork: {},
  hailLacquer: {},
  pressPosMethod: null,
  prePressPosMethod: null,
  iconSize: 24,
  ...noEdits(),
  ...building,
  ...showing,
  ...filterBar,
  ...filtering,
  ...rows,
  ...hailRows,
  ...tableCreators,
  ...lacquerColumns,
  ...rowCells,
  ...textCells,
  ...inputCells,
  ...fields,
  ...editRules,
  ...editing,
  ...selection,
  ...opening,
  ...saving,
} satisfies DamageScope)

export { damageScope }

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.damageScope': DamageScope
  }
}
