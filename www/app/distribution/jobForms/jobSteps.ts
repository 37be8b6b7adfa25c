import { withEditor } from '../../editor/services.ts'
import { savedUnder } from '../../fields/useEdit.ts'
import { finishEditing, saveRefusedAgain } from '../../fields/useSaving.ts'
import type { StatusEnvelope } from '../../shell/types.ts'
import { useServices } from '../../useServices.ts'
import { accepted } from '../accepted.ts'
import type { DistributionJob } from '../job/distributionJob.ts'
import type { JobRecord } from '../records.ts'
import { withDistribution, type DistributionServices } from '../services.ts'
import { runForUser } from './waiting.ts'

/** The `save` of a field of the job. A refusal rejects. */
export const saveOf = (job: DistributionJob, path: keyof JobRecord) =>
  savedUnder(path, async (value: unknown) => accepted(await job.storeProperty<StatusEnvelope>(path, value)))

/** `isValid` is asked before each step, once all edits have reached the server. It shows by itself what is wrong. */
export function jobSteps(services: DistributionServices, job: DistributionJob, isValid = () => true) {
  const { messageService, navigation, state } = services

  const { textEditModalService } = withEditor(services)
  const hasUnsavedText = (): boolean =>
    textEditModalService.hasKeptText() ||
    job.getDocumentRecords().some(({ id }) => textEditModalService.hasKeptText(id))

  /** Nothing is generated or sent while the screen shows something else than the server has. */
  const step = (run: () => Promise<unknown>) => async (): Promise<void> => {
    if (state.loading) return
    await runForUser(services, async () => {
      await finishEditing()
      if (!(await saveRefusedAgain()) || hasUnsavedText())
        await messageService.error('case.unsaved.Title', 'distribution.unsavedEntries')
      else if (isValid()) await run()
    })
  }

  return {
    prepareDistribution: step(() => job.prepareDistribution()),
    finishDistribution: step(() => job.finishDistribution()),

    async deleteDistribution(): Promise<void> {
      const answer = await messageService.confirm(
        'case.edit.documents.modal.DeleteJob.Title',
        'case.edit.documents.modal.DeleteJob.Text',
        { buttons: { ok: { text: 'common.Delete', danger: true } } },
      )
      if (answer !== 'USER_OK') return
      await runForUser(services, async () => {
        const { caseDocumentsService } = services
        accepted(await job.inTurn(() => caseDocumentsService.deleteDistribution(...job.getIds())))
        await navigation.goBack('inner.case-edit-documents-data-participants', {
          participant: job.record.participant_id,
        })
      })
    },

    showDistributionError: (): Promise<void> =>
      messageService.error('common.Error', job.record.state_text ?? 'errors.unexpected.Text'),
  }
}

export type JobSteps = ReturnType<typeof jobSteps>

export const useJobSteps = (job: DistributionJob, isValid?: () => boolean): JobSteps =>
  jobSteps(withDistribution(useServices()), job, isValid)
