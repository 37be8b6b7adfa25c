/** The depreciation on the web's result page: worked out, saved, shown, and found again. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('an assessor works out the depreciation, and finds it again after a reload', async () => {
  const page = await signInOnWeb(system)
  await openContract(page, 'HH-4102', 'calculationResultPage')
  await page.locator('#btnDepreciationCalculation').click()
  await page.getByRole('button', { name: 'BVSK method' }).click()
  // Typed as plain digits; after the reload the same field shows it formatted, as 20.000,00.
  await page.locator('#BVSK_VBW').fill('20000')
  await page.locator('#BVSK_MWERT').selectOption('1')
  await page.locator('#sliderKlasse').fill('2')
  await page.locator('#divBVSK').getByRole('button', { name: 'Calculate' }).click()
  await page.locator('#dlgBtnOk').click()
  // The `s` flag lets the dot match line breaks, since the label and the amount may stand on
  // different lines of the text.
  await expect.poll(() => page.locator('.calcResultDepreciation').innerText()).toMatch(/Hard to sell.*600,00 EUR/s)

  await page.reload()
  await page.locator('#btnDepreciationCalculation').click()
  await page.locator('#divBVSK').waitFor()
  // The dialog can be visible before its values are filled in, so both fields are polled. Nothing
  // is calculated again after the reload: the 600,00 must come from what was saved.
  await expect.poll(() => page.locator('#result').inputValue()).toBe('600,00')
  await expect.poll(() => page.locator('#BVSK_VBW').inputValue()).toBe('20.000,00')
})
