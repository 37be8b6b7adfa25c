/** While the maker pays for some work, paint material has the maker's rate in the whole calculation. */
import { inputTypes } from '../enum/inputTypes.ts'
import { activityRelatedData, type LacquerFactor } from '../model/activityRelatedData.ts'
import { isSelected, positionsData } from '../model/positionsData.ts'
import { eventCoordinator } from './neighbours.ts'

const [materialApart, goodwillMaterial, perTimeUnit] = [0, 4, 2]

/**
 * Picks exactly the members that `applyGoodwillRate` overwrites, so that putting them back leaves
 * the rest of the factor alone.
 */
const chargeOf = ({ calculationType, materialMode, materialOpelManufStxPrice }: LacquerFactor) => ({
  calculationType,
  materialMode,
  materialOpelManufStxPrice,
})

/**
 * False as well when there is no factor or no price.
 */
export function isRateInForce(rate: number): boolean {
  const factor = activityRelatedData.ManufacturerLacquerFactor
  const isGoodwill = factor?.calculationType === materialApart && factor.materialMode === goodwillMaterial
  const price = factor?.materialOpelManufStxPrice
  return isGoodwill && price?.mode === perTimeUnit && price.value === rate
}

export function applyGoodwillRate(rate: number): void {
  const factor = activityRelatedData.ManufacturerLacquerFactor
  if (!factor || isRateInForce(rate)) return
  // Only on the way into this mode: if a rate of 20 is followed by 25, the charge from before the
  // 20 stays remembered.
  if (factor.materialMode !== goodwillMaterial) factor.beforeGoodwill = chargeOf(factor)
  factor.calculationType = materialApart
  factor.materialMode = goodwillMaterial
  // A new object, because `beforeGoodwill` may still refer to the old one.
  factor.materialOpelManufStxPrice = { mode: perTimeUnit, value: rate }
  eventCoordinator().activityRelatedDataModified()
}

/** With the last such work its rate goes as well. */
export function settleGoodwillRate(): void {
  const factor = activityRelatedData.ManufacturerLacquerFactor
  const isPaidByMaker = positionsData.positionsByInputType[inputTypes.OPEL_GOODWILL]?.some(isSelected)
  // Without a remembered charge there is nothing to go back to, for instance when the factor had
  // this mode already before the first rate.
  if (!factor?.beforeGoodwill || isPaidByMaker) return
  // The user may have chosen another charge since.
  if (factor.materialMode === goodwillMaterial) Object.assign(factor, factor.beforeGoodwill)
  // Cleared even if nothing was put back, so that a later call ends at the check above.
  factor.beforeGoodwill = null
  eventCoordinator().activityRelatedDataModified()
}
