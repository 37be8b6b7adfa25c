import { vi } from 'vitest'
import type { Component } from 'vue'
import type { DialogKit, DialogOptions } from '../shell/dialogKit.ts'
import { translate, type Translation } from '../shell/translation.ts'

interface OpenedDialog {
  /** Title and text as the user would read them; empty where the dialog's page has its own. */
  readonly title: string
  readonly text: string
  /** The props of its page. */
  parameters: Record<string, unknown>
  options: DialogOptions
  close(result?: unknown): void
}

interface Wording {
  title?: string
  text?: string
  parameters?: Record<string, unknown>
}

/** Dialogs that are not drawn. Each stays open until the test answers it, or the app closes it. */
export class TestDialogs implements DialogKit {
  /** The open ones, the newest last. */
  readonly shown: OpenedDialog[] = []
  readonly #translation: Translation

  constructor(translation: Translation) {
    this.#translation = translation
  }

  get openCount(): number {
    return this.#closable.length
  }

  get #closable(): OpenedDialog[] {
    return this.shown.filter(({ options }) => !options.staysOnPageChange)
  }

  open<Result>(_page: Component, parameters: Record<string, unknown> = {}, options: DialogOptions = {}) {
    return new Promise<Result | undefined>((resolve) => {
      const wording = (parameters.message ?? parameters.parameters ?? parameters) as Wording
      const read = (text?: string) => translate(this.#translation, text, wording.parameters)
      const dialog: OpenedDialog = {
        // A notice on screen takes the words of the next one.
        get title() {
          return read(wording.title)
        },
        get text() {
          return read(wording.text)
        },
        parameters,
        options,
        close: (result) => {
          if (this.shown.includes(dialog)) this.shown.splice(this.shown.indexOf(dialog), 1)
          resolve(result as Result | undefined)
        },
      }
      this.shown.push(dialog)
      options.afterOpen?.()
      const { signal } = options
      if (signal?.aborted) dialog.close(signal.reason)
      else signal?.addEventListener('abort', () => dialog.close(signal.reason))
    })
  }

  async closeAll(): Promise<void> {
    for (const dialog of this.#closable) dialog.close()
  }

  /** Waits for a dialog, closes the newest with this result ("USER_OK" for a question), and gives it for a look. */
  async answer(result?: unknown): Promise<OpenedDialog> {
    const dialog = await vi.waitUntil(() => this.shown.at(-1), { timeout: 15_000, interval: 5 })
    dialog.close(result)
    return dialog
  }
}
