import { fail, Refusal, success, type Call } from '../../handler.ts'
import type { CaseRecord, VehicleData } from '../../samples/caseRecord.ts'
import { forgetDecisions } from '../../valuation/decisions.ts'
import { addMissingAxles, hasTyreEntries } from '../../vehicleCatalogue/axles.ts'
import { casesOf, storeCase } from '../cases/access.ts'
import { stampSections } from '../cases/edits.ts'
import { checkLock } from '../cases/locks.ts'

/** What was found on the day of a case, or belongs to its claim, is not the vehicle's and stays with each case. */
const findings = /inspection|mileage|state_|paint_thickness|roadworthiness|damage|foto|opponent|last_modification/

const membersOf = (data: VehicleData, areFindings: boolean) =>
  Object.fromEntries(Object.entries(data).filter(([name]) => findings.test(name) === areFindings))

/** The same within its lists of tyres and bodies: treads wear, and a box gets dented. */
const innerFindings = /^(tread_depth|state_zav|accident_damage)/

/** What an assessor has decided about its value was that day's, too; what a body or an extra has cost it has cost. */
function withoutFindings(data: VehicleData): VehicleData {
  const vehicle_data = JSON.parse(JSON.stringify(membersOf(data, false)), (name, value) =>
    innerFindings.test(name) ? undefined : value,
  ) as VehicleData
  forgetDecisions({ vehicle_data })
  return vehicle_data
}

const ofTyres = ['vehicle_number_of_axles_total', 'vehicle_tread_depth_unit_code', 'vehicle_tread_depth_unit_value']

/** Tyres that were written down in this case are those that are mounted now. */
function ownTyres(record: CaseRecord, { vehicle_axle: copied }: VehicleData): Partial<VehicleData> {
  const { vehicle_data: data } = record
  if (!data.vehicle_axle || !hasTyreEntries(record)) return {}
  return {
    ...Object.fromEntries(ofTyres.map((name) => [name, data[name]])),
    vehicle_axle: { ...data.vehicle_axle, serial: copied?.serial ?? data.vehicle_axle.serial },
  }
}

/** Gives a case the vehicle of another one, named as "client;case". */
export function copyVehicle(call: Call) {
  const [clientId, sourceId = ''] = String((call.body as { from?: string }).from).split(';')
  const [record, source] = [casesOf(call).get(call.query.caseId ?? ''), casesOf(call).get(sourceId)]
  if (!record || !source || [record.client_id, source.client_id, clientId].some((id) => id !== call.session.clientId))
    throw new Refusal(404, fail('case.not.found'))
  checkLock(call, record, ['vehicle_data'])
  if (record.calculations.calculations.length > 0)
    throw new Refusal(409, { resultCode: 'CannotModifyCalculationRelevantField' })

  const copied = withoutFindings(source.vehicle_data)
  const { vehicle_vin, vehicle_plate_number } = record.vehicle_data
  record.vehicle_data = {
    ...copied,
    ...membersOf(record.vehicle_data, true),
    ...ownTyres(record, copied),
    // The vehicle may have been registered anew since.
    ...(vehicle_plate_number && { vehicle_plate_number }),
    ...(!source.vehicle_data.vehicle_vin && { vehicle_vin }),
  } as VehicleData
  // Those, and the VIN, were of the vehicle that was here before.
  delete record.seen_extras
  addMissingAxles(record, copied.vehicle_axle?.mounted.length ?? 0)
  for (const axle of Object.values(record.vehicle_data.vehicle_axle ?? {}).flat()) axle.vehicle_id = record.id
  record.restriction_available_repair = source.restriction_available_repair
  record.restriction_available_appraisal = source.restriction_available_appraisal
  stampSections(call, record, { vehicle_data: {} })
  storeCase(call, record)
  return success()
}
