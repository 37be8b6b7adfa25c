import type { Component } from 'vue'
import type { AppState } from '../shell/appState.ts'
import type { DialogKit, DialogOptions } from '../shell/dialogKit.ts'
import type { AppEvents } from '../shell/events.ts'
import type { DialogAnswer } from './answers.ts'
import ConfirmDeleteDialog from './ConfirmDeleteDialog.vue'
import ConfirmDialog from './ConfirmDialog.vue'
import MessageDialog from './MessageDialog.vue'
import { MessageSlot } from './messageSlot.ts'
import type { ModalDialogData, ModalDialogParameters } from './modalDialogCtrl.ts'
import PromptDialog from './PromptDialog.vue'

export interface ConfirmData {
  /** Labels as message keys or finished texts. */
  buttons?: { ok?: { text: string }; cancel?: { text: string } }
  /** For long texts. */
  bigger?: boolean
}

export interface MessageServiceNeeds {
  dialogs: DialogKit
  events: AppEvents
  state: AppState
}

/**
 * All dialogs of the app. Titles and texts are message keys or finished texts. A question resolves with the user's answer; a dialog
 * closed without one, or that could not be shown, counts as cancelled.
 */
export class MessageService {
  readonly #needs: MessageServiceNeeds
  readonly #slot: MessageSlot

  constructor(needs: MessageServiceNeeds) {
    this.#needs = needs
    this.#slot = new MessageSlot(needs.dialogs, needs.events, needs.state)
  }

  success(title: string, text: string, error?: unknown, parameters?: Record<string, unknown>): void {
    void this.error(title, text, error, parameters)
  }

  /** Resolves when the user can read the message, not when it is closed; that is told by "modal:cancel". */
  error(title: string, text: string, error?: unknown, parameters?: Record<string, unknown>): Promise<void> {
    return this.#slot.tell(MessageDialog, { title, text, error, parameters })
  }

  /** A question; the notices "modal:ok" and "modal:cancel" tell its answer, too. */
  prompt(title: string, text: string, data: Record<string, unknown> = {}): Promise<DialogAnswer> {
    return this.#slot.show(PromptDialog, { title, text, data })
  }

  okModal(): void {
    this.#slot.ok()
  }

  closeModal(): void {
    this.#slot.cancel()
  }

  async confirm(title: string, text: string, data: ConfirmData = {}): Promise<DialogAnswer> {
    const options = { cssClass: data.bigger ? 'app-dialog--wide' : undefined }
    return (await this.#open<DialogAnswer>(ConfirmDialog, { title, text, data }, options)) ?? 'USER_CANCEL'
  }

  /** The notices named in `events` tell the answer, too, and carry `returnData`. */
  async confirmDelete(parameters: ModalDialogParameters): Promise<DialogAnswer> {
    return (await this.#open<ModalDialogData>(ConfirmDeleteDialog, { parameters }))?.answer ?? 'USER_CANCEL'
  }

  async #open<Result>(
    page: Component,
    parameters: Record<string, unknown>,
    options?: DialogOptions,
  ): Promise<Result | undefined> {
    try {
      return await this.#needs.dialogs.open<Result>(page, parameters, options)
    } catch (error) {
      console.error('A dialog could not be shown', error)
      return undefined
    }
  }
}
