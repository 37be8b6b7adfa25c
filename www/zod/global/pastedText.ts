/** What comes from a mail or a list fits the field: a number without its groups, a vehicle's number without its blanks. */
import { notationOf, readPageNumber } from './numbers.ts'

/** Other keyboards of our own have letters, such as that for a vehicle's number. */
const keypads = '[data-keyboard-layout^="custom-float"], [data-keyboard-layout="custom-integer"]'

const holdsNumber = (input: HTMLInputElement): boolean =>
  input.matches(`[inputmode="decimal"], [inputmode="numeric"], :is(${keypads}):not(.hasDatepicker)`)

const isWhole = (input: HTMLInputElement): boolean =>
  input.matches('.digits, [inputmode="numeric"], [data-keyboard-layout="custom-integer"]')

/**
 * Fields read numbers in any notation, so most stay as they are. A whole number loses its groups, which an input of numbers would take
 * for decimals; and so does one that is too long, of which only the beginning would fit.
 */
function fittingNumber(text: string, input: HTMLInputElement): string {
  const isTooLong = input.maxLength > 0 && text.length > input.maxLength
  if (!isWhole(input) && !isTooLong) return text
  const number = readPageNumber(text, input, { decimalPlaces: isWhole(input) ? 0 : 2 })
  return typeof number === 'number' ? String(number).replace('.', notationOf().decimal) : text
}

/** Short fields hold codes and numbers, which are often written in groups. Names are never pushed together. */
const longestCode = 20

function fitted(text: string, input: HTMLInputElement): string {
  const plain = text.replaceAll(/\s+/g, ' ').trim()
  if (holdsNumber(input)) return fittingNumber(plain, input)
  const isTooLong = input.maxLength > 0 && plain.length > input.maxLength
  return isTooLong && input.maxLength <= longestCode && /\d/.test(plain) ? plain.replaceAll(' ', '') : plain
}

/** How much more the field takes in place of what is selected. */
const roomIn = ({ value, maxLength, selectionStart, selectionEnd }: HTMLInputElement): number =>
  maxLength < 0 ? Infinity : maxLength - value.length + (selectionEnd ?? 0) - (selectionStart ?? 0)

function paste(event: ClipboardEvent): void {
  const input = event.target
  if (event.defaultPrevented || !(input instanceof HTMLInputElement) || input.readOnly) return
  if (input.type === 'password') return
  const text = event.clipboardData?.getData('text/plain') ?? ''
  const fitting = fitted(text, input)
  const isCut = holdsNumber(input) && fitting.length > roomIn(input)
  if ((fitting === text && !isCut) || fitting === '') return
  event.preventDefault()
  // Unlike a new value it can be undone, raises the usual events and keeps to the greatest length.
  if (!isCut) return void document.execCommand('insertText', false, fitting)
  // The beginning of a number is another number. The user sees the whole of it, and what is wrong with it.
  input.setRangeText(fitting, input.selectionStart!, input.selectionEnd!, 'end')
  input.dispatchEvent(new InputEvent('input', { bubbles: true }))
}

/** Can be repeated. Tests in Node start a page without a document. */
export const tidyPastedText = (): void => globalThis.document?.addEventListener('paste', paste)
