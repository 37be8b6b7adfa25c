/*
 * Checks the floating result window in a page: which rows it draws, its size, its tooltip, the
 * traffic light and the notices that replace the amounts. Each test writes into the shared data
 * objects and then draws through show, which initializes the window anew. Sizes are compared as
 * numbers that the presenter computes, not as measured layout. The calculation controller is a
 * plain object whose flags a test sets before it draws.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { listenForActions } from '../../global/actions.ts'
import { message } from '../../global/zavInstance.ts'
import { loadAll, provide } from '../../modules.ts'
import { element, openPage } from '../../testing/partSelectionPage.ts'
import { editStickyResultDialog } from '../dialog/editStickyResultDialog.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import { graphical, loadPositions } from '../testing/positions.ts'
import { mainLayout } from '../view/mainLayout.ts'
import { calcResultSticky as sticky } from './calcResultSticky.ts'

/**
 * The base for the cases: both totals are present, and null leaves out the two valuation rows.
 */
const totals = { stickyTotalNet: 100, stickyTotalGross: 119, stickyEvalNet: null, stickyEvalGross: null }
/**
 * With the totals this gives four rows: parts, work, totalNet and totalGross. A tooltip with all
 * of them is 4 × 22 = 88 high.
 */
const full = { stickyParts: 40, stickyWorkWage: 60, stickyWorkTime: 15, stickyTimeUnitsPerHour: 10 }
/**
 * One object for all tests, hence the reset of its flags before each of them.
 */
const calculation = { uncalculatedModifications: false, activeBackendCall: false }
const showTooltip = vi.fn()

beforeEach(async () => {
  const { coordinator } = openPage()
  Object.assign(coordinator, { showTooltip: showTooltip.mockReset() })
  for (const data of [calculationResultData, positionsData]) data.resetToDefaults()
  browserData.mobileMode = false
  provide(
    'zod.controller.calculationController',
    Object.assign(calculation, { uncalculatedModifications: false, activeBackendCall: false }),
  )
  // A call of resizeStickyCalcResult redraws the window at once. updateResult is passed without
  // its object, which works because it does not use "this".
  provide('zod.view.mainLayout', { ...mainLayout, resizeStickyCalcResult: sticky.updateResult, saveLayout() {} })
  await loadAll(['zod.util.formattingHelper'])
})

/**
 * The data has to be in place first, as initialize builds the forms from it immediately.
 */
function show(result: object, layout: object = {}): void {
  Object.assign(calculationResultData, totals, result)
  Object.assign(layoutData, layout)
  sticky.initialize(element('zidAdStickyCalcResult'))
}
const rows = (): string[] =>
  [...sticky.element.querySelectorAll<HTMLElement>('[data-row]')].map((row) => row.dataset.row!)
const size = (): number[] => [sticky.getWidth(), sticky.getHeight()]
const hover = (): void => sticky.mouseOver(new MouseEvent('mouseenter', { clientX: 10, clientY: 20 }))

// Height is 22 for each shown row plus 36 for the title: two rows give 80, three give 102, one
// gives 58. With no chosen row the notice takes the room of two, which is 80 again. A tooltip is
// expected only if the window leaves out a row that exists.
test.each([
  ['only the totals', {}, 'all', ['totalNet', 'totalGross'], 80, null],
  ['a vehicle worth nothing', { stickyEvalNet: 0 }, null, ['totalNet', 'totalGross', 'evalValueNet'], 102, null],
  ['one chosen row', full, '|totalGross|', ['totalGross'], 58, 88],
  ['a row whose name begins alike', { stickyTotalNetCorr: 9 }, '|totalNetDisc|', ['totalNetDisc'], 58, 66],
  ['no chosen row', full, '|', [], 80, 88],
])('%s', (_, result, stickyCalcRows, shown, height, tooltipHeight) => {
  show(result, { stickyCalcRows })
  expect(rows()).toEqual(shown)
  expect(size()).toEqual([340, height])
  hover()
  // The third argument, the markup of the tooltip, is cut out before comparing. The position is
  // the pointer's 10 and 20, each moved by 5.
  expect(showTooltip.mock.calls.map((call) => call.toSpliced(2, 1))).toEqual(
    tooltipHeight ? [[15, 25, 'stickyResult', { width: 340, height: tooltipHeight }]] : [],
  )
})

// Work has 15 units at 10 per hour, so 1.5 hours. The paint time is 1.5 already; dividing it by
// its 10 units per hour would give 0.15. The pattern accepts a point or a comma, whichever the
// format uses.
test('times arrive in units, but for that of paint with its material', () => {
  show({ ...full, stickyLacquerWageInclMat: 5, stickyLacquerTimeInclMat: 1.5, stickyTimeUnitsPerHourLacquer: 10 })
  const times = [...sticky.element.querySelectorAll('.zidAdStickyResultTime')].map((time) => time.textContent)
  expect(times).toEqual([expect.stringMatching(/^1[.,]5/), expect.stringMatching(/^1[.,]5/)])
})

const warning = 'vehicleRepair.lbl.calculationResult.warning'
// A missing result reads differently with and without positions. In the third case a result exists
// but is out of date, and the running call decides the text.
test.each([
  ['no positions', false, 0, {}, `${warning}.noValidPositions`],
  ['no result', false, 1, {}, `${warning}.calculationError`],
  [
    'a running calculation',
    true,
    1,
    { uncalculatedModifications: true, activeBackendCall: true },
    'vehicleRepair.lbl.calculationResult.info.calculationExecution',
  ],
])('with %s there is no amount, in no form', (_, hasCalcResult, count, state, key) => {
  if (count) loadPositions(graphical(1234, 'E'))
  Object.assign(calculation, state)
  show({ ...full, hasCalcResult }, { stickyCalcRows: '|parts|' })
  expect(sticky.element.querySelector('.zidAdCalcError')!.textContent).toBe(message(key))
  // Without a current result the width is 200. The height is 44 for the notice plus 36, as none of
  // these cases offers the button.
  expect([rows(), size()]).toEqual([[], [200, 80]])
  hover()
  expect(showTooltip).not.toHaveBeenCalled()
})

test('after a failed calculation another try is offered', () => {
  loadPositions(graphical(1234, 'E'))
  const recalculate = vi.fn()
  // Edits that are not calculated, no running call and one position: these three together bring
  // the button.
  Object.assign(calculation, { uncalculatedModifications: true, recalculate })
  show({ ...full, hasCalcResult: true })
  expect(sticky.element.querySelector('.zidAdCalcError')!.textContent).toBe(
    message('vehicleRepair.message.calculation.noFullCalculation'),
  )
  expect(rows()).toEqual([])
  // The button carries only an action name, so the listener has to be active before the click.
  listenForActions()
  sticky.element.querySelector('button')!.click()
  expect(recalculate).toHaveBeenCalledExactlyOnceWith(true)
})

// A light column adds 52 to the width of 340, except with the toolbar at the top. Level 0 counts
// as a level, an evaluation error goes before the level, and level 3 keeps the column without an
// image. In the last case a calculation error replaces the amounts, while the light and the width
// stay.
test.each([
  ['top', { evalWarnLevel: 2 }, undefined, 340],
  ['left', { evalWarnLevel: 1 }, 'traffic_yellow', 392],
  ['left', { evalWarnLevel: 1, evalError: 'No value' }, 'traffic_error', 392],
  ['left', { evalWarnLevel: 3 }, undefined, 392],
  ['right', { evalWarnLevel: 0, stickyError: '<b>No rates</b>' }, 'traffic_green', 392],
])('the light with the toolbar at the %s and %o', (viewToolbarPos, result, image, width) => {
  show(result, { viewToolbarPos })
  expect(sticky.element.querySelector('img')?.src.match(/(\w+)\.svg/)![1]).toBe(image)
  expect(sticky.getWidth()).toBe(width)
  // The error text must appear as text, so its tags may not turn into elements.
  expect(sticky.element.querySelector('b')).toBeNull()
})

// Only the first hover may reach the tooltip. showThrobber sets its height to 0, so the list holds
// a single 88.
test('minimized, the tooltip tells all rows, but not while a calculation runs', () => {
  show(full, { stickyCalcMinimized: true })
  hover()
  sticky.showThrobber()
  hover()
  expect(showTooltip.mock.calls.map((call) => call.at(-1).height)).toEqual([88])
})

// Six boxes are switched off. The two valuation rows are missing from the stored choice because
// this result has no valuation. The discounted totals are stored as chosen but not drawn, since
// they have no amount here.
test('the settings take effect at once, and leave out the valuation where there is none', () => {
  show(full)
  editStickyResultDialog.showEditStickyResultDialog()
  for (const id of ['addCosts', 'work', 'lacquerWork', 'lacquerMaterial', 'lacquerWorkInclMat', 'totalNet'])
    element(`zidAdCheck_${id}`).click()
  element('btnCheckListOK').click()
  expect(layoutData.stickyCalcRows).toBe('|parts|totalGross|totalNetDisc|totalGrossDisc|')
  expect(rows()).toEqual(['parts', 'totalGross'])
})
