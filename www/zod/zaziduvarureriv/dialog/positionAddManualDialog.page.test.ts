/*
 * Tests in a real browser page the dialog that adds a position without a part. They cover how an
 * offered part number brings its price, how input is kept for each repair code, and which
 * descriptions are refused. Each test starts from a fresh page with one position, "Holder" with
 * work I. Input goes through the fields and buttons, and results are read from the fields, the
 * messages and positionsData.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import '../../../styles/theme.css'
import { enter, errors, find, openPageForDialogs } from '../testing/dialogs.ts'
import { loadPositions, manual } from '../testing/positions.ts'
import { positionsData } from '../model/positionsData.ts'
import { positionAddManualDialog as dialog } from './positionAddManualDialog.ts'

beforeEach(async () => {
  await openPageForDialogs()
  loadPositions(manual('Holder', 'I', { time: 1 }))
})
// Does nothing after a test that has closed the dialog itself.
afterEach(() => dialog.closeDialog())

const fields = () => [find('addManpartNumber').value, find('addManprice').value]

test('the only part number comes with its price, also for another work', () => {
  dialog.showDialog('Holder', { 'A 1': 12.5 })
  expect(fields()).toEqual(['A 1', '12,50'])
  // Work N has no field for a part number. Going back to E has to bring back both values from its
  // draft.
  enter('manRc', 'N')
  expect(find('addManpartNumber')).toBeNull()
  enter('manRc', 'E')
  expect(fields()).toEqual(['A 1', '12,50'])
  // This number is not in the price list, so the price has to stay as it is.
  enter('addManpartNumber', 'other')
  expect(fields()).toEqual(['other', '12,50'])
})

test('a typed price outlasts a look at the part number and at another work, and counts only for its own', () => {
  dialog.showDialog('Lamp', { 'A 1': 12.5 })
  enter('addManprice', '9')
  // Entering and leaving the field without a change must not put 12,50 over the typed 9.
  find('addManpartNumber').focus()
  find('manDesc').focus()
  enter('manRc', 'A')
  enter('addManworkTimeHours', '2')
  enter('manRc', 'E')
  expect(fields()).toEqual(['A 1', '9,00'])
  enter('manRc', 'A')
  find('btnExtSelOK').click()
  // The 9 was typed for E, so the position stored for A has only its time of 2.
  const { price, time } = positionsData.getManPositionsByDesc('Lamp')!.A!
  expect([price ?? null, time]).toEqual([null, 2])
})

test('one of several part numbers is chosen by keyboard or by a tap', async () => {
  dialog.showDialog('Holder', { 'B 2': 20, 'A 1': 10, 'B 3': 30 })
  const offered = () => [...document.querySelectorAll('[role="option"]')].map(({ textContent }) => textContent)
  expect(offered()).toEqual(['A 1', 'B 2', 'B 3'])
  // The letter narrows the list to the two numbers with B, and the second arrow key reaches B 3.
  await userEvent.keyboard('b{ArrowDown}{ArrowDown}')
  expect(offered()).toEqual(['B 2', 'B 3'])
  await userEvent.keyboard('{Enter}')
  // Enter picks the entry and closes the list, but must not confirm or close the dialog.
  expect([fields(), offered(), dialog.$dialog?.isConnected]).toEqual([['B 3', '30,00'], [], true])
  find('addManprice').focus()
  find('addManpartNumber').focus()
  await userEvent.click(document.querySelector('[role="option"]')!)
  expect(fields()).toEqual(['A 1', '10,00'])
})

test('a position is added beside others of its description, but not twice', () => {
  dialog.showDialog('Holder')
  enter('manDesc', ' ')
  find('btnExtSelOK').click()
  expect(errors()[0]).toBe('Description: Please enter a value.')
  // Closes the message, which lies on top as the last dialog.
  document.querySelector<HTMLElement>('dialog:last-of-type .btn_ok')!.click()
  enter('manDesc', ' Holder ')
  for (const name of ['price', 'workTimeHours']) enter(`addMan${name}`, '3')
  find('btnExtSelOK').click()
  expect(dialog.$dialog).toBeNull()
  expect(Object.keys(positionsData.getManPositionsByDesc('Holder')!)).toEqual(['I', 'E'])

  // The lower-case spelling has to count as the same description, and E is already there by now.
  dialog.showDialog('holder')
  find('btnExtSelOK').click()
  expect(errors()[0]).toBe('Description: There is already a position with this description and work.')
  expect(positionsData.currentPositions).toHaveLength(2)
})
