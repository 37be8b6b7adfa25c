import { readAmount } from '../typing.ts'

const highestPrice = 1_000_000_000

/** Grouped thousands pass only as the list writes them, since "12,345" could mean two things. */
export function isPrice(typed: string): boolean {
  const [text, amount] = [typed.trim(), Number(readAmount(typed))]
  const asListed = zavInstance.formatNumber(amount, null, { withGrouping: true })
  return (/^\d+([.,]\d\d?)?$/.test(text) || text === asListed) && amount >= 0 && amount <= highestPrice
}
