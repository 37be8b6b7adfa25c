/*
 * Tests the two photo lists together with bulk mode: anonymising, news about other cases, what a
 * bulk operation receives, and a failed listing. `openPhotos` opens the salvage page on three
 * photos and writes both lists as one string, the offer before the bar. Copying, deleting and
 * updating are mocks there, while anonymising runs through the real lists.
 */
import { Capacitor } from '@capacitor/core'
import { expect, onTestFinished, test, vi } from 'vitest'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { namesOf } from '../../media/tab/testing/openMediaTab.ts'
import { openSalvage } from '../testing/openSalvage.ts'
import { createSalvageBulk } from './bulk.ts'

function threePhotos({ media }: CaseRecord): void {
  // Photos a and b go with the offer and c does not, so the tests start from `a b | c`.
  media.files = media.files
    .slice(0, 3)
    .map((file, index) => ({ ...file, filename: `${'abc'[index]}.jpg`, salvage: index < 2 }))
}

async function openPhotos() {
  const page = await openSalvage({ prepare: threePhotos })
  const { photos } = page.tab
  const changes = { copyFiles: vi.fn(), deleteFiles: vi.fn(), updateFiles: vi.fn() }
  const shown = (): string => `${namesOf(photos.getSalvageImageList())} | ${namesOf(photos.getMainImageList())}`
  return { ...page, ...createSalvageBulk(photos, changes), photos, changes, shown }
}

test.each(['web', 'ios'])(
  'on %s an anonymised copy takes its original’s place in the offer, and only there',
  async (platform) => {
    const { photos, bulkMode, executeBulkOperation, shown, world } = await openPhotos()
    const device = vi.spyOn(Capacitor, 'getPlatform').mockReturnValue(platform)
    // Registered before the first expectation, so the platform is restored even if the test fails.
    onTestFinished(() => device.mockRestore())
    // With push silenced, the finished copy can reach the lists on iOS only through the poller.
    if (platform === 'ios') vi.spyOn(world, 'push').mockImplementation(() => {})
    photos.mediaServicePoller.setTimeout(10).setMax(0)

    bulkMode.enterBulkMode('anonymize')
    bulkMode.toggle(photos.files.salvage[0]!)
    await executeBulkOperation()
    // The copy is not there yet, so the lists are unchanged. Bulk mode has already ended, and the
    // poller runs on iOS only.
    expect([shown(), bulkMode.active, photos.mediaServicePoller.active]).toEqual(['a b | c', false, platform === 'ios'])
    await world.lateWork.finish()
    // The copy takes the first place in the offer. The original goes behind c, because a photo
    // that leaves the offer has no earlier place among the others.
    await expect.poll(shown, { timeout: 15_000 }).toBe('a-anonymised b | c a')
  },
)

test('photos of another case stay out', async () => {
  const { services, photos, shown } = await openPhotos()
  // The handler keeps news whose `original_id`, or else `id`, belongs to a listed photo, and
  // `foreign` does not.
  const data = [{ ...photos.files.salvage[0]!.envelope, id: 'foreign' }]
  services.events.broadcast('socket:media_service.processed', { data })
  await Promise.resolve()
  expect(shown()).toBe('a b | c')
})

test('a bulk operation gets what is chosen, and nothing once the choosing is switched off', async () => {
  const { photos, bulkMode, switchBulkMode, executeBulkOperation, changes } = await openPhotos()
  switchBulkMode('delete')
  bulkMode.toggle(photos.files.salvage[1]!)
  await executeBulkOperation()
  // The mocked `deleteFiles` does not end the choosing, so this second call switches it off, and
  // the next run finds no operation.
  switchBulkMode('delete')
  await executeBulkOperation()
  expect(changes.deleteFiles.mock.calls.map(([entries]) => namesOf(entries))).toEqual(['b'])
  expect(bulkMode.items).toEqual([])
})

test('a failed listing is told', async () => {
  const { photos, control, dialogs } = await openPhotos()
  control.disturb('contentStoreVehicleFiles', { kind: 'fail', status: 500 })
  // The failure does not reject this promise; it shows in the `listing` state and in one dialog.
  await photos.listPhotos()
  expect([photos.listing.value, dialogs.shown.length]).toEqual(['failed', 1])
})
