/** How much a vehicle is still worth, in percent of its price when new. A report proposes it as the share of repair costs that counts. */
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { requirementsOf } from '../valuation/requirements.ts'
import { valuate } from '../valuation/valuate.ts'
import { reportsIn } from './report.ts'

export function relativeValueOf(record: CaseRecord): number | null {
  if (requirementsOf(record, 'ESTIMATE').length > 0) return null
  const { sales_price_gross: today, original_price_gross: asNew } = valuate(record)
  return asNew > 0 ? Math.max(0, Math.min(100, Math.round((100 * today) / asNew))) : null
}

/** What was proposed for another vehicle or mileage does not hold. What the user has typed does. */
export function followRelativeValue(store: Store, before: CaseRecord, record: CaseRecord): void {
  if (!reportsIn(store).get(record.id)?.isRelativeValueProposed) return
  const share = relativeValueOf(record)
  if (share === null || share === relativeValueOf(before)) return
  reportsIn(store).update(record.id, ({ settings }) => void (settings.relative_vehicle_value = share))
}
