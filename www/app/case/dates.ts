import dayjs from 'dayjs'
import relativeTime from 'dayjs/plugin/relativeTime.js'
import { readStoredDate, readStrictly } from '../fields/dateFormats.ts'

dayjs.extend(relativeTime)

/** A date value; an invalid one for everything that is no ISO text. */
export function readIso(text: unknown): Date {
  const day = typeof text === 'string' && (text.length < 10 || readStrictly(text.slice(0, 10), 'YYYY-MM-DD'))
  return (day && readStoredDate(text as string)) || new Date(NaN)
}

/** Takes a date value as well. */
export const readDate = (value: unknown): Date => (value instanceof Date ? value : readIso(value))

export const isValidDate = (date: Date | null): date is Date => date !== null && !Number.isNaN(date.getTime())

/**
 * How long ago it was, such as "3 days ago". Other languages don't just add a word to the age. It stands beside the date, so from
 * yesterday on the days of the calendar count.
 */
export function agoOf(date: Date): string {
  if (!isValidDate(date)) return ''
  const [then, now] = [dayjs(date), dayjs()]
  return now.diff(then, 'hour') < 22 ? then.fromNow() : then.startOf('day').from(now.startOf('day'))
}

/** The time since then in words, such as "3 days". */
export const ageOf = (date: Date): string => (isValidDate(date) ? dayjs(date).fromNow(true) : '')
