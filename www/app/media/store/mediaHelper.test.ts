/*
 * Checks which addresses, types and names `MediaHelper` derives from file records, with a real
 * `ServerRequests` that holds a chosen server and a token, and no file system.
 */
import { expect, test } from 'vitest'
import { Config } from '../../shell/config.ts'
import { ServerRequests } from '../../shell/serverRequests.ts'
import { MediaHelper } from './mediaHelper.ts'

const helper = new MediaHelper(new ServerRequests({ selectedApiDomain: 'claims.example', token: 't1' }), Config)
const own = 'https://claims.example/files/1'

// Parameters come out sorted by name, and one without a value is left out: without a `version`
// there is no `vs`. The token goes only to the chosen server.
test.each([
  [{ link: '/files/1', version: 3 }, `${own}?access-token=t1&size=300x200&version=latest&vs=3`],
  [{ link: `${own}?kind=a` }, `${own}?access-token=t1&kind=a&size=300x200&version=latest`],
  [{ link: 'https://other.example/1' }, 'https://other.example/1?size=300x200&version=latest'],
  [{}, undefined],
])('a small picture of %o', (file, link) => expect(helper.getFileThumbnailUrl(file, 300, 200)).toBe(link))

test('a file that may have changed is fetched afresh', () => {
  expect(helper.getFileUrl({ link: own, rand: 42 })).toBe(`${own}?_t=42&access-token=t1`)
  // The empty object replaces the default parameters, and `_t` with them.
  expect(helper.getFileUrl({ link: own, rand: 42 }, {})).toBe(`${own}?access-token=t1`)
})

// "audio/mpeg" is MISC because the table knows just "audio/mp3". A name without a point counts as
// its own extension, so "jpg" is an image.
test('files are told apart by type and name', () => {
  const types = ['image/jpeg', 'video/mp4', 'audio/mpeg', 'application/pdf']
  expect(types.map((type) => helper.getFileCategoryByMime(type))).toEqual(['PHOTO', 'VIDEO', 'MISC', 'MISC'])
  expect(['Photo.JPG', 'jpg', 'notes', 'clip.mp4'].map((name) => helper.isImage(name))).toEqual([
    true,
    true,
    false,
    false,
  ])
})

test('a photo in the memory of the browser keeps its address, which a query would break', () => {
  const link = 'blob:https://claims.example/1234'
  expect(helper.getFileThumbnailUrl({ link, version: 2 })).toBe(link)
})

// A given type wins over the name, and `name` over `filename`. An empty type counts as none; "pdf"
// is then looked up and not found, which gives an empty text.
test.each([
  ['Photo.JPG', 'image/jpeg'],
  [{ name: 'clip.MP4', filename: 'other.png' }, 'video/mp4'],
  [{ filename: 'a.jpg', type: 'image/png' }, 'image/png'],
  [{ filename: 'report.pdf', type: '' }, ''],
  ['ends.', undefined],
  [{}, undefined],
])('the type of %o is %o', (file, type) => expect(helper.getMimeType(file)).toBe(type))

test('the copy on the device is named by id and extension', () => {
  expect(helper.formLocalFileName('abc', 'My.Photo.JPEG')).toBe('abc.jpeg')
})

/**
 * All 256 values, five times over, and 20 bytes more.
 */
const everyByte = Array.from({ length: 1300 }, (_, index) => index % 256)

// "%FF" becomes the one byte 255, while the incomplete "%2" stays as its two characters, 37 and
// 50.
test.each([
  [`data:image/jpeg;base64,${Buffer.from(everyByte).toString('base64')}`, 'image/jpeg', everyByte],
  ['data:text/plain,a,%FF%2', 'text/plain', [97, 44, 255, 37, 50]],
])('a data URL gives its bytes and its type (%#)', async (address, type, bytes) => {
  const blob = helper.dataURItoBlob(address)
  expect([blob.type, [...(await blob.bytes())]]).toEqual([type, bytes])
})
