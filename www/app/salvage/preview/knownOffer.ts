import dayjs from 'dayjs'
import type { CaseRecord } from '../../case/caseRecord.ts'
import { calculatedAmounts } from '../../results/resultsFormula.ts'
import { readingsOf } from '../../vehicle/mileage/readingsFormula.ts'
import type { Offer, SalvageRecord } from '../records.ts'

type Known = Pick<CaseRecord, 'admin_data' | 'vehicle_data' | 'result' | 'calculation_values_source'>

/** What an offer is made from, as far as the device has it: a server may tell only whether something is missing. */
export function knownOffer(caseData: Known, salvage: SalvageRecord, photos?: number): Partial<Offer> {
  const { admin_data, vehicle_data: vehicle, result, calculation_values_source } = caseData
  const text = (value: unknown): string | undefined => (typeof value === 'string' && value.trim()) || undefined
  const amount = (value: unknown): number | undefined => (typeof value === 'number' ? value : undefined)
  const { valid_for_hours: hours, valid_until } = salvage
  const repair = result?.calculation ?? {}
  const { costs_repair_gross } = calculation_values_source === 'ZAV' ? calculatedAmounts(repair) : repair
  const [reading] = readingsOf(vehicle)
  const name = [vehicle.vehicle_manufacturer, vehicle.vehicle_model, vehicle.vehicle_submodel]
  return {
    case_no: text(admin_data.case_no),
    vehicle: name.flatMap((part) => text(part) ?? []).join(' '),
    vin: text(vehicle.vehicle_vin),
    zav_e_code: text(vehicle.vehicle_zav_e_code),
    first_registration: text(vehicle.vehicle_first_registration),
    mileage: reading && { value: reading.mileage, unit: reading.unitText ?? 'km' },
    location_postalcode: text(salvage.location_postalcode),
    location_country: text(salvage.location_country?.code),
    replacement_value: amount(result?.valuation?.replacement_value_gross),
    repair_cost: amount(costs_repair_gross),
    damage_description: text(salvage.damage_description) ?? text(vehicle.vehicle_damage_description),
    comment: text(salvage.comment),
    valid_until: hours ? dayjs().add(Number(hours), 'hour').toISOString() : text(valid_until),
    photos,
  }
}
