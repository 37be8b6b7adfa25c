import { inputTypes } from '../../enum/inputTypes.ts'
import type { PositionGroup, RepairCode, RepairPosition } from '../../model/records.ts'

/** What choosing a code or group takes away from the same part. Not symmetric on purpose: risk work removes nothing. */
export const conflictingRcs: Readonly<Record<RepairCode | PositionGroup, readonly RepairCode[]>> = {
  hail: ['E', 'I', '/', 'C'],
  goodwill: ['E', 'Q', 'I', '/', 'R'],
  E: ['I', '/', 'R'],
  I: ['E', '/', 'R'],
  '/': ['E', 'I', 'R'],
  L: ['M', 'C'],
  M: ['L', 'C'],
  C: ['L', 'M'],
}

const { GRAPHICAL, HAIL_DAMAGE } = inputTypes

/** Whether work that was chosen later takes the place of other work, which was chosen elsewhere and unknown to the user. */
export function takesPlaceOf(later: RepairPosition, earlier: RepairPosition): boolean {
  const isSamePart = Boolean(later.processNumber) && later.processNumber === earlier.processNumber
  if (!isSamePart || ![later, earlier].every(({ type }) => type === GRAPHICAL || type === HAIL_DAMAGE)) return false
  const [code, other] = [later.repairCode ?? '', earlier.repairCode ?? '']
  if (earlier.type === HAIL_DAMAGE) return later.type !== HAIL_DAMAGE && conflictingRcs.hail!.includes(code)
  if (later.type === HAIL_DAMAGE) return conflictingRcs.hail!.includes(other)
  // A replacement may extend a repair that stays.
  const isExtension = (later.isExtensionPos || earlier.isExtensionPos) && ![code, other].includes('R')
  return !isExtension && (conflictingRcs[code] ?? []).includes(other)
}
