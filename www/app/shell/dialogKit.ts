import { modalController } from '@ionic/vue'
import type { Component } from 'vue'

type IonicComponent = Parameters<typeof modalController.create>[0]['component']

export interface DialogOptions {
  /** A tap beside the dialog closes it; true unless said otherwise. */
  backdropClose?: boolean
  cssClass?: string
  afterOpen?: () => void
  /** Closes the dialog from outside; the reason becomes the result. */
  signal?: AbortSignal
  /** A change of page leaves it open. */
  staysOnPageChange?: boolean
}

/**
 * Opens components as dialogs, any number above each other. A dialog's component gets its parameters as props, and the prop
 * `close`: what it is called with becomes the result.
 */
export interface DialogKit {
  open<Result = unknown>(
    component: Component,
    parameters?: Record<string, unknown>,
    options?: DialogOptions,
  ): Promise<Result | undefined>
  closeAll(): Promise<void>
  readonly openCount: number
}

/**
 * For screen readers the dialog is an element of Ionic's own, which no id of ours reaches. So it gets its title as a text, and the next
 * one when the dialog goes on to another record.
 */
function nameDialog(dialog: HTMLElement): void {
  const title = dialog.querySelector('h1, h2, p')
  if (!title) return
  function takeTitle(): void {
    const text = title!.textContent.trim()
    if (text) dialog.shadowRoot?.querySelector('[role="dialog"]')?.setAttribute('aria-label', text)
  }
  takeTitle()
  new MutationObserver(takeTitle).observe(title, { characterData: true, childList: true, subtree: true })
}

export class IonicDialogKit implements DialogKit {
  readonly #open = new Set<HTMLIonModalElement>()

  get openCount(): number {
    return this.#open.size
  }

  async open<Result>(
    component: Component,
    parameters: Record<string, unknown> = {},
    options: DialogOptions = {},
  ): Promise<Result | undefined> {
    const backdropDismiss = options.backdropClose ?? true
    const dialog = await modalController.create({
      component: component as IonicComponent,
      componentProps: { ...parameters, close: (result?: Result) => void dialog.dismiss(result) },
      cssClass: ['app-dialog', options.cssClass ?? ''].filter(Boolean),
      backdropDismiss,
      keyboardClose: true,
    })
    dialog.addEventListener('willPresent', () => nameDialog(dialog), { once: true })
    if (!options.staysOnPageChange) this.#open.add(dialog)
    try {
      await dialog.present()
      dialog.querySelector<HTMLElement>('[autofocus]')?.focus()
      options.afterOpen?.()
      const { signal } = options
      function closeBySignal(): void {
        // What comes next waits until the dialog is gone.
        dialog.animated = false
        void dialog.dismiss(signal?.reason)
      }
      if (signal?.aborted) closeBySignal()
      else signal?.addEventListener('abort', closeBySignal, { once: true })
      const { data } = await dialog.onDidDismiss<Result>()
      return data
    } finally {
      this.#open.delete(dialog)
    }
  }

  async closeAll(): Promise<void> {
    await Promise.all([...this.#open].toReversed().map((dialog) => dialog.dismiss()))
  }
}
