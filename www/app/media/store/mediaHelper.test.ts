import { expect, test } from 'vitest'
import { Config } from '../../shell/config.ts'
import { ServerRequests } from '../../shell/serverRequests.ts'
import { MediaHelper } from './mediaHelper.ts'

const helper = new MediaHelper(new ServerRequests({ selectedApiDomain: 'claims.example', token: 't1' }), Config)
const own = 'https://claims.example/files/1'

test.each([
  [{ link: '/files/1', version: 3 }, `${own}?access-token=t1&size=300x200&version=latest&vs=3`],
  [{ link: `${own}?kind=a` }, `${own}?access-token=t1&kind=a&size=300x200&version=latest`],
  [{ link: 'https://other.example/1' }, 'https://other.example/1?size=300x200&version=latest'],
  [{}, undefined],
])('a small picture of %o', (file, link) => expect(helper.getFileThumbnailUrl(file, 300, 200)).toBe(link))

test('a file that may have changed is fetched afresh', () => {
  expect(helper.getFileUrl({ link: own, rand: 42 })).toBe(`${own}?_t=42&access-token=t1`)
  expect(helper.getFileUrl({ link: own, rand: 42 }, {})).toBe(`${own}?access-token=t1`)
})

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
