/** The positions as they were entered. */
import type { Markup } from '../../../../../global/markup.ts'
import { message } from '../../../../../global/zavInstance.ts'
import { asNumber, column, columns, widths } from '../../columns.ts'
import { formatters } from '../../formatters.ts'
import { resultData } from '../../page.ts'
import { gridBlock, resultGrid } from '../../resultGrid.ts'
import { cells, tableOf, titleCell, type Row } from '../plainTable.ts'

/**
 * Built anew for each filling, because the decimal places of the price come from the current
 * result. The sets share their column objects, so changing one in place would change it in each
 * set that holds it.
 */
function columnSets() {
  const { decimalPlaces } = resultData()
  // Setting `render` to undefined takes away the column's own renderer, so the process number
  // stands as plain text without a link.
  const [code, dvn, name] = [columns.repairCode(), columns.processNumber({ render: undefined }), columns.name()]
  const time = column('caprAnz', 'vehicleRepair.lbl.workingTime', widths.WIDTH_COL_WORK_TIME, 'right', asNumber())
  // The second `asNumber` is spread last and so replaces the plain format. For 1.5 of type 4 it
  // gives '▼ 1,50' instead of '1,50'.
  const timeWithKind = { ...time, ...asNumber(formatters.workInputFormatter) }
  const price = columns.pricePerUnit(asNumber(undefined, { decimalPlaces }))
  // Two pieces read '2,00' with two places and '2' with none.
  const count = (places: number) =>
    columns.count({ width: widths.WIDTH_COL_LACQUERPOINTS, ...asNumber(undefined, { decimalPlaces: places }) })
  const dents = column('cakpMass1', 'vehicleRepair.lbl.dentsCount', widths.WIDTH_COL_DENTS_COUNT, 'right')
  const size = column('cakpMass2', 'vehicleRepair.lbl.dentsSize', widths.WIDTH_COL_DENTS_SIZE, 'right')
  return {
    colModelDents: [code, dvn, name, dents, size],
    colModelDents_1: [code, dvn, name, dents],
    colModelManuellRpsInCadv: [code, dvn, name, timeWithKind, price, count(2), dents],
    colModelCadvCaravanData: [code, dvn, name, time, count(0), price],
    colModelManuellPositionsInCadv: [code, name, timeWithKind, price, count(0), dents],
  }
}

/** Each with its list, its columns, and what its table's id ends with. */
const enteredGrids = [
  ['manualDataRPs', 'colModelManuellRpsInCadv', 'ManuellRpsInCadv'],
  ['cadvCaravanData', 'colModelCadvCaravanData', 'CadvCaravanData'],
  ['manualPositionRPs', 'colModelManuellPositionsInCadv', 'ManuellPositionsInCadv'],
] as const
/**
 * The last entry is part of the ids in both `hailBlocks` and `fillProtocolGrids`, so the two have
 * to read it from here. The list for 13 gets the count of dents without their size.
 */
const hailGrids = [
  ['hailDamageProtocolDataJsonForCalcType1_10', 'colModelDents', 'HailDamage'],
  ['hailDamageProtocolDataJsonForCalcType1_13', 'colModelDents_1', 'HailDamageDtComm'],
  ['hailDamageProtocolDataJsonForCalcType1_14', 'colModelDents', 'HailDamageBvat'],
] as const

const titles = {
  protocolInputRPs: 'vehicleRepair.lbl.calculationResultPageProtocolRepairPositionsWithoutManuell',
  manualDataRPs: 'vehicleRepair.lbl.calculationResultPageProtocolRepairPositionsWithManuell',
  cadvCaravanData: 'vehicleRepair.lbl.calculationResultPageProtocolRepairPositionsCaravan',
  manualPositionRPs: 'vehicleRepair.lbl.calculationResultPageProtocolRepairPositionsManuell',
  protocolSupressedRPs: 'vehicleRepair.lbl.calculationResultPageProtocolRepairDeletedPositionsInCadv',
  protocolSupressedRPsWithText: 'vehicleRepair.lbl.calculationResultPageProtocolRepairDeletedPositionsInCadvWithText',
}

/** Its grids stay empty until `fillProtocolGrids`. */
export function renderProtocolRepairPosInCadv(): Markup {
  const { protocol = {} } = resultData()
  const title = (list: keyof typeof titles) => titleCell(message(titles[list]))
  // The type admits only the lists whose names begin with `protocol`, as these hold texts and not
  // rows for a grid. The title has a row to itself, and stays when the list is empty.
  const lines = (list: keyof typeof titles & `protocol${string}`): Row[] =>
    protocol[list] ? [[title(list)], ...protocol[list].map((line) => cells(line))] : []
  // Here title and grid share one row. A list that is null or undefined stands in for its row and
  // is dropped by `tableOf`.
  const grids = enteredGrids.map(
    ([list, , name]) =>
      protocol[list] && [title(list), ...cells(gridBlock(`pnlProtocol${name}`, `tblProtocol${name}`))],
  )
  // The order in which they are shown: entered without own values, the grids, then the deleted
  // ones without and with text.
  return tableOf(
    [
      ...lines('protocolInputRPs'),
      ...grids,
      ...lines('protocolSupressedRPs'),
      ...lines('protocolSupressedRPsWithText'),
    ],
    { class: 'protocolPositions' },
  )
}

/**
 * The condition is the same as in `fillProtocolGrids`, so that a hail grid to be filled finds its
 * block.
 */
export const hailBlocks = (): Markup[] =>
  hailGrids
    .filter(([list]) => resultData().protocol?.[list])
    .map(([, , name]) => gridBlock(`pnlCalculationResultProtocol${name}`, `tblProtocol${name}`))

/**
 * Requires the blocks from `renderProtocolRepairPosInCadv` and `hailBlocks` to be in the page
 * already.
 */
export function fillProtocolGrids(): void {
  const sets = columnSets()
  for (const [list, set, name] of [...enteredGrids, ...hailGrids]) {
    const rows = resultData().protocol?.[list]
    // An empty list passes as well, and its grid is made without rows.
    if (rows) resultGrid(`tblProtocol${name}`, sets[set], rows)
  }
}
