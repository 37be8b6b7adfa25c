/** Totals that a letter or mail adds up itself. They can have costs in them that the case doesn't know, such as the fee for a report. */
import type { CaseRecord } from '../samples/caseRecord.ts'
import { fillCaseFields } from './fillCaseFields.ts'
import { amountsNamedIn } from './namedAmounts.ts'

/** Few letters add up more, and each doubles the work. */
const mostParts = 12

/** In cents, all that two or more of them come to. */
function sumsOf(parts: number[]): Set<number> {
  const [single, added] = [new Set<number>(), new Set<number>()]
  for (const part of parts) {
    for (const sum of [...added, ...single]) added.add(sum + part)
    single.add(part)
  }
  return added
}

/** Whether the amount is the total of others in the text, with data fields as they are now. Nothing can be told where there are too few or too many. */
export function isOwnTotal(markup: string, record: CaseRecord, amount: number): boolean | undefined {
  const total = Math.round(amount * 100)
  const parts = amountsNamedIn(fillCaseFields(markup, { record, language: 'en' }))
    .map((one) => Math.round(one * 100))
    .filter((one) => one !== total)
  return parts.length < 2 || parts.length > mostParts ? undefined : sumsOf(parts).has(total)
}
