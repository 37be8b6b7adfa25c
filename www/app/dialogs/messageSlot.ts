import { reactive, type Component } from 'vue'
import type { AppState, ModalData } from '../shell/appState.ts'
import type { DialogKit, DialogOptions } from '../shell/dialogKit.ts'
import type { AppEvents } from '../shell/events.ts'
import type { DialogAnswer } from './answers.ts'
import { endOfTyping, isTyping } from './endOfTyping.ts'

interface ShownDialog {
  message: ModalData
  /** Its page shows whatever the message says, and asks nothing. */
  isNotice: boolean
  closing: AbortController
}

interface SlotOptions extends DialogOptions {
  isNotice?: boolean
}

const emptyMessage: Required<ModalData> = {
  title: '',
  text: '',
  error: undefined,
  parameters: {},
  links: [],
  lines: [],
  data: {},
}

/**
 * Shows the app's messages one at a time: of several in a row the user reads the last one, in the first dialog. A question keeps
 * its own text, so that nobody confirms what he has not read; what comes while it is open is shown above it. A notice that comes by
 * itself waits until nobody is typing.
 */
export class MessageSlot {
  readonly #shown: ShownDialog[] = []
  /** Notices that wait, by their words. */
  readonly #late = new Set<string>()
  readonly #dialogs: DialogKit
  readonly #events: AppEvents
  readonly #state: AppState
  #wasUsed = false

  constructor(dialogs: DialogKit, events: AppEvents, state: AppState) {
    this.#dialogs = dialogs
    this.#events = events
    this.#state = state
  }

  /** True once any message has been shown since the start of the app. */
  get wasUsed(): boolean {
    return this.#wasUsed
  }

  /** The user reads a notice, or will as soon as he has ended typing. Those that still wait say nothing of what he has asked for since. */
  get isNoticeShown(): boolean {
    return (this.#late.size > 0 && isTyping()) || this.#shown.at(-1)?.isNotice === true
  }

  /** Shows a notice. Resolves as soon as the user can read it; one that waits holds nobody up. */
  tell(page: Component, message: ModalData): Promise<void> {
    this.#state.loading = false
    const top = this.#shown.at(-1)
    if (isTyping()) this.#tellLater(page, message)
    else if (top?.isNotice) Object.assign(top.message, emptyMessage, message)
    else return this.#showNotice(page, message)
    return Promise.resolve()
  }

  /** Of several that have waited each gets a dialog of its own, since nobody has read the ones before. */
  #tellLater(page: Component, message: ModalData): void {
    const words = JSON.stringify([message.title, message.text, message.parameters, message.lines, message.links])
    if (this.#late.has(words)) return
    this.#late.add(words)
    void endOfTyping().then(() => {
      this.#late.delete(words)
      void this.#showNotice(page, message)
    })
  }

  #showNotice(page: Component, message: ModalData): Promise<void> {
    return new Promise((resolve) => {
      const options = { isNotice: true, afterOpen: resolve, staysOnPageChange: true }
      void this.show(page, message, options).then(() => resolve())
    })
  }

  /** Shows a dialog whatever else is open. */
  async show(page: Component, message: ModalData, options: SlotOptions = {}): Promise<DialogAnswer> {
    const { isNotice = false, ...kitOptions } = options
    const dialog = { message: reactive({ ...emptyMessage, ...message }), isNotice, closing: new AbortController() }
    this.#wasUsed = true
    this.#shown.push(dialog)
    this.#state.modalData = dialog.message
    let answer: DialogAnswer | undefined
    try {
      const parameters = { message: dialog.message }
      answer = await this.#dialogs.open<DialogAnswer>(page, parameters, {
        ...kitOptions,
        signal: dialog.closing.signal,
      })
    } catch (error) {
      console.error('A message could not be shown', error)
    }
    // Closed by the back key, a tap beside it or a change of page.
    if (this.#remove(dialog)) this.#events.raise('modal:cancel')
    return answer ?? 'USER_CANCEL'
  }

  /** The newest dialog is answered with OK. */
  ok(): void {
    this.#events.broadcast('modal:ok')
    this.close('USER_OK')
  }

  cancel(): void {
    this.#events.raise('modal:cancel')
    this.close('USER_CANCEL')
  }

  close(answer: DialogAnswer): void {
    const dialog = this.#shown.at(-1)
    if (!dialog) return
    this.#remove(dialog)
    dialog.closing.abort(answer)
  }

  #remove(dialog: ShownDialog): boolean {
    const index = this.#shown.indexOf(dialog)
    if (index < 0) return false
    this.#shown.splice(index, 1)
    this.#state.modalData = this.#shown.at(-1)?.message ?? dialog.message
    return true
  }
}
