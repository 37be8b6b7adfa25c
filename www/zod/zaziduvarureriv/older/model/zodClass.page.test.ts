/*
 * Checks the helpers of `zodInstance` on a real document: writing numbers with the page's
 * separators, capping them by the input's class, filtering keys, finding a part in a drawing and
 * sorting rows.
 */
import { beforeEach, expect, test } from 'vitest'
import { answeringPage } from '../../../testing/answeringPage.ts'
import { zodInstance } from './zodClass.ts'

const input = (value: string, className = '') => Object.assign(document.createElement('input'), { value, className })

// The separators are those of the expected texts. `void` matters, since vitest would take a
// returned function for a cleanup.
beforeEach(() => void answeringPage(() => {}, { decimalSeparator: ',', thousandsSeparator: '.' }))

// A missing fraction becomes `00`, but one that is there isn't padded: `,5` stays.
test.each([
  ['1234', '1.234,00'],
  ['1234567.5', '1.234.567,5'],
])('the text %s is written %s', (text, written) => expect(zodInstance.setNumberFormat(text)).toBe(written))

// The limit is compared with the whole part, so 100,5 passes the limit of 100. With two classes
// the first decides: `quantity` caps at 99.999,99, though `priceManual` allows more.
test.each([
  ['numberManual', '150', '99,99'],
  ['numberManual', '99,5', '99,50'],
  ['discountDetail', '100,5', '100,50'],
  ['quantity priceManual', '123456', '99.999,99'],
  ['timeManual', '200000', '100.000,00'],
  ['other', '1.234,5', '1.234,50'],
  ['numberManual', 'abc', 'abc'],
])('an input of class "%s" with %s shows %s', (className, typed, shown) => {
  const field = input(typed, className)
  zodInstance.setNumberFormat(field)
  expect(field.value).toBe(shown)
})

// A separator is stopped only directly after the same one.
test.each([
  ['1', ',', true],
  ['1,', ',', false],
  ['1,', '5', true],
  ['', 'a', false],
  ['1', 'Backspace', true],
])('after "%s" the key %s passes: %s', (value, key, passes) => {
  const event = new KeyboardEvent('keydown', { key, cancelable: true })
  zodInstance.numericValues(event, input(value))
  expect(!event.defaultPrevented).toBe(passes)
})

// The group `other` comes first with the right number but lacks ZAVID in its id, and 50100 merely
// begins with 5010; both must be passed over.
test('a part is found by the number in its metadata', () => {
  const part = (id: string, dvn: number) => `<g id="${id}"><metadata><zav:dvn>${dvn}</zav:dvn></metadata></g>`
  document.body.innerHTML = `<svg>${part('other', 5010)}${part('ZAVID_1', 50100)}${part('ZAVID_2', 5010)}</svg>`
  expect([5010, '5010', 7].map((dvn) => zodInstance.getElement(dvn)?.id)).toEqual(['ZAVID_2', 'ZAVID_2', undefined])
})

test('rows are sorted by their first cell, whatever its case', () => {
  document.body.innerHTML = '<table><tr><td>b</td></tr><tr><td>C</td></tr><tr><td>a</td></tr></table>'
  const rows = zodInstance.sortArray([...document.querySelectorAll('tr')])
  expect(rows.map(({ textContent }) => textContent)).toEqual(['a', 'b', 'C'])
})
