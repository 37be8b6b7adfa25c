/*
 * Tells or asks the user something in a small box of fixed width. The three exported functions
 * differ in their texts and buttons, and all go through `showBox`; their buttons come from
 * `closing`, which ends the box before the chosen callback runs.
 */
import { markup } from '../../../global/markup.ts'
import type { PageDialogButton } from '../../../global/pageDialogs.ts'
import { message } from '../../../global/zavInstance.ts'

function showBox(id: string, title: string, text: string, buttons: Record<string, PageDialogButton>): void {
  zavInstance.createDlg(id, markup`<p>${text}</p>`, () => ({ title, width: 480, resizable: false, buttons }))
}

/**
 * The given button is spread first, so a `click` of its own would be replaced by this one.
 */
const closing = (button: PageDialogButton, goOn?: () => void): PageDialogButton => ({
  ...button,
  click(dialog) {
    // Closing comes first, so `goOn` may open another box without this one still standing.
    dialog.close()
    goOn?.()
  },
})

export const showAlert = (text: string, title = message('common.lbl.error')): void =>
  showBox('visualInfoAlert', title, text, { ok: closing({ cssClass: 'btn_ok' }) })

export const offerRetry = (text: string, retry: () => void): void =>
  showBox('visualInfoRetry', message('imageeditor.title'), text, {
    cancel: closing({ id: 'btnVisualInfoGiveUp', cssClass: 'btn_cancel' }),
    retry: closing({ id: 'btnVisualInfoSendAgain', cssClass: 'btn_ok', text: message('mervalo.btn.retry') }, retry),
  })

/**
 * Cancel has no callback: it closes the box, and neither saves nor discards.
 */
export const askAboutChanges = (save: () => void, discard: () => void): void =>
  showBox('visualInfoQuestion', message('imageeditor.title'), message('visualInformation.message.unsaved'), {
    cancel: closing({ id: 'btnVisualInfoStay', cssClass: 'btn_cancel' }),
    discard: closing({ id: 'btnVisualInfoDiscard', text: message('imageeditor.btn.discard') }, discard),
    save: closing({ id: 'btnVisualInfoSave', cssClass: 'btnSaveUpload' }, save),
  })
