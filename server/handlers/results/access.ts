import { sayIn } from '../../language.ts'
import { languageOf, Refusal, type Call } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { caseOf, storeCase } from '../cases/access.ts'
import { checkLock } from '../cases/locks.ts'

/** The app only shows what the server works out for the results, so the case keeps it here: the report must say the same. */
export function changeResults<Result>(call: Call, work: (record: CaseRecord) => Result): Result {
  const record = caseOf(call)
  checkLock(call, record, ['result'])
  const result = work(record)
  storeCase(call, record)
  return result
}

/** The case lacks something; the message tells the user what to enter. */
export const lacking = (call: Call, english: string, german: string): Refusal =>
  new Refusal(422, { status: 'FAIL', message: sayIn(languageOf(call))(english, german) })
