/*
 * Pins down how text in the server's notation becomes a local date, and that impossible days,
 * two-digit years, years before 1900, hours past 23 and empty text give null.
 */
import { expect, test } from 'vitest'
import { fromShortNotation, parseDate } from './dateFormat.ts'

test.each([
  ['29.02.2024', 'dd.MM.yyyy', new Date(2024, 1, 29)],
  [' 1.2.2024', 'dd.MM.yyyy', new Date(2024, 1, 1)],
  ['02/01/2024', fromShortNotation('mm/dd/yy'), new Date(2024, 1, 1)],
  ['07/2027', 'MM/yyyy', new Date(2027, 6, 1)],
  ['31.02.2024', 'dd.MM.yyyy', null],
  ['01.02.24', 'dd.MM.yyyy', null],
  ['01.02.0224', 'dd.MM.yyyy', null],
  ['24:30', 'HH:mm', null],
  ['', 'dd.MM.yyyy', null],
])('"%s" in the format %s', (text, format, date) => {
  expect(parseDate(text, format)).toEqual(date)
})
