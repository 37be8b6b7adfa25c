/** What the bodies of a van or lorry add to its value. The user's entries lie in `valuation` of each body and aggregate. */
import { cents, sum } from '../calculation/money.ts'
import { joined } from '../documents/wording.ts'
import type { CaseRecord, VehicleData } from '../samples/caseRecord.ts'
import { fittedAggregate, type BodyRecord, type Identified } from '../vehicleCatalogue/bodies.ts'
import { vehicleTypes } from '../vehicleCatalogue/vehicles.ts'
import { grossIn, type Fields } from './amounts.ts'
import { ageOf, entriesOf, isManual, standardRate } from './entries.ts'
import { itemView, valuedItems, worthOf } from './equipment.ts'
import { aggregatePrices, bodyPrices, conditionShare, shareAt } from './tables.ts'

export const entriesIn = ({ valuation }: Identified): Fields => (valuation as Fields | null | undefined) ?? {}

/** A van, a lorry, or what was typed in. Of a vehicle that proves to be a car, the vehicle page no longer shows them. */
const carriesBodies = ({ vehicle_manual, vehicle_type_code }: VehicleData): boolean =>
  Boolean(vehicle_manual) ||
  [vehicleTypes.van, vehicleTypes.lorry].some(({ code }) => code === Number(vehicle_type_code))

export const bodiesOf = ({ vehicle_data }: CaseRecord): BodyRecord[] =>
  carriesBodies(vehicle_data) ? (vehicle_data.vehicle_truck_bodies ?? []) : []

export const titleOf = ({ body_type, manufacturer, model }: BodyRecord): string =>
  joined([body_type, manufacturer, model], ', ')

/** The valuation for the purchase grant is about the vehicle alone. */
export const chosenBodies = (record: CaseRecord): BodyRecord[] =>
  entriesOf(record).product === 'ZAV' ? bodiesOf(record).filter((body) => entriesIn(body).valuate) : []

function valueOfPart(record: CaseRecord, part: Identified, listPrice = 0, since: unknown): number {
  const entries = entriesIn(part)
  const entered = (name: string) => grossIn(entries, name, standardRate(record))
  const byAge = (entered('original_price') ?? listPrice) * shareAt(ageOf(record, since))
  const base = (isManual(record) ? entered('base_price') : undefined) ?? byAge
  const condition = conditionShare(entries.state_zav_code, entries.accident_damage_code)
  return Math.max(0, cents(base * (1 + condition) + (entered('initial_registration_correction') ?? 0)))
}

/** A body as the valuation shows it: with only the extras that count, and what they are worth. */
export function bodyView(record: CaseRecord, body: BodyRecord): BodyRecord {
  const items = valuedItems(body.equipment).map((item) => itemView(record, item, body.first_registration))
  return { ...body, equipment: Object.groupBy(items, ({ kind }) => kind) as BodyRecord['equipment'] }
}

/** With tax; aggregate and extras included. */
export const bodyValues = (record: CaseRecord) =>
  chosenBodies(record).map((body) => {
    const { id, first_registration: since } = body
    const aggregate = fittedAggregate(body)
    const aggregatePrice = aggregatePrices[String(aggregate?.model_code)]
    const value = sum([
      valueOfPart(record, body, bodyPrices[String(body.body_type_code)], since),
      aggregate ? valueOfPart(record, aggregate, aggregatePrice, aggregate.first_registration || since) : 0,
      ...valuedItems(body.equipment).map((item) => worthOf(record, item, since).value),
    ])
    return { id, title: titleOf(body), value }
  })
