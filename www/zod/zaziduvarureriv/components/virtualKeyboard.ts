/*
 * Puts a button pair behind each marked field and shows one keyboard at a time, whose state lives
 * in `current`. openKeyboard loads the key library, builds the element and fills `current`. Each
 * key then comes back through `press`, which runs a command or inserts the key's text. Both change
 * the field through `edit`, so the length limit and the `input` event are the same for all of
 * them. closeKeyboard undoes an opening and does nothing when no keyboard is open, so blur, button
 * and keys may all call it.
 */
import type SimpleKeyboard from 'simple-keyboard'
import { action, defineActions } from '../../global/actions.ts'
import { floatingHost } from '../../global/floating.ts'
import { createElement, markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { message } from '../../global/zavInstance.ts'
import { localizationData } from '../model/localizationData.ts'
import { floatAt } from './floatAt.ts'
import { findLayout } from './keyboardLayouts.ts'

declare module '../../global/zavInstance.ts' {
  interface ZavInstance {
    /** Gives every input and text area of class "virtualKeyboard" an on-screen keyboard. */
    prepareVirtualKeyboards(): void
  }
}

type TextField = HTMLInputElement | HTMLTextAreaElement

interface OpenKeyboard {
  input: TextField
  element: HTMLElement
  keys: SimpleKeyboard
  /** Comes back when the user cancels. */
  before: string
}

let current: OpenKeyboard | null = null

const button = (name: string): HTMLButtonElement => {
  const label = message('vehicleRepair.lbl.virtualKeyboard.open.tooltip')
  return createElement(
    markup`<button type="button" class="btnIcon24 btnVirtualKeyboard" aria-label="${label}"${action(name)}></button>`,
  )
}

/** Behind each input stand two buttons; the second one opens the keyboard, the first one takes its place while it is open. */
export function prepareVirtualKeyboards(): void {
  for (const input of document.querySelectorAll<TextField>('input.virtualKeyboard, textarea.virtualKeyboard')) {
    // The mark lets this run again after new fields have appeared; without it a field would get a
    // second pair of buttons and a second listener.
    if (input.dataset.hasKeyboard) continue
    input.dataset.hasKeyboard = 'true'
    // The device must not put its own keyboard over ours.
    input.inputMode = 'none'
    // The order closing, then opening is fixed: buttonsOf and the open action find the elements by
    // their place behind the input.
    const closing = button('virtualKeyboard.close')
    closing.hidden = true
    const opening = button('virtualKeyboard.open')
    for (const each of [closing, opening]) each.disabled = input.disabled || input.readOnly
    input.after(closing, opening)
    input.addEventListener('pointerdown', () => {
      if (current?.input !== input) openKeyboard(input).catch(reportFailure)
    })
  }
}

const buttonsOf = (input: TextField): HTMLElement[] =>
  [input.nextElementSibling, input.nextElementSibling?.nextElementSibling].filter(
    (element) => element instanceof HTMLElement,
  )

function showButtons(input: TextField, isOpen: boolean): void {
  const [closing, opening] = buttonsOf(input)
  if (closing) closing.hidden = !isOpen
  if (opening) opening.hidden = isOpen
}

/**
 * The field asked for last. If A is tapped and then B while the keys still load, A's call finds B
 * here and gives up.
 */
let wanted: TextField | null = null

async function openKeyboard(input: TextField): Promise<void> {
  if (input.disabled || input.readOnly) return
  wanted = input
  const { SimpleKeyboard: Keys } = await import('./keyboardKeys.ts')
  // Another input may have been chosen meanwhile.
  if (wanted !== input || !input.isConnected) return
  // The earlier field gets its `change` event here, before `current` is overwritten.
  closeKeyboard()
  input.dispatchEvent(new Event('beforeVisible'))
  const element = createElement(markup`<div class="ui-keyboard"><div class="ui-keyboard-keys"></div></div>`)
  floatingHost().append(element)
  const language = document.documentElement.lang || 'en'
  const layout = findLayout(input.dataset.keyboardLayout, language, localizationData.decimalSeparator)
  const keys = new Keys(element.querySelector<HTMLElement>('.ui-keyboard-keys')!, {
    layout: { ...layout },
    layoutName: 'default',
    display: captions,
    buttonAttributes: tooltips(),
    // The input keeps the cursor while keys are pressed.
    preventMouseDownDefault: true,
    useButtonTag: true,
    onKeyPress: press,
  })
  current = { input, element, keys, before: input.value }
  showButtons(input, true)
  input.focus({ preventScroll: true })
  moveCursor(input, input.value.length)
  input.addEventListener('blur', closeKeyboard, { once: true })
  // Comes last because it measures the element, which has its full size only with the keys in it.
  floatAt(element, input)
}

function closeKeyboard(): void {
  if (!current) return
  const { input, element, keys, before } = current
  // Cleared first, so that a listener of the events below that leads back here finds nothing left
  // to close.
  current = null
  input.removeEventListener('blur', closeKeyboard)
  input.dispatchEvent(new Event('beforeClose'))
  keys.destroy()
  element.remove()
  showButtons(input, false)
  // The browser only tells of changes by its own keys.
  if (input.value !== before) input.dispatchEvent(new Event('change', { bubbles: true }))
}

const captions: Record<string, string> = {
  '{bksp}': '⇐',
  '{shift}': '⇑',
  '{space}': '\u00a0',
  '{empty}': '\u00a0',
  '{a}': '✔',
  '{c}': '✖',
  '{clear}': 'C',
}

/** What the keys without letters are for. */
const tooltips = () =>
  Object.entries({ '{a}': 'accept', '{c}': 'cancel', '{clear}': 'clear' }).flatMap(([buttons, name]) => {
    const value = message(`vehicleRepair.lbl.virtualKeyboard.${name}.tooltip`)
    return ['data-title', 'aria-label'].map((attribute) => ({ attribute, value, buttons }))
  })

/** A number input has no cursor that can be told or moved; keys work at its end. */
function moveCursor(input: TextField, to: number): void {
  if (input.selectionStart !== null) input.setSelectionRange(to, to)
}

function edit(input: TextField, change: (text: string, start: number, end: number) => [string, number]): void {
  const { value, selectionStart, selectionEnd, maxLength } = input
  const [text, cursor] = change(value, selectionStart ?? value.length, selectionEnd ?? value.length)
  // Values set by script are not held to maxLength, so it is checked here; -1 means no limit. A
  // text that is already too long may shrink but not grow: with limit 5 and 8 characters, 8 pass
  // and 9 are dropped.
  if (maxLength >= 0 && text.length > Math.max(maxLength, value.length)) return
  input.value = text
  // Has to follow the assignment, which can move the cursor to the end.
  moveCursor(input, cursor)
  input.dispatchEvent(new Event('input', { bubbles: true }))
}

const insert = (input: TextField, character: string): void =>
  edit(input, (text, start, end) => [text.slice(0, start) + character + text.slice(end), start + character.length])

/**
 * `{empty}` needs its entry although it does nothing, since `press` types the name of a key that
 * is not listed.
 */
const commands: Record<string, (open: OpenKeyboard) => void> = {
  '{bksp}': ({ input }) =>
    edit(input, (text, start, end) => {
      // Without a selection the character before the cursor goes: "abcd" with the cursor at 3
      // becomes "abd" with the cursor at 2. At 0 nothing is removed.
      const from = start === end ? Math.max(0, start - 1) : start
      return [text.slice(0, from) + text.slice(end), from]
    }),
  '{clear}': ({ input }) => edit(input, () => ['', 0]),
  '{space}': ({ input }) => insert(input, ' '),
  '{shift}': ({ keys }) => keys.setOptions({ layoutName: keys.options.layoutName === 'shift' ? 'default' : 'shift' }),
  '{empty}': () => {},
  '{a}': closeKeyboard,
  '{c}': ({ input, before }) => {
    // Restored before closing, so that closeKeyboard finds the old value again and sends no
    // `change`.
    edit(input, () => [before, before.length])
    closeKeyboard()
  },
}

function press(key: string): void {
  if (!current) return
  const command = Object.hasOwn(commands, key) ? commands[key] : undefined
  if (command) command(current)
  else insert(current.input, key)
}

defineActions({
  'virtualKeyboard.open'(_, { element }) {
    // Two steps back from the opening button: over the closing one to the input.
    const input = element.previousElementSibling?.previousElementSibling
    if (input) openKeyboard(input as TextField).catch(reportFailure)
  },
  'virtualKeyboard.close': closeKeyboard,
})
