import type { CaseLocale } from '../../entities/case.ts'
import type { ResultCodeEnvelope } from '../../shell/types.ts'

export type Code = string | number

/** One choice of a field or of the market index. */
export interface IdentificationOption {
  /** The code. A vehicle that was typed in has none. */
  key?: Code | false
  value: string
}

/** Whose data a request means; neither flag for the case's own vehicle. */
export interface VehicleFlags {
  phantom: boolean
  uvt: boolean
}

/** Days as "YYYY-MM-DD"; a construction time is the first day of its month. */
export interface ConstructionTimeSelection {
  repair?: string
  appraisal?: string
  vehicle_construction_time_by?: string
  vehicle_first_registration?: string
}

/** The first and the last construction time that a vehicle can have. */
export interface ConstructionPeriod {
  from: string
  to: string
}

export interface ConstructionTimeOptions {
  locale?: CaseLocale
  /** The time is being corrected: the user can leave the dialog, and can't give the vehicle up in it. */
  canClose?: boolean
  isPhantom?: boolean
  isUVT?: boolean
  /** Message key. */
  title?: string
}

export interface ConstructionTimeValues {
  vehicle_construction_time_by?: string
  vehicle_construction_time_vin?: string
  vehicle_first_registration?: string
  /** The time that is being corrected. */
  current?: string
}

export type ConstructionTimeAnswer = ConstructionTimeSelection | 'USER_CANCEL_AND_RESET'

export interface KbaEntry {
  key: Code
  value: string
  classificationGroup?: Code
  notAllowedModels?: KbaEntry[]
  notAllowedSubModels?: KbaEntry[]
  notAllowedMarketIndexConstructionTimes?: KbaEntry[]
  /** By the number of the classification group. */
  notAllowedEquipments?: Record<Code, KbaEntry[]>
}

export interface KbaSubmodel extends KbaEntry {
  /** "9999" stands for an open end. */
  construction_time_from?: string
  construction_time_to?: string
  restriction_available_appraisal?: boolean
  restriction_available_repair?: boolean
}

export interface KbaMarketIndex extends KbaEntry {
  market_index: Code
}

/** The vehicles that fit a type-approval number or a VIN. */
export interface KbaData {
  vehicleTypes: KbaEntry[]
  manufacturers: KbaEntry[]
  models: KbaEntry[]
  submodels: KbaSubmodel[]
  equipments?: Record<Code, KbaEntry[]>
  marketIndexes?: KbaMarketIndex[]
}

type Named = 'vehicle_type' | 'vehicle_manufacturer' | 'vehicle_model' | 'vehicle_submodel' | 'vehicle_market'
export type KbaVehicleChoice = Partial<Record<Named, string> & Record<`${Named}_code`, Code>> & {
  /** Each holds text and code of a classification field under the names of their members. */
  vehicle_equipments?: Record<string, Code | undefined>[]
}

export type KbaQueryResult = ResultCodeEnvelope & { content?: KbaData }
/** `content` holds the candidates, or what to tell the user. */
export type VinQueryResult = ResultCodeEnvelope & { content?: Partial<KbaData> & { title?: string; message?: string } }
