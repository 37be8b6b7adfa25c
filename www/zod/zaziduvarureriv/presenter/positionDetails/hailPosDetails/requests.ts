import { postAction } from '../../../../global/postAction.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import type { RequestFailure } from '../../../../global/requests.ts'
import { controller, REMOTE_HELPER } from '../../../controller/calculationController/controller.ts'
import { releaseLock } from '../../../controller/calculationController/pendingSave.ts'
import { toRecord } from '../../../controller/positionsController/copies.ts'
import type { Maybe, RepairPosition } from '../../../model/records.ts'

/** Times are in the calculation's units of lacquer time. */
export interface ComparisonAnswer {
  laquerTime?: Maybe<number>
  laquerMaterial?: Maybe<number>
  laquerPrepareTime?: Maybe<number>
  laquerPrepareMaterial?: Maybe<number>
  withLaquerPrepTime?: Maybe<number>
  withoutLaquerPrepTime?: Maybe<number>
  /** The percentage by which the steps of the rates change the labour; negative for a discount. */
  labourStep?: Maybe<number>
}

interface Question {
  work?: Maybe<RepairPosition>
  lacquer?: Maybe<RepairPosition>
  /** The dialog can't be confirmed until the answer is shown. */
  blocksOk: boolean
  /** Not called when the answer is known. */
  wait(): void
  show(answer: ComparisonAnswer): void
  /** The page has told the user why. */
  fail(): void
}

interface Asked extends Question {
  fields: Record<string, string>
  key: string
  /** On a bad line the user gets OK back at this time, answered or not. */
  patientUntil: number
}

/** Milliseconds. No comparison is worth more waiting than that, for the user or for the saves that wait for their turn. */
const patience = 8000

/** Milliseconds until the queue looks again whether a save has ended, or its panel has gone. */
const lockPause = 200

/**
 * The questions of one panel to the server. They go out one at a time and take turns with the saves. Only the newest question on a
 * subject is shown, and no question is asked twice: an answer is kept under all that was sent for it.
 */
export class ComparisonQueue {
  readonly #panel: Element
  readonly #open = new Map<string, Asked>()
  readonly #answers = new Map<string, ComparisonAnswer>()
  #isServing = false
  #blockedButton: HTMLButtonElement | null = null

  /** The queue ends when the element leaves the page. */
  constructor(panel: Element) {
    this.#panel = panel
  }

  ask(subject: string, question: Question): void {
    const { work, lacquer } = question
    const fields = {
      ...(work && { prepressWorkPos: JSON.stringify(toRecord(work)) }),
      ...(lacquer && { prepressLacquerPos: JSON.stringify(toRecord(lacquer)) }),
    }
    const key = JSON.stringify(fields)
    const known = this.#answers.get(key)
    if (known) {
      this.drop(subject)
      return question.show(known)
    }
    this.#open.set(subject, { ...question, fields, key, patientUntil: Date.now() + patience })
    question.wait()
    // The dialog that is just being built enables its button after the panel is drawn.
    queueMicrotask(() => {
      this.#updateOk()
      if (!this.#isServing) this.#serve().catch(reportFailure)
    })
  }

  /** What runs or waits on the subject is not wanted any more. */
  drop(subject: string): void {
    this.#open.delete(subject)
    this.#updateOk()
  }

  dispose(): void {
    this.#open.clear()
    this.#updateOk()
  }

  async #serve(): Promise<void> {
    this.#isServing = true
    try {
      while (this.#open.size > 0 && this.#panel.isConnected) {
        if (controller.activeBackendCall) {
          await new Promise((resolve) => setTimeout(resolve, lockPause))
          this.#updateOk()
        } else await this.#send([...this.#open.values()][0]!)
      }
    } finally {
      this.#isServing = false
      this.dispose()
    }
  }

  async #send({ fields, key }: Asked): Promise<void> {
    controller.activeBackendCall = true
    const request = { componentName: REMOTE_HELPER, action: 'costComparePrePress', ...fields }
    const limit = new AbortController()
    const giveUpAt = Date.now() + patience
    const watch = setInterval(() => {
      if (!this.#panel.isConnected || Date.now() >= giveUpAt) limit.abort()
    }, lockPause)
    const answer = await postAction<ComparisonAnswer>(request, {
      global: false,
      signal: limit.signal,
      fail: (failure) => this.#tell(failure),
    })
      .catch((error: unknown) => void reportFailure(error))
      .finally(() => {
        clearInterval(watch)
        releaseLock()
      })
    if (answer) this.#answers.set(key, answer)
    if (!this.#panel.isConnected) return
    for (const [subject, question] of this.#open) {
      if (question.key !== key) continue
      this.drop(subject)
      if (answer) question.show(answer)
      else question.fail()
    }
  }

  /** Who has confirmed the dialog misses no amount, and his entries are on their way. */
  #tell(failure: RequestFailure): void {
    if (this.#panel.isConnected) zavInstance.ajaxErrorCallback(failure)
    else failure.isShown = true
  }

  /** A button that the dialog has disabled itself is left alone. */
  #updateOk(): void {
    const now = Date.now()
    const isBlocked = [...this.#open.values()].some(({ blocksOk, patientUntil }) => blocksOk && now < patientUntil)
    if (isBlocked) this.#blockedButton ??= this.#panel.closest('dialog')?.querySelector('.btn_ok:enabled') ?? null
    if (this.#blockedButton) this.#blockedButton.disabled = isBlocked
    if (!isBlocked) this.#blockedButton = null
  }
}
