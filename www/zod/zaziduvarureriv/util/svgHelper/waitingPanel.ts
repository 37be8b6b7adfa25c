import { markup, type Markup } from '../../../global/markup.ts'

/** Covers a drawing while it is loaded or prepared. */
export const waitingPanel = (id: string): Markup =>
  markup`<div id="${id}" class="zidAdWaitingPanel"><div class="zidAdWaitingInnerPanel"><div id="zidAdDlgThrobberInfo"></div><div id="zidAdDlgThrobber" class="zidAdThrobber"></div></div></div>`
