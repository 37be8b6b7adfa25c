import { inputTypes } from '../enum/inputTypes.ts'
import { sideOfPart } from './commonFieldData/riskPart.ts'
import { positionsData } from './positionsData.ts'
import type { RepairPosition } from './records.ts'
import { selectablePartsData } from './selectablePartsData.ts'

/** A new part that has come with another new one is not paid for again. Of a pair each side has those of its own side. */
export function isIncluded({
  processNumber,
  repairCode,
}: Pick<RepairPosition, 'processNumber' | 'repairCode'>): boolean {
  const partAt = (dvn: typeof processNumber) => selectablePartsData.partsByDvn[String(dvn)]
  const part = partAt(processNumber)
  const isWithin = (other: RepairPosition): boolean => {
    const whole = partAt(other.processNumber)
    if (!whole?.includedDvns?.some((dvn) => Number(dvn) === Number(processNumber))) return false
    return (
      !whole.dvnRight || !part?.dvnRight || sideOfPart(whole, other.processNumber) === sideOfPart(part, processNumber)
    )
  }
  const isNew = ({ type, repairCode: code, isExtensionPos }: RepairPosition): boolean =>
    code === 'E' && type !== inputTypes.REMOVED && !isExtensionPos
  return repairCode === 'E' && positionsData.currentPositions.some((other) => isNew(other) && isWithin(other))
}
