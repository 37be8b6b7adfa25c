import dayjs from 'dayjs'
import { reactive } from 'vue'
import type { AppEvents, NoticeWith } from '../shell/events.ts'
import type { DialogAnswer } from './answers.ts'

/** A notice that can tell the answer. */
export type AnswerNotice = NoticeWith<ModalDialogData>

export interface ModalDialogParameters {
  /** Message keys or finished texts. */
  title?: string
  text?: string
  /** Names of the notices that tell everybody the answer. */
  events?: { ok?: AnswerNotice; cancel?: AnswerNotice }
  /** Comes back with the answer. */
  returnData?: unknown
  /** How the chosen date is written; ISO 8601 in UTC unless said otherwise. */
  format?: string
  /** Which of the accept buttons the page shows; the OK button unless said otherwise. */
  okButton?: boolean
  continueButton?: boolean
  continueButtonTranslationKey?: string
  cancelButtonTranslationKey?: string
  [forThePage: string]: unknown
}

/** What the notices carry and the dialog closes with. */
export interface ModalDialogData {
  parameters: ModalDialogParameters & { events: { ok: AnswerNotice; cancel: AnswerNotice } }
  answer: DialogAnswer
  returnData?: unknown
  selectedDate?: string
}

/** Behind dialogs that ask for an agreement or a date, and tell the answer to every open page. */
export class ModalDialogCtrl {
  readonly data: ModalDialogData
  /** What the page shows. */
  readonly modalData: ModalDialogParameters
  readonly #events: AppEvents
  readonly #close: (data: ModalDialogData) => void

  constructor(parameters: ModalDialogParameters, events: AppEvents, close: (data: ModalDialogData) => void) {
    const { events: names, ...forPage } = parameters
    this.modalData = {
      okButton: !forPage.okButton && !forPage.continueButton,
      continueButtonTranslationKey: 'common.Continue',
      cancelButtonTranslationKey: 'common.Cancel',
      ...forPage,
    }
    this.data = reactive({
      parameters: { ...parameters, events: { ok: 'modal:ok', cancel: 'modal:cancel', ...names } },
      answer: 'USER_CANCEL',
    })
    this.#events = events
    this.#close = close
  }

  /** Accepts with the chosen date; the present moment where none was asked for. */
  okButton(): void {
    const date = dayjs(this.data.selectedDate)
    if (!date.isValid()) return this.cancelButton()
    const { format } = this.data.parameters
    this.data.selectedDate = format ? date.format(format) : date.toISOString()
    this.continueButton()
  }

  continueButton(): void {
    const { parameters } = this.data
    if (parameters.returnData !== undefined) this.data.returnData = parameters.returnData
    this.#end('USER_OK', parameters.events.ok)
  }

  cancelButton(): void {
    this.#end('USER_CANCEL', this.data.parameters.events.cancel)
  }

  #end(answer: DialogAnswer, event: AnswerNotice): void {
    this.data.answer = answer
    this.#events.broadcast(event, this.data)
    this.#close(this.data)
  }
}
