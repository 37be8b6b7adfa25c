/** Help with typing a date. It only adds zeros and separators: a digit is never changed or moved into another part. */
import { formatDate, parseDate } from '../dateFormat.ts'

/** A higher digit can't begin a number of that part, so it is the whole number. */
const highestFirstDigit: Record<string, number> = { dd: 3, MM: 1, HH: 2, mm: 5 }

/**
 * The text after its last character was typed. One that didn't follow the format until then stays as it is. So does one with a digit too
 * many, or a sign within the year: they tell that another notation was begun, and without them it would read as some other day.
 */
export function afterLastKey(text: string, format: string): string {
  const [before, key] = [text.slice(0, -1), text.slice(-1)]
  const shape = format.replace(/[a-z]/gi, '0')
  if (!shape.startsWith(before.replace(/\d/g, '0'))) return text
  const limitAt = (place: number) => highestFirstDigit[format.slice(place, place + 2)]
  const place = before.length
  const due = shape[place]
  if (!due) return /\d/.test(key) ? text : before
  if (/\d/.test(key)) {
    const start = due === '0' ? before : before + due
    return start + (Number(key) > (limitAt(start.length) ?? 9) ? '0' : '') + key
  }
  if (!/[-.,/: ]/.test(key)) return before
  if (due !== '0') return before + due
  if (!/\d$/.test(before)) return before
  const hasOneDigit = limitAt(place - 1) !== undefined
  return hasOneDigit ? `${before.slice(0, -1)}0${before.slice(-1)}${shape[place + 1] ?? ''}` : text
}

/** Two digits of a year mean 1969 to 2068, as in the app. */
const wholeYear = (year: string): string => (year.length === 2 ? (Number(year) > 68 ? '19' : '20') + year : year)

/** Digits without separators, the year whole or in two digits, as the separated parts of the format. */
function separated(digits: string, format: string): string | undefined {
  const parts = format.split(/[^a-z]+/i)
  const lengths = parts.map(({ length }) => length)
  const missing = lengths.reduce((sum, length) => sum + length) - digits.length
  if (missing === 2 && parts.at(-1) === 'yyyy') lengths[lengths.length - 1] = 2
  else if (missing !== 0) return undefined
  let end = 0
  return lengths.map((length) => digits.slice(end, (end += length))).join(' ')
}

/**
 * A date as the format writes it, also when it came without zeros or separators, with others, with a short year or as "2024-05-17".
 * What is no date stays as it is.
 */
export function tidied(text: string, format: string): string {
  const given = text.trim()
  const parts = (/^\d+$/.test(given) ? separated(given, format) : given)?.split(/[-.,/: ]+/) ?? []
  if (/^\d{4}-\d\d-\d\d$/.test(given) && format.startsWith('dd')) parts.reverse()
  if (format.endsWith('yyyy')) parts.push(wholeYear(parts.pop() ?? ''))
  const separator = /[^a-z]/i.exec(format)![0]
  const date = parseDate(parts.join(separator), format)
  return date ? formatDate(date, format) : text
}
