/** The dialog in which the user chooses what a print holds. Its fields come from the server. */
import { cleanMarkup } from './cleanMarkup.ts'
import type { Dialog } from './dialog.ts'
import { createElement, markup } from './markup.ts'
import { message } from './zavInstance.ts'

/**
 * Reads the form as the user left it, one group of fields after the other; a name may occur
 * several times. Call it while the dialog is on screen: an input without client rects counts as a
 * hidden field and is sent whether checked or not.
 */
function choicesIn(content: HTMLElement): URLSearchParams {
  const all = <Field extends Element = HTMLInputElement>(selector: string) => [
    ...content.querySelectorAll<Field>(selector),
  ]
  // A checked box with the attribute `printProduct` and the value 7 gives `selectedPP=7`, whatever
  // its own name is.
  const pairs = [
    ...all('input:checked:enabled').map((box) => [
      box.hasAttribute('printProduct') ? 'selectedPP' : box.name,
      box.value,
    ]),
    ...all('input:not([name="selectedPP"])')
      .filter((input) => input.getClientRects().length === 0)
      .map(({ name, value }) => [name, value]),
    ...all<HTMLOptionElement>('.printSrvDialog option:checked:enabled').map((option) => [
      option.closest('select')!.name,
      option.value,
    ]),
    ...all('.printProductSelect:not(:disabled)').map(({ value }) => ['selectedPP', value]),
    ...all('.printOutLanguage').map(({ value }) => ['printOutLanguage', value]),
  ]
  return new URLSearchParams(pairs.filter(([name]) => name))
}

/** There has to be something to print. */
function watchProducts(content: HTMLElement, { frame }: Dialog): void {
  const ok = frame.querySelector<HTMLButtonElement>('#dlgBtnOk')!
  // Uses the same reading as the OK button, so the button is enabled exactly when the result would
  // name a product.
  const update = (): void => void (ok.disabled = !choicesIn(content).has('selectedPP'))
  content.addEventListener('change', update)
  // The server may send the fields with nothing selected, and no change event tells of that.
  update()
}

/** Gives the choices; nothing when the user cancels. A page in a small frame shows the dialog in the page around it. */
export function showPrintManager(printActName: string, html: string): Promise<URLSearchParams | undefined> {
  const fields = createElement(markup`<div>${cleanMarkup(html, { withFields: true })}</div>`)
  // Only the outermost parts are revealed. What is hidden deeper inside stays so, and `choicesIn`
  // sends its inputs along.
  for (const part of fields.children as Iterable<HTMLElement>) {
    part.hidden = false
    part.style.removeProperty('display')
  }
  const { createDlg } = zavInstance.topmostOwnWindow().zavInstance
  return new Promise((resolve) => {
    function onPrintManagerDlgOk(dialog: Dialog): void {
      // Read before closing, while the fields are still rendered. The first `resolve` counts, so
      // the one in `closed` can't replace the choices.
      resolve(choicesIn(dialog.content))
      dialog.close()
    }
    createDlg(`dlgPrintManager_${printActName}`, fields, () => ({
      title: message('common.btn.print'),
      width: 850,
      resizable: false,
      buttons: {
        Cancel: { id: 'dlgBtnCancel', cssClass: 'btnCancel btn_cancel', click: (dialog) => dialog.close() },
        Ok: { id: 'dlgBtnOk', cssClass: 'btnOk btn_ok', click: onPrintManagerDlgOk },
      },
      open: watchProducts,
      // Ends the wait however the dialog closes without OK; `letChoose` takes undefined as a
      // cancel.
      closed: () => resolve(undefined),
    }))
  })
}
