/** The hail positions of one part in a dialog: by repair code, and under "removed" those that are given up. */
import { groupCopies, isSelected, type Copies } from '../../../controller/positionsController/workingCopies.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { PositionsInGroup, RepairPosition } from '../../../model/records.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import type { HailPanel } from './panel.ts'
import { dentsVariantOf } from './underPaintFormula.ts'

/** The first of these codes that has a position which is still wanted. */
export const livePosition = (map: Copies, ...codes: string[]): RepairPosition | undefined =>
  codes.map((code) => map[code]).find(isSelected)

/** Not before the dents were entered. */
export function isUnpainted(map: Copies): boolean {
  const repair = livePosition(map, 'I')
  const { dataCountry } = vehicleDependentData
  return Boolean(repair) && dentsVariantOf(repair!, livePosition(map, 'L', 'M'), dataCountry) === 'press'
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
