/*
 * Builds the actions that a user can start on a distribution job. Preparing and finishing both go
 * through `step`, which brings open edits to the server, checks for what is still unsaved, and
 * then runs the request. Deleting skips these checks and asks for consent instead, then returns to
 * the list. Failures end in `reportFailure`.
 */
import { mayLeaveOutEntries } from '../../case/keptPages.ts'
import { withEditor } from '../../editor/services.ts'
import { savedUnder } from '../../fields/useEdit.ts'
import { finishEditing, saveRefusedAgain } from '../../fields/useSaving.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { useServices } from '../../useServices.ts'
import type { DistributionJob } from '../job/distributionJob.ts'
import { mayDelete, showReason } from '../jobMessages.ts'
import type { JobRecord } from '../records.ts'
import { withDistribution, type DistributionServices } from '../services.ts'
import { runForUser } from './waiting.ts'

/** The `save` of a field of the job. A refusal rejects. */
export const saveOf = (job: DistributionJob, path: keyof JobRecord) =>
  savedUnder(path, (value: unknown) => job.storeField(path, value))

/** `isValid` is asked before each step, once all edits have reached the server. It shows by itself what is wrong. */
export function jobSteps(services: DistributionServices, job: DistributionJob, isValid = () => true) {
  const { messageService, navigation, reportFailure, state } = services
  const toList = navigation.wayBack(() => {
    const list = 'inner.case-edit-documents-data-participants'
    return navigation.goBack(list, { participant: job.record.participant_id }).catch(reportFailure)
  })

  const { textEditModalService } = withEditor(services)
  // Asks once without an id and once for each document, as texts are kept under both.
  const hasUnsavedText = (): boolean =>
    textEditModalService.hasKeptText() ||
    job.getDocumentRecords().some(({ id }) => textEditModalService.hasKeptText(id))

  /** Nothing is generated or sent while the screen shows something else than the server has. */
  const step = (run: () => Promise<unknown>) => async (): Promise<void> => {
    // A second tap while the overlay is shown ends here.
    if (state.loading) return
    await runForUser(services, async () => {
      // Must come first: the edit under the cursor has to be on its way before the refused ones
      // are tried again and the form is judged.
      await finishEditing()
      if (!(await saveRefusedAgain()) || hasUnsavedText())
        await messageService.error('case.unsaved.Title', 'distribution.unsavedEntries')
      else if (isValid() && (await mayLeaveOutEntries(services, job.getIds()[0]))) await waitFor(state, run)
    })
  }

  return {
    prepareDistribution: step(() => job.prepareDistribution()),
    finishDistribution: step(() => job.finishDistribution()),

    async deleteDistribution(): Promise<void> {
      if (!(await mayDelete(messageService))) return
      await runForUser(services, async () => {
        // If this rejects, the list is not opened and the user stays on the job.
        await job.deleteForGood()
        await toList()
      })
    },

    showDistributionError: (): Promise<void> => showReason(messageService, job),
  }
}

export type JobSteps = ReturnType<typeof jobSteps>

export const useJobSteps = (job: DistributionJob, isValid?: () => boolean): JobSteps =>
  jobSteps(withDistribution(useServices()), job, isValid)
