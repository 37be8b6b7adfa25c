import type { DataRecord } from '../../entities/paths.ts'

/** Exchanges and the request to regional buyers, as the summary abbreviates them. */
const markets = ['ct', 'cc', 'wom', 'wv', 'rr'] as const

/** What became of the offer at one market. */
export interface SalvageMarket {
  name: (typeof markets)[number]
  available: boolean
  sent: boolean
  received: boolean
  valid_until?: string
  error_message?: string
  error?: unknown
}

const isSet = (flag: unknown): boolean => flag === true || flag === 1

export const salvageMarkets = (summary: DataRecord = {}): SalvageMarket[] =>
  markets.map((name) => ({
    name,
    available: isSet(summary[`${name}_available`]),
    sent: isSet(summary[`${name}_sent`]),
    received: isSet(summary[`${name}_received`]),
    valid_until: (summary[`${name}_valid_until`] as string | null) || undefined,
    error_message: (summary[`${name}_error_message`] as string | null) || undefined,
    error: summary[`${name}_error`] || undefined,
  }))

/** The highest first; of equal ones the latest. */
export const highestSalvageBids = <Bid extends { amount: number }>(bids: readonly Bid[] = []): Bid[] =>
  bids.toReversed().toSorted((a, b) => b.amount - a.amount)
