import { tellUser } from '../../controller/neighbours.ts'
import { codesAtWork, isNoPaint } from '../../controller/positionsController/automaticPaint.ts'
import { paintCodes } from '../../controller/positionsController/automaticPaintFormula.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { isIncluded } from '../../model/includedParts.ts'
import { positionsData } from '../../model/positionsData.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { nameWithSide } from '../invalidProcesses/conversion.ts'
import { damageScope, type WorkingRow } from './types.ts'

const isPaint = (row: WorkingRow): boolean =>
  row.type === inputTypes.GRAPHICAL && paintCodes.includes(row.repairCode!) && !isNoPaint(row)

/** The part is repaired or new, be it that it comes with another new one, as the cap of a mirror does. */
const hasWork = (row: WorkingRow): boolean =>
  codesAtWork(positionsData.getPositionsAt(row)).some((code) => !paintCodes.includes(code)) ||
  isIncluded({ processNumber: row.processNumber, repairCode: 'E' })

/**
 * The painting of a part has a row of its own, further down. Who deletes its other rows would pay for it unseen. To be called before that;
 * the answer is to be called afterwards.
 */
export function watchPaint(): () => void {
  const painted = damageScope.positions.filter((row) => isPaint(row) && hasWork(row))
  return () => {
    const left = painted.filter((row) => positionsData.getPositionsAt(row)[row.repairCode!] && !hasWork(row))
    if (left.length === 0) return
    const names = [...new Set(left.map(nameWithSide))].join(', ')
    const text = formattingHelper.formatMessage('vehicleRepair.lbl.positions.stillPainted', [names])
    tellUser(`*${text}`, 'vehicleRepair.lbl.information')
  }
}
