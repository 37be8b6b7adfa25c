/*
 * Checks the date field in a real browser, with real keys, taps and focus changes. Each test gets
 * a fresh input holding 10.03.2024, makes it a date field and compares the text that is left,
 * often together with the change events heard and whether the calendar is gone. Typing is checked
 * in two stages: the mask acts on each key at the end of the text, while the tidying acts only on
 * the change event when the field is left.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import '../../../styles/theme.css'
import { openDialog } from '../dialog.ts'
import { markup, setMarkup } from '../markup.ts'
import { dateField } from './dateField.ts'

let input: HTMLInputElement
beforeEach(() => {
  setMarkup(document.body, markup`<form><input value="10.03.2024"></form>`)
  input = document.querySelector('input')!
})

const calendar = () => document.querySelector('.ui-datepicker')

// The field is not left here, so the result is the work of the mask alone. In "72027" the 7 can't
// begin a month and becomes "07", and the next digit brings the "/" along.
test.each([
  [{ format: 'dd.MM.yyyy' }, '01x022024', '01.02.2024'],
  [{ format: 'dd.MM.yyyy' }, '1.2.2024', '01.02.2024'],
  [{ format: 'MM/yyyy' }, '72027', '07/2027'],
  [{ format: 'HH:mm' }, '930', '09:30'],
  [{ freeText: true }, 'about May', 'about May'],
])('with %o, typing "%s" gives "%s"', async (options, typed, text) => {
  dateField(input, options)
  input.value = ''
  await userEvent.type(input, typed)
  expect(input.value).toBe(text)
})

// The surplus characters must stay in the text. "20220314" grows into "20.02.20314", which is no
// date; without its last digit it would pass for 20.02.2031.
test.each(['2022-03-14', '20220314', '14.03.20225'])(
  '"%s", typed key by key, never becomes another day',
  async (typed) => {
    const field = dateField(input, { format: 'dd.MM.yyyy' })
    input.value = ''
    await userEvent.type(input, `${typed}{Tab}`)
    expect(field.getDate()).toBeNull()
  },
)

test('a day is chosen by a tap or by keys, within the limits and above a dialog', async () => {
  const dialog = openDialog({ content: document.forms[0]! })
  const changed = vi.fn()
  input.addEventListener('change', changed)
  dateField(input)
  // The second call replaces the first field together with its button, so the locator below finds
  // a single one.
  const field = dateField(input, { maxDate: new Date(2024, 2, 20) })
  await page.getByRole('button', { name: 'Choose the day' }).click()
  await expect.poll(() => document.querySelector('.-selected-')?.textContent).toBe('10')
  // The 21st lies beyond the limit: the tap must choose nothing and leave the calendar open for
  // the next one.
  await page.getByText('21', { exact: true }).click()
  await page.getByText('15', { exact: true }).click()
  expect([field.getDate(), calendar(), changed.mock.calls.length]).toEqual([new Date(2024, 2, 15), null, 1])

  // The calendar would open under the mouse, which then chooses too.
  await userEvent.hover(input)
  await field.open()
  await userEvent.keyboard('{ArrowRight}{Enter}')
  await expect.poll(() => input.value).toBe('16.03.2024')
  await field.open()
  // Escape drops the move to the 17th and closes the calendar, but not the dialog around it.
  await userEvent.keyboard('{ArrowRight}{Escape}')
  expect([input.value, calendar(), dialog.isOpen]).toEqual(['16.03.2024', null, true])
  dialog.close()
})

test('who types a date while the calendar is open writes it into the field', async () => {
  await dateField(input).open()
  // The first digit closes the calendar and selects the field's text, so it replaces the old date.
  await userEvent.keyboard('14032022{Tab}')
  expect([input.value, calendar()]).toEqual(['14.03.2022', null])
})

test('a month and a time of day have choosers of their own', async () => {
  input.value = '03/2024'
  await dateField(input, { format: 'MM/yyyy' }).open()
  await page.getByText('Jul').click()
  await expect.poll(() => input.value).toBe('07/2024')

  input.value = '08:15'
  await dateField(input, { format: 'HH:mm' }).open()
  // The hours have the focus when the chooser opens, so one arrow key makes 08 into 09.
  await userEvent.keyboard('{ArrowRight}')
  await page.getByRole('button', { name: 'OK' }).click()
  expect([input.value, calendar()]).toEqual(['09:15', null])
})

test('the on-screen keyboard types through the mask', async () => {
  dateField(input)
  input.classList.add('virtualKeyboard')
  input.dataset.keyboardLayout = 'custom-integer'
  zavInstance.prepareVirtualKeyboards()
  await userEvent.click(input)
  // A single Backspace has to empty the field, or the digits would be added to the old date.
  for (const name of ['Backspace', ...'24122025']) await page.getByRole('button', { name, exact: true }).click()
  expect(input.value).toBe('24.12.2025')
})

// Without an edit there is no change event, so even "1.2.2024" is not tidied to "01.02.2024".
test.each(['1.2.2024', '2024-05-17', 'about May'])('passing through the field leaves "%s" as it is', async (stored) => {
  input.value = stored
  dateField(input)
  await userEvent.click(input)
  await userEvent.tab()
  expect(input.value).toBe(stored)
})

test.each(['01022024', '1.2.2024', '1.2.'])('the page hears once of the typed "%s"', async (typed) => {
  const changed = vi.fn()
  input.value = ''
  input.addEventListener('change', changed)
  dateField(input)
  await userEvent.type(input, typed)
  await userEvent.tab()
  expect(changed).toHaveBeenCalledOnce()
})

// Away from the end the mask keeps still, and the tidying completes the parts on leaving:
// "1.03.2024" becomes "01.03.2024". The last case replaces everything and gives no real day, so
// its digits stay as typed.
test.each([
  [0, 2, '25', '25.03.2024'],
  [2, 2, '{Backspace}{Backspace}25', '25.03.2024'],
  [2, 2, '{Backspace}', '01.03.2024'],
  [3, 5, '4', '10.04.2024'],
  [0, 10, '35132024', '35.13.2024'],
])('in a date, the keys at %i to %i "%s" change no other digit: %s', async (from, to, keys, text) => {
  const heard: string[] = []
  // Added before the field's own listeners, it still hears the finished text, because those run in
  // the capture phase.
  input.addEventListener('change', () => heard.push(input.value))
  dateField(input)
  await userEvent.click(input)
  input.setSelectionRange(from, to)
  await userEvent.keyboard(`${keys}{Tab}`)
  expect(heard).toEqual([text])
})

// A paste comes as one input event whose text doesn't fit the mask, so it is rewritten only on
// leaving. "2024-17-05" would have a month 17 and therefore stays.
test.each([
  ['2024-05-17', '17.05.2024'],
  ['2024-17-05', '2024-17-05'],
  ['17052024', '17.05.2024'],
  ['170524', '17.05.2024'],
  ['17/5/69 ', '17.05.1969'],
  ['7.5.2024', '07.05.2024'],
])('the pasted "%s" becomes "%s"', async (pasted, text) => {
  dateField(input)
  await userEvent.fill(input, pasted)
  await userEvent.tab()
  expect(input.value).toBe(text)
})
