/** Totals that a letter or mail adds up itself. They can have costs in them that the case doesn't know, such as the fee for a report. */
import type { CaseRecord } from '../samples/caseRecord.ts'
import { fillCaseFields } from './fillCaseFields.ts'
import { amountsNamedIn } from './namedAmounts.ts'

/** Few letters add up more, and each doubles the work. */
const mostParts = 12

/** In cents: each sum that they come to, with the parts behind it. */
function sumsOf(parts: number[]): Map<number, number[]> {
  const found = new Map<number, number[]>([[0, []]])
  for (const part of parts)
    for (const [sum, added] of [...found]) if (!found.has(sum + part)) found.set(sum + part, [...added, part])
  return found
}

/**
 * Of which others in the text the amount is the total, with data fields as they are now; an empty list if it is none. Nothing can be told where
 * there are too few or too many.
 */
export function partsOfTotal(markup: string, record: CaseRecord, amount: number): number[] | undefined {
  const total = Math.round(amount * 100)
  const others = amountsNamedIn(fillCaseFields(markup, { record, language: 'en' }))
    .map((one) => Math.round(one * 100))
    .filter((one) => one !== total)
  if (others.length < 2 || others.length > mostParts) return undefined
  const parts = sumsOf(others).get(total) ?? []
  return parts.map((one) => one / 100)
}
