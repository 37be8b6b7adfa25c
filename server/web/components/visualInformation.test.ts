/*
 * Plays the older photo page against a running server: photos are uploaded, saved in a list for
 * one part, read back and deleted, and a dent is measured on the calculation page. Requests go
 * through the dispatcher, and their effect is checked both in the replies and directly in the
 * image collection of the store. The tests share that store and don't reset it, so each works on
 * images that the earlier ones leave usable; the last one, for example, needs image 121 to have
 * survived the first.
 */
import sharp from 'sharp'
import { afterAll, expect, test } from 'vitest'
import type { ImageEntry } from '../../../www/zod/zaziduvarureriv/older/visualInformation/records.ts'
import { startServer } from '../../app.ts'
import { imagesIn, listImages } from '../../offlineService/images.ts'
import { Visitor } from '../testing/visitor.ts'

const server = await startServer()
afterAll(() => server.close())

const { store } = server.world
const images = imagesIn(store)
const component = 'zaziduvarureriv.ZODRemoteHelper'
const blank = sharp({ create: { width: 40, height: 30, channels: 3, background: 'red' } })
/**
 * Cloned before encoding, since the same blank is turned into PNG further down.
 */
const data = (await blank.clone().jpeg().toBuffer()).toString('base64')

/**
 * Opens the contract that an image belongs to, so a test names just the image. It fails if an
 * earlier test has deleted that image.
 */
const openFor = async (image: string) => (await new Visitor(server).signIn()).open(images.get(image)!.contractId)

/**
 * Forms are sent without a content type of their own, because fetch has to add the multipart
 * boundary to it. Anything else goes out as JSON, including content that is deliberately no list.
 */
function post({ cid, cookie }: Visitor, query: string, content: FormData | unknown): Promise<Response> {
  const isForm = content instanceof FormData
  return fetch(`${server.address}/web/dispatcher--/call?cid=${cid}&componentName=${component}&${query}`, {
    method: 'POST',
    body: isForm ? content : JSON.stringify(content),
    headers: { cookie, ...(!isForm && { 'Content-Type': 'application/json' }) },
  })
}

async function save(visitor: Visitor, dvn: string, list: unknown): Promise<number> {
  const answer = await post(visitor, `action=saveVisualInformation&dvn=${dvn}`, list)
  // The body is read to its end although just the status is of interest, so one save is finished
  // before the next begins.
  await answer.text()
  return answer.status
}

/**
 * By default a new photo with a readable picture that is to be kept. Each test overrides what its
 * case is about.
 */
const entry = (own: Partial<ImageEntry>): ImageEntry => ({
  id: '-1',
  name: 'dent.png',
  data,
  deleted: 'false',
  send: 'true',
  dvn: '-123456789',
  dataModified: 'false',
  ...own,
})

test('a save adds to the asked part, replaces what was drawn on, and leaves a shared photo with its other part; twice is as once', async () => {
  const visitor = await openFor('121')
  const form = new FormData()
  form.append('files', new File([await blank.clone().png().toBuffer()], 'dent.png'))
  // Has the name of a picture but holds text, so the content must decide what is turned away.
  form.append('files', new File(['words'], 'notes.png'))
  form.append('sendtoinsurance', 'on')
  const uploaded = await (await post(visitor, 'action=uploadVisualInformation', form)).json()
  // A JPEG starts with the bytes FF D8 FF, which are /9j/ in base64. The uploaded PNG must
  // therefore have been converted.
  expect(uploaded).toEqual({
    dataSet: [{ fileName: 'dent.png', content: expect.stringMatching(/^\/9j\//) }],
    messages: ['notes.png is no picture and was not added.'],
  })

  // Image 121 also shows 1010 and so loses just 4010. Image 123 takes the new picture of width 40.
  // The plain new entry is for the insurer because its name was ticked at the upload, the next one
  // because it says so itself. A new entry that is already deleted adds nothing, and 101 belongs
  // to another contract.
  const list = [
    entry({ id: '121', deleted: 'true', data: null }),
    entry({ id: '123', dataModified: 'true' }),
    entry({}),
    entry({ name: 'ticked since.png', forInsurer: 'true' }),
    entry({ name: 'dropped.png', deleted: 'true', data: null }),
    entry({ id: '101', deleted: 'true', data: null }),
  ]
  // The second save repeats the first word for word. Image 121 is no longer found under 4010, and
  // the two new photos are recognised by name and bytes, so there are still six images.
  expect([await save(visitor, '4010', list), await save(visitor, '4010', list)]).toEqual([200, 200])
  expect(listImages(store, images.get('121')!.contractId)).toMatchObject([
    { id: '121', dvns: [1010] },
    { id: '122' },
    { id: '123', width: 40 },
    { id: '124' },
    { desc: 'dent.png', dvns: [4010], options: { sendToInsurance: 1 } },
    { desc: 'ticked since.png', options: { sendToInsurance: 1 } },
  ])
  expect(images.get('101')!.dvns).toEqual([4010, 1010])
})

test('the photos of the vehicle are those without a part; one that was not drawn on keeps its bytes', async () => {
  const visitor = await openFor('104')
  // This number stands for the vehicle as a whole and is the one negative value that is accepted
  // as a part.
  const read = async () => (await visitor.call(component, 'getVisualInformation', { dvn: '-123456789' })).json()
  const before = (await read()) as { data: string }
  expect(JSON.parse(before.data)).toMatchObject([{ id: '104' }])
  // The entry carries other picture data, but dataModified is false, so that data must be ignored.
  await save(visitor, '-123456789', [entry({ id: '104' })])
  expect(await read()).toEqual(before)
  // Without any part left to show, the image itself is deleted.
  await save(visitor, '-123456789', [entry({ id: '104', deleted: 'true', data: null })])
  expect(images.get('104')).toBeUndefined()
})

// In the second row the deletion of 102 comes before the unreadable picture, and 102 must still be
// there: the whole list is decoded before the first change. The last row fails because a part
// number can't begin with 0.
test.each<[string, string, string, unknown, number]>([
  ['a read-only contract', '112', '11010', [entry({ id: '112', deleted: 'true' })], 423],
  ['a list with what is no picture', '102', '1010', [entry({ id: '102', deleted: 'true' }), entry({ data: 'x' })], 400],
  ['what is no list', '102', '1010', { id: '102' }, 400],
  ['what is no part', '102', '0', [entry({})], 400],
])('refuses %s and changes nothing', async (_, image, dvn, list, status) => {
  const before = images.all()
  expect(await save(await openFor(image), dvn, list)).toBe(status)
  expect(images.all()).toEqual(before)
})

test('a known length and a polygon give the area of a dent, until it is discarded', async () => {
  const visitor = await openFor('121')
  const call = (action: string, fields = {}) => visitor.call('vehicleRepair.calculationResultPage', action, fields)
  const measure = async (scale: string, outline: string) =>
    (await call('getDentDataFromSoftEdge', { marks: `{"scale":${scale},"centimetres":10,"outline":${outline}}` }))
      .status
  const measured = async () => JSON.parse((await (await call('putDentDataFromSoftEdgeToClient')).json()) as string)

  // The legs are 300 and 100 pixels, so the area is 15000 square pixels. The scale from 0,0 to
  // 60,80 is 100 pixels long and stands for 10 centimetres, which makes 100 square pixels to the
  // square centimetre. That gives 150 square centimetres, told as 1,5 in units of a hundred.
  const triangle = '[[10,10],[10,310],[110,10]]'
  expect(await measure('[[0,0],[60,80]]', triangle)).toBe(200)
  // A scale without length would divide by zero, and plain numbers are no corner points.
  expect([await measure('[[5,5],[5,5]]', triangle), await measure('[[0,0],[1,1]]', '[1,2,3]')]).toEqual([400, 400])
  expect(await measured()).toEqual({ square: '1,5' })
  await call('removeDentDataFromSoftEdge')
  expect(await measured()).toBeNull()
})
