/** One position for each chosen action, in the goodwill group of the part's working copy. */
import { updatePartNameAndZodInfo } from '../../../controller/positionsController/newPositions.ts'
import { goodwillKeyOf, type Copies } from '../../../controller/positionsController/workingCopies.ts'
import { inputTypes } from '../../../enum/inputTypes.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { Dvn, Maybe, PositionsInGroup, RepairPosition, SelectablePart } from '../../../model/records.ts'
import type { ChosenAction, GoodwillAction } from '../../../util/goodwillActionTable.ts'

export const positionOf = (group: PositionsInGroup, { desc }: GoodwillAction): Maybe<RepairPosition> =>
  (group as Copies)[goodwillKeyOf(desc)]

/** What tells the lists which side of the part is meant. */
function sidesOf(dvn: Dvn, part: Maybe<SelectablePart>): Maybe<string> {
  const ofPart: RepairPosition = { type: inputTypes.GRAPHICAL, processNumber: dvn }
  updatePartNameAndZodInfo(ofPart, null, null, null, part)
  return ofPart.zodInfo
}

const newPosition = ({ desc, comment }: GoodwillAction, dvn: Dvn, part: Maybe<SelectablePart>): RepairPosition => ({
  type: inputTypes.OPEL_GOODWILL,
  internalState: positionsData.STATE_NEW,
  // Every position needs a code; this one says nothing.
  repairCode: 'I',
  processName: desc,
  comment,
  workLevel: -1,
  workType: -1,
  signUsedPart: false,
  optimization: 0,
  preDamage: false,
  constructionGroupKey: part?.constGrp,
  zodInfo: sidesOf(dvn, part),
})

export function writePositions(
  group: PositionsInGroup,
  chosen: readonly ChosenAction[],
  dvn: Dvn,
  part: Maybe<SelectablePart>,
): void {
  const copies = group as Copies
  const kept = new Set(['removed', ...chosen.map(({ action }) => goodwillKeyOf(action.desc))])
  for (const [key, copy] of Object.entries(copies)) {
    if (kept.has(key) || !copy) continue
    delete copies[key]
    ;(group.removed ??= []).push(copy)
  }
  for (const { action, hours } of chosen) {
    const position = (copies[goodwillKeyOf(action.desc)] ??= newPosition(action, dvn, part))
    // The maker's data may have changed since the position was stored.
    Object.assign(position, {
      processNumber: dvn,
      workPositionNumber: action.APN,
      AMK: action.AMK,
      partDesc: part?.desc,
    })
    Object.assign(position, { time: hours, manualWorkTime: action.time ? 0 : 1 })
    if (position.modified && position.internalState === positionsData.STATE_ORIGINAL) {
      position.internalState = positionsData.STATE_MODIFIED
    }
  }
}
