/** Photos of a part on the older page: added, drawn on, exported and saved. */
import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { createContract } from '../server/offlineService/contracts.ts'
import { imageFileId, listImages } from '../server/offlineService/images.ts'
import { closeBrowser, startSystem } from './support.ts'
import { openOlderPartSelection } from './webSupport.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

test('a photo that is added to a part and drawn on is in the contract, and the part gets its flag', async () => {
  const { store } = system.world
  // The contract must exist before the browser opens, as the page finds it by this name.
  const { id } = createContract(store, '1', { name: 'Bumper' })
  const page = await openOlderPartSelection(system, 'Bumper')
  await page.locator('#componentPart').selectOption('1010')
  await page.locator('#componentCards').getByRole('button', { name: 'Photos' }).click()
  await page.getByText('There are no photos yet.').waitFor()

  // A plain white picture, so that a dark pixel in the saved file can only come from the pen.
  const buffer = await sharp({ create: { width: 300, height: 200, channels: 3, background: 'white' } })
    .png()
    .toBuffer()
  await page.locator('#file').setInputFiles({ name: 'dent.png', mimeType: 'image/png', buffer })
  await page.locator('#btnpen').click()
  await page.locator('#tmp_canvas').tap({ position: { x: 100, y: 100 } })
  // Waiting begins before the click, because the download may start at once.
  const download = page.waitForEvent('download')
  await page.locator('#btnexport').click()
  // The export is a JPEG named after the uploaded PNG, hence the changed ending.
  expect((await download).suggestedFilename()).toBe('dent.jpg')
  await page.locator('#btnsave').click()
  // The flag on the part is the sign that saving is done. Only then is the store read.
  await page.locator('.visualFlagClass[data-dvn="1010"]').waitFor()

  const images = listImages(store, id)
  expect(images).toMatchObject([{ desc: 'dent.png', dvns: [1010] }])
  // Cuts out the single pixel at 100, 100, where the pen touched the canvas. This works because
  // the drawing keeps the picture's own scale of 300 by 200.
  const dot = sharp(store.getFile(imageFileId(images[0]!.id))!.bytes).extract({
    left: 100,
    top: 100,
    width: 1,
    height: 1,
  })
  // The first channel is 255 for white, so a value below 100 means that the dot was saved with the
  // photo.
  expect((await dot.raw().toBuffer())[0]).toBeLessThan(100)
})
