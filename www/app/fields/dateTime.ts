import dayjs from 'dayjs'
import type { PatchOperation } from '../shell/types.ts'
import { readStoredDate } from './dateFormats.ts'

export const DATE_PARTS = { DATE: 'date', TIME: 'time' } as const
export type DatePart = (typeof DATE_PARTS)[keyof typeof DATE_PARTS]

export interface DateAndTime {
  /** Stored date; missing when the record has no such member. */
  date: string | null | undefined
  /** "HH:mm" or empty. */
  time: string
  /** Whether the user gave a time of day. */
  userTime: boolean
}

const atTime = (day: dayjs.Dayjs, time: string): dayjs.Dayjs => {
  const [hour = 0, minute = 0] = time.split(':').map(Number)
  return day.startOf('day').hour(hour).minute(minute)
}

/** Joins day and time after one of them was edited. A time given before there is a date waits for it. */
export function joinDateAndTime(part: DatePart, { date, time, userTime }: DateAndTime): DateAndTime {
  const isTimed = time !== '' && (part === DATE_PARTS.TIME || userTime)
  if (date === undefined) return { date, time, userTime: isTimed }
  const stored = readStoredDate(date ?? '')
  if (!stored) return { date: '', time, userTime: isTimed }
  const day = dayjs(stored)
  const emptied = part === DATE_PARTS.TIME ? day.startOf('day') : day.minute(0)
  const joined = time ? atTime(day, time) : emptied
  return { date: joined.format('YYYY-MM-DDTHH:mm:ssZ'), time, userTime: isTimed }
}

/** The two edits that store a date with its time: the date itself, then whether the time is the user's. */
export function dateTimeOperations(
  { date, userTime }: DateAndTime,
  paths: { date: string; userTime: string },
): PatchOperation[] {
  return [
    date ? { op: 'replace', path: paths.date, value: date } : { op: 'remove', path: paths.date },
    { op: 'replace', path: paths.userTime, value: userTime },
  ]
}
