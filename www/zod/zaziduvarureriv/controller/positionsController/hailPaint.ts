/**
 * In Switzerland paint is no part of the hail damage. That of a replacement or a repair would stay, and be paid, when the dents are pressed
 * out in its place. So it goes with that work, and comes back with it. Who wants both ticks it again.
 */
import { isSelected, positionsData } from '../../model/positionsData.ts'
import type { PartPosition, RepairPosition } from '../../model/records.ts'
import { isOfNewPart, levelWorkOf } from './automaticPaint.ts'
import type { Copies } from './workingCopies.ts'

type Taken = Pick<RepairPosition, 'internalState' | 'lacquerLevel'> & { paint: RepairPosition }
/** By the parts whose dents are pressed out, also those without such paint. */
const pressed = new WeakMap<PartPosition, Taken | null>()

/** `wasReplaced`: until now the part was to be replaced for its hail damage. */
export function takePaintAlong(part: PartPosition, wasReplaced: boolean): void {
  const copies = part as unknown as Copies
  const paint = [copies.L, copies.M].find(isSelected)
  const isOfOtherWork = !pressed.has(part) && levelWorkOf(copies) !== null
  if (!paint || !(isOfOtherWork || (wasReplaced && isOfNewPart(paint)))) {
    if (!pressed.has(part)) pressed.set(part, null)
    return
  }
  const { internalState, lacquerLevel } = paint
  pressed.set(part, { paint, internalState, lacquerLevel })
  Object.assign(paint, { internalState: positionsData.STATE_REMOVED, lacquerLevel: null })
}

export function bringPaintBack(part: PartPosition): void {
  const { paint, ...former } = pressed.get(part) ?? {}
  if (paint && !isSelected(paint)) Object.assign(paint, former)
  if (pressed.has(part)) pressed.set(part, null)
}

/** The part has no hail damage after all. */
export function endPressing(part: PartPosition): void {
  bringPaintBack(part)
  pressed.delete(part)
}
