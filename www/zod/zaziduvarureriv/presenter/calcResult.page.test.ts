/*
 * Draws the result tab into a host element and checks what layout passes, new results, ticks and
 * the part dialog do to the page and to the positions. The setup before each test stores a
 * position for 1234, fills in a common and a glass tree and puts spies where the tab looks up its
 * controllers. From there a test clicks elements by id or swaps the result data, lets calcResult
 * react and reads the DOM, positionsData or the spies. The tab is one module object whose state
 * outlives a test, so the setup initializes it anew.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ResultRow } from '../../calcResult/model/records.ts'
import { provide } from '../../modules.ts'
import '../../testing/englishPage.ts'
import { dropPreview } from '../controller/calculationController/handling.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import { answerDispatcher, closeCoordinator, openCoordinator, spyModule, type Spies } from '../testing/coordinator.ts'
import { graphical, loadPositions } from '../testing/positions.ts'
import { calcResult } from './calcResult.ts'

let host: HTMLElement
let calculation: Spies
let coordinator: Spies

const row = (dvn: number, code = 'E'): ResultRow => ({ processNoInternal: dvn, repairCodeInternal: code, partNo: 'P' })
const tree = () => ({
  Parts: { Common: { listData: [row(1234), row(1), row(2)] } },
  PossibleExtension: { listData: [row(3)] },
})
/**
 * Hands over a new protocol and a new tree at each call. updateResult compares records by
 * identity, so even equal contents count as a new result.
 */
const fill = (more?: object): void => calculationResultData.initializeData({ protocol: {}, common: tree(), ...more })
const find = (id: string) => document.getElementById(id)
/**
 * In document order, not in the order of the clicks.
 */
const ticked = (): string[] => [...host.querySelectorAll('[data-checked="1"]')].map(({ id }) => id)
/**
 * A box that was not drawn makes this throw, so a tick also proves that its box is there.
 */
const tick = (...ids: string[]): void => ids.forEach((id) => find(id)!.click())

beforeEach(() => {
  // Both flags must be set before initialize, which draws at once: the first would bring a notice
  // instead of the amounts, the second belongs to a running call.
  calculation = Object.assign(openCoordinator().calculation, {
    uncalculatedModifications: false,
    activeBackendCall: false,
  })
  coordinator = spyModule('zod.controller.mainEventController')
  answerDispatcher({ changeCalcTypeByName: {} })
  // updateResult draws amounts only while this tab is selected; otherwise the host would stay
  // empty.
  layoutData.selectedTab = 'calcResult'
  loadPositions(graphical(1234, 'E'))
  fill({ glass: tree() })
  host = document.body.appendChild(document.createElement('div'))
  host.style.cssText = 'width: 1000px; height: 700px'
  calcResult.initialize(host)
})
afterEach(() => {
  // Elements are looked up by id in the whole document, so a host left behind could answer for
  // that of the next test.
  host.remove()
  closeCoordinator()
})

test('ticks outlive a layout pass, and are saved once', () => {
  // The second click on deselparts1E takes its tick back, and deselExt3 displaces selExt3 because
  // two boxes of one row exclude each other. That leaves 2 and 3.
  tick('deselparts1E', 'deselparts2E', 'deselparts1E', 'selExt3', 'deselExt3')
  const table = find('tblParts')
  calcResult.updateResult()
  // The same element, not just an equal one: a redraw would lose scrolling and chapter.
  expect(find('tblParts')).toBe(table)
  expect(ticked()).toEqual(['deselparts2E', 'deselExt3'])
  calcResult.saveModifications()
  // Finds no ticks left and returns early, so neither positions nor the call to the coordinator
  // are doubled.
  calcResult.saveModifications()
  expect(positionsData.newPositions).toMatchObject([
    { type: 4, processNumber: 2 },
    { type: 4, processNumber: 3 },
  ])
  expect(coordinator.positionsModified).toHaveBeenCalledOnce()
})

// The methods are passed without their object, which works because they refer to calcResult by
// name and not to this.
test.each([
  ['undo', calcResult.undoModifications],
  ['a new result', () => (fill(), calcResult.updateResult())],
  ['a new preview in the app', calcResult.updateCalcPreview],
  ['saving', () => (calcResult.saveModifications(), calcResult.updateResult())],
])('%s takes the ticks away', (_name, act) => {
  tick('deselparts1E')
  act()
  expect([ticked(), calcResult.hasModifications()]).toEqual([[], false])
})

test('the chosen type stays until a result lacks it', () => {
  tick('calcResultCalcTypeSel_glass')
  const table = find('tblParts')
  calcResult.updateResult()
  expect(find('tblParts')).toBe(table)
  // With no glass tree left, takeNewResult drops the user's choice and the tab falls back to
  // common.
  fill({ glass: null })
  calcResult.updateResult()
  expect(find('calcResult_calculation')!.dataset.resultType).toBe('common')
})

test('the sums beside the result are those of the chosen type, unless a newer calculation has brought its own', async () => {
  answerDispatcher({ changeCalcTypeByName: { stickyTotalNet: 985.49 } })
  tick('calcResultCalcTypeSel_glass')
  // The amounts arrive after the click has returned. They are assigned before the coordinator is
  // called, so once the call is seen they are in place.
  await vi.waitFor(() => expect(coordinator.updateResult).toHaveBeenCalledOnce())
  expect(calculationResultData.stickyTotalNet).toBe(985.49)
  tick('calcResultCalcTypeSel_common')
  // Runs right after the click, before its answer can be taken in. That late answer still carries
  // 985.49 and must not replace 1266.4.
  fill({ stickyTotalNet: 1266.4 })
  await Promise.resolve()
  expect(calculationResultData.stickyTotalNet).toBe(1266.4)
})

test('whoever has chosen the result for glass sees the whole repair once more is damaged, and can choose it again', () => {
  const shownFor = (isGlassAlone: boolean) => {
    fill({ glass: tree(), isGlassAlone })
    calcResult.updateResult()
    return find('calcResult_calculation')!.dataset.resultType
  }
  // Makes the tab remember that glass was the only damage; the fallback to common depends on this
  // earlier result.
  shownFor(true)
  tick('calcResultCalcTypeSel_glass')
  // Evaluated from left to right. The first result is still glass alone and keeps the choice; the
  // second has more damage for the first time and resets it.
  expect([shownFor(true), shownFor(false)]).toEqual(['glass', 'common'])
  tick('calcResultCalcTypeSel_glass')
  // The result before this one already had more damage, so the new choice is kept.
  expect(shownFor(false)).toBe('glass')
})

test('the busy panel stays while the call runs; after its failure no old amounts come back', () => {
  Object.assign(calculation, { uncalculatedModifications: true, activeBackendCall: true })
  calcResult.showThrobber()
  // Returns early only because a call is active and the busy panel is in the tab; either alone
  // would not hold it.
  calcResult.updateResult()
  expect(find('zidAdCalcWaiting')).not.toBeNull()
  // The modifications stay uncalculated, so the next pass shows the notice with its button instead
  // of the old amounts.
  Object.assign(calculation, { activeBackendCall: false })
  calcResult.updateResult()
  expect(find('tblParts')).toBeNull()
  tick('zidAdExecuteCalculation')
  expect(calculation.recalculate).toHaveBeenCalledWith(true)
})

test('a change in the app takes the amounts out of the open tab, and leaves its ticks to the next calculation', () => {
  provide('zod.presenter.calcResult', calcResult)
  // Switched only after the setup has drawn the tab, since initialize draws nothing in the app.
  // The button reads the mode when it is clicked.
  browserData.mobileMode = true
  tick('deselparts1E')
  Object.assign(calculation, { uncalculatedModifications: true })
  dropPreview()
  expect([find('tblParts'), calcResult.hasModifications()]).toEqual([null, true])
  tick('zidAdExecuteCalculation')
  expect(coordinator.showCalcResultMobile).toHaveBeenCalledWith(true)
})

test('without a result its messages are shown, cleaned', () => {
  fill({ hasCalcResult: false, messages: ['No<br>rates<img src="x" onerror="fail()">'] })
  calcResult.updateResult()
  // The line break and the image stay, while the onerror attribute is gone.
  expect(find('calcResultMessages')!.innerHTML).toMatch(/No<br>rates<img src="x">/)
})

test('an Italian result is left to the side panel, in the app too', () => {
  fill({ defaultCalculationResult: 'italyCommon' })
  calcResult.updateResult()
  expect(host.innerHTML).toBe('')
  browserData.mobileMode = true
  calcResult.updateCalcPreview()
  expect(find('tblParts')).toBeNull()
})

test('a calculation that may only be viewed offers no change', () => {
  configurationData.readOnly = true
  // Setting the flag redraws nothing; initialize passes it to the renderer and forces a new
  // drawing.
  calcResult.initialize(host)
  expect(host.querySelector('#tblParts :is([role="checkbox"], .partNo [role="link"])')).toBeNull()
})

test('another part is stored in the position, and the default part takes it away again', () => {
  const { openDialog } = spyModule('calcResult.dialog.alternativePartDialog', { openDialog: vi.fn() })
  // Of the rows 1234, 1 and 2 only the first has a stored position with code E.
  expect(host.querySelectorAll('.partNo [role="link"]')).toHaveLength(1)
  host.querySelector<HTMLElement>('.partNo [role="link"]')!.click()
  const submit = openDialog!.mock.calls[0]!.at(-1) as (...chosen: [string | null, number | null, boolean]) => void
  const position = () => positionsData.getPositionByDvnAndRc(1234, 'E')!
  // Replaces the positions while the dialog is open and moves 1234 to second place, so the
  // callback has to look its position up again.
  loadPositions(graphical(55, 'E'), graphical(1234, 'E', { discountPercentage: 40 }))
  // For an own number the discount is worked out as if no other part were chosen, so the 40 stays
  // in spite of the new price.
  submit('OWN', 7, true)
  expect(position()).toMatchObject({ price: 7, discountPercentage: 40 })
  submit('Q', 5, false)
  expect(position()).toMatchObject({ partNumber: 'Q', price: 5, partNumberOrigin: 4 })
  expect(position().discountPercentage ?? null).toBeNull()
  // Without number and price the position returns to its default part, and the 40 that was put
  // aside for Q comes back.
  submit(null, null, true)
  expect(position().discountPercentage).toBe(40)
  expect([position().partNumber ?? null, position().price ?? null, position().partNumberOrigin]).toEqual([
    null,
    null,
    0,
  ])
  expect(calculation.recalculate).toHaveBeenCalledTimes(3)
})
