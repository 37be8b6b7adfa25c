/*
 * Collects the doubts about amounts quoted in a mail that has not gone out yet. The amounts come
 * from the fields found in the body, and both checks get the same list.
 */
import type { JobRecord } from '../../../www/app/distribution/records.ts'
import type { World } from '../../handler.ts'
import { doubtsAboutSent, doubtsAboutTold } from '../../results/doubts.ts'
import { fieldsIn } from '../../textBlocks/fillCaseFields.ts'
import { casesOf } from '../cases/access.ts'
import type { Job } from './jobs.ts'

/** Of the amounts that a mail quotes. Text that somebody has typed is his own. */
export function mailDoubts(world: World, { vehicle_id, state, email_body }: Job): Pick<JobRecord, 'doubts'> {
  const record = casesOf({ world }).get(vehicle_id)
  // An empty object adds nothing when it is spread into a job's record. READY is what a delivered
  // job gets, so there is nothing left to warn about.
  if (!record || state === 'READY' || email_body === undefined) return {}
  const quoted = fieldsIn(email_body).flatMap(({ amount }) => amount ?? [])
  const { repair, others } = doubtsAboutTold(world.store, record, quoted)
  return { doubts: [...repair, ...doubtsAboutSent(world.store, record, quoted), ...others] }
}
