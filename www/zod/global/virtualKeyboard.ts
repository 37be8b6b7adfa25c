import './inputAids.css'
import { floatAt, type Anchor } from './floatAt.ts'
import { floatingHost } from './floating.ts'
import { createElement, markup } from './markup.ts'
import { reportFailure } from './reportFailure.ts'
import { deleteBackwards, insert, moveCursor, replaceText, type TextField } from './virtualKeyboard/editing.ts'
import type { Keys } from './widgets/keyboardKeys.ts'
import { message } from './zavInstance.ts'

type KeyboardEventName =
  | 'initialized'
  | 'beforeVisible'
  | 'visible'
  | 'change'
  | 'canceled'
  | 'accepted'
  | 'beforeClose'
  | 'hidden'

type Callbacks = {
  [Name in KeyboardEventName as `on-keyboard-${Name}`]?: (
    event: Event,
    keyboard: VirtualKeyboard,
    input: TextField,
  ) => void
}

export interface KeyboardOptions extends Callbacks {
  /** Picks the layout when the input names none in `data-keyboard-layout`; "en" unless given. */
  isoLanguage?: string
  /** That of the page unless given. */
  decimalSeparator?: string
  /** The input has suggestions below it, which the keyboard leaves in sight. */
  withAutocomplete?: boolean
  /** The input has a mask: its cursor is hidden while the keyboard is shown. */
  withWorkaroundForQuorvaneInputmask?: boolean
  /** With a mask: backspace empties the field. */
  withWorkaroundForDateFields?: boolean
  appendTo?: HTMLElement
  /** What the keyboard is placed at, when that is not the input. */
  position?: Anchor
  /** "down" puts the button under the input, as `data-keyboard-button-position` does. */
  buttonPosition?: string
  /** Only a press into the input opens the keyboard. */
  hideIcons?: boolean
  /** The caller opens the keyboard itself; a press into the input doesn't. */
  fromFlex?: boolean
  /** The Tab key takes the keyboard along to the next input that has one. */
  tabNavigation?: boolean
  onModified?(): void
}

/** Pixels that a list of suggestions takes at most. */
const suggestionRoom = 190

const keyboards = new WeakMap<EventTarget, VirtualKeyboard>()
let current: VirtualKeyboard | null = null
let wanted: VirtualKeyboard | null = null

function pressEnter(input: TextField): void {
  for (const type of ['keydown', 'keyup'])
    input.dispatchEvent(new KeyboardEvent(type, { key: 'Enter', bubbles: true, cancelable: true }))
}

/** The on-screen keyboard of one input. Its events also reach the input, by their names; "change" as "keyboardChange". */
class VirtualKeyboard {
  options: KeyboardOptions
  lastKey = ''
  readonly #input: TextField
  readonly #closing: HTMLButtonElement
  readonly #opening: HTMLButtonElement
  readonly #life = new AbortController()
  /** `before` comes back when the user cancels; `told` is the text of the last change event. */
  #shown: { keys: Keys; before: string; told: string; listeners: AbortController } | null = null
  #wasOpened = false

  /** Behind the input stand two buttons; the second one opens the keyboard, the first one takes its place while it is open. */
  constructor(input: TextField, options: KeyboardOptions) {
    this.#input = input
    this.options = options
    this.#closing = this.#button()
    this.#opening = this.#button()
    this.#closing.hidden = true
    input.after(this.#closing, this.#opening)
    // The device must not put its own keyboard over ours.
    input.inputMode = 'none'
    Object.assign(input, { 'widget-wrappervirtualkeyboard': true })
    const openByPress = () => !this.options.fromFlex && this.#open(true).catch(reportFailure)
    // Not before the browser has put the cursor under the finger: the text goes on at its end.
    input.addEventListener('click', openByPress, { signal: this.#life.signal })
    this.#followInput()
  }

  #button(): HTMLButtonElement {
    const { hideIcons, buttonPosition = this.#input.dataset.keyboardButtonPosition } = this.options
    const classes = hideIcons ? 'hidden-keyboard-icon' : 'btnIcon24 btnVirtualKeyboard'
    const label = message('vehicleRepair.lbl.virtualKeyboard.open.tooltip')
    const button = createElement<HTMLButtonElement>(
      markup`<button type="button" class="${classes}" tabindex="-1" aria-label="${label}"></button>`,
    )
    if (buttonPosition) button.dataset.position = buttonPosition
    // Else the press would close the keyboard, and the release open it again.
    button.addEventListener('mousedown', (event) => event.preventDefault())
    button.addEventListener('click', (event) => {
      event.stopPropagation()
      this.onIconClickVirtualKeyboard()
    })
    return button
  }

  #followInput(): void {
    const input = this.#input
    const follow = (): void => {
      for (const button of [this.#closing, this.#opening]) button.disabled = input.disabled || input.readOnly
      if (this.#opening.disabled) this.close()
      // Measuring between the insertions of a page's hundred keyboards would lay the page out for each of them.
      if (input.matches('.virtualKeyboardObserver') && !this.options.fromFlex)
        queueMicrotask(() => this.updateVisibility())
    }
    const observer = new MutationObserver(follow)
    observer.observe(input, { attributeFilter: ['disabled', 'readonly', 'hidden', 'class', 'style'] })
    this.#life.signal.addEventListener('abort', () => observer.disconnect())
    follow()
  }

  get #isInputVisible(): boolean {
    return this.#input.getClientRects().length > 0
  }

  show(): void {
    this.#opening.hidden = this.#shown !== null
  }

  hide(): void {
    this.#opening.hidden = true
  }

  updateVisibility(): void {
    if (this.#isInputVisible) this.show()
    else this.hide()
  }

  /** Opens the keyboard, or closes it when it is open. */
  onIconClickVirtualKeyboard({ isoLanguageCustom }: { isoLanguageCustom?: string } = {}): void {
    if (isoLanguageCustom) this.options.isoLanguage = isoLanguageCustom
    if (this.#shown) this.close()
    else this.#open().catch(reportFailure)
  }

  #tell(name: KeyboardEventName): void {
    const event = new Event(name === 'change' ? 'keyboardChange' : name)
    this.#input.dispatchEvent(event)
    this.options[`on-keyboard-${name}`]?.(event, this, this.#input)
  }

  async #open(isPressed = false): Promise<void> {
    const input = this.#input
    if (input.disabled || input.readOnly) return
    wanted = keyboards.get(input) ?? null
    const { drawKeys } = await import('./widgets/keyboardKeys.ts')
    // Another input may have been chosen meanwhile.
    if (wanted !== this || this.#shown || !this.#isInputVisible) return
    current?.close()
    current = wanted
    if (!this.#wasOpened) this.#tell('initialized')
    this.#wasOpened = true
    this.#tell('beforeVisible')
    const { isoLanguage = 'en', decimalSeparator = zavInstance.decimalSeparator || '.', appendTo } = this.options
    const layout = input.dataset.keyboardLayout ?? ''
    const keys = drawKeys(appendTo ?? floatingHost(), [layout, isoLanguage, decimalSeparator], (key) =>
      this.#press(key),
    )
    this.#shown = { keys, before: input.value, told: input.value, listeners: new AbortController() }
    this.#closing.hidden = false
    this.hide()
    if (this.options.withWorkaroundForQuorvaneInputmask) input.style.caretColor = 'transparent'
    input.focus({ preventScroll: true })
    // What a press has selected is to be replaced.
    if (!isPressed || input.selectionStart === input.selectionEnd) moveCursor(input, input.value.length)
    this.#listen(this.#shown.listeners)
    floatAt(keys.element, this.#anchor())
    this.#tell('visible')
  }

  #anchor(): Anchor {
    const { position, withAutocomplete } = this.options
    if (position || !withAutocomplete) return position ?? this.#input
    return {
      getBoundingClientRect: () => {
        const { x, y, width, height } = this.#input.getBoundingClientRect()
        return new DOMRect(x, y, width, height + suggestionRoom)
      },
    }
  }

  #listen({ signal }: AbortController): void {
    const input: HTMLElement = this.#input
    let isTabbing = false
    const onKey = (event: KeyboardEvent): void => {
      isTabbing = event.key === 'Tab' && Boolean(this.options.tabNavigation)
      if (event.key !== 'Escape' || event.defaultPrevented) return
      // A dialog around the input stays.
      event.preventDefault()
      this.close(false)
    }
    const onBlur = ({ relatedTarget }: FocusEvent): void => {
      this.close()
      if (isTabbing && relatedTarget) keyboards.get(relatedTarget)?.onIconClickVirtualKeyboard()
    }
    input.addEventListener('change', () => this.#shown && (this.#shown.told = this.#input.value), { signal })
    input.addEventListener('keydown', onKey, { signal })
    input.addEventListener('blur', onBlur, { signal })
  }

  #press(key: string): void {
    const input = this.#input
    const { withWorkaroundForQuorvaneInputmask: hasMask, withWorkaroundForDateFields: isDate } = this.options
    this.lastKey = key
    if (key === '{empty}') return
    if (key === '{c}') return this.close(false)
    if (key === '{a}' || (key === '{enter}' && input instanceof HTMLInputElement)) {
      this.close()
      if (key === '{enter}' && input.enterKeyHint === 'search') pressEnter(input)
      return
    }
    if (key === '{clear}' || (key === '{bksp}' && hasMask && isDate)) replaceText(input, '')
    else if (key === '{bksp}') deleteBackwards(input)
    else insert(input, { '{space}': ' ', '{enter}': '\n' }[key] ?? key)
    this.options.onModified?.()
    this.#tell('change')
  }

  close(accepts = true): void {
    if (!this.#shown) return
    const input = this.#input
    const { keys, before, told, listeners } = this.#shown
    this.#shown = null
    current = null
    listeners.abort()
    if (!accepts && input.value !== before) {
      replaceText(input, before)
      this.options.onModified?.()
    }
    this.#tell('beforeClose')
    keys.remove()
    input.style.caretColor = ''
    this.#closing.hidden = true
    this.show()
    this.#tell(accepts ? 'accepted' : 'canceled')
    // The browser only tells of changes by its own keys.
    if (input.value !== told) input.dispatchEvent(new Event('change', { bubbles: true }))
    this.#tell('hidden')
  }

  destroy(): void {
    this.close()
    this.#life.abort()
    this.#closing.remove()
    this.#opening.remove()
    this.#input.removeAttribute('inputmode')
    Object.assign(this.#input, { 'widget-wrappervirtualkeyboard': false })
    keyboards.delete(this.#input)
    if (wanted === this) wanted = null
  }
}

export const keyboardOf = (input: Element): VirtualKeyboard | undefined => keyboards.get(input)

/** Gives an input an on-screen keyboard; one that has it already takes the options. */
export function wrappervirtualkeyboardExtension(input: TextField, options: KeyboardOptions = {}): VirtualKeyboard {
  const keyboard = keyboards.get(input) ?? new VirtualKeyboard(input, { ...options })
  keyboards.set(input, keyboard)
  Object.assign(keyboard.options, options)
  return keyboard
}
