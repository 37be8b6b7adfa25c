/*
 * Shows small dialogs with translated texts: a plain message, and a question whose promise yields
 * the chosen answer. Both build their content through `notice`, which fills in the text by its
 * key.
 */
import { createElement, markup } from '../../markup.ts'
import { openPageDialog } from '../../pageDialogs.ts'
import type { Translate } from './records.ts'
import { fillTexts, showText, textKey } from './texts.ts'

/**
 * For each answer the key of its caption and the CSS class of its button. The order here is also
 * the order of the buttons.
 */
const answers = {
  drop: ['waitwindow.btnCancel.label', 'btn_cancel'],
  save: ['waitwindow.btnSaveToFile.label', 'btn_ok'],
  copy: ['menu.lbl.saveAsCopy', 'btnSaveCopy'],
} as const
type Answer = keyof typeof answers

function notice(key: string, translate: Translate | undefined): HTMLElement {
  const content = createElement(markup`<div class="imagesEditorNotice"><p${textKey(key)}></p></div>`)
  fillTexts(content, translate)
  return content
}

export const tell = (key: string, translate: Translate | undefined): void =>
  void openPageDialog(notice(key, translate), { resizable: false })

/** Nothing when the question is closed without an answer. */
export const askAboutChanges = (
  title: string | undefined,
  translate: Translate | undefined,
): Promise<Answer | undefined> =>
  new Promise((resolve) => {
    const names = Object.keys(answers) as Answer[]
    function choose(name: Answer): void {
      resolve(name)
      dialog.close()
    }
    const dialog = openPageDialog(notice('saveChanges', translate), {
      title,
      resizable: false,
      buttons: Object.fromEntries(
        names.map((name) => [name, { cssClass: answers[name][1], click: () => choose(name) }]),
      ),
      // Closing after a choice may end up here too, but a promise keeps its first result, which is
      // why `choose` resolves before it closes.
      closed: () => resolve(undefined),
    })
    // Buttons are matched to answers by position, so the footer must hold them in the order of
    // `names`.
    dialog.frame.querySelectorAll('footer button').forEach((button, index) => {
      showText(translate, answers[names[index]!][0], (text) => (button.textContent = button.ariaLabel = text))
    })
  })
