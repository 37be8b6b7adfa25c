/*
 * Defines the four columns of the table of invalid processes: buttons, process number, repair code
 * and name. The buttons carry actions named after the operations that the tab registers, together
 * with the number and code of their row, so a renamed operation has to be changed in both places.
 * For display a cell gets markup, while sorting works on plain values.
 */
import { action } from '../../../global/actions.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { RepairPosition } from '../../model/records.ts'
import type { ListColumn } from '../../util/dataTableHelper/listTable.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { nameWithSide } from './conversion.ts'

/**
 * Conditions that fail leave false in the list, which draws no button. A read-only calculation
 * thus keeps just the information, and a row with code C then has no button at all.
 */
function drawButtons({ processNumber, repairCode }: RepairPosition): Markup {
  const mayChange = !configurationData.readOnly
  const button = (image: string, title: string, operation: string): Markup =>
    formattingHelper.getSvgImage('buttons', image, {
      title,
      cssClass: browserData.touch ? 'btnFlat32' : 'btnFlat24',
      click: action(`invalidProcesses.${operation}`, processNumber!, repairCode!),
    })
  return markup`<div class="zidAdInvalidButtons">${[
    repairCode !== 'C' && button('btnInfo', 'zozavarudu.lbl.detailInfo', 'showProcessInfo'),
    mayChange &&
      !browserData.mobileMode &&
      button('btnEquipment', 'vehicleRepair.lbl.equipments', 'showEquipmentSelection'),
    mayChange && button('btnZidadManual', 'vehicleRepair.lbl.convertToManual', 'convertToManual'),
    mayChange && button('btnRemove', 'vehicleRepair.lbl.positions.delete', 'removePosition'),
  ]}</div>`
}

/**
 * A name entered by hand is shown as it is; any other is formatted together with its side.
 */
const drawName = ({ isManualName, processName, zodInfo }: RepairPosition): Markup =>
  markup`<div class="zidAdTableText">${isManualName ? processName : formattingHelper.formatPartName(processName, zodInfo)}</div>`

/**
 * Has to be called after the table helper is loaded, because use fetches the two renderers from
 * it.
 */
export function columns(): ListColumn<RepairPosition>[] {
  const { renderDvnWithLink, renderRepairCode } = use('zod.util.dataTableHelper')
  const className = 'dataTableCentered'
  return [
    {
      data: null,
      width: '150px',
      className,
      orderData: [1, 2, 3],
      render: (_, purpose, row) => (purpose === 'display' ? drawButtons(row) : ''),
    },
    {
      title: message('vehicleRepair.lbl.processNumber'),
      data: 'processNumber',
      width: '25px',
      className,
      orderData: [1, 2, 3],
      render: renderDvnWithLink,
    },
    {
      title: message('vehicleRepair.lbl.repairCodeAbbr'),
      data: 'repairCode',
      width: '20px',
      className,
      orderData: [2, 1, 3],
      render: renderRepairCode,
    },
    {
      title: message('vehicleRepair.lbl.description'),
      data: null,
      className: 'dataTableLeft',
      orderData: [3, 1, 2],
      // Sorting uses the name with its side as text, so the markup around it has no influence on
      // the order.
      render: (_, purpose, row) => (purpose === 'display' ? drawName(row) : nameWithSide(row)),
    },
  ]
}
