import { reportFailure } from '../../../../global/reportFailure.ts'
import { use } from '../../../../modules.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { addDialogData, type ListedProcess } from '../../../model/addDialogData.ts'
import { flatWage } from '../../../model/commonFieldData/workTimeKinds.ts'
import type { RepairPosition } from '../../../model/records.ts'
import { dataTableHelper } from '../../../util/dataTableHelper.ts'
import { dialog } from '../types.ts'
import { codeColumn, itemTab, nameColumn, newPosition } from './itemTab.ts'

const numberOfOutsideFirm = 2

function createPosition(item: ListedProcess, done: (position: RepairPosition) => void): void {
  const { dvn, rc, desc, apn, price } = item
  const values = {
    type: inputTypes.EXTERNAL,
    processName: desc,
    // Work without a part can't be confirmed without a time or an amount, and the firm's price is in the list.
    ...(price ? { manualWorkTime: flatWage, workFlatRate: price } : {}),
    ...(apn?.trim() && { workPositionNumberOrigin: numberOfOutsideFirm, workPositionNumber: apn }),
  }
  if (!dvn) return done(newPosition(item, values))
  const { createNewDefaultPosition } = use('zod.controller.positionsController')
  const { showMessage } = use('zod.util.dialogHelper')
  dialog
    .loadDvnInfo(
      dvn,
      null,
      // Else OK would put the name of the part in place of that of the service.
      (_, part) => done({ ...createNewDefaultPosition(part, dvn, rc), ...values, isManualName: true }),
      () => showMessage('vehicleRepair.lbl.errorPartsNotFound', 'vehicleRepair.message.errorTitle'),
    )
    .catch(reportFailure)
}

const numberColumn = {
  data: 'dvn',
  title: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.number',
  width: '50px',
  className: 'dt-center',
  render: dataTableHelper.renderString,
} as const

/** Work that an outside firm does, on a part or on the whole vehicle. */
export const externalTab = itemTab<ListedProcess>({
  prefix: 'ext',
  name: 'Ext',
  type: inputTypes.EXTERNAL,
  items: () => addDialogData.externalPositions,
  dvnOf: ({ dvn }) => dvn,
  orderOfButtons: [0, 2, 1, 3],
  columns: [
    [codeColumn, [1, 2, 3]],
    [numberColumn, [2, 1, 3]],
    [nameColumn, [3, 1, 2]],
  ],
  firstOrder: 3,
  createPosition,
})
