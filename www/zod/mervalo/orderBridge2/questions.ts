/** The small dialogs above the orders. Each is our own: a browser drops its boxes in the frame of another site. */
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../global/markup.ts'
import { openPageDialog, type PageDialogButton } from '../../global/pageDialogs.ts'
import { findMessage, message } from '../../global/zavInstance.ts'

/** The server sends keys and texts alike. */
export const textOf = (keyOrText: string): string => findMessage(keyOrText) ?? keyOrText

/**
 * What a question leaves out gets the defaults in `ask`: the title "Info", a width of 440 and the
 * id of the plain message's OK button.
 */
interface Question {
  title?: string
  okId?: string
  /** Without it there is only OK. */
  cancelId?: string
  width?: number
  opened?(content: HTMLElement, ok: HTMLButtonElement): void
}

/** Gives the content after OK, else null. */
function ask(html: Markup, question: Question): Promise<HTMLElement | null> {
  const { title = 'Info', okId = 'obMessageOkBtn', cancelId, width = 440, opened } = question
  const { promise, resolve } = Promise.withResolvers<HTMLElement | null>()
  const content = createElement(html)
  const button = (id: string, cssClass: string, key: string, answer: HTMLElement | null): PageDialogButton => ({
    id,
    cssClass,
    text: message(key),
    // The answer is given before the dialog closes. Closing can lead to `closed`, which answers
    // null, and a promise keeps its first answer; the other way round OK could count as a cancel.
    click(dialog: Dialog) {
      resolve(answer)
      dialog.close()
    },
  })
  content.classList.add('obQuestion', 'webFields')
  const { frame } = openPageDialog(content, {
    title,
    width,
    resizable: false,
    buttons: {
      ...(cancelId && { cancel: button(cancelId, 'btn_cancel', 'vehicleRepair.button.cancel', null) }),
      ok: button(okId, 'btn_ok', 'vehicleRepair.lbl.button.ok', content),
    },
    // Covers a dialog that is closed without its buttons, so that the caller does not wait for
    // ever. After a button it has no effect.
    closed: () => resolve(null),
  })
  // Comes after the dialog is built, because the OK button exists only then.
  opened?.(content, frame.querySelector('.btn_ok')!)
  return promise
}

/** Gives whether OK was pressed. */
export async function showMessage(keyOrText: string, withCancel = false): Promise<boolean> {
  // The result can be false even where OK is the sole button, as closing the dialog in another way
  // gives null.
  const html = markup`<div id="obMessageDiv"><p id="obMessageText">${textOf(keyOrText)}</p></div>`
  return (await ask(html, { cancelId: withCancel ? 'obMessageCancelBtn' : undefined })) !== null
}

export async function checkUserAgreement(): Promise<boolean> {
  const html = markup`<div id="obDisclaimerDiv"><p id="obDisclaimerText">${message('vehicleRepair.orderbridge.disclaimer')}</p>
    <label><input type="checkbox" id="obMessageCheck">${message('vehicleRepair.orderbridge.disclaimer.accept')}</label></div>`
  const answer = await ask(html, {
    title: message('vehicleRepair.orderbridge.disclaimer.title'),
    cancelId: 'obMessageCancelBtn',
    width: 500,
    // The box starts empty, so OK starts disabled. Taking the tick away disables it again, and so
    // true means that the box was ticked when OK was pressed.
    opened(content, ok) {
      const box = content.querySelector('input')!
      ok.disabled = true
      box.addEventListener('change', () => (ok.disabled = !box.checked))
    },
  })
  return answer !== null
}

/** Null when the user cancels. */
export async function chooseImportFiles(): Promise<File[] | null> {
  const html = markup`<div id="obImportDiv"><p><label for="obImportFile">${message('vehicleRepair.orderbridge.lbl.chooseFile')}</label></p>
    <input type="file" id="obImportFile" accept=".xlsx,.xls"></div>`
  const title = message('vehicleRepair.orderbridge.button.import')
  const content = await ask(html, { title, okId: 'oImportOkBtn', cancelId: 'obImportCancelBtn' })
  // The input is read after the dialog has closed, which works because `ask` hands back the
  // element itself with its files. OK without a choice gives an empty array, which callers must
  // tell from the null of a cancel. `accept` merely guides the file picker, so another type of
  // file can still arrive.
  return content && [...content.querySelector('input')!.files!]
}
