import type { Discount } from './summaryFormula.ts'
import type { Blocks } from './tables.ts'

/** By the identifier of the row. The percentages of the painting time stand among the discounts. */
export const editing = {
  blocks: {} as Partial<Blocks>,
  italiaOriWages: new Map<string, number | null>(),
  italiaModifWages: new Map<string, number | null>(),
  italiaOriDiscounts: new Map<string, Discount>(),
  italiaModifDiscounts: new Map<string, Discount>(),
  /** By the id of the field. */
  italiaInvalidInput: new Map<string, TypedRate>(),
  /** The cost rates have the changes. */
  isSaved: false,
}

/** A change that was not saved. That of a wage has no type. */
export interface TypedRate {
  identifier: string
  value: number | null
  type?: Discount['type']
  /** What the field has refused. */
  refused?: string
}

export function typedRates(): TypedRate[] {
  if (editing.isSaved) return []
  return [
    ...editing.italiaInvalidInput.values(),
    ...[...editing.italiaModifWages].map(([identifier, value]) => ({ identifier, value })),
    ...[...editing.italiaModifDiscounts].map(([identifier, { disc, type }]) => ({ identifier, value: disc, type })),
  ]
}

export function wageOf(identifier: string): number | null {
  const { italiaOriWages, italiaModifWages } = editing
  return (italiaModifWages.has(identifier) ? italiaModifWages : italiaOriWages).get(identifier) ?? null
}

export const discountOf = (identifier: string): Discount =>
  editing.italiaModifDiscounts.get(identifier) ??
  editing.italiaOriDiscounts.get(identifier) ?? { disc: null, type: '%' }
