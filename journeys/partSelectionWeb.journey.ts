/** The part selection on a web page: every change goes to the application server at once. */
import type { Page } from 'playwright'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
beforeEach(() => {
  createContract(system.world.store, '1', { name: 'Empty contract' })
  system.control.requests.length = 0
})
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/** Opens the drawing of the front doors. */
async function openDoors(): Promise<Page> {
  const page = await signInOnWeb(system)
  await openContract(page, 'Empty contract')
  await page.getByRole('button', { name: 'Front door', exact: true }).click()
  return page
}

const touchDoor = (page: Page): Promise<void> => page.locator('#zidAdMainSvg [data-trans="Front door"]').first().click()
const tick = (page: Page, work: string): Promise<void> =>
  page
    .getByRole('checkbox', { name: `${work}: select` })
    .first()
    .click()
const confirm = (page: Page): Promise<void> => page.getByRole('button', { name: 'OK', exact: true }).click()

const stored = () =>
  findContract(system.world.store, 1).positions.map(({ repairCode, price }) => [repairCode, price ?? null])
const saves = () => system.control.received('saveAndRecalculate')

test('a new part is checked, saved and calculated by itself, and a further change waits for the answer', async () => {
  const page = await openDoors()
  system.control.disturb('saveAndRecalculate', { kind: 'delay', milliseconds: 1500 })
  await touchDoor(page)
  await tick(page, 'Replace')
  await confirm(page)
  // The dialog of the same part opens at once, and shows its data when they are saved.
  await touchDoor(page)
  await page.getByLabel('Price (EUR)').fill('1.234,5')
  await confirm(page)

  await expect.poll(stored).toEqual([['E', 1234.5]])
  expect(system.control.received('checkEquipmentForProcesses')).toHaveLength(1)
  expect(saves()).toHaveLength(2)
  await page.getByText(/^1\.\d{3},\d\d EUR$/).waitFor()
})

test('what the server could not save is kept, and goes with the next change', async () => {
  const page = await openDoors()
  system.control.disturb('saveAndRecalculate', { kind: 'fail', status: 500, body: 'Out of order' })
  await touchDoor(page)
  await tick(page, 'Replace')
  await confirm(page)
  await page.getByText('Out of order').waitFor()
  expect(stored()).toEqual([])

  await touchDoor(page)
  await tick(page, 'Remove and refit')
  await confirm(page)
  await expect.poll(stored).toEqual([
    ['E', null],
    ['A', null],
  ])
})

test('a part is found by its name in another language, and comes with its number and price', async () => {
  const page = await openDoors()
  await page.getByRole('button', { name: 'Search', exact: true }).click()
  await page.getByLabel('Part to find').fill('türgriff')
  await page.getByLabel('Part to find').press('Enter')
  await page.getByRole('row', { name: '505 107 00' }).click()
  await page.getByRole('button', { name: 'Add manual position' }).click()
  await page.getByRole('combobox', { name: 'Part number' }).click()
  await page.getByRole('option', { name: '505 107 01' }).click()
  expect(await page.getByLabel('Price (EUR)').inputValue()).toBe('72,30')
})

test('a menu entry saves the work, then the page, then leaves; while that fails the page stays and can be worked on', async () => {
  const page = await openDoors()
  system.control.disturb('save', { kind: 'fail', status: 500, body: 'Out of order' })
  await page.getByRole('link', { name: 'Contracts' }).click()
  await page.getByText('Out of order. (500)').waitFor()
  await page.locator('#svCloseBtn').click()

  system.control.disturb('saveAndRecalculate', { kind: 'fail', status: 500, body: 'Not now' })
  await touchDoor(page)
  await tick(page, 'Replace')
  await confirm(page)
  await page.getByText('Not now. (500)').waitFor()

  system.control.requests.length = 0
  await page.getByRole('link', { name: 'Contracts' }).click()
  await page.getByRole('row', { name: 'Empty contract' }).getByText('1 position').waitFor()
  const steps = ['saveAndRecalculate', 'save', 'menu']
  expect(system.control.requests.map(({ operation }) => operation).filter((name) => steps.includes(name))).toEqual(
    steps,
  )
})
