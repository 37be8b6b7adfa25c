import { expect, test } from 'vitest'
import { readNumber, writeForEditing, writeNumber, type NumberStyle } from './numbers.ts'
import { fileName, onlyDigitsLetters, onlyLetters, uppercase, vin, type TextRule } from './textRules.ts'

test.each<[string, TextRule, string, string, string | undefined]>([
  ['uppercase', uppercase, 'm-ab 1', 'M-AB 1', 'M-AB 1'],
  ['vin', vin, 'wio- äq1', 'WL001', undefined],
  ['letters', onlyLetters, 'a1 Bä', 'aB', 'aB'],
  ['digits and letters', onlyDigitsLetters('-'), 'a-1/?b', 'a-1b', 'a-1b'],
  ['file name', fileName, 'Fotos/März 1?.jpg', 'FotosMärz 1.jpg', 'FotosMärz 1.jpg'],
])('%s', (_, rule, typed, value, text) => expect(rule.read(typed)).toEqual({ value, ...(text && { text }) }))

const german: NumberStyle = {
  locale: 'de-DE',
  decimalSeparator: ',',
  groupSeparator: '.',
  fraction: 2,
  displayZeroes: true,
}
const english: NumberStyle = { ...german, locale: 'en-GB', decimalSeparator: '.', groupSeparator: ',' }
const swiss: NumberStyle = { ...german, locale: 'de-CH', decimalSeparator: '.', groupSeparator: '’' }

test.each<[string, NumberStyle, number | undefined]>([
  ['1.234,50', german, 1234.5],
  ['1.5', german, 1.5],
  ['12,345', german, 12.34],
  ['1.234', { ...german, fraction: 0 }, 1234],
  ['5-', german, -5],
  ['-5,1 EUR', german, -5.1],
  ['-', german, 0],
  [',', german, undefined],
  ['.', english, 0],
  ['1,234', english, 1234],
  ['1234,5', swiss, 1234.5],
  ['1,234.5', swiss, 1234.5],
  ['abc', german, undefined],
  ['', german, undefined],
  ['', { ...german, displayZeroes: false }, 0],
])('%s reads as %3$s', (typed, style, value) => expect(readNumber(typed, style)).toBe(value))

test('a number is shown with groups and edited without', () => {
  expect([writeNumber(1234.5, german), writeForEditing(1234.5, german)]).toEqual(['1.234,50', '1234,50'])
  expect([
    writeNumber(0, german),
    writeNumber(0, { ...german, displayZeroes: false }),
    writeForEditing(0, german),
  ]).toEqual(['0,00', '', ''])
})
