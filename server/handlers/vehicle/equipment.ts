/** The equipment of a case's vehicle: ticks, and what users enter themselves. */
import { randomInt } from 'node:crypto'
import { ok, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import type { EquipmentRecord } from '../../vehicleCatalogue/equipment.ts'
import { caseOf } from '../cases/access.ts'
import { applyEdits, type Edit } from '../cases/edits.ts'
import { changeVehicle } from './identification.ts'

const manualKinds = ['optional', 'additional', 'serial']
type Entered = Partial<EquipmentRecord>

function manualList({ vehicle_data: data }: CaseRecord, kind = ''): EquipmentRecord[] {
  // The kind comes from the request and becomes a member name below, so unknown ones are refused
  // before a list is created for them.
  if (!manualKinds.includes(kind)) throw new Refusal(400, { resultCode: 'EquipmentKindNotAllowed' })
  return ((data.vehicle_equipment ??= {})[kind] ??= [])
}

/** An item that a user has entered. Its id lies beyond those of the catalogue. */
export function userEquipment(
  vehicleId: string,
  kind: string,
  { description, selected = true }: Entered = {},
): EquipmentRecord {
  // The body of a request has no checked type, so the description is tested at run time. An item
  // without `selected` counts as selected.
  if (typeof description !== 'string' || !description) throw new Refusal(400, { resultCode: 'DescriptionMissing' })
  return {
    zav_id: randomInt(1_000_000, 2 ** 31),
    vehicle_id: vehicleId,
    kind,
    description,
    selected,
    user_input: true,
    restriction_repair: true,
    restriction_appraisal: true,
  }
}

/**
 * Looks through all kinds without creating missing lists, and gives the stored record itself, so
 * edits of it change the case.
 */
function itemOf({ parameters }: Call, { vehicle_data: data }: CaseRecord): EquipmentRecord | undefined {
  return Object.values(data.vehicle_equipment ?? {})
    .flat()
    .find(({ kind, zav_id }) => kind === parameters.kind && String(zav_id) === parameters.zav_id)
}

/** Entries that the case already has keep what was stored with them. */
function replaceManual(record: CaseRecord, kind: string, entries: Entered[]): void {
  const list = manualList(record, kind)
  // Only items of users are matched by id. An entry whose id is unknown, or belongs to the
  // catalogue, becomes a new item with a new id.
  const own = entries.map(
    (entry) =>
      list.find(({ zav_id, user_input }) => user_input && zav_id === entry.zav_id) ??
      userEquipment(record.id, kind, entry),
  )
  // Items of the catalogue stay and come first, and users' items that were not sent disappear.
  // With catalogue item 5 and own items 1000001 and 1000002, sending 1000002 and a new entry
  // leaves 5, 1000002 and the new one. The filter runs before `splice` empties the list, and the
  // array on the record stays the same.
  list.splice(0, list.length, ...list.filter(({ user_input }) => !user_input), ...own)
}

export const equipmentHandlers: Handlers = {
  caseEquipment: { GET: (call) => ok({ content: caseOf(call).vehicle_data.vehicle_equipment ?? {} }) },
  caseEquipmentAdd: {
    POST: (call) =>
      changeVehicle(call, (record) => {
        const { kind = '' } = call.parameters
        const content = userEquipment(record.id, kind, call.body as Entered)
        // The item is made first, so a missing description is reported before a kind that is not
        // allowed.
        manualList(record, kind).push(content)
        return ok({ content })
      }),
  },
  caseEquipmentPatch: {
    PUT: (call) =>
      changeVehicle(call, (record) => {
        const content = itemOf(call, record)
        if (!content) throw new Refusal(404, { resultCode: 'EquipmentNotFound' })
        // This works for items of the catalogue as well, which is how they are ticked.
        applyEdits(content, call.body as Edit[])
        return ok({ content })
      }),
  },
  caseEquipmentRemove: {
    DELETE: (call) =>
      changeVehicle(call, (record) => {
        const item = itemOf(call, record)
        // It may be gone by a removal whose answer was lost.
        if (!item) return success()
        if (!item.user_input) throw new Refusal(400, { resultCode: 'EquipmentOfCatalogue' })
        const list = manualList(record, item.kind)
        // The item was found in the record itself, so `indexOf` finds it by identity.
        list.splice(list.indexOf(item), 1)
        return success()
      }),
  },
  caseEquipmentManual: {
    GET: (call) => {
      const kinds = caseOf(call).vehicle_data.vehicle_equipment
      // Each manual kind is answered, with an empty list if the case has none, and reading creates
      // nothing on the record.
      const lists = manualKinds.map((kind) => [kind, kinds?.[kind]?.filter(({ user_input }) => user_input) ?? []])
      return success({ ...Object.fromEntries(lists), allowedManualEquipmentKinds: manualKinds })
    },
    PUT: (call) =>
      changeVehicle(call, (record) => {
        // Kinds that the body does not name stay as they are; an empty list removes what users
        // entered under that kind.
        for (const [kind, entries] of Object.entries(call.body as Record<string, Entered[]>))
          replaceManual(record, kind, entries)
        return success()
      }),
  },
}
