/** A maintenance plan becomes positions of a contract on the web. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract, findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('wrong entries keep a plan from being saved; mended, it is stored and priced', async () => {
  const { store } = system.world
  // The contract starts with a name and no positions, so whatever is found in it later comes from
  // the plan.
  createContract(store, '1', { name: 'Service' })
  const page = await signInOnWeb(system)
  await page.setViewportSize({ width: 1700, height: 900 })
  await openContract(page, 'Service')
  const ok = page.getByRole('dialog').getByRole('button', { name: 'OK', exact: true })
  await page.locator('#btnMaintenance').click()
  await ok.click()

  const mileage = page.locator('#zidAdMaintenanceMileage')
  // A mileage can be entered only after a plan has been chosen.
  expect(await mileage.isDisabled()).toBe(true)
  await page.locator('#zidAdMaintenancePlan').selectOption({ label: 'Inspection' })
  // One more than the largest mileage that is accepted: 999.999 goes through further down.
  await mileage.fill('1000000')
  await page.getByRole('checkbox', { name: 'Change the gear oil' }).check()
  await page.getByRole('checkbox', { name: 'Engine oil', exact: true }).check()
  const filter = page.getByRole('checkbox', { name: 'Oil filter', exact: true })
  await filter.check()
  const litres = page.getByRole('textbox', { name: 'Quantity: Engine oil' })
  const gearOilPrice = page.getByRole('textbox', { name: 'Price, net: Gear oil' })
  await litres.fill('-4.5')
  await gearOilPrice.fill('-16.20')
  const save = page.locator('#zidAdMainPanel').getByRole('button', { name: 'Save', exact: true })
  await save.click()
  // The dialog lists the wrong entries together, among them the missing price of the oil filter,
  // so they can be mended in one go.
  await expect.poll(() => page.getByRole('dialog').locator('li').count()).toBe(5)
  await page.getByRole('dialog').getByText('Price, net: Oil filter').waitFor()
  await ok.click()
  await filter.uncheck()
  await litres.fill('4.5')
  await gearOilPrice.fill('16.20')
  // The refused attempt has stored nothing, not even the entries that were right.
  expect(findContract(store, '1').positions).toEqual([])

  // A detour through the search and the choice of work. The 4.5 litres and the price of 16.20
  // typed before it are needed for the sum at the end, so they have to survive it.
  await page.locator('#zidAdMainSearchInput').click()
  await page.locator('#zidAdSearchPanelText').fill('door handle')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Choose work' }).click()
  await page.getByRole('button', { name: 'Back to the input' }).click()
  await page.locator('#zidAdSearch').waitFor({ state: 'hidden' })

  // The dot separates thousands, so this is stored as the number 999999.
  await mileage.fill('999.999')
  // Each time the rows are made anew, and what was entered or left out stays.
  const gearOil = page.getByRole('checkbox', { name: 'Gear oil', exact: true })
  await gearOil.uncheck()
  const faultMemory = page.getByRole('checkbox', { name: 'Read the fault memory' })
  const price = page.getByRole('textbox', { name: 'Price, net: Engine oil' })
  // Not a price, and still it must not be dropped when the next checkbox makes the rows anew.
  await price.fill('13 x')
  await faultMemory.check()
  expect(await price.inputValue()).toBe('13 x')
  // Choosing another oil replaces the unusable "13 x" by that oil's price of 13.40; otherwise the
  // plan could not be saved. The parts then come to 60.30 for this oil and 30.78 for the gear oil,
  // together 91.08.
  await page.getByRole('combobox', { name: 'Engine oil' }).selectOption('Engine oil 0W-20')
  await faultMemory.uncheck()
  await faultMemory.check()
  expect(await gearOil.isChecked()).toBe(false)
  await gearOil.check()
  await save.click()
  // 2.1 and 0.6 hours of a mechanic at 118; 4.5 litres at 13.40 and 1.9 at 16.20.
  await expect.poll(() => findContract(store, '1').result).toMatchObject({ labor: 318.6, parts: 91.08 })
  // The array has to have exactly these five positions in this order, while of each position only
  // the fields named here are compared.
  expect(findContract(store, '1').positions).toMatchObject([
    { location: 1, nextInspectionMileage: 999_999 },
    { location: 2, processName: 'Engine oil 0W-20' },
    { location: 2 },
    { location: 3 },
    { location: 4 },
  ])
})

test('on a later day the plan still owns its work, and a material that leaves it keeps amount and price', async () => {
  const { store } = system.world
  // The same pads occur twice below: as material with amount and price in location 2, and in
  // location 3 without either.
  const pads = { type: 6, processNumber: 12090, repairCode: 'E', processName: 'Pads' } as const
  const positions = [
    { lnr: 1, type: 6, location: 1, processNumber: 99202, repairCode: 'A' } as const,
    { ...pads, lnr: 2, location: 2, amount: 2, price: 61 },
    { ...pads, lnr: 3, location: 3 },
  ]
  createContract(store, '2', { name: 'Brakes', positions, lastNumber: 3 })
  const page = await signInOnWeb(system)
  await page.setViewportSize({ width: 1700, height: 900 })
  // Waits from before the contract is opened, so the answer can not slip by. The address and the
  // posted body are searched together, so the name is found in either of them.
  const start = page.waitForResponse((answer) =>
    `${answer.url()}${answer.request().postData()}`.includes('getInitialData'),
  )
  await openContract(page, 'Brakes')
  // Each entry is a process number followed by its repair code: 12090 and E give "12090E", the
  // pads from above.
  expect((await (await start).json()).positionsData.maintenancePlanPositions).toEqual([
    '99062A',
    '99032A',
    '12090E',
    '99031A',
    '99211E',
  ])

  // Set before the dialog is confirmed, so the first request for the plan fails. "Try again" then
  // sends a second one, which gets through.
  system.control.disturb('getMaintenancePlan', { kind: 'fail', status: 500, body: 'Out of order' })
  const ok = page.getByRole('dialog').getByRole('button', { name: 'OK', exact: true })
  await page.locator('#btnMaintenance').click()
  await ok.click()
  await page.locator('#zidAdMaintenance').getByRole('button', { name: 'Try again' }).click()

  await page
    .locator('#zidAdMaintenanceDivider')
    .dragTo(page.locator('#zidAdMaintenanceWork'), { targetPosition: { x: 9, y: 9 } })
  // The divider was dragged almost to the left edge, but the column stops at its smallest width of
  // 450.
  expect((await page.locator('#zidAdMaintenanceWork').boundingBox())?.width).toBe(450)
  await page.locator('#zidAdMaintenancePlan').selectOption({ label: 'No maintenance' })
  // Leaving the tab saves it. The toolbar answers only if the drag has ended.
  await page.locator('#btnDamageScope').click()
  await page.getByText('now stand among the ordinary positions').waitFor()
  // Of the three positions one remains. The pads with amount and price turn from type 6 into type
  // 1 and keep 2 and 61; the inspection work and the pads without an amount leave together with
  // the plan.
  await expect
    .poll(() => findContract(store, '2').positions)
    .toMatchObject([{ type: 1, processNumber: 12090, amount: 2, price: 61 }])
})
