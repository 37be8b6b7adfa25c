/** The sketch has one roof, so the equipment says which panel its damage is on. That may be told later, or corrected. */
import { roofOf } from '../sampleCar/fittedParts.ts'
import type { Contract } from '../contracts/contract.ts'

export function followRoof(before: Contract, { equipment, positions, italiaOverwrites, comments }: Contract): void {
  const [old, now] = [roofOf(before.equipment), roofOf(equipment)]
  const marked = positions.filter(({ fastTrack, processNumber }) => fastTrack && processNumber === old)
  // Who has worked on the other panel himself is told that the car has only one.
  const isOtherMarked = positions.some(({ processNumber }) => processNumber === now)
  if (old === now || marked.length === 0 || isOtherMarked) return
  for (const position of marked) position.processNumber = now
  for (const typed of italiaOverwrites) if (Number(typed.processNumber) === old) typed.processNumber = now
  if (comments[old] !== undefined) comments[now] = comments[old]
  delete comments[old]
}
