/** The chapters that show a contract's vehicle and its owner. A page class takes them with `extend({ ...vehicleChapter })`. */
import { markup, setMarkup } from '../global/markup.ts'
import { chapterBody } from '../global/templates.ts'
import { contactTables, factTable } from './templates/factTable.ts'
import type { ContactOutput, MessageFunction } from './templates/records.ts'
import { vehicleRows, type VehicleRecord } from './vehicleChapter/rows.ts'

export type { VehicleRecord }

/**
 * Neither method uses `this`, so both keep working when they are spread into a page class.
 */
export const vehicleChapter = {
  // Without a vehicle the panel still gets its labels, since an empty record takes its place. A
  // page that lacks the chapter is left as it is.
  renderVehiclePanel({ vehicle }: { vehicle?: VehicleRecord | null }, msg: MessageFunction): void {
    const body = chapterBody('pnlVehicle')
    if (!body) return
    setMarkup(
      body,
      markup`<table id="vehicleChTable" class="factColumns" role="presentation"><tbody><tr>
        <td id="vehicleChTableLeft">${factTable(vehicleRows(vehicle ?? {}, msg))}</td>
      </tr></tbody></table>`,
    )
  },

  // The cells get the ids ownerChTableLeft and ownerChTableRight. No filter is passed, so numbers
  // without a value keep their rows.
  renderOwnerPanel({ ownerAddress }: { ownerAddress?: ContactOutput | null }, msg: MessageFunction): void {
    const body = chapterBody('pnlOwner')
    if (body) setMarkup(body, contactTables('ownerChTable', ownerAddress, msg))
  },
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.vehicleChapter': typeof vehicleChapter
  }
}
