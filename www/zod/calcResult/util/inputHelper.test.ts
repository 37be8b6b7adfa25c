/*
 * Checks how numbers and messages are written, read and validated, without drawing any field.
 * Separators are changed on the helper itself, which is the same object that the number functions
 * read at each call, so they take effect at once and have to be reset after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { inputHelper } from './inputHelper.ts'

/**
 * These work detached from the helper because they don't use `this`. Two of them hide the global
 * functions of the same name.
 */
const { formatFloat, formatInteger, formatMessage, isValidFloat, isValidInteger, parseFloat, parseInteger } =
  inputHelper

afterEach(() => {
  Object.assign(inputHelper, { thousandsSeparator: ',', decimalSeparator: '.' })
  vi.unstubAllGlobals()
})

// With decimals, halves go up: 12.5 becomes 13, but -12.5 becomes -12. Without decimals they go
// away from zero, so -2.5 gives -3. 1.005 times 100 falls just short of 100.5 in binary and is
// rounded down.
test.each([
  [-1234.5, 2, '-1,234.50'],
  ['2500', 2, '2,500.00'],
  [0.125, 2, '0.13'],
  [-0.125, 2, '-0.12'],
  [1.005, 2, '1.00'],
  [-0.004, 2, '0.00'],
  [-0.4, 0, '0'],
  [-2.5, 0, '-3'],
  [1234567, 0, '1,234,567'],
  [null, 2, ''],
])('%s with %i decimals is written "%s"', (value, decimals, text) => {
  expect(formatFloat(value, decimals)).toBe(text)
})

test('a number for a numeric field has no separators', () => {
  expect(formatInteger(1234567, false, true)).toBe('1234567')
})

test('the separators that a host sets hold for writing, reading and checking', () => {
  Object.assign(inputHelper, { thousandsSeparator: '.', decimalSeparator: ',' })
  expect(inputHelper.formatCurrency(1234.5)).toBe('1.234,50')
  // `map` also passes the index, which `parseFloat` would take for its number of decimals;
  // `parseInteger` has one parameter and can be passed as it is.
  expect(['1.234,5', '1.234'].map((text) => parseFloat(text))).toEqual([1234.5, 1234])
  expect(['1.234,00', '', '1,5'].map(parseInteger)).toEqual([1234, null, Number.NaN])
})

// An empty optional text is valid even below a minimum. 0.1 + 0.2 is slightly more than 0.3, yet
// both scale to 30.
test.each([
  ['', true, null, null, false],
  ['', false, 1, null, true],
  ['0.5', false, 1, null, false],
  ['1.00', false, 1, 1, true],
  ['0.30', false, 0.1 + 0.2, null, true],
  ['10.01', false, null, 10, false],
])('decimal "%s", mandatory %s, from %s to %s: valid %s', (text, mandatory, min, max, isValid) => {
  expect(isValidFloat(text, 2, mandatory, min, max)).toBe(isValid)
})

test('a whole number has no fraction, and keeps to its limits', () => {
  const texts = ['5', '2.0', '2.5', '6', '-1']
  expect(texts.map((text) => isValidInteger(text, true, 0, 5))).toEqual([true, true, false, false, false])
})

// Parameters inside the message win over those passed along. "$&" has a special meaning in a
// replacement string and must arrive unchanged.
test.each([
  ['*Text {0}', ['a'], 'Text {0}'],
  ['pair|a|b', ['c'], 'b and a and {0}'],
  ['pair', ['$&'], '{1} and $& and {0}'],
  ['unknown', [], null],
  ['', [], ''],
])('the message "%s" with %j', (message, params, text) => {
  vi.stubGlobal('zavInstance', { messages: { pair: '{1} and {0} and {0}' } })
  expect(formatMessage(message, params)).toBe(text)
})

test('escaped text keeps its line breaks', () => {
  expect(String(inputHelper.escapeQuotes('<a title="\'">\n&lt;'))).toBe('&lt;a title=&quot;&#39;&quot;&gt;<br>&amp;lt;')
})
