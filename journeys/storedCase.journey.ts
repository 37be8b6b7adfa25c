/*
 * Edits a case that lies in the browser's store, first with the server's API cut off and then with
 * a server that refuses the upload. The first test signs in, puts the case on the device and
 * aborts API calls from then on, so what it finds after a page load can only have come from the
 * device. It fills in one page after another and then looks for the same values on the overview
 * and after reloads. The second test takes a case along through the app itself and makes only the
 * sending back fail.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { testPhoto } from '../www/app/media/testing/testPhoto.ts'
import { putOnDevice } from './storedCases.ts'
import { closeBrowser, openDevice, signIn, startSystem } from './support.ts'

let system: RunningServer
// The void keeps the hook from returning the server: Vitest looks at what beforeAll returns and
// calls it as a clean-up if it is a function.
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('every page of a stored case opens and saves without the server, and a restart loses nothing', async () => {
  const record = system.world.store.collection<CaseRecord>('case').get(sampleCaseId(1))!
  const page = await (await openDevice()).newPage()
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  const field = (label: string) => page.getByLabel(label, { exact: true }).filter({ visible: true })
  // Leaves the field after filling it and waits for the note that it was saved, so the next step
  // doesn't overtake the saving.
  async function enter(label: string, text: string): Promise<void> {
    await field(label).fill(text)
    await field(label).blur()
    await page.getByText('Saved', { exact: true }).first().waitFor()
  }
  async function open(name: string): Promise<void> {
    await tap('Pages of this case')
    await page.locator('ion-action-sheet').getByRole('button', { name, exact: true }).click()
    // Until the sheet is gone it could still cover the page and catch the next click.
    await page.locator('ion-action-sheet').waitFor({ state: 'detached' })
  }
  // naturalWidth is 0 for an image that hasn't loaded or can't be decoded, so a width of 400 shows
  // that the photo itself is there and not just its tile.
  const shownPhotos = (selector: string) =>
    page.locator(selector).evaluateAll((images) => images.map((image) => (image as HTMLImageElement).naturalWidth))

  await signIn(page, system.address, 'anna@example.org')
  const leasing = { code: 'LE', label: 'Lessor', available: true, selected: false }
  // Must follow the sign-in, as putOnDevice looks for a folder that is already in the store. The
  // lessor goes along because the list of party types can't be fetched later.
  await putOnDevice(page, [record], { 'participants-types': { general: [leasing], custom: [], additional: [] } })
  // Only API calls fail from here on. The pages and scripts of the app are still served.
  await page.route('**/api/**', (route) => route.abort())
  await page.goto(`${system.address}/inner/case/edit-admin-data/${record.id}`)
  await enter('Claim number', 'in the rain')

  await open('Vehicle')
  await enter('Power', '101')
  // 101 kW are about 137.3 hp, shown as a whole number.
  await page.getByText('Equals 137 hp').waitFor()

  await open('Parties')
  await tap('Add a party')
  await field('Lessor').check()
  await tap('OK')
  await tap(/Enter name and address/)
  await enter('Name', 'Nordlease')
  await field('Phone').fill('040 123')
  await field('Phone').blur()

  await open('Photos and files')
  // The wait starts before the tap and is awaited after it, or the event could pass unnoticed.
  const picker = page.waitForEvent('filechooser')
  await tap('Choose photos')
  const buffer = Buffer.from(await (await testPhoto('door.jpg', { width: 400, height: 300 })).bytes())
  await (await picker).setFiles({ name: 'door.jpg', mimeType: 'image/jpeg', buffer })
  await expect.poll(() => shownPhotos('.sortable .photo-tile img')).toEqual([400])

  await open('Calculation')
  await page.getByRole('tab', { name: 'Labour and paint' }).click()
  await enter('Paint rate', '140,50')

  // A full page load drops what the app held in memory, so the claim number, the party and the
  // photo must come from the store.
  await page.goto(`${system.address}/inner/case/view/${record.id}`)
  await page.getByText('in the rain').waitFor()
  await page.getByText('Nordlease').waitFor()
  await expect.poll(() => shownPhotos('.photo-strip img')).toEqual([400])
  await tap(/^Notes/)
  await tap('Add a note')
  await field('Note').fill('Key is at the gate')
  await tap('Save')
  // The reload may only come once the dialog has closed, or it could cut off the saving of the
  // note.
  await field('Note').waitFor({ state: 'detached' })
  await page.reload()
  await tap('Notes: there are some')
  await page.getByText('Key is at the gate').waitFor()
  await page.reload()
  await open('Vehicle')
  await expect.poll(() => field('Power').inputValue()).toBe('101')
  await open('Calculation')
  await page.getByRole('tab', { name: 'Labour and paint' }).click()
  await expect.poll(() => field('Paint rate').inputValue()).toBe('140,50')
})

test('a case that the server refuses to take back can be deleted from the device where it was sent', async () => {
  const page = await (await openDevice()).newPage()
  const row = page.locator('.case-list__row', { hasText: 'HH-4102' })
  const inRow = (name: string) => row.getByRole('button', { name, exact: true })
  const answer = (name: string) => page.locator('ion-modal').getByRole('button', { name, exact: true }).click()
  await signIn(page, system.address, 'anna@example.org')
  await inRow('Take along for offline work').click()
  // It offers a PIN.
  await answer('Not now')
  // Refuses just the PUT requests. Others fall through to the server, so the list of cases keeps
  // working.
  await page.route('**/api/**', (route) =>
    route.request().method() === 'PUT' ? route.fulfill({ status: 403, json: {} }) : route.fallback(),
  )
  await inRow('Send back to the server').click()
  await answer('Keep')
  await row.getByText('Upload refused').waitFor()
  await inRow('Delete from this device').click()
  await answer('OK')
  // The offer to take the case along returns once the device has no copy, while the row itself is
  // still in the list.
  await inRow('Take along for offline work').waitFor()
})
