/*
 * Checks which day comes out of a typed or stored text, and which texts are refused. The tables
 * differ in language and display format, because both decide the order of day and month and the
 * short forms that are tried. Refused texts matter as much as accepted ones: an unclear date has
 * to give nothing and not a likely day.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { Config } from '../shell/config.ts'
import { getFormatVariants, readStoredDate, readTypedDate, toSentDate, type DateFormatName } from './dateFormats.ts'

/**
 * Gets the forms from language and display format together, then writes the day as ISO text; a
 * refused text stays undefined.
 */
const read = (language: string, text: string, format: string, name: DateFormatName = 'date_format') => {
  const date = readTypedDate(text, format, getFormatVariants(name, language, format))
  return date && dayjs(date).format('YYYY-MM-DD')
}

// "11220" fits no form until a zero is put in front: 01, 12, 20. "1120" fails even then. Two-digit
// years up to 68 belong to this century, and 31 February is refused although a plain `Date` would
// roll it over into March.
test.each([
  ['010120', '2020-01-01'],
  ['1.1.20', '2020-01-01'],
  ['01.01.2020', '2020-01-01'],
  ['1.2.2022', '2022-02-01'],
  ['01012020', '2020-01-01'],
  ['12-31-2020', '2020-12-31'],
  ['31/12/2020', '2020-12-31'],
  ['2020-12-31', '2020-12-31'],
  // In the order of the country, or month first?
  ['04-05-2020', undefined],
  ['04/05/2020', undefined],
  ['05-05-2020', '2020-05-05'],
  ['24-12-20', undefined],
  ['15.3.69', '1969-03-15'],
  ['15.3.68', '2068-03-15'],
  ['11220', '2020-12-01'],
  ['1120', undefined],
  ['31.02.2020', undefined],
  ['01.01.0226', undefined],
  ['01.01.2206', undefined],
  ['1.1.20 or so', undefined],
])('German %s', (text, day) => expect(read('de', text, 'DD.MM.YYYY')).toBe(day))

// The display format outranks the language: with the day in front, "3/4/26" is 3 April even in
// English.
test.each([
  ['1/25/20', 'MM/DD/YYYY', '2020-01-25'],
  ['12520', 'MM/DD/YYYY', '2020-01-25'],
  ['3/4/26', 'DD/MM/YYYY', '2026-04-03'],
  ['24/12/2026', 'DD/MM/YYYY', '2026-12-24'],
  ['24.12.2026', 'DD.MM.YYYY', '2026-12-24'],
  ['3.4.26', 'DD.MM.YYYY', '2026-04-03'],
  ['3/4/2026', 'DD/MM/YYYY', '2026-04-03'],
  ['2026.12.24.', 'YYYY.MM.DD.', '2026-12-24'],
])('English %s shown as %s', (text, format, day) => expect(read('en', text, format)).toBe(day))

// A month without a day stands for its first day. "120" is read as "0120".
test.each([
  ['120', '2020-01-01'],
  ['122020', '2020-12-01'],
  ['1/20', '2020-01-01'],
])('English month %s', (text, day) => expect(read('en', text, 'MM/YYYY', 'short_date_format')).toBe(day))

// "24.12.2026" leaves digits over when read year first. It is then tried as a foreign date, where
// 24 can only be the day.
test.each([
  ['2026.12.24.', '2026-12-24'],
  ['2026-12-24', '2026-12-24'],
  ['24.12.2026', '2026-12-24'],
  ['2026.13.24', undefined],
  ['24', undefined],
])('a language without short forms reads the numbers in the order of its format: %s', (text, day) =>
  expect(read('hu', text, 'YYYY.MM.DD.')).toBe(day),
)

test.each([
  ['1/5/22', '2022-05-01'],
  ['150322', '2022-03-15'],
  // The 15th of January 22, or a year that is not written to its end.
  ['15122', undefined],
  ['15/3/2', undefined],
])('French %s', (text, day) => expect(read('fr', text, 'DD/MM/YYYY')).toBe(day))

// A day without a time is midnight in local time, while a text ending in "Z" is a fixed moment.
test('stored dates are ISO texts; nothing is guessed', () => {
  expect(readStoredDate('2020-01-01')).toEqual(new Date(2020, 0, 1))
  expect(readStoredDate('2020-01-01T10:30:00Z')).toEqual(new Date('2020-01-01T10:30:00Z'))
  expect([readStoredDate('abc 5'), readStoredDate('01.02.2020'), readStoredDate('')]).toEqual([
    undefined,
    undefined,
    undefined,
  ])
})

// "1.2.2020" lacks the zeros that the app's format demands, so it is read through one of the
// configured patterns.
test.each([
  ['2020-02-01', true],
  ['01.02.2020', true],
  ['1.2.2020', true],
  ['abc 5', false],
  ['31.02.2020', false],
])('a typed date is read as written, never guessed: %s', (text, isDate) => {
  const sent = toSentDate(text, Config.dateConvertFormats, 'DD.MM.YYYY')
  expect(sent).toBe(isDate ? '2020-02-01' : undefined)
})
