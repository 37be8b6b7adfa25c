/** What the dialogs that only inform have in common. */
import type { PageDialogButton } from '../../../global/pageDialogs.ts'
import { reportedFailure, type RequestData, type RequestFailure } from '../../../global/requests.ts'
import { noticeRemover } from '../../../global/statusPanel.ts'
import { selectionPage as page } from '../mixin/types.ts'

export const okButton: PageDialogButton = { id: 'dlgBtnOk', cssClass: 'btn_ok', click: (dialog) => dialog.close() }

/** Beside the success of a second try it would ask for a third. */
let removeFailure = (): void => {}

function tellFailure(failure: RequestFailure): void {
  page().ajaxErrorCallback(failure)
  removeFailure = noticeRemover()
}

/** An answer that is an error or a warning goes to the status panel instead. */
export function askToShow<Reply>(request: RequestData & { action: string }, show: (reply: Reply) => void): void {
  function take(reply: Reply): void {
    const failure = reportedFailure(reply)
    const { warning } = (reply ?? {}) as { warning?: string }
    removeFailure()
    if (failure) page().showExceptions(failure.text, failure.title)
    else if (warning) page().showInfo(warning)
    else show(reply)
  }
  page().serverCall<Reply>(request.action, request, take, tellFailure)
}
