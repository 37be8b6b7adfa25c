/** What makes the report anew: starting it, deleting it, and working out its amounts again. */
import { nextTick } from 'vue'
import { isAnswerLost } from '../../shell/serverRequests.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { dataOf } from '../stateAssessmentService.ts'
import type { ReportRecord } from '../types.ts'
import { forgetReport, rescuePhotos } from './leftovers.ts'
import { readReport } from './reading.ts'
import { positionsOf, rebuild } from './reportPage.ts'
import type { TabContext } from './tabContext.ts'

/**
 * Shown in this order and in full, whichever entry the server missed, because its answer is not
 * evaluated beyond the code.
 */
const neededForStart = [
  'case.edit.valuation.date',
  'case.edit.results.taxationType',
  'case.Mileage',
  'case.1stRegistration',
  'assessment.start.identification',
  'case.edit.valuation.valueIndication',
]
/** The page turns under the wait panel, not under a finger that taps twice. */
const pauseAfterStart = 500

export function schemeOperations({ services, page, afterSaves }: TabContext) {
  const { caseService, i18nService, messageService, reportFailure, state, stateAssessmentService: service } = services
  const caseId = page.caseData.id
  // Failures end here and are reported, so the methods below resolve even when their work failed.
  const underWaitPanel = (work: () => Promise<void>) => waitFor(state, work, 'common.pleaseWait').catch(reportFailure)

  // Gives the new report, or undefined after telling the user that data are missing. Other
  // failures are thrown.
  async function requestStart(schema_id: string): Promise<ReportRecord | null | undefined> {
    try {
      const answer = await service.startCaseStateAssessment(caseId, { schema_id })
      if (answer.additional_code !== 'valuation.mandatory-field-missing') return dataOf(answer)
    } catch (failure) {
      // A lost answer leaves open whether the server has started the report, so it is read. If
      // there is none, the original failure is thrown.
      const started = isAnswerLost(failure) && (await readReport(services, page))
      if (started) return started
      throw failure
    }
    void messageService.errorWithLines(
      'case.edit.valuation.errors.mandatory-field-missing.header',
      'case.edit.valuation.errors.mandatory-field-missing.text',
      neededForStart.map((key) => ({ text: i18nService.translate(key) })),
    )
    return undefined
  }

  async function requestDeletion(): Promise<void> {
    // A change still on its way would otherwise arrive after the report is gone.
    await service.changesEnded(caseId)
    try {
      // dataOf is called for its check, not its result: it throws when the body reports a failure.
      dataOf(await service.deleteCaseStateAssessment(caseId))
    } catch (failure) {
      // If the answer was lost and no report can be found any more, the deletion has worked. A
      // report that is still there means it has not.
      if (!isAnswerLost(failure) || (await readReport(services, page))) throw failure
    }
  }

  return {
    // A report marked as fix can be neither started anew nor reset from the page.
    showSchemesAndStartResetButtons: (): boolean => page.loading === 'done' && !page.caseStateAssessment.data.fix,

    startAssessment: () =>
      underWaitPanel(async () => {
        // The page holds the title of the scheme, the server wants its id. Without a match nothing
        // is requested.
        const chosen = page.schemes.find(({ title }) => title === page.masterData.scheme)
        const record = chosen && (await requestStart(chosen.id))
        if (!record) return
        await new Promise((resolve) => setTimeout(resolve, pauseAfterStart))
        rebuild(page, record)
        // The new slides first go where the user was in a report that he has reset.
        await nextTick()
        // Comes after nextTick, or the new slides would move the user away from slide 1 again.
        page.slider.pagerClicked(1)
      }),

    async resetScheme(): Promise<void> {
      const answer = await messageService.confirmDelete({
        title: 'assessment.scheme.reset.title',
        text: 'assessment.scheme.reset.text',
        events: { ok: 'confirm-reset-scheme:ok', cancel: 'confirm-reset-scheme:cancel' },
        continueButton: true,
        continueButtonTranslationKey: 'common.Yes',
        cancelButtonTranslationKey: 'common.No',
      })
      // A colleague who has taken the case over meanwhile may have worked on the report.
      if (answer !== 'USER_OK' || !caseService.getCanIEditTheCase()) return
      await underWaitPanel(async () => {
        // Taken before rebuild empties the page, because forgetReport needs the id and positions
        // of the old report.
        const [reportId, positions] = [page.scheme?.id, positionsOf(page)]
        await requestDeletion()
        rebuild(page, null)
        // The report is already deleted here, so a failure in tidying up is logged and does not
        // stop the rescue of the photos.
        await forgetReport(services, caseId, reportId, positions).catch((error: unknown) =>
          console.warn('A contract of the report was left over', error),
        )
        await rescuePhotos(services, page)
      })
    },

    // 0 percent is a valid value; null, undefined and an empty string are not.
    enableRecalculateWithRelativeVehicleValueBtn: (): boolean =>
      Boolean(page.caseStateAssessment.data.original_scheme_id) &&
      (page.masterData.relative_vehicle_value ?? '') !== '',

    async recalculateWithRelativeVehicleValue(): Promise<void> {
      const answer = await messageService.confirm(
        'case.edit.state_assessment.general.recalculate_with_relative_vehicle_value.title',
        'case.edit.state_assessment.general.recalculate_with_relative_vehicle_value.text',
        { buttons: { ok: { text: 'common.Calculate' } } },
      )
      // Whoever has lost the case to a colleague meanwhile was told so.
      if (answer !== 'USER_OK' || !caseService.getCanIEditTheCase() || !(await afterSaves())) return
      // The server calculates from what it has stored, which is why afterSaves had to succeed
      // first.
      await underWaitPanel(async () => {
        const record = dataOf(await service.recalculateCaseStateAssessmentWithRelativeVehicleValue(caseId))
        // Without a record in the answer the page keeps what it shows.
        if (record) rebuild(page, record)
      })
    },
  }
}
