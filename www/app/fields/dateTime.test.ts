/*
 * Checks how an edited day and time of day become one stored date, and which patch operations
 * store it. Rows of a table go through joinDateAndTime, and a separate test covers the operations
 * for a cleared date. No page is built.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { dateTimeOperations, joinDateAndTime, type DateAndTime } from './dateTime.ts'

/**
 * Formatted by dayjs, so the text carries the offset of the machine's own time zone, as the joined
 * date does. A written-out offset would hold in some zones and fail in others.
 */
const at = (time: string) => dayjs(`2020-01-09T${time}`).format('YYYY-MM-DDTHH:mm:ssZ')

test.each<[string, 'date' | 'time', DateAndTime, Partial<DateAndTime>]>([
  [
    'a day without a time',
    'date',
    { date: '2020-01-09', time: '', userTime: false },
    { date: at('00:00'), userTime: false },
  ],
  [
    'a new day keeps the time',
    'date',
    { date: '2020-01-09', time: '14:30', userTime: true },
    { date: at('14:30'), userTime: true },
  ],
  ['a time', 'time', { date: at('00:00'), time: '14:30', userTime: false }, { date: at('14:30'), userTime: true }],
  ['an emptied time', 'time', { date: at('14:30'), time: '', userTime: true }, { date: at('00:00'), userTime: false }],
  ['an emptied date', 'date', { date: '', time: '14:30', userTime: true }, { date: '', userTime: true }],
  [
    'a time before the date',
    'time',
    { date: undefined, time: '14:30', userTime: false },
    { date: undefined, userTime: true },
  ],
])('%s', (_, part, edited, expected) => expect(joinDateAndTime(part, edited)).toMatchObject(expected))

test('a cleared date is removed, and the mark of its time goes along', () => {
  // With an empty date the first operation has no value, just "remove". The flag is still written,
  // as false.
  const paths = { date: 'admin_data/claim_date', userTime: 'admin_data/claim_date_usertime' }
  expect(dateTimeOperations({ date: '', time: '', userTime: false }, paths)).toEqual([
    { op: 'remove', path: 'admin_data/claim_date' },
    { op: 'replace', path: 'admin_data/claim_date_usertime', value: false },
  ])
})
