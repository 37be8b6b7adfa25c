/** The rows of the table, and what the chosen alternatives come to. */
import type { SpoParts, SpoRow, SpoRows, SpoSelection } from './records.ts'

/** The record is given back with a flat list: each of the maker's parts, then its alternatives. */
export function normalizeSPOParts(spoParts: SpoParts): SpoRows {
  const parts = (spoParts.parts ?? []).flatMap(({ amParts, ...part }, rid): SpoRow[] => {
    const { oePart, amount, price = 0 } = part
    const alternatives = (amParts ?? []).map((alternative) => {
      const savings = Math.round((price - (alternative.unitPrice ?? 0)) * 100 * (amount ?? 1)) / 100
      return { ...alternative, rid, oePart, amount, savings }
    })
    return [{ ...part, oe: 1, rid }, ...alternatives]
  })
  return Object.assign(spoParts, { parts })
}

export const selectionOf = (chosen: readonly SpoRow[]): SpoSelection =>
  Object.fromEntries(chosen.map(({ oePart, partID }) => [oePart, partID!]))

const total = (rows: readonly SpoRow[], member: 'price' | 'unitPrice' | 'savings'): number =>
  rows.reduce((sum, row) => sum + (row[member] ?? 0), 0)

export type Sums = Record<'partsSummary' | 'amSummary' | 'amSavings', number>

/** The two prices count each part once, the saving counts every piece. */
export const calculateSavings = (rows: readonly SpoRow[], chosen: readonly SpoRow[]): Sums => ({
  partsSummary: total(
    rows.filter(({ oe }) => oe),
    'price',
  ),
  amSummary: total(chosen, 'unitPrice'),
  amSavings: total(chosen, 'savings'),
})
