/** A trade margin that an assessor has given in percent follows the price; one that he has given as an amount stays. */
import { percentOf } from '../calculation/money.ts'
import { numberIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import type { Fields } from './amounts.ts'

export interface MarginQuestion {
  margin?: number
  percentage?: number
}

/** By case. Amount and percentage are stored together, so only what was last worked out tells which of them was typed. */
const questions = (store: Store) => store.collection<MarginQuestion>('marginQuestion')

export const noteQuestion = (store: Store, record: CaseRecord, question: MarginQuestion): void =>
  void questions(store).set(record.id, question)

/** To be called after an edit of the margin. Opening the dialog asks by the amount, which changes nothing. */
export function noteBasis(store: Store, { id, valuation }: CaseRecord, before: Fields): void {
  const percentage = numberIn(valuation.margin_percentage)
  const isKept = before.margin_is_percentage === true && numberIn(before.margin_percentage) === percentage
  valuation.margin_is_percentage =
    percentage !== undefined && (isKept || questions(store).get(id)?.percentage === percentage)
}

/** With tax; nothing for a margin that was given as an amount. */
export const marginByPercentage = (entries: Fields, price: number): number | undefined =>
  entries.margin_is_percentage === true ? percentOf(price, Number(entries.margin_percentage)) : undefined
