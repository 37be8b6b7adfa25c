/** A day without a connection, from taking the case along to having it back on the server. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { findContract } from '../server/offlineService/contracts.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { testPhoto } from '../www/app/media/testing/testPhoto.ts'
import { closeBrowser, openDevice, startSystem, tablet, signInWithPin } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Reads the case from the store at each call, so it shows what the server has at that moment,
 * whatever the device holds.
 */
const onServer = () => system.world.store.collection<CaseRecord>('case').get(sampleCaseId(1))!

// The long time limit at the end has to cover the download, which alone may take 90 seconds.
test('a case is taken along, worked on through a reload and a sign-out, and sent back', async () => {
  const device = await openDevice(tablet, 'allow')
  const page = await device.newPage()
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  const row = page.locator('.case-list__row', { hasText: 'HH-4102' })
  // The PIN is tapped digit by digit. It serves twice, first without a connection and later when
  // the server asks for a new sign-in.
  async function signInByPin(): Promise<void> {
    for (const digit of '13579') await tap(digit)
    await tap('Sign in')
    await page.waitForURL('**/inner/dashboard')
  }
  async function open(name: string): Promise<void> {
    await tap('Pages of this case')
    await page.locator('ion-action-sheet').getByRole('button', { name, exact: true }).click()
    // A sheet that is still closing would lie over the page and catch the next tap.
    await page.locator('ion-action-sheet').waitFor({ state: 'detached' })
  }
  // Taken before the work begins, as the base for the one photo that is added later.
  const photoCount = onServer().media.files.length

  await page.goto(system.address)
  await signInWithPin(page, '13579')
  await row.getByRole('button', { name: 'Take along for offline work' }).click()
  // The first case brings the app's several hundred files along.
  await row.getByRole('button', { name: 'Send back to the server' }).waitFor({ timeout: 90_000 })
  await page.locator('ion-modal').waitFor({ state: 'detached' })
  // Without an active service worker nothing could answer the reload that follows offline.
  await page.evaluate(() => navigator.serviceWorker.ready)

  await device.setOffline(true)
  await page.reload()
  await row.waitFor()
  await tap('Menu')
  await tap('Sign out')
  await page.waitForURL('**/auth/login')
  await signInByPin()

  await row.getByText('HH-4102').click()
  await open('Case information')
  await page.getByLabel('Claim number').fill('in the rain')
  await page.getByLabel('Claim number').blur()
  // Offline, this can only mean saved on the device; the server is checked for the old claim
  // number further down.
  await page.getByText('Saved', { exact: true }).first().waitFor()

  await open('Photos and files')
  // The listener has to exist before the tap that opens the file chooser, and is awaited only when
  // the file is ready.
  const picker = page.waitForEvent('filechooser')
  await tap('Add or change photos')
  await tap('Choose photos')
  const buffer = Buffer.from(await (await testPhoto('door.jpg', { width: 400, height: 300 })).bytes())
  await (await picker).setFiles({ name: 'door.jpg', mimeType: 'image/jpeg', buffer })
  const shown = page.locator('.sortable .photo-tile img')
  // An image that has not loaded, or failed to, has a natural width of 0. So this counts the
  // pictures that are really drawn, not just the tiles.
  const isDrawn = (images: HTMLImageElement[]) => images.filter(({ naturalWidth }) => naturalWidth > 1).length
  await expect.poll(() => shown.evaluateAll(isDrawn)).toBe(photoCount + 1)

  await open('Calculation')
  await tap('Mark damage on the car')
  const parts = page.frameLocator('#zidadIframe')
  const tapPart = (name: string) => parts.getByRole('button', { name, exact: true }).click()
  await parts.locator('#zidAdZoneGraphics svg').first().waitFor()
  await tapPart('Front door')
  await parts.locator('#zidAdMainSvg text[data-trans="Front door"]').first().click()
  await parts.getByRole('checkbox', { name: 'Replace: select' }).first().click()
  await tapPart('OK')
  await tapPart('Done')
  await parts.getByText('Your changes are kept on this device').waitFor()
  await tapPart('OK')
  await page.locator('#zidadIframe').waitFor({ state: 'hidden' })
  await page.getByRole('tab', { name: 'Labour and paint' }).click()
  await page.getByLabel('Paint rate').fill('150')
  await page.getByLabel('Paint rate').blur()
  await page.getByText('Saved', { exact: true }).first().waitFor()
  // The connection returns only for a moment. Calculate has to stay disabled even then, as the
  // changes are still on the device alone.
  await device.setOffline(false)
  // The server would calculate without this work.
  await page.waitForFunction(() => navigator.onLine)
  expect(await page.getByRole('button', { name: 'Calculate', exact: true }).isDisabled()).toBe(true)
  await device.setOffline(true)
  // The short time online must not have sent the work by itself; that waits for the user.
  expect(onServer().admin_data.claim_number).not.toBe('in the rain')

  await open('Dashboard')
  await row.waitFor()

  // The server does not know the session that began without it.
  await device.setOffline(false)
  await page.waitForURL('**/auth/login')
  await signInByPin()
  await page.getByRole('tab', { name: 'Offline' }).click()
  // The first attempt to send fails, and the case has to stay on the device with its changes so
  // that trying again can send them.
  system.control.disturb('saveOfflineModifications', { kind: 'fail', status: 503 })
  await row.getByRole('button', { name: 'Send back to the server' }).click()
  await page.getByText('Your work stays on this device').waitFor()
  await tap('Try again')
  await page.getByText('No cases are kept on this device.').waitFor()

  const { admin_data, media, calculations } = onServer()
  // The parts are kept in a contract apart from the case, found by the number in the first
  // calculation.
  const { positions } = findContract(system.world.store, calculations.calculations[0]!.zav_contract_number)
  expect([admin_data.claim_number, media.files.length]).toEqual(['in the rain', photoCount + 1])
  expect(calculations.calculations[0]!.repair_wages.lacquer).toBe(150)
  // Matching against a list of one also checks the length: the door must be there once, not twice
  // after the repeated sending.
  expect(positions.filter(({ processNumber }) => processNumber === 5010)).toMatchObject([{ repairCode: 'E' }])
  // Back in the first list, the case is offered for taking along again, so it is no longer held by
  // the device.
  await page.getByRole('tab').first().click()
  await row.getByRole('button', { name: 'Take along for offline work' }).waitFor()
}, 240_000)
