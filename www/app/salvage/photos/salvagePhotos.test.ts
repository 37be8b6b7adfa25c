/*
 * Tests how dragging, the photo menu, bulk deletion, uploads and copies change the offer, on
 * screen and on the server. `openPhotos` provides two views to compare: `shown` reads the lists of
 * the page, and `offered` derives the offer's photos from the stored case with the server's own
 * function. Where both are expected to agree, the change was stored and not merely displayed.
 */
import { expect, test, vi } from 'vitest'
import { offerPhotosOf } from '../../../../server/handlers/salvage/offer.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { namesOf } from '../../media/tab/testing/openMediaTab.ts'
import { openSalvage } from '../testing/openSalvage.ts'
import { createSalvageSheets } from './sheets.ts'

/** Of the photos a to e, the first three go with the offer. */
function fivePhotos({ media }: CaseRecord): void {
  // If the sample has fewer than five files, the first is copied under the letter as its id, which
  // keeps the ids apart. `order` runs from 1 to 5, while `order_salvage` is null for d and e.
  media.files = [...'abcde'].map((name, index) => ({
    ...(media.files[index] ?? { ...media.files[0]!, id: name }),
    filename: `${name}.jpg`,
    order: index + 1,
    salvage: index < 3,
    order_salvage: index < 3 ? index + 1 : null,
  }))
}

async function openPhotos() {
  const page = await openSalvage({ prepare: fivePhotos })
  const { photos } = page.tab
  const entry = (name: string) => photos.view.files.PHOTO.find(({ envelope }) => envelope.filename === `${name}.jpg`)!
  // The sheet is never opened; `menuOf` reads the entries from the last call of this stub.
  const setup = vi.spyOn(page.services.luvanActionSheet, 'setup').mockImplementation(() => {})
  return {
    ...page,
    photos,
    entry,
    shown: (): string => `${namesOf(photos.files.salvage)} | ${namesOf(photos.files.available)}`,
    offered: (): string => namesOf(offerPhotosOf(page.stored()).map((envelope) => ({ envelope }))),
    stores: () => page.control.received('contentStoreVehicleFilesMeta', 'PUT').map(({ body }) => body),
    menuOf(name: string) {
      createSalvageSheets(page.services, photos, () => {}).photoItemActionSheet(entry(name))
      return setup.mock.lastCall![0]
    },
  }
}

test('a photo dragged to the front stands first in the offer that is sent; the vehicle keeps its picture', async () => {
  const { photos, entry, shown, offered, stores, stored } = await openPhotos()
  // Equal positions return before anything is stored, which is why a single store is expected
  // below.
  await photos.handlePhotoDragAndDropStop({ from: 1, to: 1 })
  // The handler expects the list in its new order and takes the moved photo from position `to`, so
  // the test rearranges the list first.
  photos.files.salvage = [...'cab'].map(entry)
  await photos.handlePhotoDragAndDropStop({ from: 2, to: 0 })
  expect(stores()).toMatchObject([{ fileinfo: { filename: 'c.jpg', order: 1 }, reorder: true }])
  expect([shown(), offered()]).toEqual(['c a b | d e', 'c a b'])
  expect(stored().vehicle_data.vehicle_foto).toBe(entry('a').envelope.link)
})

test('a drag between the lists shows at once, and stores tag and place in one record', async () => {
  const { photos, entry, shown, offered, stores, stored } = await openPhotos()
  // Not awaited yet, so that the next line sees the lists before the drag has been stored.
  const storing = photos.handlePhotoDragAndDropReceive({ item: entry('e'), to: 1 })
  expect(shown()).toBe('a e b c | d')
  await storing
  await photos.handlePhotoDragAndDropReceive({ item: entry('b'), to: 0 })
  // Photo e went to position 1, hence `order` 2. Taking b out changes only its tag and asks for no
  // reordering.
  expect(stores()).toMatchObject([
    { fileinfo: { salvage: true, order: 2 }, reorder: true },
    { fileinfo: { salvage: false }, reorder: false },
  ])
  expect([shown(), offered()]).toEqual(['a e c | b d', 'a e c'])
  // With e at position 1 the whole sequence is a e b c d. Read in the stored sequence a to e, that
  // gives 1, 3, 4, 5, 2.
  expect(stored().media.files.map(({ order }) => order)).toEqual([1, 3, 4, 5, 2])
})

// Photo a is dragged out of the offer and d into it, so both branches of the handler meet the
// refusal.
test.each(['a', 'd'])('a refused drag of photo %s is told and taken back', async (name) => {
  const { photos, entry, control, dialogs, offered } = await openPhotos()
  control.disturb('contentStoreVehicleFilesMeta', { kind: 'fail', status: 500 })
  await photos.handlePhotoDragAndDropReceive({ item: entry(name), to: 0 })
  expect([namesOf(photos.files.salvage), dialogs.shown[0]!.title]).toEqual(['a b c', 'Change not saved'])
  expect(offered()).toBe('a b c')
})

test('the first entry of a photo’s menu moves it to the end of the other list; who may not edit can only look', async () => {
  const { menuOf, shown, services } = await openPhotos()
  // Photo a leaves for the end of the others, giving `b c | d e a`; then d joins the end of the
  // offer.
  await menuOf('a')[0]!.callback!()
  await menuOf('d')[0]!.callback!()
  expect(shown()).toBe('b c d | e a')
  vi.spyOn(services.caseService, 'getCanIEditTheCase').mockReturnValue(false)
  expect(menuOf('b').flatMap(({ text, isDisabled }) => (isDisabled ? [] : text))).toEqual(['View'])
})

test('of several deletions, the failed one stays chosen', async () => {
  const { photos, entry, control, dialogs, shown } = await openPhotos()
  const { bulkMode, executeBulkOperation } = photos
  bulkMode.enterBulkMode('delete')
  for (const name of 'ab') bulkMode.toggle(entry(name))
  // The operation waits for the dialog, so both must run together; awaiting the operation alone
  // first would never finish. Cancelling keeps both photos chosen.
  await Promise.all([executeBulkOperation(), dialogs.answer('USER_CANCEL')])
  control.disturb('contentStoreVehicleFiles', { kind: 'fail', status: 500 })
  await Promise.all([executeBulkOperation(), dialogs.answer('USER_OK')])
  // One of the two deletions failed, so one photo is still chosen and the mode stays on. The
  // dialog answered here is the one that tells of the failure.
  expect([bulkMode.active, bulkMode.items.length, (await dialogs.answer()).title]).toEqual([
    true,
    1,
    'Photo not deleted',
  ])
  // The repeated run deletes the remaining photo, and only then does the mode end.
  await Promise.all([executeBulkOperation(), dialogs.answer('USER_OK')])
  expect([bulkMode.active, shown()]).toEqual([false, 'c | d e'])
})

test('new photos and copies go behind the others of the offer; a file that is no picture is refused', async () => {
  const { photos, entry, services, dialogs, shown, offered, stored } = await openPhotos()
  // Passes files through unchanged, because the test files hold only their names and are no real
  // images.
  vi.spyOn(services.caseMediaService, 'prepare').mockImplementation(async (file) => file)
  await photos.fileTagChange(entry('a').envelope, 'salvage')
  // Left pending so that `coming` can be read during the upload: of three files two are on their
  // way, and the PDF is named in a dialog.
  const adding = photos.uploadFiles(['x.jpg', 'note.pdf', 'y.jpg'].map((name) => new File([name], name)))
  expect(photos.coming()).toHaveLength(2)
  expect((await dialogs.answer()).text).toContain('note.pdf')
  await adding
  await photos.copyFile(entry('b').envelope)
  // The second b is the copy, which keeps its original's file name. Photo a stands last on the
  // right because it left the offer first.
  expect([shown(), offered()]).toEqual(['b c x y b | d e a', 'b c x y b'])
  expect(stored().media.files.find(({ filename }) => filename === 'x.jpg')).toMatchObject({ assessment: false })
})
