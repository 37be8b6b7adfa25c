/*
 * Creates the service that asks the server for catalogue lists, tyres and equipment of a vehicle
 * and sends changes to the equipment. Plain reads come from tables that pair a method name with a
 * resource, and the same tables supply the names in the `CaseEditService` type. Requests with
 * positional arguments are made by `requestOperations`. The few methods written by hand choose a
 * resource by field, combine several answers or rearrange one, and reach the other methods through
 * the `service` constant.
 */
import { requestOperations } from '../case/requestTable.ts'
import type { Parameters, Resource, ServerRequests } from '../shell/serverRequests.ts'
import type { PatchOperation, ResultCodeEnvelope, StatusEnvelope } from '../shell/types.ts'

/**
 * The content may be missing, so whoever reads it needs a fallback, as `getCaseEquipmentFormatted`
 * has.
 */
export type ContentAnswer<Content> = ResultCodeEnvelope & { content?: Content }
interface CatalogueOption {
  key: string | number
  value: string
}
type OptionsAnswer = ContentAnswer<CatalogueOption[]>
/** `id` is the id of the case. */
type CaseParameters = Parameters & { id: string }

export interface EquipmentRecord {
  /** Empty while the server doesn't have the entry. */
  zav_id?: string | number | null
  kind?: string
  description?: string
  selected?: boolean
  /**
   * Compared strictly with `true` when the lists are split, so an entry without this mark counts
   * as one of the catalogue.
   */
  user_input?: boolean
  /** What a package contains. */
  included_equipment?: { description?: string }[]
  /** The packages that contain it. */
  parent_ids?: (string | number)[]
  restriction_appraisal?: boolean
  restriction_repair?: boolean
  [member: string]: unknown
}
/**
 * A kind may be missing altogether, which is not the same as an empty list.
 */
export type EquipmentByKind = Partial<Record<string, EquipmentRecord[]>>
/**
 * Shared by adding, patching and removing. `zav_id` is optional because a new entry has none yet.
 */
export interface EquipmentAddress {
  id: string
  kind: string
  zav_id?: string | number | null
}
export interface ManualEquipment extends Partial<Record<'optional' | 'additional' | 'serial', EquipmentRecord[]>> {
  allowedManualEquipmentKinds?: string[]
  [member: string]: unknown
}

/** A tyre of the catalogue. Its pictures are paths below the configured base address. */
export interface CatalogueTyre {
  id: string | number
  description: string
  dimension?: string
  manufacturer?: string
  price?: number
  image_front_face?: string
  image_full_view?: string
  image_internet?: string
  image_sidewall?: string
  [member: string]: unknown
}
/**
 * Holds no case id: the tyre catalogue is searched by these values alone, and each of them may be
 * left out or null.
 */
type TyreFilter = Partial<
  Record<'tire' | 'manufacturer' | 'dimension' | 'load_index' | 'speed_index' | 'limit', string | number | null>
>

type TypeApprovalLists = Record<'vehicleTypes' | 'manufacturers' | 'models' | 'submodels', CatalogueOption[]>

/**
 * A new row adds the method to the service and to its type at once. `satisfies` checks the
 * resources, while `as const` keeps the exact names that `keyof` needs.
 */
const optionReads = {
  getVehicleTypes: 'zavVehicleTypes',
  getManufacturers: 'zavManufacturer',
  getBasemodels: 'zavBasemodels',
  getSubmodels: 'zavSubmodels',
  getEngine: 'zavEngineOptions',
  getVehicleBody: 'zavVehicleBody',
  getVehicleGear: 'zavVehicleGear',
  getVehicleEquipmentLine: 'zavVehicleEquipmentLine',
  getZavClassificationGroups: 'zavClassificationGroups',
  getMarketIndex: 'vehicleIdentMarketIndexes',
} as const satisfies Record<string, Resource>

/**
 * Kept apart from the table above because these answers are lists of plain strings in a status
 * envelope and the requests take a tyre filter instead of a case.
 */
const tyreReads = {
  getLipkoTireManufacturers: 'caseLipkoTireManufacturers',
  getLipkoTireDimensions: 'caseLipkoTireDimensions',
  getLipkoTireLoadIndices: 'caseLipkoTireLoadIndices',
  getLipkoTireSpeedIndices: 'caseLipkoTireSpeedIndices',
} as const satisfies Record<string, Resource>

/**
 * Leads from the name of a vehicle field to its list. Some lists have a method of their own too,
 * such as `zavBasemodels`, while others, such as `zavWheelBase`, are reached here through
 * `getOptionsBy`.
 */
const optionsByField = new Map<string, Resource>([
  ['vehicle_manufacturer', 'zavManufacturer'],
  ['vehicle_model', 'zavBasemodels'],
  ['vehicle_submodel', 'zavSubmodels'],
  ['vehicle_engine', 'zavEngineOptions'],
  ['vehicle_body', 'zavVehicleBody'],
  ['vehicle_gear', 'zavVehicleGear'],
  ['vehicle_equipment_line', 'zavVehicleEquipmentLine'],
  ['vehicle_wheelbase', 'zavWheelBase'],
  ['vehicle_type_of_drive', 'zavTypeOfDrive'],
  ['vehicle_number_of_axles', 'zavNumberOfAxles'],
  ['vehicle_tonnage', 'zavTonnage'],
  ['vehicle_drivers_cab', 'zavDriversCab'],
  ['vehicle_construction', 'zavConstruction'],
  ['vehicle_suspension', 'zavSuspension'],
  ['vehicle_marketindex', 'vehicleIdentMarketIndexes'],
])

/**
 * These take the case id as a plain argument instead of a parameter object. The name under which
 * it is sent is set in the table below: `caseId` for the damage areas, `id` for the others.
 */
interface SimpleRequests {
  getZavImages(caseId: string): Promise<ContentAnswer<{ imageBase64: string }[]>>
  /** Looks up the type-approval number that the case holds. */
  getKba(caseId: string): Promise<ContentAnswer<TypeApprovalLists>>
  getCaseZavCodeCompile(caseId: string): Promise<StatusEnvelope>
  getCaseZavCodeCompilePhantom(caseId: string): Promise<StatusEnvelope>
  getMarketIndexes(caseId: string): Promise<OptionsAnswer>
  getMarketIndexesPhantom(caseId: string): Promise<OptionsAnswer>
  saveCaseEquipmentManual(caseId: string, record: object): Promise<StatusEnvelope>
  /**
   * The caller may name a richer type for the graphics. It is a promise to the compiler and isn't
   * checked at run time.
   */
  getDamageAreaMetadata<Graphic extends { graphic_key: string } = { graphic_key: string }>(
    caseId: string,
  ): Promise<StatusEnvelope<Graphic[]>>
}

/**
 * The methods of both tables are inherited by name, so that each table decides what its own
 * requests take and answer.
 */
export interface CaseEditService
  extends
    SimpleRequests,
    Record<keyof typeof optionReads, (parameters: CaseParameters) => Promise<OptionsAnswer>>,
    Record<keyof typeof tyreReads, (parameters: TyreFilter) => Promise<StatusEnvelope<string[]>>> {
  compileZavECode(parameters: CaseParameters): Promise<ResultCodeEnvelope>
  /** A field without a list of its own gets the vehicle types. */
  getOptionsBy(field: string, parameters: CaseParameters): Promise<OptionsAnswer>
  /** The lists in the order of the fields. */
  getSome(fields: string[], parameters: CaseParameters): Promise<OptionsAnswer['content'][]>

  getCaseEquipment(parameters: CaseParameters): Promise<ContentAnswer<EquipmentByKind>>
  /** What users have typed stands apart in `additionalUserEquipment`, followed by an empty entry. */
  getCaseEquipmentFormatted(caseId: string): Promise<ContentAnswer<EquipmentByKind>>
  equipmentPatch(parameters: EquipmentAddress, operations: PatchOperation[]): Promise<ContentAnswer<EquipmentRecord>>
  equipmentAdd(parameters: EquipmentAddress, entry: EquipmentRecord): Promise<ContentAnswer<EquipmentRecord>>
  equipmentRemove(parameters: EquipmentAddress): Promise<StatusEnvelope>
  getCaseEquipmentManual(parameters: CaseParameters): Promise<StatusEnvelope<ManualEquipment>>

  /**
   * Both forms ask the same resource. The overloads tell the compiler that a `tireId` brings a
   * single tyre and a filter brings a list.
   */
  getLipkoTires(parameters: { tireId: string | number }): Promise<StatusEnvelope<CatalogueTyre>>
  getLipkoTires(parameters: TyreFilter): Promise<StatusEnvelope<CatalogueTyre[]>>
}

/** The requests behind the vehicle of a case: catalogue lists, equipment, the tyre catalogue and the pictures of damage areas. */
export function createCaseEditService(server: ServerRequests): CaseEditService {
  // The type of the answer is whatever the caller expects, as nothing here looks into it.
  const read =
    (resource: Resource) =>
    <Answer>(parameters: Parameters): Promise<Answer> =>
      server.get(resource, parameters)
  // `Object.fromEntries` forgets the names, so the cast restores them. From `tyreReads` comes, for
  // example, a `getLipkoTireDimensions` that reads `caseLipkoTireDimensions` with the parameters
  // it is given.
  const reads = <Name extends string>(table: Record<Name, Resource>) =>
    Object.fromEntries(Object.entries<Resource>(table).map(([name, resource]) => [name, read(resource)])) as Record<
      Name,
      ReturnType<typeof read>
    >

  const service: CaseEditService = {
    ...reads(optionReads),
    ...reads(tyreReads),
    ...reads({
      compileZavECode: 'zavECodeCompile',
      getCaseEquipment: 'caseEquipment',
      getCaseEquipmentManual: 'caseEquipmentManual',
      getLipkoTires: 'caseLipkoTires',
    }),
    ...requestOperations<SimpleRequests>(server, {
      getZavImages: { method: 'GET', resource: 'zavImages', takes: ['id'] },
      getKba: { method: 'PUT', resource: 'kbaQuery', takes: ['id'] },
      getCaseZavCodeCompile: { method: 'PUT', resource: 'caseZavCodeCompile', takes: ['id'] },
      getCaseZavCodeCompilePhantom: { method: 'PUT', resource: 'caseZavCodeCompilePhantom', takes: ['id'] },
      getMarketIndexes: { method: 'GET', resource: 'vehicleIdentMarketIndexes', takes: ['id'] },
      getMarketIndexesPhantom: { method: 'GET', resource: 'vehicleIdentMarketIndexesPhantom', takes: ['id'] },
      saveCaseEquipmentManual: { method: 'PUT', resource: 'caseEquipmentManual', takes: ['id', 'body'] },
      getDamageAreaMetadata: { method: 'GET', resource: 'damageAreaMetadata', takes: ['caseId'] },
    }),

    // `vehicle_gear` asks for `zavVehicleGear`. A name that isn't in the map raises no error but
    // brings the vehicle types, so a misspelt field shows up as a wrong list.
    getOptionsBy: (field, parameters) => server.get(optionsByField.get(field) ?? 'zavVehicleTypes', parameters),

    // The lists are requested side by side. One failed request rejects the whole call, whereas an
    // answer without content leaves `undefined` in its place.
    getSome: (fields, parameters) =>
      Promise.all(fields.map(async (field) => (await service.getOptionsBy(field, parameters)).content)),

    async getCaseEquipmentFormatted(caseId) {
      const answer = await service.getCaseEquipment({ id: caseId })
      // Without content, the result still has `additionalUserEquipment` with its empty entry.
      const { additional = [], ...kinds } = answer.content ?? {}
      const listed = additional.filter((entry) => entry.user_input !== true)
      const typed = additional.filter((entry) => entry.user_input === true)
      // One catalogue entry and one typed entry under `additional` become a list of one there, and
      // the typed entry plus the empty one in `additionalUserEquipment`. If nothing is left from
      // the catalogue, `additional` is omitted. The content is replaced on the answer itself, so
      // its other members stay as they came.
      answer.content = {
        ...kinds,
        ...(listed.length > 0 && { additional: listed }),
        additionalUserEquipment: [...typed, { kind: 'additional', description: '' }],
      }
      return answer
    },

    // Sent as a PUT with the operations as its body, to a resource of its own.
    equipmentPatch: (parameters, operations) => server.put('caseEquipmentPatch', { ...parameters }, operations),
    equipmentAdd: (parameters, entry) => server.post('caseEquipmentAdd', { ...parameters }, entry),
    equipmentRemove: (parameters) => server.delete('caseEquipmentRemove', { ...parameters }),
  }
  return service
}
