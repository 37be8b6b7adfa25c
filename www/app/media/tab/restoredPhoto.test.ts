/*
 * Follows a camera photo whose result reaches the app apart from the page that asked for it. The
 * stored `photoUnderway` says where the photo belongs; `keepRestoredPhoto` clears that note and
 * keeps the file, the tab then lists it under `outgoing.failed`, and `retry` sends it. Backing out
 * must clear the note without a message.
 */
import { expect, test, vi } from 'vitest'
import { keptFiles } from '../grid/keptFiles.ts'
import { keepRestoredPhoto } from '../store/restoredPhotos.ts'
import { testPhoto } from '../testing/testPhoto.ts'
import { openMediaOffice } from './testing/openMediaTab.ts'

test('a photo that comes with the next start is offered where it was taken, and gets the tag of that place', async () => {
  const { visit, services, shownMessages } = await openOfficeWithMessages()
  // The place comes from a real visit of the salvage tab, so that its owner and metadata match
  // what the later visit looks for.
  const taken = { ...(await visit('salvage')).nextPlace(), page: '/case/c1/media' }
  const stored = services.storage.getStorage()
  stored.photoUnderway = taken

  // `keep` is replaced and just answers with the id 7, so the test itself has to hand the file
  // back through `of` further down.
  const keep = vi.spyOn(keptFiles, 'keep').mockResolvedValue(7)
  const data = { path: URL.createObjectURL(await testPhoto()) }
  await keepRestoredPhoto(services, { pluginId: 'Camera', methodName: 'getPhoto', success: true, data })
  expect([stored.photoUnderway, shownMessages()]).toEqual([undefined, ['case.media.restored.Title']])

  const next = await openMediaOffice()
  vi.spyOn(keptFiles, 'of').mockResolvedValueOnce([{ ...keep.mock.lastCall![0], id: 7 }])
  const tab = await next.visit('salvage')
  await vi.waitUntil(() => tab.outgoing.failed.length > 0)
  await tab.retry(tab.outgoing.failed)
  // Photos a and b are on this tab from the start; the third can be there only if the restored one
  // got the salvage tag.
  expect(tab.view.filteredList).toHaveLength(3)
})

test('a photo that comes after the unsent files of its place were read joins them', async () => {
  const { visit, services } = await openOfficeWithMessages()
  const tab = await visit('salvage')
  services.storage.getStorage().photoUnderway = { ...tab.nextPlace(), page: '/case/c1/media' }
  vi.spyOn(keptFiles, 'keep').mockResolvedValue(7)
  const data = { path: URL.createObjectURL(await testPhoto()) }
  await keepRestoredPhoto(services, { pluginId: 'Camera', methodName: 'getPhoto', success: true, data })
  // The tab has been open all along and `of` is not replaced here, so the photo has to reach the
  // list without a new visit.
  await vi.waitUntil(() => tab.outgoing.failed.length > 0)
  await tab.retry(tab.outgoing.failed)
  expect(tab.view.filteredList).toHaveLength(3)
})

test('backing out of the camera leaves nothing to come', async () => {
  const { services, shownMessages } = await openOfficeWithMessages()
  const stored = services.storage.getStorage()
  stored.photoUnderway = { owner: '1/c1', metadata: { order: 1 }, page: '/' }
  await keepRestoredPhoto(services, { pluginId: 'Camera', methodName: 'getPhoto', success: false })
  expect([stored.photoUnderway, shownMessages()]).toEqual([undefined, []])
})

async function openOfficeWithMessages() {
  const office = await openMediaOffice()
  const tell = vi.spyOn(office.services.messageService, 'errorWithLinks').mockResolvedValue()
  await office.services.navigation.go('inner.dashboard')
  return { ...office, shownMessages: () => tell.mock.calls.map(([title]) => title) }
}
