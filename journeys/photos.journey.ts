/*
 * Follows photos from the device into the server's store, above all when sending fails. The first
 * two tests cover work on the photo page: adding, sorting, editing, deleting, and a case with 200
 * photos. The others make an upload fail in different ways, restart the page and check that the
 * file kept in the browser's database is sent, recognised or discarded, and stored no more than
 * once. To do so they disturb the server or intercept requests whose address contains "filename=".
 */
import type { Page } from 'playwright'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RunningServer } from '../server/app.ts'
import { sampleCaseId } from '../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../server/samples/caseRecord.ts'
import { testPhoto } from '../www/app/media/testing/testPhoto.ts'
import { createManyPhotos } from './bench/caseTabs.ts'
import { closeBrowser, openDevice, phone, signIn, startSystem } from './support.ts'

let system: RunningServer
beforeAll(async () => void (system = await startSystem()))
afterAll(async () => {
  await closeBrowser()
  await system.close()
})

/**
 * Blank, # and & have a meaning of their own in an address, so the photo arrives under this name
 * only if it is escaped on the way.
 */
const name = 'Foto #2 & 3.jpg'
/**
 * Most tests add to this one case and do not clean up. The first test expects exactly six photos
 * at its end, so it has to run before them.
 */
const stored = () => system.world.store.collection<CaseRecord>('case').get(sampleCaseId(1))!.media.files
const photo = () => stored().find(({ filename }) => filename === name)
const tap = (page: Page, label: string) => page.getByRole('button', { name: label, exact: true }).click()

/**
 * Counts the files that wait in the browser's database. The page must have created the store
 * "files" before; otherwise opening the transaction throws and the promise is never settled.
 */
const countKept = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const opening = indexedDB.open('unsentFiles')
        opening.addEventListener('success', () => {
          const counting = opening.result.transaction('files').objectStore('files').count()
          counting.addEventListener('success', () => resolve(counting.result))
        })
      }),
  )

async function choose(page: Page, entry: string): Promise<void> {
  const menu = page.locator('ion-action-sheet')
  await menu.getByRole('button', { name: entry, exact: true }).click()
  // Waits until the menu is gone, so that it neither covers the next click nor is mistaken for the
  // menu that follows.
  await menu.waitFor({ state: 'detached' })
}

test('a photo is added, tagged, ordered, edited, anonymised and deleted', async () => {
  const page = await (await openDevice()).newPage()
  const tiles = page.locator('.sortable .photo-tile')
  const tile = tiles.filter({ hasText: name })
  const showTab = (tab: string) => page.getByLabel('Photos shown').selectOption(tab)
  await signIn(page, system.address, 'anna@example.org')
  await page.getByRole('button', { name: 'HH-4102' }).click()
  await page.locator('.photo-strip img').first().click()
  await page.locator('.photo-tile').first().waitFor()
  await expect.poll(() => page.locator('.photo-tile[aria-busy=true]').count()).toBe(0)

  system.control.disturb('contentStoreVehicleFiles', { kind: 'fail', status: 500 })
  // The listener is set before the button that opens the file dialog and awaited only when the
  // file is handed over.
  const picker = page.waitForEvent('filechooser')
  await tap(page, 'Add or change photos')
  await choose(page, 'Choose photos')
  const buffer = Buffer.from(await (await testPhoto(name, { width: 4000, height: 3000 })).bytes())
  await (await picker).setFiles({ name, mimeType: 'image/jpeg', buffer })
  await page.getByText('File not sent').waitFor()
  await page.keyboard.press('Escape')
  await tap(page, 'Try again')

  await tile.click()
  await choose(page, 'Salvage')
  await expect.poll(photo).toMatchObject({ assessment: true, salvage: true })

  await showTab('salvage')
  await tile.hover()
  await page.mouse.down()
  const first = (await tiles.first().boundingBox())!
  // Sorting follows the movement of the pointer, so the mouse travels in ten steps instead of
  // jumping. It is released only when the tile has come first, which then is stored as order 1.
  await page.mouse.move(first.x + 10, first.y + 40, { steps: 10 })
  await expect.poll(() => tiles.first().getAttribute('title')).toBe(name)
  await page.mouse.up()
  await expect.poll(() => photo()?.order_salvage).toBe(1)

  await tile.click()
  await choose(page, 'Edit')
  await tap(page, 'Turn right')
  await tap(page, 'Save')
  await choose(page, 'Save and close')
  // The photo is 4000 by 3000, so it is higher than wide only after the turn to the right has been
  // saved and loaded again.
  const isUpright = () =>
    tile.locator('img').evaluate((image: HTMLImageElement) => image.naturalHeight > image.naturalWidth)
  await expect.poll(isUpright).toBe(true)
  expect(await page.getByLabel('Photos shown').inputValue()).toBe('salvage')

  await tap(page, 'Anonymise')
  // The first press on "Anonymise" starts the choice, the click picks the photo, and the second
  // press sets the work going.
  await tile.click()
  await tap(page, 'Anonymise')
  await tiles.first().getByText('Being anonymised').waitFor()
  await tiles.first().getByText('Anonymised', { exact: true }).waitFor()

  await showTab('all')
  await tap(page, 'Add or change photos')
  await choose(page, 'Delete')
  // The text fits two tiles by now, hence "2 of the photos" below. all() does not wait but takes
  // the tiles that are there at this moment.
  for (const chosen of await tiles.filter({ hasText: 'Foto #2' }).all()) await chosen.click()
  await tap(page, 'Delete')
  await page.getByText('You have chosen 2 of the photos').waitFor()
  await tap(page, 'OK')
  await expect.poll(() => tiles.count()).toBe(6)
  expect(stored()).toHaveLength(6)
})

test('of 200 photos those in sight are fetched; the slider leads to the last, and a dropped one goes behind it', async () => {
  createManyPhotos(system.world.store)
  const page = await (await openDevice(phone)).newPage()
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/edit-media-data/${sampleCaseId(3)}`)
  const loaded = page.locator('.photo-tile[aria-busy=false]')
  await loaded.first().waitFor()
  const last = page.getByTitle('photo-200.jpg')
  // An empty currentSrc means that the browser has loaded nothing for this tile, as it is far out
  // of sight.
  expect(await last.locator('img').evaluate((image: HTMLImageElement) => image.currentSrc)).toBe('')
  await page.getByLabel('Go to photo').fill('200')
  // Both conditions must hold for the same tile: it is the last one and it has finished loading.
  await loaded.and(last).waitFor()

  const bytes = [...(await (await testPhoto()).bytes())]
  // A DataTransfer can be made only inside the page, so the bytes travel there as a plain array
  // and a handle to the object comes back for the events.
  const dataTransfer = await page.evaluateHandle((content) => {
    const transfer = new DataTransfer()
    transfer.items.add(new File([new Uint8Array(content)], 'dropped.jpg', { type: 'image/jpeg' }))
    return transfer
  }, bytes)
  await last.dispatchEvent('dragenter', { dataTransfer })
  await page.getByText('upload file(s)').waitFor()
  await last.dispatchEvent('drop', { dataTransfer })
  // The dropped photo takes number 201, behind the 200 others. It need only be in the document,
  // since its tile may lie out of sight.
  await page.getByTitle('dropped.jpg').getByText('201').waitFor({ state: 'attached' })
})

test('a large photo whose answer was lost just before a restart is known again', async () => {
  const page = await (await openDevice(phone)).newPage()
  page.on('dialog', (leaving) => void leaving.accept())
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/view/${sampleCaseId(1)}`)
  await page.locator('.photo-strip img').first().waitFor()
  // The order matters: fetch() lets the server store the photo, then further uploads are made to
  // fail, and abort() hides the answer from the page. Disturbing the server first would refuse the
  // photo itself.
  await page.route('**/*filename=*', async (route) => {
    await route.fetch()
    system.control.disturb('contentStoreVehicleFiles', { kind: 'fail', status: 500 }, Infinity)
    await route.abort()
  })
  const buffer = Buffer.from(await (await testPhoto('lost.jpg', { width: 4000, height: 3000 })).bytes())
  await page.locator('.photo-strip input').setInputFiles({ name: 'lost.jpg', mimeType: 'image/jpeg', buffer })
  await page.getByText('File not sent').waitFor()
  await expect.poll(() => countKept(page)).toBe(1)

  system.control.heal()
  // The route outlasts the reload, so a request with "filename=" would be cut off again. The kept
  // file disappears although its answer never came, and the store holds it once, not twice.
  await page.reload()
  await expect.poll(() => countKept(page)).toBe(0)
  expect(stored().filter(({ filename }) => filename === 'lost.jpg')).toHaveLength(1)
})

test.each([
  ['view', '.photo-strip'],
  ['edit-media-data', '.photo-tile'],
])('a photo refused on the page "%s" outlasts a restart, and is forgotten once stored', async (path, loaded) => {
  const filename = `${path}.jpg`
  const page = await (await openDevice(phone)).newPage()
  page.on('dialog', (leaving) => void leaving.accept())
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/${path}/${sampleCaseId(1)}`)
  await page.locator(`${loaded} img`).first().waitFor()
  // Refuses one request without passing it to the server; the next one goes through.
  await page.route('**/*filename=*', (route) => route.fulfill({ status: 500 }), { times: 1 })
  const buffer = Buffer.from(await (await testPhoto()).bytes())
  await page
    .locator('input[type=file][multiple]')
    .first()
    .setInputFiles({ name: filename, mimeType: 'image/jpeg', buffer })
  await page.getByText('File not sent').waitFor()
  await expect.poll(() => countKept(page)).toBe(1)

  await page.reload()
  // After a refusal by the server the user has to ask for another try, unlike after a lost
  // connection, where the restart alone is enough.
  await tap(page, 'Try again')
  await expect.poll(() => countKept(page)).toBe(0)
  // Comparing with a list of one also checks the number: a photo stored twice would fail.
  expect(stored().filter((file) => file.filename === filename)).toMatchObject([{ assessment: true }])
})

test('a photo that found no connection is sent after a restart, whichever page is open', async () => {
  const page = await (await openDevice(phone)).newPage()
  page.on('dialog', (leaving) => void leaving.accept())
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/view/${sampleCaseId(1)}`)
  await page.locator('.photo-strip img').first().waitFor()
  await page.route('**/*filename=*', (route) => route.abort())
  const buffer = Buffer.from(await (await testPhoto()).bytes())
  await page.locator('.photo-strip input').setInputFiles({ name: 'valley.jpg', mimeType: 'image/jpeg', buffer })
  await page.getByText('File not sent').waitFor()
  // The connection has to be back before the next page loads, since that page sends the photo
  // without being asked.
  await page.unroute('**/*filename=*')

  await page.goto(`${system.address}/inner/dashboard`)
  await expect.poll(() => countKept(page)).toBe(0)
  expect(stored().filter(({ filename }) => filename === 'valley.jpg')).toHaveLength(1)
})

test('a picture that cannot be read is named after a restart, too, and not offered for another try', async () => {
  const page = await (await openDevice(phone)).newPage()
  page.on('dialog', (leaving) => void leaving.accept())
  await signIn(page, system.address, 'anna@example.org')
  await page.goto(`${system.address}/inner/case/view/${sampleCaseId(1)}`)
  await page.locator('.photo-strip img').first().waitFor()
  // Three zero bytes are no picture, whatever name and type say, so another try could not help.
  const broken = { name: 'IMG_0001.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('\0\0\0') }
  await page.locator('.photo-strip input').setInputFiles(broken)
  await page.getByText('Please save it as JPEG').waitFor()

  await page.reload()
  const left = page.getByRole('listitem').filter({ hasText: broken.name })
  await left.getByText('Not a readable picture').waitFor()
  // count() does not wait, so it is asked only after the entry has appeared with its reason.
  expect(await page.getByRole('button', { name: 'Try again' }).count()).toBe(0)
  await left.getByRole('button', { name: 'Discard' }).click()
  await expect.poll(() => countKept(page)).toBe(0)
})
