/** What stands behind the buttons of a repair, and the maker's goodwill. */
import { afterAll, expect, test } from 'vitest'
import { calculate } from '../server/calculation/calculate.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

const system = await startSystem()
const { store } = system.world
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('dents, protection and goodwill are paid for', async () => {
  const repair = {
    lnr: 1,
    type: 1,
    processNumber: 5010,
    repairCode: 'I',
    constructionGroupKey: 5,
    processName: 'Front door',
  } as const
  const { id } = createContract(store, '1', { name: 'Car park', profile: 'maker', positions: [repair], lastNumber: 1 })
  // Calculates from the stored contract at each call, so a poll notices when a confirmed dialog
  // has been saved.
  const hours = () => calculate(findContract(store, id)).hours
  const page = await signInOnWeb(system)
  await openContract(page, 'Car park')
  await page.locator('#btnDamageScope').click()
  const openDoor = () => page.locator('[data-action="damageScope.editPosition"]:visible').first().click()
  // The dialog for the cavity opens above that of the part and has the same button. The last one
  // is on top, which is why confirm is called twice further down.
  const confirm = () => page.locator('#btnExtSelOK').last().click()

  await openDoor()
  await page.locator('#extSeldentRemovalHelp').click()
  await page.locator('#area').fill('40')
  await page.locator('#btnDentRemovalOK').click()
  await page.locator('#extSelworkTimeWarning').getByText('612,00').waitFor()
  await page.locator('#extSelCavityUndercoat').click()
  await page.locator('#extSelCavitydefaultWorkTime').getByText('0,20').waitFor()
  await page.locator('#extSelCavityselected').check()
  await confirm()
  await confirm()
  // The 612,00 are minutes, thus 10.2 hours, and the cavity protection adds 0.2.
  await expect.poll(hours).toBe(10.4)

  await openDoor()
  await page.locator('#extSelparkingDents').click()
  await page.locator('#parkingDentSize0').selectOption('2')
  await page.locator('#parkingDentLacquer').check()
  await page.locator('#btnParkingDentsOK').click()
  await confirm()
  // The hours fall from 10.4 to 1: the parking dents take the place of the dent removal and are
  // not added to it.
  await expect.poll(hours).toBe(1)
  expect(calculate(findContract(store, id)).paintHours).toBeGreaterThan(0)

  await openDoor()
  await page.locator('#vorAzUveGroup5010_goodwill').click()
  await page.getByText('Repair rust perforation').click()
  await page.locator('#zidAdGoodwillTime3').fill('2,5')
  await confirm()
  // Again the new work replaces the former one, for 1 and 2.5 added up would give 3.5.
  await expect.poll(hours).toBe(2.7)
  const { paintHours, paintMaterial } = calculate(findContract(store, id))
  // Paint material costs 21.84 for each hour of painting. One decimal is compared, so rounding in
  // either figure does no harm.
  expect(paintMaterial).toBeCloseTo(paintHours * 21.84, 1)
})
