/*
 * Mounts the photo picker on a page and checks both sources of photos: the browser's file input
 * and a device with a camera. Every test mounts through `showPicker`, whose mocks show what is
 * transferred and which files are handed on. The page is shared by the whole module and closed
 * after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h, shallowRef } from 'vue'
import { showPage, type TestPage } from '../../testing/showPage.ts'
import { withMedia } from '../services.ts'
import PhotoPicker from './PhotoPicker.vue'

let page: TestPage
afterEach(() => page.close())

const place = () => ({ owner: '1/c1', metadata: { order: 1 } })

async function showPicker(device: object = {}) {
  const picker = shallowRef<InstanceType<typeof PhotoPicker>>()
  const [transfer, onFiles] = [vi.fn(async () => {}), vi.fn()]
  page = await showPage(
    defineComponent(() => () => h(PhotoPicker, { ref: picker, transfer, place, onFiles })),
    { prepare: (services) => Object.assign(withMedia(services).devicePhotos, device) },
  )
  return { picker: picker.value!, transfer, onFiles }
}

test('in a browser the file input serves as camera and as gallery, also for the same photo again', async () => {
  const { picker, onFiles } = await showPicker()
  const input = page.root.querySelector('input')!
  const openedAs: unknown[] = []
  // Records `capture` at the moment of opening, since one input serves both calls; null means that
  // the attribute is absent.
  input.click = () => openedAs.push(input.getAttribute('capture'))
  await picker.takePhoto()
  await picker.choosePhotos()
  expect(openedAs).toEqual(['environment', null])

  const chosen = new DataTransfer()
  const photo = chosen.items.add(new File(['a'], 'a.jpg'))!.getAsFile()
  input.files = chosen.files
  input.dispatchEvent(new Event('change'))
  await vi.waitFor(() => expect(onFiles).toHaveBeenCalledExactlyOnceWith([photo]))
  // A browser fires no change event when the value stays the same, so choosing the same photo
  // again needs an emptied input.
  expect(input.value).toBe('')
})

test("the camera's file is deleted only when the photo is stored", async () => {
  const cleanUp = vi.fn()
  const { picker, transfer } = await showPicker({ hasCamera: true, takePhoto: async () => 'file:///a.jpg', cleanUp })
  // Only the first transfer fails. `takePhoto` must still resolve, or the test would end here.
  transfer.mockRejectedValueOnce(new Error('no connection'))
  await picker.takePhoto()
  expect(cleanUp).not.toHaveBeenCalled()
  await picker.takePhoto()
  expect(cleanUp).toHaveBeenCalledExactlyOnceWith('file:///a.jpg')
})
