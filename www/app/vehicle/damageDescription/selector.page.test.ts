/*
 * Shows the selector inside a small parent that owns the comment, then picks a text block or only
 * looks at the state on the device. The mocked `storeFn` tells when the comment would be saved.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { leave, showPage } from '../../testing/showPage.ts'
import QvDamageDescriptionSelector from './QvDamageDescriptionSelector.vue'

const textBlocks = [{ title: '' }, { id: '1', title: 'Hail', optgroup: 'Company', content: 'Many dents.' }]

async function show({ storeOnSelect = false, isOffline = false }) {
  const comment = ref<string | null | undefined>('Roof: ')
  const storeFn = vi.fn()
  const props = { idPrefix: 'damage', textBlocks, storeFn, storeOnSelect }
  // Feeds each update back as the new `modelValue`, as `v-model` would, so that the appended text
  // reaches the field.
  const render = () =>
    h(QvDamageDescriptionSelector, {
      ...props,
      modelValue: comment.value,
      'onUpdate:modelValue': (text) => (comment.value = text),
    })
  const page = await showPage(
    { render },
    { prepare: ({ caseAnywhere }) => vi.spyOn(caseAnywhere, 'toOffline').mockReturnValue(isOffline) },
  )
  onTestFinished(() => page.close())
  return { page, comment, storeFn, list: page.root.querySelector('select')!, text: page.field('Comment') }
}

test.each([true, false])(
  'a chosen block is appended, with the cursor behind it (stored at once: %s)',
  async (storeOnSelect) => {
    const { comment, storeFn, list, text } = await show({ storeOnSelect })
    list.selectedIndex = 1
    // Setting `selectedIndex` from a script fires no event, so the choice has to be announced.
    list.dispatchEvent(new Event('change'))
    await expect.poll(() => document.activeElement).toBe(text)
    // "Roof: " has 6 characters and the block 11, which puts the cursor at 17. The list returns to
    // its empty entry.
    expect([comment.value, text.selectionStart, list.selectedIndex]).toEqual(['Roof: Many dents.', 17, 0])
    expect(storeFn).toHaveBeenCalledTimes(storeOnSelect ? 1 : 0)
    await leave(text)
    // One call in both modes: leaving the field stores the comment unless the choice already did.
    await expect.poll(() => storeFn.mock.calls).toEqual([['Roof: Many dents.']])
  },
)

test('on the device there are no blocks, but the comment can be typed', async () => {
  const { page, list, text } = await show({ isOffline: true })
  expect([list.disabled, text.readOnly]).toEqual([true, false])
  expect(page.root.textContent).toContain('not available while the case is on this device')
})
