/*
 * Asks a yes-or-no question in a dialog and turns its closing into the result of a promise.
 */
import { markup } from '../global/markup.ts'
import { message } from '../global/zavInstance.ts'

/** Gives whether the user has agreed. `caption` names what then happens. */
export const askConsent = (title: string, question: string, caption: string): Promise<boolean> =>
  new Promise((resolve) => {
    // Stays false unless Ok is clicked, so any other way of closing counts as a refusal.
    let agrees = false
    zavInstance.createDlg('consentQuestion', markup`<p>${question}</p>`, () => ({
      title,
      width: 480,
      buttons: {
        Cancel: {
          id: 'dlgBtnCancel',
          cssClass: 'btn_cancel',
          text: message('common.btn.abort'),
          click: (dialog) => dialog.close(),
        },
        Ok: {
          id: 'dlgBtnOk',
          cssClass: 'btn_ok',
          text: caption,
          click(dialog) {
            // Must be set before close, as `closed` reads it.
            agrees = true
            dialog.close()
          },
        },
      },
      // The one place that resolves the promise; both buttons get here by closing the dialog.
      closed: () => resolve(agrees),
    }))
  })
