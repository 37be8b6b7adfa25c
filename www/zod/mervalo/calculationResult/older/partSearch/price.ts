/*
 * Accepts typed prices from 0 to 1,000,000,000 inclusive; NaN fails both comparisons.
 */
import { readAmount } from '../typing.ts'

const highestPrice = 1_000_000_000

export function isPrice(typed: string): boolean {
  const amount = Number(readAmount(typed))
  return amount >= 0 && amount <= highestPrice
}
