/** The vehicle for which somebody has found a value elsewhere, and whether that still is its value. */
import type { CaseRecord } from '../samples/caseRecord.ts'
import { ageOf, dayIn } from './entries.ts'
import { mileageShare, shareAt } from './tables.ts'
import { kilometresOf } from './valuate.ts'

export interface ValuedVehicle {
  model: string
  kilometres: number
  /** Year and month. */
  registered: string
}

/** Empty where the case does not know. */
export const vehicleOf = (record: CaseRecord): ValuedVehicle => ({
  model: String(record.vehicle_data.vehicle_zav_e_code ?? ''),
  kilometres: kilometresOf(record),
  registered: dayIn(record.vehicle_data.vehicle_first_registration)?.format('YYYY-MM') ?? '',
})

/** For less nobody looks for offers again. */
const most = 0.03

export function isWorthOther(record: CaseRecord, then: ValuedVehicle): boolean {
  const now = vehicleOf(record)
  // What was not known then, or is not by now, is no change.
  const isOther = (name: keyof ValuedVehicle): boolean => Boolean(then[name] && now[name]) && then[name] !== now[name]
  if (isOther('model')) return true
  /** Of the price when new, by today. */
  function shareLeft({ kilometres, registered }: ValuedVehicle): number {
    const years = ageOf(record, isOther('registered') ? registered : undefined)
    const driven = isOther('kilometres') ? kilometres : now.kilometres
    return shareAt(years) * (1 + mileageShare(driven, years, record.vehicle_data.vehicle_type_code))
  }
  return Math.abs(shareLeft(now) / shareLeft(then) - 1) > most
}
