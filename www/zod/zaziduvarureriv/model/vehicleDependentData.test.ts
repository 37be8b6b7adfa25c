/*
 * Checks how the construction groups of a vehicle are sorted into hail groups, names and zones
 * when initializeData runs, and what the lookups then answer. Each test passes its own list, whose
 * order matters for some results.
 */
import { beforeEach, expect, test } from 'vitest'
import { vehicleDependentData } from './vehicleDependentData.ts'

const group = (key: number, more: object = {}) => ({ key, name: `group ${key}`, ...more })

beforeEach(() => vehicleDependentData.resetToDefaults())

test('hail groups, groups of other variants and groups without zone each find their place', () => {
  const constructionGroups = [
    group(0),
    group(55, { isHail: true, zones: ['3-1'] }),
    group(10000),
    group(19999),
    group(20000),
    group(60, { diversions: [1], zones: ['3-1'] }),
    group(70),
    group(71, { zones: [] }),
  ]
  vehicleDependentData.initializeData({ constructionGroups })
  expect(vehicleDependentData.hailGroupIds).toEqual([55, 10000, 19999])
  expect(Object.keys(vehicleDependentData.groupNamesById)).toEqual(['55', '60', '70', '71'])
  expect(vehicleDependentData.getGroupsForZone(3)).toEqual([group(70)])
  // Group 0 counts as hail without being in hailGroupIds, and 55 only through its flag.
  expect([0, 55, 10000, 19999, 20000, 70].map(vehicleDependentData.isHailGroup)).toEqual([
    true,
    true,
    true,
    true,
    false,
    false,
  ])
})

// Sort number 5 becomes "005" and comes before "099". Keys 42 and 1042 share the last three
// digits, so the second is stored as "005-042-1042" instead of replacing the first.
test('the groups of a zone come by sort number and key, then those of every zone', () => {
  const constructionGroups = [
    group(12, { zones: ['3-99', '4-1'] }),
    group(90),
    group(7, { zones: ['3-99'] }),
    group(42, { zones: ['3-5'] }),
    group(1042, { zones: ['3-5'] }),
  ]
  vehicleDependentData.initializeData({ constructionGroups })
  expect(vehicleDependentData.getGroupsForZone('3').map(({ key }) => key)).toEqual([42, 1042, 7, 12, 90])
  expect(vehicleDependentData.groupsByZone[3]).toHaveProperty('005-042')
  expect(vehicleDependentData.isGroupInZone(4, 12)).toBe(true)
  expect(vehicleDependentData.isGroupInZone(4, 7)).toBe(false)
  // Zone 9 has no groups of its own, but 90 names no zones and so belongs to every one.
  expect(vehicleDependentData.isGroupInZone(9, 90)).toBe(true)
  expect(vehicleDependentData.isValidGroup('12')).toBe(true)
})

test('the first group of a part goes by the order of the vehicle', () => {
  vehicleDependentData.initializeData({ constructionGroups: [group(5, { isHail: true }), group(9), group(2)] })
  // 9 precedes 2 in the vehicle's list, whatever the order in constGrps; 5 is passed over as hail.
  expect(vehicleDependentData.getFirstGroupForPart({ constGrps: [2, 5, 9] })).toBe(9)
  expect(vehicleDependentData.getFirstGroupForPart({ constGrps: [5, 8] })).toBeNull()
})
