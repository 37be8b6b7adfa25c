/*
 * Runs the layout rules against given window sizes and checks what they leave in `layoutData` or
 * return. The first table writes start values and a window size into the shared objects, calls
 * `checkLimits` and compares the fields, with many rows standing just on one side of a border. The
 * later tables prepare the same objects for `startTab` and `isSideBySideByDefault`. As the rules
 * work on shared state, the model objects go back to their defaults before each case.
 */
import { beforeEach, expect, test } from 'vitest'
import { configurationData } from '../../model/configurationData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData, type LayoutValues, type Tab } from '../../model/layoutData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { mainLayout } from '../mainLayout.ts'
import { isSideBySideByDefault, startTab } from './layoutPass.ts'

// `mainLayout` is not reset, so a window size outlives its case; a case that depends on the size
// has to set it.
beforeEach(() => {
  for (const data of [layoutData, configurationData, graphicsData, vehicleDependentData]) data.resetToDefaults()
})

/**
 * A row names only the fields that matter to it; the others keep their defaults.
 */
type Layout = Partial<LayoutValues>

// A window 639 wide leaves 639 - 400 = 239 pixels for the result, one less than the 240 it needs;
// 900 - 400 = 500 cuts a wish of 600 down. For the groups the default result width of 300 counts
// too: 999 - 300 = 699 is below 700, 1000 - 300 is just enough.
test.each<[string, width: number, height: number, before: Layout, after: Layout]>([
  ['a wide and low window has no title bar', 1001, 999, {}, { hideTitleBar: true }],
  ['a narrower one has it', 1000, 999, {}, { hideTitleBar: false }],
  ['a higher one has it', 1001, 1000, {}, { hideTitleBar: false }],
  ['the Swiss variant always has it', 1001, 999, { customForCH: true }, { hideTitleBar: false }],

  ['a small window has no room for the result', 999, 499, {}, { calcResultDisplayed: false }],
  ['a higher one has', 999, 500, {}, { calcResultDisplayed: true }],
  ['a narrow one gets no sliver of it', 639, 800, {}, { calcResultDisplayed: false, calcResultWidth: 300 }],
  ['the app shows no result at the side', 1200, 800, { isMobile: true }, { calcResultDisplayed: false }],
  ['400 pixels stay beside the result', 900, 700, { calcResultWidth: 600 }, { calcResultWidth: 500 }],
  [
    'without them the result is not shown and keeps its width',
    400,
    700,
    { calcResultWidth: 300 },
    { calcResultDisplayed: false, calcResultWidth: 300 },
  ],
  [
    'positions leave a low window',
    1400,
    599,
    { calcResultPositionsBottom: true },
    { calcResultPositionsBottom: false },
  ],
  [
    'positions stay beside a wide result',
    2000,
    900,
    { calcResultPositionsBottom: true, calcResultWidth: 1000 },
    { calcResultPositionsBottom: false },
  ],
  [
    'the band of positions is not too low',
    1400,
    900,
    { calcResultPositionsBottom: true, calcResultSummaryBottomHeight: 50 },
    { calcResultPositionsBottom: true, calcResultSummaryBottomHeight: 120 },
  ],
  [
    'the summary is not too high',
    1400,
    900,
    { calcResultSummarySideHeight: 700 },
    { calcResultSummarySideHeight: 400 },
  ],

  [
    'in a tiny window a button opens the groups',
    399,
    399,
    {},
    { constructionGroupsFullscreenBtn: true, constructionGroupsHidden: true, constructionGroupsHiddenZone: true },
  ],
  ['a higher one needs no button', 399, 400, {}, { constructionGroupsFullscreenBtn: false }],
  [
    'beside the result the groups need 700 pixels',
    999,
    800,
    { constructionGroupsHidden: false },
    { constructionGroupsHidden: true, constructionGroupsTopZone: true },
  ],
  [
    'with them they stay',
    1000,
    800,
    { constructionGroupsHidden: false },
    { constructionGroupsHidden: false, constructionGroupsTopZone: false },
  ],
  [
    'shown groups are not too narrow',
    1400,
    800,
    { constructionGroupsHidden: false, constructionGroupsSideWidth: 250 },
    { constructionGroupsSideWidth: 300 },
  ],
  [
    'hidden groups keep their width',
    1400,
    800,
    { constructionGroupsSideWidth: 650 },
    { constructionGroupsSideWidth: 650 },
  ],

  ['a phone has the images below the drawing', 599, 800, { imageGalleryPos: 'left' }, { imageGalleryPos: 'bottom' }],
  ['or above it', 599, 800, { imageGalleryPos: 'top' }, { imageGalleryPos: 'top' }],
  ['a tablet has them at a side', 600, 800, { imageGalleryPos: 'left' }, { imageGalleryPos: 'left' }],
])('%s', (_, width, height, before, after) => {
  // `before` comes last, so a row can override both values. On the zone tab, groups at the top
  // would escape the limit on their side width.
  Object.assign(layoutData, { calcResultVisible: true, selectedTab: 'group' } satisfies Layout, before)
  Object.assign(mainLayout, { windowWidth: width, windowHeight: height })
  mainLayout.checkLimits()
  expect(layoutData).toMatchObject(after)
})

// In the table above this size rules the result out. Variant and layout type lift that condition,
// but not the least width: 999 - 400 = 599 still has to reach 240.
test('where the preview is always visible, a small window shows it too', () => {
  configurationData.productVariant = 'solvenra'
  Object.assign(layoutData, { calcResultVisible: true, zidadUserLayoutType: 3 })
  Object.assign(mainLayout, { windowWidth: 999, windowHeight: 499 })
  mainLayout.checkLimits()
  expect(layoutData.calcResultDisplayed).toBe(true)
})

// A chosen group wins over hail and zone drawings. Group 0 leads to hail where there are such
// drawings, `null` to the zones in spite of them.
test.each<[Tab, group: number | null, hail: boolean, zone: string | null]>([
  ['group', 12, true, '<svg/>'],
  ['hail', 0, true, '<svg/>'],
  ['zone', 0, false, '<svg/>'],
  ['zone', null, true, '<svg/>'],
  ['group', 0, false, null],
])('the start tab is %s for group %s, hail drawings: %s, zone drawing: %s', (tab, group, withHail, zone) => {
  Object.assign(layoutData, { currentGroup: group })
  vehicleDependentData.withHailGraphics = withHail
  graphicsData.zone = zone
  expect(startTab()).toBe(tab)
})

test.each<[boolean, string, right: number, Layout]>([
  [false, 'a group with 1000 pixels', 200, { selectedTab: 'group' }],
  [true, 'a group with more', 199, { selectedTab: 'group' }],
  [false, 'a group whose overview was closed', 0, { selectedTab: 'group', sideBySideEnabledZone: false }],
  [true, 'hail with a group', 900, { selectedTab: 'hail', currentGroup: 12 }],
  [false, 'hail without a group', 0, { selectedTab: 'hail', currentGroup: 0 }],
  [false, 'the zones', 0, { selectedTab: 'zone' }],
])('two drawings side by side: %s for %s', (expected, _, right, layout) => {
  // With this width `right` decides what is free: 1200 - 200 = 1000 is too little for a group,
  // 1200 - 199 = 1001 is enough. Hail beside a group is accepted with only 300 left.
  mainLayout.windowWidth = 1200
  Object.assign(layoutData, layout)
  expect(isSideBySideByDefault({ top: 0, bottom: 0, left: 0, right })).toBe(expected)
})
