import type { BodyRecord } from './types.ts'

/** The bodies that can carry a refrigeration unit: insulated boxes for fresh food and for deep-frozen goods. */
export const AGGREGATE_POSSIBLE_BODY_TYPE_CODES: readonly unknown[] = [20, 21]

/**
 * The refrigeration units that add nothing to the value of their bodies, since only their make is known. An assessor's own base value of a
 * body may mean its unit, too.
 */
export const unknownAggregates = (bodies: readonly BodyRecord[], name: string): string[] =>
  bodies.flatMap(({ aggregate, body_type_code, valuation }) => {
    const isPossible = AGGREGATE_POSSIBLE_BODY_TYPE_CODES.includes(body_type_code)
    const isUnknown = aggregate?.manufacturer_code && !aggregate.model_code
    const ownValue = valuation?.base_price ?? valuation?.base_price_gross ?? undefined
    return isPossible && isUnknown && ownValue === undefined ? `${name} ${aggregate.manufacturer ?? ''}`.trim() : []
  })
