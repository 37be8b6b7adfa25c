import type { DataRecord } from '../../entities/paths.ts'
import { BODY_POSSIBLE_VEHICLE_TYPE_CODES } from '../identification/constants.ts'
import type { BodyRecord } from './types.ts'

/** Those of a case's vehicle: a van, a lorry, or what was typed in. One that proved to be a car has none, whatever was entered before. */
export function carriedBodies<Body = BodyRecord>(data: DataRecord): Body[] {
  const isPossible =
    Boolean(data.vehicle_manual) || BODY_POSSIBLE_VEHICLE_TYPE_CODES.includes(Number(data.vehicle_type_code))
  return isPossible ? ((data.vehicle_truck_bodies ?? []) as Body[]) : []
}
