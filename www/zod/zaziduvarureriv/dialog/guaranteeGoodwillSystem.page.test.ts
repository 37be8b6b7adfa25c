import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { answeringPage } from '../../testing/answeringPage.ts'
import { guaranteeGoodwillSystemController as controller } from '../controller/guaranteeGoodwillSystemController.ts'
import { defaultCopies } from '../controller/positionsController/workingCopies.ts'
import { positionsData } from '../model/positionsData.ts'
import type { PartPosition } from '../model/records.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { graphical, standIn } from '../testing/positions.ts'
import { guaranteeGoodwillSystem as dialog, type GoodwillOpening } from './guaranteeGoodwillSystem.ts'

const element = (selector: string) => document.querySelector<HTMLInputElement>(selector)!
/**
 * Rows and columns count from 1, in the order shown and not in that of `rows()`. Column 2 holds
 * the description, column 3 the time.
 */
const cell = (row: number, column: number) => element(`#goodwillTable tr:nth-child(${row}) > td:nth-child(${column})`)
const timeField = (row: number) => cell(row, 3).querySelector('input')!
const ok = () => element('#btnGoodwillDialogOk')
const handed = vi.fn()

/** Shown in the order polish, rust, seam. */
const rows = () => [
  { APN: '3', AMK: 'NA', desc: 'Seam' },
  { APN: '1', AMK: 'LB', desc: '<b>Polish', time: 0.5 },
  { APN: '2', AMK: 'DR', desc: 'Rust', time: 0 },
]
/**
 * The rows are made anew for each opening, because the dialog writes `selected`, `time` and
 * `manual` into the very objects it is given.
 */
const open = (...opening: GoodwillOpening) => dialog.openGoodwillDialog(null, rows(), 1234, ...opening)

beforeEach(async () => {
  await openPageForDialogs()
  // The decimal comma decides how typed times are read: '2,5' is two and a half hours here.
  answeringPage(() => ({}), { decimalSeparator: ',', thousandsSeparator: '.' })
  // Data without `isHtml5` means that the dialog has no owner, so OK calls `updateOpelSelection`.
  Object.assign(zavInstance, { data: {}, updateOpelSelection: handed.mockClear() })
  Object.assign(controller, { selectedGoodwillData: {}, tempGoodwillData: {} })
})
afterEach(dialog.closeDialog)

// 2.184 belongs to both groups, so the paint type 32 decides for 3L. 1.82 exists in 2L alone and
// stays chosen although 32 disables that group. 7 is no known rate and gives way to 2.621, the
// first of 3L.
test.each<[GoodwillOpening, string, string, string]>([
  [[], '2.184', '2L', '3L'],
  [[null, null, 32], '2.621', '3L', '2L'],
  [['1.820', null, 20], '1.82', '2L', '3L'],
  [[2.184, null, 32], '2.184', '3L', '2L'],
  [[1.82, null, 32], '1.82', '2L', '2L'],
  [[7, null, 32], '2.621', '3L', '2L'],
])('opened with %j, OK gives the rate %s of %s; %s is disabled', (opening, ruleset, rulesetId, disabled) => {
  open(...opening)
  expect(element('[name="rulesets"]:disabled').closest('fieldset')!.id).toBe(`zidAdGoodwillRulesets${disabled}`)
  ok().click()
  expect(handed).toHaveBeenCalledExactlyOnceWith({ DVN: 1234, ruleset, rulesetId, selection: [] })
})

test('rows are chosen by a tap, and OK waits until every time can be read', async () => {
  // The earlier choice names the seam, which is sorted into row 3. Its 1.5 hours fill the field
  // there, while rust with its time of 0 gets a field with '0,00'.
  open(null, [{ APN: '3', AMK: 'NA', time: 1.5 }])
  expect([cell(1, 2).textContent, timeField(2).value, timeField(3).value]).toEqual(['<b>Polish', '0,00', '1,50'])
  await userEvent.click(cell(2, 2))
  await userEvent.clear(timeField(2))
  // A negative time is marked once the field loses the focus, which happens when the next line
  // fills the other row.
  await userEvent.fill(timeField(3), '-1')
  await userEvent.fill(timeField(2), '2,5')
  expect(ok().disabled).toBe(true)
  // The mark goes while the correction is being typed, so OK can be clicked without leaving the
  // field first.
  await userEvent.fill(timeField(3), '3')
  await userEvent.click(ok())
  expect(handed.mock.lastCall![0].selection).toEqual([
    { APN: '2', AMK: 'DR', desc: 'Rust', time: 2.5, manual: true },
    { APN: '3', AMK: 'NA', desc: 'Seam', time: 3, manual: true, selected: true },
  ])
})

test('a time that can be read in two ways keeps the dialog open', async () => {
  open()
  await userEvent.click(cell(2, 2))
  await userEvent.fill(timeField(2), '1,255')
  // A click from a script leaves the focus in the field. So `read()` itself has to end the typing
  // before it looks for marks.
  ok().click()
  expect([ok().disabled, timeField(2).value, handed.mock.calls]).toEqual([true, '1,255', []])
  // `dispatchEvent` returns false when a listener has prevented the default, which here means that
  // the browser would ask before leaving.
  const isLeftUnasked = dispatchEvent(new Event('beforeunload', { cancelable: true }))
  expect(isLeftUnasked).toBe(false)
})

function openForOwner(positions: object) {
  Object.assign(zavInstance, { data: { isHtml5: true } })
  const extended = standIn('zod.dialog.extendedSelectionDialog', 'updateRcSelection')
  Object.assign(extended, { hasGuaranteeGoodwillData: {} })
  standIn('zod.controller.calculationController', 'flagModified')
  dialog.openGoodwillDialog({ part: null, positionsByRc: positions as PartPosition }, rows(), 1234)
  // The dialog changes these same copies, so a test can look at them after OK.
  return { copies: defaultCopies(positions as PartPosition), updateRcSelection: extended.updateRcSelection }
}

test.each(['#btnGoodwillDialogCancel', '#btnGoodwillDialogOk'])('%s without a choice adds no painting', (button) => {
  const { copies } = openForOwner({})
  element(button).click()
  expect(copies).toEqual({})
})

// Row 1 has the code LB and turns the open level -1 into 0; row 2 has DR and turns it into 2. A
// level already set, such as 3, is kept.
test.each([
  [1, -1, 0],
  [2, -1, 2],
  [1, 3, 3],
])('for the owner, row %i turns the lacquer level %i into %i', (row, lacquerLevel, expected) => {
  const { copies, updateRcSelection } = openForOwner({ L: graphical(1234, 'L', { lacquerLevel }) })
  cell(row, 2).click()
  ok().click()
  expect(copies.L!.lacquerLevel).toBe(expected)
  expect(updateRcSelection).toHaveBeenCalledWith(1234, 'L', true)
  expect(controller.getTempGoodwillData()).toMatchObject({ paintMaterial: '2.184', dvnMap: { 1234: [{}] } })
  expect(handed).not.toHaveBeenCalled()
})

test('the owner’s earlier choice comes back, and a removed painting is made anew', () => {
  // Nothing is tapped in this test: the stored choice alone must tick row 1, or OK would hand on
  // an empty selection and leave the painting removed.
  controller.selectedGoodwillData = { dvnMap: { 1234: [{ APN: '1', AMK: 'LB' }] } }
  const { copies } = openForOwner({ L: graphical(1234, 'L', { internalState: positionsData.STATE_REMOVED }) })
  ok().click()
  expect(copies.L!.internalState).toBe(positionsData.STATE_NEW)
})
