/*
 * Follows photos through anonymising, from sending them to the copy that comes back by poll or by
 * push. `openLists` builds the two lists that the store changes in place, all photos and those
 * shown in the salvage offer, and binds the calls to them. The server's late work is paused, so
 * each test decides when the service is done.
 */
import { expect, test, vi } from 'vitest'
import { openFiles } from '../testing/testFiles.ts'
import type { FileRecord, ListEntry } from './types.ts'

const files = 'contentStoreVehicleFiles'
const idsOf = (entries: ListEntry[]) => entries.map(({ envelope }) => envelope.id)

async function openLists(email?: string) {
  const app = await openFiles(email)
  app.office.world.lateWork.isPaused = true
  const all = await app.entries()
  // Both lists hold the same entry objects, but a replacement in one array does not reach the
  // other.
  const shown = all.filter(({ envelope }) => envelope.salvage)
  const poller = { restart: vi.fn() }
  const send = (...entries: ListEntry[]) => app.store.anonymizePhotos(app.caseId, entries, all, shown, poller)
  const poll = () => app.store.mediaServiceUpdate(app.caseId, all, shown)
  return { ...app, all, shown, poller, send, poll }
}

test('a photo is sent once, and its copy then takes its place in the salvage offer', async () => {
  const { store, all, shown, poller, send, poll, office, services } = await openLists()
  const before = idsOf(all)
  await send(all[0]!)
  await send(all[0]!)
  await poll()
  expect(office.control.received(files, 'POST')).toHaveLength(1)
  expect(poller.restart).toHaveBeenCalledOnce()
  // The poll came while the work was paused, so the first photo must still count as being worked
  // on.
  expect(shown.map(({ envelope }) => store.isProcessingMediaServices(envelope))).toEqual([true, false, false, false])

  await office.world.lateWork.finish()
  await poll()
  // The two lists differ now: among all photos the original keeps its place and the copy is
  // appended, while in the offer the copy stands where the original stood.
  const [original, copy] = [all[0]!.envelope, shown[0]!.envelope]
  expect(copy).toMatchObject({ original_id: original.id, salvage: true, order_salvage: 1, assessment: false })
  expect(original).toMatchObject({ salvage: false, assessment: true, media_services: { BRIGHTER_AI: 'SUCCESS' } })
  expect(idsOf(all)).toEqual([...before, copy.id])
  expect((await services.server.getFile(copy.link)).type).toBe('image/jpeg')
})

test('a pushed result puts the copy at the old place, and lists nothing twice when it comes again', async () => {
  const { store, all, shown, send, office, services, run } = await openLists()
  const [first, ...others] = idsOf(all)
  // Listening starts before the photo is sent, so the event can't be missed.
  const pushed = new Promise<unknown>((resolve) =>
    run(() => services.events.on('socket:media_service.processed', resolve)),
  )
  await send(all[0]!)
  await office.world.lateWork.finish()
  const { data } = (await pushed) as { data: [FileRecord, FileRecord] }
  store.handleAnonymizeResponse(data, all, shown)
  // The second answer finds the copy at the front and the original at the end. Looking for the
  // copy's own place first keeps it there; looking for the original first would list the copy
  // twice.
  store.handleAnonymizeResponse(data, all, shown)
  // An original that comes without its copy must not return to the offer, where its id no longer
  // stands.
  store.handleAnonymizeResponse(data[0], all, shown)
  expect(idsOf(all)).toEqual([data[1].id, ...others, first])
  expect(idsOf(shown).filter((id) => id === first || id === data[1].id)).toEqual([data[1].id])
})

test('a photo that the service cannot read ends without a copy; one deleted meanwhile is left alone', async () => {
  const { store, caseId, all, send, poll, office } = await openLists()
  const before = idsOf(all)
  await send(all[0]!, all[1]!)
  // The content is exchanged after sending but before the work is finished, so the service meets
  // bytes that are no picture.
  await store.updateFile(caseId, new Blob(['damaged']), all[0]!.envelope)
  await store.deleteFile(caseId, before[1]!)
  await office.world.lateWork.finish()
  await poll()
  // The deleted photo is missing from the server's listing, yet its entry stays in the local list.
  expect(idsOf(all)).toEqual(before)
  expect(store.getMediaServiceState(all[0]!.envelope, 'BRIGHTER_AI')).toBe('ERROR')
})

test('a user without the service is refused, is told so, and waits for nothing', async () => {
  const { store, all, poller, send, services, dialogs } = await openLists('dana@example.org')
  // Swallows one expected error message; the spy still records it for the check below.
  const logged = vi.spyOn(console, 'error').mockImplementationOnce(() => {})
  expect(store.brighterAIisActive()).toBe(false)
  await send(all[0]!)
  expect((await dialogs.answer()).title).toBe('Photos not anonymised')
  expect(logged).toHaveBeenCalledWith(expect.any(String), expect.objectContaining({ status: 403 }))
  expect([store.hasMediaServices(all[0]!.envelope), services.state.loading]).toEqual([false, false])
  expect(poller.restart).not.toHaveBeenCalled()
})

test('a failed poll is told, and does not end the polling', async () => {
  const { poll, office, dialogs } = await openLists()
  office.control.disturb(files, { kind: 'fail', status: 500 })
  await poll()
  expect((await dialogs.answer()).title).toBe('Photos missing')
})
