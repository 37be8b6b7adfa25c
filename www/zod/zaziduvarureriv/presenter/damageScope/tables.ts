/*
 * Creates the DataTables of the damage scope tab and registers them in damageScope, where the
 * other modules find them. Each creator passes its columns to create(), which also notes them in
 * columnsShown for later resizing. The lacquer table is special: its columns depend on the current
 * lacquer method, so renewLacquerTable() compares them with those last drawn and rebuilds the
 * table when they differ.
 */
import type { Options } from 'datatables.net'
import { use } from '../../../modules.ts'
import { activityRelatedData, type LacquerMethod } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import {
  goodwillColumns,
  hailColumns,
  invalidColumns,
  lacquerColumns,
  materialColumns,
  removedColumns,
  spotColumns,
  workColumns,
} from './columns.ts'
import { damageScope, type Column, type ColumnName, type Columns, type DamageScope, type TableId } from './types.ts'

interface TableOfTab {
  id: TableId
  /** Message key. */
  title: string
  /**
   * The pattern admits only members of DamageScope that are named like a table creator, so a
   * misspelt name fails to compile.
   */
  create: Extract<keyof DamageScope, `create${string}PosTable`>
}

/** In the order of the page. */
export const tables: readonly TableOfTab[] = [
  { id: 'materialPos', title: 'zozavarudu.lbl.damageScope.material', create: 'createMaterialPosTable' },
  { id: 'workPos', title: 'zozavarudu.lbl.damageScope.work', create: 'createWorkPosTable' },
  { id: 'hailPos', title: 'vehicleRepair.lbl.hail', create: 'createHailPosTable' },
  { id: 'lacquerPos', title: 'vehicleRepair.lbl.lacquering', create: 'createLacquerPosTable' },
  { id: 'spotPos', title: 'vehicleRepair.lbl.spotRepair', create: 'createSpotPosTable' },
  {
    id: 'opelGoodwillPos',
    title: 'vehicleRepair.lbl.guaranteeGoodwillSystem',
    create: 'createOpelGoodwillPosTable',
  },
  {
    id: 'removedPos',
    title: 'zozavarudu.lbl.extentOfDamageRemovedPositions',
    create: 'createRemovedPosTable',
  },
  {
    id: 'invalidPos',
    title: 'zozavarudu.lbl.extentOfDamageNotAllowedItems',
    create: 'createInvalidPosTable',
  },
]

/** Of the tables that are there. */
const columnsShown: Partial<Record<TableId, Columns>> = {}

/**
 * A column goes by its name, or by its data where it has none. The answer is -1 if no column
 * matches.
 */
const placeOf = (columns: Columns, wanted: ColumnName): number =>
  columns.findIndex(({ name, data }) => (name ?? data) === wanted)

/** A table without rows is not shown, and one whose rows are cards has no columns. */
export function resizeTables(): void {
  for (const { id } of tables) {
    // Tables not yet created have no columns here and are skipped. Of the others, the first column
    // without a width is the one that stretches: widths 40, none, 60 give dynCol 1. The places of
    // the fixed columns are listed beside it.
    const columns = columnsShown[id]
    if (columns && document.querySelector(`#${id}Table > thead`)?.checkVisibility())
      use('zod.util.dataTableHelper').resizeColumns(`${id}Table`, {
        dynCol: columns.findIndex(({ width }) => !width),
        dynMinWidth: 50,
        dynMaxWidth: 400,
        fixedColumns: columns.flatMap(({ isFixed }, place) => (isFixed ? [place] : [])),
        maxAdd: 50,
      })
  }
}

/** The places of the columns by which a click on the header sorts. */
const orderOf = (columns: Columns, { thenBy = [] }: Column, place: number): number[] => [
  place,
  ...thenBy.map((name) => placeOf(columns, name)),
]

/**
 * Columns become options with their sort order spelled out: a column at place 2 with thenBy
 * ['type'], where type stands at place 0, gets orderData [2, 0], so rows with equal values are
 * ordered by type. Without other wishes a table starts sorted by type and can be edited.
 */
function create(id: TableId, columns: Columns, { isEditable = true, sortedBy = 'type' as ColumnName } = {}): void {
  const { createTable, addHeaderTooltips, addDblClick } = use('zod.util.dataTableHelper')
  columnsShown[id] = columns
  // The tab has one search field for all tables.
  const options: Options = {
    columns: columns.map((column, place) => ({ ...column, orderData: orderOf(columns, column, place) })),
    order: [[placeOf(columns, sortedBy), 'asc']],
    layout: { topEnd: null, bottomStart: null, bottomEnd: null },
  }
  const table = createTable<DamageScope['positions'][number]>(`${id}Table`, options)
  // The member's name is built from the id: 'workPos' gives $workPosTable. renewLacquerTable()
  // relies on this for the lacquer table.
  Object.assign(damageScope, { [`$${id}Table`]: table })
  damageScope.allTables[id] = table
  // Tables that are only read get neither header tooltips nor a double click.
  if (!isEditable) return
  addHeaderTooltips(`${id}Table`)
  const open = ({ target }: Event, rowId: string): void => {
    // Who ticks two boxes quickly, or one by mistake, wants to stay in the list.
    if (!(target as Element).closest('button, a')) damageScope.onDblClick(table.row(Number(rowId)).data()._index)
  }
  addDblClick(table, open, false)
}

/**
 * A method that is not listed gets the minimal columns.
 */
const columnsOfMethod: Partial<Record<LacquerMethod, keyof typeof lacquerColumns>> = {
  euro: 'getColumnsLacquerDefault',
  azt: 'getColumnsLacquerDefault',
  manufacturer: 'getColumnsLacquerDefault',
  cz: 'getColumnsLacquerCz',
  cesvimap: 'getColumnsLacquerCesvi',
}

const lacquerColumnsOfNow = (): Columns =>
  damageScope[columnsOfMethod[activityRelatedData.getLacquerMethod()] ?? 'getColumnsLacquerMin']()

/**
 * JSON leaves out functions, so column sets count as equal when all their other members agree.
 */
const describe = (columns: Columns): string => JSON.stringify(columns)
let lacquerColumnsShown = ''

/** The lacquer method can be changed while the tab is there. */
export function renewLacquerTable(): void {
  if (describe(lacquerColumnsOfNow()) === lacquerColumnsShown) return
  // The old table is taken down first, and then its leftover header and body are removed, so that
  // the new columns don't meet cells of the old ones.
  damageScope.$lacquerPosTable!.destroy()
  document.getElementById('lacquerPosTable')!.replaceChildren()
  damageScope.createLacquerPosTable()
}

/**
 * The column functions are called on each creation, not once on loading, so they can go by the
 * settings of that moment.
 */
export const tableCreators = {
  createMaterialPosTable: () => create('materialPos', materialColumns()),
  createWorkPosTable: () => create('workPos', workColumns()),
  createLacquerPosTable() {
    const columns = lacquerColumnsOfNow()
    // Noted on every creation, so that the next comparison is with what is really on the page.
    lacquerColumnsShown = describe(columns)
    create('lacquerPos', columns)
  },
  createSpotPosTable: () => create('spotPos', spotColumns()),
  createHailPosTable: () => create('hailPos', hailColumns()),
  createOpelGoodwillPosTable: () => create('opelGoodwillPos', goodwillColumns(), { sortedBy: 'processNumber' }),
  createRemovedPosTable: () => create('removedPos', removedColumns(), { isEditable: false }),
  createInvalidPosTable: () => create('invalidPos', invalidColumns(), { isEditable: false }),

  /** Room for a checkbox and a button under a finger. */
  getEditColWidth: () => (browserData.touch ? 92 : 76),
} satisfies Partial<DamageScope>
