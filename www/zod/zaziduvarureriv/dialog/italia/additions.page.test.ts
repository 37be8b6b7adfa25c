/** Bench, additional work and common discount, and the frame that they share. */
import { beforeEach, expect, test } from 'vitest'
import { answeringPage, outOfOrder } from '../../../testing/answeringPage.ts'
import { addDialogData } from '../../model/addDialogData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { openPageForDialogs } from '../../testing/dialogs.ts'
import { graphical, loadPositions, manual, standIn } from '../../testing/positions.ts'
import { additionalWorkDialog } from './additionalWorkDialog.ts'
import { discountDialog } from './discountDialog.ts'
import { workbenchDialog } from './workbenchDialog.ts'

/**
 * Item 1 has markup in its name and no maximum. The other two have maxima, 2 and 4, for the checks
 * of the limit.
 */
const catalogue = {
  italiaWorkbench: {
    defaultPriceTrad: 95,
    defaultPriceUniv: 140,
    defaultWorkFront: 2.5,
    defaultWorkBack: 2,
    defaultWorkTotal: 4,
    defaultWorkStrips: 1.2,
  },
  italiaAddWork: [
    { id: 1, desc: 'Seam <b>', time: 0.5 },
    { id: 2, desc: 'Headlamp', time: 0.3, max: 2 },
    { id: 3, desc: 'Wheel', time: 0.2, max: 4 },
  ],
}

let coordinator: ReturnType<typeof standIn<'positionsModified'>>

// The catalogue is put into the model directly, so that the dialogs open without waiting. Tests
// about loading reset it first and then get it from the answering page.
beforeEach(async () => {
  answeringPage(() => catalogue)
  await openPageForDialogs()
  coordinator = standIn('zod.controller.mainEventController', 'positionsModified')
  configurationData.productVariant = 'solvenra'
  addDialogData.initializeData(catalogue)
})

const find = (selector: string) => document.querySelector<HTMLInputElement>(selector)!
const press = (...ids: string[]) => ids.forEach((id) => find(`#${id}`).click())
const choose = (...values: string[]) => values.forEach((value) => find(`[value="${value}"]`).click())
const openDialogs = () => document.querySelectorAll('dialog').length
/**
 * Setting a value by script fires no events, so those of real typing are sent afterwards; the
 * checks made while typing depend on them.
 */
function enter(fields: Record<string, string>): void {
  for (const [id, text] of Object.entries(fields)) {
    find(`#${id}`).value = text
    for (const name of ['input', 'change']) find(`#${id}`).dispatchEvent(new Event(name))
  }
}
/**
 * Reads the lines and then closes the message, so that the dialog beneath can be used again.
 */
function errors(): string[] {
  const lines = [...document.querySelectorAll('.zidAdValidationErrorDlg li')].map(({ textContent }) => textContent)
  press('btnExtSelOK')
  return lines
}
/**
 * One line per position: type, part number, name, price, amount and time. Values that are not set
 * leave their place between the bars empty.
 */
const stored = () =>
  positionsData.currentPositions.map((own) =>
    [own.type, own.partNumber, own.processName, own.price, own.amount, own.time].join('|'),
  )
const item = (partNumber: string, values: Partial<RepairPosition>): RepairPosition => ({
  type: 10,
  processNumber: 0,
  repairCode: 'N',
  partNumber,
  ...values,
})

// The untouched dialog stores the traditional price of 95. Choosing 'universal' brings 140, which
// 'other' leaves as it is, and 'total' brings the 4 hours of the catalogue.
test('the bench starts as a traditional one, comes back as it was stored, and goes with its price', () => {
  workbenchDialog.showWorkbenchDialog()
  press('btnWbOK')
  expect(stored()).toEqual(['10|99999|traditional|95|0|'])

  workbenchDialog.showWorkbenchDialog()
  choose('universal', 'other', 'total')
  enter({ repairBenchObstacles: '0,5', repairBenchPreparation: '0,25' })
  press('btnWbOK')
  workbenchDialog.showWorkbenchDialog()
  press('btnWbOK')
  expect(stored()).toEqual(['10|99999|other|140|3|4', '10|9999A||||0.5', '10|9999B||||0.25'])
  // OK was pressed three times, but the third time nothing had been changed, so just two saves are
  // reported.
  expect(coordinator.positionsModified.mock.calls).toEqual([[true], [true]])

  workbenchDialog.showWorkbenchDialog()
  enter({ repairBenchDefaultPrice: '', repairBenchObstacles: '-1' })
  press('btnWbOK')
  expect(stored()).toEqual(['10|9999B||||0.25'])
})

test('the bench stores nothing beside an error, and finds its positions after a save has numbered them anew', () => {
  const [bench, obstacles] = [
    item('99999', { processName: 'universal', amount: 1, time: 9 }),
    item('9999A', { time: 1, italiaTime: 3 }),
  ]
  loadPositions(bench, obstacles)
  workbenchDialog.showWorkbenchDialog()
  enter({ repairBenchDefaultPrice: '-95', repairBenchObstacles: '1,234', repairBenchPreparation: 'x' })
  press('btnWbOK')
  // The errors come in the order of the fields; the text before the colon is the field's label.
  expect(errors().map((line) => line.split(': ')[0])).toEqual(['Price, net', 'Obstacles', 'Preparation'])
  expect(positionsData.modifiedPositions).toEqual([])

  // The dialog is still open while its positions come back in another order, behind a graphical
  // one. It must find them by part number again, or it would write into the wrong lines.
  loadPositions(graphical(55, 'E'), obstacles, bench)
  enter({ repairBenchDefaultPrice: '140', repairBenchObstacles: '2', repairBenchPreparation: '' })
  press('btnWbOK')
  // The bench's stored time of 9 gives way to the 2.5 of the catalogue for work at the front.
  expect(stored()).toEqual(['1|||||', '10|9999A||||2', '10|99999|universal|140|1|2.5'])
  // A changed time ends the one set in the result. The JSON text tells null from undefined, since
  // an undefined value would be left out of it.
  expect(JSON.stringify(positionsData.getItaliaAddPosByPartNo('9999A'))).toContain('"italiaTime":null')
})

test('the bench shows the price and times that were typed in the result, and ends those that are changed', () => {
  loadPositions(item('99999', { processName: 'universal', amount: 3, price: 140, time: 4 }), item('9999A', { time: 1 }))
  // These values win over the positions: the fields show 120 instead of 140, 3 instead of 4, and 2
  // instead of 1.
  positionsData.italiaOverwrites = [
    { partNoItalia: '99999', partPrice: 120, timeLA: 3 },
    { partNoItalia: '9999A', timeLA: 2 },
  ]
  const fields = ['repairBenchDefaultPrice', 'repairBenchTime', 'repairBenchObstacles']
  workbenchDialog.showWorkbenchDialog()
  expect(fields.map((id) => find(`#${id}`).value)).toEqual(['120,00', '3,00', '2,00'])
  // Showing overwritten values is no change, so OK alone must not write them into the positions.
  press('btnWbOK')
  expect(positionsData.modifiedPositions).toEqual([])

  workbenchDialog.showWorkbenchDialog()
  // Both entries equal what the positions hold already, yet they differ from what the fields
  // showed, so the overwrites end. The time of the bench was not touched and keeps its 3.
  enter({ repairBenchDefaultPrice: '140', repairBenchObstacles: '1' })
  press('btnWbOK')
  expect(positionsData.italiaOverwrites).toMatchObject([{ partPrice: null, timeLA: 3 }, { timeLA: null }])
  expect(coordinator.positionsModified).toHaveBeenCalledOnce()
})

// The user's line has the name of item 3 but no amount. Its field is empty in each round, and
// saving it empty must not remove the line.
test('additional work is counted, changed and removed; a line of the user with the same name stays', () => {
  loadPositions(manual('wheel', 'A', { time: 1 }))
  const ownLine = '2||wheel|||1'
  // The time follows the amount at 0.5 each: 3 gives 1.5 and 2 gives 1, while 0 takes the position
  // away.
  for (const [amount, expected] of [
    ['3', ['3||Seam <b>||3|1.5']],
    ['2', ['3||Seam <b>||2|1']],
    ['0', []],
  ] as const) {
    additionalWorkDialog.showAdditionalWorkDialog()
    enter({ zidAdItAddTime1: amount })
    // Sorting between typing and OK shows that the inputs keep their text when the rows are moved.
    find('#zidAdItaliaWorkTable th').click()
    press('btnEqOK')
    expect(stored()).toEqual([ownLine, ...expected])
  }
  expect(coordinator.positionsModified).toHaveBeenCalledTimes(3)
})

test('wrong amounts are told together, in the order of the list', () => {
  additionalWorkDialog.showAdditionalWorkDialog()
  // One field per kind of error: not a whole number, above the maximum of 2, and negative.
  enter({ zidAdItAddTime1: '2.5', zidAdItAddTime2: '3', zidAdItAddTime3: '-1' })
  press('btnEqOK')
  expect(errors()).toEqual([
    expect.stringMatching(/^Seam <b>: Please enter a whole number/),
    'The number for “Headlamp” can be at most 2',
    'Wheel: The value must not be negative.',
  ])
  // The errors leave nothing stored and the dialog open, so that the amounts can be corrected in
  // place.
  expect([stored(), openDialogs()]).toEqual([[], 1])
  enter({ zidAdItAddTime1: '', zidAdItAddTime2: '2', zidAdItAddTime3: '' })
  press('btnEqOK')
  // The maximum itself is allowed, and 2 times 0.3 gives 0.6. The two emptied fields store
  // nothing.
  expect(stored()).toEqual(['3||Headlamp||2|0.6'])
})

test('a discount is checked while it is typed, and the empty type takes it away', () => {
  const { updateDiscounts } = standIn('zod.presenter.calcResultPositions', 'updateDiscounts')
  discountDialog.showDiscountDialog()
  expect(
    [...document.querySelector<HTMLSelectElement>('#discountType')!.options].map(({ text }) => text).slice(3),
  ).toEqual(['M – surcharge', 'C – discount'])
  // Three decimals are marked as soon as they are typed, before OK is pressed.
  enter({ discountPercentage: '12,555' })
  expect(find('#discountPercentage').classList).toContain('zidAdInputInvalid')
  enter({ discountPercentage: '-5' })
  press('btnDiscOK')
  expect(errors()).toEqual(['Percentage:The value must not be negative.'])
  // Above 100 is refused for the type chosen at first; the same 112,5 goes through once the type
  // is the surcharge 'M'.
  enter({ discountPercentage: '112,5' })
  press('btnDiscOK')
  expect(errors()).toEqual([expect.stringMatching(/100/)])
  enter({ discountType: 'M' })
  press('btnDiscOK')

  discountDialog.showDiscountDialog()
  // The empty type disables the percentage, so the 'x' in it is not checked and null is sent.
  enter({ discountPercentage: 'x', discountType: '' })
  expect(find('#discountPercentage').disabled).toBe(true)
  press('btnDiscOK')
  expect(updateDiscounts.mock.calls).toEqual([
    ['M', 112.5],
    ['', null],
  ])
})

test('OK does nothing while the data load, and only closes in a read-only calculation', async () => {
  // Without the catalogue the dialog has to load it, which leaves time to press OK before the form
  // exists.
  addDialogData.resetToDefaults()
  workbenchDialog.showWorkbenchDialog()
  press('btnWbOK')
  expect([openDialogs(), stored()]).toEqual([1, []])
  // Set before the answer arrives, so that the form is drawn disabled.
  configurationData.readOnly = true
  await expect.poll(() => find('#repairBenchDefaultPrice')?.matches(':disabled')).toBe(true)
  press('btnWbOK')
  expect([openDialogs(), stored(), coordinator.positionsModified.mock.calls]).toEqual([0, [], []])
})

test('a list that can not be fetched is told, and its dialog closes', async () => {
  addDialogData.resetToDefaults()
  // Takes the place of the answering page from beforeEach, so the request for the list fails.
  answeringPage(outOfOrder)
  additionalWorkDialog.showAdditionalWorkDialog()
  await expect
    .poll(() => find('.zidAdMsgDlg')?.textContent)
    .toMatch(/^error retrieving data for additional positions ./)
  expect(find('#btnEqOK')).toBeNull()
})
