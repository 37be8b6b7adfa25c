/*
 * Checks the reading of typed numbers and hours against tables of texts, each with the number,
 * null or fault word it must give. The shared rows are read with two decimals in three notations;
 * further rows bring in units, other limits of decimals, French blanks and times with a colon.
 */
import { expect, test } from 'vitest'
import { readTypedHours, readTypedNumber, type Notation, type TypedNumber } from './typedNumber.ts'
import { typedNumbers } from './testing/typedNumbers.ts'

const notations = {
  german: { decimal: ',', group: '.' },
  english: { decimal: '.', group: ',' },
  swiss: { decimal: '.', group: '’' },
  french: { decimal: ',', group: '\u202F' },
} satisfies Record<string, Notation>

test.each(typedNumbers)('$text', ({ text, german, swiss = german, english = german }) => {
  const read = (notation: Notation) => readTypedNumber(text, notation, { decimals: 2 })
  expect([read(notations.german), read(notations.english), read(notations.swiss)]).toEqual([german, english, swiss])
})

test.each<[string, keyof typeof notations, object, TypedNumber]>([
  ['41.280 km', 'german', { decimals: 0, unit: 'km' }, 41280],
  ['41,280', 'german', { decimals: 0 }, 41280],
  ['12,0', 'german', { decimals: 0 }, 12],
  ['12,5', 'german', { decimals: 0 }, 'decimals'],
  ['19 %', 'german', { unit: '%' }, 19],
  ['19 €', 'german', { unit: '%' }, 'unreadable'],
  ['140 PS', 'german', { unit: 'kW' }, 'unreadable'],
  ['2,150', 'german', { decimals: 3 }, 2.15],
  ['10 900,50 €', 'french', { decimals: 2 }, 10900.5],
  ['10.900', 'french', { decimals: 2 }, 'ambiguous'],
])('%s in %s with %o', (text, notation, form, number) =>
  expect(readTypedNumber(text, notations[notation], form)).toBe(number),
)

// "-0:20" is 20 / 60, rounded to 0.33 before the sign is put back. "1:75" fails the pattern for
// minutes and is then refused as a plain number, because of its colon.
test.each<[string, TypedNumber]>([
  ['1:30', 1.5],
  ['-0:20', -0.33],
  [':45', 0.75],
  ['1,5 h', 1.5],
  ['1:75', 'unreadable'],
  ['1:30:00', 'unreadable'],
])('%s in hours', (text, hours) => expect(readTypedHours(text, notations.german)).toBe(hours))
