/** What the files of the input fields share about markup and page elements. */
import { attribute, noMarkup, type Markup } from '../markup.ts'
import { isSet } from '../values.ts'
import type { FieldValue, Maybe } from './host.ts'

/** A flag as stored positions and older callers hold it. */
export type Flag = Maybe<boolean | number>

export const classNames = (...names: (Maybe<string> | false | 0)[]): string => names.filter(Boolean).join(' ')

/** An attribute without value, such as `disabled`. */
export const flagAttribute = (name: string, set: unknown): Markup => (set ? attribute(name, '') : noMarkup)

/** Options hold texts where positions hold numbers, so 2 and "2" are the same choice. */
export const sameValue = (first: FieldValue, second: FieldValue): boolean =>
  isSet(first) && isSet(second) && String(first) === String(second)

export { isSet }

export type InputElement = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement | HTMLButtonElement

export const inputElement = (id: string): InputElement | null => document.getElementById(id) as InputElement | null

export const rowOf = (id: string): HTMLElement | null => document.getElementById(`${id}Row`)

/** No pattern accepts it. */
const unreadable = '?'

/** The trimmed text. A number input hides a text that is no number and looks empty then. */
export function textOf(inputId: string): string {
  const input = inputElement(inputId)
  if (!input) return ''
  return input.validity.badInput ? unreadable : input.value.trim()
}

/** The elements of a field: its input, or the inputs of a time in units and in hours. */
export function elementsOfField(id: string): HTMLElement[] {
  const element = document.getElementById(id)
  const elements = element ? [element] : [`${id}Units`, `${id}Hours`].map((part) => document.getElementById(part))
  return elements.filter(isSet)
}

const isAidButton = (element: Element): boolean =>
  element.matches('[class*="BtnVirtualKeyboard"], .btnVirtualKeyboard, .calculator-trigger')

/** The keyboard and calculator buttons of an input: they follow it directly. */
export function aidButtonsOf(input: Element): HTMLButtonElement[] {
  const buttons: HTMLButtonElement[] = []
  let next = input.nextElementSibling
  while (next instanceof HTMLButtonElement) {
    if (isAidButton(next)) buttons.push(next)
    next = next.nextElementSibling
  }
  return buttons
}

/** Switches the keyboard and calculator buttons off and on with their inputs, after a panel did so with the inputs alone. */
export function updateInputHelpers(element: ParentNode): void {
  for (const input of element.querySelectorAll('input')) {
    for (const button of aidButtonsOf(input)) button.disabled = input.disabled || input.readOnly
  }
}
