/*
 * Asks for the images of a contract over the page's own requests and checks both the answers and
 * what is stored. Each request comes from a new visitor who has opened the contract of a given
 * image, since access depends on the open contract.
 */
import sharp from 'sharp'
import { afterAll, expect, test } from 'vitest'
import { startServer } from '../../../app.ts'
import { imagesIn } from '../../../offlineService/images.ts'
import { Visitor } from '../../testing/visitor.ts'

const server = await startServer()
afterAll(() => server.close())

const images = imagesIn(server.world.store)
const [ownImage, readOnlyImage] = ['121', '111']

async function ask(openedFor: string, action: string, fields: Record<string, string | string[]>) {
  const visitor = await (await new Visitor(server).signIn()).open(images.get(openedFor)!.contractId)
  return visitor.call('zaziduvarureriv.ZidAdRemoteHelper', action, fields)
}

test('a thumbnail is a JPEG of the size that was asked for', async () => {
  const answer = await ask(ownImage, 'getImageThumbForId', { id: ownImage, size: '120' })
  const picture = sharp(Buffer.from(await answer.text(), 'base64'))
  expect(await picture.metadata()).toMatchObject({ format: 'jpeg', width: 120, height: 90 })
})

test('an image that loses its last part belongs to the whole case', async () => {
  // Both parts are taken away at once. The image then falls under -123456789, the number for the
  // whole case, whose group now counts two images.
  const answer = await ask(ownImage, 'updateImageAssignments', { id: ownImage, 'unassignedDvns[]': ['1010', '4010'] })
  expect(await answer.json()).toMatchObject({
    zodImageData: { dvnsById: { [ownImage]: [-123456789] }, idsByDvn: { 1010: ['122'] } },
    imageData: { groupImageCount: { '-123456789': 2 } },
  })
})

// Reading another contract's image is answered as if it did not exist. When changing, the open
// contract is checked first, so a read-only one gives 423 even for its own image.
test.each([
  [ownImage, 'getImageForId', 404],
  [ownImage, 'updateImageAssignments', 404],
  [readOnlyImage, 'updateImageAssignments', 423],
])('from the contract of image %s, %s for an image of the read-only one is refused', async (opened, action, status) => {
  const answer = await ask(opened, action, { id: readOnlyImage, 'assignedDvns[]': '5010' })
  expect(answer.status).toBe(status)
  expect(images.get(readOnlyImage)!.dvns).not.toContain(5010)
})
