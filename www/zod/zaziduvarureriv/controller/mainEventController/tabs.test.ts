/*
 * Checks how the coordinator chooses tabs, groups and results, with the modules around it replaced
 * by spies. Each test starts from a newly opened coordinator, sets the shared model objects
 * directly, calls one command and reads the same objects back. The phone's result is tested
 * through a promise that the test settles itself, so the state before and after the server's
 * answer can be told apart.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { closeCoordinator, openCoordinator, spyModule, type Spies } from '../../testing/coordinator.ts'
import { browserData } from '../../model/browserData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { ConstructionGroup } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { mainEventController } from '../mainEventController.ts'

let calculation: Spies
let groupGraphics: Spies

beforeEach(() => {
  ;({ calculation, groupGraphics } = openCoordinator())
  // Drawings exist for the groups 10 and 20; the tests below expect 10 to open when none is
  // chosen.
  graphicsData.groups = { 10: '<svg/>', 20: '<svg/>' }
})
afterEach(closeCoordinator)

/**
 * Keys count from 1 in the order of the marks. Words inside a mark set the properties: "zone" puts
 * the group into zone 3, "divergent" gives it a diversion, "hail" makes it a hail group. An empty
 * mark gives a plain group in zone 4.
 */
const groups = (...marks: string[]): ConstructionGroup[] =>
  marks.map((mark, index) => ({
    key: index + 1,
    name: mark,
    zones: mark.includes('zone') ? ['3-001'] : ['4-001'],
    ...(mark.includes('divergent') && { diversions: 1 }),
    ...(mark.includes('hail') && { isHail: true }),
  }))

// The columns are the groups, the number of positions for each group, the current zone and the
// expected key. In the divergent case the counts are 3, 5 and 9: group 3 has the most but lies
// behind the divergent group 2, which may itself be chosen. In the zone case group 1 has 9
// positions but lies outside zone 3, so group 3 wins with 2 against 1.
test.each([
  ['the group with most positions', groups('', '', ''), [1, 5, 2], null, 2],
  ['the first group while there are no positions', groups('', ''), [], null, 1],
  ['the earlier of two equal groups', groups('', '', ''), [1, 3, 3], null, 2],
  ['no group behind a divergent one', groups('', 'divergent', ''), [3, 5, 9], null, 2],
  ['a group of the current zone', groups('', 'zone', 'zone'), [9, 1, 2], 3, 3],
  ['no drawing of hail damage', groups('hail', ''), [9, 0], null, 2],
  ['0 without groups', [], [], null, 0],
])('the first group is %s', (_, constructionGroups, counts, zone, expected) => {
  vehicleDependentData.initializeData({ constructionGroups })
  // Turns the counts into lists by group key, so [1, 5, 2] gives group 2 five positions. An empty
  // list of counts leaves every group without an entry.
  positionsData.positionsByGroup = Object.fromEntries(
    counts.map((count, index) => [index + 1, Array.from({ length: count }, () => ({ type: 1 }))]),
  ) as never
  layoutData.currentZone = zone
  expect(mainEventController.selectFirstGroup()).toBe(expected)
})

test('a tab with drawings never opens empty', () => {
  // A negative number counts as no group, just like 0 or null.
  layoutData.currentGroup = -1
  mainEventController.switchToTab('group')
  expect(layoutData).toMatchObject({ selectedTab: 'group', currentGroup: 10 })
  expect(groupGraphics.display).toHaveBeenCalledWith(10, undefined)
  // A group that is already chosen has to survive the switch.
  layoutData.currentGroup = 20
  mainEventController.switchToTab('group')
  expect(layoutData.currentGroup).toBe(20)
})

test('the phone opens on the zones, or on a group of a vehicle without them', () => {
  browserData.mobileMode = true
  graphicsData.zone = '<svg/>'
  mainEventController.showFirstPage()
  expect(layoutData.selectedTab).toBe('zone')
  graphicsData.zone = null
  mainEventController.showFirstPage()
  expect(layoutData).toMatchObject({ selectedTab: 'group', currentGroup: 10 })
})

test('the Italian result and that of the maker take turns', () => {
  const { defaultCalculationResult: shown } = calculationResultData
  expect(shown).toBe('common')
  mainEventController.switchResultToItalia()
  expect(calculationResultData.currentCalculationResult).toBe('italyCommon')
  // The second switch must not add the prefix again: "italyCommon" is cut back to "Common" before
  // it is put on.
  mainEventController.switchResultToItalia()
  expect(calculationResultData.currentCalculationResult).toBe('italyCommon')
  mainEventController.switchResultToZAV()
  expect(calculationResultData.currentCalculationResult).toBe('common')
})

/** The phone with changes that no result has yet, and a server that answers when the test wants it to. */
function openPreview() {
  browserData.mobileMode = true
  calculation.uncalculatedModifications = true as never
  // Goes on at once and without an argument, which stands for a vehicle with no equipment left
  // open.
  calculation.handleModificationsOffline!.mockImplementation((proceed: () => void) => proceed())
  // Hands out resolve and reject, so a test can look at the page while the calculation is still
  // running.
  const answer = Promise.withResolvers<Record<string, unknown>>()
  const store = spyModule('zod.controller.mobileController', { isOffline: false })
  store.getCalcResultData!.mockReturnValue(answer.promise)
  return { answer, store, result: spyModule('zod.presenter.calcResult') }
}

test('the phone shows its result at once and fills it when it is calculated', async () => {
  const { answer, store, result } = openPreview()
  mainEventController.showCalcResultMobile()
  expect(layoutData.selectedTab).toBe('calcResult')
  expect(result.showThrobber).toHaveBeenCalled()
  answer.resolve({ stickyTotalNet: 12 })
  await vi.waitFor(() => expect(result.updateCalcPreview).toHaveBeenCalled())
  expect(calculationResultData.stickyTotalNet).toBe(12)
  expect(calculation.uncalculatedModifications).toBe(false)
  // The flag was cleared by the first answer, so this call asks the server for nothing. The forced
  // one below asks again although nothing has changed.
  mainEventController.showCalcResultMobile()
  expect(store.getCalcResultData).toHaveBeenCalledOnce()
  mainEventController.showCalcResultMobile(true)
  expect(store.getCalcResultData).toHaveBeenCalledTimes(2)
})

test('amounts that depend on equipment which the user has left open say so', async () => {
  const { answer } = openPreview()
  // The argument true reports that equipment is still open, which has to bring up the message
  // after the result.
  calculation.handleModificationsOffline!.mockImplementation((proceed: (isOpen: boolean) => void) => proceed(true))
  const dialogs = spyModule('zod.util.dialogHelper')
  mainEventController.showCalcResultMobile()
  answer.resolve({ hasCalcResult: true })
  await vi.waitFor(() => expect(dialogs.showMessage!.mock.lastCall?.[0]).toBe('vehicleRepair.message.equipmentOpen'))
})

test('a result is old again when something was changed while it was calculated', async () => {
  const { answer, result } = openPreview()
  mainEventController.showCalcResultMobile()
  // Set between the request and its answer, this stands for a change made meanwhile. The amounts
  // still arrive, but the flag stays set and hasCalcResult ends as false although the answer said
  // true.
  calculation.uncalculatedModifications = true as never
  answer.resolve({ hasCalcResult: true, stickyTotalNet: 12 })
  await vi.waitFor(() => expect(result.updateCalcPreview).toHaveBeenCalled())
  expect([calculation.uncalculatedModifications, calculationResultData.hasCalcResult]).toEqual([true, false])
})

test('a failed calculation ends the wait, tells the user and stays due', async () => {
  const { answer, result } = openPreview()
  const { showMessage } = spyModule('zod.util.dialogHelper')
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  mainEventController.showCalcResultMobile()
  answer.reject('Error invoking service getCalculationPreview')
  await vi.waitFor(() => expect(showMessage).toHaveBeenCalled())
  expect(result.updateCalcPreview).toHaveBeenCalled()
  // Still set, so the next opening of the result tries again.
  expect(calculation.uncalculatedModifications).toBe(true)
})

test('without a connection the result stays closed, and the user is told why', async () => {
  const { store } = openPreview()
  const { showMessage } = spyModule('zod.util.dialogHelper')
  store.isOffline = true as never
  // Even a forced call must stop at the connection check, before the tab is switched or the server
  // asked.
  mainEventController.showCalcResultMobile(true)
  expect(store.getCalcResultData).not.toHaveBeenCalled()
  expect(layoutData.selectedTab).toBeNull()
  await vi.waitFor(() => expect(showMessage).toHaveBeenCalledOnce())
})
