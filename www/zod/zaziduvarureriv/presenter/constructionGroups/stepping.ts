/*
 * Tells which construction groups are in view, how many a filter leaves, and which one lies a step
 * from the current one. The members call each other through the shared `constructionGroups`
 * object, so they work only once they have been merged into it. Zone, group and vehicle are read
 * from the models anew at each call, and nothing is written back.
 */
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { ConstructionGroup, GroupKey } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { constructionGroups, type ConstructionGroups } from './types.ts'

/** The page may have been called with a group as text. */
export const isSameGroup = (one: GroupKey | string, other: GroupKey | string): boolean => String(one) === String(other)

/** The groups of the zone, or of the vehicle while no zone is chosen. */
export const groupsInView = (): ConstructionGroup[] =>
  layoutData.currentZone === null
    ? (vehicleDependentData.constructionGroups ?? [])
    : vehicleDependentData.getGroupsForZone(layoutData.currentZone)

const isHail = ({ isHail: flag, key }: ConstructionGroup): boolean =>
  Boolean(flag) || key >= configurationData.firstHailGroup

export const stepping = {
  // Hail groups are counted for the whole vehicle, whatever the zone; the other filters count what
  // is in view.
  getGroupCount(filter) {
    const { hailGroups, hailGroupIds } = vehicleDependentData
    if (filter === constructionGroups.FILTER_HAIL) return hailGroups.length
    const groups = groupsInView()
    return filter === constructionGroups.FILTER_NORMAL
      ? groups.filter(({ key }) => !hailGroupIds.includes(key)).length
      : groups.length
  },

  shouldShowGroupSkipButtons: () =>
    layoutData.currentZone !== null && constructionGroups.getGroupCount(constructionGroups.FILTER_NORMAL) > 1,

  getSkipGroup(places) {
    const groups = groupsInView()
    // A current group that the list lacks has index -1: a step on gives 0, the first group, and a
    // step back gives -2, which becomes the last.
    let index = constructionGroups.getIndexOfCurrentGroup(groups) + places
    if (index >= groups.length) index = 0
    if (index < 0) index = groups.length - 1
    return groups[constructionGroups.skipHailGroupsForGetSkipGroup(groups, index, places)]
  },

  getIndexOfCurrentGroup: (groups) => groups.findIndex(({ key }) => isSameGroup(key, layoutData.currentGroup)),

  // Relies on hail groups standing behind the others. With 10, 11, 10000 and 10001, a step back
  // from 10 arrives at index 3 and walks down to 1, which is group 11.
  skipHailGroupsForGetSkipGroup(groups, index, places) {
    const isHailAt = (place: number): boolean => groups[place] !== undefined && isHail(groups[place])
    if (!isHailAt(index)) return index
    if (places > 0) return 0
    let place = index
    while (place > 0 && isHailAt(place)) place--
    return place
  },
} satisfies Partial<ConstructionGroups>
