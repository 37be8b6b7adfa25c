/*
 * Checks in a browser page what becomes of typed input when the user leaves a tab, and which
 * questions come before positions or new work are dropped. Each test starts with spied modules,
 * and proceed and goBack stand for the two ways in which a check can end. A test sets what the
 * spied tab reports, starts the check, and then reads or answers the dialog that it may have
 * opened. The tests on cost rates call the stored callbacks by hand, which is how they play the
 * end of a save.
 */
import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import { userEvent } from 'vitest/browser'
import '../../../../styles/theme.css'
import { closeCoordinator, openCoordinator, spyModule, type Spies } from '../../testing/coordinator.ts'
import { graphical, loadPositions } from '../../testing/positions.ts'
import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { mainEventController } from '../mainEventController.ts'
import { positionsController } from '../positionsController.ts'
import type { GuardTarget } from './types.ts'

let calculation: Spies
let selectedTab: Spies
let table: Spies
let proceed: Mock
let goBack: Mock

beforeEach(() => {
  ;({ calculation, selectedTab } = openCoordinator())
  table = spyModule('zod.presenter.damageScope')
  // Taking over input succeeds unless a test says otherwise; false would lead to goBack instead of
  // proceed.
  table.saveModifications!.mockReturnValue(true)
  layoutData.selectedTab = 'damageScope'
  proceed = vi.fn()
  goBack = vi.fn()
})
afterEach(() => {
  document.querySelector<HTMLElement>('.zidAdDialogClose')?.click()
  closeCoordinator()
})

/**
 * The trigger 'next' comes back to proceed only if nothing had to be taken over or undone. The
 * other ways call proceed(false) alone, so the arguments tell which way was taken.
 */
const leaveFor = (target?: GuardTarget): void =>
  mainEventController.checkForUnsavedModifications(target, proceed, goBack, 'next')
/**
 * There are modifications in both cases; isValid decides only whether errors are reported with
 * them.
 */
const type = (isValid: boolean): void => {
  selectedTab.hasModifications!.mockReturnValue(true)
  selectedTab.hasInputErrors!.mockReturnValue(!isValid)
}
/**
 * An id such as zidAdSubDlgUndo is shortened to 'Undo'. An empty list means that no such dialog is
 * open.
 */
const buttons = (): string[] =>
  [...document.querySelectorAll('.saveConfDialog button')].map(({ id }) => id.replace('zidAdSubDlg', ''))
const press = (name: string): Promise<void> => userEvent.click(document.getElementById(`zidAdSubDlg${name}`)!)

test('an untouched tab is left at once', () => {
  leaveFor('zone')
  expect(proceed).toHaveBeenCalledExactlyOnceWith(false, 'next')
  expect(table.saveModifications).not.toHaveBeenCalled()
})

test('valid input is taken over without a question', () => {
  type(true)
  leaveFor('zone')
  expect(table.saveModifications).toHaveBeenCalledOnce()
  expect(calculation.handleModifications).toHaveBeenCalledOnce()
  expect(proceed).toHaveBeenCalledExactlyOnceWith(false)
})

test('a tab that refuses its input after all is not left', () => {
  type(true)
  table.saveModifications!.mockReturnValue(false)
  leaveFor('zone')
  // A refused save still ends the check, but through goBack: no call of proceed, one of goBack.
  expect([proceed.mock.calls.length, goBack.mock.calls.length]).toEqual([0, 1])
})

test('input with errors is dismissed or corrected', async () => {
  type(false)
  selectedTab.isUndoPossible!.mockReturnValue(true)
  // One error may run over two lines, and the text expected below is in the second.
  table.listErrors!.mockReturnValue(['Door\nPrice: no number'])
  leaveFor('zone')
  expect(document.querySelector('.saveConfDialog')!.textContent).toContain('Price: no number')
  expect(buttons()).toEqual(['Undo', 'Close'])
  await press('Close')
  expect([proceed.mock.calls.length, goBack.mock.calls.length, buttons()]).toEqual([0, 1, []])
  leaveFor('zone')
  await press('Undo')
  expect(selectedTab.undo).toHaveBeenCalledOnce()
  // The one call of goBack is still that of the first round. Undo goes on without the trigger,
  // hence the single argument false.
  expect([proceed.mock.calls, goBack.mock.calls.length]).toEqual([[[false]], 1])
})

test('Escape leads back to input that can only be corrected', async () => {
  type(false)
  // isUndoPossible() is not set to true here, so the guard hands over no way to dismiss the input
  // and only Close is offered.
  leaveFor('zone')
  expect(buttons()).toEqual(['Close'])
  await userEvent.keyboard('{Escape}')
  expect([proceed.mock.calls.length, goBack.mock.calls.length, buttons()]).toEqual([0, 1, []])
})

// The tab 'group' has no input of its own, so errors can only be in the result. They may stay when
// the result tab or no target is given, but not for another target. With count 1 proceed runs and
// 1 - 1 = 0 buttons are there; with count 0 the dialog shows its one button.
test.each([
  ['calcResult', 1],
  [undefined, 1],
  ['partClicked', 0],
] as const)('errors in the result beside a drawing, on the way to %s', (target, count) => {
  layoutData.selectedTab = 'group'
  layoutData.calcResultVisible = true
  type(false)
  leaveFor(target)
  expect(proceed).toHaveBeenCalledTimes(count)
  expect(buttons()).toHaveLength(1 - count)
})

test.each([
  ['web', false, 'saveModifications'],
  ['phone', true, 'saveModificationsMobile'],
] as const)('on the %s the cost rates are saved before they are left', (_, mobileMode, operation) => {
  browserData.mobileMode = mobileMode
  layoutData.selectedTab = 'activityRelatedData'
  const costRates = spyModule('zod.presenter.activityRelatedData')
  leaveFor('zone')
  expect([costRates[operation]!.mock.calls.length, proceed.mock.calls.length]).toEqual([1, 0])
  // Until this callback runs, proceed must wait, as the line before checks. The phone goes on
  // without a recalculation, the web asks for one first.
  costRates.afterSaveCallback!()
  expect(proceed).toHaveBeenCalledExactlyOnceWith(false, 'next')
  expect(calculation.recalculate).toHaveBeenCalledTimes(mobileMode ? 0 : 1)
})

test('cost rates that are not saved end the submit that waits for them, and free the page', () => {
  layoutData.selectedTab = 'activityRelatedData'
  const [costRates, layout] = [spyModule('zod.presenter.activityRelatedData'), spyModule('zod.view.mainLayout')]
  mainEventController.submit(proceed, { recalculate: true, fullCalculation: true, onStopped: goBack })
  // A failed save has to release whatever the submit was holding: the caller hears of it through
  // onStopped, the wait screen goes, and proceed stays uncalled.
  costRates.notSavedCallback!()
  expect([goBack, layout.hideWaitScreen!, proceed].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0])
})

test('the positions of a group are removed after a question', async () => {
  // The functions of the real controller are passed in, because the test reads from the model what
  // was removed.
  spyModule('zod.controller.positionsController', { ...positionsController })
  const inGroup = { constructionGroupKey: 10 }
  loadPositions(
    graphical(55, 'E', inGroup),
    graphical(55, 'L', inGroup),
    graphical(1234, 'E', { constructionGroupKey: 20 }),
  )
  mainEventController.removePartsOfGroup(10)
  await userEvent.click(document.getElementById('btnDelConfCancel')!)
  expect(positionsData.currentPositions).toHaveLength(3)
  mainEventController.removePartsOfGroup(10)
  await userEvent.click(document.getElementById('btnDelConfOk')!)
  // Both positions of part 55 are in group 10 and go together; 1234 is in group 20 and stays.
  expect(positionsData.currentPositions.map(({ processNumber }) => processNumber)).toEqual([1234])
  expect(document.querySelector('dialog')).toBeNull()
})

test('the phone drops new work only when the user confirms that', async () => {
  const store = spyModule('zod.controller.mobileController')
  const answer = (name: string): Promise<void> => userEvent.click(document.getElementById(`btnDelConf${name}`)!)
  mainEventController.backMobileNoSave()
  expect(store.close).toHaveBeenCalledExactlyOnceWith(false)
  store.hasNewWork!.mockReturnValue(true)
  mainEventController.backMobileNoSave()
  await answer('Cancel')
  // Cancel leaves the count at the one call made without new work; only the later Ok brings it to
  // two.
  expect(store.close).toHaveBeenCalledOnce()
  mainEventController.backMobileNoSave()
  await answer('Ok')
  expect(store.close).toHaveBeenCalledTimes(2)
})
