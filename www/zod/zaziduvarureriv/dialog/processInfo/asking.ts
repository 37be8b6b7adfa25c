/*
 * Loads an answer into an area of the page, showing a waiting display meanwhile and, on failure,
 * the reason with a button that repeats the same request. Failures that the server reports inside
 * an answer and requests that fail altogether end in the same display.
 */
import { markup, setMarkup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { reportedFailure, type RequestData } from '../../../global/requests.ts'
import { noticeRemover } from '../../../global/statusPanel.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'

export const componentName = 'zaziduvarureriv.ZidAdRemoteHelper'

/** Fills an area from the server. An answer is dropped when the area has gone, or has asked for something else since. */
export function fillFromServer<Answer>(area: HTMLElement, request: RequestData, show: (answer: Answer) => void): void {
  setMarkup(area, use('zod.util.dialogHelper').createWaitHtml())
  // This element identifies the request: whatever fills the area next removes it from the page. If
  // it is no longer connected when the answer arrives, the answer is outdated and must not
  // overwrite the newer content.
  const waiting = area.firstElementChild!

  function offerRetry(reason: string, removeNotice?: () => void): void {
    if (!waiting.isConnected) return
    setMarkup(
      area,
      markup`<div class="zidAdWarning" role="alert">error retrieving part information ${reason}</div>
        <button type="button" class="zidAdExtSelBtn">${message('zozavarudu.lbl.tryAgain')}</button>`,
    )
    area.querySelector('button')!.addEventListener('click', () => {
      // The notice on the failed request goes before the next try, which may bring its own.
      removeNotice?.()
      fillFromServer(area, request, show)
    })
  }

  function take(answer: Answer): void {
    const failure = reportedFailure(answer)
    if (failure) offerRetry(failure.text)
    else if (waiting.isConnected) show(answer)
  }

  zavInstance
    .ajaxCall<Answer>({ componentName, ...request }, { dataType: 'json' })
    .then(take, (failure: Error) => offerRetry(failure.message, noticeRemover()))
    .catch(reportFailure)
}
