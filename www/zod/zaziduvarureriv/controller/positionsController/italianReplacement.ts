/**
 * The Italian insurers list a replacement with times of its own for removal and paint, so both come with it. They go with it, too: a
 * repaired or painted part would otherwise be paid as if it were new.
 */
import { isSelected, positionsData } from '../../model/positionsData.ts'
import type { Maybe, PartPosition, RepairPosition } from '../../model/records.ts'
import type { Copies } from './workingCopies.ts'

/** Of the quick selection, and of the table of times. */
const levelsOfReplacement = ['S', 'E']

/** What was typed for them since is no longer the insurers'. */
const isOfReplacement = (copy: Copies[string]): copy is RepairPosition =>
  isSelected(copy) && levelsOfReplacement.includes(copy.italiaWorkLevel ?? '') && !copy.manualWorkTime

/** Paint for which something was entered is wanted for itself. */
const isEntered = ({ price, lacquerMaterial, discountPercentage }: RepairPosition): boolean =>
  [price, lacquerMaterial, discountPercentage].some(Boolean)

type Taken = Pick<RepairPosition, 'internalState' | 'italiaTime' | 'italiaWorkLevel'>
/** By the replacement, for who returns to it in the same dialog. */
const takenWith = new WeakMap<RepairPosition, Map<RepairPosition, Taken>>()

const isRepaired = ({ I, '/': damage }: Copies): boolean => isSelected(I) || isSelected(damage)

function takeAlong(replacement: RepairPosition, copies: Copies): void {
  const taken = new Map<RepairPosition, Taken>()
  for (const copy of [copies.A, copies.L].filter(isOfReplacement)) {
    const { internalState, italiaTime, italiaWorkLevel } = copy
    taken.set(copy, { internalState, italiaTime, italiaWorkLevel })
    Object.assign(copy, { italiaTime: null, italiaWorkLevel: null })
    // A repaired part is painted as well.
    if (copy.repairCode === 'A' || !(isRepaired(copies) || isEntered(copy)))
      copy.internalState = positionsData.STATE_REMOVED
  }
  takenWith.set(replacement, taken)
}

function bringBack(replacement: RepairPosition, copies: Copies): void {
  const isPaintedOtherwise = isSelected(copies.M) || isSelected(copies.C)
  for (const [copy, before] of takenWith.get(replacement) ?? [])
    if (copy.repairCode === 'A' || !isPaintedOtherwise) Object.assign(copy, before)
  takenWith.delete(replacement)
}

/** Hail damage takes its place, until that is given up. */
function replacementIn(copies: Copies): Maybe<RepairPosition> {
  const { group } = copies as Partial<PartPosition>
  return isSelected(copies.E) && group !== 'hail' ? copies.E : null
}

export function withItalianReplacement(copies: Copies, change: () => void): void {
  const before = replacementIn(copies)
  change()
  const after = replacementIn(copies)
  if (before && !after) takeAlong(before, copies)
  else if (after && !before) bringBack(after, copies)
}
