/*
 * Drives the edit dialog in a real page: a test loads positions, opens the dialog, types into its
 * fields and clicks a button. It then compares the stored positions, the calls of the callback and
 * the changes reported to the coordinator. The dialog and the data models are shared objects, so
 * the page is prepared before each test and the dialog closed after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import '../../../styles/theme.css'
import { provide, type ModuleId } from '../../modules.ts'
import { positionsController } from '../controller/positionsController.ts'
import { inputTypes } from '../enum/inputTypes.ts'
import { agreeToLoss, enter, errors, find, openPageForDialogs } from '../testing/dialogs.ts'
import { graphical, loadPositions, manual, standIn } from '../testing/positions.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { addDialogData } from '../model/addDialogData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { RepairPosition } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { positionEditDialog as dialog } from './positionEditDialog.ts'

/**
 * Replaced before each test, so its call counts start at zero.
 */
let coordinator: Record<string, ReturnType<typeof vi.fn>>

beforeEach(async () => {
  await openPageForDialogs()
  coordinator = standIn('zod.controller.mainEventController', 'positionsModified')
})
afterEach(() => {
  // The dialog is a single object, and one left open would carry its state into the next test.
  // Without an open dialog this does nothing.
  dialog.closeDialog()
  vi.restoreAllMocks()
})

const title = () => document.querySelector('dialog h2')!.textContent
const confirm = () => find('btnExtSelOK').click()
/**
 * One line per position: number or else name, then code and price. A missing price joins as an
 * empty string and is trimmed away, which gives '1234 E'. Sorting keeps the order of storage out
 * of the comparisons.
 */
const stored = () =>
  positionsData.currentPositions
    .map(({ processNumber, processName, repairCode, price }) =>
      [processNumber || processName, repairCode, price].join(' ').trim(),
    )
    .toSorted()

// Three rounds with one position: cancelled, refused and then corrected, and confirmed without a
// change.
test('a stored position changes only with OK', () => {
  loadPositions(graphical(1234, 'E', { price: 10, processName: 'Door <left>' }))
  const callback = vi.fn()
  const position = positionsData.currentPositions[0]!
  dialog.showDialog(position, callback)
  expect(title()).toBe('Edit position')
  expect(find('zidAdPosEditHeader').innerText).toContain('Door <left>')
  enter('editprice', 20)
  find('btnExtSelCancel').click()
  agreeToLoss()
  expect([stored(), callback.mock.calls]).toEqual([['1234 E 10'], []])

  dialog.showDialog(position, callback)
  enter('editprice', 'x')
  confirm()
  expect(errors()).toHaveLength(1)
  // The error message is a dialog of its own above the edit dialog, and both have an OK button.
  // This one closes the message, so that the price can be corrected.
  document.querySelector<HTMLElement>('dialog:last-of-type .btn_ok')!.click()
  enter('editprice', 20)
  confirm()
  expect(stored()).toEqual(['1234 E 20'])
  expect(coordinator.positionsModified!.mock.calls).toEqual([[false]])
  expect(callback.mock.lastCall![0]).toMatchObject({ price: 20 })
  expect(document.querySelector('dialog')).toBeNull()

  dialog.showDialog(positionsData.currentPositions[0]!, callback)
  confirm()
  // OK without a change still calls the callback, now for the second time, but reports no further
  // modification.
  expect([callback.mock.calls.length, coordinator.positionsModified!.mock.calls.length]).toEqual([2, 1])
})

test('a position that was stored without the side of its part gets it, but keeps a name of its own', () => {
  // The description names both sides, parted by @. Number 22 is the right one, hence the R at the
  // start of the expected zodInfo.
  selectablePartsData.addParts([{ dvnLeft: 21, dvnRight: 22, desc: 'Door left@Door right', rcsRight: ['E'] }])
  loadPositions(graphical(22, 'E'), graphical(22, 'A', { isManualName: true, processName: 'Handle', time: 1 }))
  // Loops over a copy of the list, since confirming may replace entries of currentPositions.
  for (const position of [...positionsData.currentPositions]) {
    dialog.showDialog(position)
    confirm()
  }
  const [replaced, removed] = positionsData.currentPositions
  expect(replaced).toMatchObject({ processName: 'Door left@Door right', zodInfo: expect.stringMatching(/^R\|/) })
  expect(removed).toMatchObject({ processName: 'Handle' })
})

// Both descriptions become the identifier *RADIATOR, under which the copies of a part keep one
// position per code. The price 231,00 proves that the first line was opened and not the last one.
test('of two lines with one description and code, the one that was given is changed', () => {
  loadPositions(manual('Radiator', 'N', { price: 231 }), manual('radiator', 'N', { price: 5 }))
  dialog.showDialog(positionsData.currentPositions[0]!)
  expect(find('editprice').value).toBe('231,00')
  enter('editprice', 10)
  confirm()
  expect(stored()).toEqual(['Radiator N 10', 'radiator N 5'])

  dialog.showDialog(positionsData.currentPositions[0]!)
  enter('editDesc', 'Cooler')
  confirm()
  expect(stored()).toEqual(['Cooler N 10', 'radiator N 5'])
})

test('a new position takes the place of what it conflicts with', () => {
  loadPositions(graphical(1234, 'I', { time: 1 }), graphical(1234, 'L'))
  dialog.showDialog(positionsController.createNewDefaultPosition(null, 1234, 'E'))
  expect(title()).toBe('Add position')
  confirm()
  expect(stored()).toEqual(['1234 E', '1234 L'])
})

test('paint that the user wants with every new part comes with one that is added by its number', () => {
  configurationData.lacquerAutomatics = true
  // Level 4 is set for paint with an E, and the L that gets added must carry this level and name E
  // as its parent.
  selectablePartsData.partsByDvn[1234]!.lacquerE = 4
  loadPositions()
  dialog.showDialog(positionsController.createNewDefaultPosition(null, 1234, 'E'))
  confirm()
  expect(stored()).toEqual(['1234 E', '1234 L'])
  expect(positionsData.getPositionByDvnAndRc(1234, 'L')).toMatchObject({ lacquerLevel: 4, parentRepairCode: 'E' })
})

/**
 * Belongs to no list yet, so it is stored only when the dialog is confirmed.
 */
const newManual = (processName: string, repairCode: string): RepairPosition => ({
  ...positionsController.createNewManualPosition(repairCode),
  processName,
})

// The last two rows clash in different ways: 'polish' differs from the line's own description only
// in case, and 'Washing' belongs to another line with the same code N.
test.each([
  ['', 'Please enter a value.'],
  ['  ', 'Please enter a value.'],
  ['polish', 'There is already a position with this description and work.'],
  ['Washing', 'There is already a position with this description and work.'],
])('a description of "%s" is refused', (description, warning) => {
  loadPositions(manual('Polish', 'N', { price: 5 }), manual('Washing', 'N', { price: 1 }))
  dialog.showDialog(positionsData.currentPositions[0]!)
  expect(find('zidAdEditDescWarning').checkVisibility()).toBe(false)
  enter('editDesc', description)
  // The warning appears while typing, before OK is clicked. OK then repeats it behind the label of
  // the field.
  expect(find('zidAdEditDescWarning').innerText).toBe(warning)
  confirm()
  expect(errors()).toEqual([`Description: ${warning}`])
  expect(stored()).toEqual(['Polish N 5', 'Washing N 1'])
})

// Washing exists already, but with code I, so an N of that name is free. The spaces around the
// input are dropped, and the L of Polish stays where it is.
test('a new description makes a new position with the same values, reported as one change', () => {
  const listed = manual('Polish', 'N', { price: 5, processNameTextNumber: 7 })
  loadPositions(listed, manual('Polish', 'L'), manual('Washing', 'I', { time: 1 }))
  const callback = vi.fn()
  dialog.showDialog(positionsData.currentPositions[0]!, callback)
  enter('editDesc', ' Washing ')
  confirm()
  expect(stored()).toEqual(['Polish L', 'Washing I', 'Washing N 5'])
  expect(coordinator.positionsModified).toHaveBeenCalledOnce()
  expect(callback.mock.lastCall![0]).toMatchObject({ processName: 'Washing', isManualName: true, price: 5 })
  const { lnr, processNameTextNumber } = positionsData.getManPositionsByDesc('Washing')!.N!
  // The text number 7 belonged to the old description and must not follow the new one. The missing
  // lnr shows that this is a new position rather than the renamed old one.
  expect([lnr, processNameTextNumber ?? null]).toEqual([undefined, null])
})

// A manual line has no part number, so its E is activated without changeWork, and the L beside it
// keeps level 2.
test('a new line leaves the paint of another line with its description alone', () => {
  activityRelatedData.CalculationFactor = { selectedLacquerMethod: 1 }
  loadPositions(manual('Trim', 'I', { time: 1 }), manual('Trim', 'L', { time: 1, lacquerLevel: 2 }))
  dialog.showDialog(newManual('Trim', 'E'))
  enter('editprice', 3)
  confirm()
  expect(positionsData.getManPositionsByDesc('Trim')!.L!.lacquerLevel).toBe(2)
})

// The dialog opens among the copies of Washing, where an E could push out the I. After renaming,
// only Polish may be stored.
test('a new line that gets another description leaves the positions of the first one alone', () => {
  loadPositions(manual('Washing', 'I', { time: 1 }))
  dialog.showDialog(newManual('Washing', 'E'))
  enter('editDesc', 'Polish')
  for (const name of ['price', 'workTimeHours']) enter(`edit${name}`, 3)
  confirm()
  expect(stored()).toEqual(['Polish E 3', 'Washing I'])
})

test('an additional position can be confirmed once its catalogue is there', () => {
  const submitRcData = vi.fn(() => [])
  const getInstance = vi.fn(() => ({ submitRcData, resize: () => {} }))
  provide('zod.presenter.positionDetails.additionalPosDetails' as ModuleId, { getInstance } as never)
  const answers: (() => void)[] = []
  // Keeps the success callbacks instead of loading, so the test decides when the catalogue arrives
  // and in which order.
  vi.spyOn(addDialogData, 'loadMissingData').mockImplementation((_, go) => void answers.push(go))
  addDialogData.additionalRepairProcesses = [{ dvn: 9, rc: 'Z', desc: 'Oil' }]
  loadPositions(graphical(9, 'Z', { type: inputTypes.ADDITIONAL }), graphical(8, 'Z', { type: inputTypes.ADDITIONAL }))
  const [oil, unknown] = positionsData.currentPositions

  dialog.showDialog(oil!)
  dialog.showDialog(oil!)
  // The answer for the first opening arrives when the second dialog is already open. It must not
  // build a panel there, and OK stays disabled.
  answers[0]!()
  expect([getInstance.mock.calls.length, find<HTMLButtonElement>('btnExtSelOK').disabled]).toEqual([0, true])
  answers[1]!()
  confirm()
  expect(submitRcData).toHaveBeenCalledOnce()

  dialog.showDialog(unknown!)
  // The catalogue has no process for number 8, so the dialog closes itself.
  answers[2]!()
  expect(dialog.$dialog).toBeNull()
  // The catalogue data is shared, and the entry for Oil would reach later tests.
  addDialogData.resetToDefaults()
})

// No kind of field is registered for this type, so showFields reports it and OK is never enabled.
test('what has no fields here can not be confirmed', () => {
  // A real alert would block the page until somebody closes it.
  const alert = vi.spyOn(window, 'alert').mockReturnValue()
  dialog.showDialog(graphical(9, 'E', { type: inputTypes.REMOVED }))
  expect(alert).toHaveBeenCalledWith('Position type not supported')
  expect(find<HTMLButtonElement>('btnExtSelOK').disabled).toBe(true)
})

test('a calculation that may only be viewed stays as it is', () => {
  loadPositions(manual('Polish', 'N', { price: 5 }))
  configurationData.readOnly = true
  dialog.showDialog(positionsData.currentPositions[0]!)
  enter('editDesc', 'Washing')
  confirm()
  expect([stored(), dialog.$dialog]).toEqual([['Polish N 5'], null])
})

test('the comment button opens the comment of the position; a line without a part has none', async () => {
  const { showProcessComment } = standIn('vehicleRepair.commentWidget', 'showProcessComment')
  loadPositions(graphical(1234, 'E', { processName: 'Door', processNameTextNumber: 7 }))
  dialog.showDialog(positionsData.currentPositions[0]!)
  find('btnOpenCommentToDVN').click()
  // The widget is loaded through a promise, so the call comes some time after the click.
  await expect.poll(() => showProcessComment!.mock.calls).toEqual([[1234, 7, 'Door']])

  loadPositions(manual('Wash', 'A'))
  dialog.showDialog(positionsData.currentPositions[0]!)
  expect(find('btnOpenCommentToDVN')).toBeNull()
})
