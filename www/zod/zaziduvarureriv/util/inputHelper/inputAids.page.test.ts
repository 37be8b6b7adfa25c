/*
 * Tests the calculator and the on-screen keyboard beside the inputs, in a browser with the field
 * styles loaded, because widths and visibility matter. Each test draws rows with the input helper,
 * lets addInputHelpers equip their container, and then works the buttons with clicks and keys. The
 * page and the keyboard setting are set anew before each test; tests that change number formats or
 * time units reset them at their end.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import '../../css/fields.css'
import { listenForActions } from '../../../global/actions.ts'
import { registerModalDialog } from '../../../global/floating.ts'
import { createElement, markup, setMarkup } from '../../../global/markup.ts'
import { forgetModules, load } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import { localizationData } from '../../model/localizationData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { inputHelper } from '../inputHelper.ts'

beforeEach(async () => {
  document.body.replaceChildren()
  document.documentElement.style.setProperty('--field', '44px')
  forgetModules()
  // While this is off the tests find calculator buttons; the keyboard test switches it on and
  // finds none.
  configurationData.useCalculatorsOnInputFields = false
  await load('zod.util.formattingHelper')
  listenForActions()
})

const input = (id: string) => document.getElementById(id) as HTMLInputElement
const press = (selector: string) => userEvent.click(document.querySelector(selector)!)

test('the calculator takes the number of its input and writes the result back, above an open dialog', async () => {
  const dialog = createElement<HTMLDialogElement>(
    markup`<dialog>${inputHelper.createCurrencyInput('a', '*A', { value: 1200.5 })}${inputHelper.createIntegerInput('b', '*B', { value: 7 })}</dialog>`,
  )
  document.body.append(dialog)
  // A modal dialog makes the rest of the page inert, so the clicks below succeed only if the popup
  // can be used while the dialog is open.
  dialog.showModal()
  registerModalDialog(dialog)
  inputHelper.addInputHelpers(dialog)
  // The second call is deliberate: two inputs must still have two buttons, not four.
  inputHelper.addInputHelpers(dialog)
  expect(dialog.querySelectorAll('.calculator-trigger')).toHaveLength(2)

  const changed = vi.fn()
  input('a').addEventListener('input', changed)
  await press('#a + .calculator-trigger')
  // 1200.5 divided by 3 is 400.1666…, which the currency field shows as "400,17".
  for (const key of ['/', '3']) await press(`.calculator-popup [data-key="${key}"]`)
  await press('.calculator-popup [data-key="use"]')
  expect(input('a').value).toBe('400,17')
  expect(changed).toHaveBeenCalledOnce()

  await press('#b + .calculator-trigger')
  // 7 divided by 2 is 3.5, and the whole-number field takes it rounded to 4.
  await userEvent.keyboard('/2{Enter}')
  expect(input('b').value).toBe('4')

  await press('#b + .calculator-trigger')
  // Escape has to drop the 9 and close just the popup; the dialog, which would normally close on
  // Escape too, stays open.
  await userEvent.keyboard('9{Escape}')
  expect(document.querySelector('.calculator-popup')).toBeNull()
  expect(input('b').value).toBe('4')
  expect(dialog.open).toBe(true)
})

// Without a calculation the text stays as typed, even "1,555", which has too many decimals. With
// one, that text counts as 0, so adding 2 gives "2,00". "1:30" is an hour and a half and comes
// back as "1,50".
test.each([
  // Field, its text, keys, then
  ['amount', '1.5', '', '1.5'],
  ['amount', '1.5', '* 2', '3,00'],
  ['amount', '1,555', '', '1,555'],
  ['amount', '1,555', '+ 2', '2,00'],
  ['amount', '', '', ''],
  ['area', '2,5', '+ 0', '2,5'],
  ['timeHours', '1:30', '+ 0', '1,50'],
  ['timeUnits', '6', '+ 6', '12'],
])('in the field %s the calculator goes on from "%s" with "%s" to "%s"', async (id, text, keys, shown) => {
  Object.assign(vehicleDependentData, { timeUnits: 'AW', timeUnitsPerHour: 12, timeUnitsDecimals: 0 })
  // With no decimals for the currency, the area keeps "2,5" only through its own single decimal.
  localizationData.currencyDecimals = id === 'area' ? 0 : 2
  const fields = [
    inputHelper.createCurrencyInput('amount', '*Amount'),
    inputHelper.createFloatInput('area', '*Area', { decimals: 1 }),
    inputHelper.createExtendedTimeInput('time', '*Time'),
  ]
  setMarkup(document.body, markup`${fields}`)
  inputHelper.addInputHelpers(document.body)
  input(id).value = text
  await press(`#${id} + .calculator-trigger`)
  // Splitting an empty text gives one empty key, which the filter removes; the key that takes over
  // the result is pressed last in each case.
  for (const key of [...keys.split(' ').filter(Boolean), 'use']) await press(`.calculator-popup [data-key="${key}"]`)
  expect(input(id).value).toBe(shown)
  localizationData.resetToDefaults()
  vehicleDependentData.resetToDefaults()
})

test.each([466, 420, 338])('in a row of %i px a time can be read in both units, also with calculators', (width) => {
  // At 10 units per hour, 12.55 hours are 125.5 units, so both inputs hold several digits.
  Object.assign(vehicleDependentData, { timeUnits: 'AW', timeUnitsPerHour: 10, timeUnitsDecimals: 1 })
  const row = inputHelper.createExtendedTimeInput('time', '*Time', { value: 12.55 })
  setMarkup(document.body, markup`<div style="width: ${width}px">${row}</div>`)
  inputHelper.addInputHelpers(document.body)
  const fields = [input('timeUnits'), input('timeHours')]
  expect(fields.map(({ value }) => value)).toEqual(['125,5', '12,55'])
  // A scrollWidth above the clientWidth would mean that part of the number is cut off.
  for (const field of fields) expect(field.scrollWidth).toBeLessThanOrEqual(field.clientWidth)
  vehicleDependentData.resetToDefaults()
})

test('the calculator is switched off with its input', () => {
  setMarkup(document.body, inputHelper.createIntegerInput('a', '*A', { value: 7 }))
  inputHelper.addInputHelpers(document.body)
  const trigger = document.querySelector<HTMLButtonElement>('.calculator-trigger')!
  inputHelper.setDisabled('a', true)
  expect(trigger.disabled).toBe(true)
  // Set on the element directly, past setDisabled, so the button follows only once
  // updateInputHelpers is called.
  input('a').readOnly = false
  inputHelper.updateInputHelpers(document.body)
  expect(trigger.disabled).toBe(false)
})

test('the on-screen keyboard types into its input, with the keys that the input needs', async () => {
  configurationData.useCalculatorsOnInputFields = true
  const rows = [
    inputHelper.createCurrencyInput('a', '*A', { value: 12 }),
    inputHelper.createTextInput('b', '*B', { value: 'ab', maxLength: 3 }),
  ]
  setMarkup(document.body, markup`${rows}`)
  inputHelper.addInputHelpers(document.body, true)
  expect(document.querySelectorAll('.calculator-trigger')).toHaveLength(0)
  const key = (name: string) => press(`.ui-keyboard [data-skbtn="${name}"]`)
  // Waits for the keys, because they may not be there yet when the click returns.
  const open = async (id: string) => {
    await press(`#${id} ~ .zidAdBtnVirtualKeyboard:not([hidden])`)
    await vi.waitFor(() => expect(document.querySelector('.ui-keyboard .hg-button')).not.toBeNull())
  }

  await open('a')
  await key('{clear}')
  // The last key removes the 0 again, which leaves "4,5".
  for (const name of ['4', ',', '5', '0', '{bksp}']) await key(name)
  expect(input('a').value).toBe('4,5')
  expect(document.querySelector('[data-skbtn="q"]')).toBeNull()
  // Cancelling brings back the text from before the keyboard was opened and closes it.
  await key('{c}')
  expect(input('a').value).toBe('12,00')
  expect(document.querySelector('.ui-keyboard')).toBeNull()

  await open('b')
  // Shift holds for one key. The text may have three characters, so Q still fits after "ab" and w
  // is refused.
  for (const name of ['{shift}', 'Q', 'w']) await key(name)
  expect(input('b').value).toBe('abQ')
  await key('{a}')
  expect(document.querySelector('.ui-keyboard')).toBeNull()
})
