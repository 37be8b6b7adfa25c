/** What the dialogs that only inform have in common. */
import type { PageDialogButton } from '../../../global/pageDialogs.ts'
import { reportedFailure, type RequestData } from '../../../global/requests.ts'
import { selectionPage as page } from '../mixin/types.ts'

export const okButton: PageDialogButton = { id: 'dlgBtnOk', cssClass: 'btn_ok', click: (dialog) => dialog.close() }

/** An answer that is an error or a warning goes to the status panel instead. */
export function askToShow<Reply>(request: RequestData & { action: string }, show: (reply: Reply) => void): void {
  page().serverCall<Reply>(request.action, request, (reply) => {
    const failure = reportedFailure(reply)
    const { warning } = (reply ?? {}) as { warning?: string }
    if (failure) page().showExceptions(failure.text, failure.title)
    else if (warning) page().showInfo(warning)
    else show(reply)
  })
}
