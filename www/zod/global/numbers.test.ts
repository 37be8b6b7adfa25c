/*
 * Checks how numbers are written, read, validated and grouped under a given page notation. The
 * tests call the members through the global `zavInstance`, which `page` starts with two
 * separators, and the members read those separators at each call. A test that needs another
 * notation calls `page` again halfway.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import type { NumberLimits, NumberOptions } from './numbers.ts'
import { startPage, ZavClass } from './zavClass.ts'

const page = (decimalSeparator: string, thousandsSeparator: string) =>
  startPage(ZavClass, { decimalSeparator, thousandsSeparator })

// Every test starts with a decimal comma and a grouping point. `void` keeps the result of `page`
// from Vitest, which would run a returned function as cleanup.
beforeEach(() => void page(',', '.'))

// 0.125 is exact in binary and rounds up, while 1.005 is stored slightly below its decimal value
// and rounds down. A result that rounds to zero loses its minus sign.
test.each<[number | string | null, NumberOptions, string]>([
  [1234567.891, { withGrouping: true }, '1.234.567,89'],
  [-1234, { withGrouping: true }, '-1.234,00'],
  [-123, { withGrouping: true }, '-123,00'],
  [1234.5, {}, '1234,50'],
  [0.125, {}, '0,13'],
  [1.005, {}, '1,00'],
  [-0.001, {}, '0,00'],
  ['1.234,5', { decimalPlaces: 1 }, '1234,5'],
  ['abc', {}, ''],
  [null, {}, ''],
])('%s is written with %o as "%s"', (value, options, expected) => {
  expect(zavInstance.formatNumber(value, null, options)).toBe(expected)
})

test('a typed number is read in the notation of the page, with a point before its decimals', () => {
  expect(['1.234,5', '0.125', ''].map((text) => zavInstance.parseNumber(text))).toEqual(['1234.50', 'NaN', 'NaN'])
  page('.', ',')
  expect(zavInstance.parseNumber('1,234')).toBe('1234.00')
  // Options win over the page: the same text that has just given 1234 now reads as 1.234.
  expect(
    zavInstance.parseNumber('1,234', null, { decimalSeparator: ',', groupingSeparator: '.', decimalPlaces: 3 }),
  ).toBe('1.234')
})

test('a page that groups with a no-break space writes the character, not its entity', () => {
  page(',', '&nbsp;')
  expect(zavInstance.formatNumber(1234, null, { withGrouping: true })).toBe('1\u00A0234,00')
})

// Only "abc" and the empty text return before the field is written. "1000" exceeds the default
// maximum of 999, yet is still reformatted.
test.each<[string, NumberLimits, boolean, string]>([
  ['', {}, true, ''],
  ['1000', {}, false, '1000,00'],
  ['12,5', { max: 19.99 }, true, '12,50'],
  ['12,5', { max: () => 10, doFormat: false }, false, '12,5'],
  ['abc', {}, false, 'abc'],
])('"%s" within %o is valid: %s', (text, limits, valid, shown) => {
  const field = { value: text } as HTMLInputElement
  expect(zavInstance.validateNumber(text, field, limits)).toBe(valid)
  expect(field.value).toBe(shown)
})

describe('texts and table cells', () => {
  test('typed numbers', () => {
    expect(['1.234,5', '12a', '.5', ''].map((text) => zavInstance.isNumericWithLocale(text))).toEqual([
      true,
      false,
      true,
      Number.NaN,
    ])
    // Without a limit on decimals "12.5" is read as 12.5, though the point groups digits here, as
    // in "1.234".
    expect(['1.234,5', '1.234', '12.5', '12a', ''].map((text) => zavInstance.strToNumber(text))).toEqual([
      1234.5,
      1234,
      12.5,
      '12a',
      Number.NaN,
    ])
  })

  test('grouping alone', () => {
    expect([1234567, -1234, '12345,67891', -123].map((value) => zavInstance.numberWithSeparators(value))).toEqual([
      '1.234.567',
      '-1.234',
      '12.345,67.891',
      '-123',
    ])
  })

  test('formatters', () => {
    expect([1234.5, '12,5', 'abc'].map((value) => zavInstance.numberFormatter(value))).toEqual([
      '1234,50',
      '12,50',
      'abc',
    ])
    const cell = (data: unknown, row: unknown, decimalSeparator: string) =>
      zavInstance.numberFormatterDT(data, 'display', row, {
        col: 1,
        settings: { columns: [{}, { formatoptions: { decimalPlaces: 2, decimalSeparator } }] },
      })
    expect(cell(1234567.5, {}, ',')).toBe('1.234.567,50')
    expect(cell('1', { prices: [2000, 3] }, '.')).toBe('2.000.00')
    expect(cell('x', null, ',')).toBe('')
  })
})

// The members reach each other through `zavInstance`, not `this`, so destructuring does not break
// them.
test('members work when they are passed on alone', () => {
  const { validateNumber } = zavInstance
  expect(validateNumber('2000')).toBe(false)
})
