/*
 * Lists the extras of a vehicle with what they are still worth and takes the assessor's
 * corrections to them. A correction goes through changeValuation, which finds the item in the
 * stored case, edits it and saves the case. Both ways show an item through the same view, so the
 * answer to a change looks like the list.
 */
import { ok, Refusal, success, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { forgetOtherSides } from '../../valuation/amounts.ts'
import { itemAmounts, itemView, valuedItems } from '../../valuation/equipment.ts'
import type { EquipmentRecord } from '../../vehicleCatalogue/equipment.ts'
import { caseOf } from '../cases/access.ts'
import { applyEdits, type Edit } from '../cases/edits.ts'
import { changeValuation } from './access.ts'

const percentage = 'valuation_residual_value_percentage'

/** Wheels are extras like any other here. They keep their own kind. */
function getEquipment(call: Call) {
  const record = caseOf(call)
  const items = valuedItems(record.vehicle_data.vehicle_equipment).map((item) => itemView(record, item))
  const listed = (...kinds: string[]) => items.filter(({ kind }) => kinds.includes(kind))
  const content = {
    additional: listed('additional'),
    optional: listed('optional', 'optionalRim'),
    optionalPossible: listed('optionalPossible'),
    zav_exclusions: [],
  }
  return ok({ ...success(), content })
}

function itemOf({ parameters }: Call, record: CaseRecord): EquipmentRecord {
  // Kind and number together identify an item. The number is compared as text, because the
  // parameter comes from the URL.
  const item = valuedItems(record.vehicle_data.vehicle_equipment).find(
    ({ kind, zav_id }) => kind === parameters.kind && String(zav_id) === parameters.equipmentId,
  )
  if (!item) throw new Refusal(404, { resultCode: 'EquipmentNotFound' })
  return item
}

/** The assessor gives what is left as an amount or as a percentage; the newer entry counts. */
export function editValue(item: EquipmentRecord, edits: Edit[]): void {
  const edited = edits.map(({ path }) => path)
  // Checked before anything is applied, so a single path outside the valuation refuses the whole
  // request.
  if (!edited.every((path) => path.startsWith('valuation_'))) throw new Refusal(400, { resultCode: 'FieldNotEditable' })
  applyEdits(item, edits)
  forgetOtherSides(item, itemAmounts, edited)
  const amounts = ['valuation_residual_value', 'valuation_residual_value_gross']
  // Amount and percentage must not stand side by side. If one request holds both, the percentage
  // wins and the net and gross amounts go.
  if (edited.includes(percentage)) for (const name of amounts) delete item[name]
  else if (edited.some((name) => amounts.includes(name))) delete item[percentage]
}

function patchEquipment(call: Call) {
  const stored = changeValuation(call, (record) => editValue(itemOf(call, record), call.body as Edit[]))
  // Looks the item up again in the stored case, so the answer shows what was saved.
  return ok({ ...success(), content: itemView(stored, itemOf(call, stored)) })
}

export const valuationEquipmentHandlers: Handlers = {
  caseValuationEquipment: { GET: getEquipment, PATCH: patchEquipment },
}
