import { openDialog, type DialogOptions } from '../../../global/dialog.ts'
import { floatingHost } from '../../../global/floating.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { Maybe } from '../../model/records.ts'
import { formattingHelper, type TextValue } from '../formattingHelper.ts'
import { adjustStyles } from './styles.ts'

function openBox(options: DialogOptions): HTMLElement {
  const dialog = openDialog({
    buttons: [{ id: 'btnExtSelOK', class: 'btn_ok btn32px', click: (box) => box.close() }],
    ...options,
  })
  adjustStyles(dialog.content)
  // In the app other dialogs fill the screen.
  dialog.setSize('auto', 'auto')
  return dialog.frame
}

/** Tells the user something. Message and title are message strings; `closeCallback` runs once the box is closed. */
export function showMessage(
  msg: Maybe<string>,
  title: Maybe<string>,
  params?: Maybe<readonly TextValue[]>,
  closeCallback?: () => void,
): void {
  const frame = openBox({
    content: markup`<div class="zidAdMsgDlg">${formattingHelper.formatMessageEscaped(msg, params)}</div>`,
    title: formattingHelper.formatMessage(title),
    class: 'zidadMobileDialog',
    close: closeCallback,
  })
  // The dialog behind may have a button with the same id.
  frame.querySelector<HTMLElement>('#btnExtSelOK')?.focus()
}

/** Shows the input errors that the submit of a form has collected, and behind them the first field that they are about. */
export function showValidationErrors(errors: readonly string[]): void {
  floatingHost().querySelector('.zidAdInputInvalid')?.scrollIntoView({ block: 'center' })
  openBox({
    content: markup`<div class="zidAdValidationErrorDlg"><ul>${errors.map(
      (error) => markup`<li>${formattingHelper.escapeQuotes(error)}</li>`,
    )}</ul></div>`,
    title: message('vehicleRepair.message.errorTitle'),
  })
}

/** What a dialog or panel shows while its data are on the way. */
export const createWaitHtml = (): Markup =>
  markup`<div id="zidAdDlgWaiting" class="zidAdWaitingDialogPanel"><div class="zidAdWaitingInnerPanel"><div
    id="zidAdDlgThrobberInfo" role="status"></div><div id="zidAdDlgThrobber" class="zidAdThrobber"></div></div></div>`
