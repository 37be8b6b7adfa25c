/** Help with typing a date. It only adds zeros and separators: a digit is never changed or moved into another part. */
import { formatDate, parseDate } from '../dateFormat.ts'

/** A higher digit can't begin a number of that part, so it is the whole number. */
const highestFirstDigit: Record<string, number> = { dd: 3, MM: 1, HH: 2, mm: 5 }

/** The text after its last character was typed. One that didn't follow the format until then stays as it is. */
export function afterLastKey(text: string, format: string): string {
  const [before, key] = [text.slice(0, -1), text.slice(-1)]
  const shape = format.replace(/[a-z]/gi, '0')
  if (!shape.startsWith(before.replace(/\d/g, '0'))) return text
  const limitAt = (place: number) => highestFirstDigit[format.slice(place, place + 2)]
  const place = before.length
  const due = shape[place]
  if (!due) return before
  if (/\d/.test(key)) {
    const start = due === '0' ? before : before + due
    return start + (Number(key) > (limitAt(start.length) ?? 9) ? '0' : '') + key
  }
  if (!/[-.,/: ]/.test(key)) return before
  if (due !== '0') return before + due
  const hasOneDigit = limitAt(place - 1) !== undefined
  return hasOneDigit ? `${before.slice(0, -1)}0${before.slice(-1)}${shape[place + 1] ?? ''}` : before
}

/** A date as the format writes it, also when it came without zeros or separators. What is no date stays as it is. */
export function tidied(text: string, format: string): string {
  const isBare = /^\d+$/.test(text) && text.length === format.replace(/[^a-z]/gi, '').length
  const digits = [...text]
  const date = parseDate(isBare ? format.replace(/[a-z]/gi, () => digits.shift()!) : text, format)
  return date ? formatDate(date, format) : text
}
