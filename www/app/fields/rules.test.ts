/*
 * Checks the text rules and the number formats as plain functions, without a page.
 */
import { expect, test } from 'vitest'
import { readNumber, writeForEditing, writeNumber, type NumberStyle } from './numbers.ts'
import { fileName, onlyDigitsLetters, onlyLetters, plainSigns, uppercase, vin, type TextRule } from './textRules.ts'

test.each<[string, TextRule, string, string, string | undefined]>([
  ['uppercase', uppercase, 'm-ab 1', 'M-AB 1', 'M-AB 1'],
  ['uppercase', uppercase, '\u202Ahb\u2011xy\u00A01\u200B\t', 'HB-XY 1', 'HB-XY 1'],
  ['plain signs', plainSigns, '\tSch\u00AD 24\u2013\u200B7/a ', 'Sch 24-7/a ', 'Sch 24-7/a '],
  ['vin', vin, 'wio- äq1', 'WL001', undefined],
  ['letters', onlyLetters, 'a1 Bä', 'aB', 'aB'],
  ['digits and letters', onlyDigitsLetters('-'), 'a-1/?b', 'a-1b', 'a-1b'],
  ['file name', fileName, 'Fotos/März 1?.jpg', 'FotosMärz 1.jpg', 'FotosMärz 1.jpg'],
])('%s', (_, rule, typed, value, text) => expect(rule.read(typed)).toEqual({ value, ...(text && { text }) }))

const german: NumberStyle = { locale: 'de-DE', decimalSeparator: ',', groupSeparator: '.', fraction: 2 }

test('a number is shown with groups and edited without; either text reads as that number', () => {
  const written = [1234.5, 0, undefined].flatMap((number) => [
    writeNumber(number, german),
    writeForEditing(number, german),
  ])
  expect(written).toEqual(['1.234,50', '1234,50', '0,00', '0,00', '', ''])
  // Two texts for each number, so each result comes twice. No number is written as an empty text
  // and read back as `null`, not `undefined`.
  expect(written.map((text) => readNumber(text, german))).toEqual([1234.5, 1234.5, 0, 0, null, null])
})
