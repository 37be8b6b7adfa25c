/** Cases that are older than the notes of what somebody has entered. */
import { noteTyped, sidesIn, typedSides, withTyped } from '../../www/app/results/taxationFormula.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Store } from '../store.ts'
import { goesBy, noteKnownSince } from './changedSince.ts'
import { isBlock } from './entries.ts'
import { isWorkedOut } from './follow.ts'
import { workedOut, workOut } from './workedOut.ts'

function isHeld(record: CaseRecord, entry: string): boolean {
  if (isBlock(entry)) return Object.values(sidesIn(record.result, entry)).some((side) => side !== undefined)
  const { calculation, vehicle } = record.result
  return (calculation[entry] ?? vehicle[entry] ?? null) !== null
}

/** Whatever is not what it would be worked out to was entered. By which figures, nobody knows: those of now count. */
function noteEntries(store: Store, record: CaseRecord): void {
  record.entered = {}
  // The tax rate of its company is in each case from the beginning.
  const { tax_percentage: _, ...entries } = { ...goesBy, ...workedOut }
  for (const entry of Object.keys(entries).filter((name) => isHeld(record, name))) {
    if (isBlock(entry)) {
      const held = sidesIn(record.result, entry)
      if (typedSides(record, entry).length === 0) noteTyped(record, entry, [held.gross === undefined ? 'net' : 'gross'])
      const { net, gross } = withTyped(record, entry, {})
      if (held.net !== undefined && held.gross !== undefined && (net !== held.net || gross !== held.gross))
        noteTyped(record, entry, ['net', 'gross'])
    }
    if (!isWorkedOut(store, record, entry)) record.entered[entry] = {}
    else if (isBlock(entry)) noteTyped(record, entry, [])
  }
  workOut(store, record)
  noteKnownSince(store, record)
}

export function upgradeResults(store: Store): void {
  const cases = store.collection<CaseRecord>('case')
  for (const { id, entered } of cases.all()) if (!entered) cases.update(id, (record) => noteEntries(store, record))
}
