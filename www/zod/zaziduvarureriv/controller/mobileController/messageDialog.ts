/*
 * Shows short messages in a dialog and sets up the page object of the frame, whose validation
 * errors end in the same dialog by way of the controller. The dialog opens at once; styling and
 * final size follow when the helper module has loaded.
 */
import { openDialog, type DialogOptions } from '../../../global/dialog.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { reportFailure } from '../../../global/reportFailure.ts'
import { framePageClass, startPage } from '../../../global/zavClass.ts'
import { message } from '../../../global/zavInstance.ts'
import { load } from '../../../modules.ts'
import { controller } from './controller.ts'
import { preloadLanguage } from './languageScripts.ts'

export function showMessageDialog(
  content: Markup | string,
  options?: Partial<DialogOptions> | null,
  context: Document = document,
): void {
  // The caller's options are spread last, so they replace any default here, the OK button
  // included. Only for a foreign document is its body named as the container.
  const dialog = openDialog({
    content: markup`<div class="messageDialogLayout">${content}</div>`,
    title: '',
    class: 'messageDialog zidadMobileDialog',
    container: context === document ? null : context.body,
    buttons: [{ id: 'btnRimOK', class: 'btn_ok btn32px', click: (opened) => opened.close() }],
    ...options,
  })
  // The message can be read before the helper arrives, and stays open if loading fails, which is
  // merely reported.
  load('zod.util.dialogHelper')
    .then((dialogHelper) => {
      dialogHelper.adjustStyles(dialog.content)
      // A few words need no screen of their own.
      dialog.setSize('auto', 'auto')
      dialog.center()
    })
    .catch(reportFailure)
}

type PageError = string | { message: string }

/** Makes the page object of the frame. It keeps the texts of the language that is in use. */
export function preparePage(): void {
  const Page = framePageClass((text) => controller.showMessageDialog(text)).extend({
    showValidationErrors(_errorMap: unknown, errors: readonly PageError[]) {
      // An empty list opens no dialog.
      if (errors.length === 0) return
      const texts = errors.map((error) => (typeof error === 'string' ? error : error.message))
      controller.showMessageDialog(markup`<ul>${texts.map((text) => markup`<li>${text}</li>`)}</ul>`, {
        title: message('common.lbl.statusBarHeaderValidationError'),
      })
    },
  })
  // Texts already loaded are handed on to the new page object; without an earlier one it starts
  // with an empty table.
  startPage(Page, { messages: globalThis.zavInstance?.messages ?? {} })
  if (globalThis.frameElement) preloadLanguage(parent.document)
}
