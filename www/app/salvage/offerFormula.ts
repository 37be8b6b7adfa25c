/** What markets learn of a vehicle. Strangers read this: it names neither the owner nor the number plate. */
import { cents } from '../../shared/taxFormula.ts'
import { besideRepairIn } from '../results/repairAmountsFormula.ts'
import { calculatedAmounts } from '../results/resultsFormula.ts'
import { numberIn } from '../results/taxationFormula.ts'
import { readingsOf } from '../vehicle/mileage/readingsFormula.ts'
import type { Mileage, Offer, SalvageRecord } from './records.ts'

type Members = Record<string, unknown>

interface OfferedCase {
  admin_data: { case_no?: string }
  vehicle_data: Members
  result?: Partial<Record<'calculation' | 'valuation', Members>>
  calculation_values_source?: string
}

const text = (value: unknown): string | undefined =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() || undefined : undefined

export function mileageIn(vehicle: Members): Mileage | undefined {
  const [reading] = readingsOf(vehicle)
  return reading && { value: reading.mileage, unit: reading.unitText ?? 'km' }
}

/** With tax. A buyer repairs the vehicle, and owes nobody its towing. */
export function repairCostIn({
  result,
  calculation_values_source,
}: Pick<OfferedCase, 'result' | 'calculation_values_source'>): number | undefined {
  const repair = result?.calculation ?? {}
  const amounts = calculation_values_source === 'ZAV' ? { ...repair, ...calculatedAmounts(repair) } : repair
  const cost = numberIn(amounts.costs_repair_gross)
  return cost && cents(cost - besideRepairIn(amounts, 'costs_repair'))
}

/** Whether a bidder who knew of `told` may have reckoned with another damage. Nobody bids less for a small difference. */
export const isOtherDamage = (cost: number, told: number): boolean => Math.abs(cost - told) > told / 10

/** As far as the case itself tells it. */
export function offerFrom(
  record: OfferedCase,
  salvage: Partial<SalvageRecord>,
): Omit<Offer, 'bodies' | 'photos' | 'valid_until'> {
  const { admin_data, vehicle_data: vehicle, result } = record
  const name = [vehicle.vehicle_manufacturer, vehicle.vehicle_model, vehicle.vehicle_submodel]
  return {
    case_no: admin_data.case_no ?? '',
    vehicle: name.flatMap((part) => text(part) ?? []).join(' '),
    vin: text(vehicle.vehicle_vin),
    zav_e_code: text(vehicle.vehicle_zav_e_code),
    first_registration: text(vehicle.vehicle_first_registration),
    mileage: mileageIn(vehicle),
    mileage_estimated: readingsOf(vehicle)[0]?.source === 'estimated' || undefined,
    location_postalcode: text(salvage.location_postalcode),
    location_country: text(salvage.location_country?.code),
    replacement_value: numberIn(result?.valuation?.replacement_value_gross),
    repair_cost: repairCostIn(record),
    damage_description: text(salvage.damage_description) ?? text(vehicle.vehicle_damage_description),
    damage_previous: text(vehicle.vehicle_damage_previous),
    damage_unrepaired: text(vehicle.vehicle_damage_unrepaired),
    comment: text(salvage.comment),
  }
}
