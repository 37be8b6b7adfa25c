/*
 * Draws on photos with a simulated finger and checks the saved picture by the colour of one pixel.
 * A single long test follows the first photo of a case through cancelled exits, a take-over by a
 * second user and a failed save, then the second photo through a reload in the middle of the work.
 * Its steps build on each other: the stroke drawn at the start is the one found in the store much
 * later.
 */
import type { Page } from 'playwright'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

const caseId = sampleCaseId(1)
const photos = () => system.world.store.collection<CaseRecord>('case').get(caseId)!.media.files
const firstPhoto = () => photos()[0]!
/**
 * A precision of -1 lets each value differ by less than 5, so 26 accepts 22 to 30. Lossy
 * compression shifts colours a little, and an exact comparison would fail.
 */
const blue = [26, 115, 255].map((value): unknown => expect.closeTo(value, -1))

/**
 * The stroke runs at half the height from 10 to 90 per cent of the width, so in a photo of 1200 by
 * 900 the pixel at 600, 450 lies on it.
 */
async function middleOf(photoId: string): Promise<number[]> {
  const stored = sharp(system.world.store.getFile(photoId)!.bytes)
  return [...(await stored.extract({ left: 600, top: 450, width: 1, height: 1 }).raw().toBuffer())]
}

async function tap(page: Page, ...names: string[]): Promise<void> {
  for (const name of names) await page.getByRole('button', { name, exact: true }).tap()
}

async function takeOver(page: Page): Promise<void> {
  // The handle holds on to this very element. A locator would find the new page after the
  // take-over, and the wait for the old one to vanish would not end.
  const earlier = (await page.locator('.app-page').elementHandle())!
  await tap(page, 'Take over')
  // The page is built afresh.
  await earlier.waitForElementState('hidden')
}

/** With a finger, from left to right through the middle of the photo. */
async function strikeThrough(page: Page): Promise<void> {
  const { x, y, width, height } = (await page.locator('.photo-kit__photo').boundingBox())!
  const screen = await page.context().newCDPSession(page)
  // Turns a share of the width into a point: with x at 20 and a width of 300, 0.4 gives 140.
  const at = (share: number) => [{ x: x + width * share, y: y + height / 2 }]
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0.1) })
  for (const share of [0.4, 0.7, 0.9])
    await screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(share) })
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('a photo is marked with a finger, and the marks outlast a step back, a take-over and a refused save', async () => {
  const page = await (await openDevice(phone)).newPage()
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-media-data/${caseId}`)
  // Until the case is locked for the user, the menu of a photo allows no change.
  await page.locator('.media-tab__hint').waitFor()
  await page.locator('.photo-tile').first().tap()
  await tap(page, 'Edit', 'Draw', 'Thick', 'Blue')
  await strikeThrough(page)

  // Twice, because keeping on editing must leave the editor able to ask again at the next step
  // back.
  for (let time = 0; time < 2; time++) {
    await tap(page, 'Cancel', 'Keep editing')
    await page.waitForURL('**/edit-photo/**')
  }

  const ben = await (await openDevice(phone)).newPage()
  await signIn(ben, system.address, 'ben@example.org')
  await ben.goto(`${system.address}/inner/case/edit-media-data/${caseId}`)
  await takeOver(ben)
  await tap(page, 'OK')
  await takeOver(page)
  // Else it is the photo that the server fails to give.
  await page.getByRole('button', { name: 'Save', exact: true }).waitFor()

  system.control.disturb('contentStoreVehicleFiles', { kind: 'fail', status: 500 })
  await tap(page, 'Save', 'Save and close', 'OK')
  // Still the first version, so the refused save has changed nothing, and the stroke has to be in
  // the editor for the next try.
  expect(firstPhoto().version).toBe(1)

  await tap(page, 'Save', 'Save, then next photo')
  await page.getByRole('heading', { name: 'front.jpg' }).waitFor()
  expect(await middleOf(firstPhoto().id)).toEqual(blue)

  // The app dies in the middle of the work.
  await tap(page, 'Draw', 'Thick', 'Blue')
  await strikeThrough(page)
  const keptKeys = () => page.evaluate(() => Object.keys(localStorage).filter((key) => key.includes('photo/')))
  // The reload must wait until the stroke has been written to local storage, or there would be
  // nothing to go on with.
  await expect.poll(keptKeys).toHaveLength(1)
  await page.reload()
  await page.getByText('Your changes to the photo “front.jpg” are not saved yet').waitFor()
  await tap(page, 'Go on editing')
  await page.getByText('These are your changes from last time').waitFor()
  await tap(page, 'Save', 'Save and close')
  await page.waitForURL('**/edit-media-data/*')
  await expect.poll(keptKeys).toHaveLength(0)
  // The second photo, since "Save, then next photo" had moved on to it.
  expect(await middleOf(photos()[1]!.id)).toEqual(blue)
})
