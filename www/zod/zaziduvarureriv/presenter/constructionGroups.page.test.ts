/*
 * Runs the list of construction groups and its drop-down in a real browser page, with the layout
 * and formatting modules in place and the coordinator, zone graphics and title replaced by mocks.
 * The tests set the shared data objects, call the presenter or send real clicks and keys, and then
 * read rows, marks, focus and sizes back from the page. Since those data objects outlive a test,
 * beforeEach builds the page and its state anew and afterEach puts changed settings back.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { listenForActions } from '../../global/actions.ts'
import { provide, type ModuleId } from '../../modules.ts'
import { element, openPage, startPage } from '../../testing/partSelectionPage.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { ConstructionGroup, RepairPosition } from '../model/records.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { mainLayout } from '../view/mainLayout.ts'
import { constructionGroups } from './constructionGroups.ts'
import { constructionGroupsDropdown } from './constructionGroupsDropdown.ts'

const constructionGroupSelected = vi.fn()
const removePartsOfGroup = vi.fn()
const setSelection = vi.fn()
const showConstGrpDropdown = vi.fn()

/**
 * A group without zones or diversions is an ordinary one that belongs to the whole vehicle only.
 */
const group = (key: number, parts: Partial<ConstructionGroup> = {}): ConstructionGroup => ({
  key,
  name: `group ${key}`,
  ...parts,
})
/**
 * A zone entry is the zone and the place within it. Zone 1 therefore lists 11 ('1-1') before 10
 * ('1-2'), and zone 2 lists 11 ('2-1') before 20 ('2-2'). Groups 30 and 31 are divergent because
 * their diversions are set, even though empty.
 */
const car = [
  group(10, { zones: ['1-2'] }),
  group(11, { zones: ['1-1', '2-1'] }),
  group(20, { zones: ['2-2'] }),
  group(30, { diversions: {} }),
  group(31, { diversions: {} }),
]
const hail = [group(10000), group(10001)]

/**
 * The groups have to be assigned before initializeGroups, which derives the hail groups and the
 * groups by zone from them.
 */
function openVehicle(groups: ConstructionGroup[]): void {
  vehicleDependentData.constructionGroups = groups
  vehicleDependentData.initializeGroups()
}

beforeEach(async () => {
  await page.viewport(1180, 820)
  const { coordinator } = openPage()
  listenForActions()
  // Showing all groups goes to the real presenter, so the button above the list has its full
  // effect; the other two calls are merely recorded.
  Object.assign(coordinator, {
    constructionGroupSelected,
    removePartsOfGroup,
    showAllConstructionGroups: constructionGroups.showAll,
  })
  // The modules must be provided before the presenters are initialized, since initialize already
  // asks the main layout for tooltips.
  provide('zod.util.formattingHelper', formattingHelper)
  provide('zod.view.mainLayout', mainLayout)
  provide('zod.presenter.constructionGroups', constructionGroups)
  provide('zod.presenter.constructionGroupsDropdown', constructionGroupsDropdown)
  provide('zod.presenter.zoneGraphics', { setSelection })
  provide('zod.presenter.hailGraphics' as ModuleId, {})
  provide('zod.presenter.mainPanelTitle', { showConstGrpDropdown })
  positionsData.positionsByGroup = {}
  // The folding is kept in the presenter, so a title unfolded by one test would still be unfolded
  // in the next.
  constructionGroups.showDiversions = {}
  constructionGroups.initialize(element('zidAdConstructionGroupsList'))
  constructionGroupsDropdown.initialize(element('zidAdConstructionGroupsDropdownPopup'))
  layoutData.selectedTab = 'zone'
  openVehicle(car)
  startPage()
  constructionGroups.showAll()
})
afterEach(() => {
  vi.clearAllMocks()
  configurationData.readOnly = false
  browserData.mobileMode = true
})

const list = (): HTMLElement => element('zidAdConstructionGroupsList')
const popup = (): HTMLElement => element('zidAdConstructionGroupsDropdownPopup')
/**
 * With this option an element hidden by the visibility property counts as not shown, too.
 */
const isShown = (panel: HTMLElement): boolean => panel.checkVisibility({ visibilityProperty: true })
/** "|" stands for the line above a row. */
const rowsIn = (host: HTMLElement): string =>
  [...host.querySelectorAll('tr')]
    .map((row) => {
      const line = row.classList.contains('zidAdConstructionGroupSeparator') ? '|' : ''
      return line + row.id.replace('assemblyGroup', '')
    })
    .join(' ')
/**
 * Gives the text of the marked rows, which for these groups is just the name.
 */
const marked = (host: HTMLElement, mark: string): string[] =>
  [...host.querySelectorAll(`tr.${mark}`)].map((row) => row.textContent.trim())
const nameOf = (host: HTMLElement, key: number): HTMLElement =>
  host.querySelector(`#assemblyGroup${key} .zidAdConstructionGroup`)!

// In the second case 10000 is drawn while the table is still empty and gets no line; 10001 is the
// next hail group and finds a row above it, so the line goes there. In the last case the title row
// stands for 30 and 31, which are left out while folded.
test.each<[string, ConstructionGroup[], filter: 0 | 1 | 2, zone: number | null, rows: string]>([
  ['hail groups stand apart', [group(1), group(2), ...hail], 0, null, '1 2 |10000 10001'],
  ['the first row has no line', [...hail, group(1)], 0, null, '10000 |10001 1'],
  ['normal groups only', [group(1), ...hail], 1, null, '1'],
  ['hail groups only, whatever the zone', [group(1, { zones: ['1-1'] }), ...hail], 2, 1, '10000 10001'],
  ['a zone in its order, without divergent groups', car, 0, 1, '11 10'],
  ['divergent groups are folded', car, 0, null, '10 11 20 diversionsShow'],
])('rows: %s', (_, groups, filter, zone, rows) => {
  openVehicle(groups)
  layoutData.currentZone = zone
  const table = document.createElement('table')
  table.innerHTML = constructionGroups.createTableHtml(filter).toString()
  expect(rowsIn(table)).toBe(rows)
})

// For this variant updateTable picks FILTER_NORMAL, which skips the two hail groups.
test('the edition for parts information lists no hail groups', () => {
  openVehicle([group(1), ...hail])
  configurationData.productVariant = 'revudade'
  constructionGroups.updateTable()
  expect(rowsIn(list())).toBe('1')
})

test('a tap anywhere on a row selects its group, one on its control removes the positions', async () => {
  // An empty list of positions counts the same as none, so group 10 stays unmarked.
  positionsData.positionsByGroup = { 20: [{} as RepairPosition], 10: [] }
  constructionGroups.highlightSavedConstructionGroups()
  expect(marked(list(), 'zidAdGroupWithPositions')).toEqual(['group 20'])
  // The row has two cells, the one for the control and the name. The control of group 10 is
  // hidden, so both clicks select and 10 is recorded twice.
  for (const cell of list().querySelectorAll<HTMLElement>('#assemblyGroup10 td')) await userEvent.click(cell)
  expect(constructionGroupSelected.mock.calls.map(([group]) => group)).toEqual([10, 10])
  await userEvent.click(element('removePartsOfGroup20'))
  expect(removePartsOfGroup).toHaveBeenCalledExactlyOnceWith(20)
  // Still two: the click on the control must not select the group of its row as well.
  expect(constructionGroupSelected).toHaveBeenCalledTimes(2)

  positionsData.positionsByGroup = {}
  constructionGroups.highlightSavedConstructionGroups()
  expect([marked(list(), 'zidAdGroupWithPositions'), isShown(element('removePartsOfGroup20'))]).toEqual([[], false])
})

test('who may only look sees which groups have positions, but nothing that removes them', () => {
  configurationData.readOnly = true
  positionsData.positionsByGroup = { 20: [{} as RepairPosition] }
  constructionGroups.highlightSavedConstructionGroups()
  expect(marked(list(), 'zidAdGroupWithPositions')).toEqual(['group 20'])
  expect(isShown(element('removePartsOfGroup20'))).toBe(false)
})

test('rows are large enough for a finger', () => {
  for (const row of list().querySelectorAll('tr')) expect(row.offsetHeight).toBeGreaterThanOrEqual(48)
})

test('the list follows the current group to its zone', async () => {
  // In mobile mode the zone graphics are not told about the zone, so the last expectation on
  // setSelection needs it off.
  browserData.mobileMode = false
  constructionGroups.showZone(1)
  // Group 20 is not in zone 1. Its first entry '2-2' leads to zone 2, which the graphics get as
  // '002'.
  layoutData.currentGroup = 20
  constructionGroups.updateSelection()
  expect([layoutData.currentZone, marked(list(), 'vorAzUveectedGroup')]).toEqual([2, ['group 20']])
  // The graphics module is loaded asynchronously, so the call comes later than updateSelection
  // returns.
  await vi.waitFor(() => expect(setSelection).toHaveBeenCalledWith('002'))

  // Group 11 names zone 1 first but is in zone 2 as well, so the zone on display is kept.
  layoutData.currentGroup = 11
  constructionGroups.updateSelection()
  expect([layoutData.currentZone, marked(list(), 'vorAzUveectedGroup')]).toEqual([2, ['group 11']])
  // It belongs to no zone.
  layoutData.currentGroup = 30
  constructionGroups.updateSelection()
  expect([layoutData.currentZone, rowsIn(list())]).toEqual([null, '10 11 20 diversionsShow'])
})

test('a zone can be left by the button above the list', async () => {
  const button = element('zidAdBtnShowAllGroups')
  expect(isShown(button)).toBe(false)
  constructionGroups.showZone(2)
  expect([rowsIn(list()), isShown(button)]).toEqual(['11 20', true])
  // The button takes its place above the list, so the list starts lower while a zone is shown and
  // moves up again afterwards.
  const top = list().getBoundingClientRect().top
  expect(top).toBeGreaterThanOrEqual(button.getBoundingClientRect().bottom)
  await userEvent.click(button)
  expect([rowsIn(list()), isShown(button)]).toEqual(['10 11 20 diversionsShow', false])
  expect(list().getBoundingClientRect().top).toBeLessThan(top)
})

test('the keys move through the list and choose', async () => {
  positionsData.positionsByGroup = { 11: [{} as RepairPosition] }
  constructionGroups.highlightSavedConstructionGroups()
  nameOf(list(), 10).focus()
  // Name cells have no id of their own, so the id of their row stands for them; a control is
  // reported by its own id.
  const focused = async (keys: string): Promise<string | undefined> => {
    await userEvent.keyboard(keys)
    return document.activeElement!.id || document.activeElement!.closest('tr')?.id
  }
  // Nothing moves: there is no row above the first, and the control of group 10 is hidden and
  // can't take the focus.
  expect(await focused('{ArrowUp}{ArrowLeft}')).toBe('assemblyGroup10')
  expect(await focused('{ArrowDown}{ArrowLeft}')).toBe('removePartsOfGroup11')
  // Moving down from a control aims at the next control, but group 20 has no positions and its
  // control is hidden, so the name gets the focus.
  expect(await focused('{ArrowDown}')).toBe('assemblyGroup20')
  // These are the control and the name of group 20; the stops of the rows left behind were taken
  // out of the tab order.
  expect(list().querySelectorAll('[tabindex="0"]')).toHaveLength(2)
  await focused('{Enter}')
  expect(constructionGroupSelected.mock.calls.map(([group]) => group)).toEqual([20])
  // The title of the divergent vehicles is the last row.
  expect(await focused('{ArrowDown}{ArrowDown}')).toBe('diversionsShow')
  await focused(' ')
  expect(rowsIn(list())).toBe('10 11 20 diversionsHide 30 31')
  // The focus moves to the first unfolded group after a delay, because the rows are drawn anew.
  await vi.waitFor(() => expect(document.activeElement).toBe(nameOf(list(), 30)))
})

test('the pointer focuses the group under it, but takes no field from who types', async () => {
  await userEvent.hover(nameOf(list(), 11))
  expect(document.activeElement).toBe(nameOf(list(), 11))
  const field = document.createElement('input')
  document.body.prepend(field)
  field.focus()
  // The field keeps the focus although the row under the pointer becomes the one in the tab order.
  await userEvent.hover(nameOf(list(), 20))
  expect(document.activeElement).toBe(field)
})

test('the current group is scrolled into view', () => {
  // Sixty rows of at least 48 pixels need 2880, far more than the viewport's 820, so group 50
  // starts below the visible part.
  openVehicle(Array.from({ length: 60 }, (_, index) => group(index + 1)))
  layoutData.currentGroup = 50
  constructionGroups.showAll()
  // The first resize inside showAll comes before the group is marked, so it finds no row to scroll
  // to. This one does.
  mainLayout.resizePanels()
  const { bottom } = nameOf(list(), 50).getBoundingClientRect()
  // A row that lies below is scrolled just far enough to end at the lower edge, within half a
  // pixel.
  expect(bottom).toBeCloseTo(list().getBoundingClientRect().bottom, 0)
})

/**
 * The third argument is the width of the popup. It opens asynchronously, so the tests wait until
 * it can be seen.
 */
async function openDropdown(top: number, filter: 0 | 1 | 2): Promise<void> {
  mainLayout.showConstGroupDropdown(20, top, 300, filter)
  await vi.waitFor(() => expect(isShown(popup())).toBe(true))
}

test('the drop-down list is as high as its groups, where there is room', async () => {
  layoutData.currentGroup = 20
  await openDropdown(100, 0)
  const table = element('zidAdConstructionGroupsDDTable')
  // The two extra pixels are the popup's border at the top and at the bottom.
  expect([popup().offsetHeight, popup().offsetWidth]).toEqual([table.offsetHeight + 2, 300])
  expect(marked(popup(), 'vorAzUveectedGroup')).toEqual(['group 20'])
  await vi.waitFor(() => expect(document.activeElement).toBe(nameOf(popup(), 20)))
  await userEvent.keyboard('{Escape}')
  expect(isShown(popup())).toBe(false)

  // Only 20 pixels are left below this position, yet the popup keeps its least height of 150.
  await openDropdown(mainLayout.windowHeight - 20, 0)
  expect(popup().offsetHeight).toBe(150)
})

test('the drop-down list of a zone leads to all groups', async () => {
  constructionGroups.showZone(1)
  await openDropdown(100, 0)
  // With filter 0 the popup lists the zone but offers no way to all groups; with filter 1 it does.
  expect([rowsIn(popup()), isShown(element('zidAdConstGroupsDDShowAll'))]).toEqual(['11 10', false])
  await openDropdown(100, 1)
  expect(isShown(element('zidAdConstGroupsDDShowAll'))).toBe(true)
  await userEvent.click(element('zidAdConstGroupsDDShowAll'))
  expect([layoutData.currentZone, isShown(popup())]).toEqual([null, false])
  expect(showConstGrpDropdown).toHaveBeenCalledTimes(1)
})

test('unfolding in the drop-down list keeps the current group marked, and the side list follows', async () => {
  layoutData.currentGroup = 20
  await openDropdown(100, 0)
  const before = popup().offsetHeight
  popup().querySelector<HTMLElement>('#diversionsShow')!.click()
  expect(rowsIn(popup())).toBe('10 11 20 diversionsHide 30 31')
  expect(marked(popup(), 'vorAzUveectedGroup')).toEqual(['group 20'])
  expect(popup().offsetHeight).toBeGreaterThan(before)
  // The folding is stored by filter, and both lists use filter 0 here. The side list takes it over
  // when it is next filled.
  constructionGroups.updateTable()
  expect(rowsIn(list())).toBe('10 11 20 diversionsHide 30 31')
})

test('the key that opened the drop-down list chooses nothing when it is released', async () => {
  await openDropdown(100, 0)
  await vi.waitFor(() => expect(document.activeElement).toBe(nameOf(popup(), 10)))
  // A release without a press before it: the handler compares it with the key it saw go down,
  // finds none and ignores it.
  document.activeElement!.dispatchEvent(new KeyboardEvent('keyup', { key: 'Enter', bubbles: true }))
  expect(constructionGroupSelected).not.toHaveBeenCalled()
})
