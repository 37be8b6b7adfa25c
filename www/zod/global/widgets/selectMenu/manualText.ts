/*
 * Puts an editable text field and an arrow button beside a select that goes on holding the value.
 * Text flows one way: the selected entry's label is copied into the field, while typed text is
 * never written back to the select. The constructor builds the elements and copies the entry once.
 * After that the owner has to call the methods, because nothing here listens to the select.
 */
import { attribute, createElement, markup } from '../../markup.ts'
import { suggest } from '../../suggestions.ts'
import { keyboardOf, wrappervirtualkeyboardExtension } from '../../virtualKeyboard.ts'
import { message } from '../../zavInstance.ts'
import { labelOf } from '../standInButton.ts'

export interface ManualOptions {
  /** 80 unless given. */
  maxLength?: number
  withVirtualKeyboard?: boolean
  isoLanguage?: string
  /** The text was changed by a key, by pasting or by a proposal. */
  onModifiedManualText?(): void
  /** The entry without a value shows as an empty text. */
  omitPleaseSelect?: boolean
}

/** The text input that takes the place of a select menu's button, with the arrow that still opens the list. */
export class ManualText {
  readonly element: HTMLElement
  readonly input: HTMLInputElement
  readonly arrow: HTMLButtonElement
  readonly options: ManualOptions
  readonly #select: HTMLSelectElement
  #label: HTMLElement | null = null
  #endProposals: (() => void) | null = null

  constructor(select: HTMLSelectElement, options: ManualOptions) {
    // The select needs its id before this runs: "selectMenu1" gives "selectMenu1-manualText",
    // which the label's `for` relies on later.
    const id = `${select.id}-manualText`
    this.#select = select
    this.options = options
    this.element = createElement(markup`<span class="ui-selectmenu-manual">
      <input type="text" id="${id}" name="${id}" class="ui-selectmenu-plus-manual-input" maxlength="${options.maxLength || 80}" autocomplete="off"${attribute('aria-label', labelOf(select))}>
      <button type="button" class="ui-selectmenu" role="combobox" aria-expanded="false" aria-label="${message('common.btn.showEntries')}"></button>
    </span>`)
    this.input = this.element.querySelector('input')!
    this.arrow = this.element.querySelector('button')!
    // Setting `value` from a script fires no input event, so `showEntry` and `refresh` don't count
    // as changes by the user.
    this.input.addEventListener('input', () => options.onModifiedManualText?.())
    if (options.withVirtualKeyboard) wrappervirtualkeyboardExtension(this.input, { isoLanguage: options.isoLanguage })
    this.showEntry()
  }

  get #entryText(): string {
    const { value, selectedOptions } = this.#select
    return this.options.omitPleaseSelect && !value ? '' : (selectedOptions[0]?.label ?? '')
  }

  showEntry(): void {
    this.input.value = this.input.title = this.#entryText
    this.#nameEntry()
  }

  /** A text of the user's own stays. */
  refresh(): void {
    // Has to be read first, since `showEntry` overwrites the field.
    const text = this.input.value
    // Only the labels of the selected entry and of entries without a value count as not the user's
    // own. If the field says "Audi" and the select has moved to "BMW", "Audi" stays; `showEntry`
    // alone would replace it.
    const entries = [...this.#select.options].filter(({ value }) => value === this.#select.value || value === '')
    this.showEntry()
    if (text && !entries.some(({ label }) => label === text)) this.input.value = text
  }

  update(isReadOnly: boolean): void {
    const { disabled, options } = this.#select
    Object.assign(this.input, { disabled, readOnly: isReadOnly })
    this.input.classList.toggle('selectmenu-manual-text-state-readonly', isReadOnly)
    this.arrow.disabled = disabled || isReadOnly
    this.arrow.classList.toggle('ui-state-disabled', disabled)
    // Without an entry that has a value there is nothing to pick, so the arrow goes and the field
    // stays.
    this.arrow.hidden = ![...options].some(({ value }) => value)
  }

  setProposals(texts: readonly string[]): void {
    // Ends the earlier proposals before new ones are attached to the same input; an empty list
    // leaves none.
    this.#endProposals?.()
    this.#endProposals = texts.length > 0 ? suggest(this.input, texts, this.options.onModifiedManualText) : null
    const keyboard = keyboardOf(this.input)
    if (keyboard) keyboard.options.withAutocomplete = texts.length > 0
  }

  /** The entry's own name beside the user's text; null takes it away. */
  setLabel(css: Partial<CSSStyleDeclaration> | null): void {
    // Taken before the old label is removed, so that only a label that wasn't there fades in and a
    // replaced one doesn't flicker.
    const isNew = !this.#label
    this.#label?.remove()
    this.#label = css && createElement(markup`<label data-role="lbl-original-name" for="${this.input.id}"></label>`)
    if (!this.#label) return
    Object.assign(this.#label.style, css)
    this.element.prepend(this.#label)
    this.#nameEntry()
    if (isNew) this.#label.animate({ opacity: 0, offset: 0 }, 200)
  }

  #nameEntry(): void {
    // An entry without a value leaves the label empty.
    if (this.#label) this.#label.textContent = this.#select.value && this.#entryText
  }

  remove(): void {
    keyboardOf(this.input)?.destroy()
    this.element.remove()
  }
}
