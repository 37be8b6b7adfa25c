/** What the user is told, or asked, when the server will not value. */
import type { Services } from '../services.ts'
import { refusalIn } from '../shell/serverRequests.ts'
import { isOk } from '../shell/types.ts'
import { byLocation, issueLines, isTyreIssue } from './issueLines.ts'
import type { ValuationRequests } from './requests.ts'
import type { ValuationIssue } from './types.ts'

interface FailedAnswer {
  status?: string
  message?: string | null
  additional_code?: string
  additional_data?: unknown
}

/** Sends the request again, with the key that confirms its date. */
type Repeat<Result> = (key: string) => Result | Promise<Result>

type FailureNeeds = Pick<
  Services,
  'messageService' | 'i18nService' | 'translation' | 'navigation' | 'caseErrorHandler' | 'reportFailure'
>

/**
 * Both parts must match. An answer with this code but another status is no question to the user
 * and passes through valuationBackdatedHandler unchanged.
 */
export const isBackdated = ({ status, additional_code }: FailedAnswer): boolean =>
  status === 'FAIL' && additional_code === 'valuation.back-dated'

/**
 * The list is empty unless the code names missing fields and the data is an array, so callers can
 * use `length` and `some` without a check. The entries themselves are only cast, not examined.
 */
function issuesIn({ status, additional_code, additional_data }: FailedAnswer): ValuationIssue[] {
  const isAboutData = status === 'FAIL' && additional_code === 'valuation.mandatory-field-missing'
  return isAboutData && Array.isArray(additional_data) ? (additional_data as ValuationIssue[]) : []
}

export function valuationFailures(needs: FailureNeeds, requests: Pick<ValuationRequests, 'patch'>) {
  const { messageService, navigation } = needs
  const { translate } = needs.i18nService

  /** Any other answer passes through. Aborting rejects with the `message` "USER_CANCEL". */
  async function valuationBackdatedHandler<Answer extends FailedAnswer, Result>(
    answer: Answer,
    repeat?: Repeat<Result>,
  ): Promise<Answer | Result> {
    if (!isBackdated(answer)) return answer
    const choice = await messageService.confirm('common.Warning', 'case.edit.valuation.validation.BackDated.Text', {
      buttons: { ok: { text: 'common.Confirm' }, cancel: { text: 'common.Abort' } },
    })
    // The choice itself becomes the error's message, so a caller can tell an abort from a failure
    // of the repeated request by comparing that text.
    if (choice !== 'USER_OK') throw new Error(choice)
    if (!repeat) throw new Error('This request cannot be repeated for a back-dated valuation')
    // The data may be null or lack the key. `repeat` then still gets a string, an empty one, as
    // its type demands.
    return repeat((answer.additional_data as { key?: string } | null | undefined)?.key ?? '')
  }

  // Changes the answer in place: afterwards it holds only the issues that are not about tyres, in
  // order of location. checkAndHandleMissingTiresData finds nothing in an answer that has been
  // through here, so it has to see the answer first.
  function showIssues(answer: FailedAnswer, issues: ValuationIssue[]): void {
    const others = issues.filter((issue) => !isTyreIssue(issue)).toSorted(byLocation)
    answer.additional_data = others
    const lines = issueLines(others, translate)
    // All tyre issues share one line. Of five issues with two on "AXLE", three get lines of their
    // own and the fourth line stands for both tyre issues.
    if (others.length < issues.length)
      lines.push({ text: translate('case.edit.valuation.validation.TiresDataMissing.Text') })
    // The dialog is not awaited, so valuationErrorHandler rejects without waiting for the user to
    // close it.
    void messageService.errorWithLines('errors.RequestTitle', 'common.MandatoriesMissing', lines)
  }

  function showReason({ additional_code, message }: FailedAnswer): void {
    const key = `errors.${additional_code}.text`
    // A code without a translation falls back to the server's own message.
    const text = needs.translation.global.te(key) ? key : message
    // `||` rather than `??`, so that an empty message also gives way to the general text.
    void messageService.error('errors.RequestTitle', text || 'errors.unexpected.Text')
  }

  return {
    valuationBackdatedHandler,

    /** Does nothing unless the answer says "FAIL". When it rejects, the user knows why already. */
    async valuationErrorHandler<Result>(answer: FailedAnswer, repeat?: Repeat<Result>): Promise<Result | undefined> {
      if (answer.status !== 'FAIL') return undefined
      // Leaves before the dialogs below: the user has been asked here, and the outcome is that of
      // the repeated request or a rejection.
      if (isBackdated(answer)) return (await valuationBackdatedHandler(answer, repeat)) as Result
      const issues = issuesIn(answer)
      if (issues.length > 0) showIssues(answer, issues)
      else showReason(answer)
      // Null becomes undefined because `new Error(null)` would carry the text "null".
      throw new Error(answer.message ?? undefined)
    },

    /**
     * Tells that the valuation's contract is gone, makes the valuation forget it, and repeats. Ends as the repeated work does; with
     * nothing when the contract could not be forgotten.
     */
    async handleNoZavContractError<Result>(
      caseId: string,
      section: { dossier_id?: unknown },
      repeat: () => Result | Promise<Result>,
    ): Promise<Result | undefined> {
      // Awaited, so the contract is not removed before this message has settled.
      await messageService.noZAVContractForCase(String(section.dossier_id ?? ''), true)
      try {
        const answer = await requests.patch(caseId, [{ op: 'replace', path: 'valuation/dossier_id', value: null }])
        // A refusal arrives as a normal answer. Throwing it here sends it the same way as a failed
        // request, to caseErrorHandler.
        if (!isOk(answer)) throw refusalIn(answer)
      } catch (failure) {
        needs.caseErrorHandler(failure)
        return undefined
      }
      // Changed only after the server has agreed, so a failed patch leaves the section as it was,
      // and before `repeat`, which then finds it without the contract.
      section.dossier_id = null
      return repeat()
    },

    /** Offers the way to the tyres when the answer misses any of their data. */
    async checkAndHandleMissingTiresData(answer: FailedAnswer): Promise<void> {
      if (!issuesIn(answer).some(isTyreIssue)) return
      const { router, caseId } = navigation
      // One target serves both the link's address and the navigation, so the two cannot lead to
      // different places.
      const tyres = { name: 'inner.case-edit-vehicle-data', params: { caseId }, query: { 'vehicle-tires': null } }
      await messageService.errorWithLinks(
        'case.edit.valuation.modal.mandatories.noTireData.Title',
        'case.edit.valuation.modal.mandatories.noTireData.Text',
        [
          {
            url: router.resolve(tyres).href,
            title: 'case.edit.valuation.modal.mandatories.noTireData.links.tiresSection',
            // Nobody awaits the navigation, so its rejection is passed to reportFailure instead of
            // going unhandled.
            follow: () => void router.push(tyres).catch(needs.reportFailure),
          },
        ],
      )
    },
  }
}
