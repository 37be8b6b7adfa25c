import dayjs from 'dayjs'
import type { CaseRecord } from '../../samples/caseRecord.ts'

/** Enters what a sample case lacks for a valuation: the date, the owners and the prices of its tyres. */
export function readyToValue(record: CaseRecord): CaseRecord {
  record.valuation.date = dayjs().format('YYYY-MM-DD')
  record.vehicle_data.vehicle_count_owner = 1
  for (const axle of record.vehicle_data.vehicle_axle?.mounted ?? []) axle.price = 100
  return record
}
