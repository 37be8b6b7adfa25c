/*
 * Loads a job with its participant and the possible recipients, and keeps the job up to date
 * afterwards. `init` runs at once and again on each new connection; in between, frames from the
 * event bus change the job in place through the functions of `jobEvents`, and `readWhileSilent`
 * reads it when they fail to come. All of them work on the one object in `page.distribution`, so
 * the forms see each change. On iOS only the merge and the connection are listened to.
 */
import { onScopeDispose, shallowReactive } from 'vue'
import { Participant } from '../../entities/participant.ts'
import type { Notices } from '../../shell/events.ts'
import type { PushFrame } from '../../shell/pushSocket.ts'
import { isOk, type Option } from '../../shell/types.ts'
import { accepted } from '../accepted.ts'
import type { DistributionJob } from '../job/distributionJob.ts'
import type { JobIds } from '../jobRequests.ts'
import type { JobNotice } from '../notices.ts'
import type { JobDocumentRecord, JobRecord } from '../records.ts'
import type { DistributionServices } from '../services.ts'
import { usesPush } from '../usesPush.ts'
import { takeDocument, takeMerged, takeOutcome } from './jobEvents.ts'
import { readWhileSilent } from './readWhileSilent.ts'

interface JobPage {
  /** Once it is there, later reads go into the same object: the forms hang their hooks on it. */
  distribution: DistributionJob | undefined
  participant: Participant | undefined
  availableRecipients: Option[]
  state: 'loading' | 'loaded' | 'failed'
}

/** Loads one job, and keeps it current while the server generates, merges and sends its documents. */
export function useJobPage(services: DistributionServices, ids: JobIds, isIOS = !usesPush(), patience?: number) {
  const { caseDistributionJobFactory, caseDocumentsService, caseParticipantsService, documentsService } = services
  const { events, reportFailure, state } = services
  const [caseId, participantId, jobId] = ids
  const page = shallowReactive<JobPage>({
    distribution: undefined,
    participant: undefined,
    availableRecipients: [],
    state: 'loading',
  })
  /** An event came before the job, whose first answer may be older than that. */
  let isBehind = false

  async function initDistribution(): Promise<void> {
    // Reads into the object that is already shown, because a new one would lack the hooks of the
    // forms.
    if (page.distribution) return void (await page.distribution.init())
    const { data } = accepted(await caseDocumentsService.getDistribution(...ids))
    page.distribution ??= await caseDistributionJobFactory.getNewDistributionJob(data)?.init(data)
    // The early event itself was not applied, so what it told of is fetched with a second read.
    if (isBehind) readAgain()
  }
  // Runs in the background: a failure is just logged and leaves `page.state` alone.
  const readAgain = (): void => void page.distribution?.init().catch(console.warn)

  async function loadParticipant(): Promise<void> {
    const answer = await caseParticipantsService.getParticipantData(caseId, participantId)
    if (isOk(answer)) page.participant = new Participant(answer.participant)
  }

  async function loadRecipients(): Promise<void> {
    const { data = [] } = accepted(await documentsService.getCaseDistributionOptions(caseId))
    page.availableRecipients = data.map(({ id, recipient_name }) => ({ code: id, value: recipient_name }))
  }

  async function init(): Promise<void> {
    // A page that already shows its job doesn't go back to 'loading' when it is read again.
    if (!page.distribution) page.state = 'loading'
    // The three loads run side by side, and none stops the others. Only the job decides about the
    // state; without the participant or the recipients the page still counts as loaded.
    const [job] = await Promise.allSettled([initDistribution(), loadParticipant(), loadRecipients()])
    // A repeated read that fails leaves the earlier job in place, which is still 'loaded'.
    page.state = job.status === 'fulfilled' || page.distribution ? 'loaded' : 'failed'
  }

  /** The server adds the pictures to the job when it has merged the rest. */
  function refreshIfReadyDorozoduWithSeparatePics(): void {
    const job = page.distribution
    if (job?.getChannel() === 'DorozOdu' && job.record.print_remove_pictures && job.allDocumentsHaveState('READY'))
      readAgain()
  }

  function onEvent<Name extends JobNotice>(
    name: Name,
    jobIdOf: (frame: Notices[Name]) => string | undefined,
    take: (job: DistributionJob, frame: Notices[Name]) => void,
  ): void {
    events.on(name, (frame) => {
      // The frames concern the jobs of all cases, so those with another id, or with none, are left
      // out here.
      if (jobIdOf(frame) !== jobId) return
      if (!page.distribution) return void (isBehind = true)
      // Counts as news for `readWhileSilent`, whose wait begins anew even if the frame changes
      // nothing.
      page.distribution.noteEvent()
      take(page.distribution, frame)
    })
  }
  const jobOfDocument = ({ data }: PushFrame<JobDocumentRecord>) => data?.job_id
  // A frame without data can't say which job it means and is taken for this one; the read that
  // follows puts a mistake right.
  const jobOfOutcome = ({ data }: PushFrame<Partial<JobRecord>>) => (data ? data.id : jobId)

  if (!isIOS) {
    onEvent('socket:participant.document.processed', jobOfDocument, (job, { data }) => data && takeDocument(job, data))
    // The outcome is taken first, so that the hook of the form finds the job in its new state.
    onEvent('socket:participant.distribution.processed', jobOfOutcome, (job, frame) => {
      takeOutcome(job, frame)
      if (frame.message !== 'success') state.loading = false
      else if (job.$distributionPostFinish) Promise.resolve(job.$distributionPostFinish(job)).catch(reportFailure)
      // Without data it may have been about another job.
      if (!frame.data) readAgain()
    })
  }
  onEvent('socket:participant.documents.merged', jobOfDocument, (job, { data }) => {
    if (data) takeMerged(job, data)
    refreshIfReadyDorozoduWithSeparatePics()
  })
  // Events sent during the interruption are lost, so everything is read again. This also gives a
  // page in the state 'failed' another try.
  events.on('socket:connect', () => void init())
  readWhileSilent(() => page.distribution, patience)
  onScopeDispose(() => page.distribution?.leave())

  // `loaded` is fulfilled even when loading has failed, so a caller has to look at `page.state`.
  return { page, init, initDistribution, loaded: init() }
}
