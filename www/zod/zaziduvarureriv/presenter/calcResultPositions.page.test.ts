/** The two panels of the result's side bar: positions and summary. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ResultTree } from '../../calcResult/model/records.ts'
import { calcResultHelper } from '../../calcResult/util/calcResultHelper.ts'
import { createDeselCheckbox } from '../../calcResult/util/calcResultHelper/toggles.ts'
import { message } from '../../global/zavInstance.ts'
import { provide } from '../../modules.ts'
import { element, openPage } from '../../testing/partSelectionPage.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import { mainLayout } from '../view/mainLayout.ts'
import { calcResultPositions as positions } from './calcResultPositions.ts'
import { updateTitleButtons } from './calcResultPositions/titleButtons.ts'
import { calcResultSummary as summary } from './calcResultSummary.ts'

/**
 * The same amount stands in both blocks, so a search for '100,00' covers both panels. More rows
 * make the positions long enough to scroll.
 */
const result = (part = 'Door', rows = 1): ResultTree => ({
  Parts: { Common: { listData: Array.from({ length: rows }, () => ({ description: part, total: '100,00' })) } },
  Summary: { Totals: { listData: [{ description: 'Net', total: '100,00' }] } },
})

const panels = [positions, summary]
const faces = (): string[] => panels.map(({ currentContent }) => currentContent)
const texts = (): string[] => panels.map((panel) => panel.element.textContent)
const update = (): void => panels.forEach((panel) => panel.updateResult())
/**
 * Cuts off the 11 letters of 'zidAdItalia', so 'zidAdItaliaCalcZAV' becomes 'CalcZAV'. The id of
 * the protocol button spells the start 'zidad', which has the same length.
 */
const shownButtons = (): string[] =>
  [...document.querySelectorAll('#zidAdTitlePositionsDiv button:not([hidden])')].map(({ id }) => id.slice(11))

/**
 * Built anew for each test, so flags and recorded calls do not carry over. The reload always ends
 * as failed.
 */
const controller = () => ({
  uncalculatedModifications: false,
  activeBackendCall: false,
  recalculate: vi.fn(),
  reload: vi.fn(async () => 'failed' as const),
})
/**
 * The same object is provided to the panels, so a test can change its flags in the middle of a
 * run.
 */
let calculation: ReturnType<typeof controller>
const coordinator = {
  switchToTab: vi.fn(),
  switchResultToZAV: vi.fn(),
  checkForUnsavedModifications: vi.fn(),
  updateResult: update,
  updateCalcResultRecalculating: () => panels.forEach((panel) => panel.showThrobber()),
}

beforeEach(() => {
  openPage()
  browserData.mobileMode = false
  for (const data of [calculationResultData, positionsData]) data.resetToDefaults()
  calculation = controller()
  provide('zod.controller.calculationController', calculation)
  provide('zod.controller.mainEventController', coordinator)
  provide('zod.view.mainLayout', mainLayout)
  // The panels draw only while the side bar can be seen, so it is opened before they are
  // initialized.
  element('zidAdCalcResultSide').hidden = false
})
afterEach(() => {
  // Single tests set these two on shared objects. Left in place, they would change how later tests
  // draw.
  calcResultHelper.posSelRenderer = null
  delete positions.showItaly
})

/**
 * The data goes in first, because initialize draws at once from what it finds.
 */
function start(data: Partial<typeof calculationResultData>): void {
  Object.assign(calculationResultData, data)
  positions.initialize(element('zidAdCalcResultPositionsData'))
  summary.initialize(element('zidAdCalcResultSummaryData'))
}

test('each panel shows its blocks of the chosen type, and invalid processes lead to their tab', () => {
  start({ common: result(), glass: result('Pane'), currentCalculationResult: 'glass', invalidProcesses: ['4711E'] })
  // The door belongs to the common result and must not show up while glass is chosen. Positions
  // and totals must each stay in their own panel.
  expect(texts().map((text) => text.match(/Door|Pane|Net/g))).toEqual([['Pane'], ['Net']])
  ;(positions.element.firstElementChild as HTMLElement).click()
  expect(coordinator.switchToTab).toHaveBeenCalledWith('invalidProcesses')
  expect(shownButtons()).toEqual([])
})

// Null stands for the default text. In the first case the result exists but is marked as absent,
// so it must not be shown. In the last case the script has to go together with its content, while
// the text inside the bold tag stays.
test.each<[string, Partial<typeof calculationResultData>, string | null]>([
  ['no result', { hasCalcResult: false, common: result() }, null],
  ['none of the type', { common: result(), currentCalculationResult: 'glass', messages: [] }, null],
  ['its own messages', { hasCalcResult: false, messages: ['<b>No</b> rates<script>alert(1)</script>'] }, 'No rates'],
])('a message stands in place of amounts: %s', (_, data, text) => {
  start(data)
  const expected = text ?? message('vehicleRepair.message.calculation.summaryEmpty')
  expect(texts()).toEqual([expected, expected])
})

test('after a failed calculation the old amounts are gone, and it can be tried again', () => {
  start({ common: result() })
  Object.assign(calculation, { uncalculatedModifications: true, activeBackendCall: true })
  coordinator.updateCalcResultRecalculating()
  // While the backend call is active a waiting panel refuses the update, so both keep their
  // throbber.
  update()
  expect(faces()).toEqual(['throbber', 'throbber'])

  calculation.activeBackendCall = false
  // With the call over and changes still uncalculated, the result counts as out of date. The
  // panels then offer a new calculation, although the old tree is still in the data.
  update()
  expect(texts().join()).not.toContain('100,00')
  summary.element.querySelector('button')!.click()
  expect(calculation.recalculate).toHaveBeenCalledWith(true)
})

test('a failed reload ends the wait', async () => {
  start({ common: result() })
  positions.updateOptimizePositions()
  expect(faces()).toEqual(['throbber', 'throbber'])
  // The reload is asynchronous, so the faces are polled. The old result comes back, because
  // nothing was marked as out of date.
  await expect.poll(faces).toEqual(['default', 'default'])
})

// The update finds the same sources as at the last drawing and leaves the box alone. The undo has
// to draw again although none of the sources has changed.
test('a tick outlasts a layout pass, but not an undo', () => {
  calcResultHelper.posSelRenderer = (cell) => void createDeselCheckbox(cell, 'box', false)
  start({ common: result() })
  element('box').click()
  update()
  expect(element('box').ariaChecked).toBe('true')
  positions.undoModifications()
  expect(element('box').ariaChecked).toBe('false')
})

test('the positions keep their scroll position across a calculation, and are drawn once they can be seen', () => {
  // The fixed height makes 20 rows overflow; otherwise scrollTop would stay 0.
  Object.assign(element('zidAdCalcResultPositionsData').style, { width: '300px', height: '100px' })
  start({ common: result('Door', 20) })
  positions.element.scrollTop = 200
  // The position is saved here, before the short waiting panel replaces the rows and the browser
  // would reset it. The next drawing restores the 200.
  positions.showThrobber()
  calculationResultData.common = result('Wing', 21)
  update()
  expect(positions.element.scrollTop).toBe(200)

  // While the side bar is hidden, an update leaves the panel empty. The new result is drawn on the
  // resize after it is opened.
  element('zidAdCalcResultSide').hidden = true
  calculationResultData.common = result('Roof')
  update()
  expect(positions.element.textContent).toBe('')
  element('zidAdCalcResultSide').hidden = false
  positions.resize()
  expect(positions.element.textContent).toContain('Roof')
})

const italian = { ItaliaPositions: { listData: [{}, {}] }, ItaliaSummary: { Work: { listData: [] } } }

const italianSummary = {
  showItaliaResult: vi.fn(),
  forgetEdits() {},
  // Both answers are fixed at true, so a false from the summary panel proves that it did not ask.
  hasModifications: () => true,
  hasInputErrors: () => true,
}

/**
 * The result type starts with 'italy', which is what selects the Italian face. A common result is
 * there as well, so that a test can switch to it.
 */
function startItalian(data: Partial<typeof calculationResultData> = {}): void {
  configurationData.productVariant = 'solvenra'
  // Replaces the drawing of the tables by a mock. It has to be in place before start, which draws
  // at once.
  positions.showItaly = vi.fn()
  italianSummary.showItaliaResult.mockClear()
  provide('zod.presenter.italiaSummary', italianSummary)
  start({ common: result(), italyCommon: italian, defaultCalculationResult: 'italyCommon', ...data })
}

test('the Italian result goes to its tables once, and has buttons of its own', () => {
  startItalian()
  // Nothing has changed since start, so this second pass must not draw the tables again and wipe
  // edits.
  update()
  expect(positions.showItaly).toHaveBeenCalledExactlyOnceWith(italian.ItaliaPositions)
  const { Work } = italian.ItaliaSummary
  expect(italianSummary.showItaliaResult).toHaveBeenCalledExactlyOnceWith(summary.element, { work: Work })
  expect(shownButtons()).toEqual(expect.arrayContaining(['ProtocolHints', 'CalcZAV', 'AddPos']))
  // The discount needs two selected rows: with one its button is hidden, with two it is shown.
  for (const selected of [[0], [0, 1]]) {
    positions.table.selected = selected
    updateTitleButtons()
    expect(shownButtons().includes('Discount')).toBe(selected.length === 2)
  }

  element('zidAdItaliaCalcZAV').click()
  // No test clears this mock, so no earlier one may switch to that tab.
  expect(coordinator.switchResultToZAV, 'before the edits are taken over').not.toHaveBeenCalled()
  // The second argument is the callback that runs once the edits are dealt with. Calling it by
  // hand plays the part of the coordinator.
  coordinator.checkForUnsavedModifications.mock.lastCall![1]()
  expect(coordinator.switchResultToZAV).toHaveBeenCalled()
  calculationResultData.currentCalculationResult = 'common'
  update()
  expect(shownButtons()).toEqual(['CalcInsurance', 'RemPos'])
})

test('in a narrow side bar all buttons of the Italian result are in sight', () => {
  Object.assign(configurationData, { isManualOptimizationEnabled: true, hasVinNumber: true })
  startItalian()
  // Two rows, both selected, together with the options above bring out the full set of buttons.
  Object.assign(positions.table, { rows: [{}, {}], selected: [0, 1] })
  updateTitleButtons()
  const bar = element('zidAdTitlePositionsDiv')
  bar.style.width = '300px'
  const edges = [...bar.querySelectorAll('button:not([hidden])')].map((own) => own.getBoundingClientRect().right)
  // Makes sure that no button escapes the check by being hidden. The bar is only 300 pixels wide,
  // so the nine have to wrap to keep the rightmost edge inside.
  expect(edges).toHaveLength(9)
  expect(Math.max(...edges)).toBeLessThanOrEqual(bar.getBoundingClientRect().right)
})

test('Italian edits count only while their tables are shown', () => {
  startItalian()
  // A single entry in each list is enough for a yes. The positions panel answers from its table,
  // the summary from the stub.
  Object.assign(positions.table, { modified: [0], withErrors: [1] })
  const answers = (): boolean[] => panels.flatMap((panel) => [panel.hasModifications(), panel.hasInputErrors()])
  expect(answers()).toEqual([true, true, true, true])
  coordinator.updateCalcResultRecalculating()
  // The edits are still in the table, but the waiting face must hide them from the answers.
  expect(answers()).toEqual([false, false, false, false])
})

// One stored position is enough to show the Italian tables without a result. The summary has
// nothing to add up and shows a message in both cases.
test.each([
  [[], 'message'],
  [[{ repairCode: 'E' }], 'italy'],
])('manual Italian positions %j without a result', (allPositions, face) => {
  positionsData.initializeData({ allPositions })
  const stickyError = message('vehicleRepair.lbl.calculationResult.warning.noValidPositions')
  startItalian({ hasCalcResult: false, italyCommon: null, stickyError })
  expect(faces()).toEqual([face, 'message'])
})

test('Italian rows are removed after a question, and the notes of the protocol can be read', () => {
  startItalian({ protocol: { Protocol: { HintsCommon: { listData: [{ protocolTips: 'Mind the airbag' }] } } } })
  positions.removeItaliaPositions = vi.fn()
  // The counts are cumulative, since the mock is shared by both rounds: cancelling leaves 0 calls,
  // confirming makes it 1.
  for (const [button, removals] of [
    ['btnDelConfCancel', 0],
    ['btnDelConfOk', 1],
  ] as const) {
    positions.deleteSelected()
    element(button).click()
    expect(positions.removeItaliaPositions).toHaveBeenCalledTimes(removals)
  }
  element('zidadItaliaProtocolHints').click()
  expect(element('protocolHintsMessages').textContent).toContain('Mind the airbag')
  element('btnProtocolHintsOk').click()
})
