/*
 * Works on the tyres of a vehicle in the app and compares the outcome with the record that the
 * server holds, or with the catalogue's data for a lorry. The first test goes through one stored
 * case step by step, and later steps build on the axles and tyres that earlier ones left. It ends
 * with a server that fails on purpose, to see that an entry survives a reload. The second test
 * creates a case of its own, and identifies the vehicle twice with a removal in between.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { lorry } from '../server/vehicleCatalogue/vehicles.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('tyres are taken from the catalogue, measured and copied, and an entry without an answer outlives the page', async () => {
  // Reads the record anew on each call, so that a poll sees changes as they arrive.
  const stored = () => system.world.store.collection<CaseRecord>('case').get(sampleCaseId(1))!.vehicle_data
  const page = await (await openDevice()).newPage()
  const tap = (name: string) => page.getByRole('button', { name }).click()
  const field = (label: string) => page.getByLabel(label, { exact: true }).filter({ visible: true })
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-vehicle-data/${sampleCaseId(1)}?vehicle-tires`)

  await field('Tyre name').fill('fjell')
  await page.getByRole('option', { name: 'Fjell 3 205/55 R16 91V' }).click()
  await page.getByRole('complementary').getByText('Catalogue price').waitFor()
  await field('Left').fill('3.5')
  await tap('Copy axle 1 to the axles below')
  // Index 1 is the second axle. It gets the type and the price of the tyre, but its outer left
  // tread depth is 6 and not the 3.5 typed for axle 1: the copy leaves measured depths alone.
  await expect
    .poll(() => stored().vehicle_axle!.mounted[1])
    .toMatchObject({ tire_type: 'Winter tyre', price: 115.5, tread_depth_left_outer: 6 })

  await tap('Axle 2')
  await tap('Search the tyre catalogue')
  await page.getByRole('radio', { name: 'Solara 4 205/55 R16 94H' }).check()
  await tap('Take tyre')
  // Only the second axle takes the summer tyre, so the axles are independent again after the copy.
  await expect
    .poll(() => stored().vehicle_axle!.mounted.map(({ tire_type }) => tire_type))
    .toEqual(['Winter tyre', 'Summer tyre'])

  // The order is 17 inch, then 18 inch. Checking one clears the other, and Boolean turns a missing
  // mark into false.
  const rims = () => stored().vehicle_equipment!.optionalRim!.map(({ selected }) => Boolean(selected))
  await field('Alloy wheels, 18 inch').check()
  await expect.poll(rims).toEqual([false, true])
  await field('Alloy wheels, 17 inch').check()
  await expect.poll(rims).toEqual([true, false])

  await tap('General information')
  await field('State of the tyres').click()
  await page.getByRole('option', { name: 'Like new' }).click()
  await field('State of the tyres').blur()
  await expect.poll(() => stored().vehicle_state_tires_code).toBe('like_new')

  await field('Number of axles').fill('1')
  await field('Number of axles').blur()
  // Fewer axles would drop a tyre, so the app asks first. Cancelling brings the 2 back.
  await tap('Cancel')
  await expect.poll(() => field('Number of axles').inputValue()).toBe('2')

  await page.getByRole('button', { name: 'Mounted tyres', exact: true }).click()
  await tap('Axle 2')
  // Has to be set before the entry. With Infinity, repeated attempts fail too, until heal is
  // called.
  system.control.disturb('vehicleAxlesPatch', { kind: 'break' }, Infinity)
  await field('Right').fill('2')
  await field('Right').blur()
  // The message shows that the saving has failed. Healing the server before that could let the
  // first attempt through.
  await page.getByRole('button', { name: 'OK', exact: true }).waitFor()
  system.control.heal()
  await page.reload()
  // The 2 for axle 2 never reached the server before the reload, so it must have been kept on the
  // device and sent afterwards. Axle 1 keeps its 5.
  await expect.poll(() => stored().vehicle_axle!.mounted.map((axle) => axle.tread_depth_right_outer)).toEqual([5, 2])
})

test('the tyres follow the identification of a lorry and its removal, and the link to them passes the bodies', async () => {
  const page = await (await openDevice()).newPage()
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const show = (name: string) => page.getByRole('tab', { name }).click()
  const seriesSize = page.getByLabel('1. Size')
  // Is called again after the removal, with the VIN still in its field, and must lead to the same
  // size and number of axles.
  async function identify(): Promise<void> {
    await tap('Look up: VIN')
    await page.getByRole('tab', { name: 'Bodies' }).waitFor()
    await show('Tyres')
    await expect.poll(() => seriesSize.inputValue()).toBe(lorry.tyres.dimension)
    expect(await page.getByLabel('Number of axles').inputValue()).toBe(String(lorry.tyres.axles))
  }
  await signIn(page, system.address, 'anna@example.org')
  await tap('New case')
  await page.getByLabel('Office').selectOption('Bremen')
  await tap('Create')
  await page.locator('main').getByRole('button', { name: 'Vehicle', exact: true }).click()
  await page.getByLabel('VIN', { exact: true }).fill('WBKTT26L4M0310017')
  await identify()

  await show('Identification')
  await tap('Remove identification')
  await page.locator('ion-modal').getByRole('button').last().click()
  // The size must be empty in between, or the second identification could pass with what the first
  // one left.
  await expect.poll(() => seriesSize.inputValue()).toBe('')
  await identify()

  // Takes the address from the page, as the id of the new case isn't known here.
  await page.goto(`${page.url()}/?vehicle-tires`)
  // The tab for the bodies has to be there before the selection is checked, as it is the one that
  // the link must pass over.
  await page.getByRole('tab', { name: 'Bodies' }).waitFor()
  await page.getByRole('tab', { name: 'Tyres', selected: true }).waitFor()
})
