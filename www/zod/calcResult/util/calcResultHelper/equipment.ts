/** The equipment of the vehicle, as a table that can be sorted. */
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import type { GridColumn } from '../../../global/widgets/gridTypes.ts'
import { message } from '../../../global/zavInstance.ts'
import type { EquipmentEntry, ResultBlock, ResultTree } from '../../model/records.ts'
import { renderElement } from './walk.ts'

type Value = string | number | null | undefined
/**
 * The purpose says what the grid wants the value for: "display" asks for what is seen and "sort"
 * for what is compared. Other purposes get the plain value.
 */
type CellRenderer = (value: Value, purpose: string, row: EquipmentEntry) => Markup | Value

/** For a field with a few known values: they sort in the order of the list, all others after them. */
const byList =
  (firstRank: number, other: string, ...known: [value: string, show: () => Markup | string][]): CellRenderer =>
  (value, purpose) => {
    const place = known.findIndex(([own]) => own === value)
    // With a first rank of 1 the values S, X and Z sort as 1, 2 and 3, and anything else as 4.
    // Sorting by the shown text would follow the language instead.
    if (purpose === 'sort') return firstRank + (place < 0 ? known.length : place)
    // An unknown value has place -1, where the list holds nothing, so the other text is shown.
    return purpose === 'display' ? (known[place]?.[1]() ?? other) : value
  }

/**
 * Returns a function, so the message is looked up when a cell is shown and not while the module
 * loads.
 */
const text = (key: string) => (): string => message(key)
const icon = (classes: string, key: string) => (): Markup =>
  markup`<span class="${classes}" role="img" title="${message(key)}"></span>`

/**
 * Only the display is marked up. Sorting gets the plain value, so removed entries keep their place
 * among the others.
 */
export const renderEquipmentText: CellRenderer = (value, purpose, { manChange }) =>
  purpose === 'display' && manChange === '-' ? markup`<span class="calcResultRemoved">${value}</span>` : value

export const renderEquipmentVin = byList(0, '', [
  '*',
  icon('equipmentVin', 'vehicleRepair.lbl.hintTypeFromVinProtocol'),
])

export const renderEquipmentType = byList(
  1,
  '-',
  ['S', text('vehicleSelection.lbl.standardEquipment')],
  ['X', text('vehicleSelection.lbl.optionalEquipment')],
  ['Z', text('vehicleRepair.lbl.additionalEquipment')],
)

export const renderEquipmentChange = byList(
  1,
  '',
  ['+', icon('plusBlue16 btnIcon16NoCursor', 'vehicleRepair.lbl.equipmentManChange.add')],
  ['-', icon('minusBlue16 btnIcon16NoCursor', 'vehicleRepair.lbl.equipmentManChange.remove')],
)

/**
 * The settings in more are spread last, so a className given there replaces the centred one.
 */
const column = (
  field: keyof EquipmentEntry,
  titleKey: string,
  render: CellRenderer,
  more: GridColumn<EquipmentEntry>,
): GridColumn<EquipmentEntry> => ({
  title: message(titleKey),
  className: 'calcResultCentered',
  // The grid gets an empty text for a missing field, whatever the purpose.
  render: (_row, purpose, row) => render(row[field], purpose, row) ?? '',
  ...more,
})

/**
 * Positions in the list that columns returns. Moving a column there means changing these numbers
 * too, as the sort orders below and the first order of the table use them.
 */
const [NUMBER, DESCRIPTION, VIN, KIND, CHANGE] = [0, 1, 2, 3, 4]
const byKind = [KIND, NUMBER, DESCRIPTION]
const left = { className: 'calcResultLeft' }

/**
 * A function, because the titles are messages and are read at the time of drawing. Each orderData
 * names the columns that decide in turn: entries of the same change are ordered by kind, then
 * number, then description.
 */
const columns = (): GridColumn<EquipmentEntry>[] => [
  column('av', 'vehicleRepair.lbl.equipmentId', renderEquipmentText, { width: '60px' }),
  column('desc', 'vehicleRepair.lbl.description', renderEquipmentText, left),
  column('vin', 'common.lbl.VIN', renderEquipmentVin, { width: '60px', orderData: [VIN, ...byKind] }),
  column('type', 'vehicleRepair.lbl.equipmentType', renderEquipmentType, {
    ...left,
    width: '140px',
    orderData: byKind,
  }),
  column('manChange', 'vehicleRepair.lbl.equipmentManChange', renderEquipmentChange, {
    width: '90px',
    orderData: [CHANGE, ...byKind],
  }),
]

export function renderEquipment(element: Element, result: ResultTree, data: ResultBlock): void {
  // Without equipment the heading and the hints are left out as well.
  if (!result._equipment?.length) return
  for (const line of [`=${message('vehicleSelection.lbl.equipment')}=`, '*{l_vinRequest}*', '*{l_tipZavEquipments}*'])
    renderElement(element, line, result, data, null)
  const table = createElement<HTMLTableElement>(
    markup`<table id="Vehicle.Equipment.table" class="calcResultDataTable"></table>`,
  )
  const rows = result._equipment
  // The table goes in empty and gets its rows when the import is done. By then the result may have
  // been drawn anew, so isConnected keeps a grid from being built in a table that is no longer
  // shown.
  element.append(table)
  // The library weighs more than the whole renderer, and only this table needs it.
  import('../../../global/widgets/grid.ts')
    .then(
      ({ createGrid }) => table.isConnected && createGrid(table, { columns: columns(), rows, order: [[KIND, 'asc']] }),
    )
    .catch(reportFailure)
}
