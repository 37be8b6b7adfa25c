import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'

/** Covers a drawing while it is loaded or prepared. */
export const waitingPanel = (id: string): Markup =>
  markup`<div id="${id}" class="zidAdWaitingPanel"><div class="zidAdWaitingInnerPanel"><div id="zidAdDlgThrobberInfo"></div><div id="zidAdDlgThrobber" class="zidAdThrobber"></div></div></div>`

/** Says in place of a drawing that it could not be loaded. */
export function offerRetry(panel: HTMLElement, retry: () => void): void {
  setMarkup(
    panel,
    markup`<div class="zidAdLoadFailed" role="alert"><p>${message('zozavarudu.lbl.drawingNotLoaded')}</p><button type="button" class="zidAdActionBtn">${message('zozavarudu.lbl.tryAgain')}</button></div>`,
  )
  panel.querySelector('button')!.onclick = retry
}
