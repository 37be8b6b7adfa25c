/*
 * Mounts components of the photo area with real state objects behind them and checks what a user
 * sees and can press. The show helper closes the page when its test ends and adds a lookup of
 * buttons by their visible text. Grid and footer share one bulk mode, so taps on tiles and presses
 * in the footer act on the same choice. Visible changes are polled for, since Vue renders them
 * after the event.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { h, reactive } from 'vue'
import { showPage } from '../../testing/showPage.ts'
import type { FileRecord, ListEntry } from '../store/types.ts'
import PhotoHeader from '../tab/PhotoHeader.vue'
import type { BulkOperation } from './bulkButtons.ts'
import BulkFooter from './BulkFooter.vue'
import { createBulkMode } from './bulkMode.ts'
import { OutgoingFiles } from './outgoingFiles.ts'
import OutgoingList from './OutgoingList.vue'
import PhotoGrid from './PhotoGrid.vue'

const picture = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'

/**
 * The buttons are queried anew at each call, so one that a later render adds is found too. The
 * result is undefined while no trimmed text matches exactly.
 */
async function show(...args: Parameters<typeof showPage>) {
  const page = await showPage(...args)
  onTestFinished(page.close)
  const buttons = () => [...page.root.querySelectorAll('button')]
  return { ...page, button: (text: string) => buttons().find((one) => one.innerText.trim() === text) }
}

test('a tap on a photo opens it, or chooses it for an operation that waits until there is one', async () => {
  const photos = reactive(
    ['a', 'b', 'torn'].map((id): ListEntry => ({
      envelope: { id, filename: id, category: 'PHOTO', link: '' },
    })),
  )
  const bulk = createBulkMode<BulkOperation>(() => photos)
  const [onTap, onExecute] = [vi.fn<(entry: ListEntry) => void>(), vi.fn()]
  // The photo "torn" gets an address without image data, so its loading fails and only its tile
  // ends up with "No preview".
  const thumbnailOf = ({ id }: FileRecord) => (id === 'torn' ? 'data:image/png,' : picture)
  const { root, button } = await show({
    render: () => [h(PhotoGrid, { modelValue: photos, bulk, thumbnailOf, onTap }), h(BulkFooter, { bulk, onExecute })],
  })
  const tiles = [...root.querySelectorAll<HTMLElement>('.photo-tile')]
  const chosen = () => tiles.map(({ ariaPressed }) => ariaPressed === 'true')
  await expect.poll(() => tiles.map((tile) => tile.innerText.includes('No preview'))).toEqual([false, false, true])
  tiles[1]!.click()
  // Outside bulk mode a tap reaches onTap and leaves the choice empty.
  expect([onTap.mock.lastCall?.[0].envelope.id, bulk.items]).toEqual(['b', []])

  bulk.enterBulkMode('delete')
  await expect.poll(() => (button('Delete') as HTMLButtonElement | undefined)?.disabled).toBe(true)
  tiles[1]!.click()
  await expect.poll(chosen).toEqual([false, true, false])
  button('All')!.click()
  await expect.poll(chosen).toEqual([true, true, true])
  button('None')!.click()
  await expect.poll(chosen).toEqual([false, false, false])
  tiles[0]!.click()
  await expect.poll(chosen).toEqual([true, false, false])
  button('Delete')!.click()
  // The count of onTap is still 1 from the tap before bulk mode: the later taps on tiles have only
  // changed the choice.
  expect([onTap.mock.calls.length, onExecute.mock.calls.length]).toEqual([1, 1])
})

test('a photo that was not sent can be tried again, and goes only after a yes', async () => {
  const outgoing = new OutgoingFiles(async () => [], { error: async () => {} }, { online: true })
  const file = { filename: 'dent.jpg', order: 1, content: new Blob([], { type: 'image/jpeg' }) }
  void outgoing.addFailed({ ...file, send: async () => {}, isStoredAs: async () => false, isKept: async () => true })
  const onRetry = vi.fn<(files: unknown[]) => void>()
  const { button, dialogs } = await show(OutgoingList, { props: { outgoing, onRetry } })
  button('Try again')!.click()
  expect(onRetry).toHaveBeenCalledWith(outgoing.failed)
  // The refusal has to come first. The length check at the start of the second round then shows
  // that cancelling has kept the file; after a yes there would be nothing left to discard.
  for (const answer of ['USER_CANCEL', 'USER_OK']) {
    expect(outgoing.files).toHaveLength(1)
    button('Discard')!.click()
    await dialogs.answer({ answer })
    // A timeout without delay lets the promise callbacks that follow the answer run before the
    // list is looked at again.
    await new Promise((resolve) => setTimeout(resolve))
  }
  await expect.poll(() => outgoing.files).toEqual([])
})

test('the choice of photos counts those of each use', async () => {
  // A photo may have several uses or none, so the counts need not add up: salvage 2 and assessment
  // 1 here, out of 3 photos.
  const photos = [{ salvage: true }, { salvage: true, assessment: true }, {}].map((envelope) => ({ envelope }))
  const { root } = await show(PhotoHeader, { props: { photos, isOpen: true, canAdd: true, modelValue: 'all' } })
  const choices = [...root.querySelectorAll('option')].map(({ textContent }) => textContent)
  expect(choices).toEqual(expect.arrayContaining(['Assessment (1)', 'Salvage (2)', 'All photos (3)']))
})
