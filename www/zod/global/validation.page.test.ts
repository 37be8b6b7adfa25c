/*
 * Draws small forms into a page, sets their rules through zavInstance and reads the outcome from
 * the message list, the error marks and the validator. A form has to be drawn before its rules are
 * set, because the validator is kept by form element; a newly drawn form therefore starts without
 * rules. Checks are asynchronous, so tests await them or, after a submission, poll for the result.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { markup } from './markup.ts'
import { addValidationMethod, type FieldRules } from './validation.ts'

const field = (name: string) => document.querySelector<HTMLInputElement>(`[name="${name}"]`)!
const entries = () => [...document.querySelectorAll('#sumValidMessageBox li')].map((entry) => entry.textContent)
const draw = (fields: string) => (document.body.innerHTML = `<form id="form">${fields}</form>`)

// The typed numbers below depend on these signs: "1.499,5" is 1499.5 and passes a maximum of 1500.
beforeEach(() => void Object.assign(zavInstance, { decimalSeparator: ',', thousandsSeparator: '.' }))
afterEach(() => document.body.replaceChildren())

// A plain string names one rule and switches it on. Empty text passes every rule but required, so
// min: 1 accepts ''. "much" gives NaN, which fails any comparison. The value is read once before
// the methods run, so maxlength: 7 counts the seven digits of "1000000", whatever happens to the
// field meanwhile.
test.each<[FieldRules | string, string, boolean]>([
  ['required', '  ', false],
  [{ required: false }, '', true],
  [{ required: () => false }, '', true],
  [{ required: () => true }, '', false],
  [{ digits: true, email: true, min: 1 }, '', true],
  ['digits', '12a', false],
  ['digits', ' 12 ', true],
  ['email', 'a@b.example', true],
  ['email', 'a b@c', false],
  [{ min: 0 }, '-0,5', false],
  [{ max: 1500 }, '1.499,5', true],
  [{ max: 1500 }, 'much', false],
  [{ validateNumber: { max: 1e6, decimalPlaces: 0, withGrouping: true }, maxlength: 7 }, '1000000', true],
  [{ validateNumber: { max: 19.99 } }, '20', false],
  [{ maxlength: 2 }, '123', false],
])('the rule %j takes "%s": %s', async (rules, value, isValid) => {
  draw(`<input name="a" value="${value}">`)
  zavInstance.setValidateOptions('form', { a: rules })
  expect(await zavInstance.isFormValid()).toBe(isValid)
})

// "12,345" has three decimals where two are the default, so the reason outranks the field's own
// text and follows the label. "20" is readable and merely too large, so there the own text is
// shown. The refused entry stays as typed.
test('what can’t be read as a number is refused with the reason, also where the field has a text of its own', async () => {
  draw('<label>Fee<input name="a" value="12,345"></label><input name="b" value="20">')
  const rule = { validateNumber: { max: 19.99 } }
  zavInstance.setValidateOptions('form', { a: rule, b: rule }, { a: 'Up to 19.99', b: 'Up to 19.99' })
  expect(await zavInstance.isFormValid()).toBe(false)
  expect([entries(), field('a').value]).toEqual([['Fee: Please enter at most 2 decimals.', 'Up to 19.99'], '12,345'])
})

test('a submitted form lists and marks its errors, and is handed on once they are mended', async () => {
  // The hidden "CAP" must not reach the message, as only the rendered label text is used. The
  // check box has no rules but shares its parent with the radio buttons; checking it must not wipe
  // their error mark. The last two fields are required below, yet left out by class and by being
  // disabled.
  draw(`<label for="zip">Postcode:<span hidden>CAP</span></label><input id="zip" name="zip" class="digits" value="x">
    <p><input type="radio" name="kind" value="1"><input type="radio" name="kind" value="2"><input type="checkbox" name="free"></p>
    <input name="left" class="ignoreValid"><input name="off" disabled>`)
  const submitHandler = vi.fn()
  const rules = { kind: 'required', left: 'required', off: 'required' }
  zavInstance.setValidateOptions('form', rules, { kind: { required: 'Choose <one>' } }, { submitHandler })
  // Unlike submit(), requestSubmit() fires the submit event on which the validator listens.
  document.forms[0]!.requestSubmit()
  await expect.poll(entries).toEqual(['Postcode: Please enter digits only.', 'Choose <one>'])
  // A text field carries the error class itself, while for a radio button its parent does.
  expect([...document.querySelectorAll('.error')]).toEqual([field('zip'), field('kind').parentElement])
  expect(submitHandler).not.toHaveBeenCalled()

  // A disabled field is no longer checked, but its earlier mark still has to be cleared.
  field('zip').disabled = true
  document.querySelector<HTMLElement>('[value="2"]')!.click()
  document.forms[0]!.requestSubmit()
  await expect.poll(() => submitHandler.mock.calls.length).toBe(1)
  expect([entries(), document.querySelector('.error')]).toEqual([[], null])
})

test('methods may answer later and decide whether a field is required; one field is checked alone', async () => {
  draw('<input name="vin" value="wrong"><input name="policy">')
  addValidationMethod('fits', (value, _field, wanted: string) => Promise.resolve(value === wanted))
  // A method named under required answers whether a value is needed; true makes the empty policy
  // field fail.
  addValidationMethod('isInsured', () => true)
  const rules = { vin: { fits: 'right' }, policy: { required: 'isInsured', maxlength: 9 } }
  const validator = zavInstance.setValidateOptions('form', rules, { vin: 'VIN', policy: 'Policy' })
  expect(await validator.form()).toBe(false)
  expect(validator.errorMap).toEqual({ vin: 'VIN', policy: 'Policy' })
  field('vin').value = 'right'
  // Only the entry for vin is replaced. The one for policy stays from the full check before.
  expect([await validator.element(field('vin')), entries()]).toEqual([true, ['Policy']])
  expect(zavInstance.validationRules(field('policy')).maxlength).toBe(9)
})

test('the panel shows inside a modal dialog; a failure outlives the dialog, its input errors do not', async () => {
  const open = () => zavInstance.createDlg(null, markup`<form id="inner"><input name="a" class="required"></form>`)!
  // The frame leaves the page some time after close(), so the wait keeps later assertions from
  // seeing the old dialog.
  const close = async ({ frame }: ReturnType<typeof open>) => {
    frame.close()
    await expect.poll(() => frame.isConnected).toBe(false)
  }
  const first = open()
  // No rules are passed here: the class "required" on the input brings its own.
  await zavInstance.setValidateOptions('inner').form()
  expect(first.frame.querySelector('#summaryValidation')!.checkVisibility()).toBe(true)
  await close(first)
  expect(entries()).toEqual([])

  const second = open()
  zavInstance.showExceptions('Not saved')
  await close(second)
  await expect.poll(entries).toEqual(['Not saved'])
})
