/*
 * Checks the side by side layout in a real browser page: where the divider lands, what the title
 * of the left side offers, what is hidden on a change of tab, and which overview is chosen. Each
 * test gets a newly opened page, writes its case straight into the shared data objects and then
 * calls mainLayout. The expected numbers follow from a divider of 7 and a title of 36.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { element, openPage, startPage } from '../../../testing/partSelectionPage.ts'
import { configurationData } from '../../model/configurationData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData, type LayoutValues } from '../../model/layoutData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { mainLayout } from '../mainLayout.ts'

beforeEach(async () => {
  // Wide enough for the widest case, 1800 plus 50 at the left, and high enough for the rectangle
  // of 500. It is set before the page starts, so the start already sees this size.
  await page.viewport(1900, 820)
  openPage()
  vehicleDependentData.resetToDefaults()
  // Follows the reset, so that the reset can't undo it.
  vehicleDependentData.withHailGraphics = true
  startPage()
})
afterEach(() => vi.restoreAllMocks())

/**
 * The visibility property counts too, since preparePanel leaves a panel in the layout but
 * invisible.
 */
const isShown = (id: string): boolean => element(id).checkVisibility({ visibilityProperty: true })
const box = (id: string): DOMRect => element(id).getBoundingClientRect()

/** In a free rectangle that is 500 high. */
function show(values: Partial<LayoutValues>, width = 1200): void {
  // Values from an earlier call stay unless they are given again, so a second call without
  // selectedTab remains in the same tab. A currentGroup in the values wins over the 12.
  Object.assign(layoutData, { currentGroup: 12, ...values })
  const { windowWidth, windowHeight } = mainLayout
  mainLayout.resizeMainPanelSideBySide({
    left: 50,
    right: windowWidth - width - 50,
    top: windowHeight - 500,
    bottom: 0,
  })
}

// A third of 1200 is 400, less 4 for half the divider gives 396. For 1800 that would be 596, so
// the height of 500 limits it. Half of 1000 less 4 is 496, and the position stored for the zones
// doesn't count for hail. A stored 1500 is cut to 1000 - 7 = 993.
test.each<[Partial<LayoutValues>, width: number, position: number]>([
  [{ selectedTab: 'group' }, 1200, 396],
  [{ selectedTab: 'group' }, 1800, 500],
  [{ selectedTab: 'hail', sideBySideDividerPosZone: 100 }, 1000, 496],
  [{ selectedTab: 'hail', sideBySideDividerPosHail: 200 }, 1000, 200],
  [{ selectedTab: 'group', sideBySideDividerPosZone: 1500 }, 1000, 993],
])('%o in %i px', (values, width, position) => {
  show(values, width)
  const overview = box(values.selectedTab === 'hail' ? 'zidAdHailGraphics' : 'zidAdZoneMain')
  const [bar, group] = [box('zidAdSideBySideDivider'), box('zidAdMainGraphics')]
  expect([overview.width, overview.height, group.width]).toEqual([position, 464, width - position - 7])
  expect([bar.left, bar.right, bar.height]).toEqual([overview.right, group.left, 500])
})

test('the title opens the hail groups once, and forgets them in the group tab', () => {
  const openList = vi.spyOn(mainLayout, 'showConstGroupDropdown').mockReturnValue()
  // Only group 90 has a name, so 10001 falls back to the general title. The tags in the name must
  // show up as plain text.
  Object.assign(vehicleDependentData, { hailGroupIds: [90, 10_001], groupNamesById: { 90: 'Roof <b>' } })
  const title = element('zidAdSideTitleText')
  const controls = () => ['zidAdSideTitleDDArrow', 'zidAdSideHail', 'zidAdSideClose'].map(isShown)
  show({ selectedTab: 'hail', currentHailGroup: 10_001 })
  expect(title.textContent).toBe('Hail damage')
  show({ currentHailGroup: 90 })
  expect([title.textContent, controls()]).toEqual(['Roof <b>', [true, true, false]])
  title.click()
  element('zidAdSideTitleDDArrow').click()
  show({ selectedTab: 'group' })
  title.click()
  // One call from the title and one from the arrow, though the hail tab was laid out twice. The
  // last click on the title, in the group tab, adds none.
  expect(openList.mock.calls.map((call) => call[3])).toEqual([2, 2])
  expect([title.textContent, title.dataset.title, controls()]).toEqual(['Zones', '', [false, false, true]])
})

test('the tab that was left is hidden and told so; without a group no drawing stands at the right', () => {
  layoutData.selectedTab = 'maintenance'
  // Lays out the maintenance tab first, so that there is a visible panel to leave.
  mainLayout.resizePanels()
  const hidden = vi.fn()
  element('zidAdMaintenance').addEventListener('panelHide', hidden)
  show({ selectedTab: 'group', currentGroup: 0 })
  expect(hidden).toHaveBeenCalled()
  expect(['zidAdMaintenance', 'zidAdMainGraphics', 'zidAdSideBySideDividerHandle'].filter(isShown)).toEqual([])
})

test.each<[LayoutValues['sideBySideLeft'], zone: boolean, hail: boolean, edition: string, string]>([
  ['zone', false, true, 'pellucor', 'hail'],
  ['hail', true, false, 'morvatel', 'zone'],
  ['hail', true, true, 'pellucor', 'hail'],
  ['zone', false, false, 'pellucor', 'none'],
  ['none', true, true, 'pellucor', 'zone'],
  [null, true, true, 'morvatel', 'hail'],
])('the last choice %s, zones %s, hail %s, in %s', (recent, hasZones, withHailGraphics, productVariant, left) => {
  // The current choice is emptied, because it would win over the recent one that the cases set.
  Object.assign(layoutData, { sideBySideLeft: null, sideBySideLeftRecent: recent })
  graphicsData.zone = hasZones ? '<svg/>' : null
  vehicleDependentData.withHailGraphics = withHailGraphics
  Object.assign(configurationData, { productVariant })
  mainLayout.validateSideBySideType()
  expect(layoutData.sideBySideLeft).toBe(left)
})
