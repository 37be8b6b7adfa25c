/** The cost rates of a contract on their own web page. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { scriptSent } from './bench/timing.ts'
import { closeBrowser, startSystem } from './support.ts'
import { goToPage, openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
// `void` drops the assigned value, so the hook resolves to nothing. Vitest would run a function
// returned here as a clean-up.
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a changed wage is saved on leaving, and the total follows', async () => {
  const page = await signInOnWeb(system)
  const row = page.getByRole('row').filter({ hasText: 'HH-4102' }).first()
  // Takes the text before the first space and strips all but the digits, so "1.234,56 EUR" becomes
  // 123456. Totals are therefore comparable only while both show the same number of decimals.
  const total = async () => Number((await row.locator('.amount').innerText()).split(' ')[0]!.replace(/\D/g, ''))
  const before = await total()
  await openContract(page, 'HH-4102', 'activityRelatedDataPage')
  const wage = page.getByLabel('Bodywork, Level 1')
  await wage.fill('180,5')
  await goToPage(page, 'contractListPage')
  // The total is read once, without polling, so the list must already show the new sum when it is
  // opened.
  expect(await total()).toBeGreaterThan(before)

  await openContract(page, 'HH-4102', 'activityRelatedDataPage')
  // `wage` is a locator and is looked up anew on the reopened page. The missing decimal has been
  // filled in: 180,5 comes back as 180,50.
  expect(await wage.inputValue()).toBe('180,50')

  const fresh = await signInOnWeb(system)
  await fresh.goto(page.url(), { waitUntil: 'networkidle' })
  expect(await scriptSent(fresh)).toBeLessThanOrEqual(120)
})

test('a wrong rate holds the user on the page; mended, it changes the total, also in another time unit', async () => {
  const page = await signInOnWeb(system, { email: 'carla@example.org', company: 'Alpenblick Sachverständige' })
  const row = page.getByRole('row').filter({ hasText: 'Austria' }).first()
  const total = async () => Number((await row.locator('.amount').innerText()).split(' ')[0]!.replace(/\D/g, ''))
  const before = await total()
  await openContract(page, 'Austria', 'activityRelatedDataPage')
  const discount = page.locator('#SparePartFactor_discount')
  await discount.fill('150')
  await page.locator('#menu_contractListPage').click()
  await page.getByText('Spare parts, Discount: Please enter a number from 0 to 100.').waitFor()
  expect(await discount.inputValue()).toBe('150,00')

  await discount.fill('10')
  await page.getByLabel('Time system').selectOption('Hours')
  await expect.poll(() => page.getByLabel('Bodywork, Level 1').inputValue()).toBe('124,00')
  // The discount was typed just before the time system changed, so the new rates must not bring
  // back its old value.
  expect(await discount.inputValue()).toBe('10,00')
  await goToPage(page, 'contractListPage')
  expect(await total()).toBeLessThan(before)
  // Ten percent off the spare parts must take less than ten percent off the whole: from 100000 the
  // total has to land between 90000 and 100000, both excluded.
  expect(await total()).toBeGreaterThan(before * 0.9)
})

test('the rates of a closed case can be looked at and left', async () => {
  const page = await signInOnWeb(system)
  await openContract(page, 'HH-4079', 'activityRelatedDataPage')
  expect(await page.getByLabel('Bodywork, Level 1').isEditable()).toBe(false)
  await goToPage(page, 'contractListPage')
})
