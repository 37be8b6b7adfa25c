import type { DataRecord } from './paths.ts'

/** A server record under `entity`, its members read and written by plain name. */
export class RecordHolder<Data extends DataRecord> {
  entity: Data

  constructor(entity: Data) {
    this.entity = entity
  }

  getId(): string | undefined {
    return this.getProperty('id')
  }

  setId(id: unknown): this {
    return this.setProperty('id', id)
  }

  getProperty<T = unknown>(name: string): T | undefined {
    return this.entity[name] as T | undefined
  }

  setProperty(name: string, value: unknown): this {
    Object.assign(this.entity, { [name]: value })
    return this
  }

  getJSON(): Data {
    return this.entity
  }
}
