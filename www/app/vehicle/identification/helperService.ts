/*
 * Gathers the server requests for identifying a vehicle and turns fields, dialog choices and
 * construction times into patches of the case. A factory closes over the services it needs and
 * returns one flat object that also carries the constants. Writes to case members pass through the
 * inner `patch`, while commands such as compiling or removing go to their own endpoints. Results
 * are handed back to the caller, who must reload or apply them.
 */
import type { CaseService } from '../../case/caseService/types.ts'
import type { MessageService } from '../../dialogs/messageService.ts'
import type { CaseAnswer, CaseData, CasePatchOptions } from '../../entities/case.ts'
import { replaceOperation, storeOperations } from '../../entities/patchOperations.ts'
import { resources } from '../../shell/resources.ts'
import type { Parameters, Resource, ServerRequests } from '../../shell/serverRequests.ts'
import type { PatchOperation, ResultCodeEnvelope, StatusEnvelope } from '../../shell/types.ts'
import type { CaseEditService, ContentAnswer } from '../caseEditService.ts'
import { getPatchArrayFromFieldModel, getPatchArrayFromFieldsModel } from '../searchTree/patches.ts'
import * as constants from './constants.ts'
import type { ChoiceField } from './field.ts'
import type {
  ConstructionPeriod,
  ConstructionTimeSelection,
  IdentificationOption,
  KbaQueryResult,
  KbaVehicleChoice,
  VinQueryResult,
} from './types.ts'

export interface HelperNeeds {
  server: ServerRequests
  caseService: Pick<CaseService, 'get' | 'patch' | 'checkVin'>
  caseEditService: Pick<CaseEditService, 'getKba'>
  messageService: Pick<MessageService, 'error'>
}

/** A store that was not sent, since it had no values. */
export class NothingToStore extends Error {}

const valuePath = (key: string): string => `vehicle_data.${key}`
/**
 * Takes bare member names and adds the `vehicle_data.` prefix, so names that already have a path
 * must not be passed in.
 */
const replaceMembers = (members: [name: string, value: unknown][]): PatchOperation[] =>
  members.map(([name, value]) => replaceOperation(valuePath(name), value))

/** What a VIN or a number has told about the construction time must outlive the choices that follow from it. */
const optionsFor = (automatic?: boolean): CasePatchOptions | undefined =>
  automatic ? { resetConstructionTime: false } : undefined

/**
 * Empties both the text and its code, so that no code is left behind without its text. The paths
 * come complete from the field and are not prefixed again.
 */
const getDeletePatchArrayForFields = (fields: ChoiceField[]): PatchOperation[] =>
  fields.flatMap((field) => storeOperations({ [field.getCaseProperty()]: null, [field.getCaseCodeProperty()]: null }))

const namesOfChoice = ['vehicle_manufacturer', 'vehicle_model', 'vehicle_submodel', 'vehicle_type'] as const

/** The requests of all identifications, and the patches that store their results. It keeps no state. */
export function createVehicleIdentificationHelperService(needs: HelperNeeds) {
  const { server, caseService, caseEditService, messageService } = needs

  // The flags are fixed when the endpoint is created and go along with each request, while the
  // case id is given at the call.
  const optionsAt = (resource: Resource, flags: Parameters) => ({
    get: ({ id }: { id: string }) => server.get<ContentAnswer<IdentificationOption[]>>(resource, { id, ...flags }),
  })
  // The case id is sent twice, as the parameter `id` and within the body.
  const commandAt = <Answer>(resource: Resource, flags: Parameters = {}) => ({
    put: (body: { caseId: string }) => server.put<Answer>(resource, { id: body.caseId, ...flags }, body),
  })
  const patch = (caseId: string, operations: PatchOperation[], options?: CasePatchOptions): Promise<CaseAnswer> =>
    caseService.patch(caseId, operations, options)
  // Called once with a member name, it returns the function that stores that member for a given
  // case.
  const storeMember =
    <Value>(name: string) =>
    (caseId: string, value: Value) =>
      patch(caseId, replaceMembers([[name, value]]))
  // The case id is taken from the first field and used for the whole patch, so all fields passed
  // in must belong to the same case. An empty list resolves to undefined without a request.
  const patchFields = async ([first]: ChoiceField[], operations: PatchOperation[], options?: CasePatchOptions) =>
    first && patch(first.getCaseId(), operations, options)

  // Kept apart from the returned object because the commands further down call these endpoints
  // themselves.
  const endpoints = {
    /** None for a field that has no address. */
    getFieldResource: (fieldKey: string, phantom = false, uvt = false) =>
      Object.hasOwn(resources.vehicleIdentification, fieldKey)
        ? optionsAt(`vehicleIdentification.${fieldKey}`, { phantom, uvt })
        : undefined,
    getClassificationGroupsResource: (phantom = false, uvt = false) =>
      optionsAt('zavClassificationGroups', { phantom, uvt }),
    getMarketIndexesResource: (phantom = false, uvt = false) =>
      optionsAt('vehicleIdentMarketIndexes', { phantom, uvt }),
    getCompileECodeResource: (phantom = false, uvt = false) =>
      commandAt<StatusEnvelope>('caseZavCodeCompile', { phantom, uvt }),
    getQueryECodeResource: () => commandAt<ResultCodeEnvelope>('caseZavCodeQuery'),
    getRemoveVehicleResource: (normal: boolean, phantom: boolean, uvt: boolean) =>
      commandAt<ResultCodeEnvelope>('removeVehicle', { normal, phantom, uvt }),
    // Unlike the other commands, this one carries the case id in the body only.
    getUnlockVINResource: () => ({
      put: (body: { caseId: string }) => server.put<ResultCodeEnvelope>('unlockVIN', body),
    }),
  }

  return {
    ...constants,
    ...endpoints,
    isFieldClassification: (fieldKey: string): boolean => constants.CLASSIFICATION_FIELDS.includes(fieldKey),
    getFieldValuePathByKey: valuePath,
    getFieldCodePathByKey: (fieldKey: string): string => `${valuePath(fieldKey)}_code`,
    isSpecial: (typeCode: unknown): boolean => constants.SPECIAL_VEHICLE_TYPE_CODES.includes(typeCode),
    isBodyPossible: (typeCode: unknown): boolean => constants.BODY_POSSIBLE_VEHICLE_TYPE_CODES.includes(typeCode),

    getPatchArrayFromFieldModel,
    getPatchArrayFromFieldsModel,
    getDeletePatchArrayForFields,

    patch,
    // Passes no patch options, whereas the plural form can ask for the construction time to be
    // kept.
    storeIdentificationFieldToCase: (field: ChoiceField) =>
      patch(field.getCaseId(), getPatchArrayFromFieldModel(field)),
    /** Without fields nothing is sent. */
    storeIdentificationFieldsToCase: (fields: ChoiceField[], automatic?: boolean) =>
      patchFields(fields, getPatchArrayFromFieldsModel(fields), optionsFor(automatic)),
    // Sets the members to null in the case. The field objects themselves keep their selection.
    removeIdentificationFieldsFromCase: (fields: ChoiceField[]) =>
      patchFields(fields, getDeletePatchArrayForFields(fields)),
    storeECode: storeMember<string>('vehicle_zav_e_code'),
    storeVIN: storeMember<string>('vehicle_vin'),
    storeKBA: storeMember<string>('vehicle_kba_numbers'),
    storeLock: storeMember<boolean>('vehicle_locked'),

    async patchConstructionTime(caseId: string, selection: ConstructionTimeSelection, phantom = false) {
      const { repair, appraisal, vehicle_construction_time_by, vehicle_first_registration } = selection
      // A first registration alone is not enough: one of the two construction times or their
      // origin must be present.
      if (!repair && !appraisal && !vehicle_construction_time_by) throw new NothingToStore()
      const members = phantom
        ? { vehicle_construction_time_phantom: repair }
        : {
            vehicle_first_registration,
            vehicle_construction_time: repair,
            vehicle_construction_time_valuation: appraisal,
            vehicle_construction_time_by,
          }
      // Empty members are left out of the patch instead of being written as empty. A selection
      // with only `repair` and `vehicle_construction_time_by` gives two operations.
      return patch(caseId, replaceMembers(Object.entries(members).filter(([, value]) => value)))
    },

    // Stores a chosen vehicle together with its e-code, and then its market if there is one. The
    // answer returned is that of the last patch sent.
    async handleKBAResult(caseId: string, choice: KbaVehicleChoice, eCode: string, automatic?: boolean) {
      // Only an object without keys counts as empty. A choice whose members are all undefined
      // passes.
      if (Object.keys(choice).length === 0) throw new NothingToStore()
      // Four names become eight members, each followed by its code: `vehicle_model`,
      // `vehicle_model_code` and so on.
      const names = namesOfChoice.flatMap((name) => [name, `${name}_code` as const])
      const classified = (choice.vehicle_equipments ?? []).flatMap((record) => Object.entries(record))
      // The eight members are listed even when undefined, but classification members without a
      // value are filtered out. The dialog yields such members for groups that were left open.
      const operations = replaceMembers([
        ...names.map((name): [string, unknown] => [name, choice[name]]),
        ['vehicle_zav_e_code', eCode],
        ...classified.filter(([name, value]) => name && value),
      ])
      // The market follows in a second patch. If this one fails, the market is not sent; if the
      // second fails, the vehicle is already stored.
      const answer = await patch(caseId, operations, optionsFor(automatic))
      if (!choice.vehicle_market_code) return answer
      const market = {
        vehicle_marketindex_code: choice.vehicle_market_code,
        vehicle_marketindex: choice.vehicle_market,
      }
      return patch(caseId, replaceMembers(Object.entries(market)), optionsFor(automatic))
    },

    // Only a FAIL with this one additional code is shown and thrown. Any other FAIL is returned as
    // an ordinary answer, so callers must still look at `status`.
    async compileECode(caseId: string, phantom = false, uvt = false): Promise<StatusEnvelope> {
      const answer = await endpoints.getCompileECodeResource(phantom, uvt).put({ caseId })
      if (answer.status !== 'FAIL' || answer.additional_code !== 'case.business.soap-call-error') return answer
      await messageService.error('common.Error', answer.message ?? '')
      throw new Error('The e-code could not be compiled', { cause: answer })
    },
    queryECode: (caseId: string) => endpoints.getQueryECodeResource().put({ caseId }),
    removeVehicle: (caseId: string, normal: boolean, phantom: boolean, uvt: boolean) =>
      endpoints.getRemoveVehicleResource(normal, phantom, uvt).put({ caseId }),
    requestVINUnlock: (caseId: string) => endpoints.getUnlockVINResource().put({ caseId }),
    checkVIN: (caseId: string) => caseService.checkVin<VinQueryResult>(caseId),
    queryKBA: (caseId: string) => caseEditService.getKba(caseId) as Promise<KbaQueryResult>,

    // For an ordinary vehicle the `phantom` parameter is undefined rather than false, unlike in
    // the endpoints above.
    getConstructionPeriods: (caseId: string, isPhantom = false) =>
      server.get<ContentAnswer<ConstructionPeriod>>('constructionPeriods', { caseId, phantom: isPhantom || undefined }),

    // Gives false both for a result code other than OK and for an answer without case data. A
    // request that fails outright still rejects.
    async retrieveVehicleData(caseId: string): Promise<CaseData | false> {
      const { resultCode, casedata } = await caseService.get(caseId)
      return resultCode === 'OK' && (casedata ?? false)
    },
  }
}

/**
 * Derived from the factory, so a member added to the returned object is part of the type at once.
 */
export type VehicleIdentificationHelperService = ReturnType<typeof createVehicleIdentificationHelperService>
