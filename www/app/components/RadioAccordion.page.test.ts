/*
 * Mounts two sections that share one chosen value and follows that value, the fields on the page
 * and the open events through two taps. Only an open section shows its field, so the list of
 * fields tells which one is open.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { h, ref } from 'vue'
import { showPage } from '../testing/showPage.ts'
import RadioAccordion from './RadioAccordion.vue'

test('one section is open at a time, and a tap on that one closes it', async () => {
  const active = ref<unknown>(0)
  const opened: number[] = []
  const section = (value: number) =>
    h(
      RadioAccordion,
      {
        value,
        title: `Axle ${value + 1}`,
        modelValue: active.value as number | null,
        'onUpdate:modelValue': (chosen) => (active.value = chosen),
        onOpen: () => opened.push(value),
      },
      () => h('input', { value: `Tyre ${value + 1}` }),
    )
  const shown = await showPage({ render: () => [section(0), section(1)] })
  onTestFinished(shown.close)
  const state = () => [
    active.value,
    ...page
      .getByRole('textbox')
      .elements()
      .map((field) => (field as HTMLInputElement).value),
  ]

  // The value 0 must count as a choice, not as none.
  expect(state()).toEqual([0, 'Tyre 1'])
  await page.getByRole('button', { name: 'Axle 2' }).click()
  expect(state()).toEqual([1, 'Tyre 2'])
  await page.getByRole('button', { name: 'Axle 2' }).click()
  // Closing gives null. The section open from the start and the closing tap report no opening.
  expect([state(), opened]).toEqual([[null], [1]])
})
