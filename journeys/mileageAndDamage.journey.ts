/*
 * Checks in a browser that mileage and damage entered on a case reach the server's store. Each
 * test opens its own case on a fresh device, acts on one slide and then polls the stored record,
 * because the page saves in the background. The server is shared by the tests, so they use
 * different case numbers. After a reload, what the page shows or sends can no longer come from its
 * memory.
 */
import type { Page } from 'playwright'
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
// The first test makes casePatch fail on the shared server, and that must not carry over into the
// next.
afterEach(() => system.control.heal())
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Reads the record again at each call, which the polls depend on.
 */
const stored = (number: number) => system.world.store.collection<CaseRecord>('case').get(sampleCaseId(number))!
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const showSlide = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).click()

async function open(number: number, slide: string): Promise<Page> {
  const page = await (await openDevice()).newPage()
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-vehicle-data/${sampleCaseId(number)}`)
  await showSlide(page, slide)
  return page
}

test('a mileage that the server missed outlives a reload, and a second reading leaves it alone', async () => {
  const anna = await open(1, 'Mileage')
  await anna.locator('#mileage_source').selectOption('specified')
  // Choosing the source is enough to store a reading; nothing has been typed yet.
  await expect.poll(() => stored(1).vehicle_data.vehicle_mileage_specified).toBe(41_280)

  // The request that carries 52000 fails and the page is reloaded straight after. The value has to
  // get to the server all the same.
  system.control.disturb('casePatch', { kind: 'fail', status: 500 })
  await anna.locator('#vehicle_mileage').fill('52000')
  await anna.locator('#vehicle_mileage').blur()
  await tap(anna, 'OK')
  await anna.reload()
  await expect.poll(() => stored(1).vehicle_data.vehicle_mileage_specified).toBe(52_000)

  await showSlide(anna, 'Mileage')
  // The single field would go, and with it what can't be read.
  await anna.locator('#vehicle_mileage').fill('52 ooo')
  await anna.locator('#vehicle_mileage').blur()
  await tap(anna, 'More readings or a comment')
  // The :focus in the selector makes this wait until the unreadable entry has sent the user back
  // to its field. Only with a readable number does the next tap open the further readings.
  await anna.locator('#vehicle_mileage:focus').fill('52000')
  await tap(anna, 'More readings or a comment')
  await tap(anna, 'Estimated mileage')
  await anna.locator('#vehicle_mileage_estimated').fill('90000')
  await tap(anna, 'Use first registration')
  await expect.poll(() => stored(1).vehicle_data.vehicle_last_registration).toBeTruthy()
  // The specified mileage is stored as a number, the estimated one as the text that was typed.
  expect(stored(1).vehicle_data).toMatchObject({
    vehicle_mileage_specified: 52_000,
    vehicle_mileage_estimated: '90000',
  })
  await expect
    .poll(() => anna.locator('#vehicle_last_registration').inputValue())
    .toBe(await anna.locator('#vehicle_first_registration').inputValue())
})

test('damage is marked on the side where it is tapped, and described', async () => {
  const anna = await open(2, 'Damage')
  const area = (name: string) => anna.getByRole('button', { name, exact: true })
  const [left, right] = [await area('Rear left').boundingBox(), await area('Rear right').boundingBox()]
  // Equal heights and a smaller x on the left mean that the two areas lie side by side.
  expect([left!.x < right!.x, left!.y]).toEqual([true, right!.y])

  await tap(anna, 'Rear left')
  await tap(anna, 'Rear right')
  await anna.getByLabel('Underbody').check()
  // The label is only the short name of a text block; the stored text is longer, so the check
  // below looks for a part of it.
  await anna.locator('#vehicle_damage_previous_textBlocks').selectOption({ label: 'Earlier damage, repaired' })
  await expect.poll(() => stored(2).vehicle_damage.area_description).toBe('Rear left, Rear centre, Underbody')
  await expect.poll(() => stored(2).vehicle_data.vehicle_damage_previous).toContain('repaired properly')

  await anna.reload()
  await showSlide(anna, 'Damage')
  // The pressed state must now come from the saved case.
  await anna.getByRole('button', { name: 'Rear left', pressed: true }).waitFor()
})
