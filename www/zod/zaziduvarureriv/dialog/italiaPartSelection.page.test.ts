import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { answeringPage } from '../../testing/answeringPage.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { calculationResultData } from '../model/calculationResultData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { SelectablePart } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { graphical, loadPositions, standIn } from '../testing/positions.ts'
import { italiaPartSelection as dialog } from './italiaPartSelection.ts'

/**
 * In each list of nine the first three times are for I, the next three for A and the last three
 * for L. The list for replacement has one each for E, A and L. The tags in `descRight` must show
 * as plain text on the tab.
 */
const door: SelectablePart = {
  desc: 'Door',
  dvnLeft: 201,
  dvnRight: 202,
  descRight: '<i>off side</i>',
  constGrp: 10,
  constGrps: [10],
  timesItaliaEasy: [0.5, 1, 1.2, 0.3, 0.4, 0.5, 0.9, 1, 1.1],
  timesItaliaMedium: [1, 1.5, 2, 0.6, 0.7, 0.8, 1.15, 1.2, 1.3],
  timesItaliaHard: [2.5, 3, 4, 0.9, 1, 1.1, 1.4, 1.5, 1.6],
  timesItaliaReplace: [2.2, 0.75, 1.25],
}

const standIns = () => ({
  ...standIn('zod.controller.calculationController', 'checkPendingSave', 'cancelWaitForPendingSave'),
  ...standIn(
    'zod.controller.mainEventController',
    'graphicalPositionModified',
    'graphicsRemoveSelection',
    'showExtendedPartSelectionByDvn',
  ),
})
/**
 * Made anew before each test, so calls counted in one test do not reach the next.
 */
let calls: ReturnType<typeof standIns>

beforeEach(async () => {
  answeringPage(() => ({}))
  await openPageForDialogs()
  calls = standIns()
  // By default no save is pending and the dialog is built at once. The test about waiting replaces
  // this.
  calls.checkPendingSave.mockImplementation((_, build) => build())
  configurationData.productVariant = 'solvenra'
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  // Both numbers lead to the same door, which makes it a pair with a left and a right side.
  selectablePartsData.partsByDvn = { 201: door, 202: door }
  // Vitest runs the returned function after each test, so a dialog left open does not stay for the
  // next one.
  return () => dialog.closeDialog()
})

/**
 * The type hides that the result can be null. Some tests rely on that null to show that an element
 * is missing.
 */
const find = (selector: string) => document.querySelector<HTMLInputElement>(selector)!
const texts = (selector: string) => [...document.querySelectorAll(selector)].map(({ textContent }) => textContent)
const press = (...ids: string[]) => ids.forEach((id) => find(`#${id}`).click())
/**
 * Setting `value` by script fires no event, so the input event is sent by hand.
 */
function enter(id: string, text: string): void {
  find(`#${id}`).value = text
  find(`#${id}`).dispatchEvent(new Event('input'))
}
/**
 * Missing members become empty text: "201 A  *" has two blanks because the time is missing, and
 * "201 L" has lost its trailing ones.
 */
const stored = () =>
  positionsData.currentPositions.map((own) =>
    [own.processNumber, own.repairCode, own.italiaTime, own.italiaWorkLevel].join(' ').trim(),
  )

test('a double click opens the inputs, taps and typed times mark the table, and OK stores them', async () => {
  dialog.showDialog(door)
  expect(texts('[role="tab"]')).toEqual(['201 (left)', '202 (<i>off side</i>)'])
  expect(find('#zidAdItLeft_toggle_I').checkVisibility()).toBe(false)
  await userEvent.dblClick(find('.zidAdItaliaDivider'))
  expect(find('#zidAdItLeft_toggle_I').checkVisibility()).toBe(true)

  find('[data-code="I"]:not([data-cell])').click()
  expect(texts('.zidAdItaliaRcRowSelected')).toEqual(['0,70', '1,50', '1,20'])
  // No cell has 1.1 hours, so the two values around it, 1 and 1.2, are marked instead.
  enter('zidAdItLeft_time_I', '1,1')
  expect([find('#zidAdItLeft_time_I').value, texts('.zidAdItaliaRcRowSelectedOutOfRange')]).toEqual([
    '1,1',
    ['1,00', '1,20'],
  ])
  enter('zidAdItLeft_level_I', '2')
  enter('zidAdItLeft_location_I', '3')
  // Its second half lands on the table, which has moved up.
  await userEvent.dblClick(find('.zidAdItaliaDivider'))
  press('detailInfoModalOk')
  // The typed time is stored with "*" as its work level, while A and L keep the times from the tap
  // and have no level.
  expect(stored()).toEqual(['201 I 1.1 *', '201 A 0.7', '201 L 1.2'])
  // Level and location were typed as text and are stored as numbers. The construction group comes
  // from the door.
  expect(positionsData.currentPositions[0]).toMatchObject({ workLevel: 2, location: 3, constructionGroupKey: 10 })
  expect(document.querySelector('dialog')).toBeNull()
})

// 202 is the right side of the door. Without a number the left side is shown.
test.each([
  [202, 'Right'],
  [201, 'Left'],
  [null, 'Left'],
])('opened for %s, a pair shows the tab %s', (dvn, side) => {
  dialog.showDialog(door, { dvn })
  expect(find('[aria-selected="true"]').id).toBe(`italiaRcDialog__${side.toLowerCase()}Tab`)
})

test('errors of both sides stand in one box, and nothing is stored until both are right', () => {
  dialog.showDialog(door)
  press('zidAdItLeft_toggle_A', 'italiaRcDialog__rightTab', 'zidAdItRight_toggle_E')
  enter('zidAdItLeft_time_A', 'abc')
  enter('zidAdItRight_price_E', '1,234')
  press('detailInfoModalOk')
  // The text before the colon is the label of the input. The left side's error comes first,
  // although the right tab was in front.
  expect(texts('.zidAdValidationErrorDlg li').map((text) => text.split(':')[0])).toEqual(['Time', 'Price, net'])
  // The left input is visible again, so the refusal has switched back to the side of the first
  // error.
  expect([stored(), find('#zidAdItLeft_time_A').checkVisibility()]).toEqual([[], true])

  press('btnExtSelOK')
  // An empty time is no error: A is stored without a time but still with "*".
  enter('zidAdItLeft_time_A', '')
  enter('zidAdItRight_price_E', '99,5')
  press('detailInfoModalOk')
  // Choosing E on the right has brought A and L along, with the replacement times 2.2, 0.75 and
  // 1.25.
  expect(stored()).toEqual(['201 A  *', '202 E 2.2 E', '202 A 0.75 E', '202 L 1.25 E'])
  expect(positionsData.getPositionByDvnAndRc(202, 'E')!.price).toBe(99.5)
  // One call reports both sides, not one call for each.
  expect(calls.graphicalPositionModified).toHaveBeenCalledExactlyOnceWith(201, 202)
})

// Three decimals are too many for each of the inputs, and each must report its own error, in the
// order in which they are listed.
test.each([
  ['too many decimals', '99,555', '1,555', '0,555'],
  ['less than nothing', '-50', '-3', '-5'],
])('%s: amount, time and discount are refused', (_, price, time, discount) => {
  dialog.showDialog(door)
  press('zidAdItLeft_toggle_E')
  enter('zidAdItLeft_price_E', price)
  enter('zidAdItLeft_time_E', time)
  enter('zidAdItLeft_discount_E', discount)
  press('detailInfoModalOk')
  expect(texts('.zidAdValidationErrorDlg li').map((text) => text.split(':')[0])).toEqual([
    'Price, net',
    'Time',
    'Discount',
  ])
  expect(stored()).toEqual([])
})

test('OK finds its positions after a save has numbered them anew, and keeps what it does not offer', () => {
  const [repair, paint, other] = [graphical(201, 'I', { workLevel: 0 }), graphical(201, 'L'), graphical(55, 'E')]
  loadPositions(repair, paint, other)
  dialog.showDialog(door)
  // The same positions are loaded in another order while the dialog is open, so OK can't rely on
  // what it saw when it was opened.
  loadPositions(other, repair, paint)
  // Cell 8 is the last of the nine for I, the third of the hard times: 4 hours, stored as "3max".
  find('[data-code="I"][data-cell="8"]').click()
  press('zidAdItLeft_toggle_L', 'detailInfoModalOk')
  // L is gone because its toggle was pressed, and 55 stays because the door doesn't offer it.
  expect(stored()).toEqual(['55 E', '201 I 4 3max'])
  // A work level of 0 must outlast OK and not be taken for a missing one.
  expect(positionsData.getPositionByDvnAndRc(201, 'I')!.workLevel).toBe(0)
})

test('a side that was only looked at keeps the times of the catalogue', () => {
  loadPositions(graphical(201, 'I', { italiaTime: 2 }), graphical(201, 'L'), graphical(202, 'E'), graphical(202, 'L'))
  dialog.showDialog(door)
  press('detailInfoModalOk')
  // The positions without a time must not get one just because the dialog was opened and closed
  // with OK.
  expect(stored()).toEqual(['201 I 2', '201 L', '202 E', '202 L'])
  dialog.showDialog(door)
  find('[data-code="I"][data-cell="4"]').click()
  press('detailInfoModalOk')
  expect(stored()).toEqual(['201 I 1.5 2avg', '201 L', '202 E', '202 L'])
})

test('a new part keeps the time that it has in the result when it gets a discount', () => {
  loadPositions(graphical(202, 'E'), graphical(202, 'L'))
  const listData = [{ processNo: '202', timeLA: '2,95', timeVE: '1,25' }]
  // Registered before the result is filled in, so the defaults come back even if an expectation
  // below fails.
  onTestFinished(() => calculationResultData.resetToDefaults())
  Object.assign(calculationResultData, {
    defaultCalculationResult: 'italyCommon',
    hasCalcResult: true,
    italyCommon: { ItaliaPositions: { listData } },
  })
  dialog.showDialog(door)
  // The time from the result is just the placeholder. The input itself is empty, so OK has no
  // typed time to store.
  expect([find('#zidAdItRight_time_E').value, find('#zidAdItRight_time_E').placeholder]).toEqual(['', '2,95'])
  enter('zidAdItRight_discount_E', '10')
  press('detailInfoModalOk')
  // The discount is stored, but the position still has no time of its own.
  expect([stored()[0], positionsData.currentPositions[0]!.discountPercentage]).toEqual(['202 E', 10])
})

// A surcharge is a discount of less than nothing.
test('what was typed in the result is shown, outlasts OK, and ends only where it is changed', () => {
  loadPositions(graphical(201, 'I', { italiaTime: 1.5, italiaWorkLevel: '2avg' }), graphical(202, 'E'))
  const left = { processNumber: 201, timeLA: 3 }
  const right = { processNumber: 202, timeLA: 5, timeVE: 2, partPrice: 80, discount: 9.0909, discountType: 'M' }
  positionsData.italiaOverwrites = [left, right]
  dialog.showDialog(door)
  const shown = ['Left_time_I', 'Right_time_E', 'Right_time_L', 'Right_price_E', 'Right_discount_E']
  // The right side shows the overwritten values, the discount of type "M" with a minus sign and
  // rounded to two decimals.
  expect(shown.map((id) => find(`#zidAdIt${id}`).value)).toEqual(['3,00', '5,00', '2,00', '80,00', '-9,09'])
  expect(texts('#italiaRcDialog__left .zidAdItaliaRcRowSelected')).toEqual(['3,00'])

  // The very time that the position still has.
  find('[data-code="I"][data-cell="4"]').click()
  press('detailInfoModalOk')
  // On the right, L had no position before, so the shown time of 2 is stored for it with "*",
  // while A gets its replacement time of 0.75.
  expect(stored()).toEqual(['201 I 1.5 2avg', '202 E', '202 A 0.75 E', '202 L 2 *'])
  // The overwritten time has ended and the row is marked as modified.
  expect(left).toMatchObject({ timeLA: null, internalState: positionsData.STATE_MODIFIED })
  // The untouched values stay exact: 9.0909 is not replaced by the rounded 9.09 of the input.
  expect(right).toMatchObject({ timeLA: 5, partPrice: 80, discount: 9.0909, discountType: 'M' })
})

test('a read-only calculation shows what is stored, and stays as it is', () => {
  loadPositions(graphical(201, 'E', { price: 80 }))
  configurationData.readOnly = true
  dialog.showDialog(door)
  find('[data-code="I"][data-cell="8"]').click()
  expect(texts('.zidAdItaliaRcRowSelected')).toEqual(['2,20'])
  expect([find('#zidAdItLeft_price_E').value, find('#zidAdItLeft_price_E').readOnly]).toEqual(['80,00', true])
  press('detailInfoModalOk')
  expect([stored(), document.querySelector('dialog')]).toEqual([['201 E'], null])
  expect(calls.graphicalPositionModified).not.toHaveBeenCalled()
})

test('it waits for a save of its part, and leaves for the standard selection of the side shown without storing', () => {
  // The third argument is called in place of the second, as if a save were still under way.
  calls.checkPendingSave.mockImplementation((_, __, wait) => wait())
  dialog.showDialog(door)
  expect([Boolean(find('#zidAdDlgWaiting')), find('#btnCalculateZAV')]).toEqual([true, null])
  // Calling the second argument by hand plays the end of the save, after which the dialog is
  // built.
  calls.checkPendingSave.mock.lastCall![1]()
  press('italiaRcDialog__rightTab', 'zidAdItRight_toggle_E', 'btnCalculateZAV', 'btnDelConfCancel')
  expect(calls.showExtendedPartSelectionByDvn).not.toHaveBeenCalled()
  // dispatchEvent() returns false when a listener has prevented the default. So after Cancel the
  // page still warns of choices that are not stored.
  expect(dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(false)
  press('btnCalculateZAV', 'btnDelConfOk')
  // 202 is passed because the right tab was in front, and 10 is the door's construction group.
  expect(calls.showExtendedPartSelectionByDvn).toHaveBeenCalledExactlyOnceWith('zav', 10, 202, {})
  // The wait for the save has to be cancelled before the other selection opens.
  expect(calls.cancelWaitForPendingSave).toHaveBeenCalledBefore(calls.showExtendedPartSelectionByDvn)
  expect(calls.graphicsRemoveSelection).toHaveBeenCalledOnce()
  expect(stored()).toEqual([])
})

test('a part with one side has no tabs, and the app offers nothing that needs the server', () => {
  browserData.mobileMode = true
  // A number of 0 stands for a side that doesn't exist, so the ids have "Only" in place of "Left"
  // or "Right".
  dialog.showDialog({ ...door, dvnLeft: 0 })
  // One null covers the tabs, the button and the info element, as the selector would find
  // whichever of them is there.
  expect(document.querySelector('[role="tab"], #btnOpenVI, #zidAdItOnly_info')).toBeNull()
  press('zidAdItOnly_toggle_L', 'detailInfoModalOk')
  expect(stored()).toEqual(['202 L 1.2'])
})
