import { numberOrNaN, readTypedHours, readTypedNumber } from '../../../shared/typedNumber.ts'
import { action, defineActions } from '../../global/actions.ts'
import '../../global/inputAids.css'
import { floatAt } from '../../global/floatAt.ts'
import { floatingHost } from '../../global/floating.ts'
import { attribute, createElement, markup, type Markup } from '../../global/markup.ts'
import { unitFor } from '../../global/typedField.ts'
import { colon, message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { localizationData } from '../model/localizationData.ts'
import { pressKey, startCalculation, valueOf, type Calculation, type CalculatorKey } from './calculation.ts'

/** The calculator that opens beside a number input and writes its result there. One is open at a time. */
interface OpenCalculator {
  input: HTMLInputElement
  trigger: HTMLElement
  /** Decimals of the result. */
  precision: number
  popup: HTMLElement
  /** What it has opened with. */
  start: Calculation
  calculation: Calculation
}

let current: OpenCalculator | null = null
/** Kept from one input to the next. */
let memory = 0

type Key = CalculatorKey | 'use' | 'close'

const keypad = [
  'memoryClear backspace clear gap %',
  'memoryRecall 7 8 9 /',
  'memoryStore 4 5 6 *',
  'memoryAdd 1 2 3 -',
  'memorySubtract . 0 sign +',
  'use close =',
].map((row) => row.split(' '))

/** Caption and tooltip of the keys that don't show their own name. */
const names: Record<string, [caption: string, tooltip?: string]> = {
  memoryClear: ['MC', 'vehicleRepair.lbl.calculator.memClear.tooltip'],
  memoryRecall: ['MR', 'vehicleRepair.lbl.calculator.memRecall.tooltip'],
  memoryStore: ['MS', 'vehicleRepair.lbl.calculator.memStore.tooltip'],
  memoryAdd: ['M+', 'vehicleRepair.lbl.calculator.memAdd.tooltip'],
  memorySubtract: ['M−', 'vehicleRepair.lbl.calculator.memSubtract.tooltip'],
  backspace: ['⌫', 'vehicleRepair.lbl.calculator.backspace.tooltip'],
  clear: ['C', 'vehicleRepair.lbl.calculator.clear.tooltip'],
  use: ['✔', 'vehicleRepair.lbl.virtualKeyboard.accept.tooltip'],
  close: ['❌', 'vehicleRepair.lbl.virtualKeyboard.cancel.tooltip'],
  sign: ['±'],
  '/': ['÷'],
  '*': ['×'],
  '-': ['−'],
}

function drawKey(key: string): Markup {
  if (key === 'gap') return markup`<span></span>`
  const [caption, tooltipKey] = names[key] ?? [key === '.' ? localizationData.decimalSeparator : key]
  const tooltip = tooltipKey && message(tooltipKey)
  // Who speaks to the device says what stands on the key.
  const name = tooltip && (/\w/.test(caption) ? `${caption}${colon()} ${tooltip}` : tooltip)
  return markup`<button type="button" data-key="${key}"${attribute('data-title', tooltip)}${attribute(
    'aria-label',
    name,
  )}${action('calculator.press', key)}>${caption}</button>`
}

const drawPopup = (): Markup =>
  markup`<div class="calculator-popup" role="dialog" tabindex="-1"${attribute(
    'aria-label',
    message('vehicleRepair.lbl.calculator.button'),
  )}><output></output>${keypad.map((row) => markup`<div>${row.map(drawKey)}</div>`)}</div>`

/** Takes back what an input doesn't allow from the number in the display, which has a point before its decimals. */
type EntryLimit = (entry: string) => string

const limits = new WeakMap<HTMLInputElement, EntryLimit>()
/** By their buttons, which those of a keyboard may stand in front of. */
const inputs = new WeakMap<Element, HTMLInputElement>()

/** Puts the button that opens the calculator behind an input. */
export function attachCalculator(input: HTMLInputElement, precision: number, limit?: EntryLimit): void {
  if (limit) limits.set(input, limit)
  if (input.classList.contains('is-calculator')) return
  input.classList.add('is-calculator')
  const name = message('vehicleRepair.lbl.calculator.button')
  const trigger = createElement<HTMLButtonElement>(
    markup`<button type="button" class="calculator-trigger" tabindex="-1" data-title="${name}" aria-label="${name}"${action(
      'calculator.toggle',
      precision,
    )}></button>`,
  )
  const follow = () => (trigger.disabled = input.disabled || input.readOnly)
  new MutationObserver(follow).observe(input, { attributeFilter: ['disabled', 'readonly'] })
  follow()
  inputs.set(trigger, input)
  input.after(trigger)
}

const formatting = () => use('zod.util.formattingHelper')

/** As the field itself reads it; null for a text that it refuses. */
function numberIn(input: HTMLInputElement, decimals: number): number | null {
  const { decimalSeparator: decimal, thousandsSeparator: group } = localizationData
  const { value, dataset } = input
  const read = dataset.hours === undefined ? readTypedNumber : readTypedHours
  const unit = unitFor(value, input)
  return numberOrNaN(read(value, { decimal, group }, { decimals, ...(unit && { unit }) })) || null
}

function open(trigger: HTMLElement, precision: number): void {
  const input = inputs.get(trigger)!
  const start = startCalculation(numberIn(input, precision), memory)
  const popup = createElement(drawPopup())
  current = { input, trigger, precision, popup, start, calculation: start }
  showEntry()
  floatingHost().append(popup)
  floatAt(popup, trigger)
  popup.addEventListener('keydown', typeKey)
  document.addEventListener('pointerdown', closeFromOutside, { capture: true })
  popup.focus({ preventScroll: true })
}

function close(): void {
  if (!current) return
  const { popup, trigger, calculation } = current
  memory = calculation.memory
  popup.remove()
  document.removeEventListener('pointerdown', closeFromOutside, { capture: true })
  current = null
  trigger.focus({ preventScroll: true })
}

function closeFromOutside({ target }: Event): void {
  if (target instanceof Node && !current?.popup.contains(target) && !current?.trigger.contains(target)) close()
}

function showEntry(): void {
  if (!current) return
  const { popup, calculation } = current
  const isReadable = !Number.isNaN(valueOf(calculation))
  const entry = isReadable ? calculation.entry.replace('.', localizationData.decimalSeparator) : '–'
  popup.querySelector('output')!.textContent = entry
  popup.querySelector<HTMLButtonElement>('[data-key="use"]')!.disabled = !isReadable
}

function takeResult({ input, precision, start, calculation }: OpenCalculator): void {
  // Without an entry the text stays, also one that the field refuses.
  if (calculation === start) return close()
  // What was begun is finished first: 3 × 4 and "use" gives 12.
  const value = valueOf(calculation.state === 'operator' ? calculation : pressKey(calculation, '='))
  if (Number.isNaN(value)) return
  const rounded = formatting().round(value, precision)
  input.value = precision === 0 ? String(rounded) : formatting().formatFloat(rounded, precision)
  for (const event of ['input', 'change']) input.dispatchEvent(new Event(event, { bubbles: true }))
  close()
}

function press(pressed: Key): void {
  if (!current) return
  if (pressed === 'close') close()
  else if (pressed === 'use') takeResult(current)
  else {
    const calculation = pressKey(current.calculation, pressed)
    // A result that the field refuses is shown as it is: without its last digit it would be another amount.
    const limit = calculation.state === 'typed' && limits.get(current.input)
    current.calculation = limit ? { ...calculation, entry: limit(calculation.entry) || '0' } : calculation
    showEntry()
  }
}

const typedKeys: Record<string, Key> = {
  Backspace: 'backspace',
  Delete: 'clear',
  Enter: 'use',
  Escape: 'close',
  ',': '.',
}

function typeKey(event: KeyboardEvent): void {
  if (event.ctrlKey || event.metaKey || event.altKey) return
  const typed = typedKeys[event.key] ?? (/^[0-9.+\-*/%=]$/.test(event.key) ? (event.key as CalculatorKey) : null)
  // Enter on a key that was reached with the tabulator presses that key.
  const isOnKey = event.key === 'Enter' && event.target instanceof HTMLButtonElement
  if (!typed || isOnKey) return
  // Otherwise Escape would close the dialog under the calculator, too.
  event.preventDefault()
  event.stopPropagation()
  press(typed)
}

defineActions({
  'calculator.toggle'([precision], { element }) {
    const isOpen = current?.trigger === element
    const input = inputs.get(element)!
    close()
    if (!isOpen && !input.disabled && !input.readOnly) open(element, Number(precision))
  },
  'calculator.press': ([pressed]) => press(pressed as Key),
})

export const calculator = { attachCalculator }

declare module '../../modules.ts' {
  interface Modules {
    'zod.components.calculator': typeof calculator
  }
}
