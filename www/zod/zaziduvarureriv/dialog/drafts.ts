/** A dialog on top of another one edits drafts, so that a refused OK followed by Cancel leaves nothing in the working copy. */
import { toRecord } from '../controller/positionsController/copies.ts'
import { createNewDefaultPosition, updatePartNameAndZodInfo } from '../controller/positionsController/newPositions.ts'
import { positionsData } from '../model/positionsData.ts'
import type { Dvn, Maybe, RepairCode, RepairPosition, SelectablePart } from '../model/records.ts'

/** A draft of the working copy's position, or of a new one that is not chosen yet. */
export function draftOf(
  copy: Maybe<RepairPosition>,
  part: Maybe<SelectablePart>,
  dvn: Maybe<Dvn>,
  repairCode: RepairCode,
): RepairPosition {
  if (copy) return { ...toRecord(copy) }
  const position = createNewDefaultPosition(part, dvn, repairCode)
  // Else nothing that shows the position could tell its side.
  if (part && !position.predefined) updatePartNameAndZodInfo(position, null, null, null, part)
  return { ...position, internalState: positionsData.STATE_REMOVED }
}

/** A copy stays the same object: it knows the stored position that it stands for, and notices what changes. */
export const confirmDraft = (draft: RepairPosition, copy: Maybe<RepairPosition>): RepairPosition =>
  copy ? Object.assign(copy, draft) : draft
