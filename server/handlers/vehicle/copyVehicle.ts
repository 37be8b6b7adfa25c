import { fail, Refusal, success, type Call } from '../../handler.ts'
import type { VehicleData } from '../../samples/caseRecord.ts'
import { casesOf, storeCase } from '../cases/access.ts'
import { stampSections } from '../cases/edits.ts'
import { checkLock } from '../cases/locks.ts'

/** What was found on the day of a case, or belongs to its claim, is not the vehicle's and stays with each case. */
const findings = /inspection|mileage|state_|paint_thickness|roadworthiness|damage|foto|opponent|last_modification/

const membersOf = (data: VehicleData, areFindings: boolean) =>
  Object.fromEntries(Object.entries(data).filter(([name]) => findings.test(name) === areFindings))

/** Gives a case the vehicle of another one, named as "client;case". */
export function copyVehicle(call: Call) {
  const [clientId, sourceId = ''] = String((call.body as { from?: string }).from).split(';')
  const [record, source] = [casesOf(call).get(call.query.caseId ?? ''), casesOf(call).get(sourceId)]
  if (!record || !source || [record.client_id, source.client_id, clientId].some((id) => id !== call.session.clientId))
    throw new Refusal(404, fail('case.not.found'))
  checkLock(call, record, ['vehicle_data'])
  if (record.calculations.calculations.length > 0)
    throw new Refusal(409, { resultCode: 'CannotModifyCalculationRelevantField' })

  const { vehicle_vin, vehicle_plate_number } = record.vehicle_data
  record.vehicle_data = {
    ...membersOf(source.vehicle_data, false),
    ...membersOf(record.vehicle_data, true),
    // The vehicle may have been registered anew since.
    ...(vehicle_plate_number && { vehicle_plate_number }),
    ...(!source.vehicle_data.vehicle_vin && { vehicle_vin }),
  } as VehicleData
  for (const axle of Object.values(record.vehicle_data.vehicle_axle ?? {}).flat()) axle.vehicle_id = record.id
  record.restriction_available_repair = source.restriction_available_repair
  record.restriction_available_appraisal = source.restriction_available_appraisal
  stampSections(call, record, { vehicle_data: {} })
  storeCase(call, record)
  return success()
}
