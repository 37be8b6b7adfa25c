/*
 * Puts a change to the valuation of a case between the lock check and the storing, so a locked
 * valuation stays untouched and a change that throws is not stored.
 */
import type { Call } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { caseOf, storeCase } from '../cases/access.ts'
import { stampSections } from '../cases/edits.ts'
import { checkLock } from '../cases/locks.ts'

/** Gives the case as it is stored afterwards. */
export function changeValuation(call: Call, change: (record: CaseRecord) => void): CaseRecord {
  const record = caseOf(call)
  checkLock(call, record, ['valuation'])
  change(record)
  stampSections(call, record, { valuation: {} })
  return storeCase(call, record)
}
