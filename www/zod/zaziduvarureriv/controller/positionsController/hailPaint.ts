/** The ordinary paint of a part that has hail damage, where that brings no paint of its own. */
import { isSelected, positionsData } from '../../model/positionsData.ts'
import type { PartPosition, RepairPosition } from '../../model/records.ts'
import { fitLevel, isOfNewPart, levelWorkOf } from './automaticPaint.ts'
import type { PaintedWork } from './automaticPaintFormula.ts'
import type { Copies } from './workingCopies.ts'

const copiesOf = (part: PartPosition): Copies => part as unknown as Copies
const paintOf = (part: PartPosition): RepairPosition | undefined =>
  [copiesOf(part).L, copiesOf(part).M].find(isSelected)

interface Taken extends Pick<RepairPosition, 'internalState' | 'lacquerLevel'> {
  paint: RepairPosition
  isBack?: boolean
}
/** By the parts whose dents are pressed out, also those without such paint. */
const pressed = new WeakMap<PartPosition, Taken | null>()

/**
 * The paint of a replacement or a repair would stay, and be paid, when the dents are pressed out in its place. So it goes with that work, and
 * comes back with it. Who wants both ticks it again. `wasReplaced`: until now the part was to be replaced for its hail damage.
 */
export function takePaintAlong(part: PartPosition, wasReplaced: boolean): void {
  const paint = paintOf(part)
  const isOfOtherWork = pressed.has(part) ? pressed.get(part)?.isBack : levelWorkOf(copiesOf(part)) !== null
  if (!paint || !(isOfOtherWork || (wasReplaced && isOfNewPart(paint)))) {
    if (!pressed.has(part)) pressed.set(part, null)
    return
  }
  const { internalState, lacquerLevel } = paint
  pressed.set(part, { paint, internalState, lacquerLevel })
  Object.assign(paint, { internalState: positionsData.STATE_REMOVED, lacquerLevel: null })
}

export function bringPaintBack(part: PartPosition): void {
  const taken = pressed.get(part)
  if (!taken || taken.isBack) return
  const { paint, internalState, lacquerLevel } = taken
  const isTickedAgain = isSelected(paint)
  if (!isTickedAgain) Object.assign(paint, { internalState, lacquerLevel })
  pressed.set(part, isTickedAgain ? null : { ...taken, isBack: true })
}

/** By the paint that is for a new part now: for what it was before. */
const renewed = new WeakMap<RepairPosition, PaintedWork | null>()

export function paintAsNewPart(part: PartPosition): void {
  const paint = paintOf(part)
  if (!paint || renewed.has(paint) || isOfNewPart(paint)) return
  const former = levelWorkOf(copiesOf(part))
  renewed.set(paint, former)
  fitLevel(paint, former, 'E')
}

export function paintAsBefore(part: PartPosition): void {
  const paint = paintOf(part)
  if (!paint || !renewed.has(paint)) return
  fitLevel(paint, 'E', renewed.get(paint)!)
  renewed.delete(paint)
}

/** The part has no hail damage after all. */
export function endHail(part: PartPosition): void {
  bringPaintBack(part)
  paintAsBefore(part)
  pressed.delete(part)
  // Paint that was ticked beside the hail damage may be for the new part that there is none of now.
  const paint = paintOf(part)
  const isFromHere = (paint?.internalId ?? null) === null
  const wasReplaced = isSelected((part.hail as Copies | undefined)?.E)
  if (paint && (isFromHere || wasReplaced) && isOfNewPart(paint)) fitLevel(paint, 'E', levelWorkOf(copiesOf(part)))
}
