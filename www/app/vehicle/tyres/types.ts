import { reactive } from 'vue'
import type { AxleKind, AxleRecord } from '../../case/caseService/vehicle.ts'
import type { Panel } from '../../entities/panel.ts'
import type { Option } from '../../shell/types.ts'
import type { CatalogueTyre } from '../caseEditService.ts'
import type { VehicleServices } from '../services.ts'

export interface TitleSuggestion {
  /** The id in the catalogue. */
  value: string | number
  label: string
}

/** An axle as the screen holds it. */
export interface Axle extends AxleRecord {
  /** What the title field shows. */
  title?: string | TitleSuggestion | null
  comment?: string | null
  $showComment?: boolean
}
export type TiresData = Partial<Record<AxleKind, Axle[]>>
/** By kind and position, from 0. */
export type ByAxle<Value> = Record<AxleKind, Record<number, Value | undefined>>

/** What the page around the tyres screen can ask of it; the screen fills it in. */
export interface TiresAPI {
  dataLoaded: boolean
  getTiresData(): TiresData
  reload(): Promise<void>
}
export const createTiresAPI = (): TiresAPI =>
  reactive({ dataLoaded: false, getTiresData: () => ({}), reload: async () => {} })

/** Says which entries a page still misses. It is asked while the screen is drawn. */
export interface TyreValidator {
  isValid(path: string, recheck?: boolean, options?: { tireIdx?: number }): boolean
  isValidAxleTreadDepth(kind: AxleKind, position: number, member: string): boolean
}

interface TyreCase {
  getId(): string
  data: { vehicle_data: Record<string, unknown> }
}

export interface TyreNeeds {
  services: VehicleServices
  case2: TyreCase
  /** The option list "tire_manufacturers". */
  manufacturers: () => readonly Option[]
  /** The user has the screen before him. */
  isShown: () => boolean
}

export interface TyreState {
  tiresData: TiresData
  dataLoaded: boolean
  hasLoadFailed: boolean
  activeAxle: { type: AxleKind; index: number | null }
  tireDetailsShow: ByAxle<Panel>
  lipkoTireDetails: ByAxle<CatalogueTyre>
}

export interface AxleOperations {
  /** Never rejects: `hasLoadFailed` tells. */
  getAxles(): Promise<void>
  /** With `isSelect` the value is an option, with `isFlat` one that lies in "_code" and "_value". */
  saveAxleField(
    kind: AxleKind,
    axleNumber: number,
    field: string,
    value: unknown,
    choice?: { isSelect?: boolean; isFlat?: boolean },
  ): Promise<boolean>
  /** Asks the user when this number would delete tyres that are written down. */
  mayChangeAxlesCount(count: number | ''): Promise<boolean>
  changeAxlesCountTotal(count: number | '' | null): Promise<boolean>
  addAxleRow(): Promise<void>
  removeAxleRow(kind: AxleKind, position: number): Promise<void>
  /** From the third axle on, lorries and buses usually have twin tyres. An axle of which something is known stays as it is. */
  tireTwins(position: number): Promise<void>
  setActiveAxle(kind: AxleKind, position?: number): void
  /** Copies an axle to all behind it. */
  tireCopy(kind: AxleKind, position: number): Promise<void>
  copyAxleKind(from: AxleKind, to: AxleKind): Promise<void>
  resetAxlesData(kind: AxleKind): Promise<void>
}

export interface LookupOperations {
  tireShowSearchDialog(kind: AxleKind, position: number): Promise<void>
  tireGetSuggestionsForDimensions(kind: AxleKind, position: number): Promise<string[]>
  tireGetSuggestionsForManufacturer(kind: AxleKind, position: number): Promise<string[]>
  tireGetSuggestionsForTitle(kind: AxleKind, position: number): Promise<TitleSuggestion[]>
  tireGetSuggestionsForType(text: string): string[]
  tireSaveTitle(kind: AxleKind, position: number): Promise<boolean>
  /** The axle no longer has a tyre of the catalogue. Belongs to the user's edits, not to every change of the record. */
  tireClearTitle(kind: AxleKind, position: number, hidesDetails?: boolean): void
  /** Gives the tyre to the active axle. */
  tirePopulateDetails(kind: AxleKind, tyre: CatalogueTyre): Promise<boolean>
}

export interface DetailOperations {
  /** Never rejects: without details the panel stays as it is. */
  toggleTireDetails(kind: AxleKind, position: number | undefined, opens: boolean): Promise<void>
  tireGetDetails(kind: AxleKind, position: number): Promise<void>
  tireGetLipkoImageUrl(kind: AxleKind, position: number, member: string): string
  openTireDetailsModal(tireId: string | number): Promise<void>
}

/**
 * The tyres of a case while a screen shows them; reactive. Operations reject when their request fails. One that gives false was refused,
 * and has told the user.
 */
export type Tyres = TyreState & AxleOperations & LookupOperations & DetailOperations
