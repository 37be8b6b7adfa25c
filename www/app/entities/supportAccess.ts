import { EntitySkeleton } from './entitySkeleton.ts'
import type { DataRecord } from './paths.ts'

/** The leave that the user gave to support, and until when. After `setData` call `init` again. */
export class SupportAccess extends EntitySkeleton {
  expirationStr = ''
  readonly $formatDateTime: (value: string) => string

  constructor(record: DataRecord | undefined, formatDateTime: (value: string) => string) {
    super(record)
    this.$formatDateTime = formatDateTime
    this.init()
  }

  init(): this {
    const expiration = this.getProperty<string>('expiration')
    this.expirationStr = expiration ? this.$formatDateTime(expiration) : ''
    return this
  }

  isSupportSessionActive(): boolean {
    return Boolean(this.getProperty('supporter_id'))
  }
}
