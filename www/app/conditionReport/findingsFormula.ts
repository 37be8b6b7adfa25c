/** What the page and the server must see alike in a check position. */
import type { Amount, LightState } from './types.ts'

/** What can be entered for a defect, and is added up. */
export const amounts: readonly Amount[] = [
  'repair_cost_total',
  'value_red_there_of_above_average',
  'dealer_proc_price_considered',
]

type Amounts = Partial<Record<Amount, number | string | null>>

interface Findings extends Amounts {
  state?: LightState
}

export const isEntered = (position: Amounts, amount: Amount): boolean => (position[amount] ?? '') !== ''
export const hasAmount = (position: Amounts): boolean => amounts.some((amount) => isEntered(position, amount))

/** A position that was described or photographed has been checked, also without a light. One whose findings were all taken back has not. */
export const isChecked = (
  position: Findings,
  comments: readonly (string | null | undefined)[],
  photoCount: number,
): boolean =>
  (position.state ?? 'NONE') !== 'NONE' ||
  hasAmount(position) ||
  photoCount > 0 ||
  comments.some((comment) => comment?.trim())

/** It has a repair cost, but no loss of value for it. */
export const lacksLoss = (position: Amounts): boolean =>
  Number(position.repair_cost_total) > 0 && !isEntered(position, 'value_red_there_of_above_average')
