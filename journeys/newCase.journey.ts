/** From an empty case to its repair cost. */
import type { FrameLocator, Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem, tablet } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const tap = (page: Page | FrameLocator, name: string) => page.getByRole('button', { name, exact: true }).click()
/**
 * Takes the last case of the store for the newest, so call it only after the test has created its
 * own. The tests share one server and leave their cases behind.
 */
const newestCase = () => system.world.store.collection<CaseRecord>('case').all().at(-1)!

/**
 * Leaves the page on the vehicle of a fresh case, with nothing entered there. The size decides
 * whether the test sees the layout of a tablet or of a phone.
 */
async function openVehicleOfNewCase(size: typeof tablet): Promise<Page> {
  const page = await (await openDevice(size)).newPage()
  await signIn(page, system.address, 'anna@example.org')
  await tap(page, 'New case')
  await page.getByLabel('Office').selectOption('Bremen')
  await tap(page, 'Create')
  await page.locator('main').getByRole('button', { name: 'Vehicle', exact: true }).click()
  return page
}

test('a new case is identified by its VIN, and a damaged door is calculated', async () => {
  const page = await openVehicleOfNewCase(tablet)
  // Typed in small letters on purpose: the look-up has to find the vehicle anyway.
  await page.getByLabel('VIN', { exact: true }).fill('wnval15c7n2055301')
  await tap(page, 'Look up: VIN')
  await page.getByRole('heading', { name: 'Norvan Alva' }).waitFor()

  await page.goBack()
  await tap(page, 'New')
  await tap(page, 'Mark damage on the car')
  // The part selection runs in a frame of its own, which is why tap also accepts a FrameLocator.
  const parts = page.frameLocator('#zidadIframe')
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  await tap(parts, 'Front door')
  await parts.locator('#zidAdMainSvg text[data-trans="Front door"]').first().click()
  await parts.getByRole('checkbox', { name: 'Replace: select' }).first().click()
  await parts.getByText('612,00').waitFor()
  await tap(parts, 'OK')
  await tap(parts, 'Done')

  // A door for 612, 2.6 hours of work at 124, 2 % of small parts, and the tax on all that.
  await page.getByText('1.126,50').first().waitFor()
  // 2.6 x 124 makes 322.40 for work, and 2 % of the 612 makes 12.24 for small parts. With the door
  // that is 946.64, and 19 % tax brings it to 1126.50.
  expect(newestCase().result.calculation.costs_repair_gross_zav).toBe(1126.5)
})

test('a vehicle is chosen from the catalogue and dated by its first registration', async () => {
  const page = await openVehicleOfNewCase(phone)
  await page.getByLabel('Vehicle type').selectOption('Car')
  await page.locator('#vehicle_manufacturer').selectOption('Tessaro')
  await page.locator('ion-modal').getByRole('textbox', { name: 'First registration' }).fill('17.05.2022')
  await tap(page, 'OK')

  await page.getByRole('heading', { name: 'Tessaro Lumo E' }).waitFor()
  // The typed day 17.05.2022 is stored as an ISO date, and the construction time is set to the
  // first day of the same month.
  expect(newestCase().vehicle_data).toMatchObject({
    vehicle_first_registration: '2022-05-17',
    vehicle_construction_time: '2022-05-01',
  })
})

test('of the vehicles that fit a VIN one is chosen, and what is still open comes into view', async () => {
  const page = await openVehicleOfNewCase(phone)
  await page.getByLabel('VIN', { exact: true }).fill('WNVAL00X5M2000417')
  await tap(page, 'Look up: VIN')
  // This VIN fits more than one vehicle, so a choice is offered where the first test went straight
  // to the result.
  await page.getByRole('radio', { name: '1.5 Comfort, 110 kW' }).check()
  await tap(page, 'OK')

  const gear = page.getByLabel('Gearbox', { exact: true })
  // Without a box the field counts as infinitely far down, so the poll goes on. It ends once the
  // top of the field is more than 100 pixels above the lower edge of the screen.
  await expect.poll(async () => (await gear.boundingBox())?.y ?? Infinity).toBeLessThan(phone.height - 100)
  await gear.selectOption('Automatic')
  await page.getByRole('radio', { name: 'Month and year' }).waitFor()
})
