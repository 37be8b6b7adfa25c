/*
 * Pastes texts into fields of several kinds and checks what they hold afterwards. Each case draws
 * its field as the only one on the page and sends it a paste event made by hand.
 */
import { expect, test } from 'vitest'
import { markup, setMarkup } from './markup.ts'
import { tidyPastedText } from './pastedText.ts'

const amount = markup`<input inputmode="decimal">`
/**
 * "1,234.50 €" is too long, so it is read as a number and becomes "1234,5". That is still six
 * characters for five places, yet it is put in whole.
 */
const short = markup`<input inputmode="decimal" maxlength="5">`
const count = markup`<label>Mileage (km)<input class="digits" inputmode="numeric" maxlength="7"></label>`
const vin = markup`<input maxlength="17" data-keyboard-layout="custom-A-Z0-9-qwertx">`
const password = markup`<input type="password">`
const name = markup`<input maxlength="30">`

test.each([
  [amount, ' € 1\u00A0234,50\n', '€ 1 234,50'],
  [short, '1,234.50 €', '1234,5'],
  [short, '12,50 / 14,00', '12,50 / 14,00'],
  [count, '  123\u00A0456 km\n', '123456'],
  [count, '41.000 km', '41000'],
  [count, 'about', 'about'],
  [count, '140 miles', '140 miles'],
  [vin, 'WNV AL1 5C4 N20 400 01', 'WNVAL15C4N2040001'],
  [vin, 'WAUZZZFYXMA012345', 'WAUZZZFYXMA012345'],
  [password, 'two  blanks', 'two  blanks'],
  [name, ' Müller and Daughters of Hamburg 1887 ', 'Müller and Daughters of Hambur'],
])('into %s the pasted "%s" comes as "%s"', (field, pasted, text) => {
  // With this mark "41.000" is a whole number in groups, not 41.
  zavInstance.decimalSeparator = ','
  setMarkup(document.body, field)
  // Repeating it for each case is harmless, since the same listener is added only once.
  tidyPastedText()
  const input = document.querySelector('input')!
  input.focus()
  const clipboardData = new DataTransfer()
  clipboardData.setData('text/plain', pasted)
  const event = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true })
  // The browser itself only pastes for a user.
  if (input.dispatchEvent(event)) input.value = pasted
  expect(input.value).toBe(text)
})
