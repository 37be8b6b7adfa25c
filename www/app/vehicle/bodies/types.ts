import type { EquipmentByKind } from '../caseEditService.ts'

type Choices<Name extends string> = Partial<
  Record<Name | `${Name}_zav`, string | null> & Record<`${Name}_code`, number | null>
>

export interface AggregateRecord extends Choices<'manufacturer' | 'model'> {
  /** Its identification is complete. */
  locked?: boolean
  /** As "YYYY-MM-DD". */
  first_registration?: string | null
  [member: string]: unknown
}

export interface BodyRecord extends AggregateRecord, Choices<'body_type' | 'submodel'> {
  id: string
  aggregate?: AggregateRecord | null
  equipment?: EquipmentByKind
  /** Belongs to the valuation. */
  valuation?: { valuate?: boolean; [member: string]: unknown }
}

/** What may be done with a body's equipment; each is true unless given as false. */
export interface EquipmentOptions {
  withCreateFn?: boolean
  withUpdateFn?: boolean
  withDeleteFn?: boolean
}
