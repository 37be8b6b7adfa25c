/*
 * Runs the date fields in a real browser page: a test types, leaves the field or presses Enter,
 * then compares the shown text, the record and the calls of save. Both helpers build a small
 * parent component around a reactive record and write the field's update events back into it, as a
 * v-model would. They put the built page into one shared variable, which is closed after each
 * test. Dates are typed in the user's form, while the record keeps its own.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { defineComponent, h, nextTick, reactive } from 'vue'
import DialogFrame from '../dialogs/DialogFrame.vue'
import DateField from './DateField.vue'
import DateTimeField from './DateTimeField.vue'
import type { PatchOperation } from '../shell/types.ts'
import { leave, showPage, type, type TestPage } from '../testing/showPage.ts'

let page: TestPage
afterEach(() => page.close())

/**
 * Settings are spread last, so a test can replace the label or save as well as add props. The
 * record is reactive because the field gets its new value through a fresh render of the parent.
 */
async function showDate(stored: string, settings: Record<string, unknown> = {}, language: 'de' | 'fr' = 'de') {
  const record = reactive({ date: stored })
  const save = vi.fn()
  const bound = { 'onUpdate:modelValue': (date: string) => (record.date = date), label: 'Datum', save, ...settings }
  page = await showPage(
    defineComponent(() => () => h(DateField, { modelValue: record.date, ...bound })),
    { language },
  )
  return { record, save, input: page.field('Datum') }
}

test('a typed short form is shown in full and stored in the form of the record', async () => {
  const { record, save, input } = await showDate('2026-12-24', { modelFormat: 'YYYY-MM-DD' })
  expect(input.value).toBe('24.12.2026')
  await type(input, '1.1.20')
  await leave(input)
  expect([input.value, record.date, save.mock.calls]).toEqual(['01.01.2020', '2020-01-01', [['2020-01-01']]])
})

// 31.02.2020 has the right form but names no day, so the text stays for the user to correct and
// the record keeps 2026-12-24. Emptying the field is a valid entry: it stores '' and takes the
// mark away.
test('a text that is no date stays where it is, marked, and nothing is stored', async () => {
  const { record, save, input } = await showDate('2026-12-24')
  await type(input, '31.02.2020')
  await leave(input)
  expect([input.value, record.date, save.mock.calls]).toEqual(['31.02.2020', '2026-12-24', []])
  expect(page.root.querySelector('.has-error')).not.toBeNull()
  await type(input, '')
  await leave(input)
  expect([record.date, page.root.querySelector('.has-error')]).toEqual(['', null])
})

// The case asks for dots in both rows, so the user's language makes the difference. In French
// 1/5/2022 is read day first, as 1 May; in German the slashes are not accepted and the record
// stays empty.
test.each([
  ['fr', '1/5/2022', '2022-05-01'],
  ['de', '1/5/2022', ''],
] as const)('in "%s", whose user works on a German case, "%s" is stored as "%s"', async (language, typed, stored) => {
  const localeSettings = { language: 'de', date_format: 'DD.MM.YYYY' }
  const { record, input } = await showDate('', { localeSettings, modelFormat: 'YYYY-MM-DD' }, language)
  await type(input, typed)
  await leave(input)
  expect(record.date).toBe(stored)
})

test.each([
  ['IT', '12/04/2021', '2021-04-12'],
  ['IT', '12/4/21', '2021-04-12'],
  ['DE', '12/04/2021', ''],
])('with a company in %s, "%s" on a German case is stored as "%s"', async (country, typed, stored) => {
  const localeSettings = { language: 'de', date_format: 'DD.MM.YYYY' }
  const { record, input } = await showDate('', { localeSettings, modelFormat: 'YYYY-MM-DD' })
  const { storage, i18nService } = page.services
  // The country goes into the storage of a page that is already built, so applyLanguage is called
  // afterwards and before anything is typed.
  Object.assign(storage.getStorage(), { token: 't', client: { locale: { country } } })
  i18nService.applyLanguage()
  await type(input, typed)
  await leave(input)
  expect(record.date).toBe(stored)
})

// April has 30 days, so the first Enter must mark the field and keep the focus there. The final
// list holds just 2024-04-30, which also proves that the first Enter submitted nothing.
test('Enter in a form takes the date that is being typed, and waits for one that can be read', async () => {
  const record = reactive({ date: '2026-12-24' })
  const accepted: string[] = []
  const date = () =>
    h(DateField, {
      modelValue: record.date,
      'onUpdate:modelValue': (day: string) => (record.date = day),
      label: 'Datum',
      modelFormat: 'YYYY-MM-DD',
    })
  const buttons = () => h('button', { class: 'button--main' }, 'OK')
  const onSubmit = (event: Event): void => {
    // Without this the browser would send the form and load another page in place of the test.
    event.preventDefault()
    accepted.push(record.date)
  }
  page = await showPage(
    defineComponent(() => () => h('form', { onSubmit }, h(DialogFrame, null, { default: date, buttons }))),
    { language: 'de' },
  )
  const input = page.field('Datum')
  await type(input, '31.04.2024')
  await userEvent.keyboard('{Enter}')
  await vi.waitFor(() => expect(input.getAttribute('aria-invalid')).toBe('true'))
  await vi.waitFor(() => expect(document.activeElement).toBe(input))
  await type(input, '30.4.2024')
  await userEvent.keyboard('{Enter}')
  await vi.waitFor(() => expect(accepted).toEqual(['2024-04-30']))
})

// The field shows a day without its time. Writing the shown day back on leaving would lose 09:05,
// so an untouched field must not store.
test('passing through a date leaves its time of day alone', async () => {
  const { record, input } = await showDate('2026-12-24T09:05:00Z')
  await leave(input)
  expect(record.date).toBe('2026-12-24T09:05:00Z')
})

async function showDateTime(
  record: { date?: string; isTimed: boolean },
  save: (operations: PatchOperation[]) => unknown,
): Promise<void> {
  page = await showPage(
    defineComponent(
      () => () =>
        h(DateTimeField, {
          date: record.date,
          'onUpdate:date': (date: string) => (record.date = date),
          userTime: record.isTimed,
          'onUpdate:userTime': (isTimed: boolean) => (record.isTimed = isTimed),
          datePatchPath: 'claim_date',
          userTimePatchPath: 'claim_date_usertime',
          dateLabel: 'Datum',
          timeLabel: 'Uhrzeit',
          save,
        }),
    ),
    { language: 'de' },
  )
}

// Two saves that overlap could reach the server in the wrong order, and the older time would win.
// The second therefore waits for the answer to the first.
test('a time typed while the date is on its way arrives after it', async () => {
  const record = reactive({ date: '2026-12-24T17:20:00+00:00', isTimed: true })
  const arrivals: (() => void)[] = []
  // A save stays open until the test calls its entry in arrivals, so the test decides when the
  // server answers.
  const save = vi.fn<(operations: PatchOperation[]) => Promise<void>>(
    () => new Promise((resolve) => arrivals.push(resolve)),
  )
  await showDateTime(record, save)
  await type(page.field('Datum'), '09.01.2020')
  await leave(page.field('Datum'))
  await type(page.field('Uhrzeit'), '07:15')
  await leave(page.field('Uhrzeit'))
  expect(save).toHaveBeenCalledOnce()
  arrivals[0]!()
  await vi.waitFor(() => expect(save).toHaveBeenCalledTimes(2))
  // The date comes first among the operations. Its offset is left out of the pattern because it
  // depends on the time zone of the machine.
  expect(save.mock.lastCall![0][0]!.value).toMatch(/^2020-01-09T07:15/)
  arrivals[1]!()
})

test('a day picked from the calendar is stored when the field is left', async () => {
  const { record, input } = await showDate('2026-12-24', { modelFormat: 'YYYY-MM-DD' })
  page.root.querySelector<HTMLButtonElement>('.field__button')!.click()
  const calendar = await vi.waitUntil(() => document.querySelector('ion-datetime'))
  // The event is sent by hand in place of a click on a day. It changes the shown text; the record
  // is compared after the field is left.
  calendar.dispatchEvent(new CustomEvent('ionChange', { detail: { value: '2026-12-28' } }))
  await nextTick()
  expect(input.value).toBe('28.12.2026')
  await leave(input)
  expect(record.date).toBe('2026-12-28')
})

test.each([
  ['in the middle of a tablet', 1133, 744],
  ['on a phone that is held sideways', 844, 390],
])('the calendar of a field %s cuts no day, also once it is turned', async (_, width, height) => {
  await screen.viewport(width, height)
  await showDate('2026-12-24')
  // Half the height of the view pushes the field to its middle, 372 of 744 pixels or 195 of 390,
  // which leaves the calendar little room above or below.
  page.root.style.paddingTop = `${height / 2}px`
  // Listening starts before the click, so the event can't pass unnoticed.
  const shown = new Promise((resolve) => addEventListener('ionPopoverDidPresent', resolve, { once: true }))
  page.root.querySelector<HTMLButtonElement>('.field__button')!.click()
  await shown
  const calendar = document.querySelector('ion-datetime')!
  const days = [...calendar.shadowRoot!.querySelectorAll('.calendar-month:nth-child(2) .calendar-day')]
  expect(days.at(-1)!.getBoundingClientRect().bottom).toBeLessThan(calendar.getBoundingClientRect().bottom)
  // Width and height change places while the calendar is open. A view of 1133 by 744 becomes 744
  // wide, so the right edge may lie at 744 at most.
  await screen.viewport(height, width)
  expect(calendar.getBoundingClientRect().right).toBeLessThanOrEqual(height)
})

// The record starts with no date member at all, which is different from an empty date. The time
// has no day to join yet, so leaving its field saves nothing; the day that follows brings both
// operations in one call.
test('a time typed before the date waits for it, and both are saved together', async () => {
  const record = reactive<{ date?: string; isTimed: boolean }>({ isTimed: false })
  const save = vi.fn()
  await showDateTime(record, save)
  await type(page.field('Uhrzeit'), '14:30')
  await leave(page.field('Uhrzeit'))
  expect(save).not.toHaveBeenCalled()
  await type(page.field('Datum'), '09.01.2020')
  await leave(page.field('Datum'))
  await vi.waitFor(() =>
    expect(save.mock.lastCall?.[0]).toEqual([
      { op: 'replace', path: 'claim_date', value: expect.stringMatching(/^2020-01-09T14:30:00[+-]/) },
      { op: 'replace', path: 'claim_date_usertime', value: true },
    ]),
  )
  expect(page.field('Uhrzeit').value).toBe('14:30')
})
