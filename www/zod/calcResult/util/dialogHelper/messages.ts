/*
 * Opens boxes with a single OK button that closes them, one for a message and one for a list of
 * errors. Both get their buttons and their `open` from `box`, and turn their texts into escaped
 * markup before opening. The sizes of a message go into the options before the dialog opens,
 * whereas refitting needs the content of the open dialog and so comes after.
 */
import { openDialog, type DialogOptions } from '../../../global/dialog.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { escapeQuotes, formatMessage, formatMessageEscaped } from '../inputHelper/texts.ts'
import './messages.css'
import { adjustDialogSize, adjustDialogSizeOnWindowResize } from './sizes.ts'
import { adjustStyles } from './styles.ts'

/**
 * The class `btn_ok` is what `adjustStyles` looks for to focus the button and let Return press it.
 */
const box = (content: Markup, title: string | null): DialogOptions => ({
  content,
  title,
  buttons: [{ id: 'btnExtSelOK', class: 'btn_ok btn32px', click: (dialog) => dialog.close() }],
  open: adjustStyles,
})

/** Both are message strings. The message may come from a server, so it is shown as text. */
export function showMessage(msg: string | null | undefined, title: string | null | undefined): void {
  // A key without a text gives null, which is shown as an empty message.
  const options = box(markup`<div class="calcResultMsgDlg">${formatMessageEscaped(msg)}</div>`, formatMessage(title))
  adjustDialogSize(options, 'auto', 'auto', null, null)
  adjustDialogSizeOnWindowResize(openDialog(options).content, null, 'auto', 'auto', null, null)
}

export function showValidationErrors(errors: readonly string[]): void {
  // Errors are finished texts, not message strings: a leading asterisk or a bar stays as it is.
  const items = errors.map((error) => markup`<li>${escapeQuotes(error)}</li>`)
  const content = markup`<div class="calcResultValidationErrorDlg"><ul>${items}</ul></div>`
  openDialog(box(content, message('vehicleRepair.message.errorTitle')))
}
