/*
 * Works the calculator as a user does: clicks the trigger, then keys by their data-key, and reads
 * the popup's output or the field. The page has to be started and its markup in place before
 * loadCalculator, which looks for the inputs once and has to be awaited. The body and the loaded
 * modules are shared, so both are reset after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { forgetModules } from '../modules.ts'
import { listenForActions } from './actions.ts'
import type { CalculatorRule } from './calculator.ts'
import { startPage, ZavClass } from './zavClass.ts'

afterEach(() => {
  document.body.replaceChildren()
  forgetModules()
})

const limited = (max: number): CalculatorRule => ({ validateNumber: { max } })

// A refused key is dropped and later ones still count: a max of 20 has no decimals, so the point
// goes and "1 . 5" becomes 15. In the last row the result 1500 may exceed the max of 999, which
// limits what is typed.
test.each<[CalculatorRule, string, string]>([
  [limited(19.99), '1 2 . 3 4 5', '12,34'],
  [limited(19.99), '1 2 3', '12'],
  [limited(20), '1 . 5', '15'],
  [{ validateNumber: { max: 20, numDecimals: 1 } }, '1 . 5 5', '1,5'],
  [{ maxlength: 4, max: 99999 }, '1 2 3 4 5', '1234'],
  [{ max: 5 }, '7', '0'],
  [{}, '5 / 2 =', '2,5'],
  [limited(999), '3 0 * 5 0 =', '1500'],
])('with the rule %o the keys %s show %s', async (rule, keys, expected) => {
  listenForActions()
  const page = startPage(ZavClass, { decimalSeparator: ',', thousandsSeparator: '.' })
  // Has to be set before loadCalculator, which already asks for the rule to find the number of
  // decimals.
  page.validationRules = () => rule
  document.body.innerHTML = '<input class="numkeyboard"><input class="other">'
  await page.loadCalculator()
  expect(document.querySelectorAll('.calculator-trigger').length).toBe(1)
  document.querySelector<HTMLElement>('.calculator-trigger')!.click()
  for (const key of keys.split(' ')) document.querySelector<HTMLElement>(`[data-key="${key}"]`)!.click()
  expect(document.querySelector('.calculator-popup output')!.textContent).toBe(expected)
  document.querySelector<HTMLElement>('[data-key="close"]')!.click()
})

test('a field that is locked later opens no calculator', async () => {
  document.body.innerHTML = '<input class="numkeyboard">'
  await startPage(ZavClass).loadCalculator()
  document.querySelector('input')!.disabled = true
  // Nothing asynchronous can run between locking the field and this click, so the trigger gets no
  // time to follow the field.
  document.querySelector<HTMLElement>('.calculator-trigger')!.click()
  expect(document.querySelector('.calculator-popup')).toBeNull()
})

test('the calculator serves a field that was locked at first, and has a keyboard too', async () => {
  listenForActions()
  document.body.innerHTML = '<input class="numkeyboard virtualKeyboard" value="12" disabled>'
  const page = startPage(ZavClass)
  await page.loadCalculator()
  page.prepareVirtualKeyboards()
  const input = document.querySelector('input')!
  const trigger = document.querySelector<HTMLButtonElement>('.calculator-trigger')!
  input.disabled = false
  // The trigger follows the field's state a moment later, and a disabled button ignores click().
  await expect.poll(() => trigger.disabled).toBe(false)
  trigger.click()
  // The calculation starts from the field's own 12, and "use" completes it without "=".
  for (const key of ['*', '2', 'use']) document.querySelector<HTMLElement>(`[data-key="${key}"]`)!.click()
  expect(Number.parseFloat(input.value)).toBe(24)
})
