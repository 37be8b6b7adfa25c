/*
 * Puts a number field and the add buttons into one form and taps add twice, first with an entry
 * that is no number, then with a corrected one.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import NumberField from '../../fields/NumberField.vue'
import { leave, showPage, type, type TestPage } from '../../testing/showPage.ts'
import AddButtons from './AddButtons.vue'

/**
 * Kept outside the test so that the page is closed even when an expectation fails.
 */
let page: TestPage
afterEach(() => page.close())

test('nothing is added while an entry of the form is refused', async () => {
  const add = vi.fn(async () => {})
  const wage = ref<unknown>()
  const form = defineComponent(() => () => [
    h(NumberField, {
      label: 'Wage',
      modelValue: wage.value as number,
      'onUpdate:modelValue': (value) => (wage.value = value),
    }),
    h(AddButtons, { texts: 'addressBook.forms.bodyShop.button', add }),
  ])
  page = await showPage(form)
  const tapAdd = () => page.root.querySelector<HTMLElement>('.button--main')!.click()
  await type(page.field('Wage'), '12.5o')
  await leave(page.field('Wage'))
  tapAdd()
  // The refused entry holds `add` back and receives the focus, which leads the user to what needs
  // correcting.
  expect([add.mock.calls.length, document.activeElement]).toEqual([0, page.field('Wage')])
  await type(page.field('Wage'), '12.50')
  await leave(page.field('Wage'))
  tapAdd()
  expect([add.mock.calls.length, wage.value]).toEqual([1, 12.5])
})
