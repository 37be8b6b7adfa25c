/** How much a vehicle is still worth, in percent of its price when new. A report proposes it as the share of repair costs that counts. */
import { isDeepStrictEqual } from 'node:util'
import { sum } from '../calculation/money.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { requirementsOf } from '../valuation/requirements.ts'
import { valuate } from '../valuation/valuate.ts'
import { reportsIn } from './report.ts'

export function relativeValueOf(record: CaseRecord): number | null {
  if (requirementsOf(record, 'ESTIMATE').length > 0) return null
  const { sales_price_gross, equipment_gross, bodies_value_gross, original_price_gross: asNew } = valuate(record)
  // The price when new is that of the vehicle alone.
  const today = sales_price_gross - equipment_gross - bodies_value_gross
  return asNew > 0 ? Math.max(0, Math.min(100, Math.round((100 * today) / asNew))) : null
}

/** With all that the assessor has entered himself, but without tyres, owners and the like, which change a price by a percent or two. */
function basisOf(record: CaseRecord): number[] | undefined {
  if (requirementsOf(record, 'ESTIMATE').length > 0) return undefined
  const found = valuate(record)
  const small = ['tires_correction', 'owner_correction', 'equipment', 'bodies_value'] as const
  const isOwnPrice = record.valuation.values_source === 'ASSESSOR'
  const today = isOwnPrice
    ? found.sales_price_gross
    : sum([found.total_gross, ...small.map((name) => -found[`${name}_gross`])])
  return [found.original_price_gross, today]
}

/**
 * What was proposed for another vehicle, price, condition, age or mileage does not hold; what the user has typed does. For a percent or two
 * nobody wants to go through all losses again.
 */
export function followRelativeValue(store: Store, before: CaseRecord, record: CaseRecord): void {
  if (!reportsIn(store).get(record.id)?.isRelativeValueProposed) return
  // Valued on the same day: the date of the valuation is often entered last, and a few days change no more than tyres.
  const { date } = record.valuation
  const sameDay = { ...before, valuation: { ...before.valuation, date } }
  const share = isDeepStrictEqual(basisOf(sameDay), basisOf(record)) ? null : relativeValueOf(record)
  if (share !== null)
    reportsIn(store).update(record.id, ({ settings }) => void (settings.relative_vehicle_value = share))
}
