/*
 * Checks the photo service for stored cases on a test device: order numbers, tags, file contents,
 * and what is left after a failed write. Each test starts from withPhotos, which stores photos
 * whose files contain their own id as text, so that reading the shown pictures back tells both
 * which photo stands where and whether its content is right. Device faults are switched on through
 * offlineDevice.
 */
import { expect, test, vi } from 'vitest'
import { createUploads } from '../../media/grid/uploads.ts'
import { withMedia } from '../../media/services.ts'
import { OnlyPhotosOffline } from '../../media/store/types.ts'
import type { StoredFile } from '../store/types.ts'
import { withStoredCase } from '../testing/storedCase.ts'

/** The photos "a", "b", "c" with these orders. All are named alike, as a camera does it. */
async function withPhotos(orders = [1, 2, 3]) {
  const app = await withStoredCase()
  const { caseId, services } = app
  const { caseMediaService: media, mediaHelper, fileSystem, caseOffline } = withMedia(services)
  vi.spyOn(media, 'prepare').mockImplementation(async (file) => file)
  for (const [index, order] of orders.entries()) {
    const id = 'abc'[index]!
    const { localURL: link } = await fileSystem.storeIn(caseId, `${id}.jpg`, new Blob([id]))
    caseOffline.replaceCaseProperty(caseId, `mediaFiles.PHOTO[${index}]`, {
      id,
      filename: 'image.JPG',
      link,
      order,
      assessment: true,
      order_assessment: order,
    })
  }
  await caseOffline.save()
  const photos = () => app.stored<StoredFile[]>('mediaFiles.PHOTO')
  async function shown(): Promise<string[]> {
    const listed = (await media.getFiles(caseId))[0]!.filesMetadata
    // Fetches through the thumbnail address, so a stale or missing address fails a test as well as
    // a wrong order.
    return Promise.all(listed.map(async (photo) => (await fetch(mediaHelper.getFileThumbnailUrl(photo)!)).text()))
  }
  return { ...app, media, photos, shown, orders: () => photos().map(({ order }) => order) }
}

test('a picked photo goes last, and doubled orders are repaired', async () => {
  const { media, caseId, orders, shown } = await withPhotos([1, 1, 2])
  const file = new File(['new'], 'front.webp', { type: 'image/webp' })
  // The order 0 given here is not kept: 1, 1, 2 become 1, 2, 3 and the new photo gets 4.
  const { data } = await media.uploadFile(caseId, file, { order: 0 })
  expect(data).toMatchObject({
    filename: 'front.jpg',
    assessment: true,
    link: expect.stringMatching(`${caseId}/${data.id}.jpg$`),
  })
  expect([orders(), await shown()]).toEqual([
    [1, 2, 3, 4],
    ['a', 'b', 'c', 'new'],
  ])
  expect(await media.isUploadOf(data, file, {})).toBe(true)
  await expect(media.uploadFile(caseId, new File([''], 'offer.pdf'))).rejects.toThrow(OnlyPhotosOffline)
})

test('photos picked at once stand in the order of picking, also when the first takes longest to write', async () => {
  const { media, caseId, orders, shown, services } = await withPhotos([1])
  const { fileSystem } = services
  const write = fileSystem.storeIn.bind(fileSystem)
  vi.spyOn(fileSystem, 'storeIn').mockImplementation(async (folder, name, content) => {
    // Larger files wait longer: 50 turns for "large", 30 for "mid", 10 for "s". Without a queue
    // the last one picked would be recorded first.
    for (let turn = 0; turn < 10 * content.size; turn++) await new Promise(setImmediate)
    return write(folder, name, content)
  })
  await Promise.all(['large', 'mid', 's'].map((text) => media.uploadFile(caseId, new File([text], 'image.JPG'))))
  expect([orders(), await shown()]).toEqual([
    [1, 2, 3, 4],
    ['a', 'large', 'mid', 's'],
  ])
})

test('a photo that was added on the overview has no description in the report', async () => {
  const { services, caseId, photos } = await withPhotos([])
  const { sendAndKeep } = createUploads(withMedia(services))
  expect(await sendAndKeep(caseId, new File(['new'], 'front.jpg'), { order: 0 })).toBe(true)
  expect(photos()).toMatchObject([{ description: '', order: 1 }])
})

test("a camera photo is announced with the caller's metadata", async () => {
  const { media, caseId, services, photos, shown } = await withPhotos([])
  const heard = vi.fn()
  services.events.on('file-transfer:success', heard)
  // Here the caller's order 0 is kept, unlike in uploadFile, and caseId stays out of the record
  // but comes back in the event's fileMeta.
  const fileMeta = { caseId, salvage: true, order: 0 }
  await media.transferFile(caseId, URL.createObjectURL(new Blob(['taken'])), fileMeta)
  expect(photos()).toMatchObject([{ salvage: true, order: 0, filename: expect.stringMatching(/\.jpg$/) }])
  expect(heard.mock.calls).toEqual([[{ response: JSON.stringify(photos()[0]), responseCode: 200, fileMeta }]])
  expect(await shown()).toEqual(['taken'])
})

test('a deletion leaves a gap and a record in the trash; copies made at once outlive their source', async () => {
  const { media, caseId, orders, photos, shown, stored, offlineDevice } = await withPhotos()
  await media.deleteFile(caseId, 'b')
  // The remaining photos keep 1 and 3, and the file of b is gone though its record is in the
  // trash.
  expect([orders(), stored('mediaTrash.PHOTO.0.id'), offlineDevice.photos.files.size]).toEqual([[1, 3], 'b', 2])
  // Both copies start together and must still get different places, 4 and 5. Each needs a file of
  // its own, as the source is deleted next.
  await Promise.all([media.copyFile(caseId, 'c'), media.copyFile(caseId, 'c')])
  await media.deleteFile(caseId, 'c')
  expect([orders(), await shown()]).toEqual([
    [1, 4, 5],
    ['a', 'c', 'c'],
  ])
  expect(photos().map(({ order_assessment }) => order_assessment)).toEqual([1, 4, 5])
})

// In the second row the gap is closed first, so b goes from 3 to 2 and then to place 3, behind c.
// In the third nothing is moved, so the order 1 in the given record is ignored and c keeps 4.
test.each([
  [[1, 2, 3], 0, 3, true, 'b1 c2 a3'],
  [[1, 3, 4], 1, 3, true, 'a1 c2 b3'],
  [[1, 3, 4], 2, 1, false, 'a1 b3 c4'],
])('orders %j, photo %i to place %i, moving %s: %s', async (before, index, order, reorder, after) => {
  const { media, caseId, photos } = await withPhotos(before)
  const photo = photos()[index]!
  await media.updateFileMetadata(caseId, photo.id, { ...photo, order, salvage: true }, reorder)
  expect(
    photos()
      .map(({ id, order }) => `${id}${order}`)
      .join(' '),
  ).toBe(after)
  expect(photos().filter(({ salvage }) => salvage)).toMatchObject([{ id: photo.id }])
})

test('an edit changes its own photo only, and a salvage copy none', async () => {
  const { media, caseId, photos, shown } = await withPhotos()
  // Has the addresses made before the edit, so the later look must get the new content and not the
  // old one.
  await shown()
  await media.updateFile64(caseId, btoa('edited'), photos()[1]!)
  const metadata = { id: 'c', filename: 'image.JPG', assessment: false, salvage: true }
  await media.uploadFile64(caseId, `data:image/jpeg;base64,${btoa('copy')}`, metadata, true)
  expect(await shown()).toEqual(['a', 'edited', 'c', 'copy'])
  // The source c keeps its assessment tag; the copy has no place among the assessment photos and
  // is the first among the salvage ones.
  expect(photos().slice(2)).toMatchObject([
    { assessment: true },
    { salvage: true, order: 4, order_assessment: null, order_salvage: 1 },
  ])
})

test('a full device keeps the old picture, and leaves no half of a new photo', async () => {
  const { media, caseId, photos, shown, offlineDevice } = await withPhotos([1])
  offlineDevice.photos.isFull = true
  await expect(media.updateFile64(caseId, btoa('edited'), photos()[0]!)).rejects.toThrow('No space')
  offlineDevice.photos.isFull = false
  // Now the file is written but the record cannot be saved: the single file left at the end shows
  // that the new one was taken away again.
  offlineDevice.records.isFullFor = 'cases'
  await expect(media.uploadFile(caseId, new File(['new'], 'a.jpg'))).rejects.toThrow('No space')
  offlineDevice.records.isFullFor = null
  expect([await shown(), offlineDevice.photos.files.size]).toEqual([['a'], 1])
})
