/** The pages before and after the calculation: vehicle and equipment, tyres, attachments and sending. */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { findContract } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { chooseInMenu, goToPage, openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
// Assigning yields the system, and `void` drops it, so the hook resolves to nothing. Vitest would
// look at a returned value, as a function returned there counts as a teardown.
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a contract gets another vehicle, equipment and tyres, and is sent with an attachment at the second try', async () => {
  // Looks the contract up anew at each call, so the check further down sees what the server holds
  // by then.
  const stored = () => findContract(system.world.store, '600008')
  const page = await signInOnWeb(system)
  await openContract(page, 'WEB-108', 'modelPage')
  await page.getByLabel('Main type').first().selectOption({ label: 'Mira' })
  await page.locator('#actionNext').click()
  await page.getByRole('button', { name: 'No', exact: true }).click()
  await page.getByLabel('Parking package').check()
  await page.locator('#actionNext').click()

  await chooseInMenu(page, 'Vehicle', 'Tyres')
  await page.getByLabel('Axle 2').selectOption({ index: 1 })
  // The wait is set up before the click. Set up afterwards, it could miss a quick answer and run
  // into its timeout.
  const reloaded = page.waitForResponse(/action=reload&/)
  await page.locator('#dlgBtnOk').click()
  await reloaded
  // The equipment list must match in full, as arrays are compared with their length, while the
  // tyre entry under 1 only has to exist. The store can be read without polling because the reload
  // has been answered.
  expect(stored()).toMatchObject({ eCode: '01 910 040', equipment: [101, 205, 206, 302], tires: { 1: {} } })

  await goToPage(page, 'printAndSendPage')
  await page.getByTitle('Add an attachment').click()
  // The file is made in memory, so the upload needs nothing on the disk. Its name is used again to
  // find it in the table and in the sent item.
  const file = { name: 'Assignment.txt', mimeType: 'text/plain', buffer: Buffer.from('Signed') }
  await page.locator('[name="uploadFile"]').setInputFiles(file)
  await page.locator('#btnUploadOK').click()
  await page.getByRole('cell', { name: file.name }).waitFor()

  await page.locator('#sendButton').click()
  await page.locator('#dlgBtnOk').click()
  await page.getByLabel('OPEN').waitFor()
  await page.locator('#spComment').fill('Please approve')
  // Must come before the click whose request it is meant to hit. The second submission has to
  // succeed, so the test counts on the disturbance being spent by the first.
  system.control.disturb('completeCalculationEvent', { kind: 'fail', status: 500 })
  await page.locator('#btnSubmitSp').click()
  // Without this wait the second click could fall into the first, still running submission and
  // would not be a new try.
  await page.locator('#sumValidMessageBox li').waitFor()
  await page.locator('#btnSubmitSp').click()
  await page.locator('.sentItem', { hasText: 'Please approve' }).getByRole('link', { name: file.name }).waitFor()
})
