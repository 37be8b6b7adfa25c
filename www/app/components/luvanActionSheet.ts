import { actionSheetController, type ActionSheetButton } from '@ionic/vue'
import type { ReportFailure } from '../shell/reportFailure.ts'
import { checkmark } from 'ionicons/icons'
import './luvanActionSheet.css'

export interface SheetButton {
  /** The finished text. */
  text: string
  /** An icon of ionicons. */
  icon?: string
  /** "qv-separator" draws a line below the button. */
  className?: string
  isDisabled?: boolean
  /** The entry that holds now. A check mark as its icon says the same. */
  isCurrent?: boolean
  callback?: (...parameters: never[]) => unknown
}

type Callback = SheetButton['callback']

/** Where there is room, a menu opens at its button. */
const wideScreen = '(min-width: 601px)'

/** Menus. One slides in from below on a phone. It is named by the `title` of the button that opened it. */
export class LuvanActionSheet {
  #lastTapped: HTMLElement | null = null
  /** A menu waits for the user's choice. */
  #isOpen = false
  readonly #name: () => string
  readonly #reportFailure: ReportFailure

  /** `name` is for menus whose button has no title. */
  constructor(name: () => string, reportFailure: ReportFailure) {
    this.#name = name
    this.#reportFailure = reportFailure
    // The focus doesn't tell: not every browser gives it to a tapped button.
    const note = ({ target }: Event) => (this.#lastTapped = target instanceof Element ? target.closest('button') : null)
    globalThis.document?.addEventListener('click', note, { capture: true })
  }

  /** Shows the sheet. A tap on a disabled button counts as cancelled. The parameters go to whichever callback runs. */
  setup(buttons: SheetButton[], cancelText: string, cancelCallback?: Callback, parameters: unknown[] = []): void {
    // The second half of a double tap still meets the button, or the sheet: both take a moment.
    if (this.#isOpen) return
    this.#isOpen = true
    let isOver = false
    const end = (): void => {
      if (!isOver) this.#isOpen = false
      isOver = true
    }
    const choose = (callback: Callback, given?: unknown[]): void => {
      if (isOver) return
      end()
      this.runCallback(callback, given)
    }
    const shown = buttons.map(({ text, icon, className = '', isDisabled, isCurrent, callback }) => ({
      text,
      icon: icon === checkmark ? undefined : icon,
      cssClass: isDisabled === true ? `${className} disabled` : className,
      htmlAttributes: {
        ...(isDisabled === true && { 'aria-disabled': 'true' }),
        ...((isCurrent ?? icon === checkmark) && { 'aria-current': 'true' }),
      },
      handler: () => choose(isDisabled === true ? cancelCallback : callback, parameters),
    }))
    const cancel = { text: cancelText, role: 'cancel', handler: () => choose(cancelCallback) }
    this.#present([...shown, cancel])
      .finally(end)
      .catch(this.#reportFailure)
  }

  /** Resolves when the sheet goes. */
  async #present(buttons: ActionSheetButton[]): Promise<void> {
    const opener = this.#lastTapped?.getClientRects().length ? this.#lastTapped : undefined
    const place = matchMedia(wideScreen).matches ? opener?.getBoundingClientRect() : undefined
    const sheet = await actionSheetController.create({
      buttons,
      header: opener?.title || this.#name(),
      cssClass: ['luvan-action-sheet', ...(place ? ['luvan-action-sheet--at-button'] : [])],
      // One look on all devices, as our dialogs have.
      mode: 'md',
      animated: !place,
    })
    if (place) {
      sheet.style.setProperty('--opener-left', `${place.left}px`)
      sheet.style.setProperty('--opener-bottom', `${place.bottom}px`)
    }
    // Its choices belong to the page that the browser leaves.
    const leave = (): void => void sheet.dismiss(undefined, 'cancel').catch(this.#reportFailure)
    addEventListener('popstate', leave, { once: true })
    await sheet.present()
    await sheet.onWillDismiss()
    removeEventListener('popstate', leave)
  }

  runCallback(callback?: Callback, parameters: unknown[] = []): void {
    if (typeof callback === 'function') callback(...(parameters as never[]))
  }
}
