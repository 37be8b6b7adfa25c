/*
 * Runs `DevicePhotos` against a fake camera plug-in and a storage that writes into a plain map.
 * One mock, `ask`, answers for the camera and the gallery alike, so a test sets its next answer
 * just before it asks for a photo.
 */
import { Capacitor } from '@capacitor/core'
import { beforeEach, expect, test, vi } from 'vitest'
import { Config } from '../../shell/config.ts'
import { StorageService } from '../../shell/storageService.ts'
import { memoryStore } from '../../testing/memoryStore.ts'
import { DevicePhotos } from './devicePhotos.ts'

/**
 * Hoisted, because `vi.mock` is lifted above the imports and its factory needs `ask` by then.
 */
const ask = vi.hoisted(() => vi.fn())
vi.mock('@capacitor/camera', () => ({
  Camera: { takePhoto: ask, chooseFromGallery: ask, getPhoto: ask },
  CameraResultType: {},
  CameraSource: {},
  EncodingType: {},
  MediaTypeSelection: {},
}))

const place = { owner: '1/c1', metadata: { order: 1 }, page: '/case/c1/media' }
const error = vi.fn()
const values = new Map<string, string>()
const photos = new DevicePhotos(Config, { error }, new StorageService(memoryStore(values)))
beforeEach(() => void error.mockClear())

// The code ending in 0006 is not among the refusals, so it is just logged.
test.each([
  ['a refused camera', 'takePhoto', 'OS-PLUG-CAMR-0003', 1],
  ['a refused gallery', 'choosePhotos', 'OS-PLUG-CAMR-0005', 1],
  ['backing out', 'takePhoto', 'OS-PLUG-CAMR-0006', 0],
] as const)('only a missing permission is told: %s', async (_, way, code, messages) => {
  ask.mockRejectedValueOnce(Object.assign(new Error('no photo'), { code }))
  await photos[way](place)
  expect(error).toHaveBeenCalledTimes(messages)
})

test('while the camera of Android is open, the device knows where the photo belongs', async () => {
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('android')
  const storage = new StorageService(memoryStore(values))
  await storage.load()
  const meanwhile = vi.fn()
  ask.mockImplementationOnce(async () => {
    // Read while the camera is still open: once it has answered, the entry is deleted.
    meanwhile(JSON.parse(values.get('photoUnderway')!))
    return { path: 'file:///a.jpg' }
  })
  expect(await new DevicePhotos(Config, { error }, storage).takePhoto(place)).toBe('file:///a.jpg')
  expect(meanwhile).toHaveBeenCalledWith(place)
  // `takePhoto` doesn't wait until the deletion is written, so the map is looked at only after
  // this.
  await storage.settled()
  expect(values.size).toBe(0)
})
