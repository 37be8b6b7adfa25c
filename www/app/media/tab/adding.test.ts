/*
 * Follows new photos from a media tab to a simulated server. Each test opens an office with the
 * photos a to d, visits a tab and adds files, often after control.disturb has spoilt a coming
 * request. It then compares what the tab shows with what is stored, or looks at the requests
 * received. The outgoing files outlive a page, so several tests leave one tab and retry from the
 * next. Disturbances have to be set up before the request that they are meant for.
 */
import { expect, test, vi } from 'vitest'
import { keptFiles } from '../grid/keptFiles.ts'
import { testPhoto } from '../testing/testPhoto.ts'
import { caseId, openMediaOffice } from './testing/openMediaTab.ts'

const files = 'contentStoreVehicleFiles'
const photos = (...names: string[]) => Promise.all(names.map((name) => testPhoto(`${name}.jpg`)))
/**
 * The server answers, but with an error. With kind "break" the answer is lost instead, and "after:
 * true" means that the file was stored all the same.
 */
const refusal = { kind: 'fail', status: 500 } as const

// Four photos are there, so the new ones get the orders 5 and 6 on every tab. On "salvage" the
// next free position is 3, and the second file gets 4 because the first already counts among the
// outgoing ones.
test.each([
  ['all', {}, {}],
  ['state_assessment', {}, {}],
  ['salvage', { salvage: 'true', order_salvage: '3' }, { salvage: 'true', order_salvage: '4' }],
] as const)('new photos on "%s" get its tag only, and all are numbered once', async (name, first, second) => {
  const { visit, control } = await openMediaOffice()
  const tab = await visit(name)
  await tab.uploadFiles(await photos('e', 'f'))

  const none = { assessment: 'false', salvage: 'false', repair_confirmation: 'false', followup_inspection: 'false' }
  const sent = control.received(files, 'POST').map(({ query }) => query)
  expect(sent).toHaveLength(2)
  expect(sent).toContainEqual({ ...none, description: '', filename: 'e.jpg', order: '5', ...first })
  expect(sent).toContainEqual({ ...none, description: '', filename: 'f.jpg', order: '6', ...second })
  // A single request with the four old and two new photos: the gaps are closed after the whole
  // batch, not after each file.
  expect(control.received(files, 'PATCH').map(({ body }) => (body as unknown[]).length)).toEqual([6])
  expect(tab.view.storedElsewhere).toHaveLength(name === 'state_assessment' ? 2 : 0)
})

test.each(['all', 'assessment'] as const)(
  'on "%s" new photos come last also after deletions and while others are sent, and do not undo a drag',
  async (name) => {
    const { visit, dialogs, storedOn } = await openMediaOffice()
    const tab = await visit(name)
    await tab.drag(3, 0)
    // The deletion waits for the user's consent, so the answer has to be given while it runs.
    await Promise.all([tab.inBulk('delete', 'a', 'b'), dialogs.answer('USER_OK')])
    const [h, ...batch] = await photos('h', 'e', 'f', 'g')
    // The second call starts while e, f and g are on their way. Their orders count in lastOrder,
    // which puts h behind them although none of them is in the list yet.
    await Promise.all([tab.uploadFiles(batch), tab.uploadFiles([h!])])
    expect([tab.shown(), storedOn(name)]).toEqual(['d c e f g h', 'd c e f g h'])
  },
)

test('without the list of photos, a new one is stored behind them and nothing is renumbered', async () => {
  const { visit, control, dialogs, storedOn } = await openMediaOffice()
  // This hits the listing that the visit asks for. The page then sends order 0, which leaves the
  // position to the server, and skips closeGaps.
  control.disturb(files, refusal)
  const tab = await visit()
  expect((await dialogs.answer()).title).toBe('Photos missing')
  await tab.uploadFiles(await photos('e'))
  expect([storedOn('all'), storedOn('assessment')]).toEqual(['a b c d e', 'a b c d e'])
  expect(control.received(files, 'PATCH')).toEqual([])
})

test('a refused photo waits for another try with its tag, also when the page was left', async () => {
  const { visit, control, dialogs, storedOn } = await openMediaOffice()
  const first = await visit('salvage')
  control.disturb(files, refusal)
  await first.uploadFiles(await photos('e'))
  expect((await dialogs.answer()).title).toBe('File not sent')
  first.leave()

  const tab = await visit('all')
  // The tag was fixed when the photo was added, so a retry from "all" must still store it for
  // salvage.
  await tab.retry(tab.outgoing.failed)
  expect([tab.shown(), storedOn('salvage')]).toEqual(['a b c d e', 'a b e'])
  expect(tab.outgoing.files).toEqual([])
})

test('what was added without a connection is sent by itself once there is one, also when the page was left', async () => {
  const { visit, control, services, dialogs, stored, storedOn } = await openMediaOffice()
  const first = await visit('all')
  control.disturb(files, refusal)
  // This one got an answer, so it must go on waiting for the user. The count of 5 below would be
  // wrong if it were sent along with e.
  await first.uploadFiles(await photos('refused'))
  await dialogs.answer()
  services.state.online = false
  control.disturb(files, { kind: 'break' }, Infinity)
  await first.uploadFiles(await photos('e'))
  // Here the device has no store for it.
  expect((await dialogs.answer()).text).toContain('Leave the app open until there is a connection')
  first.leave()

  // The line is mended before the state changes, since a sending set off by the new state would
  // otherwise break again.
  control.heal()
  services.state.online = true
  await vi.waitFor(() => expect(stored()).toHaveLength(5))
  expect(storedOn('all')).toBe('a b c d e')
})

test('a scan that is no photo here is stored once, also when the answer is lost, and the user is told', async () => {
  const { visit, control, dialogs, stored } = await openMediaOffice()
  const tab = await visit('all')
  const before = stored().length
  // The scan is stored but the page doesn't hear of it. It has to find the file in the case
  // instead of posting it again.
  control.disturb(files, { kind: 'break', after: true })
  const adding = tab.uploadFiles([new File(['II*\0'], 'scan.tiff', { type: 'image/tiff' })])
  expect(await dialogs.answer()).toMatchObject({ title: 'Stored, but not as a photo' })
  await adding
  expect([tab.outgoing.files, stored().length]).toEqual([[], before + 1])
  expect(control.received(files, 'POST')).toHaveLength(1)
})

test('a refused photo is not taken for a later one of the same name', async () => {
  const { visit, control, storedOn } = await openMediaOffice()
  const tab = await visit('all')
  control.disturb(files, { kind: 'fail', status: 504 })
  await tab.uploadFiles(await photos('image'))
  // Same name and same picture as the refused one. The retry may not take this copy for the first
  // photo's arrival, or one of the two would be lost.
  await tab.uploadFiles(await photos('image'))
  await tab.retry(tab.outgoing.failed)
  expect(storedOn('all')).toBe('a b c d image image')
})

test('a photo that did not arrive is not taken for a namesake that another page has put in its place', async () => {
  const { visit, control, services, storedOn } = await openMediaOffice()
  const first = await visit('all')
  control.disturb(files, { kind: 'break' })
  await first.uploadFiles(await photos('image'))
  first.leave()
  // Order 5 is also what the lost photo had asked for, so only the different width tells the two
  // apart.
  await services.caseMediaService.uploadFile(caseId, await testPhoto('image.jpg', { width: 50 }), { order: 5 })

  const tab = await visit('all')
  await tab.retry(tab.outgoing.failed)
  expect(storedOn('all')).toBe('a b c d image image')
})

// The office has four photos and the test stores a fifth. The count stays at 5 only if name,
// picture and tag all match; otherwise the photo left behind is sent as the sixth.
test.each([
  ['has arrived', { width: 40 }, true, 5],
  ['has only a namesake there', { width: 50 }, true, 6],
  ['is there without its tag', { width: 40 }, false, 6],
])('a photo that a restart has left, and that %s', async (_, size, salvage, count) => {
  const { visit, services, stored } = await openMediaOffice()
  await services.caseMediaService.uploadFile(caseId, await testPhoto('e.jpg', size), { salvage })
  const left = { id: 1, owner: '', file: await testPhoto('e.jpg'), metadata: { order: 9, salvage: true } }
  vi.spyOn(keptFiles, 'of').mockResolvedValueOnce([left])
  // Calls of the case before, which also used id 1, could otherwise satisfy the wait below.
  const forget = vi.spyOn(keptFiles, 'forget').mockClear()
  const tab = await visit('all')
  await tab.retry(tab.outgoing.failed)
  await vi.waitFor(() => expect(forget).toHaveBeenCalledWith(1))
  expect([stored().length, tab.view.filteredList.length]).toEqual([count, count])
})

test.each([
  ['at once', 0],
  ['before another try', 1],
])('a photo whose answer was lost is found %s, and not sent twice', async (_, failingListings) => {
  const { visit, control, storedOn } = await openMediaOffice()
  const tab = await visit()
  control.disturb(files, { kind: 'break', after: true })
  // Disturbances are used up in order: the first hits the upload, this one the listing that would
  // have found the photo. It therefore stays among the failed ones until the retry.
  if (failingListings) control.disturb(files, refusal)
  await tab.uploadFiles(await photos('e'))
  expect(tab.outgoing.failed).toHaveLength(failingListings)
  await tab.retry(tab.outgoing.failed)
  expect([tab.shown(), storedOn('all')]).toEqual(['a b c d e', 'a b c d e'])
  expect(tab.outgoing.files).toEqual([])
})

test('a photo that arrives after the page was opened anew shows there, and the old page renumbers nothing', async () => {
  const { visit, services, storedOn } = await openMediaOffice()
  const line = Promise.withResolvers<void>()
  // Taken before the spy replaces the method, so that the delayed call reaches the real one and
  // not the spy again.
  const upload = services.server.upload.bind(services.server)
  vi.spyOn(services.server, 'upload').mockImplementation((...request) => line.promise.then(() => upload(...request)))
  const first = await visit('all')
  const sent = first.uploadFiles(await photos('e'))
  first.leave()
  const tab = await visit('all')
  await tab.drag(3, 0)
  line.resolve()
  // Leaving has closed the first page, so numberAfter skips closeGaps there; its outdated order
  // would undo the drag. The new page has taken over onStored and shows e.
  await sent
  expect([tab.shown(), storedOn('all')]).toEqual(['d a b c e', 'd a b c e'])
})

test('files that are no picture, or of a foreign kind, are named; the others are stored', async () => {
  const { visit, dialogs, stored } = await openMediaOffice()
  const tab = await visit()
  // The ending in capitals must pass the mask, while tool.exe alone is named in the message.
  await tab.dropFiles([new File(['x'], 'tool.exe'), new File(['x'], 'Invoice.PDF'), ...(await photos('e'))])
  expect((await dialogs.answer()).text).toMatch(/cannot be stored in a case: tool.exe$/)
  await tab.dropFiles([new File(['words'], 'f.jpg', { type: 'image/jpeg' })])
  expect((await dialogs.answer()).text).toContain('“f.jpg” is damaged, or no picture')
  // Six are stored: the four, the PDF and e. The list of files stored elsewhere is empty because
  // the second drop starts it anew.
  expect([tab.shown(), tab.view.storedElsewhere, stored().length]).toEqual(['a b c d e', [], 6])
})

test("a camera's photo is needed until it is stored; transfers of other cases and pages don't show", async () => {
  const { visit, control, services } = await openMediaOffice()
  const tab = await visit('salvage')
  const address = URL.createObjectURL(await testPhoto())
  // The address of a blob holds no file name, so one is supplied.
  vi.spyOn(services.mediaHelper, 'parseFileNameFromUrl').mockReturnValue('e.jpg')
  control.disturb(files, refusal)
  const keep = vi.spyOn(keptFiles, 'keep')
  const cleanUp = vi.fn<() => void>()
  const ended = tab.transfer(address)!.then(cleanUp)
  await vi.waitUntil(() => tab.outgoing.failed.length > 0)
  await vi.waitUntil(() => keep.mock.lastCall)
  expect(keep.mock.lastCall![0]).toMatchObject({ file: { name: 'e.jpg' }, metadata: { salvage: true } })
  // The failed transfer must leave the promise pending, or the device's file would be removed
  // before the retry needs it.
  expect(cleanUp).not.toHaveBeenCalled()
  await Promise.all([tab.retry(tab.outgoing.failed), ended])

  const response = JSON.stringify({ id: 'x', filename: 'x.jpg', category: 'PHOTO', salvage: true })
  // Each message lacks one of the two things that the listener asks for: the first has another
  // case, the second no category. The photo is tagged for salvage, so it would show on this tab if
  // either got through.
  for (const fileMeta of [{ caseId: 'other', fileCategory: 'PHOTO' }, { caseId }] as const)
    services.events.broadcast('file-transfer:success', { response, responseCode: 200, fileMeta })
  expect(tab.shown()).toBe('a b e')
})
