/** The price of an Italian position after its discount, for the table while the user types and for the server. */
import { toHundredths } from '../italiaSummary/summaryFormula.ts'

/** Type "M" is a mark-up; every other one lowers the price. */
const signOf = (type: string): number => (type === 'M' ? 1 : -1)

export const correctedPrice = (price: number, percentage: number, type: string): number =>
  toHundredths(price + (signOf(type) * price * percentage) / 100)

/** Not rounded, so that it gives this very price again. */
export const percentageFor = (price: number, corrected: number, type: string): number =>
  Number((signOf(type) * (corrected / price - 1) * 100).toFixed(8)) || 0
