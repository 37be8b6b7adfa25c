/*
 * Builds the wizard's dialog, with its footer buttons and the area that shows one page at a time.
 * It knows nothing of pages or records: the commands come from the caller, which also enables
 * buttons and locks the dialog while a step runs. Cancelling and restarting ask for confirmation
 * first, while printing is started directly. Pages are exchanged by fading the old one out,
 * replacing it and fading the new one in.
 */
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup, trustedMarkup, type Markup } from '../../global/markup.ts'
import { openPageDialog } from '../../global/pageDialogs.ts'
import { guardTyped } from '../../global/typedInDialog.ts'
import { message } from '../../global/zavInstance.ts'
import { buttonIcons, drawIcon } from '../../icons/icons.ts'
import { confirmLoss } from '../../zaziduvarureriv/util/dialogHelper/questions.ts'
import { doPrintDW } from './printing.ts'
import './wizard.css'

type WizardCommands = Record<'saveAndExit' | 'next' | 'back' | 'restart', () => void>

const title = 'decisionWizard.lbl.decisionWizard'

function fade(element: Element, opacity: [from: number, to: number]): Promise<unknown> {
  // Users who prefer reduced motion get the same sequence without a visible transition. The fill
  // mode keeps the final opacity, so the area stays invisible after fading out until the new page
  // fades in.
  const duration = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : 500
  return element.animate({ opacity }, { duration, fill: 'forwards' }).finished
}

/** The frame with its buttons, and the area in which one page follows the other. */
export class WizardDialog {
  readonly #content = createElement(markup`<div id="decisionWizard-dialog"><div id="dwPageContainer"></div></div>`)
  /**
   * Needs the content from the field above, so the order of the two matters.
   */
  readonly #area = this.#content.firstElementChild as HTMLElement
  readonly #dialog: Dialog

  constructor({ saveAndExit, next, back, restart }: WizardCommands) {
    // The dialog closes only from the callback, that is, after the user has agreed to lose the
    // input.
    const cancel = (): void =>
      confirmLoss(title, 'decisionWizard.lbl.confirmCancel', () => this.close(), 'decisionWizard.btn.discard')
    const askToRestart = (): void =>
      confirmLoss(title, 'decisionWizard.lbl.confirmReset', restart, 'decisionWizard.btn.restart')
    // Cancel gets no id, and so it can't be addressed through enable().
    const button = (id: string | undefined, cssClass: string, caption: string, click: () => unknown) => ({
      id,
      cssClass,
      text: message(caption),
      click,
    })
    this.#dialog = openPageDialog(this.#content, {
      title: message(title),
      dialogClass: 'decisionWizard',
      width: 900,
      height: 900,
      resizable: false,
      buttons: {
        save: button('btnSaveAndExit', 'btn_ok', 'decisionWizard.btn.saveAndExit', saveAndExit),
        cancel: button(undefined, 'btn_cancel', 'common.btn.abort', cancel),
        next: button('btnNextPage', 'btnNextGO', 'common.btn.pageNext', next),
        back: button('btnPrevPage', 'btnBackGo', 'common.btn.pageBack', back),
        print: button('btnPrintDW', 'btnPrint', 'common.btn.print', doPrintDW),
        restart: button('btnRestart', 'btnBackBegin', 'decisionWizard.btn.restart', askToRestart),
      },
      // Closing by other means asks the same question. The answer comes later through a callback,
      // so this attempt is refused, and the callback closes the dialog itself.
      mayClose() {
        cancel()
        return false
      },
    })
    guardTyped(this.#dialog, true)
    const icon = markup`<span class="iconOpel">${trustedMarkup(drawIcon(buttonIcons.btnCheck))}</span>`
    this.#dialog.frame.querySelector('header')!.prepend(createElement(icon))
    // No page stands in the dialog yet; these buttons wait until the first page has been loaded
    // and sets them anew.
    this.enable({ btnNextPage: false, btnPrevPage: false, btnPrintDW: false })
  }

  /** Gives the new page as soon as it stands there; it is still fading in. */
  async replacePage(page: Markup): Promise<HTMLElement> {
    // On the first page there is nothing to fade out.
    if (this.#area.hasChildNodes()) await fade(this.#area, [1, 0])
    const element = createElement(page)
    this.#area.replaceChildren(element)
    this.#content.scrollTo(0, 0)
    // Isn't awaited, so that the caller can bind and fill the new page while it fades in.
    void fade(this.#area, [0, 1])
    return element
  }

  /**
   * Takes ids of footer buttons, with true for enabled; buttons not named keep their state. An id
   * that the footer doesn't have throws.
   */
  enable(buttons: Record<string, boolean>): void {
    for (const [id, isEnabled] of Object.entries(buttons))
      this.#footer.querySelector<HTMLButtonElement>(`#${id}`)!.disabled = !isEnabled
  }

  /** What is typed into a page that has been recorded would be lost. */
  setLocked(isLocked: boolean): void {
    // Covers the page and the footer, so neither fields nor buttons react while a step runs.
    this.#area.inert = this.#footer.inert = isLocked
    this.#content.focus()
  }

  close(): void {
    this.#dialog.close()
  }

  get #footer(): HTMLElement {
    // Only the frame's own footer counts, not one inside a page's markup.
    return this.#dialog.frame.querySelector(':scope > footer')!
  }
}
