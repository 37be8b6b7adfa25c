/** What somebody corrects of the vehicle in one calculation, on the web, is that of its case and of all others: values and bids go by it. */
import { readingsOf } from '../../www/app/vehicle/mileage/readingsFormula.ts'
import { followRelativeValue } from '../conditionReport/relativeValue.ts'
import { followRegistration } from '../handlers/vehicle/followEdits.ts'
import { followTaxation } from '../results/follow.ts'
import type { CaseRecord, VehicleData } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { setConstructionTime } from '../vehicleCatalogue/identify.ts'
import type { Contract } from '../contracts/contract.ts'
import { followVehicle } from '../offlineService/followVehicle.ts'
import { kilometresPerMile } from '../contracts/fromCase.ts'
import { caseOfContract } from '../contracts/toCase.ts'

/** In the reading that counts, and in its unit. */
function takeMileage(data: VehicleData, kilometres: number): void {
  // The first reading is the one that counts. Without any, the value goes to vehicle_mileage_read,
  // in kilometres.
  const [{ source, unitCode } = { source: 'read' }] = readingsOf(data)
  const mileage = `vehicle_mileage_${source}`
  data[mileage] = unitCode === 'mi' ? Math.round(kilometres / kilometresPerMile) : kilometres
  // A reading without a unit gets one along with its number, which is in kilometres here.
  if (!unitCode) Object.assign(data, { [`${mileage}_unit_code`]: 'km', [`${mileage}_unit_value`]: 'km' })
}

/**
 * Passes on only a mileage or first registration that is filled in and differs from before.
 * Emptying a field, or a mileage of 0, leaves the case as it was, and so does a contract for which
 * no case is found.
 */
export function passVehicleToCase(store: Store, before: Contract, after: Contract): void {
  const [then, { firstRegistration, mileage }] = [before.vehicleDetails, after.vehicleDetails]
  const isOtherMileage = Boolean(mileage) && mileage !== then.mileage
  const isOtherDay = Boolean(firstRegistration) && firstRegistration !== then.firstRegistration
  const record = isOtherMileage || isOtherDay ? caseOfContract(store, after) : undefined
  if (!record) return
  const changed = store.collection<CaseRecord>('case').update(record.id, ({ vehicle_data: data }) => {
    if (isOtherMileage) takeMileage(data, mileage!)
    if (!isOtherDay) return
    data.vehicle_first_registration = firstRegistration
    followRegistration(data, record.vehicle_data)
    // The construction time moves along only where it was derived from the first registration; one
    // from another source stays.
    if (data.vehicle_construction_time_by === 'first_registration') setConstructionTime(data, firstRegistration!)
  })!
  // Each of these gets the record from before the update and the one after it, so they have to run
  // once the update is done.
  followVehicle(store, record, changed)
  followTaxation(store, record, changed)
  followRelativeValue(store, record, changed)
}
