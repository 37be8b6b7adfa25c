/** The lacquer chapter of a contract's cost rates. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { closeBrowser, startSystem } from './support.ts'
import { goToPage, openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a wage that includes the paint must be entered, and changes the total', async () => {
  const page = await signInOnWeb(system)
  // Looks the row up in the contract list each time, so it may be called only while that page is
  // open.
  const total = () => page.getByRole('row').filter({ hasText: 'WEB-102' }).locator('.amount').innerText()
  const before = await total()
  await openContract(page, 'WEB-102', 'activityRelatedDataPage')
  const euro = page.getByRole('tabpanel', { name: 'Eurolack' })
  await euro.getByLabel('Price category').selectOption('Premium')
  // The cost per point follows from the price category and may arrive a moment later, hence the
  // poll.
  await expect.poll(() => euro.getByLabel('Cost per point').inputValue()).toBe('5,20')

  await euro.getByRole('button', { name: 'Labour including material' }).click()
  await page.locator('#saveButton').click()
  // The class is part of the locator, so the fill waits until the empty field has been marked by
  // the attempt to save. If saving were let through without a wage, the test would stop here.
  await euro.locator('#EuroLacquerFactor_wageInclMaterial.error').fill('300')
  await goToPage(page, 'contractListPage')
  expect(await total()).not.toBe(before)

  await openContract(page, 'WEB-102', 'activityRelatedDataPage')
  // Opened anew, the field shows the stored wage in its written form: 300 has become "300,00".
  expect(await euro.getByRole('textbox', { name: 'Labour rate with material', exact: true }).inputValue()).toBe(
    '300,00',
  )
})
