/** What follows from an edit of a case's results: what somebody has entered stays, and all else is worked out anew. */
import type { ResultPart } from '../../www/app/results/resultsFormula.ts'
import { followTaxes, hasOldTaxation, keepsItsTax, sidesIn, typedSides } from '../../www/app/results/taxationFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { valueFoundFor } from '../valuation/caseResults.ts'
import { keepTaxOfOwnPrices } from '../valuation/entries.ts'
import { goesBy, noteEntry, noteKnownSince } from './changedSince.ts'
import { entryOf, followUntaxed, forgetEntry, isBlock, isEntered } from './entries.ts'
import { unentered } from './repairByHand.ts'
import { workedOut, workOut } from './workedOut.ts'

type Parts = Partial<Record<ResultPart, Record<string, unknown>>>
const parts = ['calculation', 'valuation', 'vehicle'] as const

const changedIn = (record: CaseRecord, before: CaseRecord, part: ResultPart): [name: string, value: unknown][] =>
  Object.entries(record.result[part]).filter(([name, value]) => (before.result[part][name] ?? null) !== (value ?? null))

/**
 * Buttons send amounts, and not where these come from. So just what is worked out anyway is no entry. Nor is what was emptied: it is worked out
 * again.
 */
export function isWorkedOut(store: Store, record: CaseRecord, entry: string): boolean {
  if (isBlock(entry)) {
    const [held, typed] = [sidesIn(record.result, entry), typedSides(record, entry)]
    const worked = unentered[entry]?.(store, record) ?? valueFoundFor(record, entry)
    return typed.every((side) => held[side] === worked?.[side])
  }
  const { calculation, vehicle } = record.result
  const held = calculation[entry] ?? vehicle[entry] ?? null
  return held === null || String(held) === String(workedOut[entry]?.find(store, record))
}

function takeEntry(store: Store, record: CaseRecord, entry: string): void {
  if (isWorkedOut(store, record, entry)) forgetEntry(record, entry)
  else if (!followUntaxed(record, entry)) noteEntry(store, record, entry)
}

/** Brings the results in line after an edit of the case, and gives the members that have changed by it. `edited`: those that somebody has entered. */
export function followResults(
  store: Store,
  record: CaseRecord,
  before: CaseRecord,
  edited = parts.flatMap((part) => changedIn(record, before, part).map(([name]) => name)),
): Parts {
  const sent = structuredClone(record)
  followTaxes(record, before)
  if (keepsItsTax(record, before)) keepTaxOfOwnPrices(record, before)
  const entries = [...new Set(edited.map(entryOf))].filter((entry) => goesBy[entry] || workedOut[entry])
  for (const entry of entries) takeEntry(store, record, entry)
  workOut(store, record)
  // Entries go by the figures that all edits together leave.
  for (const entry of entries) if (isEntered(record, entry)) noteEntry(store, record, entry)
  noteKnownSince(store, record)
  return changesIn(record, sent)
}

/** The members of the results that differ from those of `before`. */
export const changesIn = (record: CaseRecord, before: CaseRecord): Parts =>
  Object.fromEntries(
    parts
      .map((part) => [part, Object.fromEntries(changedIn(record, before, part))] as const)
      .filter(([, own]) => Object.keys(own).length > 0),
  )

/** To be called once a case is stored with all that it comes from, such as its vehicle. */
export function workOutStored(store: Store, record: CaseRecord): CaseRecord {
  const own = structuredClone(record)
  workOut(store, own)
  return Object.keys(changesIn(own, record)).length > 0 ? store.collection<CaseRecord>('case').set(own.id, own) : record
}

/** To be called once owner or vehicle are stored. A taxation that nobody has chosen goes by them, and so do claim and loss of use. */
export function followTaxation(store: Store, before: CaseRecord, { id }: CaseRecord): void {
  const cases = store.collection<CaseRecord>('case')
  if (hasOldTaxation(cases.get(id)!)) cases.update(id, (stored) => void followResults(store, stored, before))
  workOutStored(store, cases.get(id)!)
}
