/**
 * A replacement may extend a repair of the same part that stays. It then counts as possible, beside the total. When the last repair of
 * the part goes, the replacement takes its place.
 */
import { isSelected, positionsData } from '../../model/positionsData.ts'
import type { EditablePosition, RepairPosition } from '../../model/records.ts'
import { withPaintFollowing } from './automaticPaint.ts'
import { copyForEditing } from './copies.ts'
import { withItalianReplacement } from './italianReplacement.ts'
import type { Copies } from './workingCopies.ts'

const repairs = ['I', '/']
const isRepaired = (positions: Copies): boolean => repairs.some((code) => isSelected(positions[code]))

/** Cavity protection and underbody coating are chosen with a repair, and without one no dialog of the part shows them. */
export const protectionAlone = (copies: Copies): RepairPosition[] =>
  isRepaired(copies) ? [] : [copies.O, copies.B].filter(isSelected).filter(({ processNumber }) => processNumber)

/** Also one that is not selected at present, since it may come back. */
export function withExtensionFollowing(copies: Copies, change: () => void): void {
  const wasRepaired = isRepaired(copies)
  change()
  if (wasRepaired && !isRepaired(copies) && copies.E?.isExtensionPos) copies.E.isExtensionPos = false
}

/**
 * What of the part's stored positions changes after work on it has gone: the replacement that extended that work, and the paint, the
 * removal and the protection that came with it, which may go as well.
 */
export function takePlaceOf(gone: RepairPosition, left: Copies): EditablePosition[] {
  const { repairCode } = gone
  const { E, L, M, ...others } = left
  const isReplaced = repairs.includes(repairCode!) && !isRepaired(others) && isSelected(E)
  const newPart = isReplaced && E.isExtensionPos ? copyForEditing(E) : null
  const along = [L, M, others.A].filter(isSelected).map(copyForEditing)
  const copies: Copies = {
    ...left,
    ...(newPart && { E: newPart }),
    ...Object.fromEntries(along.map((copy) => [copy.repairCode, copy])),
    [repairCode!]: { ...gone, internalState: positionsData.STATE_MODIFIED },
  }
  withPaintFollowing(copies, () => {
    // The new part may have been added before the repair went.
    const replacement = isReplaced ? copies.E : null
    if (replacement) copies.E = null
    withItalianReplacement(copies, () => {
      copies[repairCode!] = left[repairCode!]
      if (replacement) copies.E = replacement
      if (newPart) newPart.isExtensionPos = false
    })
  })
  const protection = repairs.includes(repairCode!) ? protectionAlone(left).map(copyForEditing) : []
  for (const copy of protection) copy.internalState = positionsData.STATE_REMOVED
  return [newPart, ...along, ...protection].filter((copy) => copy !== null)
}
