/*
 * Adds, edits and removes the inspections of a case's vehicle. The handlers pass their step to
 * `changeInspections`, which checks the lock, runs the step on the record's own array, numbers the
 * entries and stores the case. A step must therefore change that array in place; what it returns
 * is only the payload of the answer.
 */
import { randomUUID } from 'node:crypto'
import { ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import type { VehicleData } from '../../samples/caseRecord.ts'
import { caseOf, storeCase } from '../cases/access.ts'
import { applyEdits, stampSections, type Edit } from '../cases/edits.ts'
import { checkLock } from '../cases/locks.ts'

type Inspections = VehicleData['vehicle_inspection']

function changeInspections<Payload extends object>(call: Call, work: (inspections: Inspections) => Payload) {
  const record = caseOf(call)
  checkLock(call, record, ['vehicle_data'])
  const inspections = record.vehicle_data.vehicle_inspection
  const payload = work(inspections)
  // Numbers follow the array order and start at 1. When the second of three is removed, the former
  // third gets 2.
  for (const [index, inspection] of inspections.entries()) inspection.sort_order = index + 1
  stampSections(call, record, { vehicle_data: {} })
  storeCase(call, record)
  return ok(payload)
}

function positionIn(inspections: Inspections, call: Call): number {
  const position = inspections.findIndex(({ id }) => id === call.parameters.inspectionId)
  // Thrown inside `work`, this leaves `changeInspections` before it stamps or stores the case.
  if (position < 0) throw new Refusal(404, { resultCode: 'InspectionNotFound' })
  return position
}

export const inspectionHandlers: Handlers = {
  caseInspection: {
    POST: (call) =>
      changeInspections(call, (inspections) => {
        const inspection = { id: randomUUID(), vehicle_id: call.parameters.id }
        inspections.push(inspection)
        return { inspection }
      }),
  },
  casePatchInspection: {
    PUT: (call) =>
      changeInspections(call, (inspections) => {
        const inspection = inspections[positionIn(inspections, call)]!
        applyEdits(inspection, call.body as Edit[])
        return { inspection }
      }),
  },
  caseRemoveInspection: {
    DELETE: (call) =>
      changeInspections(call, (inspections) => {
        // An unknown id has to throw in `positionIn`: a position of -1 would make `splice` remove
        // the last inspection.
        inspections.splice(positionIn(inspections, call), 1)
        return {}
      }),
  },
}
