/** Tells whether documents that wait for their signature still say what the case says. */
import type { JobRecord } from '../../../www/app/distribution/records.ts'
import type { World } from '../../handler.ts'
import { recordOf, type Job } from './jobs.ts'
import { mailDoubts } from './mailDoubts.ts'
import { runOf } from './printing.ts'
import { isCaseChanged } from './running.ts'
import { contentsOf } from './signing.ts'

export async function signsOldData(world: World, job: Job): Promise<boolean> {
  const run = job.insign_state === 'SIGNING' && isCaseChanged(world, job) && runOf(world, job)
  if (!run || !job.contents) return false
  // What can't be printed any more has changed, too.
  return (await contentsOf(run).catch(() => '')) !== job.contents
}

export const recordWithSigning = async (world: World, job: Job): Promise<JobRecord> => ({
  ...recordOf(job),
  ...mailDoubts(world, job),
  ...((await signsOldData(world, job)) && { insign_outdated: true }),
})
