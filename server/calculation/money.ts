import { cents } from '../../www/shared/taxFormula.ts'
import { exact } from '../costRates/rates.ts'

export { cents }
export const sum = (values: readonly number[]): number => cents(values.reduce((total, value) => total + value, 0))
/** Times are not rounded like money: a twelfth of an hour is a time unit. */
export const sumOfHours = (values: readonly number[]): number =>
  exact(values.reduce((total, value) => total + value, 0))
export const percentOf = (amount: number, percent: number): number => cents((amount * percent) / 100)

/** The Swiss have no smaller coin than that of five centimes. */
const units = [0.05, 1, 5, 10, 50, 100, 500]
const isMultiple = (amount: number, unit: number): boolean => Math.round(amount * 100) % Math.round(unit * 100) === 0

/**
 * Whether somebody who enters this amount means the other one: it is the same, or was rounded from it, up or down. Nobody rounds by
 * more than a tenth, nor to nothing. `coarsest`: the value of a vehicle is rounded to larger units than a cost, for which a lump sum is agreed on.
 */
export function isSameOrRounded(
  amount: number | null | undefined,
  from: number | null | undefined,
  coarsest = 50,
): boolean {
  if (typeof amount !== 'number' || typeof from !== 'number') return false
  const difference = Math.abs(amount - from)
  const isNear = difference < 1 || difference <= amount / 10
  const isRounded = units.some((unit) => unit <= coarsest && isMultiple(amount, unit) && cents(difference) < unit)
  return amount === from || (amount > 0 && isNear && isRounded)
}

/** Whether an amount that was not just the one of `then` is the one of `now`, maybe rounded. Then nobody has to enter it anew. */
export const isStillRounded = (
  amount: number | undefined,
  then: number | undefined,
  now: number | undefined,
): boolean => amount !== then && isSameOrRounded(amount, now)

/** Whether an amount that was the one of `then`, maybe rounded, is no longer the one of `now`. */
export const isOfFormerAmount = (
  amount: number | undefined,
  then: number | undefined,
  now: number | undefined,
): boolean => isSameOrRounded(amount, then) && amount !== now && !isStillRounded(amount, then, now)
