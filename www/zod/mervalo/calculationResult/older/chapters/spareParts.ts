/*
 * Shows the spare parts in up to three tables, for the main list, maintenance and hail damage,
 * with a block on wear if the record asks for it. The chapter's markup is written first and the
 * tables are then filled through their ids. Both steps go through the same array of lists, which
 * ties together the flag, the rows and the ids. Parts in the main table may unfold, and the search
 * buttons lead back to the page through an action registered at the end.
 */
import { defineActions } from '../../../../global/actions.ts'
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { cellTable, fillChapter, pair } from '../cells.ts'
import { asNumber, column, columns, widths, type ResultColumn } from '../columns.ts'
import { formatters } from '../formatters.ts'
import { grids } from '../grids.ts'
import { resultData, resultPage } from '../page.ts'
import { gridBlock } from '../resultGrid.ts'
import { foldColumn } from './spareParts/combinations.ts'
import type { SparePartRecord } from './spareParts/records.ts'

/**
 * The three value members name the fields of a row in the order in which the search action unpacks
 * them: text, code, dvn. The read-only state is read while the column is made, so columns have to
 * be made anew for each rendering.
 */
const searchColumn = (visible: boolean): ResultColumn =>
  column('editEtn', '', widths.WIDTH_COL_FIND_PROCESS_NUMBER, 'center', {
    visible,
    render: formatters.btnSearchFormatter,
    formatoptions: {
      click: 'searchPart',
      valueColname: 'capmEtSearch',
      valueColname2: 'cakpRc',
      valueColname3: 'cakpDvn',
      disabledFlag: 'isInCadv',
      isReadonly: resultData().isReadonly,
      cssClass: 'viewEntity btnSearch',
      titleMsg: message('vehicleRepair.lbl.sparePartNumber'),
    },
  })

/**
 * Both members are numbers and need a format, unlike the other amounts of a part, which come as
 * texts. Only the percentage uses the formatter for values with a manual flag.
 */
function wearColumns(): ResultColumn[] {
  const marked = asNumber(formatters.numberWithManualFlagFormatter)
  return [
    column('cakpMass2', 'vehicleRepair.lbl.wearPercent', widths.WIDTH_COL_LACQUER_PER_UNIT, 'right', marked),
    column('cakpMass3', 'vehicleRepair.lbl.wearApplied', widths.WIDTH_COL_TOTAL, 'right', asNumber()),
  ]
}

/**
 * With hideEtn the part number and its search stay in the array but are invisible, so the other
 * columns keep their positions. Wear goes after the total.
 */
const getCalculationResultSparePartGridData = ({ hideEtn, hasWearCalculation }: SparePartRecord): ResultColumn[] => [
  columns.select(),
  columns.repairCode(),
  columns.processNumber(),
  columns.partNumber({ visible: !hideEtn }),
  searchColumn(!hideEtn),
  columns.name(),
  columns.count(),
  columns.pricePerUnit(),
  columns.total('cakpBetrGesK'),
  ...(hasWearCalculation ? wearColumns() : []),
]

/** `name` ends the ids of block and table. */
const lists = [
  { name: 'Main', flag: 'hasSparePart', rows: 'sparePartData', title: undefined },
  {
    name: 'Maintenance',
    flag: 'hasMaintenanceSparePart',
    rows: 'maintenanceSparePartData',
    title: 'vehicleRepair.lbl.maintenance',
  },
  {
    name: 'HailDamage',
    flag: 'hasHailDamageSparePart',
    rows: 'hailDamageSparePartData',
    title: 'vehicleRepair.lbl.hailDamagePrePress',
  },
] as const

/**
 * Both pairs of label and value share a single table row.
 */
function wearBlock({ wearTyre, wearComponent }: SparePartRecord): Markup {
  const row = [...pair('vehicleRepair.lbl.tyres', wearTyre), ...pair('vehicleRepair.lbl.component', wearComponent)]
  return markup`<div id="pnlCalculationResultVehicle" class="resultBlock">
    <h3 class="resultItemTitelLevel0">${message('vehicleRepair.lbl.wear')}</h3>
    ${cellTable([row], { id: 'tblSparePartsWearCalc', class: 'vehicle iceZavTbl' })}
  </div>`
}

export function renderSparePartsChapter(): void {
  const { sparePart: record = {}, isReadonly } = resultData()
  // The main block is placed even without its flag, while the other two need theirs. Its table is
  // then left unfilled, because the loop below checks the flag for all three.
  const blocks = lists
    .filter(({ name, flag }) => name === 'Main' || record[flag])
    .map(({ name, title }) => gridBlock(`pnlCalculationResultSparePart${name}`, `tblSparePart${name}`, title))
  fillChapter(
    'pnlSparePart',
    markup`<div id="pnlCalculationResultSparePart">${blocks}${record.hasWearCalculation && wearBlock(record)}</div>`,
  )
  // Has to follow fillChapter, which puts the tables with these ids on the page.
  for (const { name, rows } of lists.filter(({ flag }) => record[flag])) {
    // Only the main list can unfold, because fold looks up its rows in that table alone. A
    // read-only page gets no fold column even if there are contained parts.
    const folds = name === 'Main' && record.hasSparePartForSubgrid && !isReadonly
    grids.reloadTable(`#tblSparePart${name}`, `#pnlCalculationResultSparePart${name}`, record[rows], {
      columns: [...(folds ? [foldColumn()] : []), ...getCalculationResultSparePartGridData(record)],
    })
  }
}

// The id of the surrounding table goes along, so the page can tell which of the lists was clicked.
// Text, code and index are turned into strings, while dvn is passed on as it is.
defineActions({
  'olderResult.searchPart': ([text, code, dvn, index], { element }) =>
    resultPage().searchPart(String(text), String(code), dvn as number, String(index), element.closest('table')!.id),
})
