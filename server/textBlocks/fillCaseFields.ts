import { formatted, localeFor } from '../calculation/reportTables.ts'
import { escape } from '../escape.ts'
import { localDay } from '../localTime.ts'
import { caseFields, type CaseField, type Letter } from './caseFields.ts'

/** Stands where the case has nothing, so that a reader sees the gap. */
const nothing = '–'

export const placeholder = /<var\b((?:[^>"]|"[^"]*")*)>[^<]*<\/var>/g

/** Emphasis and the edge of a cell can lie between a value and its unit. */
const between = /&nbsp;|<\/?(?:strong|em|b|i|u|s|span|font|td|th)\b[^>]*>/g

function textOf(field: CaseField, letter: Letter): string {
  const read = field.read(letter)
  // A phone's keyboard leaves a blank behind what it has proposed, as in "HH-KW 214 ".
  const value = typeof read === 'string' ? read.trim() : read
  if (value === undefined || value === null || value === '') return nothing
  if (field.datatype === 'TIMESTAMP') {
    // A bare day is the same in every time zone.
    const moment = String(value).length === 10 ? `${value}T12:00Z` : String(value)
    return Number.isNaN(Date.parse(moment)) ? nothing : localDay(moment)
  }
  if (typeof value !== 'number' || field.datatype === 'TEXT') return String(value)
  return field.datatype === 'DECIMAL'
    ? formatted(value, letter.language, letter.currency)
    : value.toLocaleString(localeFor(letter.language, letter.currency))
}

const isOfCase = (attributes: string): boolean => /\sclass="[^"]*\bqv-case-data\b/.test(attributes)
const fieldOf = (attributes: string): CaseField | undefined =>
  caseFields.get(/\sdata-xpath="([^"]*)"/.exec(attributes)?.[1] ?? '')

const plain = (markup: string): string => markup.replaceAll(between, ' ').trim()

/** As people write them, where it is not only by the code. */
const currencySigns = new Map([
  ['EUR', 'EUR|Euro|€|&euro;'],
  ['CHF', 'CHF|S?Fr\\.'],
  ['PLN', 'PLN|zł'],
  ['RON', 'RON|lei'],
  ['RUB', 'RUB|₽|руб'],
])

const signOf = (currency: string): string => `(?:${currencySigns.get(currency) ?? currency})`

const isCurrencyNext = (currency: string, following: string): boolean =>
  new RegExp(`^${signOf(currency)}(?!\\p{L})`, 'u').test(following)

/** Behind the amount, or in front of it unless it is that of an amount before, as in "5,- EUR". */
const hasCurrency = (currency: string, preceding: string, following: string): boolean =>
  isCurrencyNext(currency, following) ||
  new RegExp(`(?<!\\p{L}|(?:\\d[.,]?[–-]*|</var>)\\s*)${signOf(currency)}$`, 'u').test(preceding)

/** Nothing for a value that is missing, or beside which the letter has the unit anyway. */
function unitOf({ datatype, unit }: CaseField, value: string, around: [string, string], letter: Letter): string {
  if (value === nothing) return ''
  const { currency = 'EUR' } = letter
  const [preceding, following] = around.map(plain) as [string, string]
  if (datatype === 'DECIMAL') return hasCurrency(currency, preceding, following) ? '' : ` ${currency}`
  const field = caseFields.get(unit ?? '')
  if (!field) return ''
  const text = textOf(field, letter)
  const [, attributes = ''] = /^<var\b((?:[^>"]|"[^"]*")*)>/.exec(following) ?? []
  return following.startsWith(text) || fieldOf(attributes) === field ? '' : ` ${text}`
}

function remarkOn(field: CaseField, value: string, letter: Letter): string {
  const remark = value === nothing ? undefined : field.remark?.(letter)
  return remark ? ` (${remark})` : ''
}

/** A placeholder, with the currency that its writer has put behind it. */
const quoteIn = ({ currency = 'EUR' }: Letter): RegExp =>
  new RegExp(`${placeholder.source}((?:\\s|${between.source})*${signOf(currency)}(?!\\p{L}))?`, 'gu')

/** The markup with each case field replaced by its value, escaped. */
export const fillCaseFields = (markup: string, letter: Letter): string =>
  markup.replaceAll(quoteIn(letter), (whole, attributes: string, behind: string | undefined, start: number) => {
    if (!isOfCase(attributes)) return whole
    const [field, currency] = [fieldOf(attributes), behind ?? '']
    if (!field) return nothing + currency
    const value = textOf(field, letter)
    const around: [string, string] = [markup.slice(0, start), markup.slice(start + whole.length - currency.length)]
    return escape(value + unitOf(field, value, around, letter)) + currency + escape(remarkOn(field, value, letter))
  })

/** The case fields that the markup quotes. */
export const fieldsIn = (markup: string): CaseField[] =>
  [...markup.matchAll(placeholder)].flatMap(([, attributes = '']) =>
    isOfCase(attributes) ? (fieldOf(attributes) ?? []) : [],
  )
