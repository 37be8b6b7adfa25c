/** The images of a contract are drawn on, assigned, added and deleted. */
import sharp from 'sharp'
import { afterAll, expect, test } from 'vitest'
import { imageFileId, imagesIn, listImages } from '../server/offlineService/images.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openContract, signInOnWeb } from './webSupport.ts'

const system = await startSystem()
const { store, control } = system.world
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Waits for the canvas, as drawing tools have nothing to draw on before the image is there.
 */
async function openImageManagement() {
  const page = await signInOnWeb(system)
  await openContract(page, 'WEB-108')
  await page.locator('#zidAdImgEditor').click()
  await page.locator('#imgImage canvas').first().waitFor()
  return page
}

test('a drawing outlasts Escape and a failed save, and is then stored', async () => {
  const page = await openImageManagement()
  // Reads the stored file anew at each call; `before` keeps the state to compare with.
  const stored = () => Buffer.from(store.getFile(imageFileId('121'))!.bytes)
  const before = stored()
  await page.locator('#imgDrawArrow').click()
  // An arrow needs two taps, one for each end.
  for (const x of [100, 300]) await page.locator('.drawingLayers').tap({ position: { x, y: 200 } })
  // The wait for the new window must start before the click that opens it.
  const [paper] = await Promise.all([page.waitForEvent('popup'), page.locator('#imgPrintBtn').click()])
  // The picture is a data URL, whose base64 content follows the comma.
  const printed = (await paper.locator('img').getAttribute('src'))!.split(',')[1]!
  expect(Buffer.from(printed, 'base64').equals(before)).toBe(false)
  await paper.close()
  await page.locator('.zidAdDialogClose').click()
  await page.locator('#btnSaveConfOk').waitFor()
  // Escape here answers the question only: the editor stays open with its drawing.
  await page.keyboard.press('Escape')
  await page.locator('#btnSaveConfOk').waitFor({ state: 'detached' })

  control.disturb('updateImage', { kind: 'fail', status: 401 })
  // Now that no question is open, Escape asks to close the editor, just as its button does.
  await page.keyboard.press('Escape')
  await page.locator('#btnSaveConfOk').click()
  await page.getByText('The image was not saved').waitFor()
  await page.getByRole('dialog').getByRole('link', { name: 'Sign in' }).waitFor()
  await page.locator('#btnExtSelOK').click()
  // The refused save must leave the stored file byte for byte as it was.
  expect(stored().equals(before)).toBe(true)

  const thumbnail = page.locator('#zidAdMainPanel #imgGalleryCard121')
  // Kept from before the save, to see afterwards that the gallery shows the changed image without
  // a reload.
  const card = await thumbnail.evaluate((element) => element.outerHTML)
  await page.locator('.zidAdDialogClose').click()
  await page.locator('#btnSaveConfOk').click()
  // The editor goes away once the image is saved, so the store can be read right after.
  await page.locator('#imgMainPanel').waitFor({ state: 'detached' })
  expect(stored().equals(before)).toBe(false)
  await expect.poll(() => thumbnail.evaluate((element) => element.outerHTML)).not.toBe(card)
})

test('images are added to a part, assigned to another, handed out and deleted', async () => {
  const page = await openImageManagement()
  // A width of 80 pixels marks the images of this test; `added` finds them by it.
  const buffer = await sharp({ create: { width: 80, height: 60, channels: 3, background: 'teal' } })
    .png()
    .toBuffer()
  // Playwright has to be waiting for the file dialog before the click that opens it.
  const choose = async (...names: string[]) => {
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.locator('#imgAddCard').click()])
    await chooser.setFiles(names.map((name) => ({ name, mimeType: 'image/png', buffer })))
  }
  const cards = () => page.locator('.imgSidebarCard').count()
  const added = () => listImages(store, imagesIn(store).get('121')!.contractId).filter(({ width }) => width === 80)
  await page.locator('#imgGroupDropdown').selectOption({ label: '1010 Front bumper cover' })
  await expect.poll(cards).toBe(2)
  await choose('a.JPG', 'b.tiff')
  await page.getByText('Please leave out: b.tiff').waitFor()
  await page.locator('#btnExtSelOK').click()
  // One unsuitable file holds back the whole choice, also a.JPG, which would be fine by itself.
  expect(control.received('addImage')).toEqual([])

  // The server changes the group and takes the files, but the page hears of neither.
  control.disturb('getImageDataByGroup', { kind: 'break', after: true }, Infinity)
  await page.locator('#imgGroupDropdown').selectOption('4010')
  await page.getByText('error retrieving image information').waitFor()
  // With `Infinity` the disturbance lasts until it is lifted here.
  control.heal()
  await page.locator('#btnExtSelOK').click()
  // The server gets the file and answers, but the page sees a broken connection. Only the first
  // upload is caught.
  await page.route('**/fileUpload*', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await choose('a.png')
  await page.getByText('The transfer has failed').waitFor()
  await page.locator('#btnExtSelOK').click()
  // Two cards and a.png make three, although its transfer was reported as failed.
  await expect.poll(cards).toBe(3)
  // The browser sends them again by itself.
  control.disturb('addImage', { kind: 'break', after: true })
  await choose('b.png', 'c.png')
  // Two more make five. The file that was sent twice must not appear twice.
  await expect.poll(cards).toBe(5)

  await page.locator('#imgAssignParts').click()
  await page.locator('.zidAdQuickSel').getByRole('row', { name: 'Front wing' }).getByRole('checkbox').first().click()
  await page.locator('#btnQuickSelOK').click()
  // The change of group had failed for the page, so all three belong to 1010. Only the image that
  // is open gets 4010 as well.
  await expect.poll(() => added().map(({ dvns }) => dvns)).toEqual([[1010], [1010], [1010, 4010]])

  const [download] = await Promise.all([page.waitForEvent('download'), page.locator('#imgExportBtn').click()])
  // The export is a JPEG, though a PNG was uploaded, and keeps its width.
  expect(await sharp(await download.path()).metadata()).toMatchObject({ format: 'jpeg', width: 80 })
  const [printed] = await Promise.all([page.waitForEvent('popup'), page.locator('#imgPrintBtn').click()])
  await expect.poll(() => printed.title()).toBe('1010 Front bumper cover')
  await printed.close()

  await page.locator('#imgDeleteBtn').click()
  await page.locator('#btnImgDelOK').click()
  await page.getByText('No image is open').waitFor()
  // One card less, from five to four, and one added image less, from three to two: the image
  // deleted was the open one of this test.
  expect([await cards(), added().length]).toEqual([4, 2])
})
