import type { MessageService } from '../dialogs/messageService.ts'
import type { Navigation } from '../shell/navigation.ts'
import { FailedRequest, isGone } from '../shell/serverRequests.ts'
import type { CaseService } from './caseService/types.ts'

/** Result codes for which `caseErrorHandler` has messages of its own, with title and text. */
const messages: Record<string, readonly [title: string, text: string]> = {
  CannotModifyCalculationRelevantField: [
    'case.edit.calculations.errors.CannotModifyCalculationRelevantField.Title',
    'case.edit.calculations.errors.CannotModifyCalculationRelevantField.Text',
  ],
  CannotModifyParticipantCalculationRelevantField: [
    'case.participants.errors.SaveField.Title',
    'case.participants.errors.CannotModifyParticipantCalculationRelevantField.Text',
  ],
}

export interface CaseErrors {
  /** Result codes that pages with a message of their own leave to `caseErrorHandler`. */
  errorKeys: readonly string[]
  /** Tells the user that a request on a case failed. */
  casePermissionDenied(failure: unknown): void
  /** Tells the user why the data of a case could not be saved; the branch for failures of every such save. */
  caseErrorHandler(failure: unknown): void
}

export function createCaseErrors(needs: {
  messageService: Pick<MessageService, 'error' | 'confirm'>
  navigation: Pick<Navigation, 'caseId'>
  caseService: Pick<CaseService, 'getCanIEditTheCase' | 'tellTakeOver'>
}): CaseErrors {
  const { messageService, navigation, caseService } = needs

  function casePermissionDenied(failure: unknown): void {
    if (!(failure instanceof FailedRequest)) console.error(failure)
    const isOffline = failure instanceof FailedRequest && failure.status === 0
    const area = isOffline ? 'errors.noConnection' : 'errors.request'
    void messageService.error(`${area}.Title`, isGone(failure) ? 'errors.gone.Text' : `${area}.Text`, failure)
  }

  return {
    errorKeys: Object.keys(messages),
    casePermissionDenied,

    caseErrorHandler(failure) {
      const { resultCode = '', message } = (failure instanceof FailedRequest && failure.data) || {}
      const known = Object.hasOwn(messages, resultCode) ? messages[resultCode] : undefined
      if (known) {
        void messageService.confirm(known[0], known[1], { onlyOk: true, staysOnPageChange: true })
      } else if (resultCode === 'RateLocked' && message) {
        void messageService.confirm('case.rateLocked', message, { onlyOk: true })
      } else if (message !== 'cases.business.savecase.case-locked-by-another-user') {
        casePermissionDenied(failure)
      } else if (navigation.caseId && caseService.getCanIEditTheCase()) {
        // The notice of the take-over has not reached this device.
        void caseService.tellTakeOver(navigation.caseId)
      }
    },
  }
}
