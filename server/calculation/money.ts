import { cents } from '../../www/shared/taxFormula.ts'
import { exact } from '../costRates/rates.ts'

export { cents }
export const sum = (values: readonly number[]): number => cents(values.reduce((total, value) => total + value, 0))
/** Times are not rounded like money: a twelfth of an hour is a time unit. */
export const sumOfHours = (values: readonly number[]): number =>
  exact(values.reduce((total, value) => total + value, 0))
export const percentOf = (amount: number, percent: number): number => cents((amount * percent) / 100)
