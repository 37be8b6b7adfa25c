/** Amounts of a case that somebody has typed into a letter or mail. A data field would follow the case; they don't. */
import { namesAmount } from '../results/comments.ts'
import { numberIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { caseFields, type CaseField } from './caseFields.ts'
import { placeholder } from './fillCaseFields.ts'

export interface TypedAmount {
  amount: number
  /** The case fields that had it when it was typed. */
  paths: string[]
}

const valueOf = (path: string, record: CaseRecord): number | undefined =>
  numberIn(caseFields.get(path)?.read({ record, language: 'en' }))

/** Without what is no amount: markup, data fields and percentages. */
const plain = (markup: string): string =>
  markup
    .replaceAll(placeholder, ' ')
    .replaceAll(/<[^>]*>|&nbsp;/g, ' ')
    .replaceAll(/\d[\d.,]*\s*%/g, ' ')

/** To be called when the text is stored. `known` are those of the text before. */
export function typedAmountsIn(markup: string, record: CaseRecord, known: TypedAmount[] = []): TypedAmount[] {
  const text = plain(markup)
  const paths = [...caseFields.keys()].filter((path) => caseFields.get(path)!.amount && valueOf(path, record))
  const now = [...Map.groupBy(paths, (path) => valueOf(path, record)!)].map(([amount, own]) => ({ amount, paths: own }))
  const former = known.filter(({ amount }) => now.every((other) => other.amount !== amount))
  return [...former, ...now].filter(({ amount }) => namesAmount(text, amount))
}

/** What the text calls by an amount that the case no longer has. Whoever names the new one, too, knows of both. */
export function outdatedIn(markup: string, record: CaseRecord, typed: TypedAmount[] = []): CaseField[] {
  const text = plain(markup)
  return typed
    .filter(({ amount }) => namesAmount(text, amount))
    .filter(({ paths }) => !paths.some((path) => namesAmount(text, valueOf(path, record) ?? Number.NaN)))
    .map(({ paths }) => caseFields.get(paths[0]!)!)
}
