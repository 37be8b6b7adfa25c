/** The hail positions of one part in a dialog: by repair code, and under "removed" those that are given up. */
import { groupCopies, isSelected, type Copies } from '../../../controller/positionsController/workingCopies.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { PositionsInGroup, RepairPosition } from '../../../model/records.ts'
import type { HailPanel } from './panel.ts'
import { isPrePress, type Variant } from './variantFormula.ts'

/** The first of these codes that has a position which is still wanted. */
export const livePosition = (map: Copies, ...codes: string[]): RepairPosition | undefined =>
  codes.map((code) => map[code]).find(isSelected)

/** Dents that are only pressed out have paint of level 0, which is none, unless the user has given it another level. */
export function paintBesidePressing(map: Copies): RepairPosition | undefined {
  const paint = openedVariant(map) === 'press' ? livePosition(map, 'L', 'M') : undefined
  return paint?.lacquerLevel ? paint : undefined
}

export const isUnpainted = (map: Copies, variant = openedVariant(map)): boolean =>
  variant === 'press' && !paintBesidePressing(map)

/** None before the dents were entered. */
function openedVariant(map: Copies): Variant | undefined {
  const repair = livePosition(map, 'I')
  return repair && (isPrePress(repair) ? 'prepress' : 'press')
}

/** The hail repairs of the other parts that are open in the panel's dialog. */
export const otherRepairsInDialog = ({ dialogInstance, positionsByRc }: HailPanel): RepairPosition[] =>
  Object.values(dialogInstance?.positions ?? {}).flatMap((part) => {
    const map = part.group === 'hail' ? groupCopies(part, 'hail') : undefined
    return (map && map !== positionsByRc && livePosition(map, 'I')) || []
  })

/** Leaves exactly these positions in the map. The list of the others grows until the dialog stores it. */
export function keepOnly(map: Copies, kept: readonly RepairPosition[]): void {
  const group = map as PositionsInGroup
  const removed = new Set(group.removed)
  for (const [code, position] of Object.entries(map)) {
    if (code.length !== 1) continue
    delete map[code]
    if (!position || kept.includes(position)) continue
    position.internalState = positionsData.STATE_REMOVED
    removed.add(position)
  }
  for (const position of kept) {
    // The user has come back to a way of repairing that was given up before.
    if (removed.delete(position)) {
      const isStored = (position.internalId ?? null) !== null
      position.internalState = isStored ? positionsData.STATE_MODIFIED : positionsData.STATE_NEW
    }
    map[position.repairCode!] = position
  }
  group.removed = [...removed]
}
