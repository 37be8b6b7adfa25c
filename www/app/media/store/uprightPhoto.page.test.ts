import { expect, test } from 'vitest'
import { Config } from '../../shell/config.ts'
import { ServerRequests } from '../../shell/serverRequests.ts'
import { MediaHelper } from './mediaHelper.ts'
import { uprightPhoto } from './uprightPhoto.ts'

const target = { width: 2048, height: 1536 }
const { shouldResize } = new MediaHelper(new ServerRequests({}), Config)

async function photo(width: number, height: number, type = 'image/jpeg'): Promise<File> {
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('2d')!.fillRect(0, 0, width, height)
  return new File([await canvas.convertToBlob({ type })], 'photo', { type })
}
async function sizeOf(picture: Blob): Promise<number[]> {
  const { width, height } = await createImageBitmap(picture)
  return [width, height]
}

/** The same photo with a note of its camera: turn it by 90 degrees. */
async function lyingPhoto(width: number, height: number): Promise<File> {
  const bytes = new Uint8Array(await (await photo(width, height)).arrayBuffer())
  const orientation = [0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0]
  const exif = [0x45, 0x78, 0x69, 0x66, 0, 0, 0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 1, ...orientation, 0, 0, 0, 0]
  const segment = [0xff, 0xe1, 0, exif.length + 2, ...exif]
  return new File([bytes.slice(0, 2), new Uint8Array(segment), bytes.slice(2)], 'photo', { type: 'image/jpeg' })
}

test.each([
  [4000, 3000, 2048, 1536],
  [3000, 4000, 1152, 1536],
  [2048, 100, 2048, 100],
  [1920, 1080, 1920, 1080],
])('a photo of %i by %i is sent with %i by %i', async (width, height, ...sent) => {
  expect(await sizeOf(await uprightPhoto(await photo(width, height), target, shouldResize))).toEqual(sent)
})

test('a photo is sent as it is to be seen, and a small drawing as it is', async () => {
  const upright = await uprightPhoto(await lyingPhoto(400, 300), target, shouldResize)
  const pixels = await createImageBitmap(upright, { imageOrientation: 'none' } as unknown as ImageBitmapOptions)
  expect([pixels.width, pixels.height]).toEqual([300, 400])
  const drawing = await photo(400, 300, 'image/png')
  expect(await uprightPhoto(drawing, target, shouldResize)).toBe(drawing)
})
