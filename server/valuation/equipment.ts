/** What the extras of a vehicle are still worth. The user's entries lie in the items of the case. */
import { cents, sum } from '../calculation/money.ts'
import { numberIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { EquipmentByKind, EquipmentRecord } from '../vehicleCatalogue/equipment.ts'
import { bothSides, completed, grossIn } from './amounts.ts'
import { ageOf, standardRate } from './entries.ts'
import { equipmentShare, shareAt } from './tables.ts'

export const itemAmounts = ['valuation_original_price', 'valuation_residual_value']

/** The fitted extras. One that a fitted package holds is paid for with that. */
export function valuedItems(kinds: EquipmentByKind = {}): EquipmentRecord[] {
  const fitted = Object.values(kinds)
    .flat()
    .filter(
      ({ kind, selected, restriction_appraisal }) => selected && restriction_appraisal && !kind.startsWith('serial'),
    )
  return fitted.filter(({ parent_ids }) => !fitted.some(({ zav_id }) => parent_ids?.includes(zav_id)))
}

/** With tax. `since` is the first registration of the body that carries the item, if one does. */
export function worthOf(record: CaseRecord, item: EquipmentRecord, since?: unknown) {
  const rate = standardRate(record)
  const price = grossIn(item, 'valuation_original_price', rate) ?? item.new_price
  const share = (part: number): number => cents((price ?? 0) * part)
  const byCatalogue = share(shareAt(ageOf(record, since)))
  const age = ageOf(record, item.valuation_install_date || since)
  const byTable = share(equipmentShare(item.valuation_decrease_type_code, age))
  const percentage = numberIn(item.valuation_residual_value_percentage)
  const entered = percentage === undefined ? grossIn(item, 'valuation_residual_value', rate) : share(percentage / 100)

  const chosen = String(item.valuation_residual_value_sel || 'ZAV')
  // The catalogue knows nothing of what was fitted later.
  const source = chosen === 'ZAV' && item.kind === 'additional' ? 'ASSESSOR_TABLE' : chosen
  const byAssessor = source === 'ASSESSOR' ? (entered ?? byTable) : byTable
  return { price, source, byCatalogue, byAssessor, value: source === 'ZAV' ? byCatalogue : byAssessor }
}

/** What the fitted extras have cost, with tax. */
export const extrasWhenNew = (record: CaseRecord, kinds?: EquipmentByKind): number =>
  sum(valuedItems(kinds).map((item) => worthOf(record, item).price ?? 0))

/** The item with all that follows from its entries. */
export function itemView(record: CaseRecord, item: EquipmentRecord, since?: unknown): EquipmentRecord {
  const { price, source, byCatalogue, byAssessor } = worthOf(record, item, since)
  const rate = standardRate(record)
  return {
    ...item,
    ...bothSides({ valuation_zav_residual_value: byCatalogue, valuation_residual_value: byAssessor }, rate),
    valuation_original_price: null,
    valuation_original_price_gross: null,
    ...completed({ ...item, valuation_original_price_gross: price }, ['valuation_original_price'], rate),
    valuation_residual_value_sel: source,
    valuation_residual_value_percentage: price ? cents((byAssessor / price) * 100) : null,
  }
}
