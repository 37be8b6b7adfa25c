/*
 * Drives number, text and masked fields in a rendered page as a user would: typing, leaving,
 * coming back, while answers to saves may come late. Most tests go through `showField`, which
 * binds one field to a reactive record and hands back that record, the `save` mock and the input.
 * So a test can set side by side what is shown, what is bound and what was sent. The page is held
 * outside the tests because `afterEach` closes it; each test therefore has to assign it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h, nextTick, reactive, ref, type Component } from 'vue'
import FieldGroup from './FieldGroup.vue'
import MaskedField from './MaskedField.vue'
import NumberField from './NumberField.vue'
import { leave, showPage, type, type TestPage } from '../testing/showPage.ts'
import TextField from './TextField.vue'
import { vin } from './textRules.ts'
import { saveRefusedAgain } from './useSaving.ts'

let page: TestPage
afterEach(() => page.close())

/**
 * What the field emits goes into the reactive record and comes back to it as `modelValue`, as on a
 * real page. `settings` are spread last, so they can replace `save`; the returned mock is then not
 * the one that the field calls.
 */
async function showField(field: Component, stored: unknown, settings: Record<string, unknown> = {}) {
  const record = reactive({ value: stored })
  const save = vi.fn()
  const update = (value: unknown) => (record.value = value)
  page = await showPage(
    defineComponent(
      () => () =>
        h(field, { label: 'Feld', modelValue: record.value, 'onUpdate:modelValue': update, save, ...settings }),
    ),
    { language: 'de' },
  )
  return { record, save, input: page.field('Feld') }
}

test('an amount is edited plainly, shown with groups, and saved as a number', async () => {
  const { save, input } = await showField(NumberField, 1234.5)
  expect(input.value).toBe('1.234,50')
  input.focus()
  await nextTick()
  expect(input.value).toBe('1234,50')
  // The bare separator at the end stays while the cursor is in the field. On leaving, the text
  // counts as 2000 and gets its group and both decimals.
  await type(input, '2000,')
  expect(input.value).toBe('2000,')
  await leave(input)
  expect([input.value, save.mock.calls]).toEqual(['2.000,00', [[2000]]])
})

// Over a stored 1 the browser writes the same number in another spelling, "1" for "1,00". A save
// is expected there too, so comparing the numbers alone would fail the second case.
test.each([5, 1])('an amount that the browser writes over %d without entering the field is saved', async (stored) => {
  const { save, input } = await showField(NumberField, stored)
  input.value = '1'
  // Setting `value` by script fires no event. As the field never had the focus, this event alone
  // has to lead to the save.
  input.dispatchEvent(new InputEvent('input', { bubbles: true }))
  await expect.poll(() => [input.value, save.mock.calls]).toEqual(['1,00', [[1]]])
})

test.each([undefined, 12])(
  'what is typed over %s takes its place, also when the answer to another entry has just changed it',
  async (stored) => {
    const { record, save, input } = await showField(NumberField, stored)
    input.focus()
    input.select()
    await nextTick()
    record.value = 0.46
    await expect.poll(() => input.value).toBe('0,46')
    // This inserts at the selection, as typing does. If the selection were lost when the text
    // changed to "0,46", the 24 would be added to it instead of replacing it.
    document.execCommand('insertText', false, '24')
    await leave(input)
    expect([input.value, save.mock.calls]).toEqual(['24,00', [[24]]])
  },
)

// Zero is a value, not an empty field: it is shown as "0,00", and leaving it untouched sends
// nothing.
test('passing through a zero leaves it a zero', async () => {
  const { record, save, input } = await showField(NumberField, 0)
  await leave(input)
  expect([input.value, record.value, save.mock.calls]).toEqual(['0,00', 0, []])
})

// The first has a letter in it, the others three decimals where the field keeps two. "2,150" is
// neither cut to 2.15 nor read as 2150.
test.each(['14o', '12,345', '2,150'])(
  '%s is no amount: it stays, is marked, and the stored amount stays',
  async (text) => {
    const { record, save, input } = await showField(NumberField, 14)
    // Typed sign by sign, because "2", "2,1" and "2,15" are amounts on the way to "2,150". None of
    // them may be left in the record or saved.
    for (let end = 1; end <= text.length; end++) await type(input, text.slice(0, end))
    await leave(input)
    expect([input.value, record.value, save.mock.calls]).toEqual([text, 14, []])
    // A dialog leads back to the field, which then has to say why.
    input.focus()
    await nextTick()
    expect([input.ariaInvalid, page.root.querySelector('[role="alert"]')?.textContent]).toEqual([
      'true',
      expect.any(String),
    ])
    // A point before three digits is a group sign here, so this is 10900 and not 10.9.
    await type(input, '10.900')
    await leave(input)
    expect([input.value, save.mock.calls]).toEqual(['10.900,00', [[10900]]])
  },
)

test('a number out of bounds stays, is marked, and is not saved', async () => {
  const { save, input } = await showField(NumberField, '5', { min: 0, max: '10', asText: true, fraction: 0 })
  await type(input, '11')
  await leave(input)
  expect([input.value, save.mock.calls]).toEqual(['11', []])
  expect(page.root.textContent).toContain('Höchstens 10')
  await type(input, '')
  await leave(input)
  // The "11" was never sent, so this is the first call. With `asText` an emptied field is saved as
  // an empty text.
  expect(save.mock.calls).toEqual([['']])
})

test('a number out of bounds is not saved either once a case that was lost while it was typed is back', async () => {
  const isLost = ref(false)
  const save = vi.fn()
  page = await showPage(() =>
    h(FieldGroup, { readOnly: isLost.value }, () => h(NumberField, { label: 'Feld', max: 100, save })),
  )
  await type(page.field('Feld'), '150')
  // The field turns read-only while "150" is still unsaved, so it is left at a time when its group
  // takes no edits.
  isLost.value = true
  await nextTick()
  await leave(page.field('Feld'))
  isLost.value = false
  await nextTick()
  // A second way to the server, on which `max` has to hold as well.
  await saveRefusedAgain()
  expect(save).not.toHaveBeenCalled()
  await type(page.field('Feld'), '50')
  await leave(page.field('Feld'))
  expect(save).toHaveBeenCalledExactlyOnceWith(50)
})

test('"Saved" goes once the field holds what is not saved, however late the answer to the former value comes', async () => {
  const answer = Promise.withResolvers<void>()
  const { input } = await showField(NumberField, 14, { max: 100, save: () => answer.promise })
  const isCalledSaved = () => page.root.textContent.includes('Gespeichert')
  await type(input, '15')
  await leave(input)
  await type(input, '150')
  await leave(input)
  // The answer belongs to 15, while the field shows 150, which is above `max`. A "Saved" beside it
  // would be taken to mean the 150.
  answer.resolve()
  await expect.poll(() => page.root.querySelector('.saving-mark')!.textContent).toBe('')
  expect(isCalledSaved()).toBe(false)
  await type(input, '16')
  await leave(input)
  await expect.poll(isCalledSaved).toBe(true)
  await type(input, '160')
  expect(isCalledSaved()).toBe(false)
})

test("a vehicle identification number is stored clean and keeps the user's spelling", async () => {
  const { record, input } = await showField(TextField, '', { rule: vin })
  // The space is dropped, the letter O becomes a zero and the rest capitals, but only in the
  // record.
  await type(input, 'wvo 1')
  expect([input.value, record.value]).toEqual(['wvo 1', 'WV01'])
})

test('a mask shows its places and binds only what was typed', async () => {
  const { record, save, input } = await showField(MaskedField, '01', { mask: '**-***' })
  expect(input.value).toBe('01-___')
  await type(input, '01-AB')
  await leave(input)
  // The open place stays visible as "_", yet neither it nor the "-" of the mask gets into the
  // record or the save.
  expect([input.value, record.value, save.mock.calls]).toEqual(['01-AB_', '01AB', [['01AB']]])
  record.value = ''
  await nextTick()
  expect(input.value).toBe('__-___')
})
