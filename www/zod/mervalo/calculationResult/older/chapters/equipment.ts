/*
 * Fills the equipment panel with up to four lists of the result, each under its own heading, and
 * puts notes on the vehicle beneath them. `listsOf` pairs a list with its title and ids, `block`
 * cuts it in two, and `half` turns either part into a table. Nothing is kept between calls: the
 * panel is built anew from the current result.
 */
import { markup, type Markup } from '../../../../global/markup.ts'
import { chapterTable } from '../../../../global/templates.ts'
import { message } from '../../../../global/zavInstance.ts'
import { cellTable, fillChapter } from '../cells.ts'
import { resultData } from '../page.ts'
import type { EquipmentOrigin, EquipmentRecord, EquipmentRow } from './records.ts'

/** `cells` begins the ids of the left and the right cell. */
type List = [rows: EquipmentRow[] | undefined, titleKey: string, tableId: string, cells: string]

/**
 * The combined list borrows the `spEquipChTable` ids only while there is no list of special
 * equipment; with both, it takes `allEquipChTable`, so no id occurs twice. An empty special list
 * counts as present.
 */
const listsOf = (record: EquipmentRecord): List[] => [
  [record.listStandardEquipments, record.standardOrOptional ?? '', 'cprstandardOrOptionalEquipment', 'equipChTable'],
  [
    record.listSpecialEquipments,
    'vehicleRepair.lbl.calculationResultPageOptionalEquimpent',
    'crpOptionalEquipment',
    'spEquipChTable',
  ],
  [
    record.listStandardAndSpecialEquipments,
    'vehicleRepair.lbl.calculationResultPageStandardAndOptionalEquimpent',
    'crpStandardAndOptionalEquipment',
    record.listSpecialEquipments ? 'allEquipChTable' : 'spEquipChTable',
  ],
  [
    record.listAdditionalEquipments,
    'vehicleSelection.lbl.accessorieEquipment',
    'crpAccessorieEquipment',
    'addEquipChTable',
  ],
]

function half(id: string, rows: EquipmentRow[]) {
  const trs = rows
    .filter(({ caavKzAnzeige }) => caavKzAnzeige !== 1)
    .map(({ desc, caavAv }) => ({ class: 'iceZavTblCol7', tds: [{ html: desc }, { html: caavAv }] }))
  return {
    id,
    width: '50%',
    html: chapterTable({ border: '0', cellpadding: '0', cellspacing: '0', width: '100%', trs }),
  }
}

/** Hidden entries count when the list is halved. */
function block([rows, titleKey, id, cells]: List): Markup | undefined {
  if (!rows) return undefined
  // The left half gets one more than the rounded-down half: four rows are split 3 and 1, five rows
  // 3 and 2, a single row stays on the left. An empty list still gives its heading and two empty
  // halves.
  const onLeft = Math.floor(rows.length / 2) + 1
  const halves = [half(`${cells}Left`, rows.slice(0, onLeft)), half(`${cells}Right`, rows.slice(onLeft))]
  return markup`<h3 class="resultItemTitelLevel0">${message(titleKey)}</h3>${cellTable([halves], { id, role: 'presentation' })}`
}

function notes(vehicle: EquipmentOrigin): Markup {
  const subtype =
    vehicle.isVinRequestWithCommonSerialUniversalSubtypeC &&
    `.  ${message('vehiclerepair.lbl.vinActiveUniversalSubTypCSerialcalculation')}`
  const tip = markup`<p class="resultItemTitelLevel0">${message('vehiclerepair.lbl.tipZavEquipments')}</p>`
  const byVin = markup`<p class="resultItemTitelLevel0 chapterTip">${message('vehiclerepair.lbl.vinActive')}${subtype}</p>`
  // Both paragraphs are built beforehand, but only those whose flag is set get in, the tip before
  // the VIN note.
  return markup`${vehicle.showTipZavEquipments && tip}${vehicle.isVinRequest && byVin}`
}

export function renderEquipmentChapter(): void {
  const { equipment = {}, vehicle } = resultData()
  fillChapter('pnlEquipment', markup`${listsOf(equipment).map(block)}${vehicle && notes(vehicle)}`)
}
