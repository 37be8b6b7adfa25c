/*
 * Places markup in the page and checks which units readPageNumber lets stand behind a number typed
 * into its first input; a unit that does not belong to that field makes the text 'unreadable'.
 */
import { expect, test } from 'vitest'
import { readPageNumber } from './numbers.ts'

/**
 * A second field whose percent signs must not count for the first: its label controls another
 * input, and its .rateInput does not contain field a. So "5 %" in a is refused although "%" stands
 * nearby.
 */
const share = '<label for="b">Share (%)</label><span class="rateInput"><input id="b"><span>(2,00 %)</span></span>'

test.each<[string, string, unknown]>([
  ['<label>Power <input></label> kW', '140 kW', 140],
  ['<label>Power <input></label> kW', '140 PS', 'unreadable'],
  ['<label for="a">Share (%)</label><div><input id="a"></div>', '19 %', 19],
  ['<label for="a">Share (%)</label><div><input id="a"></div>', '19 €', 'unreadable'],
  ['<input><label><input type="radio" checked>%</label><label><input type="radio">EUR</label>', '5 %', 5],
  ['<input><label><input type="radio" checked>%</label><label><input type="radio">EUR</label>', '5 EUR', 'unreadable'],
  ['<input><label><input type="radio">%</label><label><input type="radio" checked>EUR</label>', '5 %', 'unreadable'],
  [`<label for="a">At most (EUR)</label><input id="a">${share}`, '5 %', 'unreadable'],
  [`<label for="a">At most (EUR)</label><input id="a">${share}`, '1.234,50 €', 1234.5],
])('beside the field in %s, "%s" reads as %s', (content, text, number) => {
  document.body.innerHTML = `<div>${content}</div>`
  expect(readPageNumber(text, document.querySelector('input'))).toBe(number)
})
