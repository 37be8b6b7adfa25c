import { mayLeaveOutEntries } from '../../case/keptPages.ts'
import { Document } from '../../entities/document.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { accepted } from '../accepted.ts'
import type { InSignDistributionJob, TemplateMapping } from '../job/inSignDistributionJob.ts'
import { isGenerated } from '../jobForms/jobHooks.ts'
import { runForUser } from '../jobForms/waiting.ts'
import type { DistributionServices } from '../services.ts'
import { usesPush } from '../usesPush.ts'
import { failuresAllowed, openInsignLink } from './signingSession.ts'
import { useSigningJobs } from './useSigningJobs.ts'

type Job = InSignDistributionJob

/** The server needs a moment to file what has been signed. */
const filingTime = 3000

const isNamedBy =
  ({ category, key }: TemplateMapping) =>
  (document: Document): boolean =>
    document.getType() === category && document.getProperty('key') === key

/** What the user does on the page on which participants sign. */
export function useSigningTab(
  services: DistributionServices,
  caseId: string,
  participantIds: string[],
  isIOS = !usesPush(),
  patience?: number,
) {
  const { caseDocumentsService, messageService, state } = services
  const held = useSigningJobs(services, caseId, participantIds, isIOS, patience)
  const { page, init, loaded, getActiveJob, dropJob } = held

  /** A second tap does nothing while the first is at work. */
  const step = (work: () => Promise<unknown>) => (state.loading ? undefined : runForUser(services, work))
  const stepWithAmounts = (work: () => Promise<unknown>) =>
    step(async () => (await mayLeaveOutEntries(services, caseId)) && waitFor(state, work))

  /** The templates, and whatever else the job has been given on its own page: nothing is signed that can't be seen here. */
  function choicesOf(job: Job): Document[] {
    const isOffered = (document: Document): boolean =>
      page.templates.some(isNamedBy({ category: document.getType()!, key: document.getProperty<string>('key')! }))
    return [...page.templates, ...job.documents.items.filter((document) => !isOffered(document))]
  }

  async function createDistribution(participantId: string): Promise<void> {
    const create = async (jobs: Job[]): Promise<Job[]> => {
      if (jobs.length > 0) return jobs
      const wanted = { channel: 'inSign', insign_send_now: true } as const
      const { data } = accepted(await caseDocumentsService.createNewDistribution(caseId, participantId, wanted))
      if (!data) throw new Error('The answer holds no job')
      return [await held.buildJob(data)]
    }
    try {
      await waitFor(state, () => held.changeJobs(participantId, create))
    } catch (failure) {
      void messageService.error(
        'case.edit.documents.error.CreateDistributionJob.Title',
        'case.edit.documents.error.CreateDistributionJob.Text',
        failure,
      )
      // Perhaps only the answer was lost.
      await held.loadJobs(participantId).catch(console.warn)
    }
  }

  /** Gives false at the first change that fails, of which the job has told the user. */
  async function applyTicks(job: Job): Promise<boolean> {
    const unticked = job.documents.items.filter((document) => !job.hasTemplateMapping(document.getType()!, document))
    for (const document of unticked) {
      await job.removeTemplateFromDistributionJob(document)
      if (job.documents.getItemById(document.getId())) return false
    }
    for (const [sort_order, mapping] of job.templateMappingList.entries()) {
      const isInJob = (): boolean => job.documents.items.some(isNamedBy(mapping))
      const template = page.templates.find(isNamedBy(mapping))
      if (!template || isInJob()) continue
      await job.addTemplateToDistributionJob(
        new Document({ ...template.getJSON(), sort_order }, { type: mapping.category }),
      )
      if (!isInJob()) return false
    }
    return true
  }

  function refreshJobTill(job: Job, stop: (job: Job) => boolean): void {
    if (isIOS && !job.isReady() && !job.hasError()) void job.refreshJobTill(stop, undefined, undefined, failuresAllowed)
  }

  const prepareDistribution = (job: Job) =>
    stepWithAmounts(async () => {
      // A change without an answer may have arrived all the same, and must not be made twice.
      if (!(await applyTicks(job))) return job.init().catch(console.warn)
      await job.prepareDistribution()
      if (job.finishAvailable()) refreshJobTill(job, isGenerated)
      return job
    })

  const finishDistribution = (job: Job) =>
    stepWithAmounts(async () => {
      if (await job.finishDistribution()) refreshJobTill(job, () => job.isReady())
    })

  /** The customer may have the link already, and the button stands beside the one that opens it. */
  async function mayWithdraw(job: Job): Promise<boolean> {
    if (!job.signAvailable()) return true
    const [title, text] = ['distribution.insign.withdraw.Title', 'distribution.insign.withdraw.Text']
    const buttons = { ok: { text: 'common.Yes', danger: true }, cancel: { text: 'common.No' } }
    return (await messageService.confirm(title, text, { buttons })) === 'USER_OK'
  }

  const deleteDistribution = async (job: Job) =>
    (await mayWithdraw(job)) &&
    step(async () => {
      await job.deleteForGood()
      await dropJob(job)
    })

  async function onInSignClosed(job: Job): Promise<void> {
    if (!isIOS) return
    await job.init()
    if (job.getInsignState() !== 'FINISHED' || job.$isLeft) return
    await waitFor(state, async () => {
      await new Promise((resolve) => setTimeout(resolve, filingTime))
      await held.showSigned(job)
    })
  }

  const signDistribution = (job: Job): void =>
    void openInsignLink(services, job.getInsignLink(), () => void onInSignClosed(job).catch(console.warn))

  return {
    page,
    init,
    loaded,
    getActiveJob,
    choicesOf,
    createDistribution,
    prepareDistribution,
    finishDistribution,
    signDistribution,
    deleteDistribution,
    /** For an expired job, which the server doesn't list any more. */
    removeDistribution: dropJob,
  }
}

export type SigningTab = ReturnType<typeof useSigningTab>
