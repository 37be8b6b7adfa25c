import type { EntityValidator } from './entityValidator.ts'
import { deepMerge, hasPath, readPath, removePath, writePath, type DataRecord } from './paths.ts'

/**
 * A document with access by dotted path. The document is the one that was given, never a copy: whoever else holds it sees every
 * change. There is none until one is given; reads are absent then and writes do nothing.
 */
export class BaseSkeleton<Data extends object = DataRecord> {
  data: Data | undefined

  constructor(data?: Data) {
    this.data = data
  }

  /** `T` is what the caller knows about the document. */
  getProperty<T = unknown>(path: string): T | undefined {
    return readPath(this.data, path)
  }

  setProperty(path: string, value: unknown): this {
    writePath(this.data, path, value)
    return this
  }

  removeProperty(path: string): this {
    removePath(this.data, path)
    return this
  }

  loadJSON(data: Data | undefined): this {
    this.data = data
    return this
  }

  mergeJSON(part: unknown): this {
    deepMerge(this.data, part)
    return this
  }

  getJSON(): Data | undefined {
    return this.data
  }
}

export interface EntitySettings {
  /** Where the document holds the entity's id. */
  indexProperty?: string
  [name: string]: unknown
}

/** The base of the domain objects: a document with an id, settings, and what belongs to the entity but not into its document. */
export class EntitySkeleton<Data extends object = DataRecord> extends BaseSkeleton<Data> {
  $attachments = new Map<string, unknown>()
  $validator: EntityValidator | false = false
  _settings: EntitySettings = {}

  constructor(data?: Data, settings?: EntitySettings) {
    super(data)
    this.setSettings(settings)
  }

  setSettings(settings: EntitySettings = {}): void {
    settings.indexProperty ??= 'id'
    this._settings = settings
  }

  getSettings(): EntitySettings {
    return this._settings
  }

  setSetting(path: string, value: unknown): void {
    writePath(this._settings, path, value)
  }

  getSetting<T = unknown>(path: string): T | undefined {
    return readPath(this._settings, path)
  }

  getId<Id = string>(): Id | undefined {
    return readPath(this.data, this._settings.indexProperty as string)
  }

  setId(id: unknown): this {
    writePath(this.data, this._settings.indexProperty as string, id)
    return this
  }

  setProperties(part: unknown): this {
    deepMerge(this.data, part)
    return this
  }

  hasProperty(path: string): boolean {
    return hasPath(this.data, path)
  }

  addAttachment(name: string, attachment: unknown): this {
    this.$attachments.set(name, attachment)
    return this
  }

  getAttachment<T = unknown>(name: string): T | undefined {
    return this.$attachments.get(name) as T | undefined
  }

  setAttachment(name: string, attachment: unknown): this {
    return this.addAttachment(name, attachment)
  }

  deleteAttachment(name: string): this {
    this.$attachments.delete(name)
    return this
  }

  hasAttachment(name: string): boolean {
    return this.$attachments.has(name)
  }

  hasValidator(): boolean {
    return Boolean(this.$validator)
  }

  setValidator(validator: EntityValidator | false): this {
    this.$validator = validator
    return this
  }

  getValidator(): EntityValidator | false {
    return this.$validator
  }

  setData(data: Data | undefined): this {
    return this.loadJSON(data)
  }

  getData(): Data | undefined {
    return this.data
  }
}
