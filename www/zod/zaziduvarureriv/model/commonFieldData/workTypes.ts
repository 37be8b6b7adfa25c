import { message } from '../../../global/zavInstance.ts'
import type { DropdownEntry } from '../fields.ts'
import type { Maybe, RepairCode } from '../records.ts'

/** The wage behind the short name of a work type. */
const wages: Record<number, string> = {
  1: 'vehicleRepair.lbl.mechanicWage1',
  2: 'vehicleRepair.lbl.bodyWage1',
  3: 'vehicleRepair.lbl.electricWage1',
  60: 'vehicleRepair.lbl.dentWage',
  50: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.workPositionWithOnlyTime',
}
/** A replacement whose labour is given by its time alone. */
const timeOnly = 50

/** The work types to choose from for a repair code, out of those that the vehicle knows. */
export function workTypeEntries(known: readonly number[], repairCode: Maybe<RepairCode>): DropdownEntry[] {
  const types = known.filter((type) => type !== timeOnly && wages[type])
  return (repairCode === 'E' ? [...types, timeOnly] : types).map((type) => [
    type,
    `${message(`vehicleRepair.lbl.workingTypeShort${type}`)} / ${message(wages[type]!)}`,
  ])
}
