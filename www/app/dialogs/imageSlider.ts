/*
 * Keeps the chosen slide in the shared app state and opens the slider page over it. Opening and
 * closing are joined by an abort signal, made anew for each opening.
 */
import type { AppState } from '../shell/appState.ts'
import type { DialogKit } from '../shell/dialogKit.ts'
import type { ReportFailure } from '../shell/reportFailure.ts'

/** Shows the files of `slides` one by one over the whole screen. The opening page sets the list and the first file. */
export class ImageSlider {
  readonly #dialogs: DialogKit
  readonly #state: AppState
  readonly #reportFailure: ReportFailure
  #closing: AbortController | undefined

  constructor(dialogs: DialogKit, state: AppState, reportFailure: ReportFailure) {
    this.#dialogs = dialogs
    this.#state = state
    this.#reportFailure = reportFailure
  }

  /**
   * Index 2 makes the third entry of `slides` the active file; an index beyond the list leaves
   * `activeFile` undefined.
   */
  slideHasChanged(index: number): this {
    this.#state.activeSlide = index
    this.#state.activeFile = this.#state.slides[index]
    return this
  }

  showImageSliderModal(): this {
    const closing = new AbortController()
    this.#closing = closing
    // The signal exists before the page is loaded, so a close during the import is not lost.
    const open = async () => {
      const { default: page } = await import('./ImageSliderDialog.vue')
      await this.#dialogs.open(page, {}, { cssClass: 'app-dialog--full', signal: closing.signal })
    }
    open().catch(this.#reportFailure)
    return this
  }

  closeImageSliderModal(): void {
    this.#closing?.abort()
  }
}
