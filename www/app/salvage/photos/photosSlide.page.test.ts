/*
 * Shows the photo slide with a hand-made `photos` object and checks that moving a photo by
 * keyboard reports the old and the new position. Storing itself is not covered, since the handler
 * is a mock.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import { OutgoingFiles } from '../../media/grid/outgoingFiles.ts'
import { showPage } from '../../testing/showPage.ts'
import PhotosSlide from './PhotosSlide.vue'

test('the order in which the offered photos are put is stored', async () => {
  const salvage = ['a', 'b'].map((id) => ({
    envelope: { id, filename: id, category: 'PHOTO', link: '', salvage: true },
  }))
  const handlePhotoDragAndDropStop = vi.fn()
  // Holds what the slide reads while it is shown, with two photos in the offer.
  const photos = {
    bulkMode: { active: false, items: [] },
    files: reactive({ salvage, available: [] }),
    listing: 'read',
    outgoing: new OutgoingFiles(async () => [], { error: async () => {} }, { online: true }),
    coming: () => [],
    isOffline: () => false,
    getPhotoThumbnailUrl: () => undefined,
    handlePhotoDragAndDropStop,
  }
  const page = await showPage(PhotosSlide, { props: { photos, readOnly: false } })
  onTestFinished(page.close)
  const second = page.root.querySelectorAll<HTMLElement>('#salvagePhotosEnumerator .sortable__grip')[1]!
  // A keyboard event made this way does not bubble, so it is dispatched on the grip itself. The
  // grip belongs to b, and one step left means from 1 to 0.
  second.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft' }))
  await expect.poll(() => handlePhotoDragAndDropStop.mock.calls).toMatchObject([[{ from: 1, to: 0 }]])
})
