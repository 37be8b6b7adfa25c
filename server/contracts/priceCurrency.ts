import { entryOf } from '../joinTables.ts'
import type { Contract } from './contract.ts'

export const currencies: Record<string, string[]> = { RO: ['RON', 'EUR'], CH: ['CHF', 'EUR'] }

/** The first that the country offers, until another of them is chosen. */
export function priceCurrencyOf(contract: Contract, iso: string): string {
  const offered = entryOf(currencies, iso) ?? []
  return offered.find((code) => code === contract.order?.priceCurrency) ?? offered[0] ?? ''
}
