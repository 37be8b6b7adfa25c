/** What comes from a mail or a list fits the field: a number without its currency, a vehicle's number without its blanks. */

/** Other keyboards of our own have letters, such as that for a vehicle's number. */
const keypads = '[data-keyboard-layout^="custom-float"], [data-keyboard-layout="custom-integer"]'

const holdsNumber = (input: HTMLInputElement): boolean =>
  input.matches(`[inputmode="decimal"], [inputmode="numeric"], :is(${keypads}):not(.hasDatepicker)`)

const isWhole = (input: HTMLInputElement): boolean =>
  input.matches('.digits, [inputmode="numeric"], [data-keyboard-layout="custom-integer"]')

/**
 * The number that stands between words and signs; the dash of "D-22525" is none of its own. A text with two numbers stays, since only
 * the user knows which is meant.
 */
function numberIn(text: string, isWhole: boolean): string {
  const [, before, number] = /^(\D*?)((?:(?<!\p{L})-)?\d(?:[\d\s.,'’]*\d)?)\D*$/u.exec(text) ?? []
  if (number === undefined || /[\d:/]/.test(before!)) return text
  const digits = number.replaceAll(/[\s'’]/g, '')
  const marks = new Set(digits.match(/[.,]/g))
  if (isWhole)
    return /^-?\d{1,3}([.,]\d{3})+$/.test(digits) && marks.size === 1 ? digits.replaceAll(/[.,]/g, '') : digits
  if (marks.size < 2) return digits
  // Of two marks the last one stands before the decimals, whatever the page's own notation is.
  const place = Math.max(digits.lastIndexOf('.'), digits.lastIndexOf(','))
  const point = globalThis.zavInstance?.decimalSeparator || digits[place]!
  return digits.slice(0, place).replaceAll(/[.,]/g, '') + point + digits.slice(place + 1)
}

/** Short fields hold codes and numbers, which are often written in groups. Names are never pushed together. */
const longestCode = 20

function fitted(text: string, input: HTMLInputElement): string {
  const plain = text.replaceAll(/\s+/g, ' ').trim()
  if (holdsNumber(input)) return numberIn(plain, isWhole(input))
  const isTooLong = input.maxLength > 0 && plain.length > input.maxLength
  return isTooLong && input.maxLength <= longestCode && /\d/.test(plain) ? plain.replaceAll(' ', '') : plain
}

function paste(event: ClipboardEvent): void {
  const input = event.target
  if (event.defaultPrevented || !(input instanceof HTMLInputElement) || input.readOnly) return
  if (input.type === 'password') return
  const text = event.clipboardData?.getData('text/plain') ?? ''
  const fitting = fitted(text, input)
  if (fitting === text || fitting === '') return
  event.preventDefault()
  // Unlike a new value it can be undone, raises the usual events and keeps to the greatest length.
  document.execCommand('insertText', false, fitting)
}

/** Can be repeated. Tests in Node start a page without a document. */
export const tidyPastedText = (): void => globalThis.document?.addEventListener('paste', paste)
