/*
 * Decides from a case's vehicle data, its `restriction_available_repair` and two flags which ways
 * to calculate are open and what stands in the way. The checks run in order and the first match
 * returns, so a later one can rely on the earlier ones having failed. Each result is a fresh copy
 * of an all-false record with some flags set.
 */
import type { CaseRecord } from '../case/caseRecord.ts'
import type { DataRecord } from '../entities/paths.ts'

/** What can be done with a calculation, and what stands in the way. */
export interface ActionButtons {
  zidad: boolean
  calculate: boolean
  manualCalculation: boolean
  identificationRequired: boolean
  ZAZVehicleSelected: boolean
  ZAZCalculationSelected: boolean
}

const none: ActionButtons = {
  zidad: false,
  calculate: false,
  manualCalculation: false,
  identificationRequired: false,
  ZAZVehicleSelected: false,
  ZAZCalculationSelected: false,
}

/** "ZAZ" are vehicles and calculations of another system. */
export function actionButtons(
  { restriction_available_repair, vehicle_data }: Pick<CaseRecord, 'vehicle_data'> & DataRecord,
  isZAZVehicle: boolean,
  isZAZCalculation: boolean,
): ActionButtons {
  // Has to come first, as either of the next two conditions would match this case as well.
  if (isZAZVehicle && isZAZCalculation) return { ...none, ZAZVehicleSelected: true, ZAZCalculationSelected: true }
  if (isZAZVehicle) return { ...none, manualCalculation: true, calculate: true }
  if (isZAZCalculation) return { ...none, ZAZCalculationSelected: true }
  if (!vehicle_data.vehicle_locked) return { ...none, identificationRequired: true }
  const { vehicle_locked_phantom, vehicle_locked_uvt } = vehicle_data
  // One of the three is enough. With none of them, `zidad` is false and `manualCalculation` true;
  // `calculate` holds either way.
  const hasDrawings = Boolean(restriction_available_repair || vehicle_locked_phantom || vehicle_locked_uvt)
  return { ...none, calculate: true, zidad: hasDrawings, manualCalculation: !hasDrawings }
}
