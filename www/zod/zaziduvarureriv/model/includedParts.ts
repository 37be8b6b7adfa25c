import { sideOfPart } from './commonFieldData/riskPart.ts'
import { positionsData } from './positionsData.ts'
import type { RepairPosition } from './records.ts'
import { selectablePartsData } from './selectablePartsData.ts'

/** A new part that has come with another new one is not paid for again. Of a pair each side has those of its own side. */
export function isIncluded({
  processNumber,
  repairCode,
}: Pick<RepairPosition, 'processNumber' | 'repairCode'>): boolean {
  if (repairCode !== 'E') return false
  const partAt = (dvn: typeof processNumber) => selectablePartsData.partsByDvn[String(dvn)]
  const part = partAt(processNumber)
  return positionsData.getReplacedProcessNumbers().some((other) => {
    const whole = partAt(other)
    if (!whole?.includedDvns?.some((dvn) => Number(dvn) === Number(processNumber))) return false
    return !whole.dvnRight || !part?.dvnRight || sideOfPart(whole, other) === sideOfPart(part, processNumber)
  })
}
