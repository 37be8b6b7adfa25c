/*
 * Sorts a list of five letters by mouse and by keyboard, and compares the page's items with the
 * entries drawn. Pointer events are made by hand, so that a test can hold an entry, change the
 * items meanwhile and drop it afterwards. `showList` has to run first, as the helpers search the
 * list in the shared `shown`.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { h, nextTick, reactive } from 'vue'
import { showPage, type TestPage } from '../testing/showPage.ts'
import SortableList from './SortableList.vue'

let shown: TestPage
afterEach(() => shown.close())

/** As a grid it has three columns. */
async function showList(grid: boolean) {
  await page.viewport(540, 820)
  const state = reactive({ items: [...'abcde'], disabled: false })
  const onMove = vi.fn()
  shown = await showPage({
    render: () =>
      h(
        SortableList<string>,
        {
          grid,
          keyOf: String,
          labelOf: String,
          disabled: state.disabled,
          modelValue: state.items,
          'onUpdate:modelValue': (items) => (state.items = items),
          onMove,
        },
        { default: ({ item }: { item: string }) => h('p', item) },
      ),
  })
  // Read from the elements, so it shows an entry left in the wrong place even when the items are
  // right.
  const order = () => shown.root.querySelector('ul')!.textContent
  return { state, onMove, order }
}
const grip = (name: string) => page.getByRole('button', { name: `Move ${name}` }).element() as HTMLElement
const entry = (name: string) => [...shown.root.querySelectorAll('li')].find((item) => item.textContent === name)!

/**
 * The event goes to `target`, its coordinates come from `at`: 2 pixels inside the upper left
 * corner.
 */
function point(type: string, target: Element, at = target): void {
  const { left, top } = at.getBoundingClientRect()
  const place = { clientX: left + 2, clientY: top + 2 }
  target.dispatchEvent(new PointerEvent(type, { bubbles: true, cancelable: true, pointerType: 'mouse', ...place }))
}
/** Holds the entry over the first one until it has taken that place. */
async function dragToFront(name: string, by: Element): Promise<void> {
  const list = shown.root.querySelector('ul')!
  point('pointerdown', by)
  // The move is repeated at each check, and the entry is looked up afresh, until it is the first
  // child. The corner of the list is where the first entry lies.
  await vi.waitUntil(() => (point('pointermove', list), list.firstElementChild === entry(name)))
}
/**
 * The tick after the release lets Vue draw the new order.
 */
const drop = (): Promise<void> => (point('pointerup', shown.root.querySelector('ul')!), nextTick())

test.each([false, true])('a dragged entry takes its new place, and the list stays in step (grid: %s)', async (grid) => {
  const { state, onMove, order } = await showList(grid)
  // In a plain list the entry is taken by its grip, in a grid anywhere on it.
  await dragToFront('e', grid ? entry('e') : grip('e'))
  await drop()
  expect([state.items.join(''), order()]).toEqual(['eabcd', 'eabcd'])
  expect(onMove).toHaveBeenCalledExactlyOnceWith({ item: 'e', from: 4, to: 0 })
})

test('entries that come and go during a drag are neither lost nor brought back', async () => {
  const { state, order } = await showList(true)
  await dragToFront('d', entry('d'))
  // While d is held in front of a, x arrives and b goes.
  state.items = [...'xacde']
  await nextTick()
  await drop()
  // The neighbour decides, not the number: d lands before a, behind the new x, although it was
  // dropped at place 0.
  expect([state.items.join(''), order()]).toEqual(['xdace', 'xdace'])
})

test('a drag onto an entry that has gone meanwhile leaves the order as it was', async () => {
  const { state, order } = await showList(true)
  await dragToFront('d', entry('d'))
  // This takes away a, the entry before which d is held.
  state.items = [...'bcde']
  await nextTick()
  await drop()
  expect(order()).toBe('bcde')
})

// b starts at place 1. In the grid ArrowDown goes on by a row of three, to 4, and ArrowLeft back
// to 3. The second ArrowUp finds b at the front already and reports no move.
test.each([
  { grid: false, keys: '{ArrowDown}{ArrowDown}', expected: 'acdbe', moves: 2 },
  { grid: false, keys: '{ArrowUp}{ArrowUp}', expected: 'bacde', moves: 1 },
  { grid: true, keys: '{ArrowDown}{ArrowLeft}', expected: 'acdbe', moves: 2 },
  { grid: true, keys: '{End}', expected: 'acdeb', moves: 1 },
])('$keys moves an entry (grid: $grid)', async ({ grid, keys, expected, moves }) => {
  const { onMove, order } = await showList(grid)
  grip('b').focus()
  await userEvent.keyboard(keys)
  // The focus must still be on b's grip after the move, or the next key would go nowhere.
  expect([order(), onMove.mock.calls.length, document.activeElement]).toEqual([expected, moves, grip('b')])
  await expect.element(page.getByRole('status')).toHaveTextContent(`b is now number ${expected.indexOf('b') + 1} of 5`)
})

test('nothing can be taken from a list that is disabled', async () => {
  const { state } = await showList(true)
  state.disabled = true
  await nextTick()
  point('pointerdown', entry('b'))
  // Sortable gives a taken entry the class `sortable-chosen`. The grips are gone as well, which
  // shuts out the keyboard.
  expect(shown.root.querySelector('.sortable-chosen, button')).toBeNull()
})
