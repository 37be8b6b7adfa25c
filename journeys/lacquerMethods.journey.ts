/** The paint methods beside Eurolack, from their tabs to the total. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { saveFormRates } from '../server/offlineService/contractRates.ts'
import { defaultSetOf } from '../server/costRates/rateSets.ts'
import { listContracts } from '../server/offlineService/contracts.ts'
import { closeBrowser, openCalculation, openDevice, phone, startSystem } from './support.ts'
import { goToPage, openContract, signInOnWeb } from './webSupport.ts'

/**
 * The tests share one server but keep out of each other's way: three of them use a contract of
 * their own, and the one about the rate set expects the stored method to stay as it was.
 */
let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('an own price, a goodwill rate and another method each change the total', async () => {
  const page = await signInOnWeb(system)
  const contract = 'Manufacturer’s paint'
  // Reads the amount from the contract's row in the list, so it works only while the list page is
  // open.
  const total = () => page.getByRole('row').filter({ hasText: contract }).locator('.amount').innerText()
  const totals = [await total()]
  // One round from the list to the rates and back. Leaving the page by `goToPage` brings the edit
  // into the contract, and the new total is added behind the earlier ones.
  const change = async (edit: () => Promise<unknown>) => {
    await openContract(page, contract, 'activityRelatedDataPage')
    await edit()
    await goToPage(page, 'contractListPage')
    totals.push(await total())
  }
  const tab = page.getByRole('tabpanel', { name: 'Manufacturer' })

  await change(async () => {
    await tab.getByRole('combobox', { name: 'Paint type' }).click()
    // The role "option" fits the entries of a native select as well as those of the drawn list.
    // The second condition leaves out the native ones, which can not be clicked here.
    await page.getByRole('option', { name: 'Pearl', exact: true }).and(page.locator(':not(option)')).click()
    await tab.getByText('List price 48,00').waitFor()
    await tab.getByLabel('Constant (EUR)').fill('35')
  })
  await change(async () => {
    // The price from the first round comes back in its written form, "35" as "35,00", which shows
    // that it was stored.
    expect(await tab.getByLabel('Constant (EUR)').inputValue()).toBe('35,00')
    await tab.getByLabel('Guarantee and goodwill ( three coats )').check()
    await page.getByRole('option', { name: 'Rule set 2' }).and(page.locator(':not(option)')).click()
  })
  // Only opens another method's tab and then leaves. The menu is clicked directly because a
  // question comes up before the list does; the total may be read only once the menu marks the
  // list as the current page. The check for "rule2" runs on both calls, so the second also shows
  // that the first answer left the goodwill rate alone.
  const lookAtOtherMethod = async (answer: string) => {
    await openContract(page, contract, 'activityRelatedDataPage')
    expect(await page.locator('#ManufacturerLacquerFactor_materialOpelStandardRate').inputValue()).toBe('rule2')
    await page.getByRole('tab', { name: 'AZT' }).click()
    await page.locator('#menu_contractListPage').click()
    await page.getByRole('button', { name: answer }).click()
    await page.locator('#menu_contractListPage[aria-current]').waitFor()
    totals.push(await total())
  }
  await lookAtOtherMethod('Keep “Manufacturer”')
  // `pop` runs before `at(-1)`, so the newest total is compared with the one before it. It also
  // takes the duplicate out, which the count below relies on.
  expect(totals.pop()).toBe(totals.at(-1))
  await lookAtOtherMethod('Calculate by “AZT”')
  // The four are the total at the start and those after the own price, the goodwill rate and the
  // change to AZT. A set drops equal ones, so a size of 4 means that they all differ.
  expect(new Set(totals).size).toBe(4)
})

test('a rate set shows the list prices of its paint type', async () => {
  const page = await signInOnWeb(system)
  await goToPage(page, 'administrationPage')
  await page.getByRole('button', { name: 'Standard', exact: true }).click()
  await page.getByRole('tab', { name: 'Manufacturer' }).click()
  const tab = page.getByRole('tabpanel', { name: 'Manufacturer' })
  await tab.getByLabel('Paint type').selectOption('Pearl')
  await tab.getByText('List price 48,00').waitFor()

  // Reads the store on each call, so the values before and after leaving the page can be compared
  // without naming the method in the test.
  const methodOfSet = () =>
    defaultSetOf(system.world.store, 'nordlicht', 'DE')!.factors.CalculationFactor!.selectedLacquerMethod
  const before = methodOfSet()
  await page.locator('#menu_contractListPage').click()
  await page.getByRole('button', { name: 'Keep “Eurolack”' }).click()
  await page.locator('#menu_contractListPage[aria-current]').waitFor()
  expect(methodOfSet()).toBe(before)
})

async function openOnPhone(caseNumber: string) {
  const page = await (await openDevice(phone)).newPage()
  await openCalculation(page, system.address, caseNumber)
  return page
}

test('method and paint type from the phone’s cost rates reach the case and its total', async () => {
  const page = await openOnPhone('HH-4090')
  const painting = page.getByRole('row', { name: /^Painting/ })
  const before = await painting.innerText()
  await page.getByRole('button', { name: 'Mark damage on the car' }).tap()
  const parts = page.frameLocator('#zidadIframe')
  // The cost rates are a frame within the frame of the part selection. "Done" and the question
  // about the method belong to the outer one, so they are looked for in `parts`.
  const rates = parts.frameLocator('#costRatesIframe')
  await parts.locator('#btnMobileMenu').tap()
  await parts.getByRole('menuitem', { name: 'Cost rates' }).tap()
  await rates.getByRole('button', { name: 'Painting' }).tap()
  await rates.getByRole('tab', { name: 'AZT' }).tap()
  await rates.getByRole('combobox', { name: 'Paint type' }).tap()
  await rates.getByRole('option', { name: 'Pearl', exact: true }).and(rates.locator(':not(option)')).tap()
  await parts.getByRole('button', { name: 'Done' }).tap()
  await parts.getByRole('button', { name: 'Calculate by “AZT”' }).tap()

  // Takes the first figure out of the old row, "412,50" from a text like "Painting 412,50", and
  // waits until the row no longer contains it. If there was no figure, `match` gives null and the
  // test stops here.
  await painting.filter({ hasNotText: before.match(/[\d.,]+/)![0] }).waitFor()
  await page.getByRole('tab', { name: 'Labour and paint' }).tap()
  const chosen = (label: string) => page.getByLabel(label).inputValue()
  // These are the values of the two controls and not the labels that a user reads.
  expect([await chosen('Paint method'), await chosen('Paint type')]).toEqual(['azt', '3'])
})

test('a method that only the cost rates offer is not shown by its code in the case', async () => {
  const { store } = system.world
  const { id } = listContracts(store, 'nordlicht').find(({ name }) => name === 'HH-4095')!
  // The method is written straight into the contract's rates, since the case itself does not offer
  // it. This has to happen before the page is opened and reads them.
  saveFormRates(store, id, JSON.stringify({ CalculationFactor: { selectedLacquerMethod: 6 } }), 'en')
  const page = await openOnPhone('HH-4095')
  await page.getByRole('tab', { name: 'Labour and paint' }).tap()
  // In a select, `:checked` finds the chosen option, so this compares the words that are shown and
  // not the value behind them.
  expect(await page.getByLabel('Paint method').locator(':checked').textContent()).toBe('As in the cost rates')
})
