/** An overwrite record tells the server which values of a row the user has replaced. */
import type { ResultRow } from '../../../calcResult/model/records.ts'
import { isSameRow } from '../../controller/positionsController/italiaOverwrites.ts'
import { overwrittenValues } from '../../model/italianValuesFormula.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { ItaliaOverwrite } from '../../model/records.ts'
import { dvnOf, isNotIncluded, kindOf, textOf } from './columns.ts'

function newRecordOf(row: ResultRow): ItaliaOverwrite {
  // Such rows share the number "NI", so the description has to tell them apart. The same goes for
  // a line without part number and process number.
  const isKnownByName = kindOf(row) === 'B' && isNotIncluded(row) && dvnOf(row) !== 0
  const hasNoNumber = !row.partNoItalia && !row.partNumber && !dvnOf(row)
  // The nulls come first, so that the identifying members below win over them. A fresh record thus
  // replaces no value yet.
  return {
    ...Object.fromEntries(overwrittenValues.map((member) => [member, null])),
    processNumber: dvnOf(row) || null,
    partNoItalia: isKnownByName ? 'NI' : (row.partNoItalia ?? null),
    partNumber: row.partNumber ?? null,
    side: row.positionInternal ?? null,
    description: isKnownByName || hasNoNumber ? textOf(row, 'description').trim() : null,
  }
}

export function findOverwrite(row: ResultRow): ItaliaOverwrite | undefined {
  const wanted = newRecordOf(row)
  // Of several matching records the last one counts. Without a list there is none.
  return positionsData.italiaOverwrites?.findLast((record) => isSameRow(record, wanted))
}

export function findOrCreateOverwrite(row: ResultRow): ItaliaOverwrite {
  const { STATE_NEW, STATE_MODIFIED, STATE_REMOVED } = positionsData
  const found = findOverwrite(row)
  // The values of a removed record were those of a row that is gone.
  if (found?.internalState === STATE_REMOVED) Object.assign(found, newRecordOf(row))
  // Returns the record that is in the store, not a copy, so what the caller assigns to it is
  // stored. A removed one comes back into use this way.
  if (found) return Object.assign(found, { internalState: STATE_MODIFIED })
  const record = { ...newRecordOf(row), internalState: STATE_NEW }
  ;(positionsData.italiaOverwrites ??= []).push(record)
  return record
}
