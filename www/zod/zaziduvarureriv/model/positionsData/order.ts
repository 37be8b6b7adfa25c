import { isAbsent } from '../../../global/values.ts'
import type { Maybe, RepairPosition } from '../records.ts'

const texts = new Intl.Collator()

function compareCodes(a: Maybe<string>, b: Maybe<string>): number {
  if (!a || !b) return Number(!a) - Number(!b)
  return texts.compare(a, b)
}

/** Positions of parts first, by part; then manual lines by description. The repair code decides between equals. */
export function comparePositions(a: RepairPosition, b: RepairPosition): number {
  const [dvnA, dvnB] = [a.processNumber, b.processNumber]
  if (isAbsent(dvnA) !== isAbsent(dvnB)) return isAbsent(dvnA) ? 1 : -1
  const difference = isAbsent(dvnA)
    ? texts.compare(a.processName ?? '', b.processName ?? '')
    : Number(dvnA) - Number(dvnB)
  return difference || compareCodes(a.repairCode, b.repairCode)
}
