import { message } from '../../../global/zavInstance.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'

/** A manual position has no side but in its name. A pair's name holds both sides, the left one before the "@". */
export function nameWithSide({ processName, zodInfo }: Pick<RepairPosition, 'processName' | 'zodInfo'>): string {
  const name = processName || message('vehicleRepair.lbl.unknown')
  const [side, , otherDvn, ...more] = (zodInfo ?? '').split('|')
  if (!side) return name.replace('@', ' / ')
  const middle = name.indexOf('@')
  if (middle >= 0) return (side === 'L' ? name.slice(0, middle) : name.slice(middle + 1)).trim()
  if (!otherDvn || more.length === 0) return name
  return `${name} ${message(side === 'L' ? 'zozavarudu.lbl.left' : 'zozavarudu.lbl.right')}`
}

/** A new position with the same values, that depends on no part of the catalogue. */
export function manualCopyOf(position: RepairPosition): RepairPosition {
  const copy: RepairPosition = {
    ...structuredClone(position),
    type: inputTypes.MANUAL,
    internalState: positionsData.STATE_NEW,
    processName: positionsData.checkManualDescription(nameWithSide(position), position.repairCode),
  }
  // With `zodInfo` the lists would name the side a second time.
  for (const name of ['lnr', 'internalId', 'processNumber', 'processNameTextNumber', 'zodInfo'] as const)
    delete copy[name]
  return copy
}
