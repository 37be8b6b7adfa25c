/*
 * Drives the menu, accordion, tabs, size class and three-state check box in a real browser page,
 * since real clicks, positions and viewport widths decide the results. One started test app
 * supplies the menu and size services for the whole run, and one area element holds the markup,
 * which is emptied before each test. Emptying it closes no menu, so the menu tests wait until no
 * ion-action-sheet is left before they go on.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp, h, nextTick, ref } from 'vue'
import { startTestApp } from '../testing/startTestApp.ts'
import IndeterminateCheckbox from './IndeterminateCheckbox.vue'
import { LuvanAccordion } from './luvanAccordion.ts'
import { LuvanTabs } from './luvanTabs.ts'

const { luvanActionSheet, breakpointService } = startTestApp()
const area = document.body.appendChild(document.createElement('div'))
beforeEach(() => area.replaceChildren())

test('a menu runs the chosen callback once with the given parameters, also on a double tap; a disabled button cancels', async () => {
  const edit = vi.fn()
  const remove = vi.fn()
  const cancel = vi.fn()
  const buttons = [
    { text: 'Edit', callback: edit },
    { text: '<b>Delete</b>', isDisabled: true, callback: remove },
  ]
  const choose = async (name: string) => {
    // The array is spread over the callback's parameters: it receives 'file' and 2, not one list.
    luvanActionSheet.setup(buttons, 'Cancel', cancel, ['file', 2])
    const menu = page.getByRole('dialog', { name: 'Menu' })
    // Force skips the check that a button is enabled, without which the disabled one could not be
    // tapped.
    await menu.getByRole('button', { name, exact: true }).dblClick({ force: true })
    await vi.waitFor(() => expect(document.querySelector('ion-action-sheet')).toBeNull())
  }
  await choose('Edit')
  expect(edit).toHaveBeenCalledExactlyOnceWith('file', 2)
  expect(cancel).not.toHaveBeenCalled()

  // The lookup goes by the exact visible name, so it also proves that markup in a text is shown as
  // text. Rendered as HTML, the button would be called just Delete.
  await choose('<b>Delete</b>')
  expect(remove).not.toHaveBeenCalled()
  expect(cancel).toHaveBeenLastCalledWith('file', 2)

  await choose('Cancel')
  // The cancel button passes no parameters, unlike the disabled button before it. The count of two
  // is one call for each of these menus, although both were tapped twice.
  expect(cancel.mock.lastCall).toEqual([])
  expect(cancel).toHaveBeenCalledTimes(2)
})

test('on a wide screen a menu opens at its button, under its title, and marks what holds now', async () => {
  await page.viewport(1180, 820)
  area.innerHTML =
    '<button title="State" style="position: fixed; z-index: 9; top: 40px; left: 200px; height: 48px">Open</button>'
  const buttons = [{ text: 'Inspected', isCurrent: true }, { text: 'Closed' }]
  // The menu is not handed the button. It is set up during the click, and must get its name and
  // its place from there.
  area.firstElementChild!.addEventListener('click', () => luvanActionSheet.setup(buttons, 'Cancel'))
  await page.getByTitle('State').click()
  const menu = page.getByRole('dialog', { name: 'State' })
  await expect.element(menu.getByRole('button', { name: 'Inspected' })).toHaveAttribute('aria-current', 'true')
  const place = () => menu.element().querySelector('.action-sheet-wrapper')!.getBoundingClientRect()
  // The button ends at 40 + 48 = 88, and the menu begins 4 pixels below it. The place is polled
  // because it may still move while the menu opens.
  await expect.poll(() => [place().left, place().top]).toEqual([200, 92])
  await menu.getByRole('button', { name: 'Cancel' }).click()
  await vi.waitFor(() => expect(document.querySelector('ion-action-sheet')).toBeNull())
})

test('a double tap on its button opens a menu once', async () => {
  // The second round shows that the guard against a double tap lets go once the first menu has
  // closed.
  for (const name of ['first', 'second']) {
    luvanActionSheet.setup([{ text: name }], 'Cancel')
    luvanActionSheet.setup([{ text: name }], 'Cancel')
    await page.getByRole('button', { name, exact: true }).click()
    await vi.waitFor(() => expect(document.querySelector('ion-action-sheet')).toBeNull())
  }
})

test('a menu goes with the page that the browser leaves, and chooses nothing', async () => {
  const [choose, cancel] = [vi.fn(), vi.fn()]
  luvanActionSheet.setup([{ text: 'Vehicle', callback: choose }], 'Cancel', cancel)
  // The menu must be open before the event, or the wait for its absence would pass at once.
  await expect.element(page.getByRole('button', { name: 'Vehicle' })).toBeVisible()
  dispatchEvent(new PopStateEvent('popstate'))
  await vi.waitFor(() => expect(document.querySelector('ion-action-sheet')).toBeNull())
  expect([choose.mock.calls.length, cancel.mock.calls.length]).toEqual([0, 1])
})

test('an accordion opens one group, or keeps the others open', () => {
  const accordion = new LuvanAccordion()
  accordion.openGroup('a')
  accordion.openGroup('b', false)
  // Opening b again must not list it twice: a single toggle has to leave only a.
  accordion.openGroup('b', false)
  accordion.toggleGroup('b')
  expect(accordion.shownGroups).toEqual(['a'])
  accordion.toggleGroup('c')
  expect(accordion.shownGroups).toEqual(['c'])

  // Until here the area was empty, so groups can be opened without markup. Group d is known only
  // from its attribute.
  area.innerHTML = `<div class="luvan-accordion">
    <div class="item-content" data-accordion-group="c"></div><div class="item-content" data-accordion-group="d"></div>
  </div>`
  accordion.openAllGroups()
  expect(accordion.shownGroups).toEqual(['d'])
})

test.each([
  { marked: [], active: 0 },
  { marked: [1], active: 1 },
  { marked: [0, 2], active: 0 },
])('tabs show the first of the marked ones ($marked), and then the tapped one', ({ marked, active }) => {
  const parts = (name: string) =>
    [0, 1, 2].map((index) => `<p class="${name}${marked.includes(index as never) ? ' active' : ''}"></p>`).join('')
  // The empty container in front shows that the tabs are found by their own class and not as the
  // first in the page.
  area.innerHTML = `<div class="luvan-tabs other"></div>
    <div class="luvan-tabs mine"><div class="titles">${parts('item-title')}</div>${parts('content')}</div>`
  const tabs = new LuvanTabs('mine')
  // Gives each active part's index among its siblings. The titles' box is child 0 of the
  // container, so content 2 has index 3.
  const shown = () =>
    [...area.querySelectorAll('.active')].map((part) => [...part.parentElement!.children].indexOf(part))
  // The contents stand behind the titles.
  expect(shown()).toEqual([active, active + 1])
  tabs.containerTitles[2]!.dispatchEvent(new MouseEvent('click'))
  expect(shown()).toEqual([2, 3])
  expect(tabs.getActiveTabIndex()).toBe(2)
})

test('tabs without markup do nothing', () => {
  expect(new LuvanTabs('nowhere').getActiveTabIndex()).toBe(-1)
})

test('the size class follows the screen', async () => {
  const sizes = []
  for (const width of [390, 820, 1180, 1300]) {
    await page.viewport(width, 820)
    sizes.push(breakpointService.getBreakpoint())
  }
  expect(sizes).toEqual(['xs', 'sm', 'md', 'lg'])
})

test('a check box of three states goes on with every tap, and follows the record', async () => {
  // Null stands for no answer yet, true for yes and false for no.
  const answer = ref<boolean | null>(null)
  const app = createApp(() =>
    h(IndeterminateCheckbox, {
      modelValue: answer.value,
      'onUpdate:modelValue': (value?: boolean | null) => (answer.value = value ?? null),
    }),
  )
  app.mount(area)
  const box = area.querySelector('input')!
  const looks = []
  for (let tap = 0; tap < 5; tap++) {
    box.click()
    // The box gets its new state only when the parent has rendered the written answer.
    await nextTick()
    looks.push([answer.value, box.checked, box.indeterminate])
  }
  // Each row holds the answer, checked and indeterminate. A no is shown as indeterminate, and a
  // missing answer as an empty box.
  const [yes, no, none] = [
    [true, true, false],
    [false, false, true],
    [null, false, false],
  ]
  expect(looks).toEqual([yes, no, none, yes, no])
  // After five taps the answer is no and the box indeterminate, so a change from outside has
  // something to clear.
  answer.value = null
  await nextTick()
  expect(box.indeterminate).toBe(false)
  app.unmount()
})
