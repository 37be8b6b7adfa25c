/** The one function that values a vehicle. It adds with tax; net amounts are taken from the outcome. */
import { hasTyres } from '../../www/app/valuation/tyreRuleFormula.ts'
import type { Correction, TradeMargin, ValuationResults, ValueLine } from '../../www/app/valuation/types.ts'
import { readingsOf } from '../../www/app/vehicle/mileage/readingsFormula.ts'
import { taxedFrom } from '../../www/shared/taxFormula.ts'
import { cents, percentOf, sum } from '../calculation/money.ts'
import { numberIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { AxleRecord } from '../vehicleCatalogue/axles.ts'
import { findTyre, newTreadOf } from '../vehicleCatalogue/tyres.ts'
import { bothSides, grossIn } from './amounts.ts'
import { bodyValues } from './bodies.ts'
import {
  ageOf,
  areOwnersUnknown,
  changesInValue,
  corrections,
  countedOwners,
  detailsOf,
  entriesOf,
  isManual,
  isOwnCorrection,
  priceRate,
  pricedVehicle,
  standardRate,
} from './entries.ts'
import { valuedItems, worthOf } from './equipment.ts'
import { marginByPercentage, type MarginQuestion } from './margin.ts'
import { conditionShare, mileageShare, ownersShare, priceShares, rounded, shareAt } from './tables.ts'
import { wornTread } from '../vehicleCatalogue/tyres.ts'

const entered = (record: CaseRecord, name: string): number | undefined =>
  grossIn(entriesOf(record), name, standardRate(record))

/** The sum of its lines, if it has any. */
function changeInValue(record: CaseRecord, change: (typeof changesInValue)[number]): number {
  const lines = detailsOf(record, change)
  return lines.length > 0 ? sum(lines.map(({ gross }) => gross)) : Math.abs(entered(record, `${change}_in_value`) ?? 0)
}

export const kilometresOf = ({ vehicle_data }: CaseRecord): number => {
  const [reading] = readingsOf(vehicle_data)
  return (reading?.mileage ?? 0) * (reading?.unitCode === 'mi' ? 1.609 : 1)
}

/** Undefined where nobody can tell. */
const ownersOf = ({ vehicle_data: data }: CaseRecord): number | undefined =>
  areOwnersUnknown(data) ? undefined : (countedOwners(data) ?? 1)

/** The catalogue's new price and base value, for whole years of age, and how it would correct that. */
export function catalogueValues(record: CaseRecord): Record<'original_price' | 'base_price' | Correction, number> {
  const data = record.vehicle_data
  const [original_price, age] = [pricedVehicle(record)?.newPrice ?? 0, ageOf(record)]
  const base_price = Math.round(original_price * shareAt(Math.floor(age)))
  const atAge = original_price * shareAt(age)
  const share = (part: number): number => Math.round(atAge * part) || 0
  return {
    original_price,
    base_price,
    initial_registration_correction: Math.round(atAge) - base_price,
    mileage_correction: share(mileageShare(kilometresOf(record), age, data.vehicle_type_code)),
    owner_correction: share(ownersShare(ownersOf(record))),
    condition_correction: share(conditionShare(data.vehicle_state_zav_code, record.valuation.accident_damage_code)),
  }
}

/** In a manual valuation the assessor gives all of these; otherwise the corrections that he has taken over. */
function vehicleValues(record: CaseRecord): ReturnType<typeof catalogueValues> {
  const values = catalogueValues(record)
  if (isManual(record)) {
    values.original_price = entered(record, 'original_price_without_equipment') ?? 0
    values.base_price = entered(record, 'base_price') ?? 0
  }
  for (const name of corrections) if (isOwnCorrection(record, name)) values[name] = entered(record, name) ?? 0
  return values
}

/**
 * The base value includes mounted tyres that are half worn; a second set counts with all that is left of it. Prices of tyres are without
 * tax, in the catalogue as in a calculation.
 */
export function tyresCorrection(record: CaseRecord): number {
  const { vehicle_data: data } = record
  const serialSize = data.vehicle_axle?.serial?.[0]?.dimension
  const left = (depth: number, { tire_id, dimension }: AxleRecord): number => {
    if (data.vehicle_tread_depth_unit_code === 'percent') return depth / 100
    const fresh = findTyre('en', tire_id)?.tread_depth ?? newTreadOf(dimension || serialSize)
    return (depth - wornTread) / (fresh - wornTread)
  }
  const wheels = (['mounted', 'unmounted'] as const).flatMap((kind) => {
    const axles = data.vehicle_axle?.[kind] ?? []
    return (hasTyres(axles) ? axles : []).flatMap((axle) =>
      ['left_outer', 'right_outer', ...(axle.twins ? ['left_inner', 'right_inner'] : [])].map((wheel) => {
        const depth = numberIn(axle[`tread_depth_${wheel}`])
        if (depth === undefined) return 0
        const share = Math.min(1, Math.max(0, left(depth, axle)))
        return (numberIn(axle.price) ?? 0) * (share - (kind === 'mounted' ? 0.5 : 0))
      }),
    )
  })
  return Math.round(taxedFrom('net', sum(wheels), standardRate(record)).gross) || 0
}

/** For a case that lacks nothing; see `requirementsOf`. */
export function valuate(record: CaseRecord): ValuationResults {
  const entries = entriesOf(record)
  const [standard, priceTax] = [standardRate(record), priceRate(record)]
  const { original_price, ...vehicle } = vehicleValues(record)
  const bodies = bodyValues(record)
  const lines: Record<ValueLine, number> = {
    ...vehicle,
    equipment: sum(valuedItems(record.vehicle_data.vehicle_equipment).map((item) => worthOf(record, item).value)),
    tires_correction: tyresCorrection(record),
    bodies_value: sum(bodies.map(({ value }) => value)),
    increase_in_value: changeInValue(record, 'increase'),
    decrease_in_value: -changeInValue(record, 'decrease'),
  }
  const total = sum(Object.values(lines))
  const repair_costs = Math.abs(entered(record, 'repair_costs') ?? 0)

  const own = (choice: string, name: string, now?: number) =>
    entries[choice] === 'ASSESSOR' ? (now ?? grossIn(entries, name, priceTax) ?? 0) : undefined
  const sales_price = own('values_source', 'sales_price_other') ?? rounded(total)
  const margin = rounded(sales_price * priceShares.margin)
  const margin_assessor = own('margin_sel', 'margin_assessor', marginByPercentage(entries, sales_price))
  const prices = {
    sales_price,
    margin,
    // Damage that is still there lowers what the vehicle fetches, but not what a replacement costs.
    purchase_price: Math.max(0, sales_price - (margin_assessor ?? margin) - repair_costs),
    actual_cash_value: rounded(sales_price * priceShares.actualCash - repair_costs),
    market_value: rounded(sales_price * priceShares.market - repair_costs),
  }
  return {
    ...bothSides({ original_price, ...lines, total, repair_costs }, standard),
    ...bothSides(prices, priceTax),
    ...(margin_assessor !== undefined && bothSides({ margin_assessor }, priceTax)),
    tax_type: String(entries.tax_type_doc),
    bodies: bodies.map(({ value, ...body }) => ({ ...body, ...bothSides({ value }, standard) })),
  }
}

/** Amount and percentage of a trade margin from one of them. The amount is given in the price type of the results. */
export function tradeMarginOf(record: CaseRecord, given: MarginQuestion): TradeMargin {
  const [rate, price] = [priceRate(record), valuate(record).sales_price_gross]
  const side = entriesOf(record).gross_values === false ? 'net' : 'gross'
  const gross =
    given.margin === undefined ? percentOf(price, given.percentage ?? 0) : taxedFrom(side, given.margin, rate).gross
  return {
    margin_percentage: given.percentage ?? (price ? cents((gross / price) * 100) : 0),
    ...bothSides({ margin_assessor: gross }, rate),
  }
}
