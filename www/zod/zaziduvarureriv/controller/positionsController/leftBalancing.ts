import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { tellUser } from '../neighbours.ts'
import { codesAtWork } from './automaticPaint.ts'

const hasOtherWork = (balancing: RepairPosition): boolean =>
  codesAtWork(positionsData.getPositionsAt(balancing)).some((code) => code !== 'W')

/**
 * A tyre is balanced by a position of its own. Who takes the tyre out may pay for that unseen, or need it for a new rim. To be called before
 * that; the answer is to be called afterwards.
 */
export function watchBalancing(): () => void {
  const balanced = positionsData.currentPositions.filter((own) => own.repairCode === 'W' && hasOtherWork(own))
  return () => {
    if (balanced.some((own) => positionsData.getPositionsAt(own).W && !hasOtherWork(own)))
      tellUser('vehicleRepair.lbl.positions.stillBalanced', 'vehicleRepair.lbl.information')
  }
}
