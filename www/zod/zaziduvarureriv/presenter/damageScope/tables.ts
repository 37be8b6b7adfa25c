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
import { damageScope, type Columns, type DamageScope, type TableId } from './types.ts'

interface TableOfTab {
  id: TableId
  /** Message key. */
  title: string
  create: Extract<keyof DamageScope, `create${string}PosTable`>
  /** The column that takes the free width, and those that never take any. */
  dynamic: number
  fixed: number[]
  /** Pixels that the other columns may grow by. */
  maxAdd?: number
}

/** In the order of the page. */
export const tables: readonly TableOfTab[] = [
  {
    id: 'materialPos',
    title: 'zozavarudu.lbl.damageScope.material',
    create: 'createMaterialPosTable',
    dynamic: 4,
    fixed: [0, 1, 2, 3, 6, 8, 9],
    maxAdd: 50,
  },
  {
    id: 'workPos',
    title: 'zozavarudu.lbl.damageScope.work',
    create: 'createWorkPosTable',
    dynamic: 4,
    fixed: [0, 1, 2, 3, 7],
    maxAdd: 50,
  },
  {
    id: 'hailPos',
    title: 'vehicleRepair.lbl.hail',
    create: 'createHailPosTable',
    dynamic: 3,
    fixed: [0, 1, 2],
    maxAdd: 50,
  },
  {
    id: 'lacquerPos',
    title: 'vehicleRepair.lbl.lacquering',
    create: 'createLacquerPosTable',
    dynamic: 4,
    fixed: [0, 1, 2, 3, 9],
    maxAdd: 50,
  },
  {
    id: 'spotPos',
    title: 'vehicleRepair.lbl.spotRepair',
    create: 'createSpotPosTable',
    dynamic: 4,
    fixed: [0, 1, 2, 3, 5],
  },
  {
    id: 'opelGoodwillPos',
    title: 'vehicleRepair.lbl.guaranteeGoodwillSystem',
    create: 'createOpelGoodwillPosTable',
    dynamic: 4,
    fixed: [0, 1, 2, 3, 5],
  },
  {
    id: 'removedPos',
    title: 'zozavarudu.lbl.extentOfDamageRemovedPositions',
    create: 'createRemovedPosTable',
    dynamic: 4,
    fixed: [0, 1, 2, 3],
    maxAdd: 50,
  },
  {
    id: 'invalidPos',
    title: 'zozavarudu.lbl.extentOfDamageNotAllowedItems',
    create: 'createInvalidPosTable',
    dynamic: 4,
    fixed: [0, 1, 2, 3],
    maxAdd: 50,
  },
]

/** A table without rows is not shown, and one whose rows are cards has no columns. */
export function resizeTables(): void {
  for (const { id, dynamic, fixed, maxAdd } of tables)
    if (document.querySelector(`#${id}Table > thead`)?.checkVisibility())
      use('zod.util.dataTableHelper').resizeColumns(`${id}Table`, {
        dynCol: dynamic,
        dynMinWidth: 50,
        dynMaxWidth: 400,
        fixedColumns: fixed,
        maxAdd,
      })
}

function create(id: TableId, columns: Columns, { isEditable = true, order = 1 } = {}): void {
  const { createTable, addHeaderTooltips, addDblClick } = use('zod.util.dataTableHelper')
  // The tab has one search field for all tables.
  const options: Options = {
    columns,
    order: [[order, 'asc']],
    layout: { topEnd: null, bottomStart: null, bottomEnd: null },
  }
  const table = createTable<DamageScope['positions'][number]>(`${id}Table`, options)
  Object.assign(damageScope, { [`$${id}Table`]: table })
  damageScope.allTables[id] = table
  if (!isEditable) return
  addHeaderTooltips(`${id}Table`)
  const open = ({ target }: Event, rowId: string): void => {
    // Who ticks two boxes quickly, or one by mistake, wants to stay in the list.
    if (!(target as Element).closest('button, a')) damageScope.onDblClick(table.row(Number(rowId)).data()._index)
  }
  addDblClick(table, open, false)
}

const columnsOfMethod: Partial<Record<LacquerMethod, keyof typeof lacquerColumns>> = {
  euro: 'getColumnsLacquerDefault',
  azt: 'getColumnsLacquerDefault',
  manufacturer: 'getColumnsLacquerDefault',
  cz: 'getColumnsLacquerCz',
  cesvimap: 'getColumnsLacquerCesvi',
}

const lacquerColumnsOfNow = (): Columns =>
  damageScope[columnsOfMethod[activityRelatedData.getLacquerMethod()] ?? 'getColumnsLacquerMin']()

const describe = (columns: Columns): string => JSON.stringify(columns)
let lacquerColumnsShown = ''

/** The lacquer method can be changed while the tab is there. */
export function renewLacquerTable(): void {
  if (describe(lacquerColumnsOfNow()) === lacquerColumnsShown) return
  damageScope.$lacquerPosTable!.destroy()
  document.getElementById('lacquerPosTable')!.replaceChildren()
  damageScope.createLacquerPosTable()
}

export const tableCreators = {
  createMaterialPosTable: () => create('materialPos', materialColumns()),
  createWorkPosTable: () => create('workPos', workColumns()),
  createLacquerPosTable() {
    const columns = lacquerColumnsOfNow()
    lacquerColumnsShown = describe(columns)
    create('lacquerPos', columns)
  },
  createSpotPosTable: () => create('spotPos', spotColumns()),
  createHailPosTable: () => create('hailPos', hailColumns()),
  createOpelGoodwillPosTable: () => create('opelGoodwillPos', goodwillColumns(), { order: 2 }),
  createRemovedPosTable: () => create('removedPos', removedColumns(), { isEditable: false }),
  createInvalidPosTable: () => create('invalidPos', invalidColumns(), { isEditable: false }),

  /** Room for a checkbox and a button under a finger. */
  getEditColWidth: () => (browserData.touch ? 92 : 76),
} satisfies Partial<DamageScope>
