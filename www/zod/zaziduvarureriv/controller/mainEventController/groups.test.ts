/*
 * Tests the selection of groups from the controller down to the call that displays the drawing.
 * Layout and presenters are spies, while the models hold real data that the tests fill and
 * inspect. For the device, a test decides when each group arrives and can thus mix up the order of
 * answers; for the web, the server's answer and the files are prepared beforehand. Each test
 * begins on the zone tab with a fresh coordinator.
 */
import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import {
  answerDispatcher,
  closeCoordinator,
  openCoordinator,
  spyModule,
  type Spies,
} from '../../testing/coordinator.ts'
import { graphical, loadPositions } from '../../testing/positions.ts'
import { use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData, type Tab } from '../../model/layoutData.ts'
import type { GroupKey } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { mainEventController } from '../mainEventController.ts'

let layout: Spies
let groupGraphics: Spies
let shown: Mock<() => void>

beforeEach(() => {
  ;({ layout, groupGraphics } = openCoordinator())
  shown = vi.fn()
  // The spy has to change the tab, because showGroup looks at it when a group arrives. If it
  // stayed at "zone", the drawing would be displayed but the callback would not run.
  layout.showConstructionGroup!.mockImplementation(() => (layoutData.selectedTab = 'group'))
  layoutData.selectedTab = 'zone'
})
afterEach(closeCoordinator)

/**
 * The groups passed to the presenter, in the order of the calls.
 */
const displayed = (): unknown[] => groupGraphics.display!.mock.calls.map(([group]) => group)
/**
 * A timer fires after the waiting promise callbacks have run, so the chains in loadGroup and
 * showGroup are through by then.
 */
const settle = (): Promise<void> => new Promise((resolve) => setTimeout(resolve))

/** The groups as the device keeps them; each is read when the test hands it out. */
function openDevice() {
  browserData.mobileMode = true
  const requests = new Map<GroupKey, PromiseWithResolvers<unknown>>()
  const getGroupData = vi.fn((_folder: string, group: GroupKey) => {
    // A second request for the same group replaces the first one in the map. A test that needs the
    // older one must take it out before.
    requests.set(group, Promise.withResolvers())
    return requests.get(group)!.promise
  })
  const getGraphicsId = (key: string): string => `${key}_en`
  spyModule('zod.controller.mobileController', { vehicleKey: '1-2', getGraphicsId, getGroupData })
  const handOut = async (group: GroupKey): Promise<void> => {
    // The part number is ten times the group, so group 10 brings part 100.
    const parts = [{ dvnLeft: group * 10, descId: 1, constGrps: [group] }]
    requests.get(group)!.resolve({ parts, entries: { 101: [] }, positions: {}, graphics: `<svg id="${group}"/>` })
    await settle()
  }
  return { getGroupData, requests, handOut }
}

test('a group is read from the device once, then shown with its parts', async () => {
  const { getGroupData, handOut } = openDevice()
  mainEventController.constructionGroupSelected(10, 100, null, shown)
  // The second selection finds the request pending and joins it.
  mainEventController.constructionGroupSelected(10, 100, null, shown)
  expect(groupGraphics.showWaitScreen).toHaveBeenCalledWith(10)
  expect([displayed(), shown.mock.calls.length]).toEqual([[], 0])
  await handOut(10)
  // The folder is made from the vehicle key "1-2", which getGraphicsId turns into "1-2_en".
  expect(getGroupData).toHaveBeenCalledExactlyOnceWith('graphics_1-2_en', 10)
  expect(groupGraphics.display).toHaveBeenCalledWith(10, 100)
  expect(shown).toHaveBeenCalled()
  expect(selectablePartsData).toMatchObject({ partsByDvn: { 100: {} }, entriesByGroup: { 10: { 101: [] } } })
})

test('of several groups on their way only the one chosen last is shown', async () => {
  const { handOut } = openDevice()
  mainEventController.constructionGroupSelected(10, null, null, shown)
  mainEventController.constructionGroupSelected(20)
  // The answers come in reverse order: when group 10 arrives, 20 is the current group, so neither
  // the drawing nor the callback of 10 is due.
  await handOut(20)
  await handOut(10)
  expect([displayed(), shown.mock.calls.length]).toEqual([[20], 0])
  // The late group is stored all the same, since other groups were dropped before it arrived.
  expect(graphicsData.groups[10]).toContain('10')
})

test('a group that arrives late keeps nobody waiting who has opened another vehicle since', async () => {
  const { getGroupData, requests, handOut } = openDevice()
  mainEventController.constructionGroupSelected(10)
  const former = requests.get(10)!
  // Another element means another drawing area, which makes the first selection unwanted although
  // the group number is the same.
  groupGraphics.element = {} as never
  // The key changes the folder and with it the place of the request, so group 10 is read again
  // instead of joining the former request.
  use('zod.controller.mobileController').vehicleKey = '3-4'
  mainEventController.constructionGroupSelected(10)
  expect(getGroupData).toHaveBeenLastCalledWith('graphics_3-4_en', 10)
  // The failure removes the pending entry of the former vehicle and leaves that of the new one
  // alone.
  former.reject(new Error('Another vehicle'))
  await settle()
  await handOut(10)
  expect(displayed()).toEqual([10])
})

test('a group that arrives late takes nobody away from another tab', async () => {
  const { handOut } = openDevice()
  mainEventController.constructionGroupSelected(10, null, null, shown)
  // The user leaves while the group is on its way.
  layoutData.selectedTab = 'damageScope'
  // Forgets the call made when loading began, so that the last check sees calls made after the
  // arrival.
  layout.showConstructionGroup!.mockClear()
  await handOut(10)
  // The drawing is made ready for the return to its tab, but the callback does not run.
  expect([displayed(), shown.mock.calls.length]).toEqual([[10], 0])
  expect(layout.showConstructionGroup).not.toHaveBeenCalled()
})

test('a device keeps only the current group and the parts with positions, on both sides', async () => {
  const { handOut } = openDevice()
  loadPositions(graphical(1234, 'E'))
  // Group 20 is neither current nor a hail group, so it is dropped before group 10 is read.
  graphicsData.groups = { 20: '<svg/>' }
  mainEventController.constructionGroupSelected(10)
  await handOut(10)
  expect(Object.keys(graphicsData.groups)).toEqual(['10'])
  // Part 100 came with group 10, 1234 has a position, and 1235 is its other side.
  expect(Object.keys(selectablePartsData.partsByDvn)).toEqual(['100', '1234', '1235'])
})

test('the web loads a group from the server, or from the files that it names', async () => {
  const parts = [{ dvnLeft: 100, descId: 1 }]
  const maps = { entriesByGroup: { 10: { 101: [] } }, positionsByGroup: { 10: {} } }
  // The parts are in the answer itself, so no file is read.
  answerDispatcher({ getGroupData: { ...maps, selectablePartsData: parts, groupGraphic: '<svg id="10"/>' } })
  mainEventController.constructionGroupSelected(10)
  await vi.waitFor(() => expect(displayed()).toEqual([10]))
  expect(selectablePartsData.partsByDvn[100]).toBeDefined()

  // The keys serve as addresses: "e" for the entries, "p" for the positions and "g" for the
  // drawing.
  const files: Record<string, string> = { e: '{"7":[{"desc":"{5|Lamp}"}]}', p: '{"55":["7"]}', g: '<svg id="20"/>' }
  // Serves JSON files and images alike, as both are asked for with an id, an address and a
  // callback.
  const read = (
    id: unknown,
    address: string,
    callback: (contents: string, error: unknown, id: unknown) => void,
  ): void => callback(files[address]!, undefined, id)
  layout.loadCdnData!.mockImplementation(read)
  layout.loadImage!.mockImplementation(read)
  selectablePartsData.translations = { 5: 'Lampe' }
  // Without selectablePartsData the answer is taken as a list of addresses. Part 55 gets its price
  // from the delta.
  answerDispatcher({
    getGroupData: { entriesByGroup: 'e', positionsByGroup: 'p', groupGraphic: 'g', delta: { 55: { price: 3 } } },
  })
  mainEventController.constructionGroupSelected(20)
  await vi.waitFor(() => expect(displayed()).toEqual([10, 20]))
  expect(selectablePartsData.entriesByGroup[20]![7]![0]!.desc).toBe('Lampe')
  expect(selectablePartsData.partsByDvn[55]!.price).toBe(3)
  expect(graphicsData.groups[20]).toBe(files.g)
})

test('a group that is in memory is shown at once', () => {
  graphicsData.groups = { 10: '<svg/>' }
  mainEventController.constructionGroupSelected(10, 55, null, shown)
  expect(groupGraphics.display).toHaveBeenCalledWith(10, 55)
  expect(shown).toHaveBeenCalledOnce()
  // No wait screen, because the callback has already run when the selection returns.
  expect(groupGraphics.showWaitScreen).not.toHaveBeenCalled()
})

test('hail drawings that came with the start are shown on their own tab', () => {
  vehicleDependentData.initializeData({ constructionGroups: [{ key: 10000, name: 'Hail', isHail: true }] })
  const hail = spyModule('zod.presenter.hailGraphics')
  mainEventController.constructionGroupSelected(10000, null, null, shown)
  // The hail group has a field of its own, and currentGroup stays at 0.
  expect(layoutData).toMatchObject({ selectedTab: 'hail', currentHailGroup: 10000, currentGroup: 0 })
  // No drawing is put into graphicsData here; the group is shown at once as one of those that come
  // with the start.
  expect(hail.display).toHaveBeenCalledWith(10000)
  expect(shown).toHaveBeenCalledOnce()
})

test('the group may be found by its part', () => {
  graphicsData.groups = { 20: '<svg/>' }
  // Part 8 points to group 99, which has no name, and part 9 is unknown. Neither selects anything,
  // so part 7 with group 20 is left.
  selectablePartsData.partsByDvn = { 7: { dvnLeft: 7, constGrp: 20 }, 8: { dvnLeft: 8, constGrp: 99 } }
  for (const dvn of [8, 9, 7]) mainEventController.constructionGroupSelected(null, dvn)
  expect(groupGraphics.display).toHaveBeenCalledExactlyOnceWith(20, 7)
})

test('a zone opens with the wanted group, or with its first one', () => {
  graphicsData.groups = { 1: '<svg/>', 2: '<svg/>', 3: '<svg/>' }
  vehicleDependentData.initializeData({
    constructionGroups: [
      { key: 1, name: 'Roof', zones: ['4-001'] },
      { key: 2, name: 'Door', zones: ['3-002'] },
      { key: 3, name: 'Wing', zones: ['3-001'] },
    ],
  })
  // Group 2 lies in zone 3 and is taken as wanted.
  mainEventController.showZoneConstructionGroups(3, 2)
  // Group 1 lies in zone 4, so the first group of zone 3 opens instead. That is group 3 with
  // "3-001", although group 2 with "3-002" stands before it in the list.
  mainEventController.showZoneConstructionGroups(3, 1)
  expect(displayed()).toEqual([2, 3])
})

// The number says how often the small-screen list is toggled, and the last value is the state of
// constructionGroupsHidden afterwards. The flag starts as true, so it changes in the first case
// alone.
test.each<[string, isNarrow: boolean, tab: Tab, opened: number, isHidden: boolean]>([
  ['beside the drawing', false, 'group', 0, false],
  ['over it where there is no room', true, 'group', 1, true],
  ['over a tab without drawings', false, 'damageScope', 1, true],
])('the groups open %s', (_, isNarrow, selectedTab, opened, isHidden) => {
  layout.isTooNarrowForGroups!.mockReturnValue(isNarrow)
  layoutData.selectedTab = selectedTab
  mainEventController.toggleConstGroups()
  expect(layout.toggleConstructionGroupsSmallScreen).toHaveBeenCalledTimes(opened)
  expect(layoutData.constructionGroupsHidden).toBe(isHidden)
})
