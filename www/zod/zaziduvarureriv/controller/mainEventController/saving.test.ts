/*
 * Checks what happens to typed input when a calculation is saved, submitted or left, on the web,
 * on the phone and inside the hosting product. The spies for layout, calculation, store and table
 * are set up anew before each test, with the damage scope open and its input accepted. Tests then
 * switch to refused input, another tab or another mode and look at which save was reached and
 * whether the callback ran.
 */
import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import { closeCoordinator, openCoordinator, spyModule, type Spies } from '../../testing/coordinator.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { mainEventController } from '../mainEventController.ts'

let layout: Spies
let calculation: Spies
let store: Spies
let table: Spies
let done: Mock

/** The damage scope is open, and takes or refuses what was typed. */
const typeInto = (isValid: boolean): Mock => table.saveModifications!.mockReturnValue(isValid)

beforeEach(() => {
  ;({ layout, calculation } = openCoordinator())
  // The contract id turns up again as part of the storage key 'process_4711' that the phone test
  // expects.
  store = spyModule('zod.controller.mobileController', { contractId: 4711 })
  // Storing returns a promise in real use too, so the spy resolves by default. The failure test
  // replaces this with a rejection.
  store.saveModificationsForOffline!.mockResolvedValue(undefined)
  table = spyModule('zod.presenter.damageScope')
  layoutData.selectedTab = 'damageScope'
  done = vi.fn()
  typeInto(true)
})
afterEach(closeCoordinator)

test('a save takes over the input of the tab as one change, then goes to the server', () => {
  expect(mainEventController.save(done)).toBe(true)
  const order = [calculation.startSaveBatch!, table.saveModifications!, calculation.endSaveBatch!, calculation.save!]
  // The call order numbers are counted across all spies, so they can be compared with each other.
  // If sorting leaves them unchanged, the batch was opened, the input taken over, the batch closed
  // and the save started in just this order.
  const calls = order.map((spy) => spy.mock.invocationCallOrder[0]!)
  expect(calls).toEqual(calls.toSorted((a, b) => a - b))
  expect(calculation.save).toHaveBeenCalledWith(done)
})

test('the result is calculated anew when it is saved from its own tab', () => {
  layoutData.selectedTab = 'calcResult'
  mainEventController.save(done)
  expect(calculation.recalculate).toHaveBeenCalledWith(true, done)
  expect(calculation.save).not.toHaveBeenCalled()
})

test('refused input is not saved, and a calculation for viewing never is', () => {
  typeInto(false)
  expect(mainEventController.save(done)).toBe(false)
  configurationData.readOnly = true
  // Refused input gives false, but a read-only calculation gives undefined, so callers can tell
  // the two apart.
  expect(mainEventController.save(done)).toBeUndefined()
  mainEventController.submit(done)
  // The callback runs even though nothing is saved: once for the refused save, once for the
  // read-only save and once for the read-only submit.
  expect(done).toHaveBeenCalledTimes(3)
  expect([calculation.save!.mock.calls, calculation.submit!.mock.calls]).toEqual([[], []])
})

test.each([
  ['web', false, 'saveModifications'],
  ['phone', true, 'saveModificationsMobile'],
] as const)('on the %s cost rates are saved before the calculation', async (_, mobileMode, operation) => {
  browserData.mobileMode = mobileMode
  layoutData.selectedTab = 'activityRelatedData'
  const costRates = spyModule('zod.presenter.activityRelatedData')
  costRates.hasModifications!.mockReturnValue(true)
  // The same test covers both targets, the offline store on the phone and the server save on the
  // web.
  const saved = mobileMode ? store.saveModificationsForOffline : calculation.save
  mainEventController.save(done)
  expect(costRates[operation]).toHaveBeenCalledOnce()
  expect(saved).not.toHaveBeenCalled()
  // The save puts its continuation into afterSaveCallback. Calling it by hand plays the moment
  // when the cost rates are stored, and only then may the positions follow.
  costRates.afterSaveCallback!()
  expect(saved).toHaveBeenCalledOnce()
})

test('the phone closes after its changes are stored', async () => {
  browserData.mobileMode = true
  mainEventController.backMobile()
  expect(layout.showWaitScreen).toHaveBeenCalled()
  // Closing comes after the asynchronous store, so the test has to wait for it instead of checking
  // at once.
  await vi.waitFor(() => expect(store.close).toHaveBeenCalledWith(true))
  expect(store.saveModificationsForOffline).toHaveBeenCalledWith('process_4711')
  expect(layout.hideWaitScreen).toHaveBeenCalled()
  // With this setting the same way back closes with false instead of true.
  layoutData.customForCH = true
  mainEventController.backMobile()
  await vi.waitFor(() => expect(store.close).toHaveBeenLastCalledWith(false))
})

test('the phone stays open with what could not be stored or has errors', async () => {
  browserData.mobileMode = true
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { showMessage } = spyModule('zod.util.dialogHelper')
  // This rejection must lead to a message and a hidden wait screen, while the phone stays open.
  store.saveModificationsForOffline!.mockRejectedValue('Disk full')
  mainEventController.backMobile()
  await vi.waitFor(() => expect(showMessage).toHaveBeenCalledWith('common.message.saveError', expect.anything()))
  expect(layout.hideWaitScreen).toHaveBeenCalled()
  typeInto(false)
  mainEventController.backMobile()
  // The one call is the failed attempt from before. Refused input does not reach the store at all.
  expect(store.saveModificationsForOffline).toHaveBeenCalledOnce()
  expect(store.close).not.toHaveBeenCalled()
})

test('leaving the page waits for the last save, and not for refused input', () => {
  mainEventController.submit(done, { recalculate: true, trigger: 'next', fullCalculation: true })
  // The options are spread over single arguments, with the trigger 'next' in fourth place.
  expect(calculation.submit).toHaveBeenCalledWith(done, true, true, 'next', true)
  // The spied submit never reports back, so the save counts as still running and the wait screen
  // has to stay.
  expect(layout.hideWaitScreen).not.toHaveBeenCalled()
  typeInto(false)
  mainEventController.submit(done)
  // The count stays at one, because the second submit stops at the refused input and hides the
  // wait screen instead.
  expect(calculation.submit).toHaveBeenCalledOnce()
  expect(layout.hideWaitScreen).toHaveBeenCalled()
})

test('the hosting product saves without any sign, and nothing that has errors', () => {
  configurationData.zelkora = true
  mainEventController.submit(done, { recalculate: true, trigger: 'next', fullCalculation: true })
  // Inside the hosting product only three arguments are passed, so the trigger is left out
  // although the caller gave one.
  expect(calculation.submit).toHaveBeenCalledExactlyOnceWith(done, true, true)
  typeInto(false)
  mainEventController.submit(done)
  expect(calculation.submit).toHaveBeenCalledOnce()
  // Neither the accepted nor the refused submit may put up a wait screen here.
  expect(layout.showWaitScreen).not.toHaveBeenCalled()
})
