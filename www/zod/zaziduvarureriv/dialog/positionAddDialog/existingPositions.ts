/** The table of stored positions below the two tabs in which a position is typed. */
import type { Api, Options } from 'datatables.net'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { eventCoordinator } from '../../controller/neighbours.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData, type PositionsByCode } from '../../model/positionsData.ts'
import type { Maybe, RepairCode, RepairPosition } from '../../model/records.ts'
import { nameOf } from '../../presenter/damageScope/rows.ts'
import { dataTableHelper } from '../../util/dataTableHelper.ts'
import { openEditDialog } from './controls.ts'
import { dialog } from './types.ts'

/** Names a position and never holds it: every save builds the store anew. */
export type ExistingRow = Pick<RepairPosition, 'processNumber' | 'processName' | 'repairCode' | 'zodInfo'>

/** The positions of one kind, and one row "hail" for all hail positions of the part. */
export function rowsOf(positions: RepairPosition[], type: InputType): ExistingRow[] {
  const hail = positions.find((position) => position.type === inputTypes.HAIL_DAMAGE)
  return positions
    .filter((position) => position === hail || position.type === type)
    .map((position) => ({
      processNumber: position.processNumber,
      processName: position.processName,
      zodInfo: position.zodInfo,
      ...nameOf(position),
      repairCode: position === hail ? 'hail' : position.repairCode,
    }))
}

export const positionsIn = (byCode: Maybe<PositionsByCode>): RepairPosition[] =>
  Object.values(byCode ?? {}).filter((position) => position !== undefined)

function storedOf({ processNumber, processName, repairCode }: ExistingRow, hailCodes: RepairCode[]): RepairPosition[] {
  const isHail = repairCode === 'hail'
  return (isHail ? hailCodes : [repairCode]).flatMap((code) => {
    const position = positionsData.getPosition(processNumber, code, processName)
    return position && isHail === (position.type === inputTypes.HAIL_DAMAGE) ? [position] : []
  })
}

function edit(row: ExistingRow, refresh: () => void): void {
  const [position] = storedOf(row, ['I', 'E'])
  if (position) openEditDialog(position, refresh)
}

function remove(row: ExistingRow, refresh: () => void): void {
  const { removePosition } = use('zod.controller.positionsController')
  const removed = storedOf(row, ['I', 'L']).filter(({ internalId }) => removePosition(internalId, true))
  if (removed.length === 0) return
  eventCoordinator().positionsModified(false)
  refresh()
}

function createButtons(name: string, index: number): Markup {
  const { getSvgImage } = use('zod.util.formattingHelper')
  const button = (icon: string, id: string, title: string) =>
    getSvgImage('buttons', icon, `${id}${name}${index}`, title, `btnFlat${browserData.touch ? 32 : 24} ${id}`)
  return markup`${button('btnEdit', 'editPos', 'vehicleRepair.lbl.positions.edit')}${
    !configurationData.readOnly && button('btnRemove', 'removePos', 'vehicleRepair.lbl.positions.delete')
  }`
}

const { renderDvn, renderRepairCode, renderString, renderHtmlString } = dataTableHelper

/** With the side of the part. */
const renderName = (name: Maybe<string>, purpose: string, { zodInfo }: ExistingRow) =>
  purpose === 'display'
    ? renderHtmlString(use('zod.util.formattingHelper').formatPartName(name, zodInfo), purpose)
    : renderString(name, purpose)

const columns = {
  processNumber: {
    title: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.dvn',
    width: '50px',
    className: 'dt-center',
    render: renderDvn,
  },
  repairCode: {
    title: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.rc',
    width: '30px',
    className: 'dt-center',
    render: renderRepairCode,
  },
  processName: { title: 'vehicleRepair.lbl.processName', className: 'dt-left', render: renderName },
}

interface ExistingTable {
  id: string
  /** Part of the ids of a row's buttons. */
  name: string
  /** The buttons come first. Each with the columns by which a click on it sorts. */
  orderOfButtons: number[]
  columns: [keyof typeof columns, orderData: number[]][]
  firstOrder: number
  /** Runs when the user has changed a position of the table. */
  refresh(): void
}

export const createExistingTable = (id: string): Markup =>
  markup`<h3 class="zidAdAddTitle">${message('vehicleRepair.lbl.positions.existing')}</h3><table id="${id}"></table>`

export function initExistingTable({ id, name, refresh, ...layout }: ExistingTable): Api<ExistingRow> {
  const buttons = {
    data: null,
    className: 'dt-center zidAdRowButtons',
    width: dialog.getEditButtonWidth(),
    orderData: layout.orderOfButtons,
    searchable: false,
    render: (_: unknown, purpose: string, __: unknown, { row }: { row: number }) =>
      purpose === 'display' ? createButtons(name, row) : 1,
  }
  const table = dataTableHelper.createTable<ExistingRow>(id, {
    select: { style: 'single', info: false },
    order: [[layout.firstOrder, 'asc']],
    columns: [
      buttons,
      ...layout.columns.map(([data, orderData]) => ({
        ...columns[data],
        title: message(columns[data].title),
        data,
        orderData,
        defaultContent: '',
      })),
    ],
    language: { ...dataTableHelper.getDefaultOptions().language, emptyTable: message('zozavarudu.addTab.nothingYet') },
  } as Options)
  dataTableHelper.addHeaderTooltips(id)
  dataTableHelper.addSearchClearButton(id)
  const element = table.table().node() as HTMLElement
  element.addEventListener('click', ({ target, detail }) => {
    const button = (target as Element).closest('.editPos, .removePos')
    // The second half of a double click would hit the row that has moved up.
    if (!button || detail > 1) return
    const act = button.matches('.editPos') ? edit : remove
    act(table.row(button.closest('tr')!).data(), refresh)
  })
  dataTableHelper.addDblClick(table as Api, ({ target }, rowId) => {
    if (!(target as Element).closest('button')) edit(table.row(Number(rowId)).data(), refresh)
  })
  return table
}
