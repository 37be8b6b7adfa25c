/** What a case lacks for a valuation, worked out from its record. */
import dayjs from 'dayjs'
import { tyreGaps } from '../../www/app/valuation/tyreRuleFormula.ts'
import type { ValuationIssue } from '../../www/app/valuation/types.ts'
import { readingsOf } from '../../www/app/vehicle/mileage/readingsFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { grossIn } from './amounts.ts'
import { chosenBodies } from './bodies.ts'
import { areOwnersUnknown, countedOwners, dateOf, dayIn, entriesOf, isManual, pricedVehicle } from './entries.ts'
import { valuedItems, worthOf } from './equipment.ts'

/**
 * An empty list means that nothing is lacking.
 */
type Check = (record: CaseRecord) => ValuationIssue[]

const lacks = (field: string, more?: Partial<ValuationIssue>): ValuationIssue[] => [
  { location: 'VALUATION', field, ...more },
]

/**
 * A manual valuation needs no priced vehicle, but ownAmounts then demands its prices.
 */
const vehicle: Check = (record) => {
  if (isManual(record) || pricedVehicle(record)) return []
  // A motorhome can be identified, but only an assessor can say what it is worth.
  return lacks('vehicle_identification', record.vehicle_data.vehicle_locked ? { message: 'NO_MARKET' } : {})
}

const date: Check = (record) => {
  const [day, registered] = [dayIn(dateOf(record)), dayIn(record.vehicle_data.vehicle_first_registration)]
  if (!day) return lacks('valuation_date')
  // East of the server it is tomorrow already.
  if (day.isAfter(dayjs().add(1, 'day'))) return lacks('valuation_date', { message: 'TOO_HIGH' })
  // A registration that still lies ahead is not held against the valuation date. One of 10 May
  // with a valuation on 9 May gives TOO_LOW; a missing one gives nothing here, as
  // firstRegistration asks for it.
  const isTooEarly = registered?.isAfter(day) && registered.isBefore(dayjs())
  return isTooEarly ? lacks('valuation_date', { message: 'TOO_LOW' }) : []
}

const firstRegistration: Check = (record) => {
  const field = 'vehicle_first_registration'
  const registered = dayIn(record.vehicle_data[field])
  if (isManual(record)) return []
  if (!registered) return lacks(field)
  if (registered.isAfter(dayjs().add(1, 'day'))) return lacks(field, { message: 'TOO_HIGH' })
  // Without a known start of building there is no lower bound. A registration exactly at that
  // start passes.
  const built = pricedVehicle(record)?.built.from
  return built && registered.isBefore(dayjs(built)) ? lacks(field, { message: 'TOO_LOW' }) : []
}

/**
 * Only the first reading counts. A mileage of 0 is accepted, a negative one is treated as missing.
 */
const mileage: Check = (record) => {
  const [reading] = readingsOf(record.vehicle_data)
  if (!reading || reading.mileage < 0) return lacks('mileage')
  // A reading without a unit is taken for kilometres, the unit in which the tables have the usual
  // yearly mileage.
  const isKnownUnit = isManual(record) || (reading.unitCode ?? 'km') === 'km'
  return isKnownUnit ? [] : lacks('mileage', { message: 'UNIT', data: { source: reading.source } })
}

/**
 * Compared with undefined, so that a count of 0 would be an answer, too.
 */
const owners: Check = ({ vehicle_data: data }) =>
  areOwnersUnknown(data) || countedOwners(data) !== undefined ? [] : lacks('count_owner')

const ownAmounts: Check = (record) => {
  const entries = entriesOf(record)
  // Only whether there is an amount matters here, not how high it is, so the rate passed is no
  // figure of the case. An amount of 0 is no gap.
  const demand = (name: string, field: string) => (grossIn(entries, name, 1) === undefined ? lacks(field) : [])
  const manual = isManual(record) ? ['original_price_without_equipment', 'base_price'] : []
  return [
    ...manual.flatMap((name) => demand(name, `valuation_${name}`)),
    ...(entries.values_source === 'ASSESSOR' ? demand('sales_price_other', 'sales_price_other') : []),
  ]
}

/**
 * Tyres matter for one product only. Positions start at 0 but axles are reported from 1, so a gap
 * at position 0 names axle 1.
 */
const tyres: Check = (record) => {
  const { vehicle_axle = {}, vehicle_type_code } = record.vehicle_data
  const gaps = entriesOf(record).product === 'ZAV' ? tyreGaps(vehicle_axle, vehicle_type_code) : []
  return gaps.map(({ kind, position, field }) => ({ location: 'AXLE', field, data: { kind, axle: position + 1 } }))
}

/**
 * Each chosen body that isn't locked yet gives an issue of its own, so two open ones give two.
 */
const bodies: Check = (record) =>
  chosenBodies(record).flatMap(({ locked }) => (locked ? [] : { location: 'HGV', field: 'body_identification' }))

/**
 * Looks at the equipment of the vehicle and of its chosen bodies alike. An item is reported only
 * if it has neither a price nor a value other than 0; its zav_id tells which one is meant.
 */
const equipment: Check = (record) =>
  [record.vehicle_data.vehicle_equipment, ...chosenBodies(record).map((body) => body.equipment)]
    .flatMap((kinds) => valuedItems(kinds))
    .filter((item) => worthOf(record, item).price === undefined && worthOf(record, item).value === 0)
    .map(({ zav_id }) => ({ location: 'EQUIPMENT', field: 'valuation_original_price', data: { zav_id } }))

/**
 * ESTIMATE asks only whether there is a reading, so a negative mileage or another unit passes
 * there but not for VALUATION.
 */
const checksByTarget = {
  VALUATION: [vehicle, date, firstRegistration, mileage, owners, ownAmounts, tyres, bodies],
  TECHNICAL_VALUATION: [firstRegistration, mileage, equipment],
  /** The least from which a value follows. */
  ESTIMATE: [
    vehicle,
    firstRegistration,
    (record) => (readingsOf(record.vehicle_data)[0] ? [] : lacks('mileage')),
    ownAmounts,
  ],
} satisfies Record<string, Check[]>

/**
 * Runs all checks of the target without stopping at the first gap, so the issues come together, in
 * the order of the checks.
 */
export const requirementsOf = (record: CaseRecord, target: keyof typeof checksByTarget): ValuationIssue[] =>
  checksByTarget[target].flatMap((check: Check) => check(record))
