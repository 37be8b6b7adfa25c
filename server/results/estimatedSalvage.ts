/**
 * A salvage value that is no bid was estimated, mostly as a share of what the vehicle is worth, or told by a buyer who went by that. It is named
 * once the vehicle is worth quite another amount.
 */
import { percentOf } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { numberIn } from './amounts.ts'
import { forgetFigures } from './lookedUp.ts'

const salvageIn = ({ result }: CaseRecord): number | undefined => numberIn(result.vehicle.price_salvage_gross)
const valueIn = ({ result }: CaseRecord): number | undefined => numberIn(result.valuation.replacement_value_gross)

/** To be called after an edit of the results. */
export function noteEstimatedSalvage(record: CaseRecord, before: CaseRecord): void {
  const salvage = salvageIn(record)
  if (salvage === salvageIn(before)) return
  forgetFigures(record, ['estimated_salvage', 'estimated_by_value'])
  const value = valueIn(record)
  if (salvage && value)
    record.looked_up = { ...record.looked_up, estimated_salvage: salvage, estimated_by_value: value }
}

/** For a twentieth nobody estimates it anew. */
export function isEstimateOutdated(record: CaseRecord): boolean {
  const { estimated_salvage, estimated_by_value } = record.looked_up ?? {}
  const [then, now] = [numberIn(estimated_by_value), valueIn(record)]
  if (!then || !now || estimated_salvage !== salvageIn(record)) return false
  return Math.abs(now - then) > percentOf(then, 5)
}
