/*
 * Mounts the photos of a position over noted photo operations, and checks that taps, arrow keys
 * and a change of visibility reach the right operation with the right photo or places.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import { showPage } from '../../testing/showPage.ts'
import { CheckPosition } from '../entities/checkPosition.ts'
import type { ImageRecord } from '../types.ts'
import PositionPhotos from './PositionPhotos.vue'

test('a deleted photo can come back until the app goes to the background, and a moved one gets the place where it was put', async () => {
  const images = ['1', '2', '3'].map((id) => ({ id, description: `Photo ${id}`, link: `/${id}` }) as ImageRecord)
  const photos = {
    deleted: true,
    finishDeletion: vi.fn(),
    restoreDeleted: vi.fn(),
    photoItemActionSheet: vi.fn(),
    handlePhotoDragAndDropStop: vi.fn(),
  }
  const position = reactive(new CheckPosition({ id: '7', vehicle_id: 'case', images }))
  const page = await showPage(PositionPhotos, {
    props: { work: { position, photos }, readOnly: false },
    stored: { selectedApiDomain: location.host },
  })
  onTestFinished(page.close)
  const tiles = [...page.root.querySelectorAll<HTMLElement>('button.photo-tile')]
  tiles[1]!.click()
  expect(photos.photoItemActionSheet.mock.calls).toEqual([[images[1]]])

  // The right arrow on the handle of the first photo asks for a move from 0 to 1, so photos can be
  // moved without dragging.
  page.root
    .querySelector('[aria-label="Move Photo 1"]')!
    .dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }))
  await expect.poll(() => photos.handlePhotoDragAndDropStop.mock.calls).toEqual([[0, 1]])

  // The event also comes when the app returns to the foreground. With hidden being false the
  // deletion has to wait, or the user could no longer take it back. Once hidden, it is finished
  // exactly once.
  const isHidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(false)
  const change = (): boolean => document.dispatchEvent(new Event('visibilitychange'))
  change()
  expect(photos.finishDeletion).not.toHaveBeenCalled()
  isHidden.mockReturnValue(true)
  change()
  expect(photos.finishDeletion).toHaveBeenCalledOnce()
})
