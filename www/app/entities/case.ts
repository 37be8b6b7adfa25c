import type { PatchOperation, ResultCodeEnvelope } from '../shell/types.ts'
import { replaceOperation, storeOperations } from './patchOperations.ts'
import { deepMerge, hasPath, readPath, writePath, type DataRecord } from './paths.ts'

export interface SubVehicle extends DataRecord {
  id: string
  main_vehicle?: boolean
  exchange_format?: string
  vehicle_identification_source?: string
}

/** The case record, as far as its own entity reads it. */
export interface CaseData extends DataRecord {
  id?: string
  locale?: CaseLocale
  sub_vehicles?: SubVehicle[]
  vehicles_selected?: string | null
  /** Service codes by section. */
  services?: Record<string, string[]>
  audatex?: { task_id?: string }
}

/** Language of a case and one display format for each format name. */
export interface CaseLocale {
  language?: string
  [format: string]: unknown
}

export type CaseAnswer = ResultCodeEnvelope & { casedata?: CaseData }

/** Query options of a case patch. */
export interface CasePatchOptions {
  updateCaseNo?: boolean
  forceCalculationDeletion?: boolean
  storeZAVFields?: boolean
  resetConstructionTime?: boolean
}

/** What a case needs of the services around it. `Vehicle` is the type of the vehicle facade. */
export interface CaseCollaborators<Vehicle = unknown> {
  caseService: {
    get(caseId: string): Promise<CaseAnswer>
    patch(caseId: string, operations: PatchOperation[], options?: CasePatchOptions): Promise<CaseAnswer>
    /** Normalises the record in place and returns it. */
    format(record: CaseData): CaseData
    isZAZSelected(record: CaseData): boolean
  }
  audatexService: {
    caseHasAudatexVehicleFromQapter(record: CaseData, selectedOnly?: boolean): boolean
  }
  /** Builds the facade over a case whose record is set. */
  createVehicle(caseInstance: Case<Vehicle>): Vehicle
}

export interface CaseOptions<Vehicle = unknown> {
  onDataRetrieved?(caseInstance: Case<Vehicle>): void
}

/** One case for the pages that work on it as a whole. Stored edits come back into the record by the server's answer only. */
export class Case<Vehicle = unknown> {
  id: string
  $options: CaseOptions<Vehicle>
  /** Unset until the case is loaded or given a record. */
  data!: CaseData
  vehicle!: Vehicle
  readonly $reloads = { asked: 0, shown: 0 }
  /** Frozen, so that a page which makes its case reactive does not wrap the services, too. */
  readonly $collaborators: Readonly<CaseCollaborators<Vehicle>>

  constructor(collaborators: CaseCollaborators<Vehicle>, id: string, options?: CaseOptions<Vehicle>) {
    this.$collaborators = Object.freeze({ ...collaborators })
    this.id = id
    this.$options = deepMerge({}, options)
  }

  /** Takes over the record, or loads it when none is given. */
  async init(record?: CaseData): Promise<this> {
    if (record) this.data = this.$collaborators.caseService.format(record)
    else await this.retrieveData()
    this.vehicle = this.$collaborators.createVehicle(this)
    return this
  }

  /** Of reloads that overlap, an older one never replaces what a newer one has brought. */
  async retrieveData(): Promise<this> {
    const number = ++this.$reloads.asked
    const answer = await this.$collaborators.caseService.get(this.id)
    if (number < this.$reloads.shown) return this
    this.$reloads.shown = number
    this.data = this.$collaborators.caseService.format(answer.casedata as CaseData)
    this.$options.onDataRetrieved?.(this)
    return this
  }

  setId(id: string): this {
    this.id = id
    return this
  }

  getId(): string {
    return this.id
  }

  setOptions(options: CaseOptions<Vehicle>): this {
    this.$options = deepMerge({}, options)
    return this
  }

  getOptions(): CaseOptions<Vehicle> {
    return this.$options
  }

  setData(record: CaseData): this {
    this.data = record
    return this
  }

  getData(): CaseData {
    return this.data
  }

  setVehicle(vehicle: Vehicle): this {
    this.vehicle = vehicle
    return this
  }

  getVehicle(): Vehicle {
    return this.vehicle
  }

  /** The fallback stands for a missing member, not for one that holds null. */
  getProperty<T = unknown>(path: string): T | undefined
  getProperty<T>(path: string, fallback: T): T
  getProperty(path: string, fallback?: unknown): unknown {
    const value = readPath(this.data, path)
    return value === undefined ? fallback : value
  }

  hasProperty(path: string): boolean {
    return hasPath(this.data, path)
  }

  setProperty(path: string, value: unknown): this {
    writePath(this.data, path, value)
    return this
  }

  setProperties(part: DataRecord): this {
    deepMerge(this.data, part)
    return this
  }

  async storeProperty(path: string, value: unknown, patchOptions?: CasePatchOptions): Promise<CaseAnswer> {
    return patch(this, [replaceOperation(path, value)], patchOptions)
  }

  /** Stores several values at once, by dotted path; null removes. */
  async storeProperties(properties: DataRecord, patchOptions?: CasePatchOptions): Promise<void> {
    const operations = storeOperations(properties)
    if (operations.length > 0) await patch(this, operations, patchOptions)
  }

  getSubVehicles(): SubVehicle[] {
    return this.data.sub_vehicles ?? []
  }

  hasSubVehicles(): boolean {
    return this.getSubVehicles().some((vehicle) => !vehicle.main_vehicle)
  }

  hasSelectedVehicle(): boolean {
    return this.hasProperty('vehicles_selected')
  }

  getSelectedVehicleId(): string | null | undefined {
    return this.getProperty('vehicles_selected', this.data.id)
  }

  isZAZSelected(): boolean {
    return this.$collaborators.caseService.isZAZSelected(this.data)
  }

  hasNDKfromQapter(): boolean {
    return this.$collaborators.audatexService.caseHasAudatexVehicleFromQapter(this.data)
  }

  hasNDKfromQapterSelected(): boolean {
    return this.$collaborators.audatexService.caseHasAudatexVehicleFromQapter(this.data, true)
  }

  hasZAZAudanetTask(): boolean {
    return this.hasNDKfromQapterSelected() && Boolean(this.data.audatex?.task_id)
  }

  /** `service` is a section, or a section and a service code joined by ".". */
  hasService(service: string): boolean {
    const [section = '', ...code] = service.split('.')
    const codes = readPath<string[]>(this.data.services, section)
    return codes !== undefined && (code.length === 0 || codes.includes(code.join('.')))
  }

  getLocale(): CaseLocale | undefined {
    return this.data.locale
  }
}

async function patch(
  caseInstance: Case,
  operations: PatchOperation[],
  options?: CasePatchOptions,
): Promise<CaseAnswer> {
  const answer = await caseInstance.$collaborators.caseService.patch(caseInstance.id, operations, options)
  deepMerge(caseInstance.data, answer.casedata)
  return answer
}
