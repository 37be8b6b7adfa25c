/*
 * Renders the page against a faked server and checks which requests the page data cause, what a
 * failed request leaves on the page and which further files are loaded. The shared start function
 * installs the answers, extends the global instance, renders and returns the actions that were
 * asked for. The image data are one shared object, so they are reset before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { extendPage } from '../../global/zavClass.ts'
import { answeringPage, outOfOrder } from '../../testing/answeringPage.ts'
import { imageData } from '../model/imageData.ts'
import { toExtend, type FramedPage } from './imageManagementPage.ts'

const base = { groups: ['', '7'], currentGroup: '', thumbnails: {} }

/**
 * `failing` names the action that is answered with an error, and `record` is added to the other
 * answers. A request with a group gets that group back as the current one.
 */
async function start(data: object, failing = '', record: object = {}) {
  const requests = answeringPage(({ action, group }) =>
    action === failing ? outOfOrder() : { ...base, ...record, ...(group && { currentGroup: group }) },
  )
  extendPage({ ...toExtend, data, loadCssJs: vi.fn() })
  await toExtend.render()
  return requests.map(({ action }) => action)
}

beforeEach(() => imageData.resetToDefaults())

test.each([
  [{}, ['getBaseImageData'], ''],
  [{ group: '7' }, ['getBaseImageData', 'getImageDataByGroup'], '7'],
  [{ group: '7', imageData: { ...base, currentGroup: '7' } }, [], '7'],
])('the page data %j ask for %j', async (data, actions, group) => {
  expect(await start(data)).toEqual(actions)
  expect(document.querySelector<HTMLSelectElement>('#imgGroupDropdown')!.value).toBe(group)
})

test.each([
  ['getBaseImageData', 'error retrieving base image information Out of order', false],
  ['getImageDataByGroup', 'error retrieving image information Out of order', true],
])('a failed %s is told, and can be tried again', async (action, text, isPublished) => {
  await start({ group: '7' }, action)
  expect(document.querySelector('dialog')!.textContent).toContain(text)
  expect(document.querySelector('#imagesAgain')).not.toBeNull()
  // The base answer publishes the image data, so they are there even when the group request after
  // it fails.
  expect((zavInstance as Partial<FramedPage>).imageData === imageData).toBe(isPublished)
})

test('further files are loaded only from below the static root', async () => {
  const additionalJS = ['tools/a.js', '../b.js', '//other.example/c.js', 'https://other.example/d.js']
  await start({}, '', { additionalJS, additionalCSS: 'null' })
  expect(zavInstance.loadCssJs).toHaveBeenCalledWith([], ['tools/a.js'])
})
