import { expect, test } from 'vitest'
import { Config } from '../../shell/config.ts'
import { ServerRequests } from '../../shell/serverRequests.ts'
import { MediaHelper } from './mediaHelper.ts'
import { readPictureHeader } from './pictureHeader.ts'
import { UnreadablePicture, uprightPhoto } from './uprightPhoto.ts'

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

test.each([
  [400, 300, 300, 400],
  [4000, 3000, 1536, 2048],
])(
  'a photo stored with %i by %i and a note to turn it is sent upright with %i by %i',
  async (width, height, ...sent) => {
    const upright = await uprightPhoto(await lyingPhoto(width, height), target, shouldResize)
    const [storedWidth, storedHeight] = sent
    expect(readPictureHeader(await upright.arrayBuffer())).toEqual({
      type: 'image/jpeg',
      width: storedWidth,
      height: storedHeight,
      orientation: 1,
    })
  },
)

test.each(['image/jpeg', 'image/png'])('a small upright %s stays as it is', async (type) => {
  const small = await photo(1920, 1080, type)
  expect(await uprightPhoto(small, target, shouldResize)).toBe(small)
})

test('a picture of another kind than its name says becomes one of that kind; what is no picture is refused', async () => {
  const named = (content: BlobPart) => new File([content], 'a.jpg', { type: 'image/jpeg' })
  const sent = await uprightPhoto(named(await photo(40, 30, 'image/webp')), target, shouldResize)
  expect(readPictureHeader(await sent.arrayBuffer())).toMatchObject({ type: 'image/jpeg', width: 40 })
  await expect(uprightPhoto(named('text'), target, shouldResize)).rejects.toThrow(UnreadablePicture)
})
