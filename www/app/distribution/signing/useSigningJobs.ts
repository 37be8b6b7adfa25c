/*
 * Keeps the signing jobs of each participant in a reactive map, and the templates, signed files
 * and load state in a reactive page object. The first init starts after the event handlers are in
 * place, so no event falls between the two. An event finds its job by participant and job id and
 * is handed to it, while the lists change through changeJobs alone, which gives up the jobs that
 * fall out. All held jobs are left when the surrounding Vue scope ends, so the composable has to
 * be called inside one.
 */
import { onScopeDispose, shallowReactive } from 'vue'
import { Document } from '../../entities/document.ts'
import type { Notices } from '../../shell/events.ts'
import { accepted } from '../accepted.ts'
import type { InSignDistributionJob } from '../job/inSignDistributionJob.ts'
import { takeDocument, takeOutcome } from '../jobPage/jobEvents.ts'
import { readWhileSilent } from '../jobPage/readWhileSilent.ts'
import type { JobNotice } from '../notices.ts'
import type { JobDocumentRecord, JobRecord, ListedFile } from '../records.ts'
import type { DistributionServices } from '../services.ts'
import { takeSigningState } from './signingSession.ts'

const offeredCategories = ['ASSESSMENT', 'CORRESPONDENCE']

/** The signing jobs of a case's participants, the templates for them and what has been signed, kept current by the server's events. */
export function useSigningJobs(
  services: DistributionServices,
  caseId: string,
  participantIds: string[],
  isIOS: boolean,
  patience?: number,
) {
  const { caseDistributionJobFactory, caseDocumentsService, events } = services
  // Only the map itself is reactive: pushing into a list would go unnoticed, so a change has to
  // set a new array. Every participant has an entry from the start, by which onEvent knows whose
  // events concern this page.
  const jobs = shallowReactive(new Map(participantIds.map((id) => [id, [] as InSignDistributionJob[]])))
  const page = shallowReactive({
    state: 'loading' as 'loading' | 'loaded' | 'failed',
    templates: [] as Document[],
    signedFiles: [] as ListedFile[],
  })
  const jobsOf = (participantId: string): InSignDistributionJob[] => jobs.get(participantId) ?? []

  /** The changes of one participant's list take turns, so that a late answer neither drops a job nor brings one back. */
  const changeJobs = (
    participantId: string,
    change: (held: InSignDistributionJob[]) => Promise<InSignDistributionJob[]> | InSignDistributionJob[],
  ): Promise<void> =>
    caseDocumentsService.inTurn(participantId, async () => {
      // Read inside the turn, so it is the list that the previous change left. If change rejects,
      // nothing below runs and the list stays as it was.
      const held = jobsOf(participantId)
      const changed = await change(held)
      // Jobs are compared as objects, not by id: from [A, B] to [B, C], only A is left.
      for (const job of held) if (!changed.includes(job)) job.leave()
      jobs.set(participantId, changed)
    })

  async function buildJob(record: JobRecord): Promise<InSignDistributionJob> {
    const job = caseDistributionJobFactory.getNewDistributionJob({ channel: 'inSign' }) as InSignDistributionJob
    await job.init(record)
    job.initTemplateMappings()
    return job
  }

  /** A job that is held already stays the same object, and keeps its ticks. */
  const loadJobs = (participantId: string): Promise<void> =>
    changeJobs(participantId, async (held) => {
      // A job whose count moves during the request, say from 2 to 3, has had an event that the
      // answer may not know of, so its listed record is not handed to init.
      const eventsBefore = new Map(held.map((job) => [job, job.$eventCount]))
      const { data = [] } = accepted(await caseDocumentsService.getDistributions(caseId, participantId, 'INSIGN'))
      const listed = data.map((record) => {
        const job = held.find((own) => own.record.id === record.id)
        return job ? job.init(job.$eventCount === eventsBefore.get(job) ? record : undefined) : buildJob(record)
      })
      // The server doesn't list them, but the user is still to see what has happened.
      const expired = held.filter((job) => job.isExpired())
      // Expired jobs come first, so getActiveJob gives them until they are dropped. The Set
      // removes the double if the server does list one: expired A and listed A, B, C give [A, B,
      // C]. One job that fails rejects the whole load.
      return [...new Set([...expired, ...(await Promise.all(listed))])]
    })

  const getTemplates = (): Promise<void> =>
    caseDocumentsService.inTurn(caseId, async () => {
      const { templates = [], files = [] } = await caseDocumentsService.getDistributionTemplates(
        caseId,
        false,
        'INSIGN',
      )
      page.templates = templates
        .filter(({ name }) => offeredCategories.includes(name))
        .flatMap(({ name, entries }) => entries.map((entry) => new Document(entry, { type: name })))
      page.signedFiles = files.find(({ name }) => name === 'OTHER')?.filesMetadata ?? []
    })

  function noteFailure(failure: unknown): void {
    console.warn(failure)
    page.state = 'failed'
  }

  async function init(): Promise<void> {
    if (page.state === 'failed') page.state = 'loading'
    // Waits for all loads even if one fails, so whatever did arrive is shown. A failure ends up in
    // page.state and not in a rejection, which is why callers need no catch.
    const loads = await Promise.allSettled([getTemplates(), ...participantIds.map(loadJobs)])
    const failed = loads.find((load) => load.status === 'rejected')
    if (failed) noteFailure(failed.reason)
    else page.state = 'loaded'
  }

  const dropJob = (job: InSignDistributionJob): Promise<void> =>
    changeJobs(job.record.participant_id, (held) => held.filter((other) => other !== job))

  /** The job makes way for its signed documents. */
  const showSigned = (job: InSignDistributionJob): Promise<unknown> =>
    Promise.all([dropJob(job), getTemplates().catch(noteFailure)])

  type Place = Partial<Pick<JobDocumentRecord, 'id' | 'job_id' | 'participant_id'>>
  function onEvent<Name extends JobNotice>(
    name: Name,
    take: (job: InSignDistributionJob, frame: Notices[Name]) => unknown,
  ) {
    events.on(name, (frame) => {
      // Without a job_id, the id is taken as the job's own: { id: '7', job_id: '3' } and { id: '3'
      // } both lead to job 3.
      const { participant_id = '', id, job_id = id }: Place = frame.data ?? {}
      const job = jobsOf(participant_id).find(({ record }) => record.id === job_id)
      job?.noteEvent()
      if (job) take(job, frame)
      // The first answer, which is on its way, may be older than the event.
      else if (page.state === 'loading' && jobs.has(participant_id)) void init()
    })
  }

  if (!isIOS) {
    onEvent('socket:participant.document.processed', (job, { data }) => data && takeDocument(job, data))
    // A state inside data wins over READY, because the spread comes after it.
    onEvent('socket:participant.distribution.processed', (job, { message, data }) =>
      takeOutcome(job, { message, data: { state: 'READY', ...data } }),
    )
    onEvent('socket:participant.distribution.signing.expired', (job, { data }) => data && takeSigningState(job, data))
    onEvent('socket:participant.distribution.signing.finished', (job, { data }) => {
      if (data) takeSigningState(job, data)
      void showSigned(job)
    })
  }
  events.on('socket:connect', () => void init())
  // Passed as a function, since the participant's first job may be another one by the time it is
  // read.
  for (const id of participantIds) readWhileSilent(() => jobsOf(id)[0], patience)
  onScopeDispose(() => participantIds.flatMap(jobsOf).forEach((job) => job.leave()))

  return {
    page,
    init,
    loaded: init(),
    /** A participant is worked on with one job at a time. */
    getActiveJob: (participantId: string): InSignDistributionJob | undefined => jobsOf(participantId)[0],
    buildJob,
    changeJobs,
    loadJobs,
    dropJob,
    showSigned,
  }
}
