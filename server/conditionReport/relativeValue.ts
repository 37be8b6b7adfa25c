/** How much a vehicle is still worth, in percent of its price when new. A report proposes it as the share of repair costs that counts. */
import { isDeepStrictEqual } from 'node:util'
import { readingsOf } from '../../www/app/vehicle/mileage/readingsFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { grossIn } from '../valuation/amounts.ts'
import { isManual, pricedVehicle, priceRate } from '../valuation/entries.ts'
import { requirementsOf } from '../valuation/requirements.ts'
import { conditionShare } from '../valuation/tables.ts'
import { valuate } from '../valuation/valuate.ts'
import { reportsIn } from './report.ts'

export function relativeValueOf(record: CaseRecord): number | null {
  if (requirementsOf(record, 'ESTIMATE').length > 0) return null
  const { sales_price_gross, equipment_gross, bodies_value_gross, original_price_gross: asNew } = valuate(record)
  // The price when new is that of the vehicle alone.
  const today = sales_price_gross - equipment_gross - bodies_value_gross
  return asNew > 0 ? Math.max(0, Math.min(100, Math.round((100 * today) / asNew))) : null
}

/** The assessor may set a price of his own. For a vehicle that the catalogue lacks, typed prices take its place. */
const basisOf = (record: CaseRecord) => [
  isManual(record)
    ? ['original_price_without_equipment', 'base_price'].map((name) => grossIn(record.valuation, name, 1))
    : pricedVehicle(record),
  record.valuation.values_source === 'ASSESSOR' && grossIn(record.valuation, 'sales_price_other', priceRate(record)),
  conditionShare(record.vehicle_data.vehicle_state_zav_code, record.valuation.accident_damage_code),
  record.vehicle_data.vehicle_first_registration,
  readingsOf(record.vehicle_data)[0],
]

/**
 * What was proposed for another vehicle, price, condition, age or mileage does not hold; what the user has typed does. Tyres, owners and
 * the like change it by a percent or two, for which nobody wants to go through all losses again.
 */
export function followRelativeValue(store: Store, before: CaseRecord, record: CaseRecord): void {
  if (!reportsIn(store).get(record.id)?.isRelativeValueProposed) return
  const share = isDeepStrictEqual(basisOf(before), basisOf(record)) ? null : relativeValueOf(record)
  if (share !== null)
    reportsIn(store).update(record.id, ({ settings }) => void (settings.relative_vehicle_value = share))
}
