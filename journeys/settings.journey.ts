/** The company's settings, and the editor for an attached picture. */
import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { customerSettingsOf } from '../server/customerSettings.ts'
import { listContracts } from '../server/offlineService/contracts.ts'
import { closeBrowser, startSystem } from './support.ts'
import { goToPage, openContract, signInOnWeb } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('settings are saved on the way out, and an attached picture is cropped', async () => {
  const { store } = system.world
  // The language decides the labels: the names of fields and buttons below are German because of
  // it.
  const page = await signInOnWeb(system, { language: 'de' })
  await goToPage(page, 'settingsPage')
  await page.locator('#customerSettingsTab').click()
  // More than one element answers to this role and name, so the match is narrowed to the div,
  // which is the one to type in.
  await page.getByRole('textbox', { name: 'Kopfzeile', exact: true }).and(page.locator('div')).fill('Seit 1987')
  await page.locator('#optVatRateSourceUser').check()
  await page.locator('#inpVatRateByUser_D').fill('16,5')
  // Leaving the page is what triggers the save, after a dialog is confirmed. The store is read
  // without polling, so the test first waits until the contract list is marked as the current
  // page.
  await page.locator('#menu_contractListPage').click()
  await page.locator('#dlgBtnOk').click()
  await page.locator('#menu_contractListPage[aria-current]').waitFor()
  // The rate typed as 16,5 with a decimal comma must be stored as the number 16.5.
  expect(customerSettingsOf(store, 'nordlicht')).toMatchObject({
    hasOwnVat: true,
    vatRates: { DE: 16.5 },
    printHeader: expect.stringContaining('Seit 1987'),
  })

  await openContract(page, 'WEB-101', 'printAndSendPage')
  // The picture is made here so that its size is known: the 400 pixels identify its canvas in the
  // editor and are the measure for the cut.
  const buffer = await sharp({ create: { width: 400, height: 300, channels: 3, background: 'grey' } })
    .png()
    .toBuffer()
  await page.locator('#tblAttachments .newEntity').click()
  await page.locator('[name="uploadFile"]').setInputFiles({ name: 'door.png', mimeType: 'image/png', buffer })
  await page.locator('#btnUploadOK').click()
  await page.locator('.attachedPictures li', { hasText: 'door.png' }).getByRole('button').click()
  const canvas = page.locator('.upper-canvas[width="400"]')
  await canvas.waitFor()
  await page.locator('[data-type="crop"]').click()
  // Dragging from 50,50 to 250,150 marks an area 200 wide and 100 high, which is where the width
  // of 200 expected below comes from.
  await canvas.dragTo(canvas, { sourcePosition: { x: 50, y: 50 }, targetPosition: { x: 250, y: 150 } })
  await page.getByRole('button', { name: 'Zuschneiden', exact: true }).click()
  await page.getByRole('button', { name: 'Bild speichern' }).click()
  await page.locator('#tblAttachments').getByText('door.jpg').waitFor()
  const { attachments } = listContracts(store, 'nordlicht').find(({ name }) => name === 'WEB-101')!
  // The name changes from door.png to door.jpg on saving. Searching by the common beginning finds
  // both, so a length of one shows that the picture was replaced and not added a second time.
  const doors = attachments.filter(({ filename }) => filename.startsWith('door'))
  expect(doors).toHaveLength(1)
  expect(await sharp(store.getFile(doors[0]!.id)!.bytes).metadata()).toMatchObject({ format: 'jpeg', width: 200 })

  // On the picture as it was before, the next save would undo the cut.
  await page.locator('.zidAdDialogClose').click()
  await page.locator('.attachedPictures li', { hasText: 'door.jpg' }).getByRole('button').click()
  await page.locator('.upper-canvas[width="200"]').waitFor()
})
