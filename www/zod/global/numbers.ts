import { fixedDecimals, groupDigits, hasMistakenPoint, isNumber } from './digits.ts'

type Maybe<T> = T | null | undefined
type Limit = number | ((element: Maybe<Element>) => number)

/** How a number is written and read, where it differs from the page's own format. */
export interface NumberOptions {
  /** 2 unless given. */
  decimalPlaces?: number
  decimalSeparator?: string
  groupingSeparator?: string
  withGrouping?: boolean
}

export interface NumberLimits extends NumberOptions {
  /** 0 unless given. */
  min?: Limit
  /** 999 unless given. */
  max?: Limit
  /** Unless it is false, the field is written anew as the page writes numbers. */
  doFormat?: boolean
}

interface CellMeta {
  col: number
  settings: { columns: { formatoptions?: NumberOptions }[] }
}

/** The number format of the page. Both separators are set together. */
export interface NumberFormat {
  decimalSeparator?: string
  thousandsSeparator?: string
}

export interface PageNumbers {
  /** The number as the page writes it, also put into the element; empty for what is no number. */
  formatNumber(value: Maybe<number | string>, element?: Maybe<Element>, options?: NumberOptions): string
  /** The typed number with a point before its decimals; "NaN" for a text without one. */
  parseNumber(value: Maybe<string>, element?: Maybe<Element>, options?: NumberOptions): string | number
  /** Whether a typed number lies between its limits; an empty field is valid. */
  validateNumber(value: Maybe<string>, element?: Maybe<Element>, options?: NumberLimits): boolean
  numberFormatter(value: number | string, options?: NumberOptions): string
  /** Renders the numbers of a table column that carries `formatoptions`. */
  numberFormatterDT(data: unknown, kind: string, row: unknown, meta: CellMeta): string
  /** Not-a-number for an empty text. */
  isNumericWithLocale(value: Maybe<string>): boolean | number
  /** The typed number; the cleaned text when it is none, not-a-number for an empty one. */
  strToNumber(
    value: Maybe<string>,
    options?: Pick<NumberOptions, 'decimalSeparator' | 'groupingSeparator'>,
  ): number | string
  numberWithSeparators(value: number | string, options?: Pick<NumberOptions, 'groupingSeparator'>): string
  /** Refuses every character but digits, comma, minus and point in the inputs. */
  setKeypressNumberOnly(selector: string): void
}

/** Pages give the no-break space as a character or as its entity. */
const plainSpace = (text: string): string => text.replaceAll('&nbsp;', ' ').replaceAll('\u00A0', ' ')

/** Blanks and apostrophes part thousands in any notation. */
const otherGrouping = /(?<=\d)[\s'’](?=\d{3}(?!\d))/g

/** "12 h" is a number, but "1o0" or "1.234.5" must not pass for the one that it begins with. */
const goesOn = /\d[^\d.e].*\d|\..*\.\d/i

function separators(options: NumberOptions): { point: string; grouping: string } {
  const page: Partial<NumberFormat> = globalThis.zavInstance ?? {}
  return {
    point: options.decimalSeparator ?? (page.decimalSeparator || '.'),
    grouping: options.groupingSeparator ?? (page.thousandsSeparator || ','),
  }
}

const valueOf = (element: Maybe<Element>): Maybe<string> => (element as Maybe<HTMLInputElement>)?.value

function write(element: Maybe<Element>, text: string): void {
  if (!element) return
  if ('value' in element) element.value = text
  else element.textContent = text
}

/** A grouping separator in first place stays, and then reads as what it looks like. */
function toPlainForm(value: string, options: NumberOptions = {}): string {
  const grouping = options.groupingSeparator ?? (zavInstance.thousandsSeparator || '.')
  const point = options.decimalSeparator ?? (zavInstance.decimalSeparator || ',')
  if (hasMistakenPoint(value, grouping)) return value.replace(grouping, '.')
  let text = value
  while (text.indexOf(grouping) > 0) text = text.replace(grouping, '')
  return text.replace(point, '.')
}

export const numbers: PageNumbers = {
  formatNumber(value, element, options = {}) {
    const { decimalPlaces = 2, withGrouping } = options
    const { point, grouping } = separators(options)
    const given = value ?? valueOf(element)
    const number = Number(typeof given === 'number' ? given : zavInstance.parseNumber(given, element, options))
    let text = ''
    if (!Number.isNaN(number)) {
      const [whole, fraction] = fixedDecimals(number, decimalPlaces).split('.')
      const separator = grouping.replace('&nbsp;', '\u00A0')
      text = (withGrouping ? groupDigits(whole!, separator) : whole!) + (fraction ? point + fraction : '')
    }
    write(element, text)
    return text
  },

  parseNumber(value, _element, options = {}) {
    if (value === null || value === undefined) return Number.NaN
    const { decimalPlaces = 2, withGrouping = true } = options
    const { point, grouping: given } = separators(options)
    const grouping = plainSpace(given)
    let text = plainSpace(value).replaceAll(otherGrouping, '')
    // Near the end a grouping separator is taken for the decimal one: "1.23" is no 123.
    const isGrouping = (place: number): boolean => place >= 0 && place < text.length - (point.length + decimalPlaces)
    if (withGrouping && grouping && !hasMistakenPoint(text, grouping))
      while (isGrouping(text.indexOf(grouping))) text = text.replace(grouping, '')
    text = text.replace(point, '.')
    // A comma is as good where numbers have a point: "12,5" is no 12.
    if (!text.includes('.')) text = text.replace(',', '.')
    return fixedDecimals(goesOn.test(text) ? Number.NaN : Number.parseFloat(text), decimalPlaces)
  },

  validateNumber(value, element, options = {}) {
    if (!value) return true
    const { min = 0, max = 999, doFormat = true } = options
    const number = Number(zavInstance.parseNumber(value, element, options))
    if (Number.isNaN(number)) return false
    const limit = (given: Limit): number => (typeof given === 'function' ? given(element) : given)
    const valid = limit(min) <= number && number <= limit(max)
    if (doFormat) zavInstance.formatNumber(number, element, options)
    return valid
  },

  numberFormatter(value, options = {}) {
    const { decimalPlaces = 2 } = options
    const { point } = separators(options)
    const text = String(value).replace(point, '.')
    return isNumber(text) ? fixedDecimals(Number(text), decimalPlaces).replace('.', () => point) : text
  },

  numberFormatterDT(data, _kind, row, meta) {
    const { decimalPlaces = 2, decimalSeparator = '.' } = meta.settings.columns[meta.col]?.formatoptions ?? {}
    const prices = (row as Maybe<{ prices?: unknown[] }>)?.prices
    const number = Number.parseFloat(String(prices ? prices[0] : data))
    if (Number.isNaN(number)) return ''
    const text = fixedDecimals(number, decimalPlaces).replace('.', () => decimalSeparator)
    return text.replace(/\d+/g, (digits) => groupDigits(digits, '.'))
  },

  isNumericWithLocale: (value) => (value ? isNumber(toPlainForm(value)) : Number.NaN),

  strToNumber(value, options) {
    if (!value) return Number.NaN
    const text = toPlainForm(value, options)
    return isNumber(text) ? Number(text) : text
  },

  numberWithSeparators(value, options = {}) {
    const grouping = options.groupingSeparator ?? (zavInstance.thousandsSeparator || '.')
    return String(value)
      .replaceAll(grouping, '')
      .replace(/\d+/g, (digits) => groupDigits(digits, grouping))
  },

  setKeypressNumberOnly(selector) {
    for (const input of document.querySelectorAll<HTMLElement>(selector)) {
      input.addEventListener('keypress', (event) => {
        if (/^[\d,.-]$/.test(event.key)) return
        event.preventDefault()
        event.stopPropagation()
      })
    }
  },
}
