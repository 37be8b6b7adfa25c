import { createElement, markup } from '../markup.ts'
import { reportFailure } from '../reportFailure.ts'
import { message } from '../zavInstance.ts'
import type { DateKind } from './dateField/calendar.ts'
import { afterLastKey, tidied } from './dateField/typing.ts'
import { formatDate, parseDate } from './dateFormat.ts'
import { openPopup } from './popup.ts'

export interface DateFieldOptions {
  /** Such as "dd.MM.yyyy", "MM/yyyy" or "HH:mm", which also says what is chosen; the page's date format unless given. */
  format?: string
  /** The limits of the calendar. What is typed is judged by the form's rules. */
  minDate?: Date
  maxDate?: Date
  /** Shown in the empty field; the format in the user's language unless given. */
  hint?: string
  buttonTitle?: string
  /** For a time of day: the caption of a button that takes the present one. */
  nowText?: string
  /** Any text can be typed. */
  freeText?: boolean
}

const kindOf = (format: string): DateKind => (format.includes('dd') ? 'date' : format.includes('MM') ? 'month' : 'time')

const hintOf = (format: string): string =>
  format.replace(/dd|MM|yyyy|HH|mm/g, (part) => message(`common.lbl.datePart.${part}`))

/** Only typing at the end is guided: a mask that filled a gap in the middle would pull the month's digits into the day. */
function addMask(input: HTMLInputElement, format: string, signal: AbortSignal): void {
  const write = (text: string): void => {
    if (input.value !== text) input.value = text
  }
  const guide = (): void => {
    if (input.selectionEnd === input.value.length) write(afterLastKey(input.value, format))
  }
  // Before the page's own listeners, which are to see the finished text.
  input.addEventListener('input', guide, { signal, capture: true })
  input.addEventListener('change', () => write(tidied(input.value, format)), { signal, capture: true })
}

const fields = new WeakMap<Element, DateField>()

/** A text input for a day, a month or a time of day, with a mask and a button that opens the calendar. */
class DateField {
  readonly format: string
  readonly #input: HTMLInputElement
  readonly #options: DateFieldOptions
  readonly #button: HTMLButtonElement
  readonly #observer: MutationObserver
  readonly #life = new AbortController()
  #close: (() => void) | null = null

  constructor(input: HTMLInputElement, options: DateFieldOptions) {
    const { format = zavInstance.dateFormat ?? 'dd.MM.yyyy', freeText } = options
    const kind = kindOf(format)
    const title = options.buttonTitle ?? message(`common.tt.choose.${kind}`)
    this.format = format
    this.#input = input
    this.#options = options
    this.#button = createElement(
      markup`<button type="button" class="ui-datepicker-trigger btnCalendar" data-kind="${kind}" title="${title}" aria-label="${title}" aria-haspopup="dialog"></button>`,
    )
    this.#button.addEventListener('click', () => (this.#close ? this.#close() : this.open().catch(reportFailure)))
    // The buttons of an on-screen keyboard stay next to their input.
    let last: Element = input
    while (last.nextElementSibling?.matches('.btnVirtualKeyboard, .hidden-keyboard-icon'))
      last = last.nextElementSibling
    last.after(this.#button)

    Object.assign(input, { placeholder: options.hint ?? hintOf(format), autocomplete: 'off' })
    input.classList.add('hasDatepicker')
    input.classList.toggle('hasInputmask', !freeText)
    if (!freeText) input.size = format.length
    if (!freeText) addMask(input, format, this.#life.signal)

    const follow = () => (this.#button.disabled = input.disabled || input.readOnly)
    this.#observer = new MutationObserver(follow)
    this.#observer.observe(input, { attributeFilter: ['disabled', 'readonly'] })
    follow()
  }

  /** Local time, a day at midnight; null when the text is no date. */
  getDate(): Date | null {
    return parseDate(this.#input.value, this.format)
  }

  /** Raises no event. */
  setDate(date: Date | null): void {
    this.#input.value = date ? formatDate(date, this.format) : ''
  }

  async open(): Promise<void> {
    const before = this.#input.value
    const { drawCalendar } = await import('./dateField/calendar.ts')
    // Whoever types by now would go on in the calendar.
    if (this.#input.value !== before) return
    if (this.#close || this.#button.disabled || !this.#button.isConnected) return
    const element = createElement(
      markup`<div class="ui-datepicker" role="dialog" aria-label="${this.#button.title}"></div>`,
    )
    const { minDate, maxDate, nowText } = this.#options
    if (kindOf(this.format) !== 'time') element.addEventListener('keydown', ({ key }) => this.#typeInstead(key))
    let remove: () => void
    this.#close = openPopup(element, {
      anchor: this.#button,
      place: this.#input,
      fill: () => {
        remove = drawCalendar(element, {
          kind: kindOf(this.format),
          date: this.getDate(),
          minDate,
          maxDate,
          nowText,
          onSelect: (date) => this.#take(date),
          onDone: () => this.#close?.(),
        })
      },
      onClose: () => {
        this.#close = null
        remove()
      },
    })
  }

  /** The browser puts a typed digit where the focus is now. */
  #typeInstead(key: string): void {
    if (!/^\d$/.test(key)) return
    this.#close?.()
    this.#input.focus()
    this.#input.select()
  }

  #take(date: Date): void {
    const before = this.#input.value
    this.setDate(date)
    if (this.#input.value !== before) this.#input.dispatchEvent(new Event('change', { bubbles: true }))
  }

  destroy(): void {
    this.#close?.()
    this.#observer.disconnect()
    this.#button.remove()
    this.#life.abort()
    this.#input.classList.remove('hasDatepicker', 'hasInputmask')
    fields.delete(this.#input)
  }
}

export const dateFieldOf = (input: Element): DateField | undefined => fields.get(input)

/** Makes an input a date field, in place of the one that it may have been. */
export function dateField(input: HTMLInputElement, options: DateFieldOptions = {}): DateField {
  fields.get(input)?.destroy()
  const field = new DateField(input, options)
  fields.set(input, field)
  return field
}
