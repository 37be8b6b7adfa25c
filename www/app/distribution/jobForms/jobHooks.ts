import type { DistributionJob } from '../job/distributionJob.ts'

export const isGenerated = (job: DistributionJob): boolean =>
  job.getDistributionState() === 'PREPARING' &&
  job.getDocumentRecords().every(({ state }) => state === 'READY' || state === 'ERROR')

/** Where no events arrive, the job is read until each step has its result. `onSent` is not waited for. */
export function installHooks(job: DistributionJob, isIOS: boolean, onSent?: () => void): void {
  job.$distributionPostPrepare = function postPrepare() {
    if (isIOS) void job.refreshJobTill(isGenerated)
    return job
  }
  job.$distributionPostFinish = function postFinish() {
    if (isIOS) void job.refreshJobTill(() => job.isReady(), undefined, onSent)
    else onSent?.()
    return job
  }
}
