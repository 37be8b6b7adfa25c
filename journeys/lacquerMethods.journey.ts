/** The lacquer methods beside Euro lacquer, from their tabs to the total. */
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

test('an own price, a goodwill rate and another method each change the total', async () => {
  const page = await signInOnWeb(system)
  const contract = 'Manufacturer’s paint'
  const total = () => page.getByRole('row').filter({ hasText: contract }).locator('.amount').innerText()
  const totals = [await total()]
  const change = async (edit: () => Promise<unknown>) => {
    await openContract(page, contract, 'activityRelatedDataPage')
    await edit()
    await goToPage(page, 'contractListPage')
    totals.push(await total())
  }
  const tab = page.getByRole('tabpanel', { name: 'Manufacturer' })

  await change(async () => {
    await tab.getByRole('combobox', { name: 'Paint type' }).click()
    await page.getByRole('option', { name: 'Pearl', exact: true }).and(page.locator(':not(option)')).click()
    await tab.getByText('List price 30,00').waitFor()
    await tab.getByLabel('Constant (EUR)').fill('35')
  })
  await change(async () => {
    expect(await tab.getByLabel('Constant (EUR)').inputValue()).toBe('35,00')
    await tab.getByLabel('Guarantee and goodwill ( three coats )').check()
    await page.getByRole('option', { name: 'Rule set 2' }).and(page.locator(':not(option)')).click()
  })
  await change(async () => {
    expect(await page.locator('#ManufacturerLacquerFactor_materialOpelStandardRate').inputValue()).toBe('rule2')
    await page.getByRole('tab', { name: 'AZT' }).click()
  })
  expect(new Set(totals).size).toBe(4)
})
