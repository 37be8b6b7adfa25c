import type { DataRecord } from '../../entities/paths.ts'
import { BODY_POSSIBLE_VEHICLE_TYPE_CODES } from '../identification/constants.ts'
import type { BodyRecord } from './types.ts'

/** Those of a case's vehicle: a van, a lorry, or what was typed in. One that proved to be a car has none, whatever was entered before. */
export function carriedBodies<Body = BodyRecord>(data: DataRecord): Body[] {
  const isPossible =
    Boolean(data.vehicle_manual) || BODY_POSSIBLE_VEHICLE_TYPE_CODES.includes(Number(data.vehicle_type_code))
  return isPossible ? ((data.vehicle_truck_bodies ?? []) as Body[]) : []
}

const lorry = 4

/**
 * The catalogue prices a lorry without its body, and a van that was ordered as a chassis. Only who looks at it knows whether it is a tractor
 * unit, which has none.
 */
export function mayLackBody(data: DataRecord): boolean {
  const isChassis = Number(data.vehicle_type_code) === lorry || /chassis|fahrgestell/i.test(String(data.vehicle_body))
  return !data.vehicle_manual && isChassis && carriedBodies(data).length === 0
}
