import type { PatchOperation } from '../shell/types.ts'
import { EntitySkeleton, type EntitySettings } from './entitySkeleton.ts'
import { replaceOperation, storeOperations } from './patchOperations.ts'
import { deepMerge, readPath, type DataRecord } from './paths.ts'

interface ResponseSettings {
  /** Dotted paths into the answer; `codeProperty` false means that the answers carry no code. */
  dataProperty: string
  statusProperty: string
  successStatus: string | number
  codeProperty: string | false
  successCode: string | number
}

/** Knows where an answer carries its payload and its marks of success. */
export class RemoteResponseScheme {
  scheme: ResponseSettings

  constructor(settings?: Partial<ResponseSettings>) {
    const defaults: ResponseSettings = {
      dataProperty: 'data',
      statusProperty: 'status',
      successStatus: 'SUCCESS',
      codeProperty: false,
      successCode: 200,
    }
    this.scheme = deepMerge(defaults, settings)
  }

  hasData(answer: unknown): boolean {
    return Boolean(this.getData(answer))
  }

  getData<T = unknown>(answer: unknown): T | undefined {
    return readPath(answer, this.scheme.dataProperty)
  }

  isSuccessStatus(answer: unknown): boolean {
    return readPath(answer, this.scheme.statusProperty) === this.scheme.successStatus
  }

  isSuccessCode(answer: unknown): boolean {
    const { codeProperty, successCode } = this.scheme
    return codeProperty !== false && readPath(answer, codeProperty) === successCode
  }
}

/** How a kind reaches its document on the server; false where it has no such request. */
export interface RemoteFns {
  create: ((...values: never[]) => Promise<unknown>) | false
  read: (() => Promise<unknown>) | false
  /** Gets the entity when a single property is stored. */
  update: ((operations: PatchOperation[], entity?: RemoteEntity<object>) => Promise<unknown>) | false
  delete: (() => Promise<unknown>) | false
}

const noRequests: RemoteFns = { create: false, read: false, update: false, delete: false }

/** Changes a value on its way to or from the server; works at once, without a promise. */
export type Filter = (value: unknown) => unknown
type Filters = Record<string, Filter[]>

/** "vehicle.mileage_read" becomes "VehicleMileageRead". */
const toChainSuffix = (path: string): string =>
  (path.match(/[A-Z]+(?![a-z])|[A-Z]?[a-z]+|\d+/g) ?? [])
    .map((word) => word[0]!.toUpperCase() + word.slice(1).toLowerCase())
    .join('')

/**
 * An entity whose document is kept on the server. Edits go there as patch operations; the document here changes by what the answer
 * carries, not by what was sent. Whether an answer means success is for the caller to see.
 */
export class RemoteEntity<Data extends object = DataRecord> extends EntitySkeleton<Data> {
  $remoteFns = noRequests
  $remoteEntityFilters: Filters = {}
  $remoteResponseScheme = new RemoteResponseScheme()
  $remoteEntityState: string[] = ['INIT']

  constructor(data?: Data, settings?: EntitySettings, remoteFns?: Partial<RemoteFns>, filters?: Filters) {
    super(data, settings)
    this.setRemoteFns(remoteFns)
    this.setFilters(filters)
  }

  setResponseScheme(scheme: RemoteResponseScheme): this {
    this.$remoteResponseScheme = scheme
    return this
  }

  getResponseScheme(): RemoteResponseScheme {
    return this.$remoteResponseScheme
  }

  setState(state: string): this {
    this.$remoteEntityState = [state]
    return this
  }

  getState(): string[] {
    return this.$remoteEntityState
  }

  hasState(state: string): boolean {
    return this.$remoteEntityState.includes(state)
  }

  removeState(state: string): this {
    if (this.hasState(state)) this.$remoteEntityState.splice(this.$remoteEntityState.indexOf(state), 1)
    return this
  }

  addState(state: string): this {
    if (!this.hasState(state)) this.$remoteEntityState.push(state)
    return this
  }

  replaceState(oldState: string, newState: string): this {
    if (this.hasState(oldState)) this.$remoteEntityState[this.$remoteEntityState.indexOf(oldState)] = newState
    return this
  }

  setRemoteFns(remoteFns?: Partial<RemoteFns>): this {
    this.$remoteFns = deepMerge({ ...noRequests }, remoteFns)
    return this
  }

  setCreateFn(create: RemoteFns['create']): this {
    this.$remoteFns.create = create
    return this
  }

  setReadFn(read: RemoteFns['read']): this {
    this.$remoteFns.read = read
    return this
  }

  setUpdateFn(update: RemoteFns['update']): this {
    this.$remoteFns.update = update
    return this
  }

  setDeleteFn(deleteFn: RemoteFns['delete']): this {
    this.$remoteFns.delete = deleteFn
    return this
  }

  getCreateFn(): RemoteFns['create'] {
    return this.$remoteFns.create
  }

  getReadFn(): RemoteFns['read'] {
    return this.$remoteFns.read
  }

  getUpdateFn(): RemoteFns['update'] {
    return this.$remoteFns.update
  }

  getDeleteFn(): RemoteFns['delete'] {
    return this.$remoteFns.delete
  }

  /** Applied are "afterRead", "afterDelete" and, per path, "beforeUpdateProperty" with the path in capitalised words. */
  setFilters(filters?: Filters): this {
    const chains: Filters = {
      afterRead: [],
      beforeUpdateProperty: [],
      afterUpdateProperty: [],
      beforeUpdateProperties: [],
      afterUpdateProperties: [],
      beforeDelete: [],
      afterDelete: [],
    }
    this.$remoteEntityFilters = deepMerge(chains, filters)
    return this
  }

  setFilter(name: string, chain: Filter[]): this {
    this.$remoteEntityFilters[name] = chain
    return this
  }

  getFilter(name: string): Filter[] {
    return this.$remoteEntityFilters[name] ?? []
  }

  addFilter(name: string, filter: Filter): this {
    ;(this.$remoteEntityFilters[name] ??= []).push(filter)
    return this
  }

  getFilteredValue(name: string, value: unknown): unknown {
    return this.getFilter(name).reduce((filtered, filter) => filter(filtered), value)
  }

  /** Reads the document from the server and hands it over; the caller loads it into the entity. */
  async retrieveData<T = Data>(): Promise<T | undefined> {
    this.setState('LOADING')
    const answer = await requestOf(this, 'read')()
    if (!this.$remoteResponseScheme.hasData(answer)) return undefined
    this.setState('LOADED')
    return this.getFilteredValue('afterRead', this.$remoteResponseScheme.getData(answer)) as T
  }

  async storeProperty<Answer = unknown>(path: string, value: unknown): Promise<Answer> {
    const filtered = this.getFilteredValue(`beforeUpdateProperty${toChainSuffix(path)}`, value)
    const answer = await requestOf(this, 'update')([replaceOperation(path, filtered)], this)
    takeOver(this, answer)
    return answer as Answer
  }

  /** Stores several values at once, by dotted path; null removes. */
  async storeProperties(properties: DataRecord): Promise<void> {
    const operations = storeOperations(properties)
    if (operations.length === 0) return
    const removed = Object.keys(properties).filter((path) => properties[path] === null)
    takeOver(this, await requestOf(this, 'update')(operations), removed)
  }

  storeSelfProperty<Answer = unknown>(path: string): Promise<Answer> {
    return this.storeProperty(path, this.getProperty(path))
  }

  async deleteProperty<Answer = unknown>(path: string): Promise<Answer> {
    const answer = await requestOf(this, 'update')(storeOperations({ [path]: null }), this)
    takeOver(this, answer, [path])
    return answer as Answer
  }

  copyAndStoreProperty<Answer = unknown>(from: string, to: string): Promise<Answer> {
    return this.storeProperty(to, this.getProperty(from))
  }

  /** Deletes the document on the server. Gives the payload, or the whole answer when it carries none. */
  async delete<T = unknown>(): Promise<T> {
    this.setState('DELETING')
    const answer = await requestOf(this, 'delete')()
    if (!this.$remoteResponseScheme.hasData(answer)) return answer as T
    this.setState('DELETED')
    return this.getFilteredValue('afterDelete', this.$remoteResponseScheme.getData(answer)) as T
  }
}

function requestOf<Name extends 'read' | 'update' | 'delete'>(
  entity: RemoteEntity<object>,
  name: Name,
): Exclude<RemoteFns[Name], false> {
  const request = entity.$remoteFns[name]
  if (!request) throw new Error(`This entity has no ${name} request`)
  return request as Exclude<RemoteFns[Name], false>
}

/** Only an answer with a payload changes the document. */
function takeOver(entity: RemoteEntity<object>, answer: unknown, removed: string[] = []): void {
  const scheme = entity.getResponseScheme()
  if (!scheme.hasData(answer)) return
  for (const path of removed) entity.removeProperty(path)
  entity.setProperties(scheme.getData(answer))
}
