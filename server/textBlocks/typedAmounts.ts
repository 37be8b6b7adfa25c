/** Amounts of a case that somebody has typed into a letter or mail. A data field would follow the case; they don't. */
import type { Amount } from '../../www/app/conditionReport/types.ts'
import type { WrittenLanguage } from '../language.ts'
import { numberIn } from '../results/amounts.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { reportedTotals } from '../valuation/repairCosts.ts'
import { caseFields } from './caseFields.ts'
import { amountsNamedIn } from './namedAmounts.ts'
import { payableAmounts } from './payableAmounts.ts'

export interface TypedAmount {
  amount: number
  /** The case fields that had it when it was typed. */
  paths: string[]
}

export interface KnownAmount extends Record<WrittenLanguage, string> {
  /** Its name in the app. */
  amount: string
  valueIn(record: CaseRecord): number | undefined
}

/** What a condition report comes to. A letter has no data fields for it, so that whoever writes to a lessee or dealer types it. */
const reported: Record<Amount, Record<WrittenLanguage, string>> = {
  repair_cost_total: { en: 'Repair costs in the condition report', de: 'Reparaturkosten im Zustandsbericht' },
  value_red_there_of_above_average: {
    en: 'Loss of value in the condition report',
    de: 'Minderwert im Zustandsbericht',
  },
  dealer_proc_price_considered: { en: 'Considered in the purchase price', de: 'Im Einkaufspreis berücksichtigt' },
}

const amounts = new Map<string, KnownAmount>([
  ...[...caseFields].flatMap(([path, { en, de, amount, read }]): [string, KnownAmount][] =>
    amount ? [[path, { en, de, amount, valueIn: (record) => numberIn(read({ record, language: 'en' })) }]] : [],
  ),
  ...payableAmounts,
  ...(Object.keys(reported) as Amount[]).map((amount): [string, KnownAmount] => {
    const valueIn = (record: CaseRecord) => numberIn(reportedTotals(record)[amount] ?? record.valuation[amount])
    return [`condition_report/${amount}`, { ...reported[amount], amount, valueIn }]
  }),
])

const valueOf = (path: string, record: CaseRecord): number | undefined => amounts.get(path)?.valueIn(record)

/** Cents are often left out, or rounded. */
const names = (named: number[], amount: number | undefined): boolean =>
  amount !== undefined && named.some((own) => Math.abs(own - amount) < 1)

/** To be called when the text is stored. `known` are those of the text before. */
export function typedAmountsIn(markup: string, record: CaseRecord, known: TypedAmount[] = []): TypedAmount[] {
  const named = amountsNamedIn(markup)
  const now = [...Map.groupBy(amounts.keys(), (path) => valueOf(path, record))].flatMap(([amount, paths]) =>
    amount ? { amount, paths } : [],
  )
  const former = known.filter(({ amount }) => now.every((other) => other.amount !== amount))
  return [...former, ...now].filter(({ amount }) => names(named, amount))
}

/** What the text calls by an amount that the case no longer has, each name once. Whoever names the new amount, too, knows of both. */
export function outdatedIn(markup: string, record: CaseRecord, typed: TypedAmount[] = []): KnownAmount[] {
  const named = amountsNamedIn(markup)
  const outdated = typed
    .filter(({ amount }) => names(named, amount))
    .filter(({ paths }) => !paths.some((path) => names(named, valueOf(path, record))))
    .map(({ paths }) => amounts.get(paths[0]!)!)
  return outdated.filter(({ en }, index) => outdated.findIndex((one) => one.en === en) === index)
}
