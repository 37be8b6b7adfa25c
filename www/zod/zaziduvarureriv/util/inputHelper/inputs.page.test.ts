/*
 * Draws fields into a real browser page with the input helper, acts on them through DOM events or
 * the helper's own setters, and compares what the elements then show. The tests steer the helper
 * by writing to shared model objects, such as the separators and the time units, before a field is
 * drawn. Setup empties the page and resets those values for each test, so tests don't depend on
 * their order. Submitters are checked twice: by the message they return and by what they leave in
 * the record.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { setMarkup, type Markup } from '../../../global/markup.ts'
import { forgetModules, load } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import type { DropdownEntry } from '../../model/fields.ts'
import { localizationData } from '../../model/localizationData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { inputHelper } from '../inputHelper.ts'

/**
 * Short texts keep the expected errors readable. The number in braces is filled in by the
 * validator: "above {0}" with a maximum of 120 becomes "above 120".
 */
const messages: Record<string, string> = {
  'common.lbl.pleaseSelect': 'choose',
  'common.lbl.noValue': 'none',
  'zozavarudu.lbl.extentOfDamage.dataGrid.header.timeUnitHours': 'h',
  'zozavarudu.lbl.msgErrorMandatoryFieldMissing': 'missing',
  'zozavarudu.lbl.msgErrorInvalidInt': 'whole',
  'zozavarudu.lbl.msgErrorInvalidFloat': 'number {2}',
  'zozavarudu.lbl.msgErrorNumberValidatorNegative': 'negative',
  'zozavarudu.lbl.msgErrorNumberValidatorLowerThanMin': 'below {0}',
  'zozavarudu.lbl.msgErrorNumberValidatorExceedsMax': 'above {0}',
}
/**
 * The same time looks different in each set: 0.5 hours are 6 twelfths, written without decimals,
 * or 5,0 tenths, written with one.
 */
const units = {
  hours: { timeUnits: 'Hours', timeUnitsPerHour: 1, timeUnitsDecimals: 2, isManualTimeInHours: false },
  twelfths: { timeUnits: 'AW', timeUnitsPerHour: 12, timeUnitsDecimals: 0, isManualTimeInHours: false },
  tenths: { timeUnits: 'ZE', timeUnitsPerHour: 10, timeUnitsDecimals: 1, isManualTimeInHours: false },
}

// The texts must be in place before the formatting helper is loaded. Object.assign changes the
// models in place, because the tests and the helper hold the same objects; a test that switches
// units or separators is undone here.
beforeEach(async () => {
  document.body.replaceChildren()
  forgetModules()
  globalThis.zavInstance = { messages } as typeof zavInstance
  Object.assign(localizationData, { decimalSeparator: ',', thousandsSeparator: '.', currencyDecimals: 2 })
  Object.assign(vehicleDependentData, units.hours)
  browserData.style = 'default'
  await load('zod.util.formattingHelper')
})

/**
 * The cast hides a missing element from the type checker: a wrong id fails only where the result
 * is used.
 */
const element = <E extends HTMLElement = HTMLInputElement>(id: string): E => document.getElementById(id) as E
const show = (content: Markup): void => setMarkup(document.body, content)
/**
 * Setting a value by script fires no event, so one is dispatched by hand. It doesn't bubble and
 * therefore reaches listeners on the input itself, not ones that wait for it on a parent.
 */
const type = (id: string, text: string, event = 'input'): void => {
  element(id).value = text
  element(id).dispatchEvent(new Event(event))
}

// The keyboard depends on whether the user's separator can be typed on it. On iOS a comma differs
// from the device's point, so the full text keyboard is expected; with a point, or on Android, the
// decimal one will do.
test.each([
  ['iOS', ',', 'text'],
  ['iOS', '.', 'decimal'],
  ['Android', ',', 'decimal'],
] as const)('on %s a device that writes 0.5 opens for 0%s5 the keyboard "%s"', (style, decimalSeparator, keyboard) => {
  browserData.style = style
  localizationData.decimalSeparator = decimalSeparator
  show(inputHelper.createCurrencyInput('a', null))
  expect(element('a').inputMode).toBe(keyboard)
})

describe('marks', () => {
  // The star is judged by whether it is really displayed, the other marks by their classes. The
  // field needs a row with a label, or the query for the label fails.
  const look = (id: string) => ({
    star: element(`${id}Mandatory`).checkVisibility(),
    label: element(`${id}Row`).querySelector('label')!.classList.contains('zidAdLabelRequired'),
    required: element(id).classList.contains('zidAdInputRequired'),
    invalid: element(id).classList.contains('zidAdInputInvalid'),
  })

  // The field is marked invalid while it is disabled. Nothing may show then, but the mark has to
  // be remembered, since enabling brings it back without another call of setInvalid. The field
  // also still counts as mandatory while its star is hidden.
  test('a disabled field hides its marks and shows them again when it is enabled', () => {
    show(inputHelper.createFloatInput('a', '*A', { decimals: 2, mandatory: true, disabled: true }))
    inputHelper.setDisabled('a', true)
    inputHelper.setInvalid('a', true)
    expect(inputHelper.isMandatory('a') && inputHelper.isDisabled('a')).toBe(true)
    expect(look('a')).toEqual({ star: false, label: false, required: false, invalid: false })
    inputHelper.setDisabled('a', false)
    expect(look('a')).toEqual({ star: true, label: true, required: true, invalid: true })
  })

  // A select has no read-only state, so it gets the native disabled one. An input with text
  // becomes read-only instead and leaves the tab order, which keeps its text selectable.
  test('a text can be selected in a disabled input, a choice or an empty input can not', () => {
    const select = inputHelper.createDropdownInput('select', null, { entries: [[1, 'one']], value: 1 })
    show(select)
    inputHelper.setDisabled('select', true)
    expect(element('select').disabled).toBe(true)

    show(inputHelper.createIntegerInput('a', null, { value: 12 }))
    inputHelper.setDisabled('a', true)
    expect(element('a')).toMatchObject({ readOnly: true, disabled: false, tabIndex: -1 })
    // The choice between read-only and disabled follows the current value, so a second call after
    // emptying the input has to switch from one to the other.
    element('a').value = ''
    inputHelper.setDisabled('a', true)
    expect(element('a')).toMatchObject({ readOnly: false, disabled: true })
    // Enabling has to undo either way of disabling, including the tab index.
    inputHelper.setDisabled('a', false)
    expect(element('a')).toMatchObject({ readOnly: false, disabled: false, tabIndex: 0 })
  })

  // Read-only has no effect on a checkbox, so having a value must not lead to the treatment that a
  // text input gets.
  test('a native checkbox can be disabled although it has a value', () => {
    show(inputHelper.createCheckbox('a', '*A', { checked: 1 }))
    inputHelper.setDisabled('a', true)
    expect(element('a')).toMatchObject({ checked: true, disabled: true })
  })
})

test('inputs show values in the format of the user, and texts as they are', async () => {
  show(inputHelper.createFloatInput('a', '*A <b>', { decimals: 2, value: 1234.5, unit: 'm/s' }))
  // Two decimals turn 1234.5 into "1.234,50" and also give the step of 0.01. The integer further
  // down gets no thousands separator.
  expect(element('a').value).toBe('1.234,50')
  expect(element('a').step).toBe('0.01')
  // The asterisk is a mark and not part of the label, angle brackets appear as text, and the unit
  // follows in parentheses.
  expect(element('aRow').querySelector('label')!.innerText).toBe('A <b> (m/s)')
  show(inputHelper.createIntegerInput('a', '', { value: 12345, mandatory: true, unit: 'km' }))
  expect(element('a').value).toBe('12345')
  // With an empty label there is nothing to mark, so the label keeps its plain class although the
  // field is mandatory.
  expect(element('aRow').querySelector('label')!.className).toBe('zidAdExtSelLabel')
  show(inputHelper.createButton('a', null, { text: '*Work it out' }))
  await expect.element(page.getByRole('button', { name: 'Work it out' })).toBeVisible()
  show(inputHelper.createTextInput('a', null, { value: 'front "left"\n<i>&' }))
  // A browser drops line breaks from the value of a text input. The space shows that the helper
  // replaced the break before that could join the two words.
  expect(element('a').value).toBe('front "left" <i>&')
})

describe('a time in units and hours', () => {
  // The units have to be set before drawing, because they decide which inputs exist; the events
  // can be added only once the inputs are on the page. The value is in hours, whatever the units.
  const open = (kind: keyof typeof units, ownValidators?: boolean) => {
    Object.assign(vehicleDependentData, units[kind])
    show(inputHelper.createExtendedTimeInput('t', '*Time', { value: 0.5 }))
    inputHelper.addExtendedTimeInputEvents('t', false, ownValidators)
  }
  // Only the input for hours is looked at. It carries the mark even when the bad text was typed
  // into the units.
  const isInvalid = () => element('tHours').classList.contains('zidAdInputInvalid')

  test.each([
    // typed into, text, units, hours, invalid
    ['Hours', '1:30', '18', '1:30', false],
    ['Hours', '1:75', '?', '1:75', true],
    ['Hours', '-', '-', '-', false],
    ['Hours', '', '', '', false],
    ['Hours', 'abc', '?', 'abc', true],
    ['Hours', '?', '?', '?', true],
    ['Units', '6', '6', '0,50', false],
    ['Units', '', '', '', false],
    ['Units', 'abc', 'abc', '?', true],
  ])('%s "%s"', (input, text, expectedUnits, expectedHours, invalid) => {
    // The start is 0.5 hours × 12 = 6 units. From there "1:30" gives 1.5 × 12 = 18, while 75
    // minutes are no valid time and leave a question mark in the other input. A dash or an empty
    // text is copied across and is valid.
    open('twelfths')
    expect([element('tUnits').value, element('tHours').value]).toEqual(['6', '0,50'])
    type(`t${input}`, text)
    // Both events are sent, as when a user types and then leaves the input, so the expected texts
    // are the final ones.
    type(`t${input}`, text, 'change')
    expect([element('tUnits').value, element('tHours').value]).toEqual([expectedUnits, expectedHours])
    expect(isInvalid()).toBe(invalid)
  })

  test('decimals can be typed one after the other; leaving the input writes them out', () => {
    open('tenths')
    // Each step is a text that occurs while typing "12,5". If the input were formatted at each
    // key, "12," would lose its comma and the decimal could not follow. At the end, 12.5 / 10
    // gives 1,25 hours.
    for (const text of ['1', '12', '12,', '12,5']) {
      type('tUnits', text)
      expect(element('tUnits').value).toBe(text)
    }
    expect(element('tHours').value).toBe('1,25')
    // Only the change event formats the input: "7" gets the one decimal of these units.
    type('tUnits', '7', 'change')
    expect(element('tUnits').value).toBe('7,0')
  })

  test('passing through the rounded units leaves the hours as they are', () => {
    open('twelfths')
    // 1.23 × 12 = 14.76, which is shown as 15. Calculating back from that would give 15 / 12 =
    // 1.25 and change the user's hours.
    type('tHours', '1,23')
    expect(element('tUnits').value).toBe('15')
    // These events also occur when someone only tabs through, so they must not recalculate while
    // the text is the same.
    for (const event of ['keyup', 'change']) element('tUnits').dispatchEvent(new Event(event))
    expect(element('tHours').value).toBe('1,23')
    // An input event means real typing. The same "15" now does replace the hours.
    type('tUnits', '15')
    expect(element('tHours').value).toBe('1,25')
  })

  test('where the units are hours there is one input, named in the label', () => {
    open('hours')
    // The single input is the one for hours; an input for units would only repeat it.
    expect(document.querySelectorAll('input')).toHaveLength(1)
    expect(element('tRow').innerText).toContain('(h)')
    type('tHours', 'abc')
    expect(isInvalid()).toBe(true)
  })

  test('the caller can mark invalid input itself', () => {
    // The third argument leaves marking to the caller, so even unreadable hours get no class from
    // the helper.
    open('twelfths', true)
    type('tHours', 'abc')
    expect(isInvalid()).toBe(false)
  })
})

describe('dropdowns', () => {
  // Each call makes a new list. The entry with -2 is a line, its second item being the number of
  // bars, and the angle brackets check that texts are escaped.
  const entries = (): DropdownEntry[] => [
    [1, 'one'],
    [-2, 3],
    [2, '<two>'],
  ]
  const options = () => [...document.querySelectorAll('option')].map(({ text }) => text)

  // An empty entry is left out when a mandatory field already has a value, or when it is
  // suppressed. In the suppressed case without a value the browser picks the first option, hence
  // "1". A value given as text finds the entry with the equal number.
  test.each([
    // value, mandatory, suppressed, options, chosen, marked as required
    [null, true, false, ['choose', 'one', '━━━', '<two>'], '-1', true],
    [2, true, false, ['one', '━━━', '<two>'], '2', false],
    ['2', false, false, ['none', 'one', '━━━', '<two>'], '2', false],
    [null, false, true, ['one', '━━━', '<two>'], '1', false],
  ])('value %s, mandatory %s, without empty entry %s', (value, mandatory, suppressed, texts, chosen, required) => {
    const list = entries()
    const draw = () =>
      show(
        inputHelper.createDropdown('a', {
          value,
          entries: list,
          mandatory,
          defaultValue: -1,
          suppressDefault: suppressed,
        }),
      )
    // Drawing twice from one list shows that the empty entry isn't added to the caller's own
    // array; otherwise "choose" would appear twice the second time.
    draw()
    draw()
    expect(options()).toEqual(texts)
    expect(element('a').value).toBe(chosen)
    expect(element('a').classList.contains('zidAdInputRequired')).toBe(required)
  })

  test('lists of texts and of measures get an empty entry, too', () => {
    show(inputHelper.createTextDropdown('a', { cssClass: 'x', entries: ['S', 'M'] }))
    expect(options()).toEqual(['none', 'S', 'M'])
    show(inputHelper.createDropdownInputMeasures('a', '*A', { entries: [0.5, 1], defaultValue: -1, value: 1 }))
    // Measures are written with a point although the user's separator is a comma.
    expect(options()).toEqual(['none', '0.5', '1'])
    expect(element('a').value).toBe('1')
  })

  test('work types of a replacement end with the one that is given by time', () => {
    // Only 2 comes from the list of the vehicle. The helper puts the empty entry before it and 50
    // behind it.
    vehicleDependentData.workTypesList = [2]
    show(inputHelper.createWorkTypeSelection('a', null, { rc: 'E' }))
    expect([...document.querySelectorAll('option')].map(({ value }) => value)).toEqual(['-1', '2', '50'])
  })
})

// Limits are inclusive, so 0 passes a minimum of 0. A value below zero gets the message for
// negative numbers rather than the one for the minimum, an empty input is stored as null, and an
// error leaves the old value in the record.
test.each([
  // Input, submitter, result, stored value
  ['createIntegerInput', '-3', 'A: negative', 'old'],
  ['createIntegerInput', '121', 'A: above 120', 'old'],
  ['createIntegerInput', '0', null, 0],
  ['createIntegerInput', '', null, null],
] as const)('%s: "%s" gives %s', (_, text, error, stored) => {
  show(inputHelper.createIntegerInput('a', null))
  element('a').value = text
  const record = { member: 'old' }
  expect(inputHelper.submitIntegerInput(record, 'a', 'member', '*A', { min: 0, max: 120 })).toBe(error)
  expect(record.member).toBe(stored)
})

test('submitters read each kind of input, and take the mandatory mark from the page', () => {
  Object.assign(vehicleDependentData, units.twelfths)
  const record: Record<string, unknown> = { missing: 'kept' }
  const { submitCurrencyInput, submitTimeInput, submitTextInput, submitIntSel, submitStringSel } = inputHelper
  // From here on errors are collected, and endBatchValidation hands them over in the order in
  // which they occurred. Each drawing replaces the page's content, so the id can be used again.
  inputHelper.startBatchValidation()
  show(inputHelper.createCurrencyInput('a', null, { value: 1234.5 }))
  submitCurrencyInput(record, 'a', 'price', '*Price')
  show(inputHelper.createTimeInput('a', null, { value: 1.5 }))
  expect(element('a').value).toBe('18')
  submitTimeInput(record, 'a', 'time', '*Time')
  // Units of a twelfth have no decimals, so a time with a colon is refused here. The record keeps
  // the 1.5 that was read from 18 units before.
  element('a').value = '1:30'
  submitTimeInput(record, 'a', 'time', '*Time')
  show(inputHelper.createTextInput('a', null, { value: ' x ' }))
  submitTextInput(record, 'a', 'text', '*Text')
  // A typed text is trimmed, but a chosen one is kept with its spaces, because it has to match its
  // entry exactly.
  show(inputHelper.createTextDropdown('a', { value: ' y ', entries: [' y '] }))
  submitStringSel(record, 'a', 'choice', '*Choice')
  show(inputHelper.createDropdownInput('a', '*Level', { entries: [[1, 'one']], defaultValue: -1, mandatory: true }))
  // No option says that the field is mandatory; the submitter finds this on the page, reports the
  // empty choice and doesn't touch the record.
  submitIntSel(record, 'a', 'missing', '*Level')
  show(inputHelper.createIntCheckbox('a', '*Box', { value: 1 }))
  inputHelper.submitIntCheckbox(record, 'a', 'box', '*Box', { off: 0, on: 1 })
  expect(record).toEqual({ price: 1234.5, time: 1.5, text: 'x', choice: ' y ', missing: 'kept', box: 1 })
  expect(inputHelper.endBatchValidation()).toEqual(['Time: whole', 'Level: missing'])
})
