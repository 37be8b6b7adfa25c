import type { CarSide, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { bothSides } from './tints.ts'

/** Where on the car a repair is. One in the middle counts for both sides, as does one whose side nobody knows. */
export function sidesOfPosition({ processNumber, zodInfo }: RepairPosition): ReadonlySet<CarSide> {
  const part = processNumber ? selectablePartsData.partsByDvn[processNumber] : undefined
  if (part && part.dvnRight === processNumber) return new Set(['R'])
  const [side, , otherDvn] = (zodInfo ?? '').split('|')
  if (side === 'R') return new Set(['R'])
  return part?.dvnRight || otherDvn ? new Set(['L']) : bothSides
}
