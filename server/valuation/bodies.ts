/** What the bodies of a van or lorry add to its value. The user's entries lie in `valuation` of each body and aggregate. */
import { carriedBodies } from '../../www/app/vehicle/bodies/carriedBodiesFormula.ts'
import { cents, sum } from '../calculation/money.ts'
import { joined } from '../joined.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { fittedAggregate, type BodyRecord, type Identified } from '../vehicleCatalogue/bodies.ts'
import { completed, grossIn, type Fields } from './amounts.ts'
import { ageOf, entriesOf, isManual, standardRate } from './entries.ts'
import { extrasWhenNew, itemView, valuedItems, worthOf } from './equipment.ts'
import { aggregatePrices, bodyPrices, conditionShare, shareAt } from './tables.ts'

export const entriesIn = ({ valuation }: Identified): Fields => (valuation as Fields | null | undefined) ?? {}

/** Entered of a body or an aggregate. They bear the standard rate. */
export const partAmounts = ['original_price', 'base_price', 'initial_registration_correction']

/** A body or an aggregate with both sides of its amounts. */
export function partView<Part extends Identified>(record: CaseRecord, part: Part): Part {
  const entries = entriesIn(part)
  return { ...part, valuation: { ...entries, ...completed(entries, partAmounts, standardRate(record)) } }
}

export const bodiesOf = ({ vehicle_data }: CaseRecord): BodyRecord[] => carriedBodies(vehicle_data)

export const titleOf = ({ body_type, manufacturer, model }: BodyRecord): string =>
  joined([body_type, manufacturer, model], ', ')

/** With its unit and the extras that count, which are in its value. Who does not read of a tail lift there takes it for left out. */
export function wholeTitleOf(body: BodyRecord): string {
  const { manufacturer, model } = fittedAggregate(body) ?? {}
  const parts = [joined([manufacturer, model]), ...valuedItems(body.equipment).map(({ description }) => description)]
  return joined([titleOf(body), joined(parts, ', ')], ': ')
}

/** The valuation for the purchase grant is about the vehicle alone. */
export const chosenBodies = (record: CaseRecord): BodyRecord[] =>
  entriesOf(record).product === 'ZAV' ? bodiesOf(record).filter((body) => entriesIn(body).valuate) : []

/** What a body or an aggregate has cost by itself. */
function priceOfPart(record: CaseRecord, part: Identified): number {
  const listed = part.body_type_code
    ? bodyPrices[String(part.body_type_code)]
    : aggregatePrices[String(part.model_code)]
  return grossIn(entriesIn(part), 'original_price', standardRate(record)) ?? listed ?? 0
}

/** What the assessor gives himself in a manual valuation counts as it is, as with the vehicle. */
function valueOfPart(record: CaseRecord, part: Identified, since: unknown): number {
  const entries = entriesIn(part)
  const entered = (name: string) => grossIn(entries, name, standardRate(record))
  const condition = conditionShare(entries.state_zav_code, entries.accident_damage_code)
  const byAge = priceOfPart(record, part) * shareAt(ageOf(record, since)) * (1 + condition)
  const base = (isManual(record) ? entered('base_price') : undefined) ?? byAge
  return Math.max(0, cents(base + (entered('initial_registration_correction') ?? 0)))
}

/** A body as the valuation shows it: with only the extras that count, and what they are worth. */
export function bodyView(record: CaseRecord, body: BodyRecord): BodyRecord {
  const items = valuedItems(body.equipment).map((item) => itemView(record, item, body.first_registration))
  const equipment = Object.groupBy(items, ({ kind }) => kind) as BodyRecord['equipment']
  return { ...partView(record, body), aggregate: partView(record, body.aggregate), equipment }
}

/** With tax; aggregate and extras included. */
export const bodyValues = (record: CaseRecord) =>
  chosenBodies(record).map((body) => {
    const { id, first_registration: since } = body
    const aggregate = fittedAggregate(body)
    const value = sum([
      valueOfPart(record, body, since),
      aggregate ? valueOfPart(record, aggregate, aggregate.first_registration || since) : 0,
      ...valuedItems(body.equipment).map((item) => worthOf(record, item, since).value),
    ])
    return { id, title: titleOf(body), value }
  })

/** What bodies have cost, with aggregates and extras. */
export const bodiesWhenNew = (record: CaseRecord): number =>
  sum(
    chosenBodies(record).flatMap((body) => {
      const aggregate = fittedAggregate(body)
      const parts = aggregate ? [body, aggregate] : [body]
      return [...parts.map((part) => priceOfPart(record, part)), extrasWhenNew(record, body.equipment)]
    }),
  )
