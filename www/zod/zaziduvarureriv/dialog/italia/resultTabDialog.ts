import './resultTabDialog.css'
import { dialogOf, type DialogSize } from '../../../global/dialog.ts'
import { createElement, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { addDialogData, type CatalogueName } from '../../model/addDialogData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { calculatorButtons } from '../calculatorButtons.ts'

interface Frame {
  title: string
  cancelId: string
  okId: string
  width: number
  height: DialogSize
}

/**
 * What the dialogs of the Italian result share. One of a kind is open at a time; it shows the wait panel, and OK does nothing, until
 * it calls `fill`. In a read-only calculation its inputs are locked and OK only closes.
 */
export abstract class ResultTabDialog {
  $dialog: HTMLElement | null = null
  #isFilled = false

  /** Fetches what the content needs, and fills it in. */
  abstract open(): void
  /** False when errors were shown. */
  abstract saveChanges(): boolean

  protected show({ title, cancelId, okId, width, height }: Frame): void {
    this.closeDialog()
    const content = createElement(markup`<div class="zidAdItaliaDialog">${dialogHelper.createWaitHtml()}</div>`)
    this.$dialog = content
    this.#isFilled = false
    const confirm = (): void => {
      if (this.#isFilled && (configurationData.readOnly || this.saveChanges())) this.closeDialog()
    }
    dialogHelper.openSized(
      {
        content,
        title,
        buttons: calculatorButtons(cancelId, okId, confirm),
        close: () => (this.$dialog = null),
      },
      [width, height, width, height],
    )
    this.open()
  }

  closeDialog(): void {
    if (this.$dialog) dialogOf(this.$dialog)?.close()
  }

  /** Takes the place of the wait panel. Gives the element that holds the content. */
  protected fill(content: Markup): HTMLElement {
    const lock = configurationData.readOnly && markup` disabled`
    setMarkup(this.$dialog!, markup`<fieldset class="zidAdForm"${lock}>${content}</fieldset>`)
    this.#isFilled = true
    return this.$dialog!.firstElementChild as HTMLElement
  }

  /** For the answer to a request: it is dropped when the dialog that asked has been closed. */
  protected whileOpen<Answer extends unknown[]>(go: (...answer: Answer) => void): (...answer: Answer) => void {
    const content = this.$dialog
    return (...answer) => {
      if (this.$dialog === content) go(...answer)
    }
  }

  protected withCatalogue(name: CatalogueName, go: () => void): void {
    addDialogData.loadMissingData(
      [name],
      this.whileOpen(() => {
        addDialogData.initialized = true
        go()
      }),
      this.whileOpen((_, statusText, errorText) => {
        this.closeDialog()
        const text = `*${message('solvenra.message.dialogDataFailed')}${errorText || statusText}`
        dialogHelper.showMessage(text, 'vehicleRepair.message.errorTitle')
      }),
    )
  }

  /** Shows the errors in one box, if there are any. */
  protected refuses(errors: readonly string[]): boolean {
    if (errors.length > 0) dialogHelper.showValidationErrors(errors)
    return errors.length > 0
  }
}
