/** A signed report keeps its amounts, also when those of the case are corrected. Whoever attaches it then is told. */
import type { JobDocumentRecord } from '../../../www/app/distribution/records.ts'
import { sayIn, type Language } from '../../language.ts'
import { resultsIn } from '../../results/amounts.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { hashOf } from './jobs.ts'

const figures = [
  ['calculation', 'costs_repair_gross'],
  ['calculation', 'claims_amount_gross'],
  ['calculation', 'reduced_market_value'],
  ['valuation', 'replacement_value_gross'],
  ['vehicle', 'price_salvage_gross'],
] as const

/** Stands for the amounts that a report is about. */
export const figuresIn = (record: CaseRecord): string =>
  hashOf(figures.map(([part, name]) => resultsIn(record, part)[name] ?? null))

/** What the user should know about a file of the case before it is sent. */
export function remarkOnFile(record: CaseRecord, { key }: JobDocumentRecord, language: Language): string | undefined {
  const signed = record.media.files.find(({ id }) => id === key)?.signed_figures
  if (!signed || signed === figuresIn(record)) return undefined
  return sayIn(language)(
    'This was signed before the results of the case were changed, and has the old amounts. If the new ones are to count, have it signed again.',
    'Dies wurde unterschrieben, bevor die Ergebnisse des Falls geändert wurden, und nennt die alten Beträge. Sollen die neuen gelten, lassen Sie es noch einmal unterschreiben.',
  )
}
