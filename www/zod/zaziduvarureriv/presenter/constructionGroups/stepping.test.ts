/*
 * Checks the step from one construction group to its neighbours, and the counts that decide
 * whether the skip buttons are shown. A case writes its groups, zone and current group into the
 * shared model objects, and the presenter reads them from there. Those objects outlive a test, so
 * both are reset before each one.
 */
import { beforeEach, expect, test } from 'vitest'
import { layoutData } from '../../model/layoutData.ts'
import type { ConstructionGroup } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { constructionGroups } from '../constructionGroups.ts'

const group = (key: number, zones?: string[]): ConstructionGroup => ({ key, name: `group ${key}`, zones })
/**
 * Keys 10 to 12 belong to zone 1; the digit before the dash names the zone.
 */
const zone1 = [10, 11, 12].map((key) => group(key, [`1-${key}`]))

function openVehicle(groups: ConstructionGroup[], currentZone: number | null, currentGroup: number): void {
  vehicleDependentData.constructionGroups = groups
  vehicleDependentData.initializeGroups()
  Object.assign(layoutData, { currentZone, currentGroup })
}

beforeEach(() => {
  layoutData.resetToDefaults()
  vehicleDependentData.resetToDefaults()
})

/**
 * No flag marks these two as hail, so they are recognised by their keys alone.
 */
const hail = [group(10000), group(10001)]
test.each<[string, ConstructionGroup[], zone: number | null, current: number, before: number, after: number]>([
  ['steps through the zone', [...zone1, group(20, ['2-1'])], 1, 11, 10, 12],
  ['goes round the ends', zone1, 1, 12, 11, 10],
  ['begins at the ends when the group is elsewhere', [...zone1, group(20, ['2-1'])], 1, 20, 12, 10],
  ['steps through the vehicle without a zone', [...zone1, group(20, ['2-1'])], null, 12, 11, 20],
  ['leaves hail groups out', [group(10), group(11), ...hail], null, 11, 10, 10],
  ['leaves hail groups out on the way back, too', [group(10), group(11), ...hail], null, 10, 11, 11],
])('the title %s', (_, groups, zone, current, before, after) => {
  openVehicle(groups, zone, current)
  // From 12 in zone 1, a step back gives 11 and a step on goes round the end to 10.
  expect([-1, 1].map((places) => constructionGroups.getSkipGroup(places as -1 | 1)?.key)).toEqual([before, after])
})

test('there is no next group without groups', () => {
  openVehicle([], null, 0)
  expect(constructionGroups.getSkipGroup(1)).toBeUndefined()
})

test('groups are counted in the zone, hail groups in the vehicle', () => {
  // The members are taken out of their object, so they have to work without `this`.
  const { FILTER_ALL, FILTER_NORMAL, FILTER_HAIL, getGroupCount, shouldShowGroupSkipButtons } = constructionGroups
  const counts = (): unknown[] => [
    ...[FILTER_ALL, FILTER_NORMAL, FILTER_HAIL].map(getGroupCount),
    shouldShowGroupSkipButtons(),
  ]
  const groups = [...zone1, group(20, ['2-1']), ...hail]
  openVehicle(groups, null, 10)
  // Zone 1 has three groups, zone 2 one, and two are hail. Without a zone the buttons stay away
  // despite four normal groups.
  expect(counts()).toEqual([6, 4, 2, false])
  openVehicle(groups, 1, 10)
  expect(counts()).toEqual([3, 3, 2, true])
  openVehicle(groups, 2, 10)
  expect(counts()).toEqual([1, 1, 2, false])
})
