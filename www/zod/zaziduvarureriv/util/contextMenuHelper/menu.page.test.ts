/*
 * Drives real menus in a browser page, with keys, pointer and clicks, and checks what is then
 * shown, focused and run. Each test starts from a fresh panel and a stub in place of the event
 * controller, which an entry's function must receive. Since menus may react later than the event
 * that caused them, several checks wait until the result is there.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import '../../../../styles/theme.css'
import { markup, setMarkup } from '../../../global/markup.ts'
import { forgetModules, provide, type ModuleId } from '../../../modules.ts'
import { contextMenuHelper, type ContextMenuEntry } from '../contextMenuHelper.ts'

const coordinator = {}
const run = vi.fn()

/**
 * One entry of each kind: a heading, one that runs, one with sub menus two levels deep, and one
 * with nothing at all. The heading's label is a plain string, so its tags must show as text, while
 * the label built by markup is drawn in italics.
 */
const entries: ContextMenuEntry[] = [
  { label: '<b>Parts</b>', type: 'title' },
  { message: '*Zoom', function: run },
  { label: markup`<i>Sides</i>`, checked: false, submenu: [{ message: '*Left', submenu: [{ message: '*Front' }] }] },
  {},
]

const find = (selector: string): HTMLElement => document.querySelector<HTMLElement>(selector)!
const menus = () => document.querySelectorAll('.zidAdContextMenu').length
/**
 * Leaves level and index of the focused entry, so "1_0" is the first entry of the first sub menu.
 */
const focused = () => document.activeElement!.id.replace('zidAdContextMenuItem_', '')
/**
 * The default parent is looked up at each call, because the panel is made anew before each test.
 */
const open = (list = entries, parent = find('#panel')) => contextMenuHelper.createMenu(parent, 50, 50, list)

beforeEach(() => {
  contextMenuHelper.removeMenu()
  run.mockReset()
  forgetModules()
  provide('zod.controller.mainEventController' as ModuleId, coordinator as never)
  setMarkup(
    document.body,
    markup`<div id="panel" style="width: 700px; height: 500px"><input id="field"></div><div id="other"></div>`,
  )
})

test('a menu shows its texts, and only markup as markup', () => {
  open()
  expect([...find('.zidAdContextMenu').children].map(({ textContent }) => textContent.trim())).toEqual([
    '<b>Parts</b>',
    'Zoom',
    'Sides►',
    'missing label!',
  ])
  expect(find('.zidAdContextMenuItemSubmenuCheckbox')).not.toBeNull()
})

test('the keys walk through the menu and its sub menus, and go on where they were before', async () => {
  const opener = document.createElement('button')
  document.body.append(opener)
  opener.focus()
  open()
  const after = async (keys: string) => {
    await userEvent.keyboard(keys)
    return [focused(), menus()]
  }
  // A new menu has its first entry focused, so one step up wraps round to the last of four.
  expect(await after('{ArrowUp}')).toEqual(['0_3', 1])
  // Enter does nothing on the empty entry, and down wraps to the top. Left and right have no
  // effect there, as there is neither a parent menu nor a sub menu.
  expect(await after('{Enter}{ArrowDown}{ArrowLeft}{ArrowRight}')).toEqual(['0_0', 1])
  expect(await after('{ArrowDown}{ArrowDown}{ArrowRight}')).toEqual(['1_0', 2])
  expect(await after('{Enter}')).toEqual(['2_0', 3])
  expect(await after('{ArrowLeft}')).toEqual(['1_0', 2])
  expect(await after('{ArrowLeft}')).toEqual(['0_2', 1])
  await userEvent.keyboard('{Escape}')
  expect([menus(), find('#zidAdMenuLock'), document.activeElement]).toEqual([0, null, opener])
})

test('Enter runs an entry and reaches nobody else', async () => {
  const elsewhere = vi.fn()
  document.body.addEventListener('keydown', elsewhere)
  open()
  await userEvent.keyboard('{ArrowDown}{Enter}')
  await vi.waitFor(() => expect(run).toHaveBeenCalledExactlyOnceWith(coordinator, entries[1]))
  expect([menus(), elsewhere.mock.calls.length]).toEqual([0, 0])
  // With the menu closed the same listener hears a key again, which proves that the silence before
  // came from the menu.
  await userEvent.keyboard('a')
  expect(elsewhere).toHaveBeenCalledOnce()
  // The body outlives the test, as only its content is replaced.
  document.body.removeEventListener('keydown', elsewhere)
})

test('the key that opens a menu chooses nothing in it', async () => {
  find('#field').addEventListener('keydown', () => open([entries[1]!]), { once: true })
  find('#field').focus()
  await userEvent.keyboard('{Enter}')
  expect([focused(), menus(), run.mock.calls.length]).toEqual(['0_0', 1, 0])
  await userEvent.keyboard('{Enter}')
  await vi.waitFor(() => expect(run).toHaveBeenCalledOnce())
})

test('a menu that an entry opens stays open', async () => {
  run.mockImplementation(() => open([{ message: '*Next' }], find('#other')))
  open()
  find('#zidAdContextMenuItem_0_1').click()
  await vi.waitFor(() => expect(run).toHaveBeenCalled())
  expect(find('#other .zidAdContextMenu').textContent).toBe('Next')
  // Closing the first menu must take neither the new menu nor its lock away.
  expect([menus(), document.querySelectorAll('#zidAdMenuLock').length]).toEqual([1, 1])
})

test('a sub menu opens when the pointer rests on its entry, and a click beside closes all', async () => {
  open()
  await userEvent.hover(find('#zidAdContextMenuItem_0_2'))
  // Right after the pointer arrives there is still one menu; the sub menu comes after a delay.
  expect(menus()).toBe(1)
  await vi.waitFor(() => expect(menus()).toBe(2))
  find('#zidAdMenuLock').click()
  expect(menus()).toBe(0)
})

test('a menu opened near the corner stays inside its element', () => {
  contextMenuHelper.createMenu(find('#panel'), 690, 490, entries)
  const { right, bottom } = find('.zidAdContextMenu').getBoundingClientRect()
  expect([right, bottom]).toEqual([690, 490])
})
