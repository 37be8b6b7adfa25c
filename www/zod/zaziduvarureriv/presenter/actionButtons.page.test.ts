/*
 * Checks which action buttons each tab shows, when they react to a click, and what printing waits
 * for. Before each test the neighbouring modules become spies and the row is drawn into a new
 * element. show() then selects a tab and calls resize(), after which the tests read the buttons
 * from the document and count the calls of the spies.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '../../testing/partSelectionPage.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData, type Tab } from '../model/layoutData.ts'
import { spyModule, type Spies } from '../testing/coordinator.ts'
import { actionButtons } from './actionButtons.ts'

let coordinator: Spies
let damageScope: Spies
let panel: HTMLElement

beforeEach(() => {
  openPage()
  // In mobile mode resize() returns at once, and no button would be updated.
  browserData.mobileMode = false
  coordinator = spyModule('zod.controller.mainEventController')
  damageScope = spyModule('zod.presenter.damageScope')
  spyModule('zod.controller.calculationController', { unsavedModifications: false })
  panel = document.body.appendChild(document.createElement('div'))
  actionButtons.initialize(panel)
})
afterEach(() => vi.restoreAllMocks())

function show(tab: Tab): void {
  layoutData.selectedTab = tab
  actionButtons.resize()
}
const click = (id: string): void => panel.querySelector<HTMLElement>(`#${id}`)!.click()

// The ids are compared in document order, which is the order of the button table. The last row
// shows that the host hides the save button even where saving at once is off.
test.each<[Tab, boolean, boolean, string[]]>([
  ['group', true, false, []],
  ['group', false, false, ['btnSave']],
  ['damageScope', true, false, ['btnDelete', 'btnUndo', 'btnSave']],
  ['activityRelatedData', true, false, ['btnSave']],
  ['calcResult', true, false, ['btnPrint', 'btnUndo', 'btnSave']],
  ['calcResult', false, true, ['btnPrint', 'btnUndo']],
])('on %s, saving at once: %s, in the host: %s', (tab, saveImmediately, isHosted, ids) => {
  configurationData.saveImmediately = saveImmediately
  vi.spyOn(configurationData, 'isZelkora').mockReturnValue(isHosted)
  show(tab)
  expect([...panel.querySelectorAll('button:not([hidden])')].map(({ id }) => id)).toEqual(ids)
})

test('a button acts only while it is possible, and once after any number of updates', () => {
  const clickAll = (): void => ['btnDelete', 'btnUndo', 'btnSave'].forEach(click)
  const counts = () =>
    [damageScope.deleteSelected!, damageScope.undoModifications!, coordinator.save!].map(
      ({ mock }) => mock.calls.length,
    )
  show('damageScope')
  clickAll()
  expect([counts(), panel.querySelectorAll('[data-disabled="1"]').length]).toEqual([[0, 0, 0], 3])
  for (const question of ['isDeletePossible', 'isUndoPossible', 'hasModifications'])
    damageScope[question]!.mockReturnValue(true)
  // The second update must not add a second handler: each count below has to be 1, not 2.
  actionButtons.resize()
  actionButtons.resize()
  clickAll()
  expect([counts(), panel.querySelectorAll('[data-disabled]').length]).toEqual([[1, 1, 1], 0])
})

test('the maintenance plan is printed after it is saved, the result at once', () => {
  const onPrint = (zavInstance.onPrint = vi.fn())
  show('maintenance')
  click('btnPrint')
  expect(onPrint).not.toHaveBeenCalled()
  // Runs the callback that save() was given, as a finished save would. That is the first print;
  // the result tab adds the second without another save.
  coordinator.save!.mock.calls[0]![0]()
  show('calcResult')
  click('btnPrint')
  expect([onPrint.mock.calls.length, coordinator.save!.mock.calls.length]).toEqual([2, 1])
})
