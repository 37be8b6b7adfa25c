/** Dates in the server's notation: "dd", "MM", "yyyy", "HH" and "mm", with anything between them. */
import dayjs from 'dayjs'
import customParseFormat from 'dayjs/plugin/customParseFormat.js'

dayjs.extend(customParseFormat)

const notationOf = (format: string): string => format.replace('dd', 'DD').replace('yyyy', 'YYYY')

/** The part selection writes its format as "mm/dd/yy", where "yy" has four digits. */
export const fromShortNotation = (format: string): string => format.replace('mm', 'MM').replace(/y+/, 'yyyy')

export const formatDate = (date: Date, format: string): string => dayjs(date).format(notationOf(format))

/** Local time; null for what is no date, such as 31 February or a day of the year 0226. Leading zeros may be left out. */
export function parseDate(text: string, format: string): Date | null {
  const padded = text.trim().replace(/\b\d\b/g, '0$&')
  const date = dayjs(padded, notationOf(format), true)
  return date.isValid() && date.year() >= 1900 ? date.toDate() : null
}
