/*
 * Holds the jobs of a case's participants and carries out what a user can do with them in the
 * list. Opening a panel creates an entry in `participantJobs` and fills it from the server.
 * Creating and copying go through `make`, whose id leads on to the job's page; deleting, a
 * declined opening and a failed `make` load the participant's list again instead. The exported
 * predicates decide from a job alone whether it can be worked on or copied.
 */
import { shallowReactive } from 'vue'
import type { CaseRecord } from '../../case/caseRecord.ts'
import { stillHere } from '../../case/stillHere.ts'
import { LuvanAccordion } from '../../components/luvanAccordion.ts'
import type { StatusEnvelope } from '../../shell/types.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { accepted } from '../accepted.ts'
import { AVAILABLE_CHANNELS_APP } from '../codes.ts'
import { DistributionJob, DistributionJobCollection } from '../job/distributionJob.ts'
import { mayDelete, showReason } from '../jobMessages.ts'
import type { JobRecord } from '../records.ts'
import type { DistributionServices } from '../services.ts'

interface ParticipantJobs {
  loading: boolean
  /** The last load has failed; what was there before stays. */
  hasFailed: boolean
  /**
   * Stays `false` until a load has succeeded, which tells a list that isn't there yet from one
   * without jobs.
   */
  collection: DistributionJobCollection | false
}

const isAppChannel = (job: DistributionJob): boolean => AVAILABLE_CHANNELS_APP.some((code) => code === job.getChannel())

/** Whether the app can work on the job. */
export const isAvailable = (job: DistributionJob): boolean =>
  job.getChannel() === 'inSign' ? Boolean(job.record.insign_send_now) : isAppChannel(job)

/**
 * Goes by the channel and not by `isAvailable`, so `insign_send_now` has no say in whether a job
 * can be copied.
 */
export const canCopyWorkflowDistribution = (job: DistributionJob): boolean =>
  job.isWorkflowDefinedJob() && job.isReady() && isAppChannel(job)

/** A dispatch that has failed can't be started again; its copy can, and has all its texts, recipients and documents. */
export const canCopyFailedDistribution = (job: DistributionJob): boolean => job.hasError() && isAppChannel(job)

export const groupOf = (participantId: string): string => `participant-${participantId}`

/** The jobs of a case's participants, of whom one is open at a time. */
export function useJobList(services: DistributionServices, caseData: CaseRecord, participantIds: string[]) {
  const { caseDocumentsService, disabledByWorkflowService, messageService, navigation, reportFailure, state } = services
  const { router } = navigation
  const caseId = caseData.id
  const accordion = new LuvanAccordion()
  // Being shallow, the map reports only entries that are set or removed. Each entry is therefore
  // made reactive on its own, or a change of `loading` would go unseen.
  const participantJobs = shallowReactive(new Map<string, ParticipantJobs>())
  const applyWorkflowRestrictions = Boolean(caseData.workflow_id)
  // Worked out once, when the list is set up. Without a `workflow_id` the end point isn't even
  // looked up, and creating stays possible.
  const createJobDisabledByWorkflow =
    applyWorkflowRestrictions && disabledByWorkflowService.endPointIsDisabled('CASE_DISTRIBUTION_JOB_ADD', 'case')

  async function loadJobsForParticipant(participantId: string): Promise<void> {
    // A late answer goes to the entry that has asked for it.
    const entry = participantJobs.get(participantId)
    // A participant whose panel has not been opened has no entry, and its jobs are loaded when
    // that happens.
    if (!entry) return
    Object.assign(entry, { loading: true, hasFailed: false })
    try {
      const { data = [] } = accepted(await caseDocumentsService.getDistributions(caseId, participantId))
      // One job that can't be initialised fails the whole load, so the list doesn't appear with a
      // part of its jobs.
      const jobs = await Promise.all(data.map((record) => new DistributionJob(services, record).init(record)))
      entry.collection = new DistributionJobCollection().setList(jobs)
    } catch (failure) {
      console.warn(failure)
      entry.hasFailed = true
    }
    entry.loading = false
  }

  async function toggleParticipantPanel(participantId: string): Promise<void> {
    accordion.toggleGroup(groupOf(participantId))
    // The toggle has closed the panel. Its entry and the address stay as they are.
    if (!accordion.isGroupShown(groupOf(participantId))) return
    // Each opening gets a new entry, so an answer still on its way for an earlier one ends up in
    // an object no longer in the map. It has to be set before the load, which does nothing without
    // an entry.
    participantJobs.set(participantId, shallowReactive({ loading: true, hasFailed: false, collection: false }))
    await Promise.all([
      loadJobsForParticipant(participantId),
      router.replace({ query: { participant: participantId } }),
    ])
  }

  const openJob = (participantId: string, distributionId: string): Promise<void> =>
    navigation.go('inner.case-edit-documents-data-participant-distribution', { caseId, participantId, distributionId })

  /** Gives the id of the new job, unless the user has gone elsewhere meanwhile. Tells why there is none. */
  async function make(
    participantId: string,
    request: () => Promise<StatusEnvelope<JobRecord>>,
  ): Promise<string | undefined> {
    // Has to be taken before the request, as it is the place at this moment that counts as here.
    const isHere = stillHere(navigation)
    try {
      const id = accepted(await waitFor(state, request)).data?.id
      // An accepted answer without an id is treated like a failure, or the user would see nothing
      // happen at all.
      if (!id) throw new Error('The answer holds no job')
      return isHere() ? id : undefined
    } catch (failure) {
      // Not awaited, so that the list is loaded again while the message is still open.
      void messageService.error(
        'case.edit.documents.error.CreateDistributionJob.Title',
        'case.edit.documents.error.CreateDistributionJob.Text',
        failure,
      )
      // Perhaps only the answer was lost.
      await loadJobsForParticipant(participantId)
      return undefined
    }
  }

  async function openCreateNewDocumentConfigurationModal(options: { participantId: string }): Promise<void> {
    const { participantId } = options
    const chosen = await caseDocumentsService.openCreateNewDocumentConfigurationModal(options)
    if (!chosen) return
    // The choice `{ code: 'inSign', trans: 'Signature' }` becomes `{ channel: 'inSign',
    // channel_value: 'Signature', insign_send_now: true }`. For another channel the spread of
    // `false` adds nothing.
    const job = {
      channel: chosen.code,
      channel_value: chosen.trans,
      ...(chosen.code === 'inSign' && { insign_send_now: true }),
    }
    const id = await make(participantId, () => caseDocumentsService.createNewDistribution(caseId, participantId, job))
    if (id) await openJob(participantId, id)
  }

  async function copyWorkflowDistribution({ record }: DistributionJob): Promise<void> {
    const participantId = record.participant_id
    const id = await make(participantId, () => caseDocumentsService.copyDistribution(caseId, participantId, record.id))
    // Either the user has left, or `make` has already told of the failure and loaded the list
    // again.
    if (!id) return
    const buttons = { ok: { text: 'common.Yes' }, cancel: { text: 'common.No' } }
    const answer = await messageService.confirm(
      'common.Success',
      'case.documents.workflow_copy.open_copy.dialog_text',
      { buttons },
    )
    await (answer === 'USER_OK' ? openJob(participantId, id) : loadJobsForParticipant(participantId))
  }

  async function deleteJob(job: DistributionJob): Promise<void> {
    if (!(await mayDelete(messageService))) return
    try {
      await waitFor(state, () => job.deleteForGood())
    } catch (failure) {
      // Ends here without a new load, so the list keeps the job that could not be deleted.
      return reportFailure(failure)
    }
    await loadJobsForParticipant(job.record.participant_id)
  }

  const showJobError = (job: DistributionJob): Promise<void> => showReason(messageService, job)

  // Searches the participants that were passed in, so an id in the address that isn't among them
  // opens no panel.
  const lastOpened = participantIds.find((id) => id === router.currentRoute.value.query.participant)
  if (lastOpened) toggleParticipantPanel(lastOpened).catch(reportFailure)

  return {
    accordion,
    participantJobs,
    createJobDisabledByWorkflow,
    toggleParticipantPanel,
    loadJobsForParticipant,
    openCreateNewDocumentConfigurationModal,
    copyWorkflowDistribution,
    deleteJob,
    showJobError,
    openJob,
  }
}
