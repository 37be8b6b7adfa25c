/** What the catalogue knows of a part, and the question that a new windscreen brings. */
import { afterAll, expect, test } from 'vitest'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem } from './support.ts'
import { openContract, openPart, signInOnWeb } from './webSupport.ts'

const system = await startSystem()
const { store } = system.world
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('on the web a user reads the conditions and prices of an earlier part number, and takes it', async () => {
  // The constant assertion keeps literal types such as 'E' instead of widening them to string. The
  // contract's lastNumber below is 1, the same as the lnr of this only position.
  const door = { lnr: 1, type: 1, processNumber: 5010, repairCode: 'E', constructionGroupKey: 5 } as const
  createContract(store, '1', { name: 'One door', positions: [door], lastNumber: 1 })
  const page = await signInOnWeb(system)
  await openContract(page, 'One door')
  await page
    .getByRole('button', { name: /^Front door/ })
    .first()
    .click()
  await openPart(page, 'Front door')
  // The failure is arranged before the information is opened, so the first request meets it. The
  // dialog must then show a message, and trying again must make that message disappear.
  system.control.disturb('getProcessInfo', { kind: 'fail', status: 500 })
  await page.locator('.btnZidAdPartInfo').first().click()
  await page.locator('#summaryValidation').waitFor()
  await page.locator('.zidAdProcessInfo').getByRole('button', { name: 'Try again' }).click()
  await page.locator('#summaryValidation').waitFor({ state: 'hidden' })

  // Conditions and price history each open a dialog of their own over the part information, and
  // each is closed before the next button is pressed.
  await page.locator('#procInfoConditions1').click()
  await page.getByText('01/2017 - 08/2020').waitFor()
  await page.locator('#btnProcInfoConditionsOK').click()
  await page.locator('#procInfoHistory1').click()
  await page.locator('#zidAdProcessPriceHistory').getByText('550,80').waitFor()
  await page.locator('#btnProcInfoPriceHistoryOK').click()
  // Taking the earlier number is confirmed twice, first in the information and then in the part
  // dialog. Only after both is the contract expected to hold the number and its price, 550.8 for
  // the 550,80 that was shown.
  await page.locator('#procInfoUsePart1').click()
  await page.locator('#btnProcInfoOK').click()
  await page.locator('#btnExtSelOK').click()
  await expect
    .poll(() => findContract(store, '1').positions[0])
    .toMatchObject({ partNumber: '505 101 00 A', price: 550.8 })
})

test('in the app a new windscreen asks for the equipment before the work is sent', async () => {
  const page = await (await openDevice(phone)).newPage()
  await openCalculation(page, system.address, 'HH-4102')
  await page.getByRole('button', { name: 'Mark damage on the car' }).click()
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  await parts.locator('#zidAdConstructionGroupsDropdown').click()
  await parts.getByRole('button', { name: 'Glass', exact: true }).click()
  await parts.locator('#zidAdMainSvg [data-trans="Windscreen"]').first().click()
  // The dialog can hold the same word in places that are not displayed, so only a visible one is
  // clicked.
  await parts.locator('dialog').getByText('Replace', { exact: true }).filter({ visible: true }).click()
  await parts.locator('#btnExtSelOK').click()
  await parts.getByRole('button', { name: 'Done' }).click()

  // Both kinds of glass are chosen on purpose, although they exclude each other. The first OK is
  // answered with the conflict and leaves the dialog open, and the second OK goes through.
  await parts.getByText('Heated windscreen').click()
  await parts.getByText('Heat-reflecting glass').click()
  await parts.locator('#btnEqOK').click()
  await parts.getByText('Not available together with').waitFor()
  await parts.locator('#btnEqOK').click()

  const [calculation] = store.collection<CaseRecord>('case').get(sampleCaseId(1))!.calculations.calculations
  // The number of the contract comes from the calculation in the case, as the app works on the
  // contract belonging to that calculation and not on one made by the test.
  const contract = () => findContract(store, calculation!.zav_contract_number)
  // The position reaches the server some time after the last click, hence the poll. The equipment
  // is read once afterwards: of 250 and 251 only 250 may be left.
  await expect.poll(() => contract().positions.map(({ processNumber }) => processNumber)).toContain(44_910)
  expect(contract().equipment.filter((number) => [250, 251].includes(number))).toEqual([250])
})
