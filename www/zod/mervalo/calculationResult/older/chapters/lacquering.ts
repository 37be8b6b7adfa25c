/*
 * Draws the paint chapter as a series of grids, from the main paint work to goodwill. `gridsOf`
 * describes the grids, taking their columns from the column builders and their rows through
 * `listed`, and `drawGrids` receives them together with an optional note. Whether a grid appears
 * depends on its flag in the record, not on whether rows were sent.
 */
import { markup } from '../../../../global/markup.ts'
import { resultData } from '../page.ts'
import { drawGrids, type ChapterGrid } from '../tables.ts'
import {
  flatColumns,
  goodwillColumns,
  mainColumns,
  manualColumns,
  spotRepairColumns,
  weightColumns,
} from './lacquering/columns.ts'
import type { LacqueringRecord } from './lacquering/records.ts'

/**
 * A flag that is not set is passed on in place of rows, and the grid is left out even if rows
 * exist. A set flag without rows gives an empty list, so the grid appears and says that it has no
 * records.
 */
const listed = (flag: boolean | undefined, rows: object[] | undefined): ChapterGrid['rows'] => flag && (rows ?? [])

function gridsOf(record: LacqueringRecord): ChapterGrid[] {
  // The main grid and the hail damage grid share these columns, so a change to them shows in both.
  const main = mainColumns(record)
  // The Cesvimap and the fully manual grid share one set, and either flag brings the level name
  // into both. The CZ grid has a set of its own, ruled by `hasCzManualItemNumber` alone.
  const manual = manualColumns(record, record.hasCesvimapManualItemNumber || record.hasFullyManualItemNumber)
  return [
    {
      blockId: 'calculationResultLacqueringLacquer',
      tableId: 'tblLacquering',
      rows: listed(record.hasLacquering, record.lacqueringData),
      columns: main,
    },
    {
      blockId: 'calculationResultLacqueringCzManual',
      tableId: 'tblLacqueringCzManual',
      rows: listed(record.hasCzManualLacquering, record.czManualLacqueringData),
      columns: manualColumns(record, record.hasCzManualItemNumber),
    },
    {
      blockId: 'calculationResultLacqueringCesvimapManual',
      tableId: 'tblLacqueringCesvimapManual',
      rows: listed(record.hasCesvimapManualLacquering, record.cesvimapManualLacqueringData),
      columns: manual,
    },
    {
      blockId: 'calculationResultLacqueringFullyManual',
      tableId: 'tblLacqueringFullyManual',
      rows: listed(record.hasFullyManualLacquering, record.fullyManualLacqueringData),
      columns: manual,
    },
    {
      blockId: 'calculationResultCesvimapAmounts',
      tableId: 'tblLacquerCesvimapAmounts',
      title: 'vehicleRepair.lbl.material',
      // Not every calculation weighs the material.
      rows: listed(
        record.lacquerMethod === 'CESVIMAP' && record.hasLacquering && Boolean(record.cesvimapLacquerAmounts?.length),
        record.cesvimapLacquerAmounts,
      ),
      columns: weightColumns(),
    },
    {
      blockId: 'pnlCalculationResultLacqueringHailDamage',
      tableId: 'tblLacqueringHailDamage',
      title: 'vehicleRepair.lbl.hailDamagePrePress',
      rows: listed(record.hasHailDamageLacquering, record.hailDamageLacqueringData),
      columns: main,
    },
    {
      blockId: 'calculationResultLacqueringSpotRepair',
      tableId: 'tblSpotRepair',
      title: 'vehicleRepair.lbl.spotRepair',
      rows: listed(record.hasSpotRepair, record.spotRepairData),
      columns: spotRepairColumns(record),
    },
    {
      blockId: 'calculationResultLacqueringLacquerFlatList',
      tableId: 'tblLacquerFlatList',
      title: 'vehicleRepair.lbl.lacquerFlatList',
      rows: listed(record.hasLacquerFlatList, record.lacquerFlatListData),
      columns: flatColumns(record),
    },
    {
      blockId: 'pnlCalculationResultMaterialGoodwillSystem',
      tableId: 'tblMaterialGoodwillSystem',
      title: 'vehicleRepair.lbl.guaranteeGoodwillSystem',
      rows: listed(record.hasGuaranteeGoodwillData, record.guaranteeGoodwillData),
      columns: goodwillColumns(record),
    },
  ]
}

export function renderLacqueringChapter(): void {
  const { lacquering: record = {} } = resultData()
  // The disclaimer belongs to CZ; with another method it is ignored even when the record carries
  // one, and an empty one gives no paragraph.
  const disclaimer = record.lacquerMethod === 'CZ' && record.disclaimerCZ
  const note = disclaimer && markup`<p class="lblSpan">${disclaimer}</p>`
  drawGrids('pnlLacquering', 'pnlCalculationResultLacquering', gridsOf(record), note)
}
