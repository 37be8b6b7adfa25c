/** How much a vehicle is still worth, in percent of its price when new. A report proposes it as the share of repair costs that counts. */
import { sum } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { entriesOf } from '../valuation/entries.ts'
import { requirementsOf } from '../valuation/requirements.ts'
import { valuate } from '../valuation/valuate.ts'
import { reportsIn } from './report.ts'

/** The price when new is that of the vehicle alone. */
const extras = ['equipment', 'bodies_value'] as const
/**
 * Nor does it know of these. A decrease in value is often for the very defects whose loss is worked out here. A price that the assessor has
 * set himself stays the same, whatever is entered of them.
 */
const changes = ['tires_correction', 'increase_in_value', 'decrease_in_value'] as const

export function relativeValueOf(record: CaseRecord): number | null {
  if (requirementsOf(record, 'ESTIMATE').length > 0) return null
  const found = valuate(record)
  const besides = entriesOf(record).values_source === 'ASSESSOR' ? extras : [...extras, ...changes]
  const today = found.sales_price_gross - sum(besides.map((name) => found[`${name}_gross`]))
  const asNew = found.original_price_gross
  return asNew > 0 ? Math.max(0, Math.min(100, Math.round((100 * today) / asNew))) : null
}

/**
 * What was proposed before the case has changed does not hold; what the user has typed does, and that time has passed is no change. For one
 * percent nobody wants to go through all losses again.
 */
export function followRelativeValue(store: Store, before: CaseRecord, record: CaseRecord): void {
  const report = reportsIn(store).get(record.id)
  if (!report?.isRelativeValueProposed) return
  const share = relativeValueOf(record)
  const isFar = share !== null && Math.abs(share - Number(report.settings.relative_vehicle_value)) > 1
  if (isFar && share !== relativeValueOf(before))
    reportsIn(store).update(record.id, ({ settings }) => void (settings.relative_vehicle_value = share))
}
