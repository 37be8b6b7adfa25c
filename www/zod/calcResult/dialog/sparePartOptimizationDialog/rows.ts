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

const total = (rows: readonly SpoRow[], valueOf: (row: SpoRow) => number | undefined): number =>
  rows.reduce((sum, row) => sum + (valueOf(row) ?? 0), 0)

export type Sums = Record<'partsSummary' | 'amSummary' | 'amSavings', number>

/** What all parts cost as the maker's, what they cost with the choice, and the difference. */
export function calculateSavings(rows: readonly SpoRow[], chosen: readonly SpoRow[]): Sums {
  const partsSummary = total(rows, ({ oe, price = 0, amount = 1 }) => (oe ? price * amount : 0))
  const amSavings = total(chosen, ({ savings }) => savings)
  return { partsSummary, amSummary: partsSummary - amSavings, amSavings }
}
