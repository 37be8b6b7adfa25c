/*
 * Builds the tab in which an additional process of the vehicle becomes a position, by handing
 * `itemTab` a data source, columns and a few rules. `itemTab` asks the rules anew whenever it
 * ranks a row, draws its buttons or edits it, so they read the current stores and keep no state. A
 * process of the maintenance plan is locked, which leaves it listed with a hint but without
 * buttons. For the others a stored position found by number comes first, and `takenWithPart` is
 * the fallback.
 */
import { markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { addDialogData, type AdditionalRepairProcess } from '../../../model/addDialogData.ts'
import { positionsData } from '../../../model/positionsData.ts'
import { dataTableHelper } from '../../../util/dataTableHelper.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { codeColumn, itemTab, nameColumn, newPosition } from './itemTab.ts'

const isInMaintenancePlan = ({ dvn, rc }: AdditionalRepairProcess): boolean =>
  positionsData.maintenancePlanPositions?.includes(`${dvn}${rc}`) ?? false

/** Work that was taken in the result along with a new part has only the number of its name. It isn't paid for once the part stays. */
const takenWithPart = ({ stnr }: AdditionalRepairProcess) =>
  positionsData.currentPositions.find(
    ({ type, processNumber, processNameTextNumber, parentProcessNumber }) =>
      type === inputTypes.MANUAL &&
      !processNumber &&
      Boolean(stnr) &&
      processNameTextNumber === stnr &&
      positionsData.getReplacedProcessNumbers().includes(Number(parentProcessNumber)),
  )

function renderAddPosProcessName(desc: string, purpose: string, item: AdditionalRepairProcess) {
  // Uses other than display, such as sorting, get the plain name, so that the hint and the symbol
  // play no part in them.
  if (purpose !== 'display') return dataTableHelper.renderString(desc, purpose)
  // Supplies are keyed with a slash, `91/A`, unlike the entries of the plan, `91A`. An entry with
  // an empty `items` list counts as having none.
  const hasSupplies = Boolean(addDialogData.operatingSupplies?.[`${item.dvn}/${item.rc}`]?.items?.length)
  const title = 'vehicleRepair.lbl.operatingSuppliesExist'
  return markup`${
    hasSupplies && formattingHelper.getSvgImage('buttons', 'btnZidadOil', { title, cssClass: 'zidAdSuppliesSymbol' })
  }<div class="zidAdTableText">${desc}${
    isInMaintenancePlan(item) &&
    markup`<div class="zidAdTableInputWarning">${message('zozavarudu.lbl.maintenance.positionHint')}</div>`
  }</div>`
}

const numberColumn = {
  data: 'dvn',
  title: 'vehicleRepair.lbl.processNumber',
  width: '45px',
  className: 'dt-center',
  render: dataTableHelper.renderDvn,
} as const

/** The vehicle's additional repair processes. */
export const additionalTab = itemTab<AdditionalRepairProcess>({
  prefix: 'addPos',
  name: 'Add',
  type: inputTypes.ADDITIONAL,
  // A function, so that the list is read when the tab is built and not when this module is loaded.
  items: () => addDialogData.additionalRepairProcesses,
  dvnOf: ({ dvn }) => dvn,
  takenElsewhere: takenWithPart,
  groups: { id: 'addPosGroup', createSelection: inputHelper.createAddPosGroupSelection, of: ({ group }) => group },
  tip: 'zozavarudu.lbl.additionalPartSelection.tip.1',
  orderOfButtons: [0, 1, 2, 3],
  columns: [
    [numberColumn, [1, 2, 3]],
    [codeColumn, [2, 1, 3]],
    [{ ...nameColumn, render: renderAddPosProcessName }, [3, 2, 1]],
  ],
  firstOrder: 1,
  isLocked: isInMaintenancePlan,
  createPosition: (item, done) => done(newPosition(item, { type: inputTypes.ADDITIONAL, processNumber: item.dvn })),
})
