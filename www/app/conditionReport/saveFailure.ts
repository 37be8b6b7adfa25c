import type { Services } from '../services.ts'
import { FailedRequest } from '../shell/serverRequests.ts'

/** Tells that an edit of the report was not stored. A lost connection or lock has words of its own. */
export function tellNotSaved(services: Pick<Services, 'messageService' | 'caseErrorHandler'>, failure: unknown): void {
  if (failure instanceof FailedRequest && [0, 423].includes(failure.status)) return services.caseErrorHandler(failure)
  const text = 'case.participants.errors.SaveField.Text'
  void services.messageService.error('case.participants.errors.SaveField.Title', text, failure)
}
