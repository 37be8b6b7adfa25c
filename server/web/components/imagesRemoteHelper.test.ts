/*
 * Tests the image management through requests to a running server: uploads into the shown group,
 * moving an image to another group, and changes that must be refused. The tests share one server
 * and look into its store directly, beside reading the answers. The upload test removes the
 * picture that it has added.
 */
import sharp from 'sharp'
import { afterAll, expect, test } from 'vitest'
import { startServer } from '../../app.ts'
import { imageFileId, imagesIn } from '../../offlineService/images.ts'
import { Visitor } from '../testing/visitor.ts'

const server = await startServer()
afterAll(() => server.close())

const { store } = server.world
const images = imagesIn(store)
/**
 * The contract of the first image can be changed, that of the second can't.
 */
const [ownImage, readOnlyImage] = ['122', '111']
const component = 'images.RemoteHelper'
/**
 * The sides differ, so that a quarter turn shows in the stored size.
 */
const blank = sharp({ create: { width: 40, height: 30, channels: 3, background: 'red' } })

const openFor = async (image: string) => (await new Visitor(server).signIn()).open(images.get(image)!.contractId)

function upload(visitor: Visitor, files: Record<string, Uint8Array | string>): Promise<Response> {
  // The content type is left to fetch, which alone knows the boundary that it puts into the body.
  // The visitor's cookie has to be added by hand.
  const body = new FormData()
  for (const [name, content] of Object.entries(files)) body.append(name, new File([Buffer.from(content)], name))
  const address = `${server.address}/web/dispatcher--/fileUpload?cid=${visitor.cid}&componentName=${component}&action=addImage`
  return fetch(address, { method: 'POST', body, headers: { cookie: visitor.cookie } })
}

test('pictures go upright into the group that is shown; other files are refused with their reason', async () => {
  const visitor = await openFor(ownImage)
  // An upload names no group, so this call decides that the picture goes into 4010.
  await visitor.call(component, 'getImageDataByGroup', { group: '4010' })
  const answer = await upload(visitor, {
    'notes.png': 'No picture',
    'drawing.png': '<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>',
    'turned.jpg': await blank.clone().withMetadata({ orientation: 6 }).jpeg().toBuffer(),
    'huge.jpg': new Uint8Array(20 * 2 ** 20 + 1),
  })
  const { currentImgId, messages } = (await answer.json()) as { currentImgId: string; messages: string[] }
  // Orientation 6 stands for a quarter turn, so 40 by 30 is stored as 30 by 40.
  expect(images.get(currentImgId)).toMatchObject({ desc: 'turned.jpg', width: 30, height: 40, dvns: [4010] })
  expect(messages).toEqual([
    'notes.png is no picture and was not added.',
    'drawing.png is no picture and was not added.',
    'huge.jpg is larger than 20 MB and was not added.',
  ])

  await visitor.call(component, 'removeImage', { id: currentImgId })
  expect([images.get(currentImgId), store.getFile(imageFileId(currentImgId))]).toEqual([undefined, undefined])
})

test('an image that is taken from the shown group stays in sight among all images', async () => {
  const visitor = await openFor(ownImage)
  await visitor.call(component, 'getImageDataByGroup', { group: '1010' })
  // The image leaves the group that is shown, so the answer must switch to the empty group, which
  // has all images.
  const imageOptions = JSON.stringify({ sendToInsurance: 1, groupsAssigned: [4010], groupsUnassigned: [1010] })
  const answer = await visitor.call(component, 'updateImage', { id: ownImage, imageOptions })
  expect(await answer.json()).toMatchObject({ currentGroup: '', currentImgId: ownImage, currentImgGroups: ['4010'] })
  expect(images.get(ownImage)!.options).toEqual({ sendToInsurance: 1 })
})

// The columns are the case, the image whose contract is opened, the action, its fields and the
// expected status.
test.each<[string, string, string, Record<string, string>, number]>([
  ['a read-only contract', readOnlyImage, 'updateImage', { imageOptions: '{"sendToInsurance":1}' }, 423],
  ['a read-only contract', readOnlyImage, 'removeImage', {}, 423],
  ['a read-only contract', readOnlyImage, 'addImage', {}, 423],
  ['the image of another contract', ownImage, 'removeImage', { id: readOnlyImage }, 404],
  ['what is no picture', ownImage, 'updateImage', { imageData: 'data%3Aimage%2Fjpeg%3Bbase64%2CAAAA' }, 400],
  ['parts that are no numbers', ownImage, 'updateImage', { imageOptions: '{"groupsAssigned":["x"]}' }, 400],
])('%s (%s) is refused by %s, and nothing changes', async (_, id, action, fields, status) => {
  const before = images.all()
  // An id among the fields replaces that of the opened image. The fourth row thus opens one
  // contract and asks for an image of the other.
  const answer = await (await openFor(id)).call(component, action, { id, ...fields })
  expect([answer.status, images.all()]).toEqual([status, before])
})
