/*
 * Checks how changes and results spread from mainEventController to panels, drawings, the hosting
 * product and the configuration. Each test runs against a fresh set of spies from openCoordinator,
 * sets the shared data objects to the situation it needs and then counts calls. closeCoordinator
 * ends each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  answerDispatcher,
  closeCoordinator,
  openCoordinator,
  spyModule,
  type Spies,
} from '../../testing/coordinator.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { mainEventController } from '../mainEventController.ts'

let calculation: Spies
let groupGraphics: Spies

// The leading semicolon and the parentheses are needed because a line that starts with a brace
// would be read as a block, not as an assignment.
beforeEach(() => {
  ;({ calculation, groupGraphics } = openCoordinator())
})
afterEach(closeCoordinator)

test('a changed position is due for saving and shows in the drawings and the open table', () => {
  const [open, closed] = [spyModule('zod.presenter.damageScope'), spyModule('zod.presenter.manualTable')]
  layoutData.selectedTab = 'damageScope'
  mainEventController.positionsModified(true)
  expect(calculation.flagModified).toHaveBeenCalledExactlyOnceWith()
  expect(groupGraphics.updateHighlights).toHaveBeenCalledOnce()
  // Both tables are loaded, but only the one whose tab is selected may be redrawn, hence one call
  // and none.
  expect([open.updatePositions!.mock.calls.length, closed.updatePositions!.mock.calls.length]).toEqual([1, 0])
})

// The expected counts rest on 1234 and 1235 being loaded parts and 99 not. Zero stands for a side
// without a part, and one known side is enough.
test.each([
  [0, 0, 0],
  [99, 0, 0],
  [1234, 0, 1],
  [0, 1235, 1],
])('a change of the parts %i and %i refreshes the drawings %i times', (left, right, times) => {
  mainEventController.graphicalPositionModified(left, right)
  // The change is due for saving in all four cases, even where no drawing is refreshed.
  expect(calculation.flagModified).toHaveBeenCalledOnce()
  expect(groupGraphics.updateHighlights).toHaveBeenCalledTimes(times)
})

test('a new result reaches its panels on the web; the phone has a preview of its own', () => {
  const panels = ['calcResult', 'calcResultPositions', 'calcResultSummary', 'calcResultSticky', 'invalidProcesses']
  const spies = panels.map((name) => spyModule(`zod.presenter.${name}`).updateResult!)
  browserData.mobileMode = true
  mainEventController.updateResult()
  expect(spies.map((spy) => spy.mock.calls.length)).toEqual([0, 0, 0, 0, 0])
  browserData.mobileMode = false
  mainEventController.updateResult()
  // The spies keep counting through the test, so one call each also confirms that the phone's turn
  // added none.
  expect(spies.map((spy) => spy.mock.calls.length)).toEqual([1, 1, 1, 1, 1])
})

test('the hosting product hears of changes that are not being saved', () => {
  const host = new EventTarget()
  const heard = vi.fn()
  host.addEventListener('change', heard)
  // A plain EventTarget takes the place of the host element, so the event can be heard without a
  // real page.
  vi.stubGlobal('document', { getElementById: () => host })
  configurationData.zelkora = true
  mainEventController.updateButtons()
  expect(heard).not.toHaveBeenCalled()
  // Unsaved changes alone do not suffice: while a backend call is active the event is held back,
  // and it comes with the next button update after that.
  Object.assign(calculation, { unsavedModifications: true, activeBackendCall: true })
  mainEventController.updateButtons()
  expect(heard).not.toHaveBeenCalled()
  Object.assign(calculation, { activeBackendCall: false })
  mainEventController.updateButtons()
  expect(heard).toHaveBeenCalledOnce()
})

test('predefined manual positions are read again, and kept when that fails', async () => {
  const manualPositions = [{ lnr: 1, desc: 'Clean', rc: 'N' }]
  answerDispatcher({ reloadManualPositions: { manualPositions, manualCategories: [] } })
  mainEventController.reloadManualPositions()
  await vi.waitFor(() => expect(configurationData.manualPositions).toEqual(manualPositions))
  answerDispatcher({})
  mainEventController.reloadManualPositions()
  // The value must stay the same, so there is no change to wait for. A timer turn gives the
  // pending answer time to arrive before the comparison.
  await new Promise((resolve) => setTimeout(resolve))
  expect(configurationData.manualPositions).toEqual(manualPositions)
})
