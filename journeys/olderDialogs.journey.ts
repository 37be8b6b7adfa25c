/** What a user changes on the older result page: a part, the valuation data, and flat amounts. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { door } from '../server/calculation/testing/testContract.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { goToPage, openInOlderPages, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a used door is taken, the car is valued, and a flat amount is typed just before leaving', async () => {
  const { store } = system.world
  // The contract starts with one new door and no result, so the amounts seen later come from
  // calculating in this test.
  createContract(store, '1', { name: 'New door', positions: [door('E', { lnr: 1 })], lastNumber: 1, result: null })
  const page = await signInOnWeb(system)
  await openInOlderPages(page, 'New door', 'calculationResultPage')
  await page.locator('#tblSparePartMain .viewEntity').click()
  await page.locator('#tblSearchParts').getByText('used').click()
  await page.locator('#dlgBtnOk').click()
  // Comparing the whole list also proves that the used door has taken the place of the new one,
  // not joined it as a second row.
  await expect.poll(() => page.locator('#tblSparePartMain td.totalAmount').allTextContents()).toEqual(['336,60'])
  expect(findContract(store, 1).result?.lines[0]?.partNumber).toMatch(/^RK-/)

  await page.locator('#btnEval').click()
  await page.locator('#dpRegDate').fill('14.03.2022')
  await page.locator('#txtMileage').fill('48200')
  await page.locator('#container').selectOption('Comfort package')
  await page.locator('#dlgBtnOk').click()
  await page.locator('#tblEvalResultInfo').getByText('less than 70 %').waitFor()

  // The comma is read as the decimal sign and the minus is dropped, so -1234,5 is stored as
  // 1234.5.
  await page.locator('#blanketCalculationLabourCosts').fill('-1234,5')
  // The field is not left first, so going to another page has to save what was just typed. The
  // store is read once, without a poll: the amount must be there on arrival.
  await goToPage(page, 'contractListPage')
  expect(findContract(store, 1).blanket?.labourCosts).toBe(1234.5)
})
