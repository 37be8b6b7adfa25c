import { actionSheetController } from '@ionic/vue'
import './luvanActionSheet.css'

export interface SheetButton {
  /** The finished text. */
  text: string
  /** An icon of ionicons. */
  icon?: string
  /** "qv-separator" draws a line below the button. */
  className?: string
  isDisabled?: boolean
  callback?: (...parameters: never[]) => unknown
}

type Callback = SheetButton['callback']

/** Menus that slide in from below. */
export class LuvanActionSheet {
  readonly #name: () => string

  constructor(name: () => string) {
    this.#name = name
  }

  /** Shows the sheet. A tap on a disabled button counts as cancelled. The parameters go to whichever callback runs. */
  setup(buttons: SheetButton[], cancelText: string, cancelCallback?: Callback, parameters: unknown[] = []): void {
    const shown = buttons.map(({ text, icon, className = '', isDisabled, callback }) => ({
      text,
      icon,
      cssClass: isDisabled === true ? `${className} disabled` : className,
      htmlAttributes: isDisabled === true ? { 'aria-disabled': 'true' } : undefined,
      handler: () => this.runCallback(isDisabled === true ? cancelCallback : callback, parameters),
    }))
    const cancel = { text: cancelText, role: 'cancel', handler: () => this.runCallback(cancelCallback) }
    actionSheetController
      .create({
        buttons: [...shown, cancel],
        cssClass: 'luvan-action-sheet',
        htmlAttributes: { 'aria-label': this.#name() },
      })
      .then((sheet) => sheet.present())
      .catch((error: unknown) => console.error('A menu could not be shown', error))
  }

  runCallback(callback?: Callback, parameters: unknown[] = []): void {
    if (typeof callback === 'function') callback(...(parameters as never[]))
  }
}
