/*
 * Keeps one stored record and, beside it, a category that is never written into the record.
 * Property access, replacing and merging all work on the same `data` object, which `getJSON` hands
 * out itself.
 */
import { EntityCollection } from './entityCollection.ts'
import { clone, deepMerge, type DataRecord } from './paths.ts'

/** A file of the case's file store, over a copy of the record. Without an envelope it has no type. */
export class FileEntry {
  data: DataRecord
  /** The file category. */
  type: string | null | undefined

  constructor(record: DataRecord = {}, envelope?: { type?: string | null }) {
    this.data = clone(record)
    // An envelope without a type gives null, so "no category" differs from "no envelope", which
    // leaves undefined.
    if (envelope) this.type = envelope.type ?? null
  }

  getId(): string | undefined {
    return this.getProperty('id')
  }

  setId(id: unknown): this {
    return this.setProperty('id', id)
  }

  getProperty<T = unknown>(name: string): T | undefined {
    return this.data[name] as T | undefined
  }

  setProperty(name: string, value: unknown): this {
    this.data[name] = value
    return this
  }

  getType(): string | null | undefined {
    return this.type
  }

  setType(type: string | null): this {
    this.type = type
    return this
  }

  isType(type: string): boolean {
    return this.type === type
  }

  /**
   * Loads a copy, so later changes here do not reach the caller's record.
   */
  loadJSON(record: DataRecord): this {
    return this.replaceJSON(clone(record))
  }

  /**
   * Keeps the given object itself, so the caller and the entry share it from now on.
   */
  replaceJSON(record: DataRecord): this {
    this.data = record
    return this
  }

  mergeJSON(part: unknown): this {
    deepMerge(this.data, part)
    return this
  }

  getJSON(): DataRecord {
    return this.data
  }
}

export class FilesList extends EntityCollection<FileEntry> {}
