/** The bodies that can carry a refrigeration unit: insulated boxes for fresh food and for deep-frozen goods. */
export const AGGREGATE_POSSIBLE_BODY_TYPE_CODES: readonly unknown[] = [20, 21]
