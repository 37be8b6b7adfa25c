import { isSelected } from '../../../controller/positionsController/workingCopies.ts'
import { positionsData } from '../../../model/positionsData.ts'
import type { PositionDetailPanel } from './types.ts'

/** Brings the lacquer position of the part into the selected or the removed state, and tells the dialog. */
export function setLacquerSelected(panel: PositionDetailPanel, selected: boolean): void {
  const { STATE_REMOVED, STATE_MODIFIED, STATE_NEW } = positionsData
  const lacquer = panel.positionsByRc?.L
  if (lacquer && isSelected(lacquer) !== selected) {
    const isStored = (lacquer.internalId ?? null) !== null
    lacquer.internalState = selected ? (isStored ? STATE_MODIFIED : STATE_NEW) : STATE_REMOVED
  }
  panel.dialogInstance?.updateRcSelection?.(panel.position.processNumber ?? 0, 'L', selected)
}
