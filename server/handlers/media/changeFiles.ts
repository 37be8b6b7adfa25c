import type { Call } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { caseOf, casesOf } from '../cases/access.ts'
import { checkLock } from '../cases/locks.ts'
import { filesIn } from '../../media/caseFiles.ts'

/** The first photo becomes the picture of the vehicle, and stays it until it is deleted or the user puts another first. */
export function storeFiles(call: Pick<Call, 'world'>, record: CaseRecord): void {
  record.media.last_modification_date = new Date().toISOString()
  const links = filesIn(record, 'PHOTO').map(({ link }) => link)
  record.vehicle_data.vehicle_foto = links.find((link) => link === record.vehicle_data.vehicle_foto) ?? links[0]
  casesOf(call).set(record.id, record)
}

/** Changes the files of the case that the address names, if the user may edit it now. A change that throws leaves the case as it was. */
export function changeFiles<Answer>(call: Call, change: (record: CaseRecord) => Answer): Answer {
  const record = caseOf(call)
  checkLock(call, record, ['media'])
  const answer = change(record)
  storeFiles(call, record)
  return answer
}
