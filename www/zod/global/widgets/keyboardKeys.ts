/** The keys of the on-screen keyboard, with their looks; a file of its own, so that it is loaded when a keyboard first opens. */
import { SimpleKeyboard } from 'simple-keyboard'
import 'simple-keyboard/build/css/index.css'
import { createElement, markup } from '../markup.ts'
import { message } from '../zavInstance.ts'
import { findLayout } from './keyboardKeys/layouts.ts'

const captions: Record<string, string> = {
  '{bksp}': '⇐',
  '{shift}': '⇑',
  '{alt}': 'AltGr',
  '{enter}': '↵',
  '{space}': '\u00a0',
  '{empty}': '\u00a0',
  '{a}': '✔',
  '{c}': '✖',
  '{clear}': 'C',
  // The library takes captions for markup.
  '<': '&lt;',
  '>': '&gt;',
  '&': '&amp;',
}

const tooltipNames = {
  '{a}': 'accept',
  '{c}': 'cancel',
  '{clear}': 'clear',
  '{enter}': 'enter',
  '{alt}': 'alt',
  '{space}': 'space',
  '{shift}': 'shift',
  '{bksp}': 'backspace',
}

/** What the keys without letters are for. */
const tooltips = () =>
  Object.entries(tooltipNames).flatMap(([buttons, name]) => {
    const value = message(`vehicleRepair.lbl.virtualKeyboard.${name}.tooltip`)
    return ['title', 'aria-label'].map((attribute) => ({ attribute, value, buttons }))
  })

/** An accent can only be seen on something. */
const accentCaptions = (rows: string[]): Record<string, string> =>
  Object.fromEntries((rows.join(' ').match(/\p{Mark}/gu) ?? []).map((mark) => [mark, `◌${mark}`]))

/** They act when the finger is lifted, or its tap would hit what lay under the keyboard. */
const closingKeys = new Set(['{a}', '{c}', '{enter}'])

export interface Keys {
  element: HTMLElement
  remove(): void
}

/** Shift and AltGr are served here, and hold for one key; `press` gets all other keys. */
export function drawKeys(host: HTMLElement, choice: Parameters<typeof findLayout>, press: (key: string) => void): Keys {
  const { normal, shift = normal, alt = normal, isNumeric } = findLayout(...choice)
  const element = createElement(
    markup`<div class="ui-keyboard custom-ui-keyboard-container${isNumeric && ' ui-keyboard-numeric'}"><div class="ui-keyboard-keys"></div></div>`,
  )
  host.append(element)
  const keys = new SimpleKeyboard(element.firstElementChild as HTMLElement, {
    layout: { normal, shift, alt },
    layoutName: 'normal',
    display: { ...captions, ...accentCaptions([...normal, ...shift, ...alt]) },
    buttonAttributes: tooltips(),
    buttonTheme: [{ class: 'custom-ui-keyboard-empty', buttons: '{empty}' }],
    useButtonTag: true,
    preventMouseDownDefault: true,
    // A key that is drawn anew after Shift is never released, and would repeat for ever.
    disableButtonHold: true,
    onKeyPress(key: string) {
      if (closingKeys.has(key)) return
      const shown = keys.options.layoutName
      const asked = key === '{shift}' || key === '{alt}' ? key.slice(1, -1) : null
      const next = asked && asked !== shown ? asked : 'normal'
      if (next !== shown) keys.setOptions({ layoutName: next })
      if (!asked) press(key)
    },
  })
  element.addEventListener('click', ({ target }) => {
    const key = (target as Element).closest<HTMLElement>('[data-skbtn]')?.dataset.skbtn
    if (key && closingKeys.has(key)) press(key)
  })
  // The input keeps the cursor, also when a finger lands between two keys.
  element.addEventListener('mousedown', (event) => event.preventDefault())
  return {
    element,
    remove() {
      keys.destroy()
      element.remove()
    },
  }
}
