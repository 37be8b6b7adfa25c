/** The rates of a garage are taken over into a contract. */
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

test('a painter’s rates join what was typed, and both are there at the next visit', async () => {
  const page = await signInOnWeb(system)
  await openContract(page, 'HH-4102', 'activityRelatedDataPage')
  const bodyWage = page.getByLabel('Bodywork, Level 1')
  // Typed before the dialog is opened and not saved by a step of its own, so the later check shows
  // that taking over the rates does not lose it.
  await bodyWage.fill('150')
  await page.locator('#btnRepDb').click()
  await page.locator('#garagePAINTER').click()
  await page.locator('#repDbSearchBtn').click()
  await page.locator('#repDbCompanyNameText').fill('lackier')
  await page.keyboard.press('Enter')
  // Reading the rows does not wait for them, so it is repeated until the search has answered. The
  // expected list has one entry, so the lower-case search word must leave exactly one garage.
  await expect
    .poll(() => page.locator('#repDbGarages tbody tr').allInnerTexts())
    .toEqual([expect.stringContaining('Moorfleet')])
  await page.getByRole('cell', { name: 'Moorfleet' }).click()
  await page.locator('#classCb').selectOption('B')
  await page.locator('#btnSaveSearchSelection').click()
  // The row has two cells, and both must show the rate of the class chosen above.
  expect(await page.locator('#repDbRatesTable [data-rate="rateLack"] td').allInnerTexts()).toEqual(['120,00', '120,00'])
  await page.locator('#btnSaveRepDb').click()
  await page.locator('#repDbDialog').waitFor({ state: 'detached' })
  await page.getByText('Lackierzentrum Moorfleet: the rates stand in their fields.').waitFor()

  // Leaving and opening the contract again makes the fields show what was stored and not what the
  // page still held.
  await goToPage(page, 'contractListPage')
  await openContract(page, 'HH-4102', 'activityRelatedDataPage')
  expect(await page.locator('#EuroLacquerFactor_wage').inputValue()).toBe('120,00')
  // The locator from the beginning finds the field of the newly opened page. The typed 150 comes
  // back with two decimals.
  expect(await bodyWage.inputValue()).toBe('150,00')
  await page.locator('#btnRepDb').click()
  // The chosen garage is remembered as well, and its name stands in the dialog without a new
  // search.
  await page.locator('#garagePAINTER').getByText('Lackierzentrum Moorfleet').waitFor()
})
