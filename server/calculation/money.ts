import { exact } from '../costRates/rates.ts'

/** Half a cent counts as a whole one, also where a binary fraction is a little less than what people write. */
export const cents = (value: number): number => (Math.sign(value) * Math.round(exact(Math.abs(value) * 100))) / 100 || 0
export const sum = (values: readonly number[]): number => cents(values.reduce((total, value) => total + value, 0))
/** Times are not rounded like money: a twelfth of an hour is a time unit. */
export const sumOfHours = (values: readonly number[]): number =>
  exact(values.reduce((total, value) => total + value, 0))
export const percentOf = (amount: number, percent: number): number => cents((amount * percent) / 100)
