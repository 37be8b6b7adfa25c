import { expect, test, vi } from 'vitest'
import { Config } from '../../shell/config.ts'
import { DevicePhotos } from './devicePhotos.ts'

const ask = vi.hoisted(() => vi.fn())
vi.mock('@capacitor/camera', () => ({
  Camera: { takePhoto: ask, chooseFromGallery: ask },
  EncodingType: {},
  MediaTypeSelection: {},
}))

test.each([
  ['a refused camera', 'takePhoto', 'OS-PLUG-CAMR-0003', 1],
  ['a refused gallery', 'choosePhotos', 'OS-PLUG-CAMR-0005', 1],
  ['backing out', 'takePhoto', 'OS-PLUG-CAMR-0006', 0],
] as const)('only a missing permission is told: %s', async (_, way, code, messages) => {
  const error = vi.fn()
  ask.mockRejectedValueOnce(Object.assign(new Error('no photo'), { code }))
  await new DevicePhotos(Config, { error })[way]()
  expect(error).toHaveBeenCalledTimes(messages)
})
