import { readTypedNumber, type Notation, type TypedNumber } from '../../shared/typedNumber.ts'
import { fixedDecimals, groupDigits, isNumber } from './digits.ts'
import { unitFor } from './typedField.ts'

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
  /** The typed number with a point before its decimals; "NaN" for a text that is none. */
  parseNumber(value: Maybe<string>, element?: Maybe<Element>, options?: NumberOptions): string | number
  /** Whether a typed number lies between its limits; an empty field is valid. */
  validateNumber(value: Maybe<string>, element?: Maybe<Element>, options?: NumberLimits): boolean
  numberFormatter(value: number | string, options?: NumberOptions): string
  /** Renders the numbers of a table column that carries `formatoptions`. */
  numberFormatterDT(data: unknown, kind: string, row: unknown, meta: CellMeta): string
  /** Not-a-number for an empty text. */
  isNumericWithLocale(value: Maybe<string>): boolean | number
  /** The typed number; the text itself when it is none, not-a-number for an empty one. It may have any number of decimals, unless told. */
  strToNumber(value: Maybe<string>, options?: NumberOptions): number | string
  numberWithSeparators(value: number | string, options?: Pick<NumberOptions, 'groupingSeparator'>): string
  /** Refuses every character but digits, comma, minus and point in the inputs. */
  setKeypressNumberOnly(selector: string): void
}

export function notationOf(options: NumberOptions = {}): Notation {
  const page: Partial<NumberFormat> = globalThis.zavInstance ?? {}
  return {
    decimal: options.decimalSeparator ?? (page.decimalSeparator || '.'),
    group: options.groupingSeparator ?? (page.thousandsSeparator || ','),
  }
}

const valueOf = (element: Maybe<Element>): Maybe<string> => (element as Maybe<HTMLInputElement>)?.value

function write(element: Maybe<Element>, text: string): void {
  if (!element) return
  if ('value' in element) element.value = text
  else element.textContent = text
}

/** The number that is typed into a field of the page, or why it is none. */
export function readPageNumber(value: Maybe<string>, element?: Maybe<Element>, options?: NumberOptions): TypedNumber {
  const [text, decimals] = [value ?? '', options?.decimalPlaces]
  return readTypedNumber(text, notationOf(options), { decimals, unit: unitFor(text, element) })
}

export const numbers: PageNumbers = {
  formatNumber(value, element, options = {}) {
    const { decimalPlaces = 2, withGrouping } = options
    const { decimal, group } = notationOf(options)
    const given = value ?? valueOf(element)
    const number = Number(typeof given === 'number' ? given : zavInstance.parseNumber(given, element, options))
    let text = ''
    if (!Number.isNaN(number)) {
      const [whole, fraction] = fixedDecimals(number, decimalPlaces).split('.')
      const separator = group.replace('&nbsp;', '\u00A0')
      text = (withGrouping ? groupDigits(whole!, separator) : whole!) + (fraction ? decimal + fraction : '')
    }
    write(element, text)
    return text
  },

  parseNumber(value, element, options = {}) {
    if (value === null || value === undefined) return Number.NaN
    const { decimalPlaces = 2 } = options
    const read = readPageNumber(value, element, { ...options, decimalPlaces })
    return fixedDecimals(typeof read === 'number' ? read : Number.NaN, decimalPlaces)
  },

  validateNumber(value, element, options = {}) {
    if (!value?.trim()) return true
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
    const { decimal } = notationOf(options)
    const text = String(value).replace(decimal, '.')
    return isNumber(text) ? fixedDecimals(Number(text), decimalPlaces).replace('.', () => decimal) : text
  },

  numberFormatterDT(data, _kind, row, meta) {
    const { decimalPlaces = 2, decimalSeparator = '.' } = meta.settings.columns[meta.col]?.formatoptions ?? {}
    const prices = (row as Maybe<{ prices?: unknown[] }>)?.prices
    const number = Number.parseFloat(String(prices ? prices[0] : data))
    if (Number.isNaN(number)) return ''
    const text = fixedDecimals(number, decimalPlaces).replace('.', () => decimalSeparator)
    return text.replace(/\d+/g, (digits) => groupDigits(digits, '.'))
  },

  isNumericWithLocale: (value) => (value ? typeof readPageNumber(value) === 'number' : Number.NaN),

  strToNumber(value, options) {
    const read = readPageNumber(value, null, options)
    return typeof read === 'string' ? value! : (read ?? Number.NaN)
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
