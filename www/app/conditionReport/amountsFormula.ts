import type { Amount } from './types.ts'

/** What can be entered for a defect, and is added up. */
export const amounts: readonly Amount[] = [
  'repair_cost_total',
  'value_red_there_of_above_average',
  'dealer_proc_price_considered',
]
