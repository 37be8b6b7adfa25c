/** A van has no drawings, until a reference vehicle lends it some. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { findContract } from '../server/offlineService/contracts.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a phantom opens the drawings for a calculation that was begun by hand', async () => {
  const page = await (await openDevice(phone)).newPage()
  // The name must match in full, or a short one such as "OK" could hit other buttons that contain
  // it.
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  // Goes straight to a page of the fifth sample case by its address, without the way through the
  // overview.
  const open = (name: string) => page.goto(`${system.address}/inner/case/${name}/${sampleCaseId(5)}`)
  await signIn(page, system.address, 'anna@example.org')
  await open('edit-calculation')
  await page.getByRole('button', { name: 'Enter damage by hand' }).waitFor()

  await open('edit-vehicle-data')
  await page.getByRole('radio', { name: 'Phantom vehicle' }).check()
  await page.getByLabel('Vehicle type').selectOption('Car')
  await page.locator('#vehicle_manufacturer_phantom').selectOption('Tessaro')
  // Waits until the choice of the manufacturer has had its effect, so the reload does not cut it
  // off.
  await page.getByRole('radio', { name: 'First registration' }).waitFor()
  // The reload drops what only the page held. The button tapped next must therefore rest on what
  // was kept beyond it.
  await page.reload()
  await tap('Take this reference vehicle')
  await page.getByRole('radio', { name: 'First registration' }).check()
  await tap('OK')
  await page.getByRole('button', { name: 'Remove reference vehicle' }).waitFor()
  // Read once without polling, as the button for removing the vehicle has just told that it was
  // taken over.
  expect(findContract(system.world.store, 700_050).eCode).toBe('01 130 025')

  await open('edit-calculation')
  await tap('Mark damage on the car')
  // The same calculation that offered only typing by hand at the start now shows a drawing.
  await page.frameLocator('#zidadIframe').locator('#zidAdZoneGraphics svg').first().waitFor()
})
