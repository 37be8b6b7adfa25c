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
import { diminutionIn, lookedUp, workOut } from './workedOut.ts'

type Parts = Partial<Record<ResultPart, Record<string, unknown>>>
const parts = ['calculation', 'valuation', 'vehicle'] as const

const changedIn = (record: CaseRecord, before: CaseRecord, part: ResultPart): [name: string, value: unknown][] =>
  Object.entries(record.result[part]).filter(([name, value]) => (before.result[part][name] ?? null) !== (value ?? null))

/** What the entry would be if nobody had made it. */
function workedOutFor(store: Store, record: CaseRecord, entry: string): unknown {
  if (entry === 'reduced_market_value') return diminutionIn(store, record)
  if (Object.hasOwn(lookedUp, entry)) return lookedUp[entry as keyof typeof lookedUp](store, record)
  return record.result.calculation[`${entry}_zav`]
}

/** Buttons send amounts, and not where these come from. So just what is worked out anyway is no entry. */
export function isWorkedOut(store: Store, record: CaseRecord, entry: string): boolean {
  if (isBlock(entry)) {
    const [held, typed] = [sidesIn(record.result, entry), typedSides(record, entry)]
    const worked = unentered[entry]?.(store, record) ?? valueFoundFor(record, entry)
    return typed.every((side) => held[side] === worked?.[side])
  }
  const part = Object.hasOwn(record.result.vehicle, entry) ? 'vehicle' : 'calculation'
  const own = record.result[part][entry] ?? null
  return String(own) === String(workedOutFor(store, record, entry) ?? null)
}

/** Parts, wages and deductions that were emptied are none; whatever else was emptied is worked out again, or gone. */
function isGone(record: CaseRecord, entry: string): boolean {
  if (isBlock(entry)) return typedSides(record, entry).length === 0
  return Object.hasOwn(record.result.vehicle, entry) && (record.result.vehicle[entry] ?? null) === null
}

function takeEntry(store: Store, record: CaseRecord, entry: string): void {
  if (isGone(record, entry) || isWorkedOut(store, record, entry)) forgetEntry(record, entry)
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
  const entries = [...new Set(edited.map(entryOf))].filter((entry) => goesBy[entry] || Object.hasOwn(lookedUp, entry))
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

/** To be called once owner or vehicle are stored, by which a taxation goes that nobody has chosen. */
export function followTaxation(store: Store, before: CaseRecord, record: CaseRecord): void {
  if (hasOldTaxation(record))
    store.collection<CaseRecord>('case').update(record.id, (stored) => void followResults(store, stored, before))
}
