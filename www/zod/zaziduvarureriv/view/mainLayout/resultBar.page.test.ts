/*
 * Measures how the calculation result shares the main panel with the drawing and the groups, and
 * what dragging its dividers does. Each test sets layout values, starts the page through open()
 * and compares the boxes of real elements. Positions run in a band at the bottom if the window is
 * high enough and the side bar narrow enough; otherwise they stand above the summary in the side
 * bar. Drags are then checked both on the screen and in layoutData, where the new sizes are
 * stored.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { provide } from '../../../modules.ts'
import { element, openPage, startPage } from '../../../testing/partSelectionPage.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData, type LayoutValues } from '../../model/layoutData.ts'
import { drag } from '../../testing/pointer.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { mainLayout } from '../mainLayout.ts'

beforeEach(() => {
  openPage()
  provide('zod.util.formattingHelper', formattingHelper)
})

const box = (name: string): DOMRect => element(`zidAd${name}`).getBoundingClientRect()
const isShown = (name: string): boolean => element(`zidAd${name}`).checkVisibility({ visibilityProperty: true })

/** The height is that inside the main panel. */
async function open(height: number, values: Partial<LayoutValues> = {}, width = 1180): Promise<void> {
  // The 12 pixels are the margin of 10 below the panel and its border of 1 at the top and bottom.
  // The expectation at the end makes sure that this still holds.
  await page.viewport(width, height + 12)
  Object.assign(layoutData, { selectedTab: 'zone', calcResultVisible: true }, values)
  startPage()
  expect(mainLayout.windowHeight).toBe(height)
}

test('in a high window the positions run below drawing, groups and summary', async () => {
  await open(600)
  const [band, side] = [box('CalcResultBottom'), box('CalcResultSide')]
  expect([band.width, band.height, side.width]).toEqual([1178, 200, 300])
  // The dividers are 7 pixels thick, so neighbouring panels lie that far apart.
  expect([side.bottom, box('ZoneMain').bottom]).toEqual([band.top - 7, band.top - 7])
  expect(box('ConstructionGroupsSide').right).toBe(side.left - 7)
  expect([box('CalcResultPositionsData').bottom, box('CalcResultSummaryData').bottom]).toEqual([
    band.bottom,
    side.bottom,
  ])
  // The summary has the side bar to itself here, so there is nothing to divide.
  expect(['CalcResultSummaryDivider', 'CalcResultBottomDividerHandle'].filter(isShown)).toEqual([])
})

// Both cases miss the limit by one pixel: 599 is just below the 600 of the test before, and 501 is
// just above the threshold of 500.
test.each<[string, number, Partial<LayoutValues>]>([
  ['in a low window', 599, {}],
  ['in a wide side bar', 800, { calcResultWidth: 501, calcResultThreshold: 500, calcResultPos: 'left' }],
])('the positions stand above the summary %s', async (_, height, values) => {
  await open(height, values)
  const [side, positions, summary] = [box('CalcResultSide'), box('CalcResultPositions'), box('CalcResultSummary')]
  expect([positions.left, positions.top, positions.bottom + 7]).toEqual([side.left, side.top, summary.top])
  expect([summary.height, summary.bottom]).toEqual([300, side.bottom])
  expect(['CalcResultBottom', 'CalcResultSummaryDivider'].filter(isShown)).toEqual(['CalcResultSummaryDivider'])
})

test('a tab that fills the screen hides all of the result', async () => {
  browserData.touch = true
  await open(800)
  // Gives six names, for the side bar and the band each the panel, its divider and the handle on
  // it.
  const dividers = ['Side', 'Bottom'].flatMap((name) => [name, `${name}Divider`, `${name}DividerHandle`])
  const shown = (): string[] => dividers.filter((name) => isShown(`CalcResult${name}`))
  expect(shown()).toEqual(dividers)
  layoutData.selectedTab = 'damageScope'
  mainLayout.resizePanels()
  expect(shown()).toEqual([])
})

// The last two numbers are the drag in x and y. With the result on the left, its divider is on the
// other side of the bar, so the drag goes right to make the bar wider as well.
test.each<[string, number, Partial<LayoutValues>, number, number]>([
  ['Side', 800, {}, -40, 0],
  ['Side', 800, { calcResultPos: 'left' }, 40, 0],
  ['Bottom', 800, {}, 0, -40],
  ['Summary', 599, {}, 0, 40],
])('the %s divider stays where it is dropped, also with a gallery behind it', async (name, height, values, x, y) => {
  browserData.touch = true
  // A gallery that takes 50 pixels on three sides shifts the panels. A drag that ignored these
  // offsets would make the divider jump when it is dropped.
  const gallery = vi
    .spyOn(mainLayout, 'resizeImageGallery')
    .mockImplementation((offsets) => void Object.assign(offsets, { left: 50, right: 50, bottom: 50 }))
  configurationData.showImageGallery = true
  await open(height, { ...values, imageGalleryVisible: true })
  const bar = `CalcResult${name}Divider`
  for (const id of [bar, `${bar}Handle`]) {
    // Measured anew for each grip, because the drag before has already moved the divider.
    const { left, top } = box(bar)
    drag(`zidAd${id}`, x, y)
    expect([box(bar).left, box(bar).top], id).toEqual([left + x, top + y])
  }
  // The spy sits on the shared mainLayout and would otherwise reach into the tests that follow.
  gallery.mockRestore()
})

// A drag of 2000 pixels goes past any limit, so the stored values are the limits themselves. The
// side bar may take 778 of 1178 pixels, and the groups are hidden to make that room.
test.each<[string, number, number, number, Partial<LayoutValues>]>([
  ['Side', 800, -2000, 0, { calcResultWidth: 778, constructionGroupsHidden: true }],
  ['Bottom', 800, 0, 2000, { calcResultSummaryBottomHeight: 0 }],
  ['Bottom', 800, 0, -2000, { calcResultSummaryBottomHeight: 636 }],
  ['Summary', 599, 0, 2000, { calcResultSummarySideHeight: 0 }],
  ['Summary', 599, 0, -2000, { calcResultSummarySideHeight: 555 }],
])('the %s divider, dragged beyond the window, stays within reach', async (name, height, x, y, stored) => {
  await open(height, { constructionGroupsHidden: false })
  drag(`zidAdCalcResult${name}Divider`, x, y)
  expect(layoutData).toMatchObject(stored)
  const { left, top } = box(`CalcResult${name}Divider`)
  // A point 3 pixels inside the divider must hit the divider itself, so no panel covers it and it
  // can be dragged back.
  expect(document.elementFromPoint(left + 3, top + 3)?.id).toBe(`zidAdCalcResult${name}Divider`)
})

test('a handle that was slid to the end of its bar stays on it when the bar gets shorter', async () => {
  browserData.touch = true
  await open(800)
  drag('zidAdCalcResultSideDividerHandle', 0, 2000)
  // Pulling the lower divider up makes the band higher and the side bar shorter by 200 pixels,
  // while the handle was at the very end.
  drag('zidAdCalcResultBottomDivider', 0, -200)
  expect(box('CalcResultSideDividerHandle').bottom).toBe(box('CalcResultSideDivider').bottom)
})

test('the floating result is dragged by its title, and snaps to an edge', async () => {
  const floating = element('zidAdStickyCalcResult')
  floating.innerHTML = '<div id="zidAdCalcResultStickyTitle">Sum</div>'
  const [updateResult, showResult] = [vi.fn(), vi.fn()]
  provide('zod.presenter.calcResultSticky', { updateResult, showResult, getWidth: () => 200, getHeight: () => 80 })
  configurationData.calculateImmediately = true
  await open(450, { constructionGroupsHiddenZone: true }, 900)
  await expect.poll(() => isShown('StickyCalcResult')).toBe(true)
  // Watched only from here on, so the layout passes of the start do not count.
  const layoutPass = vi.spyOn(mainLayout, 'resizePanels')
  drag(floating.id, 693, -100)
  // The window is 80 high and starts at the bottom, at 450 - 80 = 370, so 100 up gives 270.
  // Sideways it ends close enough to the right edge to be held there, which the key stores as "r".
  await expect.poll(() => layoutData.stickyCalcPos).toBe('r,270')
  expect(layoutPass).not.toHaveBeenCalled()
})
