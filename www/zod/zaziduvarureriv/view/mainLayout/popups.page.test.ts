/*
 * Runs the popups of the main panel in a real browser page: menus, the list of groups, context
 * menus, tooltips and the question for the side of a hail part. Each test starts from a fresh page
 * in a window of 1000 by 800, puts fakes in place of the modules or coordinator methods it needs,
 * calls mainLayout and then measures real elements. Popup modules load asynchronously, so a test
 * has to wait until the popup is visible before it looks at positions or clicks. The lock behind a
 * popup is shared, which is why its visibility is checked along with that of the popup.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { listenForActions } from '../../../global/actions.ts'
import { openDialog } from '../../../global/dialog.ts'
import { markup, setMarkup } from '../../../global/markup.ts'
import { provide, type ModuleId } from '../../../modules.ts'
import { element, openPage, startPage } from '../../../testing/partSelectionPage.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { SelectablePart } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { contextMenuHelper } from '../../util/contextMenuHelper.ts'
import { mainLayout } from '../mainLayout.ts'

let coordinator: Record<string, unknown>

beforeEach(async () => {
  await page.viewport(1000, 800)
  coordinator = openPage().coordinator
  startPage()
})

/**
 * Without the option, checkVisibility() would count an element with "visibility: hidden" as shown.
 */
const isShown = (id: string): boolean => element(id).checkVisibility({ visibilityProperty: true })
const box = (id: string) => element(id).getBoundingClientRect()
/**
 * The casts let a test register a fake under an id that the real list of modules does not have,
 * and with only the methods the test needs.
 */
const provideModule = (id: string, module: object) => provide(id as ModuleId, module as never)

test('a menu opens at its button, scrolls when it is long, and closes by a click beside it', async () => {
  const menu = {
    initialize: (container: HTMLElement) => setMarkup(container, markup`<p style="height: 2000px">menu</p>`),
    getWidth: () => 250,
    getHeight: () => 2000,
  }
  provideModule('zod.presenter.testMenu', menu)
  mainLayout.showPopupWindow('zod.presenter.testMenu' as ModuleId, 900, 10, 36, 36, 'below')
  await vi.waitFor(() => expect(isShown('zidAdPopupWindow')).toBe(true))
  const { right, top, bottom } = box('zidAdPopupWindow')
  // With its left edge at 900 the menu would end at 1150, outside the panel. It lines up with the
  // right edge of the button instead, 900 + 36 = 936, and starts at its lower edge, 10 + 36 = 46.
  expect([right, top]).toEqual([936, 46])
  // The module asks for 2000 pixels, but the height is limited to what is left below the button.
  expect(bottom).toBeLessThanOrEqual(800)
  element('zidAdLock').click()
  expect([isShown('zidAdPopupWindow'), isShown('zidAdLock')]).toEqual([false, false])
})

test('who closes a menu by the keyboard is back at its button', async () => {
  const menu = {
    initialize: (container: HTMLElement) => setMarkup(container, markup`<button id="line">line</button>`),
    getWidth: () => 250,
    getHeight: () => 50,
  }
  provideModule('zod.presenter.testMenu', menu)
  const button = document.createElement('button')
  element('zidAdMainPanel').append(button)
  // The popup remembers what has the focus at the moment it opens, so the button needs it before
  // the call.
  button.focus()
  mainLayout.showPopupWindow('zod.presenter.testMenu' as ModuleId, 900, 10, 36, 36, 'below')
  await vi.waitFor(() => expect(isShown('zidAdPopupWindow')).toBe(true))
  // The focus goes back only if it is inside the popup when that closes.
  element('line').focus()
  mainLayout.hidePopupWindow()
  expect(document.activeElement).toBe(button)
})

test('the list of groups opens with the room below it', async () => {
  const show = vi.fn()
  provideModule('zod.presenter.constructionGroupsDropdown', { show })
  mainLayout.showConstGroupDropdown(10, 300, 200, 2)
  await vi.waitFor(() => expect(isShown('zidAdConstructionGroupsDropdownPopup')).toBe(true))
  // The list starts at 300 and keeps 5 pixels free at the bottom, hence 305.
  expect(show).toHaveBeenCalledWith(10, 300, 200, mainLayout.windowHeight - 305, 2)
  expect(mainLayout.visibleConstGroupDropdown).toBe(2)
  element('zidAdLock').click()
  expect([mainLayout.visibleConstGroupDropdown, isShown('zidAdLock')]).toEqual([null, false])
})

test('what is open closes when the device is turned, since its lock would leave a part of the page uncovered', async () => {
  provideModule('zod.presenter.constructionGroupsDropdown', { show: vi.fn() })
  mainLayout.showConstGroupDropdown(10, 300, 200, 0)
  // 0 is a filter like the others. Only null means that no list is open.
  await vi.waitFor(() => expect(mainLayout.visibleConstGroupDropdown).toBe(0))
  contextMenuHelper.createMenu(element('zidAdMainPanel'), 10, 10, [{ label: 'entry' }])
  // The new size leads to a layout pass, and that closes menus before it moves the panels.
  await page.viewport(800, 1000)
  await vi.waitFor(() => expect([mainLayout.visibleConstGroupDropdown, isShown('zidAdLock')]).toEqual([null, false]))
  expect(contextMenuHelper.currentMenus).toEqual([])
})

test('the group selection tells the current group', () => {
  const text = () => element('zidAdConstructionGroupsDropdown').textContent.trim()
  expect(text()).toBe('Please select')
  vehicleDependentData.groupNamesById = { 7: 'Doors' }
  // Without a name in the call, the name is looked up for layoutData.currentGroup and not for the
  // id passed, so both are set to 7.
  layoutData.currentGroup = 7
  layoutData.selectedTab = 'zone'
  mainLayout.showConstructionGroup(7)
  expect([text(), layoutData.selectedTab]).toEqual(['Doors', 'group'])
  // A name that is passed wins over that of the current group, which is still 7.
  mainLayout.selectConstructionGroup(8, 'Roof')
  expect(text()).toBe('Roof')
  // Without an id the prompt returns, although the current group still has a name.
  mainLayout.selectConstructionGroup()
  expect(text()).toBe('Please select')
})

test('the chosen group is scrolled into view', () => {
  const side = element('zidAdConstructionGroupsSideData')
  // The first call comes before the test has written any group, and has to pass without an error.
  mainLayout.scrollToHighlightedGroup()
  // Inside a hidden ancestor the elements have no boxes, and each measurement would be 0.
  for (let panel: HTMLElement | null = side; panel; panel = panel.parentElement) panel.hidden = false
  mainLayout.showPanel(element('zidAdConstructionGroupsList'))
  // A fixed height with overflow gives the side something to scroll: 40 rows do not fit into 200
  // pixels.
  Object.assign(side.style, { height: '200px', overflow: 'auto', position: 'relative' })
  setMarkup(
    element('zidAdConstructionGroupsList'),
    markup`<table>${Array.from({ length: 40 }, (_, row) => markup`<tr><td class="${row === 20 && 'vorAzUveectedGroup'}">group</td></tr>`)}</table>`,
  )
  mainLayout.scrollToHighlightedGroup()
  const top = element('zidAdConstructionGroupsList').querySelector('.vorAzUveectedGroup')!.getBoundingClientRect().top
  // The group stops 50 pixels below the upper edge, so that some of the rows before it remain
  // visible.
  expect(top - side.getBoundingClientRect().top).toBeCloseTo(50, 0)
})

// A tooltip of 40 pixels at 990 would end at 1030, beyond the window. It moves to the other side
// of the point with a gap of 20: 990 - 40 - 20 = 930. Upwards it is the same: 750 - 100 - 20 =
// 630.
test.each([
  ['opens left of a point without room', [990, 100, 40, 20], [930, 100]],
  ['opens above a point without room', [100, 750, 40, 100], [100, 630]],
  ['opens at a point with room', [100, 100, 40, 20], [100, 100]],
] as const)('a tooltip %s', (_, [left, top, width, height], corner) => {
  mainLayout.showTooltip(left, top, markup`text`, 'graphics', { width, height })
  expect([box('zidAdTooltip').left, box('zidAdTooltip').top]).toEqual(corner)
})

test('a tooltip without a known size stays in the window, too', () => {
  // The size depends on the font here, so only the limits of the window can be checked, not an
  // exact corner.
  mainLayout.showTooltip(990, 790, markup`a longer text`)
  expect(box('zidAdTooltip').right).toBeLessThanOrEqual(1000)
  expect(box('zidAdTooltip').bottom).toBeLessThanOrEqual(800)
})

test('a user who wants tooltips on the left gets them there, where there is room', ({ onTestFinished }) => {
  layoutData.tooltipLeft = true
  // layoutData is shared by the tests of this page, so the setting is put back even when an
  // expectation fails.
  onTestFinished(() => void (layoutData.tooltipLeft = false))
  mainLayout.showTooltip(500, 100, markup`text`)
  // On the left the tooltip ends 10 pixels before the point. At 5 there is no room for that, and
  // it starts at the point itself.
  expect(box('zidAdTooltip').right).toBeCloseTo(490, 0)
  mainLayout.showTooltip(5, 100, markup`text`)
  expect(box('zidAdTooltip').left).toBe(5)
})

test('no tooltip covers a context menu', () => {
  contextMenuHelper.createMenu(element('zidAdMainPanel'), 10, 10, [{ label: 'entry' }])
  mainLayout.showTooltip(10, 10, markup`text`)
  expect(isShown('zidAdTooltip')).toBe(false)
  mainLayout.hideContextMenu()
})

// The parser turns each &lt; of the attribute into a plain bracket before the tooltip reads it.
// Even so, <b> and <br> must work as markup while the image stays visible text.
test('elements tell their title as text, in a dialog as well', async () => {
  const dialog = openDialog({
    content: markup`<div data-title="outer"><button data-title="<b>5</b> &lt; 6<br>&lt;img src=x>">a</button>
      <button data-title=" ">b</button></div>`,
  })
  const { frame, content } = dialog
  mainLayout.addTooltipEvents(content)
  const [titled, blank] = content.querySelectorAll('button')
  await userEvent.hover(titled!)
  const tooltip = frame.querySelector<HTMLElement>('#zidAdTooltip')!
  expect([tooltip.innerText, tooltip.querySelectorAll('b').length]).toEqual(['5 < 6\n<img src=x>', 1])
  // A blank title hides the tooltip, and the title of the surrounding element does not step in.
  await userEvent.hover(blank!)
  expect(isShown('zidAdTooltip')).toBe(false)

  // A dialog that opens under a finger is entered by a mouse that nobody moves.
  const point = (type: string, pointerType: string) =>
    titled!.dispatchEvent(new PointerEvent(type, { bubbles: true, pointerType }))
  point('pointerdown', 'touch')
  point('pointerover', 'mouse')
  expect(isShown('zidAdTooltip')).toBe(false)
  // After a touch, it takes a movement of the mouse before entering an element opens a tooltip
  // again.
  point('pointermove', 'mouse')
  point('pointerover', 'mouse')
  expect(isShown('zidAdTooltip')).toBe(true)
  // The tooltip was found inside the frame of the dialog, so closing the dialog must not take it
  // away from the page.
  dialog.close()
  mainLayout.showTooltip(1, 1, markup`still there`)
  expect(isShown('zidAdTooltip')).toBe(true)
})

test('the side of a hail part is asked once, for the latest part', async () => {
  const showExtendedPartSelectionByDvn = vi.fn()
  coordinator.showExtendedPartSelectionByDvn = showExtendedPartSelectionByDvn
  const ask = (dvnLeft: number) =>
    mainLayout.showSideSelection('hail', 100, 100, { dvnLeft, dvnRight: 2, desc: 'Door' } as SelectablePart)
  // Two questions in a row leave one answer: the click has to report 1 from the second call, once,
  // and not 7 from the first.
  ask(7)
  ask(1)
  await userEvent.hover(element('zidAdBtnHailDamgeLeft'))
  expect(element('zidAdTooltip').textContent).toBe('1 Door (left)')
  element('zidAdBtnHailDamgeLeft').click()
  expect(showExtendedPartSelectionByDvn).toHaveBeenCalledExactlyOnceWith('hail', 0, 1, { repairCode: 'hail' })
  expect(isShown('zidAdHailDamageSideSel')).toBe(false)
  ask(1)
  // A click right after the question leaves it open. The later clicks are repeated until one
  // closes it, since that takes effect only after a while.
  element('zidAdMainPanel').click()
  expect(isShown('zidAdHailDamageSideSel')).toBe(true)
  await vi.waitFor(() => {
    element('zidAdMainPanel').click()
    expect(isShown('zidAdHailDamageSideSel')).toBe(false)
  })
})

test('a written menu runs known operations only', () => {
  const showPartInformation = vi.fn()
  Object.assign(coordinator, { showPartInformation, save: vi.fn() })
  // The entries carry their actions as text, so a click does nothing until someone listens.
  listenForActions()
  const host = element('zidAdContextMenu')
  const submenu = [{ message: '*Info', action: 'showPartInformation(12)' }, { action: 'save()' }]
  setMarkup(host, mainLayout.createMenuHtml([{ label: 'More', submenu }]))
  // The star before "Info" is not displayed, and an entry without a message says so instead of
  // staying empty.
  expect(host.textContent).toBe('MoreInfomissing label!')
  // Both entries are clicked, but save() must not run even though the coordinator has such a
  // method. The 12 arrives as a number.
  for (const entry of host.querySelectorAll<HTMLElement>('ul span')) entry.click()
  expect(showPartInformation).toHaveBeenCalledExactlyOnceWith(12)
  expect(coordinator.save).not.toHaveBeenCalled()
})
