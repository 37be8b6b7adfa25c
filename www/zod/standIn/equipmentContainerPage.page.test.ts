/*
 * Checks how the boxes of the equipment page follow one another when packages are ticked and taken
 * back. Each case draws the page, clicks boxes by name and compares the values that remain ticked,
 * in the order of the page.
 */
import { expect, test } from 'vitest'
import { startPage } from '../global/zavClass.ts'
import { answeringPage } from '../testing/answeringPage.ts'
import { EquipmentContainerPageClass } from './equipmentContainerPage.ts'

const item = (id: number, isFitted = false, holds: number[] = []) => ({
  id,
  name: String(id),
  isFitted,
  holds: holds.map((part) => ({ id: part, name: String(part), isFitted: false })),
})

// In the second case 11 brings 3, then 10 brings only 2, since 1 and 3 are ticked already. Taking
// 10 back therefore removes 2 alone, and 1, 3 and 11 remain.
test.each([
  ['a package that is taken back takes along what it brought', ['package', 'package'], [1]],
  ['what another package holds stays', ['other', 'package', 'package'], [1, 3, 11]],
  ['what two packages hold goes with the last', ['package', 'other', 'package', 'other'], [1]],
  ['a package is none without all that it holds', ['package', 'part'], [1, 2]],
])('%s', (_what, taps, ticked) => {
  answeringPage(() => ({}))
  document.body.innerHTML = '<div id="main"><article></article></div>'
  const items = [item(1, true), item(2), item(3), item(10, false, [1, 2, 3]), item(11, false, [3])]
  const data = {
    title: 'Equipment',
    chapters: [{ id: 'extras', title: 'Extras' }],
    groups: [{ id: 'extras', choice: 'any', items }],
  }
  startPage(EquipmentContainerPageClass, { messages: zavInstance.messages, data }).render()
  const ids: Record<string, number> = { package: 10, other: 11, part: 3 }
  // A real click changes the box and fires the change event that the form listens to; setting
  // `checked` would fire none.
  for (const tap of taps) document.querySelector<HTMLInputElement>(`[name="av${ids[tap]}"]`)!.click()
  expect([...document.querySelectorAll<HTMLInputElement>(':checked')].map(({ value }) => Number(value))).toEqual(ticked)
})
