/*
 * Checks in a real browser where the construction groups stand, what shares the side bar with
 * them, and how they are moved, dragged and closed. Most tests go through open, which starts the
 * page, writes values into the shared layoutData and runs a layout pass; after that they measure
 * the boxes of the elements. The sizes expected follow from the viewport, which is set anew before
 * each test. The event coordinator consists of mocks, so menus are read from its calls and their
 * entries are run by hand.
 */
import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import { page } from 'vitest/browser'
import { provide } from '../../../modules.ts'
import { element, openPage, startPage } from '../../../testing/partSelectionPage.ts'
import { browserData } from '../../model/browserData.ts'
import { layoutData, type LayoutValues } from '../../model/layoutData.ts'
import { drag } from '../../testing/pointer.ts'
import type { ContextMenuEntry } from '../../util/contextMenuHelper.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { mainLayout } from '../mainLayout.ts'

let coordinator: Record<string, Mock>

beforeEach(async () => {
  // Some tests change the viewport, and the widths expected elsewhere, such as 1178, count on this
  // one.
  await page.viewport(1180, 820)
  coordinator = openPage().coordinator
  provide('zod.util.formattingHelper', formattingHelper)
})
afterEach(() => vi.restoreAllMocks())

const isShown = (id: string): boolean => element(id).checkVisibility({ visibilityProperty: true })
const box = (id: string): DOMRect => element(id).getBoundingClientRect()

function open(values: Partial<LayoutValues>): void {
  startPage()
  // The values go in after the start of the page and before the layout pass, which reads them.
  Object.assign(layoutData, values)
  mainLayout.resizePanels()
}

test.each([
  ['right', 'zidAdZoneMain', 'zidAdConstructionGroupsSide'],
  ['left', 'zidAdConstructionGroupsSide', 'zidAdZoneMain'],
] as const)('the groups stand at the %s of the main area, with a divider between', (side, first, last) => {
  open({ selectedTab: 'zone', constructionGroupsPosZone: side })
  const divider = box('zidAdConstructionGroupsSideDivider')
  // The panels touch the divider without gap or overlap: the first ends where it begins, and the
  // last begins where it ends.
  expect([box(first).right, box(last).left]).toEqual([divider.left, divider.right])
  expect(box('zidAdConstructionGroupsSide').width).toBe(300)
})

/**
 * This is the case in which the side bar can hold the zones too: a group is open and the groups
 * aren't hidden.
 */
const group: Partial<LayoutValues> = { selectedTab: 'group', currentGroup: 12, constructionGroupsHidden: false }
// An expected height of 0 stands for no zones. A window 480 high leaves the side bar 431, and 431
// - 250 for the groups gives 181. At 430 the bar has 381, which isn't above the 400 that the zones
// need.
test.each<[string, windowHeight: number, Partial<LayoutValues>, zoneHeight: number]>([
  ['below the groups', 820, group, 200],
  ['above the groups', 820, { ...group, zoneGraphicsGroupsPos: 'top' }, 200],
  ['lower in a low window', 480, group, 181],
  ['not where there is no room', 430, group, 0],
  ['not while they have the main area', 820, { selectedTab: 'zone' }, 0],
])('the zones in the side bar: %s', async (_, windowHeight, values, zoneHeight) => {
  await page.viewport(1180, windowHeight)
  open(values)
  const side = box('zidAdConstructionGroupsSide')
  const groups = box('zidAdConstructionGroupsSideGroups')
  const zones = box('zidAdConstructionGroupsSideZone')
  expect(zones.height).toBe(zoneHeight)
  // The divider counts only when there are zones: for a zoneHeight of 0 the bracket is 0, and the
  // groups fill the whole bar.
  expect(groups.height).toBe(side.height - (zoneHeight && zoneHeight + mainLayout.dividerSize))
  if (zoneHeight === 0) return
  const isAtTop = layoutData.zoneGraphicsGroupsPos === 'top'
  expect(isAtTop ? [zones.top, groups.bottom] : [groups.top, zones.bottom]).toEqual([side.top, side.bottom])
  expect(element('zidAdConstructionGroupsSideZone').contains(element('zidAdZoneGraphics'))).toBe(true)
  // Only the button that leads to the other place is offered.
  expect([isShown('zidAdZoneToTop'), isShown('zidAdZoneToBottom')]).toEqual([!isAtTop, isAtTop])
})

test('on a phone a bar above the zones leads to the groups', async () => {
  await page.viewport(390, 844)
  browserData.touch = true
  open({ selectedTab: 'zone' })
  expect([isShown('zidAdConstructionGroupsTop'), isShown('zidAdConstructionGroupsSide')]).toEqual([true, false])
  expect(box('zidAdConstructionGroupsTop').bottom).toBeLessThan(box('zidAdZoneMain').top)
  // The viewport is too narrow for a side bar, so there is nowhere to move the groups to.
  expect(isShown('zidAdConstGrpsTopMove')).toBe(false)
  const [select, close] = [box('zidAdConstructionGroupsDropdown'), box('zidAdConstGrpsTopClose')]
  expect([select.left, select.height]).toEqual([11, 44])
  expect(select.right).toBeLessThanOrEqual(close.left)

  // While not all groups are shown, the button for them needs a place of its own between the
  // selection and the closing button, and the selection has to become narrower.
  layoutData.constructionGroupsAllShown = false
  mainLayout.resizePanels()
  const showAll = box('zidAdBtnShowAllGroups')
  expect(box('zidAdConstructionGroupsDropdown').right).toBeLessThanOrEqual(showAll.left)
  expect(showAll.right).toBeLessThanOrEqual(close.left)
})

test('on a phone the groups open over the drawing, all of them, and leave it its room', async () => {
  await page.viewport(390, 844)
  open({ selectedTab: 'group', currentGroup: 12 })
  // In a window this narrow the call must not bring back the side bar; the drawing keeps the full
  // 388 of the 390 pixels.
  mainLayout.showZoneConstructionGroups()
  expect([isShown('zidAdConstructionGroupsSide'), box('zidAdMainSvg').width]).toEqual([false, 388])

  // The mock keeps the list from opening, since only the place it is asked for matters here. The
  // last argument, 0, asks for all groups.
  const show = vi.spyOn(mainLayout, 'showConstGroupDropdown').mockReturnValue()
  expect(mainLayout.isTooNarrowForGroups()).toBe(true)
  mainLayout.toggleConstructionGroupsSmallScreen()
  expect(coordinator.showAllConstructionGroups).toHaveBeenCalled()
  expect(show).toHaveBeenCalledWith(0, box('zidAdMainSvg').top - 1, 388, 0)
})

test('the groups can be moved and closed, for the zones apart from the other tabs', () => {
  coordinator.showContextMenu = vi.fn()
  const offered = (): ContextMenuEntry[] => {
    // Each call opens the menu again, so the entries always fit the present place of the groups.
    element('zidAdConstGrpsSideMove').click()
    return coordinator.showContextMenu!.mock.lastCall![2]
  }
  const labels = (): unknown[] => offered().map(({ label }) => label)
  open({ selectedTab: 'zone' })
  expect(labels()).toEqual(['To the top, as a drop-down list', 'To the left'])
  // The entries take no notice of their arguments, so empty objects will do. Entry 1 is the move
  // to the left; the group tab's own side must remain at the right.
  offered()[1]!.function!({} as never, {} as never)
  expect(layoutData).toMatchObject({ constructionGroupsPosZone: 'left', constructionGroupsPos: 'right' })
  expect(box('zidAdConstructionGroupsSide').left).toBe(1)
  offered()[0]!.function!({} as never, {} as never)
  expect(isShown('zidAdConstructionGroupsTop')).toBe(true)

  open(group)
  expect(labels()).toEqual(['To the left'])
  element('zidAdConstGrpsSideClose').click()
  // Closing the groups on the group tab leaves the flag of the zone tab alone.
  expect(layoutData).toMatchObject({ constructionGroupsHidden: true, constructionGroupsHiddenZone: false })
  expect([isShown('zidAdConstructionGroupsSide'), box('zidAdMainSvg').width]).toEqual([false, 1178])
  expect(coordinator.updateButtons).toHaveBeenCalled()
})

test('the dividers of the groups stay where they are dropped', () => {
  browserData.touch = true
  open(group)
  for (const id of ['zidAdConstructionGroupsSideDivider', 'zidAdConstructionGroupsSideDividerHandle']) {
    // The place is read anew for each element, as the first drag has already moved the divider.
    // Two drags of 50 widen the bar from 300 to 400.
    const { left } = box('zidAdConstructionGroupsSideDivider')
    drag(id, -50, 20)
    expect(box('zidAdConstructionGroupsSideDivider').left, id).toBe(left - 50)
  }
  expect(box('zidAdConstructionGroupsSide').width).toBe(400)
  // Without a limit this drag would leave 400 - 350 = 50; the bar stops at 150.
  drag('zidAdConstructionGroupsSideDivider', 350, 0)
  expect(box('zidAdConstructionGroupsSide').width).toBe(150)

  const { top } = box('zidAdConstructionGroupsSideZoneDivider')
  drag('zidAdConstructionGroupsSideZoneDivider', 0, -60)
  expect(box('zidAdConstructionGroupsSideZoneDivider').top).toBe(top - 60)
})

test('groups that are dropped go to the top or to the nearer side', () => {
  open({ ...group, sideBySideDividerPosZone: 300 })
  // The third value shows whether the place of the divider between two drawings was forgotten.
  const drop = (posX: number, posY: number): unknown[] => {
    mainLayout.constructionGroupsDragging({ posX, posY })
    return [layoutData.constructionGroupsTopZone, layoutData.constructionGroupsPos, layoutData.sideBySideDividerPosZone]
  }
  // A drop at the top leaves the stored side as it was. The window is 1178 wide inside, so its
  // middle is 589, which still counts as left in the next drop.
  expect(drop(0, 73)).toEqual([true, 'right', null])
  expect(drop(589, 74)).toEqual([false, 'left', null])
  // The groups are already at a side after the last drop. Another drop at a side is no change
  // between top and side, so this value has to survive.
  layoutData.sideBySideDividerPosZone = 300
  expect(drop(590, 74)).toEqual([false, 'right', 300])
})

test('the divider between two drawings is remembered for each tab', () => {
  open(group)
  const bar = element('zidAdSideBySideDivider')
  mainLayout.showPanel(bar)
  // The bar is placed by hand, so the test doesn't depend on a layout with two drawings. From 400
  // it is dragged to 350.
  Object.assign(bar.style, { left: '400px', top: '100px', width: '7px', height: '300px' })
  drag(bar.id, -50, 0)
  expect(layoutData).toMatchObject({ sideBySideDividerPosZone: 350, sideBySideDividerPosHail: null })
})
