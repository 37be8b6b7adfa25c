import { activityRelatedData } from './activityRelatedData.ts'
import type { Maybe, SelectablePart } from './records.ts'

export const isAllCrossSeries = (): boolean => activityRelatedData.CalculationFactor?.crossSeries === 1

/** Data of another model series count once the user accepts them, for a position or for the whole calculation. */
export const isListed = (part: Maybe<SelectablePart>, crossSeries?: unknown): boolean =>
  !part?.otherSeries || Boolean(crossSeries) || isAllCrossSeries()
