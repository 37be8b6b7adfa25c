/*
 * Builds the object through which the bodies of a vehicle, their aggregates and their equipment
 * are read and changed on the server. The requests are described as data in a table, from which
 * `requestOperations` makes functions that go out through the local `send`. There, requests with
 * the same body id take turns, while lists of options and requests about a whole case pass
 * straight on. Identification fields are first turned into patch operations and then sent with
 * `updateBody` or `updateAggregate`.
 */
import { requestOperations, type RequestRecord } from '../../case/requestTable.ts'
import type { MessageService } from '../../dialogs/messageService.ts'
import { storeOperations } from '../../entities/patchOperations.ts'
import type { ServerRequests } from '../../shell/serverRequests.ts'
import { createTurns, readingTurns } from '../../shell/turns.ts'
import type { PatchOperation, StatusEnvelope } from '../../shell/types.ts'
import type { EquipmentRecord } from '../caseEditService.ts'
import type { IdentificationOption } from '../identification/types.ts'
import { identFieldLabel, type GenericIdentificationField as Field } from '../searchTree/genericIdentificationField.ts'
import { getPatchArrayFromFieldModel, getPatchArrayFromFieldsModel } from '../searchTree/patches.ts'
import type { FieldDefaults } from '../searchTree/searchTreeFields.ts'
import * as constants from './constants.ts'
import type { AggregateRecord, BodyRecord } from './types.ts'

/**
 * The two ids come first, so that `VehicleBody` can spread its address in front of the remaining
 * arguments.
 */
type OfBody<Data, Rest extends unknown[] = []> = (
  caseId: string,
  bodyId: string,
  ...rest: Rest
) => Promise<StatusEnvelope<Data>>
type Item = [kind: string, zavId: EquipmentRecord['zav_id']]

/**
 * The order of the arguments here has to agree with `takes` in the table. The compiler checks that
 * each name has a row, but not that the order is the same.
 */
interface BodyRequests {
  deleteBodies(caseId: string): Promise<StatusEnvelope>
  createBody(caseId: string, data: Partial<BodyRecord>): Promise<StatusEnvelope<BodyRecord>>
  getBody: OfBody<BodyRecord>
  deleteBody: OfBody<unknown>
  updateBody: OfBody<BodyRecord, [operations: PatchOperation[]]>
  createAggregate: OfBody<AggregateRecord, [data: AggregateRecord]>
  getAggregate: OfBody<AggregateRecord>
  deleteAggregate: OfBody<unknown>
  updateAggregate: OfBody<AggregateRecord, [operations: PatchOperation[]]>
  getIdentificationFieldOptions: OfBody<IdentificationOption[], [field: string]>
  getAggregateIdentificationFieldOptions: OfBody<IdentificationOption[], [field: string]>
  createBodyEquipment: OfBody<EquipmentRecord, [kind: string, data: EquipmentRecord]>
  updateBodyEquipment: OfBody<EquipmentRecord, [...Item, operations: PatchOperation[]]>
  deleteBodyEquipment: OfBody<unknown, Item>
}

/**
 * `ofBody('PATCH', 'vehicleBodies', 'body')` takes `caseId`, `bodyId` and `body`, in this order.
 * The name `bodyId` matters beyond the request, as `send` looks for it to find the turn.
 */
const ofBody = (method: RequestRecord['method'], resource: RequestRecord['resource'], ...more: string[]) => ({
  method,
  resource,
  takes: ['caseId', 'bodyId', ...more],
})

/**
 * `field` is the name by which `send` tells the lists of options from the rest. Another request
 * that takes a `field` would leave the turns as well.
 */
const table: Record<keyof BodyRequests, RequestRecord> = {
  deleteBodies: { method: 'DELETE', resource: 'vehicleBodies', takes: ['caseId'] },
  createBody: { method: 'POST', resource: 'vehicleBodies', takes: ['caseId', 'body'] },
  getBody: ofBody('GET', 'vehicleBodies'),
  deleteBody: ofBody('DELETE', 'vehicleBodies'),
  updateBody: ofBody('PATCH', 'vehicleBodies', 'body'),
  createAggregate: ofBody('POST', 'vehicleBodyAggregate', 'body'),
  getAggregate: ofBody('GET', 'vehicleBodyAggregate'),
  deleteAggregate: ofBody('DELETE', 'vehicleBodyAggregate'),
  updateAggregate: ofBody('PATCH', 'vehicleBodyAggregate', 'body'),
  getIdentificationFieldOptions: ofBody('GET', 'vehicleBodiesIdentificationFieldOptions', 'field'),
  getAggregateIdentificationFieldOptions: ofBody('GET', 'vehicleBodyAggregateIdentificationFieldOptions', 'field'),
  createBodyEquipment: ofBody('POST', 'vehicleBodiesEquipment', 'kind', 'body'),
  updateBodyEquipment: ofBody('PATCH', 'vehicleBodiesEquipment', 'kind', 'zavId', 'body'),
  deleteBodyEquipment: ofBody('DELETE', 'vehicleBodiesEquipment', 'kind', 'zavId'),
}

/**
 * Clears both the code and the value of each field, so two fields name four paths. An empty list
 * gives no operations.
 */
const getDeletePatchArrayForFields = (fields: Field[]): PatchOperation[] =>
  fields.flatMap((field) => storeOperations({ [field.getCodePath()]: null, [field.getValuePath()]: null }))

/**
 * It belongs to the module, so several services created here share the same turns for a body.
 */
const inTurn = createTurns()

/** The requests about the bodies of a van or lorry. Answers are handed on as they come, refusals too. */
export function createVehicleBodyService(
  server: ServerRequests,
  messageService: Pick<MessageService, 'openEditVehicleIdentificationFieldsModal'>,
) {
  // Requests about the aggregate and the equipment carry the id of their body, so they line up
  // with those about the body itself. `String` makes a numeric id and the same id as text one key.
  const { read, change } = readingTurns(inTurn)
  // Many answers hold the whole body, so all that concerns one body stays in order. Option lists are asked for side by side.
  const send: ServerRequests['send'] = (method, resource, parameters, body) =>
    parameters?.bodyId && !parameters.field
      ? (method === 'GET' ? read : change)(String(parameters.bodyId), () =>
          server.send(method, resource, parameters, body),
        )
      : server.send(method, resource, parameters, body)
  // The table gets this `send` in place of the server's own, which is what brings its requests
  // into the turns.
  const requests = requestOperations<BodyRequests>({ send }, table)
  // Binds an update to the function that makes its operations. The result is called with both ids
  // and the fields, and keeps its turn because the update comes from `requests`.
  const patching =
    <Data, Fields>(update: OfBody<Data, [PatchOperation[]]>, operationsFor: (fields: Fields) => PatchOperation[]) =>
    (caseId: string, bodyId: string, fields: Fields) =>
      update(caseId, bodyId, operationsFor(fields))

  return {
    ...constants,
    ...requests,
    // Goes to the server directly and has no body id, so it doesn't wait for changes to single
    // bodies that are still under way.
    getBodies: (caseId: string, valuatable = false) =>
      server.get<StatusEnvelope<BodyRecord[]>>('vehicleBodies', { caseId, valuatable }),

    getPatchArrayFromFieldModel,
    getPatchArrayFromFieldsModel,
    getDeletePatchArrayForFields,
    storeIdentificationField: patching(requests.updateBody, getPatchArrayFromFieldModel),
    storeIdentificationFields: patching(requests.updateBody, getPatchArrayFromFieldsModel),
    removeIdentificationFields: patching(requests.updateBody, getDeletePatchArrayForFields),
    storeAggregateIdentificationField: patching(requests.updateAggregate, getPatchArrayFromFieldModel),
    removeAggregateIdentificationFields: patching(requests.updateAggregate, getDeletePatchArrayForFields),

    isAggregatePossible: (bodyTypeCode: unknown): boolean =>
      constants.AGGREGATE_POSSIBLE_BODY_TYPE_CODES.includes(bodyTypeCode),

    /** Resolves with copies of the fields that hold the texts which the user has entered. */
    async editFields(fields: Field[], defaults: FieldDefaults): Promise<Field[] | 'USER_CANCEL'> {
      const settings = { defaults, labelOf: identFieldLabel }
      const texts = await messageService.openEditVehicleIdentificationFieldsModal(undefined, fields, settings)
      if (texts === 'USER_CANCEL') return texts
      // Nothing is stored yet: the caller has to send the copies. A field without a text gets an
      // empty one, and the original fields keep their values if storing fails later.
      return fields.map((field) => field.copy().setSelectedValue(texts[field.key] ?? ''))
    },
  }
}

export type VehicleBodyService = ReturnType<typeof createVehicleBodyService>
