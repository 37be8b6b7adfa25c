import type { App } from 'vue'
import type { MessageService } from '../dialogs/messageService.ts'
import { FailedRequest } from './serverRequests.ts'

export type ReportFailure = (failure: unknown) => void

/**
 * Logs a failure and tells the user of it. It is the catch of all work that he started and that has no better words of its own:
 * `openMenu().catch(reportFailure)`. Background work only logs.
 */
export function createReportFailure(messageService: Pick<MessageService, 'error'>): ReportFailure {
  return (failure) => {
    console.error(failure)
    // Only the server writes for the user; any other error speaks to developers.
    const refusal = failure instanceof FailedRequest ? failure : undefined
    if (refusal?.status === 0) void messageService.error('errors.noConnection.Title', 'errors.noConnection.Text')
    else void messageService.error('errors.request.Title', 'errors.unexpected.Text', refusal)
  }
}

interface LastResortNeeds {
  messageService: Pick<MessageService, 'isNoticeShown'>
  reportFailure: ReportFailure
}

/** Tells the user of what nobody has caught: in a page, in the handler of a tap, or in a promise that nobody awaits. */
export function reportUncaught(app: App, { messageService, reportFailure }: LastResortNeeds): void {
  function report(failure: unknown): void {
    // Work that was called off has not failed.
    if (failure instanceof DOMException && failure.name === 'AbortError') return
    // The notice on screen most likely tells of this very failure, in better words.
    if (messageService.isNoticeShown) console.error(failure)
    else reportFailure(failure)
  }
  app.config.errorHandler = report
  addEventListener('unhandledrejection', ({ reason }) => report(reason))
}
