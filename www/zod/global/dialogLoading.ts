import type { Dialog } from './dialog.ts'
import { createElement, markup } from './markup.ts'
import { postAction } from './postAction.ts'
import { reportFailure } from './reportFailure.ts'
import type { RequestData } from './requests.ts'
import { noticeRemover } from './statusPanel.ts'
import { message } from './zavInstance.ts'

/**
 * Fetches what an open dialog edits. Its disabled buttons stay so until then, or they would store an empty form over the record.
 * After a failure the dialog offers another try.
 */
export function loadInto<Reply>(dialog: Dialog, request: RequestData, show: (reply: Reply) => void): void {
  const retry = createElement(
    markup`<p class="dialogRetry"><button type="button" class="webButton">${message('mervalo.btn.retry')}</button></p>`,
  )
  async function load(): Promise<void> {
    const reply = await postAction<Reply>(request).catch((error: unknown) => {
      dialog.content.prepend(retry)
      throw error
    })
    if (!dialog.isOpen) return
    for (const button of dialog.frame.querySelectorAll<HTMLButtonElement>(':scope > footer button'))
      button.disabled = false
    show(reply)
  }
  retry.querySelector('button')!.addEventListener('click', () => {
    noticeRemover()()
    retry.remove()
    load().catch(reportFailure)
  })
  load().catch(reportFailure)
}
