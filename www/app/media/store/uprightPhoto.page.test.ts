/*
 * These tests need a browser's canvas and picture decoder. Photos are painted, given camera notes
 * byte by byte or cut short, and then pass through uprightPhoto with the size limit and
 * mediaHelper's own resize rule. The result is judged by its decoded size, by its header, or by
 * being the very same object. The table of names adds the steps around it: recogniseAll comes
 * first, then the stored name, then the sending or the class of its error.
 */
import { expect, test } from 'vitest'
import { Config } from '../../shell/config.ts'
import { ServerRequests } from '../../shell/serverRequests.ts'
import { MediaHelper } from './mediaHelper.ts'
import { readPictureHeader } from './pictureHeader.ts'
import { recogniseAll } from './pictureKinds.ts'
import { PictureOfOtherKind, UnreadablePicture, uprightPhoto } from './uprightPhoto.ts'

const target = { width: 2048, height: 1536 }
const mediaHelper = new MediaHelper(new ServerRequests({}), Config)
const { shouldResize } = mediaHelper

async function photo(width: number, height: number, type = 'image/jpeg'): Promise<File> {
  const canvas = new OffscreenCanvas(width, height)
  canvas.getContext('2d')!.fillRect(0, 0, width, height)
  return new File([await canvas.convertToBlob({ type })], 'photo', { type })
}
async function sizeOf(picture: Blob): Promise<number[]> {
  const { width, height } = await createImageBitmap(picture)
  return [width, height]
}

/** The same photo with notes of its camera. */
function noted(photo: File, ...notes: number[][]): File {
  // The length field counts its own two bytes but not the marker, hence the 2. It has 16 bits, so
  // a note of more than 65,533 bytes would not fit.
  const segments = notes.map(
    (note) => new Uint8Array([0xff, 0xe1, (note.length + 2) >> 8, (note.length + 2) & 0xff, ...note]),
  )
  // A JPEG opens with a two-byte marker that has to stay in front, so the notes go right behind
  // it.
  return new File([photo.slice(0, 2), ...segments, photo.slice(2)], 'photo', { type: 'image/jpeg' })
}

/** Its camera says: turn it by 90 degrees. */
async function lyingPhoto(width: number, height: number): Promise<File> {
  const orientation = [0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0]
  const exif = [0x45, 0x78, 0x69, 0x66, 0, 0, 0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 1, ...orientation, 0, 0, 0, 0]
  return noted(await photo(width, height), exif)
}

// The smaller ratio decides. For 3000 by 4000 they are 2048 / 3000 = 0.68 and 1536 / 4000 = 0.384,
// which gives 1152 by 1536.
test.each([
  [4000, 3000, 2048, 1536],
  [3000, 4000, 1152, 1536],
  [2048, 100, 2048, 100],
  [1920, 1080, 1920, 1080],
])('a photo of %i by %i is sent with %i by %i', async (width, height, ...sent) => {
  expect(await sizeOf(await uprightPhoto(await photo(width, height), target, shouldResize))).toEqual(sent)
})

// The limits apply to the size as stored, before the turn: 4000 by 3000 shrinks by 0.512 to 2048
// by 1536, and then stands 1536 by 2048. The small photo keeps its scale of 1, but its note alone
// makes a redraw necessary.
test.each([
  [400, 300, 300, 400],
  [4000, 3000, 1536, 2048],
])(
  'a photo stored with %i by %i and a note to turn it is sent upright with %i by %i',
  async (width, height, ...sent) => {
    const upright = await uprightPhoto(await lyingPhoto(width, height), target, shouldResize)
    const [storedWidth, storedHeight] = sent
    // A decoded size would prove little here, since browsers follow the note by themselves while
    // decoding. The header shows that the pixels were turned and that nothing asks for a second
    // turn.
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
  // Identity and not just equal content: the photo is decoded to see that it is intact, but the
  // file itself is handed back.
  expect(await uprightPhoto(small, target, shouldResize)).toBe(small)
})

test('a small photo stays as it is, also when its camera has much to say before the size', async () => {
  // Three notes of 60,000 bytes push the size beyond the first 128 KB, where headerOf looks first.
  // Without its second look at the whole file, the photo would count as one of unknown kind and be
  // redrawn.
  const note = Array.from({ length: 60_000 }, () => 0)
  const small = noted(await photo(400, 300), note, note, note)
  expect(await uprightPhoto(small, target, shouldResize)).toBe(small)
})

/** Browsers read it, but write none. */
const avif =
  'AAAAHGZ0eXBhdmlmAAAAAG1pZjFhdmlmbWlhZgAAANZtZXRhAAAAAAAAACFoZGxyAAAAAAAAAABwaWN0AAAAAAAAAAAAAAAAAAAAACJpbG9jAAAAAERAAAEAAQAAAAAA+gABAAAAAAAAACQAAAAjaWluZgAAAAAAAQAAABVpbmZlAgAAAAABAABhdjAxAAAAAA5waXRtAAAAAAABAAAAVmlwcnAAAAA4aXBjbwAAAAxhdjFDgSACAAAAABRpc3BlAAAAAAAAACgAAAAeAAAAEHBpeGkAAAAAAwgICAAAABZpcG1hAAAAAAAAAAEAAQOBAgMAAAAsbWRhdBIACgk4FSfraAhoNIAyFR/yYoTgABYAAACsQ925I5SMNL4g/A=='
/** The start of a photo as iPhones keep them, which only Safari reads. */
const heic = '\0\0\0\x18ftypheic\0\0\0\0mif1heic'

const contents: Record<string, () => Promise<Blob>> = {
  avif: async () => new Blob([Uint8Array.from(atob(avif), (letter) => letter.charCodeAt(0))]),
  heic: async () => new Blob([heic]),
  text: async () => new Blob(['Dear Sir or Madam']),
  ...Object.fromEntries(['jpeg', 'png', 'webp'].map((kind) => [kind, () => photo(40, 30, `image/${kind}`)])),
  'half a jpeg': async () => firstPart(await photo(400, 300)),
  'half a png': async () => firstPart(await photo(400, 300, 'image/png')),
}
/**
 * The header at the start survives the cut, so only decoding brings the damage to light.
 */
const firstPart = (picture: Blob): Blob => picture.slice(0, picture.size * 0.7)

// The last column is the type of what is sent, or a word for why nothing is.
test.each([
  // The type is what the device says.
  ['a.jpg', 'image/jpeg', 'jpeg', 'a.jpg', 'image/jpeg'],
  ['a.png', 'image/png', 'png', 'a.png', 'image/png'],
  ['a.jpg', 'image/jpeg', 'webp', 'a.jpg', 'image/jpeg'],
  ['IMG-20240506-WA0001.webp', 'image/webp', 'webp', 'IMG-20240506-WA0001.jpg', 'image/jpeg'],
  ['a.AVIF', 'image/avif', 'avif', 'a.jpg', 'image/jpeg'],
  ['a.avif', '', 'avif', 'a.jpg', 'image/jpeg'],
  ['a.jfif', 'image/jpeg', 'jpeg', 'a.jpg', 'image/jpeg'],
  ['Photo at 07.08.09', '', 'jpeg', 'Photo at 07.08.09.jpg', 'image/jpeg'],
  ['Screenshot', '', 'png', 'Screenshot.png', 'image/png'],
  ['IMG_0001.HEIC', '', 'heic', 'IMG_0001.jpg', 'other kind'],
  ['a.tif', 'image/tiff', 'text', 'a.jpg', 'other kind'],
  ['a.jpg', 'image/jpeg', 'text', 'a.jpg', 'other kind'],
  ['a.jpg', 'image/jpeg', 'half a jpeg', 'a.jpg', 'refused'],
  ['a.png', 'image/png', 'half a png', 'a.png', 'refused'],
  ['letter', '', 'text', 'letter', 'no photo'],
  ['plan.svg', 'image/svg+xml', 'text', 'plan.svg', 'no photo'],
])('"%s" of type "%s" that holds %s is kept as "%s": %s', async (name, type, content, storedName, outcome) => {
  const [file] = (await recogniseAll([new File([await contents[content]!()], name, { type })])) as [File]
  expect(mediaHelper.storedNameOf(file)).toBe(storedName)
  expect(mediaHelper.isImage(storedName)).toBe(outcome !== 'no photo')
  if (outcome === 'no photo') return
  const sending = uprightPhoto(file, target, shouldResize)
  // PictureOfOtherKind extends UnreadablePicture, so toThrow would accept it here as well.
  // Comparing the constructor tells the two apart.
  if (outcome === 'refused') await expect(sending).rejects.toMatchObject({ constructor: UnreadablePicture })
  else if (outcome === 'other kind') await expect(sending).rejects.toThrow(PictureOfOtherKind)
  else expect(readPictureHeader(await (await sending).arrayBuffer())).toMatchObject({ type: outcome, width: 40 })
})

test('what is transparent becomes white in a JPEG', async () => {
  const canvas = new OffscreenCanvas(40, 30)
  const context = canvas.getContext('2d')!
  const clear = await canvas.convertToBlob({ type: 'image/webp' })
  const sent = await uprightPhoto(new File([clear], 'a.webp', { type: clear.type }), target, shouldResize)
  context.drawImage(await createImageBitmap(sent), 0, 0)
  // A canvas written as JPEG without a ground turns its transparent parts black, which would give
  // 0, 0, 0 here.
  expect([...context.getImageData(20, 15, 1, 1).data]).toEqual([255, 255, 255, 255])
})
