/*
 * Runs the file store against a simulated office server and checks what is sent, what is stored
 * and what comes back. Each test opens its own app with a case that already has six photos, acts
 * through the store, and then looks at the requests the office received or reads the files anew.
 * Disturbed requests and a second user bring in delays, failures and a lost case.
 */
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { openFiles } from '../testing/testFiles.ts'
import { testPhoto } from '../testing/testPhoto.ts'
import type { FileRecord, TransferFailure, TransferSuccess } from './types.ts'
import { UnreadablePicture } from './uprightPhoto.ts'

type App = Awaited<ReturnType<typeof openFiles>>

const files = 'contentStoreVehicleFiles'
const idsOf = (records: FileRecord[]) => records.map(({ id }) => id)
const bytesOf = async (content: Blob | Response) => Buffer.from(await content.arrayBuffer())
const contentOf = async ({ services }: App, file: FileRecord) => bytesOf(await services.server.getFile(file.link))
const lastSent = ({ office }: App, method: string) => office.control.received(files, method).at(-1)!

test('a small upright photo arrives unchanged, under its own name and with what is known of it', async () => {
  const app = await openFiles()
  const photo = await testPhoto('Foto #2 & 3+.jpg')
  // Only fields with a default are sent, so `caseId` stays out of the query. A position goes along
  // only when its tag is set: `order_salvage` does, `order_followup_inspection` does not.
  const metadata = { salvage: true, order: 3, order_salvage: 5, order_followup_inspection: 2, caseId: 'private' }
  const { data } = await app.store.uploadFile(app.caseId, photo, metadata)
  expect(Object.entries(lastSent(app, 'POST').query).map((pair) => pair.join('='))).toEqual([
    'filename=Foto #2 & 3+.jpg',
    'assessment=true',
    'salvage=true',
    'followup_inspection=false',
    'repair_confirmation=false',
    'order=3',
    'description=',
    'order_salvage=5',
  ])
  // No position in the assessment was sent, so the server gives the next one: 7, after six photos.
  expect(data).toMatchObject({ category: 'PHOTO', order: 3, order_salvage: 5, order_assessment: 7 })
  expect(await contentOf(app, data)).toEqual(await bytesOf(photo))
})

test('an upload that the browser repeats makes one file; the same photo chosen again makes another', async () => {
  const { store, caseId } = await openFiles()
  const photo = await testPhoto()
  const upload = async (order: number) => (await store.uploadFile(caseId, photo, { order })).data.id
  const first = await upload(7)
  // Name, content and order are the same, so this counts as the first upload repeated; another
  // order makes it a new choice.
  expect(await upload(7)).toBe(first)
  expect(await upload(8)).not.toBe(first)
})

test('what only has the name of a picture is not sent, and holds up no other file', async () => {
  const app = await openFiles()
  // The text fails while it is prepared as a picture, before any request. Pictures are handed out
  // in the order of asking, so the real photo behind it also shows that a failure does not block
  // the queue. The film is not prepared at all.
  const batch = [new File(['text'], 'a.jpg'), await testPhoto(), new File(['film'], 'clip.mp4')]
  const results = await Promise.allSettled(batch.map((file) => app.store.uploadFile(app.caseId, file)))
  expect(results).toMatchObject([
    { reason: expect.any(UnreadablePicture) },
    { value: { data: { category: 'PHOTO', order: 7 } } },
    { value: { data: { category: 'VIDEO', order: 1 } } },
  ])
  expect(app.office.control.received(files, 'POST')).toHaveLength(2)
})

test('a picture of a kind that cannot be read here is stored as it is, under its own name', async () => {
  const app = await openFiles()
  // Just the opening bytes of a TIFF, enough to tell the kind but not to show a picture.
  const scan = new File(['II*\0'], 'scan.tiff', { type: 'image/tiff' })
  const { data } = await app.store.uploadFile(app.caseId, scan)
  expect(data).toMatchObject({ category: 'MISC', filename: 'scan.tiff' })
  expect(await contentOf(app, data)).toEqual(await bytesOf(scan))
  // The stored bytes equal the chosen file's, so the comparison succeeds before any picture would
  // be prepared.
  expect(await app.store.isUploadOf(data, scan, {})).toBe(true)
})

// The last column is the expected security policy; null means that the header is absent. The files
// are created without a type, so only the name can tell what they are, also with its ending in
// capitals.
test.each([
  ['Angebot März.docx', /wordprocessingml/, 'sandbox'],
  ['Teile.XLS', /ms-excel/, 'sandbox'],
  ['plan.svg', /svg/, 'sandbox'],
  ['Rechnung.pdf', /pdf/, null],
])('%s is opened under its name and as what it is', async (name, type, policy) => {
  const { store, caseId, services } = await openFiles()
  const { data } = await store.uploadFile(caseId, new File(['content'], name))
  const { headers } = await fetch(services.mediaHelper.getFileUrl(data))
  // Header values can't carry an umlaut as it is, so the name is looked for in its escaped form:
  // 'März' becomes 'M%C3%A4rz'.
  expect(headers.get('content-disposition')).toContain(encodeURIComponent(name))
  expect(headers.get('content-type')).toMatch(type)
  expect(headers.get('content-security-policy')).toBe(policy)
})

test('an edited picture replaces its photo, or becomes a new one beside it', async () => {
  const app = await openFiles()
  const [first] = (await app.photos()) as [FileRecord]
  const edited = await bytesOf(await testPhoto())
  const base64 = edited.toString('base64')

  const { id, filename } = first
  // The id of the source is given on purpose: `uploadFile64` must leave it out of the address, or
  // the edited picture would be taken for the file it came from.
  const metadata = { id, filename, assessment: false, salvage: true }
  const { data: copy } = await app.store.uploadFile64(app.caseId, `data:image/jpeg;base64,${base64}`, metadata)
  expect(lastSent(app, 'POST')).toMatchObject({ query: { base64: 'true' } })
  expect(lastSent(app, 'POST').parameters.fileId).toBeUndefined()
  expect(await contentOf(app, copy)).toEqual(edited)
  expect(await contentOf(app, first)).not.toEqual(edited)

  // Here the bare Base64 text is sent, without the head of a data URL, and the id does go along,
  // so the same file gets a second version.
  const { data } = await app.store.updateFile64(app.caseId, base64, { ...first, order_salvage: 9 })
  expect(data).toMatchObject({ responseStatus: 'OK', content: { id, version: 2, order: 1, order_salvage: 9 } })
  expect(await contentOf(app, first)).toEqual(edited)
})

test('sample photos are JPEG, and their thumbnails small', async () => {
  const { services, photos } = await openFiles()
  const [first] = (await photos()) as [FileRecord]
  const read = async (link = '') => sharp(await bytesOf(await fetch(link))).metadata()
  expect(await read(services.mediaHelper.getFileThumbnailUrl(first))).toMatchObject({ format: 'jpeg', width: 320 })
  expect(await read(services.mediaHelper.getFileUrl(first))).toMatchObject({ format: 'jpeg', width: 1200 })
})

test.each([
  ['all', 'order'],
  ['additional', 'order'],
  ['assessment', 'order_assessment'],
] as const)('the tab "%s" is renumbered in %s, by one request', async (tab, field) => {
  const { store, caseId, entries, photos, office } = await openFiles()
  // The store numbers these envelopes in place, so the records read from them below already carry
  // the new positions.
  const reversed = (await entries()).toReversed()
  // An empty list returns before any request, which is why a single PATCH is expected for both
  // calls.
  await store.updateFileOrderForCategory(caseId, tab, [])
  await store.updateFileOrderForCategory(caseId, tab, reversed)
  const records = reversed.map(({ envelope }) => envelope)
  expect(records.map((record) => record[field])).toEqual([1, 2, 3, 4, 5, 6])
  // The photos are read anew from the server, so this shows that the numbers were stored and not
  // only set locally.
  expect(await photos()).toEqual(expect.arrayContaining(records))
  expect(office.control.received(files, 'PATCH')).toHaveLength(1)
})

test('a photo moved to the front moves the others, and is the picture of the vehicle until it is deleted', async () => {
  const { store, caseId, photos, services } = await openFiles()
  const picture = async () => (await services.caseService.getSummary(caseId, 'vehicle')).content?.vehicleSummary?.photo
  const others = await photos()
  const last = others.pop()!
  // `order: 1` with `reorder` makes the server move the others: the sixth photo becomes 1 and the
  // former 1 to 5 become 2 to 6. The foreign link must be ignored, as the vehicle's picture below
  // still has the old one.
  await store.updateFileMetadata(caseId, last.id, { ...last, order: 1, link: 'https://other.example' }, true)
  expect((await photos()).map(({ id, order }) => [id, order])).toEqual(
    [last, ...others].map(({ id }, index) => [id, index + 1]),
  )
  expect(await picture()).toBe(last.link)
  await store.deleteFile(caseId, last.id)
  expect(idsOf(await photos())).toEqual(idsOf(others))
  expect(await picture()).toBe(others[0]!.link)
  // Only the envelope of an entry is used for ordering, so bare ones will do.
  await store.updateFilesOrder(
    caseId,
    others.toReversed().map((envelope) => ({ envelope })),
  )
  // The list was reversed, so its former last photo is now number 1 and thereby the vehicle's
  // picture.
  expect(await picture()).toBe(others.at(-1)!.link)
})

test('a copy stands last, and outlives its source', async () => {
  const app = await openFiles()
  const [first] = (await app.photos()) as [FileRecord]
  // Read while the source still exists, as it is deleted before the comparison.
  const content = await contentOf(app, first)
  const copy = await app.store.copyFile(app.caseId, first.id)
  await app.store.deleteFile(app.caseId, first.id)
  expect(copy).toMatchObject({
    filename: first.filename,
    order: 7,
    order_assessment: 7,
    order_repair_confirmation: null,
  })
  expect((await contentOf(app, copy)).equals(content)).toBe(true)
})

test('the last change of a file holds, also when an earlier one is slow', async () => {
  const { store, caseId, entries, office } = await openFiles()
  const listed = await entries()
  const first = { ...listed[0]!.envelope }
  // The older change is held up longer than the reordering. If both ran at once, it would arrive
  // last and bring back order 1. Taking turns by file lets the reordering wait: the first of six
  // reversed photos ends at 6 and keeps its new description. The second photo gets 5, then 20 from
  // the change that was asked for last.
  office.control.disturb('contentStoreVehicleFilesMeta', { kind: 'delay', milliseconds: 150 })
  office.control.disturb(files, { kind: 'delay', milliseconds: 50 })
  await Promise.all([
    store.updateFileMetadata(caseId, first.id, { ...first, description: 'older' }),
    store.updateFilesOrder(caseId, listed.toReversed()),
    store.updateFileMetadata(caseId, listed[1]!.envelope.id, { ...listed[1]!.envelope, order: 20 }),
  ])
  expect(await store.getFileMetadata(caseId, first.id)).toMatchObject({ description: 'older', order: 6 })
  expect(await store.getFileMetadata(caseId, listed[1]!.envelope.id)).toMatchObject({ order: 20 })
})

test('nothing changes while a colleague holds the case', async () => {
  const { store, caseId, entries, photos, office } = await openFiles()
  // Two separate readings: `updateFilesOrder` renumbers the listed envelopes even when the server
  // then refuses, so they can't serve as the state before.
  const [before, listed] = [await photos(), await entries()]
  const [first] = before as [FileRecord]
  await (await office.signIn('ben@example.org')).services.caseService.takeOwnership(caseId)
  const photo = await testPhoto()
  const results = await Promise.allSettled([
    store.uploadFile(caseId, photo),
    store.updateFile(caseId, photo, first),
    store.updateFileMetadata(caseId, first.id, { ...first, salvage: false }),
    store.updateFilesOrder(caseId, listed.toReversed()),
    store.copyFile(caseId, first.id),
    store.deleteFile(caseId, first.id),
    store.actionVehicleFiles(caseId, 'anonymize', [first]),
  ])
  // One expectation for each call, so every kind of change must be refused with 423, "Locked".
  expect(results).toMatchObject(results.map(() => ({ reason: { status: 423 } })))
  expect(await photos()).toEqual(before)
})

test('a transfer from the device tells everybody how it ended, and whose it was', async () => {
  const { store, caseId, services, office, run } = await openFiles()
  const [success, error] = [vi.fn(), vi.fn()]
  run(() => {
    services.events.on('file-transfer:success', success)
    services.events.on('file-transfer:error', error)
  })
  // An object URL takes the part of an address on the device. It holds no file name, so the
  // metadata must give one.
  const local = URL.createObjectURL(await testPhoto())
  const metadata = { name: 'IMG_0042.JPG', fileCategory: 'PHOTO', caseId } as const

  office.control.disturb(files, { kind: 'fail', status: 507 })
  // A failure is told twice: the caller gets the rejection, and listeners get the same error with
  // `fileMeta` added.
  await expect(store.transferFile(caseId, local, metadata)).rejects.toMatchObject({ status: 507 })
  expect((error.mock.lastCall![0] as TransferFailure).fileMeta).toMatchObject(metadata)
  expect(success).not.toHaveBeenCalled()

  await store.transferFile(caseId, local, metadata)
  const { response, ...result } = success.mock.lastCall![0] as TransferSuccess
  // `fileMeta` is the given metadata laid over the defaults, hence `assessment`. It also keeps
  // `fileCategory` and `caseId`, which are not taken into the address as metadata.
  expect(result).toMatchObject({ responseCode: 200, fileMeta: { ...metadata, assessment: true } })
  // The server's answer is passed on as JSON text, so listeners have to parse it.
  expect(JSON.parse(response)).toMatchObject({ filename: 'IMG_0042.JPG', category: 'PHOTO' })
})

test('a file to import may be given by its address on the device', async () => {
  const { services, caseId, office } = await openFiles()
  const file = new Blob(['<hail/>'])
  await services.importService.importToCaseForService(caseId, 'hast', file)
  await services.importService.importToCaseForService(caseId, 'hast', URL.createObjectURL(file), false)
  const sent = office.control.received('importToCaseForService').map(({ query, body }) => [query.force, String(body)])
  // Both ways deliver the same bytes. Without the last argument no `force` is sent at all, while
  // an explicit false does reach the server.
  expect(sent).toEqual([
    [undefined, '<hail/>'],
    ['false', '<hail/>'],
  ])
})
