/*
 * Drives the media tab against a test server and compares the list on the page with what the
 * server has stored. Photos go by their letters, so 'b c d a' is a list in its order; a visit
 * starts with a b c d in the assessment and a b in salvage. control.disturb makes requests of one
 * operation fail, and dialogs.answer replies to the open question. An action that asks something
 * is awaited together with its answer, since it would not end without one.
 */
import { expect, test, vi } from 'vitest'
import type { SheetButton } from '../../components/luvanActionSheet.ts'
import { testPhoto } from '../testing/testPhoto.ts'
import { createSheets } from './sheets.ts'
import { caseId, openMediaOffice } from './testing/openMediaTab.ts'

const files = 'contentStoreVehicleFiles'
const meta = 'contentStoreVehicleFilesMeta'
/**
 * The server answers, but with an error. The kind 'break' further down loses the request or the
 * answer instead.
 */
const refusal = { kind: 'fail', status: 500 } as const

test('a photo that gets a tag goes behind the others; chosen ones in the order of choosing', async () => {
  const { visit, storedOn } = await openMediaOffice()
  const tab = await visit()
  const { envelope } = tab.entry('a')
  // Takes the tag off, and with it the photo's number; setting it again therefore puts a at the
  // end and not back in first place.
  await tab.fileTagChange(envelope, 'assessment')
  expect([tab.shown(), storedOn('assessment')]).toEqual(['b c d', 'b c d'])
  await tab.fileTagChange(envelope, 'assessment')
  expect([tab.shown(), storedOn('assessment')]).toEqual(['b c d a', 'b c d a'])

  // Nothing is chosen, so assignTag returns early and the bulk mode stays on.
  await tab.inBulk('assign_to_salvage')
  expect(tab.bulkMode.active).toBe(true)
  // Photo a is in salvage already and still moves: it gets a new number after d's, which leaves b
  // in front.
  await tab.inBulk('assign_to_salvage', 'd', 'a', 'c')
  expect([storedOn('salvage'), tab.bulkMode.active]).toEqual(['b d a c', false])
})

test('a drag changes the order of the shown tab only', async () => {
  const { visit, storedOn } = await openMediaOffice()
  const tab = await visit()
  await tab.drag(0, 2)
  tab.refreshPhotoCategory('all')
  // The second drag starts without waiting for the first. The list goes from a b c d to d a b c
  // and then to c d a b, and both requests must carry the number their photo had when they were
  // made.
  await Promise.all([tab.drag(3, 0), tab.drag(3, 0)])
  expect([storedOn('assessment'), storedOn('all'), tab.shown()]).toEqual(['b c a d', 'c d a b', 'c d a b'])
})

/**
 * Follows the helper's return type, so that the table below is checked against the real tab.
 */
type Tab = Awaited<ReturnType<Awaited<ReturnType<typeof openMediaOffice>>['visit']>>

// The assignment sends two requests that both fail, and must still give one message.
test.each([
  ['tag', 'assessment', (tab: Tab) => tab.fileTagChange(tab.entry('a').envelope, 'assessment'), 'Change not saved'],
  ['assignment', 'assessment', (tab: Tab) => tab.inBulk('assign_to_assessment', 'b', 'a'), 'Change not saved'],
  ['drag in a tag', 'assessment', (tab: Tab) => tab.drag(0, 2), 'Change not saved'],
  ['drag among all', 'all', (tab: Tab) => tab.drag(0, 2), 'Change not saved'],
  ['copy', 'all', (tab: Tab) => tab.inBulk('copy', 'a'), 'Photo not copied'],
] as const)('a refused %s is told once and taken back', async (_, name, change, title) => {
  const { visit, control, dialogs } = await openMediaOffice()
  const tab = await visit(name)
  // Infinity refuses the new reading after the failure as well. The old order at the end can
  // therefore come only from the values taken back, and the failed reading must not open a second
  // dialog.
  for (const operation of [files, meta, 'contentStoreVehicleFilesCopy']) control.disturb(operation, refusal, Infinity)
  await change(tab)
  expect(dialogs.shown.map((dialog) => dialog.title)).toEqual([title])
  expect(tab.shown()).toBe('a b c d')
})

test('after a lost answer the list shows what the server has done', async () => {
  const { visit, control } = await openMediaOffice()
  const tab = await visit()
  // With after set, the server makes the change and the answer is lost. The page first puts the
  // tag of b back, and learns from the next listing that it is gone.
  control.disturb(meta, { kind: 'break', after: true })
  await tab.fileTagChange(tab.entry('b').envelope, 'assessment')
  // The reading after a failure is not awaited by the change, so the list is right only a little
  // later.
  await vi.waitFor(() => expect(tab.shown()).toBe('a c d'))
})

test('a listing that has crossed a change does not undo it', async () => {
  const { visit, services } = await openMediaOffice()
  const tab = await visit()
  const old = await services.caseMediaService.getFiles(caseId)
  // The drag happens while the listing is on its way, and the listing returned is the one from
  // before it. The page must drop it and ask again; the second call reaches the real method.
  vi.spyOn(services.caseMediaService, 'getFiles').mockImplementationOnce(async () => {
    await tab.drag(0, 3)
    return old
  })
  await tab.readAgain()
  expect(tab.shown()).toBe('b c d a')
})

test('copies go behind the others, and each tab numbers only its own photos', async () => {
  const { visit, stored, storedOn } = await openMediaOffice()
  const tab = await visit()
  await tab.copyFile(tab.entry('c').envelope)
  await tab.inBulk('copy', 'a')
  // Copies come after d in the order in which they were made. Only a was in salvage, so the copy
  // of c does not appear there.
  expect([tab.shown(), storedOn('assessment'), storedOn('salvage')]).toEqual(['a b c d c a', 'a b c d c a', 'a b a'])
  const salvageOrders = tab.view.filteredList.map(({ envelope }) => envelope.order_salvage)
  // The copy of a gets 3, behind 1 and 2, while the copy of c keeps null. A number for an untagged
  // photo would fail here.
  expect(salvageOrders).toEqual([1, 2, null, null, null, 3])
  expect(stored().map((file) => file.order_salvage)).toEqual(salvageOrders)
})

test('deleting asks first, and keeps the photo that the server refuses', async () => {
  const { visit, control, dialogs, stored, storedOn } = await openMediaOffice()
  const tab = await visit()
  // A plain answer does not confirm, so d stays and four photos are still stored below.
  await Promise.all([tab.deleteFile(tab.entry('d').envelope), dialogs.answer()])
  const [, question] = await Promise.all([tab.inBulk('delete', 'a', 'b', 'c'), dialogs.answer('USER_CANCEL')])
  expect(question.text).toContain('You have chosen 3 of the photos')
  // Cancelling keeps the bulk mode and its choice, which the next step carries out without
  // choosing again.
  expect([stored().length, tab.bulkMode.active]).toEqual([4, true])

  // Refuses one request, so that one of the three deletions fails and the other two go through.
  control.disturb(files, refusal)
  await Promise.all([tab.executeBulkOperation(), dialogs.answer('USER_OK')])
  expect((await dialogs.answer()).title).toBe('Photo not deleted')
  // Two are left: d, which was not chosen, and the refused one. The bulk mode ends although not
  // everything was deleted.
  expect([stored().length, tab.bulkMode.active, tab.shown()]).toEqual([2, false, storedOn('assessment')])
})

test('a photo that the server no longer has counts as deleted', async () => {
  const { visit, services, dialogs } = await openMediaOffice()
  const tab = await visit('all')
  const { envelope } = tab.entry('d')
  // Deletes behind the page's back, so that the page still lists d when it asks for the deletion
  // itself.
  await services.caseMediaService.deleteFile(caseId, envelope.id)
  await Promise.all([tab.deleteFile(envelope), dialogs.answer({ answer: 'USER_OK' })])
  expect([tab.shown(), dialogs.shown.length]).toEqual(['a b c', 0])
})

test('the choice outlasts a new photo, but not a change of tab', async () => {
  const { visit } = await openMediaOffice()
  const { bulkMode, uploadFiles, refreshPhotoCategory } = await visit('salvage')
  bulkMode.enterBulkMode('delete')
  bulkMode.selectAll()
  await uploadFiles([await testPhoto()])
  // The upload rebuilds the shown list, but the new photo does not slip into a choice made before
  // it came.
  expect(bulkMode.items.map(({ envelope }) => envelope.filename)).toEqual(['a.jpg', 'b.jpg'])
  refreshPhotoCategory('all')
  expect(bulkMode.items).toEqual([])
})

test('an anonymised copy takes the place of its photo, also on a later visit', async () => {
  const { visit, world } = await openMediaOffice()
  const first = await visit('salvage')
  await first.inBulk('anonymize', 'a')
  expect(first.view.filteredList[0]!.envelope.media_services).toEqual({ BRIGHTER_AI: 'PROCESSING' })
  first.leave()
  // Leaving must stop the polling, or it would go on for a page that is closed.
  expect(first.mediaServicePoller.active).toBe(false)

  const tab = await visit('salvage')
  // Shortens the pause of ten seconds between two looks, so that the test need not wait for it.
  tab.mediaServicePoller.setTimeout(20).setMax(0)
  await world.lateWork.finish()
  // The result stands where a stood, in front of b, and not at the end like an ordinary copy.
  await vi.waitFor(() => expect(tab.shown()).toBe('a-anonymised b'))
})

test('a photo that is anonymised after others is waited for as long as they were', async () => {
  const { visit, world } = await openMediaOffice()
  // Keeps the anonymising from finishing, so that the poller still has something to wait for at
  // the end.
  world.lateWork.isPaused = true
  const tab = await visit('salvage')
  await tab.inBulk('anonymize', 'a')
  // As if a had used up all the tries. Sending b must start the count anew, or b would hardly be
  // looked for.
  tab.mediaServicePoller.counter = tab.mediaServicePoller.max
  await tab.inBulk('anonymize', 'b')
  await vi.waitFor(() => expect(tab.mediaServicePoller).toMatchObject({ active: true, counter: 1 }))
})

test('an edited photo replaces its picture or becomes a salvage photo; a failure keeps the editor open', async () => {
  const { visit, control, dialogs, services, stored, storedOn } = await openMediaOffice()
  // Keeps the real editor shut and records the context it is given, from which the test takes
  // saveFn.
  const open = vi.spyOn(services.photoEditing, 'open').mockResolvedValue()
  const tab = await visit('salvage')
  await tab.editPhoto(tab.entry('b'))
  const { index, imagesList, saveFn } = open.mock.calls[0]![1]
  expect([index, imagesList?.length]).toEqual([1, 2])

  const fileBlob = `data:image/jpeg;base64,${Buffer.from(await (await testPhoto()).bytes()).toString('base64')}`
  const save = (historyChanged: boolean, saveToSalvage = false) =>
    saveFn(tab.entry('b').envelope, { fileBlob, historyChanged, saveToSalvage, action: 'EXPORT', index })
  // Neither changed nor meant for salvage: counts as saved without storing the picture again.
  expect(await save(false)).toBe(true)
  control.disturb(files, refusal)
  expect(await save(true)).toBe(false)
  expect((await dialogs.answer()).title).toBe('Change not saved')
  // The refusal was for one request, so the same save now succeeds. The second call shows that a
  // salvage photo is made even from an unchanged picture.
  expect([await save(true), await save(false, true)]).toEqual([true, true])
  // Version 2 and not 3: neither the refused save nor the salvage copy has touched the picture of
  // b.
  expect([stored()[1]!.version, tab.entry('b').envelope.version]).toEqual([2, 2])
  expect([storedOn('salvage'), storedOn('assessment')]).toEqual(['a b b', 'a b c d'])

  // The tab noted by editPhoto serves for one visit; the one after it opens on the assessment
  // again.
  expect((await visit()).view.photosCategory).toBe('salvage')
  expect((await visit()).view.photosCategory).toBe('assessment')
})

test('who may not edit the case can only look', async () => {
  const { visit, services, control } = await openMediaOffice()
  const tab = await visit()
  // Withdrawn after the visit has loaded, so the right must be asked for at the time of each
  // action.
  services.caseService.canIEditTheCase = false
  const setup = vi.spyOn(services.luvanActionSheet, 'setup').mockReturnValue()
  const sheets = createSheets(services, tab, () => {})
  sheets.photoSectionActionSheet()
  sheets.photoItemActionSheet(tab.entry('a'))
  const enabled = setup.mock.calls.flatMap(([buttons]) => buttons).filter(({ isDisabled }) => !isDisabled)
  expect(enabled.map(({ text }) => text)).toEqual(['View'])

  const photo = await testPhoto()
  await Promise.all([tab.drag(0, 1), tab.dropFiles([photo]), tab.inBulk('anonymize', 'a')])
  // The one GET is the listing of the visit itself; the drop has sent no file.
  expect(control.received(files).map(({ method }) => method)).toEqual(['GET'])
  // The refused drag has also been put back on screen.
  expect(tab.shown()).toBe('a b c d')
})

test('photos of the condition report are neither taken here, nor copied, nor used after the repair', async () => {
  const { visit, services } = await openMediaOffice()
  const tab = await visit('state_assessment')
  let buttons: SheetButton[] = []
  vi.spyOn(services.luvanActionSheet, 'setup').mockImplementation((shown) => void (buttons = shown))
  const sheets = createSheets(services, tab, () => {})
  sheets.photoSectionActionSheet()
  expect(buttons[0]!.text).toBe('Use for assessment')
  tab.entry('c').envelope.state_assessment = true
  sheets.photoItemActionSheet(tab.entry('c'))
  const texts = buttons.map(({ text, isCurrent }) => (isCurrent ? `[${text}]` : text))
  // Brackets mark the uses that the photo has now. Neither copying nor the use after the repair is
  // offered.
  expect(texts).toEqual(['[Assessment]', 'Salvage', 'Edit', 'View', 'Delete'])
})

test.each(['answer', 'request'])('a salvage copy whose %s was lost is stored once by another try', async (lost) => {
  const { visit, control, services, storedOn } = await openMediaOffice()
  const tab = await visit()
  const open = vi.spyOn(services.photoEditing, 'open').mockResolvedValue()
  await tab.editPhoto(tab.entry('c'))
  const fileBlob = `data:image/jpeg;base64,${Buffer.from(await (await testPhoto()).bytes()).toString('base64')}`
  const result = { fileBlob, saveToSalvage: true, action: 'EXPORT', historyChanged: true, index: 2 } as const
  const save = () => open.mock.lastCall![1].saveFn(tab.entry('c').envelope, result)
  // A lost answer means that the copy is stored already, a lost request that it is not. The page
  // sees a failure in both cases and cannot tell them apart.
  control.disturb('contentStoreVehicleFiles', { kind: 'break', after: lost === 'answer' })
  // The elements are evaluated in order: the first save fails, the second succeeds, and then the
  // server is looked at. One c in salvage means no double.
  expect([await save(), await save(), storedOn('salvage')]).toEqual([false, true, 'a b c'])
})

test('an edited copy can take the place of its original in the salvage offer, also after a failure between', async () => {
  const { visit, control, dialogs, services, stored, storedOn } = await openMediaOffice()
  const tab = await visit('salvage')
  const open = vi.spyOn(services.photoEditing, 'open').mockResolvedValue()
  await tab.editPhoto(tab.entry('b'))
  const fileBlob = `data:image/jpeg;base64,${Buffer.from(await (await testPhoto()).bytes()).toString('base64')}`
  const result = {
    fileBlob,
    saveToSalvage: true,
    withdrawsOriginal: true,
    action: 'EXPORT',
    historyChanged: true,
  } as const
  const save = () => open.mock.lastCall![1].saveFn(tab.entry('b').envelope, { ...result, index: 1 })
  // Lets the copy be stored but refuses the change that takes the original out of salvage, so both
  // are there after the first try.
  control.disturb('contentStoreVehicleFilesMeta', refusal)
  expect([await save(), storedOn('salvage')]).toEqual([false, 'a b b'])
  await dialogs.answer()
  // The second try has to finish the withdrawal without storing another copy, which would give a b
  // b again.
  expect([await save(), storedOn('salvage')]).toEqual([true, 'a b'])
  // Both pictures are called b, so the id is needed to show that the original left salvage and the
  // copy stayed.
  expect(
    stored()
      .filter(({ salvage }) => !salvage)
      .map(({ id }) => id),
  ).toContain(tab.entry('b').envelope.id)
})
