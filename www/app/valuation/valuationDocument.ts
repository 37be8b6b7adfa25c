/*
 * Wraps the server's record of a valuation document and answers questions about its state and
 * properties from the current `data`, without keeping a copy.
 */
import { EntitySkeleton } from '../entities/entitySkeleton.ts'
import type { ValuationDocumentRecord } from './types.ts'

const STATES = { NONE: 'NONE', PENDING: 'PENDING', READY: 'READY' } as const

type Property = NonNullable<ValuationDocumentRecord['properties']>[number]

/** A document that the server makes of a valuation. */
export class ValuationDocument extends EntitySkeleton<ValuationDocumentRecord> {
  /**
   * `declare` only narrows the type; a real field would be initialised after the base constructor
   * and overwrite what that had set.
   */
  declare data: ValuationDocumentRecord
  readonly STATES = STATES
  /** Its place in the valuation's list. */
  order: number | undefined

  /**
   * A record without properties gives a new empty array, so an entry pushed into it doesn't reach
   * the record.
   */
  getProperties(): Property[] {
    return this.data.properties ?? []
  }

  /**
   * With duplicate ids the first one wins. A property that is found may still have no `value`.
   */
  getPropertiesProperty(id: string): Property | undefined {
    return this.getProperties().find((property) => property.id === id)
  }

  hasState(state: string): boolean {
    return this.data.state === state
  }

  isReady(): boolean {
    return this.hasState(STATES.READY)
  }

  isPending(): boolean {
    return this.hasState(STATES.PENDING)
  }

  /**
   * NONE counts as the error state, so a record that merely has no document yet reads as failed,
   * too.
   */
  isInError(): boolean {
    return this.hasState(STATES.NONE)
  }
}
