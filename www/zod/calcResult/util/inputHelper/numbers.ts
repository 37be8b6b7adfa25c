/** Numbers in the notation of the page. Halves are rounded upwards here, unlike in the part selection's own fields. */
import { numberOrNaN, readTypedNumber } from '../../../../shared/typedNumber.ts'
import { escapeMarkup } from '../../../global/markup.ts'
import { isAbsent } from '../../../global/values.ts'
import { settings } from './settings.ts'

type Maybe<Value> = Value | null | undefined
/**
 * A string is read in JavaScript's own notation, with a full stop for decimals, whatever
 * separators the host has set.
 */
type Amount = Maybe<number | string>

/**
 * Puts a separator after each digit that has a multiple of three digits behind it: 1234567 becomes
 * 1,234,567. A minus sign is not a digit and stays untouched.
 */
const grouped = (digits: string): string =>
  digits.replace(/\d(?=(\d{3})+$)/g, (digit) => digit + settings.thousandsSeparator)
/**
 * Escaping comes last, so that it also covers a separator such as an apostrophe.
 */
const escapedIf = (quoted: Maybe<boolean>, text: string): string => (quoted ? escapeMarkup(text) : text)

/** `forInput` gives what a numeric field accepts: neither rounded nor grouped. */
export function formatInteger(value: Amount, quoted?: Maybe<boolean>, forInput?: Maybe<boolean>): string {
  if (isAbsent(value)) return ''
  // Cuts the fraction off a string, so "2.7" gives 2, while the number 2.7 is rounded to 3 below.
  const number = typeof value === 'string' ? Number.parseInt(value, 10) : value
  // Rounding the absolute value sends halves away from zero: -2.5 becomes -3, where `Math.round`
  // alone would give -2.
  const rounded = Math.sign(number) * Math.round(Math.abs(number))
  return escapedIf(quoted, forInput ? String(number) : grouped(String(rounded)))
}

/**
 * Negative halves go up as well: -0.125 with scale 2 is -12.5, then -12, so -0.12.
 */
export const roundFloat = (number: number, scale: number): number => Math.round(number * 10 ** scale) / 10 ** scale

export function formatFloat(value: Amount, decimals: number, quoted?: Maybe<boolean>): string {
  if (isAbsent(value)) return ''
  const number = typeof value === 'string' ? Number.parseFloat(value) : value
  // Whole numbers take the other rounding, that of `formatInteger`.
  if (decimals === 0) return formatInteger(number, quoted)
  // `toFixed` writes a full stop in every locale, so the split is independent of the settings. NaN
  // has no fraction and is returned as that word.
  const [whole = '', fraction] = roundFloat(number, decimals).toFixed(decimals).split('.')
  return escapedIf(quoted, fraction ? grouped(whole) + settings.decimalSeparator + fraction : whole)
}

export const formatCurrency = (value: Amount, quoted?: Maybe<boolean>): string =>
  formatFloat(value, settings.currencyDecimals, quoted)

/** Null for an empty text, not a number for one that can't be read, or has more than the given decimals. */
export function parseFloat(text: Maybe<string>, decimals?: number): number | null {
  const { decimalSeparator: decimal, thousandsSeparator: group } = settings
  return numberOrNaN(readTypedNumber(text ?? '', { decimal, group }, { decimals }))
}

/**
 * With no decimals allowed, "1.5" gives NaN instead of being rounded.
 */
export const parseInteger = (text: Maybe<string>): number | null => parseFloat(text, 0)

/**
 * Reads without a limit on decimals, so surplus ones are rounded here instead of refused. NaN
 * passes through.
 */
export function roundFloatStr(text: Maybe<string>, scale: number): number | null {
  const number = parseFloat(text)
  return number === null ? null : roundFloat(number, scale)
}

/**
 * An unescaped full stop would match any character outside brackets.
 */
export const getRegExStr = (separator: string): string => (separator === '.' ? '\\.' : separator)

export const getIntegerPattern = (): string => '-?[0-9]*'

/**
 * With the default separators and two decimals this is `-?[0-9,]*(\.[0-9]{0,2})?`. The digits
 * after the sign may be missing, so a half-typed "12." still matches.
 */
export function getFloatPattern(decimals: number): string {
  const fraction = decimals > 0 ? `(${getRegExStr(settings.decimalSeparator)}[0-9]{0,${decimals}})?` : ''
  return `-?[0-9${getRegExStr(settings.thousandsSeparator)}]*${fraction}`
}

export const getCurrencyPattern = (): string => getFloatPattern(settings.currencyDecimals)

export function isValidFloat(
  text: Maybe<string>,
  decimals: number,
  mandatory?: Maybe<boolean>,
  min?: Maybe<number>,
  max?: Maybe<number>,
): boolean {
  const number = parseFloat(text, decimals)
  // Empty text is settled before the limits are looked at, so these never apply to it.
  if (number === null) return !mandatory
  // Whole numbers are compared, so that binary fractions don't decide at the limits.
  const scaled = (value: number): number => Math.round(value * 10 ** decimals)
  // A missing limit stays infinite after scaling and lets every number pass. NaN fails both
  // comparisons, which makes unreadable text invalid.
  return scaled(number) >= scaled(min ?? -Infinity) && scaled(number) <= scaled(max ?? Infinity)
}

export const isValidInteger = (
  text: Maybe<string>,
  mandatory?: Maybe<boolean>,
  min?: Maybe<number>,
  max?: Maybe<number>,
): boolean => isValidFloat(text, 0, mandatory, min, max)

export const isValidCurrency = (text: Maybe<string>, mandatory?: Maybe<boolean>): boolean =>
  isValidFloat(text, settings.currencyDecimals, mandatory)
