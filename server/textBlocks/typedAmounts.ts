/** Amounts of a case that somebody has typed into a letter or mail. A data field would follow the case; they don't. */
import { sum } from '../calculation/money.ts'
import type { WrittenLanguage } from '../language.ts'
import { numberIn } from '../results/amounts.ts'
import { isClaimOfLoss } from '../results/claimOfLoss.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { caseFields } from './caseFields.ts'
import { fieldsIn } from './fillCaseFields.ts'
import { amountsNamedIn } from './namedAmounts.ts'
import { amountsOfDefects, offeredAmounts } from './offeredAmounts.ts'
import { amountsOfOtherResults, standardFieldOf } from './otherResults.ts'
import { partsOfTotal } from './ownTotals.ts'
import { payableAmounts } from './payableAmounts.ts'
import type { Store } from '../store.ts'

export interface TypedAmount {
  amount: number
  /** The case fields that had it when it was typed. */
  paths: string[]
  /** Of a total that the text adds up itself: what was typed of its parts, too. */
  typedParts?: number
}

export interface KnownAmount extends Record<WrittenLanguage, string> {
  /** Its name in the app. */
  amount: string
  valueIn(record: CaseRecord, store: Store): number | undefined
}

const amounts = new Map<string, KnownAmount>([
  ...[...caseFields].flatMap(([path, { en, de, amount, read }]): [string, KnownAmount][] =>
    amount ? [[path, { en, de, amount, valueIn: (record) => numberIn(read({ record, language: 'en' })) }]] : [],
  ),
  ...payableAmounts,
  ...offeredAmounts,
])

/** In place of a path, for a total that the text adds up itself. */
const ownTotal = 'text/total'
const nameOfTotals = payableAmounts.find(([, { amount }]) => amount === 'payable_total')![1]

const knownAt = (path: string): KnownAmount | undefined =>
  path === ownTotal
    ? nameOfTotals
    : (amounts.get(path) ?? amountsOfOtherResults.get(path) ?? amountsOfDefects.get(path))

const valueOf = (path: string, store: Store, record: CaseRecord): number | undefined =>
  knownAt(path)?.valueIn(record, store)

/** Cents are often left out, or rounded. */
const names = (named: number[], amount: number | undefined): boolean =>
  amount !== undefined && named.some((own) => Math.abs(own - amount) < 1)

/** What the case has under these names, each amount once. */
const amountsOf = (paths: Iterable<string>, store: Store, record: CaseRecord): TypedAmount[] =>
  [...Map.groupBy(paths, (path) => valueOf(path, store, record))].flatMap(([amount, own]) =>
    amount ? { amount, paths: own } : [],
  )

/**
 * A reminder quotes the total of the first letter, maybe beside its tax and small expenses. Parts that were only corrected come to about as much as
 * before.
 */
const isStillTotal = ({ amount, typedParts = 0 }: TypedAmount, named: number[]): boolean =>
  sum(named.filter((own) => own < amount)) >= typedParts / 2

/** To be called when the text is stored. `known` are those of the text before. */
export function typedAmountsIn(
  markup: string,
  store: Store,
  record: CaseRecord,
  known: TypedAmount[] = [],
): TypedAmount[] {
  const named = amountsNamedIn(markup)
  const now = amountsOf(amounts.keys(), store, record)
  const former = known
    .filter(({ amount }) => now.every((other) => other.amount !== amount))
    .filter((own) => isStillTotal(own, named))
  const typed = [...former, ...now].filter(({ amount }) => names(named, amount))
  const unknown = named.filter((own) => !typed.some(({ amount }) => names([own], amount)))
  if (unknown.length === 0) return typed
  const ofOthers = amountsOf(amountsOfOtherResults.keys(), store, record)
    .filter(({ amount }) => names(unknown, amount))
    .map(({ amount, paths }) => ({ amount, paths: [...paths, ...paths.map(standardFieldOf)] }))
  const ofDefects = amountsOf(amountsOfDefects.keys(), store, record).filter(({ amount }) => names(unknown, amount))
  const found = [...ofOthers, ...ofDefects]
  const totals = unknown
    .filter((own) => !found.some(({ amount }) => names([own], amount)))
    .flatMap((amount) => {
      const parts = partsOfTotal(markup, record, amount) ?? []
      const typedParts = sum(parts.filter((part) => names(named, part)))
      return parts.length > 0 ? { amount, paths: [ownTotal], typedParts } : []
    })
  return [...typed, ...found, ...totals]
}

/** What the text calls by an amount that the case no longer has, each name once. Whoever names the new amount, too, knows of both. */
export function outdatedIn(markup: string, store: Store, record: CaseRecord, typed: TypedAmount[] = []): KnownAmount[] {
  const named = amountsNamedIn(markup)
  const isCurrent = ({ amount, paths }: TypedAmount): boolean =>
    paths.includes(ownTotal)
      ? partsOfTotal(markup, record, amount)?.length !== 0
      : paths.some((path) => names(named, valueOf(path, store, record)))
  const outdated = typed
    .filter(({ amount }) => names(named, amount))
    .filter((own) => !isCurrent(own))
    .map(({ paths }) => knownAt(paths[0]!)!)
  return outdated.filter(({ en }, index) => outdated.findIndex((one) => one.en === en) === index)
}

const withoutSalvageValue = ({ result, ...record }: CaseRecord): CaseRecord => ({
  ...record,
  result: { ...result, vehicle: { ...result.vehicle, price_salvage_gross: null, price_salvage_net: null } },
})

/** Whether the text has the salvage value in it, as a data field or typed, or what was reckoned from it. */
export function tellsSalvageValue(
  markup: string,
  store: Store,
  record: CaseRecord,
  typed: TypedAmount[] = [],
): boolean {
  const others = withoutSalvageValue(record)
  const goesByIt = (path: string): boolean => valueOf(path, store, record) !== valueOf(path, store, others)
  const named = amountsNamedIn(markup)
  return (
    fieldsIn(markup).some(
      ({ amount = '' }) =>
        amount === 'price_salvage_gross' || (amount.startsWith('claims_amount') && isClaimOfLoss(record)),
    ) || typed.some(({ amount, paths }) => paths.some(goesByIt) && names(named, amount))
  )
}
