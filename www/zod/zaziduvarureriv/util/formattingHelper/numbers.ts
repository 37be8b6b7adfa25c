/*
 * Writes, reads, checks and rounds numbers in the notation of the current localization. Values of
 * the program, also as strings, use a decimal point and go through the formatting members; typed
 * texts go through the parsing ones, which tell blank (null) from unreadable (not-a-number). The
 * validators build on that difference, and members call each other through the shared helper so
 * that a replaced one takes effect everywhere.
 */
import { numberOrNaN, readTypedNumber, type Notation, type NumberForm } from '../../../../shared/typedNumber.ts'
import { fixedDecimals, groupDigits } from '../../../global/digits.ts'
import { localizationData } from '../../model/localizationData.ts'
import type { Maybe } from '../../model/records.ts'
import { formattingHelper, type FormattingHelper, type Written } from './helper.ts'

/** A text is read as a number of the program, with a point before the decimals; typed texts go through `parseFloat` first. */
const plainNumber = (value: number | string): number => (typeof value === 'string' ? Number.parseFloat(value) : value)

export const written = <Quoted extends boolean>(text: string, quoted: Quoted | undefined): Written<Quoted> =>
  (quoted ? formattingHelper.escapeQuotes(text) : text) as Written<Quoted>

/**
 * Built anew for each reading, so a change of the separators takes effect at once.
 */
export const notation = (): Notation => ({
  decimal: localizationData.decimalSeparator,
  group: localizationData.thousandsSeparator,
})

const read = (text: Maybe<string>, form: NumberForm): number | null =>
  numberOrNaN(readTypedNumber(text ?? '', notation(), form))

/** Moves the decimal point in the number's text, so that no digit changes. */
function movePoint(value: number, places: number): number {
  // Very small and very large numbers are already written with an exponent: 1e-7 moved by 2 places
  // becomes "1e-5".
  const [digits, exponent = '0'] = String(value).split('e')
  return Number(`${digits}e${Number(exponent) + places}`)
}

/**
 * A missing limit leaves that end open, while a limit of 0 still counts.
 */
const isWithin = (value: number, min: Maybe<number>, max: Maybe<number>): boolean =>
  !Number.isNaN(value) && value >= (min ?? -Infinity) && value <= (max ?? Infinity)

export const numbers = {
  formatInteger(value, quoted, forInput) {
    if (value === null || value === undefined) return written('', quoted)
    // A string is cut at its decimals, so "12.7" becomes 12; a number keeps them until it is
    // written.
    const number = typeof value === 'string' ? Number.parseInt(value, 10) : value
    if (Number.isNaN(number)) return written('', quoted)
    const text = forInput ? String(number) : groupDigits(fixedDecimals(number, 0), localizationData.thousandsSeparator)
    return written(text, quoted)
  },

  formatFloat(value, decimals, quoted) {
    if (value === null || value === undefined) return written('', quoted)
    const number = plainNumber(value)
    if (Number.isNaN(number)) return written('', quoted)
    // Without decimals the split below would find no fraction, and the text would end in
    // "undefined".
    if (decimals === 0) return formattingHelper.formatInteger(number, quoted)
    // Rounding first decides the halves and the sign: -0.125 gives -0.12, where toFixed alone
    // would give -0.13, and -0.004 becomes a zero that is written without a minus.
    const [whole, fraction] = formattingHelper.roundFloat(number, decimals).toFixed(decimals).split('.')
    const { thousandsSeparator, decimalSeparator } = localizationData
    return written(groupDigits(whole!, thousandsSeparator) + decimalSeparator + fraction, quoted)
  },

  formatCurrency: (value, quoted) => formattingHelper.formatFloat(value, localizationData.currencyDecimals, quoted),

  formatFloat1(value, decimals = 0) {
    if (value === null || value === undefined || value === '' || Number.isNaN(value)) return ''
    return zavInstance.formatNumber(value, null, {
      decimalPlaces: decimals,
      decimalSeparator: localizationData.decimalSeparator || undefined,
      groupingSeparator: localizationData.thousandsSeparator || undefined,
      withGrouping: true,
    })
  },

  parseInteger: (text) => read(text, { decimals: 0 }),

  parseFloat: (text, decimals) => read(text, { decimals }),

  // An unescaped point would match any character when it stands outside brackets.
  getRegExStr: (separator) => (separator === '.' ? '\\.' : separator),

  getIntegerPattern: () => '-?[0-9]*',

  getFloatPattern(decimals) {
    const grouping = formattingHelper.getRegExStr(localizationData.thousandsSeparator)
    const point = formattingHelper.getRegExStr(localizationData.decimalSeparator)
    // With a point for thousands, a comma for decimals and 2 decimals this gives
    // -?[0-9\.]*,?[0-9]{0,2}. The places of the grouping are not checked.
    return `-?[0-9${grouping}]*` + (decimals > 0 ? `${point}?[0-9]{0,${decimals}}` : '')
  },

  getCurrencyPattern: () => formattingHelper.getFloatPattern(localizationData.currencyDecimals),

  isValidInteger(text, mandatory, min, max) {
    const value = formattingHelper.parseInteger(text)
    // Null means blank and is fine unless the field is mandatory. Not-a-number isn't null, so it
    // goes on to the range check and fails there.
    return value === null ? !mandatory : isWithin(value, min, max)
  },

  isValidFloat(text, decimals, mandatory, min, max) {
    const number = formattingHelper.parseFloat(text, decimals)
    if (number === null) return !mandatory
    // Whole numbers compare exactly: a limit computed as 0.1 + 0.2 counts as 0.3.
    const scaled = (value: number): number => Math.round(value * 10 ** decimals)
    // A missing limit must stay missing: multiplied, null would become a limit of 0.
    const limit = (value: Maybe<number>): Maybe<number> => (typeof value === 'number' ? scaled(value) : null)
    return isWithin(scaled(number), limit(min), limit(max))
  },

  isValidCurrency: (text, mandatory) =>
    formattingHelper.isValidFloat(text, localizationData.currencyDecimals, mandatory),

  // Halves go up, also below zero: -0.125 to 2 decimals is -12.5 scaled, then -12, so -0.12.
  roundFloat: (value, scale) => Math.round(value * 10 ** scale) / 10 ** scale,

  roundFloatStr(text, scale) {
    // Read without a bound on decimals, so that "1.234,567" can be rounded to 1234.57 instead of
    // being refused.
    const value = formattingHelper.parseFloat(text)
    return value === null ? null : formattingHelper.roundFloat(value, scale)
  },

  // 1.005 becomes 100.5 by its text, then 101, then 1.01; multiplying by 100 would give slightly
  // less than 100.5 and lose the half.
  round: (value, decimals) => movePoint(Math.round(movePoint(value, decimals)), -decimals),
} satisfies Partial<FormattingHelper>
