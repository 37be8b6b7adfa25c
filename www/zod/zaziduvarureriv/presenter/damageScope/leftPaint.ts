import { tellUser } from '../../controller/neighbours.ts'
import { codesAtWork, isNoPaint } from '../../controller/positionsController/automaticPaint.ts'
import { paintCodes } from '../../controller/positionsController/automaticPaintFormula.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { nameWithSide } from '../invalidProcesses/conversion.ts'
import type { WorkingRow } from './types.ts'

function isOnlyPainted(position: RepairPosition): boolean {
  if (position.type !== inputTypes.GRAPHICAL || paintCodes.includes(position.repairCode!)) return false
  const left = positionsData.getPositionsAt(position)
  const codes = codesAtWork(left).filter((code) => !isNoPaint(left[code]))
  return codes.length > 0 && codes.every((code) => paintCodes.includes(code))
}

/** The painting of a part has a row of its own, further down. Who deletes its other rows would pay for it unseen. */
export function nameLeftPaint(deleted: readonly WorkingRow[]): void {
  const names = new Set(deleted.filter(isOnlyPainted).map(nameWithSide))
  if (names.size === 0) return
  const text = formattingHelper.formatMessage('vehicleRepair.lbl.positions.stillPainted', [[...names].join(', ')])
  tellUser(`*${text}`, 'vehicleRepair.lbl.information')
}
