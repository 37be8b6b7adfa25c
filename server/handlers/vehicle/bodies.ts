/** The bodies of a van or lorry, with their aggregates and equipment. They lie in the case's vehicle data. */
import { fail, languageOf, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { forgetOtherSides, type Fields } from '../../valuation/amounts.ts'
import { bodyView, partAmounts, partView } from '../../valuation/bodies.ts'
import { keepShownSide } from '../../valuation/entries.ts'
import { itemView } from '../../valuation/equipment.ts'
import {
  aggregateTree,
  bodyTree,
  equipBody,
  isComplete,
  newBody,
  walk,
  type BodyRecord,
  type Identified,
  type Tree,
} from '../../vehicleCatalogue/bodies.ts'
import type { EquipmentRecord } from '../../vehicleCatalogue/equipment.ts'
import { wordingIn } from '../../vehicleCatalogue/types.ts'
import { caseOf } from '../cases/access.ts'
import { applyEdits, levelsOf, type Edit } from '../cases/edits.ts'
import { editValue } from '../valuation/equipment.ts'
import { userEquipment } from './equipment.ts'
import { changeVehicle } from './identification.ts'

/**
 * A missing list is created on the record itself, so that a body pushed to it belongs to the case.
 */
const bodiesOf = ({ vehicle_data }: CaseRecord): BodyRecord[] => (vehicle_data.vehicle_truck_bodies ??= [])

function bodyOf(call: Call, record = caseOf(call)): BodyRecord {
  const body = bodiesOf(record).find(({ id }) => id === call.parameters.bodyId)
  if (!body) throw new Refusal(404, fail('body.not.found'))
  return body
}

/**
 * Wraps a change of one body as a handler. The body is looked up in the record that
 * `changeVehicle` hands over, not in one read separately, so the change reaches that record. What
 * the change returns becomes the content of the answer.
 */
const changingBody = (change: (call: Call, body: BodyRecord, caseId: string) => unknown) => (call: Call) =>
  changeVehicle(call, (record) => success(change(call, bodyOf(call, record), record.id)))

/** Prices that were entered for one model are not those of another. */
function forgetPrices(record: Identified): void {
  // Without a valuation the deletions fall on a throwaway object and do nothing.
  const valuation = (record.valuation ?? {}) as Fields
  for (const name of partAmounts) for (const side of [name, `${name}_gross`]) delete valuation[side]
}

/**
 * Joins the codes chosen along the tree into one text to compare models by: `A` and then `B` give
 * `A-B`. Levels without a choice add nothing.
 */
const modelIn = (tree: Tree, record: Identified): string =>
  walk(tree, record)
    .flatMap(({ chosen }) => chosen?.code ?? [])
    .join('-')

function keepAmounts(call: Call, record: Identified): void {
  const valuation = record.valuation as Fields
  const edited = (call.body as Edit[])
    .map(({ path }) => levelsOf(path))
    .flatMap(([section, name]) => (section === 'valuation' && name ? name : []))
  // For an amount that was edited, the net or gross side that was not sent may be out of date, so
  // this comes before the shown side is kept.
  forgetOtherSides(valuation, partAmounts, edited)
  for (const name of partAmounts) if (edited.includes(name)) keepShownSide(caseOf(call), valuation, name)
}

/** Beside each choice stands the catalogue's own text. Only what the catalogue knows can be locked. */
function edit(call: Call, tree: Tree, record: Identified): Identified {
  // The model is remembered before the edits, while the lock still stands for it. Patches of an
  // unlocked record leave `locked_as` alone, so it survives until the next lock.
  if (record.locked) record.locked_as = modelIn(tree, record)
  applyEdits(record, call.body as Edit[])
  keepAmounts(call, record)
  // The tree is walked anew after the edits, so a text whose choice has gone becomes null.
  for (const { member, chosen } of walk(tree, record))
    record[`${member}_zav`] = chosen ? wordingIn(languageOf(call), chosen.name) : null
  // Locked as `A-B`, unlocked, changed to `A-C` and locked again, a record loses its prices.
  // Locked again as `A-B`, it keeps them.
  if (record.locked && record.locked_as && record.locked_as !== modelIn(tree, record)) forgetPrices(record)
  // An incomplete choice is fine as long as the record is not locked; only locking demands a
  // complete one.
  if (!record.locked || isComplete(tree, record)) return record
  const message = wordingIn(languageOf(call), [
    'The choice is not complete yet.',
    'Die Auswahl ist noch nicht vollständig.',
  ])
  throw new Refusal(409, { ...fail('body.not.identified'), message })
}

function optionsOf(call: Call, tree: Tree, record: Identified) {
  // Which levels there are, and what they offer, depends on the choices made so far. A field that
  // is not among them is answered with a failure, not thrown.
  const level = walk(tree, record).find(({ field }) => field === call.parameters.field)
  if (!level) return fail('body.field.not.found')
  return success(level.offered.map(({ code, name }) => ({ key: code, value: wordingIn(languageOf(call), name) })))
}

/**
 * The id is compared as text because the parameter comes from the path. The result is the stored
 * item itself, so changes to it reach the body.
 */
const itemOf = ({ parameters }: Call, body: BodyRecord): EquipmentRecord | undefined =>
  Object.values(body.equipment)
    .flat()
    .find(({ kind, zav_id }) => kind === parameters.kind && String(zav_id) === parameters.zavId)

export const bodyHandlers: Handlers = {
  vehicleBodies: {
    GET: (call) => {
      if (call.parameters.bodyId) return success(bodyOf(call))
      const record = caseOf(call)
      if (call.query.valuatable !== 'true') return success(bodiesOf(record))
      // For a valuation only locked bodies count, since the others may still lack a choice.
      return success(bodiesOf(record).flatMap((body) => (body.locked ? bodyView(record, body) : [])))
    },
    POST: (call) =>
      changeVehicle(call, (record) => {
        // What `newBody` brings is spread last, so a request cannot replace those members with its
        // own.
        const body = { ...(call.body as object), ...newBody(crypto.randomUUID()) }
        bodiesOf(record).push(body)
        return success(body)
      }),
    PATCH: changingBody((call, body, caseId) => {
      // `edit` changes the body in place, so the former lock has to be read first. Equipment is
      // added only when the lock is new; a later patch of a locked body does not repeat it.
      const wasLocked = body.locked
      edit(call, bodyTree, body)
      if (body.locked && !wasLocked) equipBody(body, caseId, languageOf(call))
      return partView(caseOf(call), body)
    }),
    // A body may be gone by a deletion whose answer was lost.
    DELETE: (call) =>
      changeVehicle(call, (record) => {
        const { bodyId } = call.parameters
        // Without a `bodyId` the test fails for each body, and the list is emptied.
        record.vehicle_data.vehicle_truck_bodies = bodiesOf(record).filter(({ id }) => bodyId && id !== bodyId)
        return success()
      }),
  },
  vehicleBodyAggregate: {
    GET: (call) => success(bodyOf(call).aggregate),
    PATCH: changingBody((call, body) => partView(caseOf(call), edit(call, aggregateTree, body.aggregate))),
  },
  vehicleBodiesIdentificationFieldOptions: { GET: (call) => optionsOf(call, bodyTree, bodyOf(call)) },
  vehicleBodyAggregateIdentificationFieldOptions: {
    GET: (call) => optionsOf(call, aggregateTree, bodyOf(call).aggregate),
  },
  vehicleBodiesEquipment: {
    POST: changingBody((call, body, caseId) => {
      if (call.parameters.kind !== 'additional') throw new Refusal(400, fail('equipment.kind.not.allowed'))
      const item = userEquipment(caseId, 'additional', call.body as Partial<EquipmentRecord>)
      body.equipment.additional = [...(body.equipment.additional ?? []), item]
      return item
    }),
    PATCH: changingBody((call, body) => {
      const item = itemOf(call, body)
      if (!item) throw new Refusal(404, fail('equipment.not.found'))
      const edits = call.body as Edit[]
      // Edits that concern only the value go to `editValue` and are answered with the item's view.
      // A single other path sends all of them through `applyEdits`.
      if (edits.every(({ path }) => path.startsWith('valuation_'))) {
        editValue(item, edits)
        return itemView(caseOf(call), item, body.first_registration)
      }
      applyEdits(item, edits)
      return item
    }),
    DELETE: changingBody((call, body) => {
      const item = itemOf(call, body)
      // Items of the catalogue can be deselected but not deleted. If nothing was found, the filter
      // below removes nothing and the request still succeeds.
      if (item && !item.user_input) throw new Refusal(400, fail('equipment.of.catalogue'))
      body.equipment.additional = body.equipment.additional?.filter((other) => other !== item) ?? []
    }),
  },
}
