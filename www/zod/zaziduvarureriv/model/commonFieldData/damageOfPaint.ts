/**
 * What was damaged before of a part holds for its paint, too, until something else is entered there. Paint that came by itself looks it up at
 * the work that has brought it; paint that the user has ticked has it in its own fields.
 */
import { isSelected } from '../positionsData.ts'
import type { Maybe, RepairPosition } from '../records.ts'

type Positions = Maybe<Readonly<Record<string, unknown>>>
type Share = Pick<RepairPosition, 'preDamage' | 'preDamagePercentage'>

const none: Share = { preDamage: false, preDamagePercentage: null }

const firstOf = (positions: Positions, codes: readonly string[]): RepairPosition | undefined =>
  codes.map((code) => positions?.[code] as Maybe<RepairPosition>).find(isSelected)

function shareOfWork(positions: Positions): Share {
  const [replacement, repair] = [firstOf(positions, ['E']), firstOf(positions, ['I', '/'])]
  // A replacement that only may become necessary is none yet.
  const work = replacement?.isExtensionPos ? repair : (replacement ?? repair)
  return work ? { preDamage: Boolean(work.preDamage), preDamagePercentage: work.preDamagePercentage || null } : none
}
/** Lines without a part share no more than a description. */
const canShare = (paint: RepairPosition | undefined): paint is RepairPosition =>
  Boolean(paint?.processNumber) && !paint!.parentRepairCode

const hasShare = (paint: RepairPosition, share: Share): boolean =>
  !paint.preDamageFlatValue &&
  Boolean(paint.preDamage) === share.preDamage &&
  (paint.preDamagePercentage || null) === share.preDamagePercentage

const takeShare = (paint: RepairPosition, share: Share): void => {
  if (!hasShare(paint, share)) Object.assign(paint, share)
}

/** Changes the work of a part, or what was damaged of it before. */
export function withDamageOfPaint(positions: Positions, change: () => void): void {
  const paint = firstOf(positions, ['L', 'M'])
  const isShared = canShare(paint) && hasShare(paint, shareOfWork(positions))
  change()
  // Whoever ticks it again has it as the part is by then.
  if (isShared && !isSelected(paint)) takeShare(paint!, none)
  const now = firstOf(positions, ['L', 'M'])
  if (canShare(now) && (now === paint ? isShared : hasShare(now, none))) takeShare(now, shareOfWork(positions))
}
