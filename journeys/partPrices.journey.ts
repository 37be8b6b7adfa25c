/** On the web: parts whose price depends on more than their number are asked for, and cost the same wherever they are shown. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openContract, openPart, signInOnWeb } from './webSupport.ts'

let system: RunningServer
let page: Page
// The void makes the hook return nothing. Vitest would take a returned function for a clean-up
// step.
beforeAll(async () => void (system = await startSystem()))
// Both tests work on contract 1, so it is created before each of them, and the page is opened only
// after that.
beforeEach(async () => {
  createContract(system.world.store, '1', { name: 'Dear parts' })
  page = await signInOnWeb(system)
  await openContract(page, 'Dear parts')
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * The page is looked up when the helper is called, so it is the one of the current test. The exact
 * name keeps OK from matching longer names.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * Opens the group, then the part, ticks the first Replace box and confirms. What the part still
 * needs to know, such as equipment or size, is asked afterwards and is left to the caller.
 */
async function replace(group: string, part: string): Promise<void> {
  await button(group).click()
  await openPart(page, part)
  await page.getByRole('checkbox', { name: 'Replace: select' }).first().click()
  await button('OK').click()
}
/**
 * Gives undefined as long as the contract has no result, which is how a test sees that nothing was
 * calculated.
 */
const partsCost = () => findContract(system.world.store, 1).result?.parts

test('a windscreen is calculated once its equipment is known, and its dialog shows the price that is paid', async () => {
  await replace('Glass', 'Windscreen')
  const question = page.locator('.equipmentSelectionDialog')
  await question.waitFor()
  // Cancelling must not get round the question: the way to the result page brings it up again, and
  // there is still no price.
  await page.locator('#btnEqCancel').click()
  await page.locator('#menu_calculationResultPage').click()
  await question.waitFor()
  expect(partsCost()).toBeUndefined()
  await page.getByLabel('Heated windscreen').check()
  await page.locator('#btnEqOK').click()
  await page.locator('#menu_calculationResultPage[aria-current]').waitFor()
  // The 512 in the stored result must come back as 512,00 in the part dialog, so both use the same
  // price.
  await expect.poll(partsCost).toBe(512)

  // It opens with the drawing that was left.
  await page.locator('#menu_graphicalPartSelectionPage').click()
  await openPart(page, 'Windscreen')
  await page.getByText('544 191 00 H').first().waitFor()
  await page.getByText('512,00').first().waitFor()
})

test('who replaces a tyre is asked for its size', async () => {
  await replace('Wheels and front axle', 'Tyre')
  await page.getByLabel('Axle 1').selectOption({ index: 1 })
  await button('OK').click()
  const average = () => findContract(system.world.store, 1).tires[0]?.priceAvg
  // This has to come before the comparison below. While neither value exists both are undefined,
  // and the comparison would succeed without proving anything.
  await expect.poll(average).toBeGreaterThan(0)
  await expect.poll(partsCost).toBe(average())
  // The text is built by adding ,00 to the number, which fits only an average without cents.
  await page.locator('#zidAdCalcResultSummaryData').getByText(`${average()},00`).first().waitFor()
  await openPart(page, 'Tyre')
  const dialog = page.getByRole('dialog').filter({ has: page.getByLabel('Price, net (EUR)') })
  await dialog.getByText(`${average()},00`).first().waitFor()
})
