/*
 * Drives the two fields with suggestions as a user would, by typing, keys, clicks and leaving, and
 * compares the bound record with the calls of save. The record is reactive and bound both ways, so
 * that what a field emits comes back to it as its new value. Each test puts its page into the
 * shared variable, which the hook closes afterwards.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h, nextTick, reactive } from 'vue'
import EmailListField from './EmailListField.vue'
import TypeaheadField from './TypeaheadField.vue'
import { leave, showPage, type, type TestPage } from '../testing/showPage.ts'

let page: TestPage
afterEach(() => page.close())

/**
 * Waits one tick, so that the list and the input have been rendered anew before the next key or
 * check.
 */
const press = async (input: HTMLElement, key: string): Promise<void> => {
  input.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  await nextTick()
}
const offered = (): string[] =>
  [...page.root.querySelectorAll('[role=option]')].map((entry) => entry.textContent.trim())

test('a typeahead saves the chosen entry, and free text as text', async () => {
  const record = reactive({ clerk: '' })
  const save = vi.fn()
  const suggestions = [
    { code: '1', value: 'Anna Lang' },
    { code: '2', value: 'Ben Lang' },
    { code: '3', value: 'Cleo Kurz' },
  ]
  page = await showPage(
    defineComponent(
      () => () =>
        h(TypeaheadField, {
          label: 'Clerk',
          modelValue: record.clerk,
          'onUpdate:modelValue': (text: string) => (record.clerk = text),
          suggestions,
          pause: 0,
          save,
        }),
    ),
  )
  const input = page.field('Clerk')
  await type(input, 'lang')
  // Even with a pause of 0 the list does not stand there at once, so the test waits for the first
  // entry.
  await vi.waitUntil(() => offered().length > 0)
  expect(offered()).toEqual(['Anna Lang', 'Ben Lang'])
  // The first press goes to "Anna Lang", the second to "Ben Lang"; Enter takes the entry reached.
  await press(input, 'ArrowDown')
  await press(input, 'ArrowDown')
  await press(input, 'Enter')
  // Choosing fills the record and closes the list, but nothing is saved until the field is left.
  expect([record.clerk, offered(), save.mock.calls]).toEqual(['Ben Lang', [], []])
  await leave(input)
  await type(input, 'Ben Lang jr.')
  await leave(input)
  await nextTick()
  // The chosen entry reaches save as the whole object with its code. "Ben Lang jr." matches no
  // entry and goes as a plain string.
  expect(save.mock.calls).toEqual([[suggestions[1]], ['Ben Lang jr.']])
})

test('addresses become tags when they are addresses; a failed search keeps the field usable', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // The stored list is separated by a semicolon; as soon as the field writes it, commas take its
  // place.
  const record = reactive({ to: 'a@b.de;c@d.de' })
  const save = vi.fn()
  const getSuggestions = vi.fn(async (text: string) => {
    if (text === 'off') throw new Error('no network')
    return [{ email: 'eva@f.de', name1: 'Eva' }]
  })
  page = await showPage(
    defineComponent(
      () => () =>
        h(EmailListField, {
          label: 'To',
          modelValue: record.to,
          'onUpdate:modelValue': (text: string) => (record.to = text),
          getSuggestions,
          save,
        }),
    ),
  )
  const input = page.field('To')
  await type(input, 'off')
  await vi.waitUntil(() => getSuggestions.mock.calls.length > 0)
  // The space ends both words, but only the address becomes a tag. "nonsense" stays in the input
  // and marks it as invalid.
  await type(input, 'x@y.de nonsense ')
  expect([record.to, input.value, input.ariaInvalid]).toEqual(['a@b.de,c@d.de,x@y.de', 'nonsense', 'true'])

  await type(input, 'ev')
  await vi.waitUntil(() => offered().length > 0)
  expect([...page.root.querySelectorAll('mark')].map(({ textContent }) => textContent)).toEqual(['ev', 'Ev'])
  page.root.querySelector<HTMLElement>('[role=option]')!.click()
  await nextTick()
  // In the empty input, Backspace takes the last tag back as text, so the address leaves the
  // record until the field is left.
  await press(input, 'Backspace')
  expect([record.to, input.value]).toEqual(['a@b.de,c@d.de,x@y.de', 'eva@f.de'])
  await leave(input)
  await vi.waitUntil(() => save.mock.calls.length === 4)
  expect(save.mock.lastCall).toEqual(['a@b.de,c@d.de,x@y.de,eva@f.de'])
})

test('addresses that are pasted from a mail program come without the names beside them', async () => {
  const record = reactive({ to: '' })
  const take = (text: string) => (record.to = text)
  page = await showPage(() => h(EmailListField, { label: 'To', modelValue: record.to, 'onUpdate:modelValue': take }))
  const input = page.field('To')
  // The comma inside the quoted name must not split the entry, while comma, semicolon and space
  // between addresses all do.
  await type(input, '"Lind, Eva" <eva@f.de>, Ben Lang <ben@f.de>; <c@d.de> a@b.de')
  await leave(input)
  expect([record.to, input.value]).toEqual(['eva@f.de,ben@f.de,c@d.de,a@b.de', ''])
})
