/*
 * Draws input fields into the page and checks them through the helper: their look, their marks,
 * reading them into a record, button clicks and on-screen keyboards. The helper is one shared
 * object whose settings are its own members, so tests assign to it directly and the hook after
 * each test puts everything back. Fields are drawn after the settings are made, because prefix and
 * notation go into the markup.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { action, defineActions, listenForActions } from '../../global/actions.ts'
import { markup, setMarkup, type MarkupValue } from '../../global/markup.ts'
import '../../testing/englishPage.ts'
import { inputHelper as helper } from './inputHelper.ts'

const defaults = { ...helper }
afterEach(() => {
  // The copy is shallow and holds the very list that errors may have joined, so a new list takes
  // its place.
  Object.assign(helper, defaults, { errors: [] })
  document.body.replaceChildren()
})

const draw = (...fields: MarkupValue[]): void => setMarkup(document.body, markup`${fields}`)
const field = (id = 'a') => document.getElementById(id) as HTMLInputElement

test('fields take the prefix and the notation that the host has set, and show outside texts as text', () => {
  Object.assign(helper, { cssPrefix: 'host', currency: '<i>CHF', thousandsSeparator: "'", decimalSeparator: '.' })
  // Currency, label and entry all contain tags; had one been parsed as markup, the last check
  // would find an `i` or `b` element.
  draw(
    helper.createCurrencyInput('a', '*Price', { value: 1234.5, mandatory: true }),
    helper.createDropdownInput('b', '*Kind', { entries: [[1, '<b>A</b>']], defaultValue: -1, mandatory: true }),
  )
  // 1234.5 is written with two decimals, then grouped with the host's apostrophe.
  expect(field().value).toBe("1'234.50")
  expect(helper.getCurrencyInput('a')).toBe(1234.5)
  expect(document.querySelector('#aRow > .hostLabelRequired')!.textContent).toBe('Price (<i>CHF) *')
  expect(field('b').className).toBe('hostExtSelection hostInputRequired')
  expect(document.querySelector('i, b')).toBeNull()
})

test('a disabled field remembers its marks until it is enabled', () => {
  draw(helper.createTextInput('a', null, { value: 'kept', disabled: true }))
  helper.setMandatory('a', true)
  helper.setInvalid('a', true)
  // The marks can be asked for while the field is disabled, although their classes are missing
  // until it is enabled. Disabled shows here as read-only.
  expect([helper.isMandatory('a'), helper.isInvalid('a'), field().readOnly]).toEqual([true, true, true])
  expect(field().matches('.calcResultInputRequired, .calcResultInputInvalid')).toBe(false)
  helper.setDisabled('a', false)
  expect(field().matches(':read-write.calcResultInputRequired.calcResultInputInvalid')).toBe(true)
})

// A blank counts as empty and fails because the field is mandatory. A comma only groups, so
// "1,234" is a whole number, while "1.234" has three decimals where a percentage may have two.
test.each([
  ['submitCurrencyInput', '1,234.5', 1234.5, null],
  ['submitCurrencyInput', '-', 'before', /^Price, net: Please enter a number such as/],
  ['submitCurrencyInput', ' ', 'before', /^Price, net: /],
  ['submitPercInput', '1.234', 'before', /at most 2 decimals/],
  ['submitIntegerInput', '1.5', 'before', /^Price, net: Please enter a whole number/],
  ['submitIntegerInput', '1,234', 1234, null],
] as const)('%s of a mandatory "%s"', (submit, text, stored, error) => {
  draw(helper.createTextInput('a', null, { value: text, mandatory: true }))
  // The old value shows that a refused input leaves the record untouched.
  const record = { price: 'before' }
  helper.startBatchValidation()
  helper[submit](record, 'a', 'price', 'vehicleRepair.lbl.sparePartsPrice')
  expect(record.price).toBe(stored)
  // Ending the batch hands over the list and sets it to null, so the check below has to come after
  // it.
  expect(helper.endBatchValidation()).toEqual(error ? [expect.stringMatching(error)] : [])
  expect(helper.getValidationErrors()).toBeNull()
})

test('a button runs its action', () => {
  const pressed = vi.fn()
  defineActions({ 'test.pressed': pressed })
  // One listener on the document runs the action by its name; the button itself carries only
  // attributes.
  listenForActions()
  draw(helper.createButton('a', null, { text: '*Go', onclick: action('test.pressed') }))
  field().click()
  expect(pressed).toHaveBeenCalledOnce()
})

test('on-screen keyboards come only for users who want them', () => {
  draw(helper.createPercInput('a', null), helper.createIntegerInput('b', null), helper.createTextInput('c', null))
  const layouts = () =>
    [...document.querySelectorAll<HTMLElement>('.virtualKeyboard')].map((own) => own.dataset.keyboardLayout)
  // Replaced before the first call, so that the count at the end covers both calls. The first one
  // returns early and adds nothing to it.
  zavInstance.prepareVirtualKeyboards = vi.fn()
  helper.addInputHelpers(document.body)
  expect(layouts()).toEqual([])
  Object.assign(zavInstance, { data: { isHasVirtualKeyboard: true } })
  helper.addInputHelpers(document.body)
  // Text fields get the class but no layout, hence undefined.
  expect(layouts()).toEqual(['custom-float', 'custom-integer', undefined])
  expect(zavInstance.prepareVirtualKeyboards).toHaveBeenCalledOnce()
})
