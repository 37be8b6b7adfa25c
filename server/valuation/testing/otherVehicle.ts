import type { CaseRecord } from '../../samples/caseRecord.ts'
import { nameVehicle } from '../../vehicleCatalogue/identify.ts'
import { faridBusiness } from '../../vehicleCatalogue/vehicles.ts'
import { writeCaseResults } from '../caseResults.ts'
import { valuate } from '../valuate.ts'
import { readyToValue } from './readyToValue.ts'

/** The vehicle is valued, and then turns out to be another model. */
export function valueThenMistaken(record: CaseRecord): void {
  readyToValue(record)
  const results = valuate(record)
  record.valuation.results = results
  writeCaseResults(record, results)
  nameVehicle(record.vehicle_data, faridBusiness, 'en')
}
