/** The table of stored positions below the two tabs in which a position is typed. */
import type { Api } from 'datatables.net'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { eventCoordinator } from '../../controller/neighbours.ts'
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData, type PositionsByCode } from '../../model/positionsData.ts'
import type { Maybe, RepairCode, RepairPosition } from '../../model/records.ts'
import { nameOf } from '../../presenter/damageScope/rows.ts'
import { dataTableHelper } from '../../util/dataTableHelper.ts'
import { openEditDialog } from './controls.ts'
import { createRowButton, initRowTable, repairCodeColumn } from './rowTable.ts'

/** Names a position and never holds it: every save builds the store anew. */
type ExistingRow = Pick<RepairPosition, 'processNumber' | 'processName' | 'repairCode' | 'zodInfo'>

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

/** A part with hail damage is repaired or replaced. */
const workOf = (row: ExistingRow): RepairPosition | undefined => storedOf(row, ['I', 'E'])[0]

function edit(row: ExistingRow, refresh: () => void): void {
  const position = workOf(row)
  if (position) openEditDialog(position, refresh)
}

function remove(row: ExistingRow, refresh: () => void): void {
  const { removePosition } = use('zod.controller.positionsController')
  const removed = [...new Set([workOf(row), ...storedOf(row, ['L'])])].filter(
    (position) => position && removePosition(position.internalId, true),
  )
  if (removed.length === 0) return
  eventCoordinator().positionsModified(false)
  refresh()
}

const { renderDvn, renderString, renderHtmlString } = dataTableHelper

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
  repairCode: repairCodeColumn,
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

export const initExistingTable = ({ name, refresh, ...layout }: ExistingTable): Api<ExistingRow> =>
  initRowTable<ExistingRow>({
    ...layout,
    columns: layout.columns.map(([data, orderData]) => [{ ...columns[data], data }, orderData]),
    emptyText: message(
      configurationData.readOnly ? 'vehicleRepair.lbl.positions.noneFound' : 'zozavarudu.addTab.nothingYet',
    ),
    createButtons: (_, index) =>
      markup`${createRowButton('editPos', name, index)}${
        !configurationData.readOnly && createRowButton('removePos', name, index)
      }`,
    rankOf: () => 1,
    edit: (row) => edit(row, refresh),
    remove: (row) => remove(row, refresh),
  })
