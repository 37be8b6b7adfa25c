import type { DialogKit } from '../shell/dialogKit.ts'
import type { PreparedCase } from './newCaseData.ts'

export type PrepareCaseMode = 'create' | 'edit'

/** Asks for office, assessor, claim type and free fields: of a new case, or of the case that is set. */
export class PrepareCaseModalFactory {
  readonly #dialogs: Pick<DialogKit, 'open'>
  readonly #mode: PrepareCaseMode
  #caseId: string | undefined
  #answer: Promise<PreparedCase | undefined> = Promise.resolve(undefined)

  constructor(dialogs: Pick<DialogKit, 'open'>, mode: PrepareCaseMode) {
    this.#dialogs = dialogs
    this.#mode = mode
  }

  setCaseId(caseId: string): this {
    this.#caseId = caseId
    return this
  }

  open(): this {
    this.#answer = this.#show()
    return this
  }

  async #show(): Promise<PreparedCase | undefined> {
    const { default: dialog } = await import('./PrepareCaseDialog.vue')
    return this.#dialogs.open<PreparedCase>(
      dialog,
      { mode: this.#mode, caseId: this.#caseId },
      { backdropClose: false },
    )
  }

  /** What the user confirmed; nothing when the dialog was closed otherwise. */
  getInstance(): Promise<PreparedCase | undefined> {
    return this.#answer
  }
}
