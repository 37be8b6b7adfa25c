import { watch } from 'vue'
import type { DistributionJob } from '../job/distributionJob.ts'

function waitsForServer(job: DistributionJob): boolean {
  if (job.getDistributionState() !== 'PREPARING') return job.getDistributionState() === 'PROCESSING'
  const states = new Set(job.getDocumentRecords().map(({ state }) => state))
  // Beside a failed document, the merge may be waiting for the user.
  return states.has('INITIAL') || states.has('SCHEDULED') || (states.has('MERGING') && !states.has('ERROR'))
}

/**
 * Reads a job that the server is working on whenever there has been no news of it for `patience` milliseconds. Events don't come while
 * the socket is down, nor for a step that a colleague has started; and the forms poll only after a step of their own.
 */
export function readWhileSilent(shown: () => DistributionJob | undefined, patience = 5000): void {
  watch(
    () => {
      const job = shown()
      // Each read and each event begins the wait anew.
      return job && waitsForServer(job) ? { job, news: [job.record, job.$eventCount] } : undefined
    },
    (running, _, onCleanup) => {
      if (!running) return
      let reading: Promise<unknown> | undefined
      const timer = setInterval(() => {
        reading ??= running.job
          .init()
          .catch(console.warn)
          .finally(() => (reading = undefined))
      }, patience)
      onCleanup(() => clearInterval(timer))
    },
  )
}
