import { beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { answeringPage, type Fields } from '../../../testing/answeringPage.ts'
import { openPageForDialogs } from '../../testing/dialogs.ts'
import { calculationOptimizationDialog } from './calculationOptimizationDialog.ts'
import type { AlternativePosition, AlternativesAnswer } from './calculationOptimizationDialog/rows.ts'

const offer = (number: string, unitPrice: number, more?: Partial<AlternativePosition>): AlternativePosition => ({
  partID: `id ${number}`,
  alternativePartNumber: number,
  unitPrice,
  ...more,
})
/**
 * Holds the irregular cases too: null among parts and offers, a part priced 0, one without a list
 * of alternatives and one with an empty list.
 */
const alternatives: AlternativesAnswer = {
  assessmentPositions: [
    {
      partNumber: 'Door',
      price: 100,
      alternativePositions: [offer('D1', 80, { userSelected: true }), null, offer('D2', 70, { selected: true })],
    },
    null,
    { partNumber: 'Free', price: 0, alternativePositions: [offer('F1', 1)] },
    {
      partNumber: 'Wing',
      price: 50,
      alternativePositions: [offer('W1', 55, { description: '<b>Dear', availability: 'In order' })],
    },
    { partNumber: 'Lamp', price: 20, alternativePositions: [offer('L1', 15, { selected: true })] },
    { partNumber: 'Clip', price: 2 },
    { partNumber: 'Seal', price: 3, alternativePositions: [] },
  ],
}

const onStored = vi.fn()
let saveAnswer: object
let requests: Fields[]

const find = (selector: string) => document.querySelector<HTMLInputElement>(selector)!
const rows = (selector = '') => [...document.querySelectorAll<HTMLTableRowElement>(`#tblAltParts tbody tr${selector}`)]
const numbers = (selector?: string) => rows(selector).map(({ cells }) => cells[2]?.textContent)
/**
 * Must be called anew after a click or a search, since it reads the rows as they stand.
 */
const rowOf = (number: string) => rows()[numbers().indexOf(number)]!
/**
 * In this order: the price of the maker's parts, the price of the chosen ones, and the saving.
 */
const sums = () => [...document.querySelectorAll('dd')].map(({ textContent }) => textContent)

beforeEach(async () => {
  saveAnswer = {}
  onStored.mockClear()
  requests = answeringPage(({ action }) => (action === 'findAlternatives' ? alternatives : saveAnswer))
  await openPageForDialogs()
  calculationOptimizationDialog.findAlternatives(onStored)
  await expect.poll(() => find('#tblAltParts')).not.toBeNull()
})

test('each part starts on the user’s choice, else on the automatic one; parts without alternatives count unseen', () => {
  // 'Free' is left out for its price of 0. 'Clip' has no list and stays hidden until the checkbox
  // is clicked, while 'Seal' with its empty list is shown.
  expect(numbers()).toEqual(['Door', 'D1', 'D2', 'Wing', 'W1', 'Lamp', 'L1', 'Seal'])
  expect(numbers(':has(:checked)')).toEqual(['D1', 'Wing', 'L1', 'Seal'])
  expect(numbers(':has(.spoAutoSelected)')).toEqual(['D2', 'Wing', 'L1', 'Seal'])
  // The parts cost 100 + 50 + 20 + 2 + 3 = 175, with the hidden clip counted. The choice costs 80
  // + 50 + 15 + 2 + 3 = 150, which saves 25.
  expect(sums()).toEqual(['175,00', '150,00', '25,00'])
  find('#cbParts1').click()
  expect([numbers('.noalternatives:has(:checked)'), sums()[0]]).toEqual([['Clip'], '175,00'])
})

test('a dearer alternative lowers the saving, and its information chooses nothing', () => {
  // The button lies inside the row, and a click on the row chooses it. The saving must still be 25
  // after the message is closed.
  rowOf('W1').querySelector('button')!.click()
  expect(find('.calcResultMsgDlg').textContent).toBe('<b>Dear · On order')
  find('#btnExtSelOK').click()
  expect(sums()[2]).toBe('25,00')
  rowOf('W1').click()
  // W1 costs 55 instead of 50, so the choice rises from 150 to 155 and the saving falls to 20.
  expect([numbers('.noSavings:has(:checked)'), sums()]).toEqual([['W1'], ['175,00', '155,00', '20,00']])
  find('#spoDlgBtnCancel').click()
  // Cancelling sends nothing: the one request is the search.
  expect([find('dialog'), requests.length]).toEqual([null, 1])
})

test('the second answer of a double tap leaves the open dialog alone', () => {
  rowOf('W1').click()
  // Stands for the late second answer. A dialog built anew would have lost the choice of W1 and
  // shown a saving of 25 again.
  calculationOptimizationDialog.showAltPartsDialog(alternatives)
  expect([document.querySelectorAll('dialog').length, sums()[2]]).toEqual([1, '20,00'])
})

test('a choice that the search hides is saved too, and one made while searching replaces it', async () => {
  await userEvent.type(find('.dt-search input'), 'D2{Enter}')
  await expect.poll(() => numbers()).toEqual(['D2'])
  // D1, chosen until now, is hidden by the search at this moment and must lose its choice all the
  // same.
  rowOf('D2').querySelector('input')!.click()
  await userEvent.fill(find('.dt-search input'), 'D')
  await expect.poll(() => numbers()).toContain('D1')
  expect(numbers(':has(:checked)')).toEqual(['D2'])
  find('#spoDlgBtnOk').click()
  await expect.poll(() => onStored).toHaveBeenCalledOnce()
  // L1 was hidden by the search and is sent nevertheless. 'Wing' stays on the maker's part and is
  // therefore not named.
  expect(JSON.parse(requests[1]!.manualOptimizedPositions!)).toEqual({ Door: 'id D2', Lamp: 'id L1' })
})

test('the maker’s parts alone are an empty choice; a refusal is shown and reloads nothing', async () => {
  saveAnswer = { error: '<i>Gone', title: 'Not saved' }
  // Puts both parts with a chosen alternative back to the maker's own, which leaves an empty
  // object to send.
  for (const number of ['Door', 'Lamp']) rowOf(number).click()
  find('#spoDlgBtnOk').click()
  await expect.poll(() => find('.calcResultMsgDlg')?.textContent).toBe('<i>Gone')
  expect([find('dialog h2').textContent, requests[1]!.manualOptimizedPositions]).toEqual(['Not saved', '{}'])
  expect(onStored).not.toHaveBeenCalled()
})
