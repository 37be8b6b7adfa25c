import dayjs from 'dayjs'
import type { DatePattern } from '../shell/config.ts'

/** A day, or a month with its year. */
export type DateFormatName = 'date_format' | 'short_date_format'

/** How a case writes dates: its two-letter language, and a display format for each format name. */
export type LocaleSettings = { language?: string } & Partial<Record<DateFormatName, string>>

/** The short forms in which users type dates, in the order in which they are tried. */
const formatVariants: Record<string, Partial<Record<DateFormatName, readonly string[]>>> = {
  de: { date_format: ['DMYY', 'D.M.YY', 'DDMMYY', 'DD.MM.YY', 'DDMMYYYY', 'DD.MM.YYYY'] },
  en: {
    short_date_format: ['MYY', 'M/YY', 'MM/YY', 'MMYY', 'MM/YYYY', 'MMYYYY'],
    date_format: ['MDYY', 'M/D/YY', 'MDDYY', 'M/DD/YY', 'MMDDYY', 'MM/DD/YY', 'MMDDYYYY', 'MM/DD/YYYY'],
  },
}

const isDayFirst = (format: string): boolean => format.indexOf('D') < format.indexOf('M')
const swapDayAndMonth = (format: string): string => format.replaceAll(/[DM]/g, (letter) => (letter === 'D' ? 'M' : 'D'))

/**
 * The typed forms of a language, or nothing when it has none. Where dates are shown in another order or with other signs than the
 * language's own, users can type them as they are shown.
 */
export function getFormatVariants(
  name: DateFormatName,
  language: string,
  displayFormat?: string,
): readonly string[] | undefined {
  const variants = formatVariants[language]?.[name]
  if (!variants || name === 'short_date_format' || !displayFormat) return variants
  const ordered = isDayFirst(variants[0]!) === isDayFirst(displayFormat) ? variants : variants.map(swapDayAndMonth)
  const sign = displayFormat.match(/[^DMY]/)?.[0] ?? ''
  const withoutZeros = displayFormat.replaceAll(/DD|MM/g, (part) => part[0]!)
  return [...ordered, ...ordered.map((variant) => variant.replaceAll('/', sign)), displayFormat, withoutZeros]
}

/** Digits that each part of a format takes: at least and at most. */
const digits: Record<string, [number, number]> = {
  D: [1, 2],
  M: [1, 2],
  DD: [2, 2],
  MM: [2, 2],
  YY: [2, 2],
  YYYY: [4, 4],
}

const fullYear = (text: string): number =>
  text.length > 2 ? Number(text) : Number(text) + (Number(text) > 68 ? 1900 : 2000)

/** A year outside the calendar's is a slip: "0226" for 2026. */
const isLikely = (year: number): boolean => year >= 1900 && year <= 2100

function toDate(parts: { D?: string; M?: string; Y?: string }): Date | undefined {
  const [year, month, day] = [fullYear(parts.Y ?? ''), Number(parts.M), Number(parts.D ?? 1)]
  const date = new Date(year, month - 1, day)
  return isLikely(year) && date.getFullYear() === year && date.getMonth() === month - 1 && date.getDate() === day
    ? date
    : undefined
}

/** Reads a text that is written exactly in the format; a part takes as many digits as it can. */
export function readStrictly(text: string, format: string): Date | undefined {
  const parts: Record<string, string> = {}
  let rest = text
  for (const token of format.match(/D+|M+|Y+|./g) ?? []) {
    const count = digits[token]
    const found = count ? rest.match(new RegExp(`^\\d{${count[0]},${count[1]}}`))?.[0] : token
    if (!found || !rest.startsWith(found)) return undefined
    if (count) parts[token[0]!] = found
    rest = rest.slice(found.length)
  }
  return rest === '' ? toDate(parts) : undefined
}

/** Reads the numbers of a text in the order of the format, whatever stands between them. A year has two digits or four. */
function readFreely(text: string, format: string): Date | undefined {
  const parts: Record<string, string> = {}
  let rest = text
  for (const token of format.match(/D+|M+|Y+/g) ?? []) {
    const found = rest.match(token[0] === 'Y' ? /^\D*(\d{4}|\d{2})/ : /^\D*(\d{1,2})/)
    if (!found) return undefined
    parts[token[0]!] = found[1]!
    rest = rest.slice(found[0].length)
  }
  return /\d/.test(rest) ? undefined : toDate(parts)
}

/** Reads a date of another country: its year has four digits, and only one order of day and month makes a date. */
function readForeign(text: string): Date | undefined {
  const yearFirst = readStrictly(text.replaceAll(/[./]/g, '-'), 'YYYY-M-D')
  if (yearFirst) return yearFirst
  const [, first, , second, year] = /^(\d{1,2})([-./])(\d{1,2})\2(\d{4})$/.exec(text) ?? []
  const dayFirst = toDate({ D: first, M: second, Y: year })
  const monthFirst = toDate({ D: second, M: first, Y: year })
  const isSure = !dayFirst || !monthFirst || dayFirst.getTime() === monthFirst.getTime()
  return isSure ? (dayFirst ?? monthFirst) : undefined
}

/**
 * Reads what a user typed. Short texts are tried with a "0" in front as well: five digits are then a day or month of one digit
 * before two of two.
 */
export function readTypedDate(text: string, displayFormat: string, variants?: readonly string[]): Date | undefined {
  const read = (typed: string): Date | undefined => {
    for (const variant of variants ?? []) {
      const date = readStrictly(typed, variant)
      if (date) return date
    }
    return undefined
  }
  const ownDate = variants
    ? (read(text) ?? (text.length < 6 ? read(`0${text}`) : undefined))
    : displayFormat && readFreely(text, displayFormat)
  return ownDate || (displayFormat.includes('D') ? readForeign(text) : undefined)
}

/** Reads a stored date: ISO text with or without a time. The date library alone would guess a day out of nearly any text. */
export function readStoredDate(text: string): Date | undefined {
  if (!/^\d{4}-\d{2}(-\d{2}([T ]\d{2}:\d{2}.*)?)?$/.test(text)) return undefined
  const date = dayjs(text)
  return date.isValid() ? date.toDate() : undefined
}

/** Reads ISO dates, the app's date format and the forms that the patterns know; nothing is guessed. */
export function toSentDate(text: string, patterns: readonly DatePattern[], dateFormat: string): string | undefined {
  const known = patterns.filter(({ regex, format }) => format.includes('D') && new RegExp(regex).test(text))
  const date =
    readStoredDate(text) ??
    [dateFormat, ...known.map(({ format }) => format)].map((format) => readStrictly(text, format)).find(Boolean)
  const [first] = patterns
  return date && first && dayjs(date).format(first.beFormat ?? first.format)
}
