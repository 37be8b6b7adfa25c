import { isSelected } from '../positionsData.ts'
import type { Dvn, Maybe, RepairPosition, SelectablePart } from '../records.ts'
import { includesPart } from './riskPartFormula.ts'

/** On which side of the vehicle the part with this number is; null for one that has no sides. */
export function sideOfPart(part: Maybe<SelectablePart>, dvn: Maybe<Dvn | string>): 'Left' | 'Right' | null {
  const isMeant = (own: unknown) => Boolean(dvn) && Number(own) === Number(dvn)
  if (isMeant(part?.dvnLeft)) return 'Left'
  return isMeant(part?.dvnRight) ? 'Right' : null
}

/** Risk work can only include a part that can be replaced. */
export function isReplaceable(part: Maybe<SelectablePart>, dvn: Maybe<Dvn | string>): boolean {
  const side = sideOfPart(part, dvn)
  return !part || Boolean(side && part[`rcs${side}`]?.includes('E'))
}

/** `positions` are those of the part by repair code, whether stored or a dialog's copies. */
export function hasRiskPart(
  { processNumber, withPart }: Pick<RepairPosition, 'processNumber' | 'withPart'>,
  part: Maybe<SelectablePart>,
  positions: Readonly<Record<string, unknown>>,
): boolean {
  const isWanted = (code: string): boolean => isSelected(positions[code] as Maybe<RepairPosition>)
  return isReplaceable(part, processNumber) && includesPart(withPart, ['E', 'I', '/'].filter(isWanted))
}
