/**
 * How a typed or pasted number is read, in the app, the part selection and the web pages alike. What can be read in only one way is
 * taken, whatever the notation. What can't be read as a whole, or in two ways, is no number: nothing is read in part.
 */

/** The signs with which the country writes numbers. */
export interface Notation {
  decimal: string
  group: string
}

export interface NumberForm {
  /** The most places behind the decimal sign; any number of them unless given. */
  decimals?: number
  /** What stands beside the field, such as "km" or "%", may be typed with the number. Money may always have its sign. */
  unit?: string
}

/** Why a text is no number for the field: in no notation, in two of them, or with more decimals than the field has. */
type NumberFault = 'unreadable' | 'ambiguous' | 'decimals'

/** Nothing for an empty text. */
export type TypedNumber = number | null | NumberFault

const invisible = /[\u00AD\u200B-\u200F\u202A-\u202E\u2060-\u2069]/g
const money =
  /^(?:\p{Sc}|S?Fr\.?|Kč|zł|Ft|lei|kr\.?|грн\.?|руб\.?|A?EUR|CHF|USD|GBP|CZK|PLN|HUF|RON|RUB|UAH|DKK|SEK|NOK|TRY|BGN)$/iu
/** Beyond these digits a number is no longer exact. */
const mostDigits = 15

/** "120,-" and "120.–" are whole amounts. The point of "Fr.5" belongs to the sign. */
const numberInSigns = /^(\D*?)((?:(?<!\p{L})[.,])?\d(?:[\d.,' ]*[\d.,])?)(?:(?<=[.,])[-−–]{1,2})?(\D*)$/u
const minus = /[-−–]/

/** The digits and their marks, with a minus in front; what else stands there must be money or the field's own unit. */
function withoutUnit(typed: string, unit: string): string | undefined {
  const text = typed
    .replaceAll(invisible, '')
    .replaceAll(/\s+/g, ' ')
    .replaceAll(/[’‘´`ʼ′]/g, "'")
    .trim()
  const [, before = '', digits, after = ''] = numberInSigns.exec(text) ?? []
  const found = (before.replace(minus, '') + after).trim()
  const isUnit = found.toLowerCase() === unit.toLowerCase() || (money.test(found) && unit !== '%')
  if (digits === undefined || (found && !isUnit)) return undefined
  return minus.test(before) ? `-${digits}` : digits
}

/** The digits of a whole number, whose groups have three digits each. */
function wholeDigits(text: string): string | undefined {
  if (/^\d*$/.test(text)) return text
  return /^[1-9]\d{0,2}([ '.,])\d{3}(?:\1\d{3})*$/.test(text) ? text.replaceAll(/\D/g, '') : undefined
}

function readDigits(text: string, notation: Notation, decimals: number): number | NumberFault {
  const grouped = wholeDigits(text)
  const [, before = '', mark, fraction = ''] = /^(.*)([.,])(\d*)$/.exec(text) ?? []
  const whole = mark && !before.includes(mark) ? wholeDigits(before) : undefined
  if (text.replaceAll(/\D/g, '').length > mostDigits) return 'unreadable'
  if (whole === undefined) return grouped === undefined ? 'unreadable' : Number(grouped)
  // Three digits behind the only mark may be a group as well as decimals. Then the country's own notation decides.
  if (grouped !== undefined && (mark === notation.group || decimals === 0)) return Number(grouped)
  if (grouped !== undefined && mark !== notation.decimal) return 'ambiguous'
  const digits = grouped === undefined ? fraction.replace(/0+$/, '') : fraction
  return digits.length > decimals ? 'decimals' : Number(`${whole}.${fraction}`)
}

export function readTypedNumber(text: string, notation: Notation, form: NumberForm = {}): TypedNumber {
  if (text.replaceAll(invisible, '').trim() === '') return null
  const plain = withoutUnit(text, form.unit ?? '')
  if (plain === undefined) return 'unreadable'
  const isNegative = plain.startsWith('-')
  const number = readDigits(isNegative ? plain.slice(1) : plain, notation, form.decimals ?? Infinity)
  return typeof number === 'string' || !isNegative || number === 0 ? number : -number
}

/** As above, for a time in hours, which may also be written as "1:30". */
export function readTypedHours(text: string, notation: Notation, form: NumberForm = {}): TypedNumber {
  const [, sign, hours, minutes] = /^\s*(-?)(\d{0,4}):([0-5]?\d)\s*$/.exec(text) ?? []
  if (minutes === undefined) return readTypedNumber(text, notation, { unit: 'h', ...form })
  const factor = 10 ** Math.min(form.decimals ?? 2, 4)
  const time = Math.round((Number(hours) + Number(minutes) / 60) * factor) / factor
  return sign && time ? -time : time
}

/** For callers that know null for an empty text and not-a-number for what can't be read. */
export const numberOrNaN = (read: TypedNumber): number | null => (typeof read === 'string' ? Number.NaN : read)
