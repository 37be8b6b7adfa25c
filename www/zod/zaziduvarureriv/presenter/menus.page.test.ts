/*
 * Runs the main menu, a sub menu of its own and a drop-down menu in a real page, with small
 * made-up menus in menuData. The setup replaces the menu lists, and the layout is the real one, so
 * that opening, closing, heights and focus can be measured. Actions write their id into a shared
 * list, which shows what was chosen. Since a popup opens with a delay, the tests wait for it
 * before they read lines or press keys.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { element, openPage, startPage } from '../../testing/partSelectionPage.ts'
import { provide } from '../../modules.ts'
import { spyModule, type Spies } from '../testing/coordinator.ts'
import { browserData } from '../model/browserData.ts'
import { layoutData } from '../model/layoutData.ts'
import { menuData, type MenuEntry } from '../model/menuData.ts'
import { menuHelper } from '../util/menuHelper.ts'
import { mainLayout } from '../view/mainLayout.ts'
import { mainMenu } from './mainMenu.ts'

/**
 * A shallow copy is enough, as the setup replaces whole lists and does not change those that are
 * there.
 */
const menus = { ...menuData }
let coordinator: Spies
let done: string[]

/**
 * What is given in `more` wins over the defaults. The star before a label does not show up in the
 * drawn text.
 */
const entry = (id: string, more: Partial<MenuEntry> = {}): MenuEntry => ({
  ...{ id, option: id, image: 'btnInfo', label: `*${id}` },
  action: () => void done.push(id),
  ...more,
})

beforeEach(() => {
  openPage()
  coordinator = spyModule('zod.controller.mainEventController')
  spyModule('zod.controller.calculationController')
  provide('zod.view.mainLayout', mainLayout)
  startPage()
  done = []
  // Null means that nothing was chosen yet, and then the first sub menu opens by itself. An empty
  // string means that all are closed.
  mainMenu.selectedSubMenu = null
  menuData.mainMenu = [
    entry('vehicle', { entries: 'vehicleData', menuLabel: '*Vehicle' }),
    { separator: true },
    entry('grey', { enabled: () => false }),
    entry('info', { entries: 'repairInfo', menuLabel: '*Info' }),
    entry('last'),
  ]
  // The two separators in a row tell the menus apart: inside the main menu they are drawn as one,
  // in a menu of its own both stay.
  menuData.vehicleData = [entry('tires'), { separator: true }, { separator: true }, entry('rim')]
  menuData.repairInfo = [entry('oil')]
})
afterEach(() => {
  Object.assign(menuData, menus)
  vi.restoreAllMocks()
})

const popup = (): HTMLElement => element('zidAdPopupWindow')
const lines = (): string[] =>
  [...popup().children].map((line) => (line.classList.contains('zidAdPopupSeparator') ? '-' : line.textContent!.trim()))
const line = (id: string): HTMLElement => element(`zidAdMainMenu${id}`)
/**
 * Without the option, checkVisibility would also call an element visible that is hidden by the CSS
 * property visibility.
 */
const isOpen = (): boolean => popup().checkVisibility({ visibilityProperty: true })
const focused = (): string | undefined => document.activeElement?.id.replace('zidAdMainMenu', '')

async function openMainMenu(): Promise<void> {
  layoutData.mainMenuPos = { left: 8, top: 0, width: 54, height: 36, pos: 'below' }
  menuHelper.showMainMenu()
  await vi.waitFor(() => expect(isOpen()).toBe(true))
}
/**
 * Sends the events to the element that has the focus at that moment, so a second event follows a
 * focus that the first one moved.
 */
function press(key: string, types = ['keydown', 'keyup']): void {
  for (const type of types)
    document.activeElement!.dispatchEvent(new KeyboardEvent(type, { key, bubbles: true, cancelable: true }))
}

test('one sub menu is open inside the main menu, and what the user closed stays closed', async () => {
  await openMainMenu()
  expect(lines()).toEqual(['Vehicle', 'tires', '-', 'rim', '-', 'grey', 'Info', 'last'])
  // Six lines of 36 pixels and two separators of one pixel.
  expect(popup().offsetHeight).toBe(6 * 36 + 2)
  line('info').click()
  expect(lines()).toEqual(['Vehicle', '-', 'grey', 'Info', 'oil', 'last'])
  // The second click closes the sub menu. Opened again, the menu must not fall back to showing the
  // first one, as it does when nothing was chosen.
  line('info').click()
  mainLayout.hidePopupWindow()
  await openMainMenu()
  expect(lines()).toEqual(['Vehicle', '-', 'grey', 'Info', 'last'])
})

test('a choice closes the menu; a grey line is none, nor is a click that ends a drag of the layout', async () => {
  await openMainMenu()
  line('grey').click()
  // Stands for a drag that is just ending. The lines read this flag from the same layout object at
  // the time of the click.
  mainLayout.dragging = true
  line('last').click()
  mainLayout.dragging = false
  expect([done, isOpen()]).toEqual([[], true])
  line('last').click()
  await vi.waitFor(() => expect(isOpen()).toBe(false))
  expect(done).toEqual(['last'])
})

test('arrow keys pass separators and grey lines and stop at the ends', async () => {
  await openMainMenu()
  await vi.waitFor(() => expect(focused()).toBe('vehicle'))
  const visited = ['ArrowUp', 'ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowUp'].map((key) => {
    press(key)
    return focused()
  })
  // Up at the first line stays there, and the step from "rim" to "info" leaves out a separator and
  // "grey". The second "last" is the stop at the end.
  expect(visited).toEqual(['vehicle', 'tires', 'rim', 'info', 'last', 'last', 'info'])
  // One line alone can be reached with the tab key; the arrow keys move that place along.
  expect(popup().querySelectorAll('[tabindex="0"]')).toHaveLength(1)
  press('Enter')
  await vi.waitFor(() => expect(focused()).toBe('oil'))
  press('Escape')
  expect(isOpen()).toBe(false)
})

test('the keyboard gets into a menu whose sub menus are all closed, and back to its button', async () => {
  mainMenu.selectedSubMenu = ''
  const button = document.createElement('button')
  element('zidAdMainTitle').append(button)
  await userEvent.keyboard('{Shift}')
  button.focus()
  await openMainMenu()
  await vi.waitFor(() => expect(focused()).toBe('vehicle'))
  press('ArrowDown')
  expect(focused()).toBe('info')
  press('Escape')
  // The focus returns to the element that had it before the menu opened.
  expect([isOpen(), document.activeElement]).toEqual([false, button])
})

test('the key that opened the menu chooses nothing when it is released', async () => {
  await openMainMenu()
  await vi.waitFor(() => expect(focused()).toBe('vehicle'))
  // The keydown happened before the menu was there, so a lone keyup must leave the open sub menu
  // as it is. The full press after it closes the sub menu.
  press('Enter', ['keyup'])
  expect(lines()).toContain('tires')
  press('Enter')
  expect(lines()).not.toContain('tires')
})

test('a sub menu of its own leads back to the main menu, at the same place', async () => {
  const control = element('zidAdMainTitle')
  // Listening once keeps later clicks on this title from opening the menu again.
  control.addEventListener('click', (event) => menuHelper.showSubMenu(event, 'below', 'vehicleData'), { once: true })
  control.click()
  await vi.waitFor(() => expect(isOpen()).toBe(true))
  expect(lines()).toEqual(['Back', '-', 'tires', '-', '-', 'rim'])
  expect(popup().offsetHeight).toBe(3 * 36 + 3)
  const { bottom } = control.getBoundingClientRect()
  expect(popup().getBoundingClientRect().top).toBe(bottom)
  popup().querySelector<HTMLElement>('[role="menuitem"]')!.click()
  await vi.waitFor(() => expect(coordinator.showMainMenu).toHaveBeenCalled())
  // The place of the control is kept as that of the main menu, which therefore opens where the sub
  // menu was.
  expect(layoutData.mainMenuPos).toMatchObject({ pos: 'below', width: control.offsetWidth })
})

test('a drop-down menu remembers the choice and shows it on its button', async () => {
  // Filled beforehand, so that the null expected below shows that the drop-down menu cleared it.
  layoutData.mainMenuPos = { left: 500, top: 500, width: 1, height: 1, pos: 'below' }
  const button = document.createElement('img')
  element('zidAdMainTitle').append(button)
  button.addEventListener('click', (event) => menuHelper.showDropdown(event, 'below', 'vehicleData', button))
  button.click()
  await vi.waitFor(() => expect(isOpen()).toBe(true))
  expect([lines(), layoutData.mainMenuPos]).toEqual([['tires', '-', '-', 'rim'], null])
  // Lines of a drop-down menu have ids made of the menu and the entry, unlike those of the main
  // menu.
  element('zidAdSubMenu_vehicleData_rim').click()
  expect([done, isOpen(), button.title]).toEqual([['rim'], false, 'rim'])
  expect(layoutData.dropDownDefault.vehicleData).toBe('rim')
})

test('lines are larger for fingers', async () => {
  browserData.touch = true
  await openMainMenu()
  expect(line('last').offsetHeight).toBe(52)
})
