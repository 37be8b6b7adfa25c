/** Totals that a letter or mail adds up itself. They can have costs in them that the case doesn't know, such as the fee for a report. */
import type { CaseRecord } from '../samples/caseRecord.ts'
import { fillCaseFields } from './fillCaseFields.ts'
import { amountsNamedIn } from './namedAmounts.ts'

/** No letter adds up more, and each doubles the work. */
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

/** Whether the amount is the total of what the text names before it, with data fields as they are now. Nothing can be told where that is less than two parts. */
export function isOwnTotal(markup: string, record: CaseRecord, amount: number): boolean | undefined {
  const named = amountsNamedIn(fillCaseFields(markup, { record, language: 'en' })).map((one) => Math.round(one * 100))
  const total = Math.round(amount * 100)
  const parts = named.slice(0, Math.max(0, named.indexOf(total))).slice(-mostParts)
  return parts.length < 2 ? undefined : sumsOf(parts).has(total)
}
