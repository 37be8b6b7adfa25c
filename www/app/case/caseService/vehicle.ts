import type { CaseData, SubVehicle } from '../../entities/case.ts'
import { readPath, type DataRecord } from '../../entities/paths.ts'
import type { ServerRequests } from '../../shell/serverRequests.ts'
import { createTurns, readingTurns } from '../../shell/turns.ts'
import type { PatchOperation, ResultCodeEnvelope } from '../../shell/types.ts'
import { requestOperations } from '../requestTable.ts'
import type { CaseServiceNeeds } from './types.ts'

/** The sizes from the factory, the tyres on the vehicle, a further set, and the spare wheels. */
export type AxleKind = 'serial' | 'mounted' | 'unmounted' | 'spare'

/** The tyres of one axle. */
export interface AxleRecord {
  id?: string | number
  client_id?: string
  vehicle_id?: string
  kind: AxleKind
  /** From 1; the record stands at this number minus 1 in the list of its kind. */
  axle_number: number
  sort_order?: number
  tire_id?: string | number | null
  tire_title?: string | null
  manufacturer_code?: string | null
  manufacturer?: string | null
  dimension?: string | null
  price?: number | null
  /** The price is the catalogue's; nobody has typed one. */
  price_calculated?: boolean | null
  tire_type?: string | null
  tread_depth_left_inner?: number | null
  tread_depth_left_outer?: number | null
  tread_depth_right_inner?: number | null
  tread_depth_right_outer?: number | null
  retread?: boolean | null
  twins?: boolean | null
}
export type AxlesByKind = Partial<Record<AxleKind, AxleRecord[]>>
export type AxleAnswer<Content> = ResultCodeEnvelope & { content?: Content }

/** One visit to the vehicle. */
export interface Inspection extends DataRecord {
  id: string
  vehicle_id?: string
  sort_order?: number
  /** With time and zone offset; `CaseService.format` makes a date of it. */
  date?: Date | string | null
  inspector_code?: string | null
  inspector_value?: string | null
  attendees?: string | null
  comment?: string | null
}

interface AxleRequests {
  getAxles(caseId: string): Promise<AxleAnswer<AxlesByKind>>
  addAxle(caseId: string, axleType: AxleKind): Promise<ResultCodeEnvelope>
  deleteAxle(caseId: string, axleType: AxleKind, axleNum: number): Promise<ResultCodeEnvelope>
  /** The paths are members of the axle record. */
  patchAxles(
    caseId: string,
    axleType: AxleKind,
    axleNum: number,
    data: PatchOperation[],
  ): Promise<AxleAnswer<AxleRecord>>
  /** Answers with the emptied records of the kind. */
  resetAxles(caseId: string, axleType: AxleKind, data: unknown): Promise<AxleAnswer<AxleRecord[]>>
  /** Copies an axle to all behind it, and answers with those. */
  copyAxleFields(caseId: string, axleType: AxleKind, axleNumberFrom: number): Promise<AxleAnswer<AxleRecord[]>>
  /** Copies the tyre sizes, and answers with the axles of the target kind. */
  copyAxleKind(caseId: string, axleTypeFrom: AxleKind, axleTypeTo: AxleKind): Promise<AxleAnswer<AxleRecord[]>>
}

interface InspectionRequests {
  createInspection(caseId: string): Promise<ResultCodeEnvelope & { inspection?: Inspection }>
  /** The paths are members of the inspection with a leading "/". */
  patchInspection(caseId: string, inspectionId: string, patchData: PatchOperation[]): Promise<ResultCodeEnvelope>
  removeInspection(caseId: string, inspectionId: string): Promise<ResultCodeEnvelope>
}

interface IdentificationRequests {
  /** Looks up the VIN that the case holds. */
  checkVin<Answer extends ResultCodeEnvelope = ResultCodeEnvelope>(caseId: string): Promise<Answer>
  zavCodeCheck(caseId: string): Promise<ResultCodeEnvelope>
  getVinProtocolMeta(caseId: string): Promise<unknown>
  removeVehicle(caseId: string): Promise<ResultCodeEnvelope>
  removeVehicleNormal(caseId: string): Promise<ResultCodeEnvelope>
  removeVehiclePhantom(caseId: string): Promise<ResultCodeEnvelope>
}

export interface CaseVehicleRequests extends AxleRequests, InspectionRequests, IdentificationRequests {
  getSubVehicles(caseData: CaseData): SubVehicle[]
  /** The case has a vehicle beside its own. */
  hasSubVehicles(caseData: CaseData): boolean
  hasSelectedVehicle(caseData: CaseData): boolean
  getSelectedVehicleId(caseData: CaseData): string | null
  /** The code of the market index when the vehicle can be valued, else a value that counts as false. */
  vehicleIsValuatable(caseData: CaseData): unknown
}

const inTurn = createTurns()

/** Requests on one case go out one after the other, so that no edit overtakes an earlier one. */
function inOrderPerCase(server: Pick<ServerRequests, 'send'>): Pick<ServerRequests, 'send'> {
  const { read, change } = readingTurns(inTurn)
  return {
    send: (method, resource, parameters, body) =>
      (method === 'GET' ? read : change)(String(parameters?.id), () => server.send(method, resource, parameters, body)),
  }
}

const getSubVehicles = (caseData: CaseData): SubVehicle[] => caseData.sub_vehicles ?? []
const hasSelectedVehicle = (caseData: CaseData): boolean => caseData.vehicles_selected !== undefined

export const caseVehicleRequests = ({ server }: Pick<CaseServiceNeeds, 'server'>): CaseVehicleRequests => ({
  ...requestOperations<AxleRequests>(inOrderPerCase(server), {
    getAxles: { method: 'GET', resource: 'vehicleAxles', takes: ['id'] },
    addAxle: { method: 'POST', resource: 'vehicleAxles', takes: ['id', 'kind'] },
    deleteAxle: { method: 'DELETE', resource: 'vehicleAxles', takes: ['id', 'kind', 'axlenum'] },
    patchAxles: { method: 'PATCH', resource: 'vehicleAxlesPatch', takes: ['id', 'kind', 'axlenum', 'body'] },
    resetAxles: { method: 'PUT', resource: 'vehicleAxlesReset', takes: ['id', 'kind', 'body'] },
    copyAxleFields: { method: 'PUT', resource: 'vehicleAxlesCopyFields', takes: ['id', 'kind', 'axle_number_from'] },
    copyAxleKind: { method: 'PUT', resource: 'vehicleAxlesCopyKind', takes: ['id', 'kindFrom', 'kindTo'] },
  }),

  ...requestOperations<InspectionRequests>(inOrderPerCase(server), {
    createInspection: { method: 'POST', resource: 'caseInspection', takes: ['id'] },
    patchInspection: { method: 'PUT', resource: 'casePatchInspection', takes: ['id', 'inspectionId', 'body'] },
    removeInspection: { method: 'DELETE', resource: 'caseRemoveInspection', takes: ['id', 'inspectionId'] },
  }),

  ...requestOperations<IdentificationRequests>(server, {
    checkVin: { method: 'PUT', resource: 'caseVinQuery', takes: ['id'] },
    zavCodeCheck: { method: 'PUT', resource: 'caseZavCodeQuery', takes: ['id'] },
    getVinProtocolMeta: { method: 'GET', resource: 'vinProtocolMeta', takes: ['caseId'] },
    removeVehicle: { method: 'PUT', resource: 'removeVehicle', takes: ['id'] },
    removeVehicleNormal: { method: 'PUT', resource: 'removeVehicleNormal', takes: ['id'] },
    removeVehiclePhantom: { method: 'PUT', resource: 'removeVehiclePhantom', takes: ['id'] },
  }),

  getSubVehicles,
  hasSubVehicles: (caseData) => getSubVehicles(caseData).some((vehicle) => !vehicle.main_vehicle),
  hasSelectedVehicle,
  getSelectedVehicleId: (caseData) =>
    hasSelectedVehicle(caseData) ? (caseData.vehicles_selected ?? null) : (caseData.id ?? ''),
  vehicleIsValuatable: (caseData) =>
    caseData.restriction_available_appraisal && readPath(caseData, 'vehicle_data.vehicle_marketindex_code'),
})
