import { drawText, isDisabled } from './selectMenu/entries.ts'
import { EntryList } from './selectMenu/list.ts'
import { ManualText, type ManualOptions } from './selectMenu/manualText.ts'
import { needsOwnList, type SelectMenuOptions } from './selectMenu/options.ts'
import { TypeAhead } from './selectMenu/typeAhead.ts'
import { standInButton, watchSelect } from './standInButton.ts'

export type { SelectMenuOptions }

/** The `detail` of the change events that a menu with its own list raises on its select. */
export const SELECTMENU_PROPAGATE_CHANGES_EVENT = 'SELECTMENU_PROPAGATE_CHANGES_EVENT'

const steps: Record<string, number> = {
  ArrowDown: 1,
  ArrowUp: -1,
  PageDown: 8,
  PageUp: -8,
  End: Infinity,
  Home: -Infinity,
}

const menus = new WeakMap<Element, SelectMenu>()

/**
 * A drop-down list. The select holds the value and is shown as it is, until something is asked for that it can't do; from then on
 * a button and a list of our own stand in for it.
 */
export class SelectMenu {
  readonly select: HTMLSelectElement
  readonly options: SelectMenuOptions
  readonly #life = new AbortController()
  readonly #search = new TypeAhead()
  #button: HTMLButtonElement | null = null
  #list: EntryList | null = null
  #isReadOnly = false
  #manual: ManualText | null = null
  #manualOptions: ManualOptions = {}
  #labelCss: Partial<CSSStyleDeclaration> | null = null

  constructor(select: HTMLSelectElement, options: SelectMenuOptions) {
    const { signal } = this.#life
    this.select = select
    this.options = options
    select.disabled = options.disabled ?? select.disabled
    this.#setWidth(select)
    select.addEventListener('change', (event) => this.#changed(event), { signal })
    select.addEventListener('blur', () => options.blur?.(), { signal })
    watchSelect(select, signal, () => this.#update())
    if (needsOwnList(options)) this.#standIn()
  }

  /** What the user sees of it. */
  get widget(): HTMLElement {
    return this.#manual?.element ?? this.#button ?? this.select
  }

  /** The entry that is marked in the open list. */
  get activeOption(): HTMLOptionElement | undefined {
    return this.#list?.active
  }

  #setWidth({ style }: HTMLElement): void {
    const { width } = this.options
    if (width) style.width = typeof width === 'number' ? `${width}px` : width
  }

  #changed(event: Event): void {
    const item = this.select.selectedOptions[0]
    const isUsers = !this.#button || (event as CustomEvent).detail === SELECTMENU_PROPAGATE_CHANGES_EVENT
    if (!isUsers) this.refresh()
    else if (item) this.options.change?.(event, { item })
  }

  #standIn(): HTMLButtonElement {
    if (this.#button) return this.#button
    const button = (this.#button = standInButton(this.select, this.#life.signal))
    this.#setWidth(button)
    this.#serve(button)
    this.#update()
    return button
  }

  #serve(control: HTMLElement): void {
    control.addEventListener('click', () => (this.#list ? this.close() : this.open()))
    control.addEventListener('keydown', (event) => this.#takeKey(event) && event.preventDefault())
    control.addEventListener('blur', () => this.options.blur?.())
  }

  /** Whether the key meant something. In a closed menu the keys choose at once, as they do in a select. */
  #takeKey({ key, altKey, ctrlKey, metaKey, timeStamp }: KeyboardEvent): boolean {
    if (this.#isReadOnly || metaKey || (ctrlKey && !altKey)) return false
    const entries = [...this.select.options].filter((option) => !isDisabled(option) && !option.hidden)
    const current = this.#list ? this.#list.active : this.select.selectedOptions[0]
    const go = (option?: HTMLOptionElement) => option && (this.#list ? this.#list.mark(option) : this.#choose(option))
    const step = steps[key]
    if (key === 'Enter' || (key === ' ' && !this.#search.isSearching(timeStamp)) || (step && altKey)) {
      if (!this.#list) this.open()
      else if (current && entries.includes(current)) this.#choose(current)
    } else if (step) {
      // A choice would replace the user's own text.
      if (this.#manual && !this.#list) this.open()
      else go(entries[Math.max(0, Math.min(entries.indexOf(current!) + step, entries.length - 1))])
    } else if (key.length === 1) {
      if (this.#manual) this.open()
      go(this.#search.find(entries, key, timeStamp, this.options.buildRegExForFilteringByKeyboard))
    } else return false
    return true
  }

  #choose(option: HTMLOptionElement): void {
    const isOther = !option.selected
    option.selected = true
    this.close()
    this.#manual?.showEntry()
    this.#update()
    if (isOther)
      this.select.dispatchEvent(
        new CustomEvent('change', { bubbles: true, detail: SELECTMENU_PROPAGATE_CHANGES_EVENT }),
      )
  }

  #update(): void {
    const button = this.#button
    if (!button) return
    const { disabled, selectedOptions } = this.select
    button.replaceChildren(selectedOptions[0] ? drawText(selectedOptions[0], this.options, true) : '')
    button.disabled = disabled
    button.hidden = this.#manual !== null
    button.ariaReadOnly = String(this.#isReadOnly)
    button.classList.toggle('selectmenu-state-readonly', this.#isReadOnly)
    this.#manual?.update(this.#isReadOnly)
    if (disabled || this.#isReadOnly) this.close()
    this.#list?.draw()
  }

  open(): void {
    if (this.#list || this.#isReadOnly || this.select.disabled) return
    const control = this.#manual?.arrow ?? this.#standIn()
    control.focus({ preventScroll: true })
    this.#list = new EntryList({
      select: this.select,
      options: this.options,
      anchor: this.widget,
      control,
      choose: (option) => this.#choose(option),
      onClose: () => (this.#list = null),
    })
  }

  close(): void {
    this.#list?.close()
  }

  /** After the program has changed the value or the entries. A typed text stays; proposals and the entry's name go. */
  refresh(): void {
    this.switchLabelWithOriginalName(false)
    this.setManualProposals([])
    this.#manual?.refresh()
    this.#update()
  }

  enable(): void {
    this.toEnable(true)
  }

  disable(): void {
    this.toEnable(false)
  }

  toEnable(state: boolean): void {
    this.select.disabled = !state
    this.#update()
  }

  /** Sets the state when one is given, and tells it. Unlike a disabled menu, a read-only one is sent with its form. */
  readonly(state?: unknown): boolean {
    if (state === undefined || state === null) return this.#isReadOnly
    this.#isReadOnly = Boolean(state)
    if (state) this.#standIn()
    this.#update()
    return this.#isReadOnly
  }

  /** Lets the user type a text in place of an entry. Without options, those of the last time hold. */
  makeManual(state: boolean, options = this.#manualOptions): void {
    this.close()
    this.#manualOptions = options
    this.#manual?.remove()
    this.#manual = null
    if (state) {
      const button = this.#standIn()
      this.#manual = new ManualText(this.select, options)
      button.after(this.#manual.element)
      this.#setWidth(this.#manual.element)
      this.#serve(this.#manual.arrow)
    }
    this.#update()
  }

  isManual(): boolean {
    return this.#manual !== null
  }

  getManualOptions(): ManualOptions | undefined {
    return this.#manual?.options
  }

  getManualText(): string | undefined {
    return this.#manual?.input.value
  }

  setManualText(text: string): void {
    if (this.#manual) this.#manual.input.value = text
  }

  setManualProposals(texts?: readonly string[] | null): void {
    this.#manual?.setProposals(texts ?? [])
  }

  getValues(): { value: string; manualText?: string } {
    return { value: this.select.value, ...(this.#manual && { manualText: this.#manual.input.value }) }
  }

  /** Shows the chosen entry's own name in front of the typed text. */
  switchLabelWithOriginalName(state: boolean, options?: { css?: Partial<CSSStyleDeclaration> }): void {
    this.#labelCss = state ? (options?.css ?? this.#labelCss ?? {}) : null
    if (state) this.select.dataset.isSelectmenuManualWithOrigName = 'true'
    else delete this.select.dataset.isSelectmenuManualWithOrigName
    this.#manual?.setLabel(this.#labelCss)
  }

  destroy(): void {
    this.switchLabelWithOriginalName(false)
    this.makeManual(false)
    this.#life.abort()
    menus.delete(this.select)
  }
}

export const selectMenuOf = (select: Element): SelectMenu | undefined => menus.get(select)

/** Makes a select a select menu, in place of the one that it may have been. */
export function selectMenu(select: HTMLSelectElement, options: SelectMenuOptions = {}): SelectMenu {
  menus.get(select)?.destroy()
  const menu = new SelectMenu(select, options)
  menus.set(select, menu)
  return menu
}
