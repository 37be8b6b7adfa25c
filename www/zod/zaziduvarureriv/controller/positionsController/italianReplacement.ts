/**
 * The Italian insurers list removal and paint with other times for a new part than for a repaired one. So these times go with the work for
 * which they were chosen. A replacement also brings removal and paint along, and takes them with it.
 */
import { isSelected, positionsData } from '../../model/positionsData.ts'
import type { Maybe, PartPosition, RepairPosition } from '../../model/records.ts'
import { isTimedFor, type Work } from './italianReplacementFormula.ts'
import type { Copies } from './workingCopies.ts'

/** Paint for which something was entered is wanted for itself. */
const isEntered = ({ price, lacquerMaterial, discountPercentage }: RepairPosition): boolean =>
  [price, lacquerMaterial, discountPercentage].some(Boolean)

type Taken = Pick<RepairPosition, 'internalState' | 'italiaTime' | 'italiaWorkLevel'>
/** For who returns to the former work in the same dialog. */
const takenWith: Record<Work, WeakMap<RepairPosition, Map<RepairPosition, Taken>>> = {
  replacement: new WeakMap(),
  repair: new WeakMap(),
}

/** A repaired part is painted as well as a new one. */
const isPainted = ({ E, I, '/': damage }: Copies): boolean => [E, I, damage].some(isSelected)

function takeAlong(work: Work, replacement: RepairPosition, copies: Copies): void {
  const taken = new Map<RepairPosition, Taken>()
  for (const copy of [copies.A, copies.L]) {
    if (!copy || !isTimedFor(work, copy)) continue
    const { internalState, italiaTime, italiaWorkLevel } = copy
    if (isSelected(copy)) taken.set(copy, { internalState, italiaTime, italiaWorkLevel })
    Object.assign(copy, { italiaTime: null, italiaWorkLevel: null })
    if (copy.repairCode === 'A' || !(isPainted(copies) || isEntered(copy)))
      copy.internalState = positionsData.STATE_REMOVED
  }
  takenWith[work].set(replacement, taken)
}

function bringBack(work: Work, replacement: RepairPosition, copies: Copies): void {
  const isPaintedOtherwise = isSelected(copies.M) || isSelected(copies.C)
  for (const [copy, before] of takenWith[work].get(replacement) ?? [])
    if (copy.repairCode === 'A' || !isPaintedOtherwise) Object.assign(copy, before)
  takenWith[work].delete(replacement)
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
  const replacement = before ?? after
  if (!replacement || (before && after)) return
  const [former, present]: [Work, Work] = before ? ['replacement', 'repair'] : ['repair', 'replacement']
  takeAlong(former, replacement, copies)
  bringBack(present, replacement, copies)
}
