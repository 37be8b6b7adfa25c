/*
 * Picks the class of a job by the channel of its record and builds it with the needs that the
 * factory holds. The classes declared here add nothing to DistributionJob, but they let instanceof
 * tell the channels apart.
 */
import { reactive } from 'vue'
import type { Channel } from '../codes.ts'
import type { JobRecord } from '../records.ts'
import { DistributionJob, type JobNeeds } from './distributionJob.ts'
import { InSignDistributionJob } from './inSignDistributionJob.ts'

export class PrintDistributionJob extends DistributionJob {}
export class EmailDistributionJob extends DistributionJob {}
export class DorozOduDistributionJob extends DistributionJob {}
export class ConnectPortalDistributionJob extends DistributionJob {}
export class PersaldoDistributionJob extends DistributionJob {}

/**
 * Typed by Channel, so a channel added to that type does not compile until it has a class here.
 */
const jobTypes: Record<Channel, typeof DistributionJob> = {
  inSign: InSignDistributionJob,
  EMail: EmailDistributionJob,
  Print: PrintDistributionJob,
  DorozOdu: DorozOduDistributionJob,
  Connect: ConnectPortalDistributionJob,
  PerSaldo24: PersaldoDistributionJob,
}

export class CaseDistributionJobFactory {
  readonly #needs: JobNeeds

  constructor(needs: JobNeeds) {
    this.#needs = needs
  }

  /** A reactive job of the type of the record's channel, still to be initialised; none for a channel that the app does not know. */
  getNewDistributionJob(record: Partial<JobRecord> | undefined): DistributionJob | undefined {
    // Only own keys count, since a name such as 'constructor' would otherwise yield an inherited
    // function.
    if (!record?.channel || !Object.hasOwn(jobTypes, record.channel)) return undefined
    return reactive(new jobTypes[record.channel](this.#needs, record)) as DistributionJob
  }
}
