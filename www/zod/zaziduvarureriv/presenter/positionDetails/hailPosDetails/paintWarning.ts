import { levelWorkOf } from '../../../controller/positionsController/automaticPaint.ts'
import { defaultCopies, isSelected } from '../../../controller/positionsController/workingCopies.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import type { HailPanel } from './panel.ts'

/**
 * Whether the part was to be painted for something else than hail or other work on it. Outside Switzerland, dents that are pressed out take
 * the place of that painting.
 */
export function losesOwnPaint({ dialogInstance, processNumber }: HailPanel): boolean {
  const part = dialogInstance?.positions?.[processNumber]
  if (!part || vehicleDependentData.dataCountry.trim() === 'CH') return false
  const copies = defaultCopies(part)
  const isPainted = [copies.L, copies.M].some((paint) => isSelected(paint) && paint.lacquerLevel !== 0)
  return isPainted && levelWorkOf(copies) === null
}
