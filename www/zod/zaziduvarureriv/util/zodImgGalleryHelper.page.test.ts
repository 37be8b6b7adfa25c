/*
 * Tests the gallery of case images in a page with real styles, since card lengths and the choice
 * of what to load depend on layout. The setup fills the shared image data, answers server requests
 * from a table and records them, and spies on the event controller. Most tests draw a gallery, let
 * faked time pass for clicks and loading, and then compare cards, requests or calls.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import '../../../styles/theme.css'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { zodImageData } from '../model/zodImageData.ts'
import { posImgGallery } from '../presenter/positionDetails/posImgGallery.ts'
import { answerDispatcher } from '../testing/coordinator.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { standIn } from '../testing/positions.ts'
import { mainLayout } from '../view/mainLayout.ts'
import type { ContextMenuEntry } from './contextMenuHelper.ts'
import { zodImgGalleryHelper } from './zodImgGalleryHelper.ts'

let panel: HTMLElement
let coordinator: ReturnType<typeof standIn>
let calls: Record<string, unknown>[]

beforeEach(async () => {
  await openPageForDialogs()
  coordinator = standIn(
    'zod.controller.mainEventController',
    'editImage',
    'hideTooltip',
    'imagesUpdated',
    'showContextMenu',
    'openImageManagement',
  )
  calls = answerDispatcher({ getImageThumbForId: 'AAAA' })
  zodImageData.resetToDefaults()
  // The sizes cover the cases of a picture in a box of 100: 60 by 40 is not enlarged, 800 by 600
  // is limited to a length of 100, and 600 by 800 shrinks to 75. Each card is 10 longer than its
  // picture.
  zodImageData.imageData = {
    7: { width: 60, height: 40 },
    8: { width: 800, height: 600 },
    99: { width: 800, height: 600 },
    100: { width: 600, height: 800 },
  }
  zodImageData.dvnsById = { 7: [1], 8: [1, 2], 99: [-123456789] }
  panel = document.body.appendChild(document.createElement('div'))
  panel.style.cssText = 'position: relative; width: 250px; height: 114px'
  // Comes last, so that the awaited setup above still runs on real timers.
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

function show(dvns?: number[]) {
  const gallery = zodImgGalleryHelper.getInstance(panel, { dvns, showAssignment: true })
  gallery.horizontal = true
  gallery.showGallery()
  return gallery
}

const cards = () => [...panel.querySelectorAll<HTMLElement>('.imgGalleryCard')]
const asked = () => calls.map(({ id, size }) => `${id} at ${size}`)

test('cards follow their ids as texts, and only those in view are loaded, once', async () => {
  const gallery = show()
  // The slice cuts off the prefix of the element id. As texts, "100" sorts before "7", whereas the
  // keys of the object would come in numeric order.
  expect(cards().map(({ id, offsetWidth }) => `${id.slice(14)}: ${offsetWidth}`)).toEqual([
    '100: 85',
    '7: 70',
    '8: 110',
    '99: 110',
  ])
  await vi.advanceTimersByTimeAsync(500)
  gallery.showGallery()
  await vi.advanceTimersByTimeAsync(500)
  // The first three cards are 265 long together and the panel is 250 wide, so image 99 lies
  // outside the view. It is not asked for and keeps the one loading mark.
  expect(asked()).toEqual(['100 at 100', '7 at 100', '8 at 100'])
  expect(panel.querySelectorAll('.zidAdImgGalleryThumbLoading')).toHaveLength(1)
})

test('a thumbnail that arrives after the panel has changed its size is asked for again', async () => {
  zodImageData.imageData = { 7: {} }
  const gallery = show()
  // The synchronous advance sends the request but gives its answer no turn to arrive, so the panel
  // grows while the request is still open.
  vi.advanceTimersByTime(500)
  panel.style.height = '214px'
  gallery.showGallery()
  await vi.advanceTimersByTimeAsync(0)
  expect(asked()).toEqual(['7 at 100', '7 at 200'])
})

test.each([
  { status: 404, readAgain: 2, told: 0 },
  { status: 500, readAgain: 0, told: 2 },
])('a thumbnail refused with $status is told unless its image is gone', async ({ status, readAgain, told }) => {
  const tell = vi.fn()
  // Fails inside the call itself. A 404 must lead to imagesUpdated and not to the error callback,
  // a 500 the other way round.
  const ajaxCall = (_: unknown, { fail }: { fail(failure: object): void }) => {
    fail({ status })
    return { done() {} }
  }
  Object.assign(zavInstance, { ajaxCall, ajaxErrorCallback: tell })
  show()
  await vi.advanceTimersByTimeAsync(500)
  expect([coordinator.imagesUpdated!.mock.calls.length, tell.mock.calls.length]).toEqual([readAgain, told])
})

test('the filter hides the images of other parts, and marks tell the side', () => {
  show([1, 2])
  // Image 7 shows only part 1, the first of the two, and is marked left. Image 8 shows both and
  // gets the mark without a side. Images 99 and 100 show neither and have no card until the filter
  // is off.
  expect(cards().map(({ classList }) => classList[1])).toEqual([
    'zidAdImgGalleryCardAssignedLeft',
    'zidAdImgGalleryCardAssigned',
  ])
  panel.querySelector<HTMLElement>('#zidAdExtSelImgShowAssignedLeft')!.click()
  expect(cards()).toHaveLength(4)
})

test.each([
  { clicks: [1, 1], edited: [[7]], previewed: [] },
  { clicks: [1, 2], edited: [], previewed: ['8'] },
])('clicks on the cards $clicks in quick succession do one thing', async ({ clicks, edited, previewed }) => {
  show()
  // Index 1 is image 7 and index 2 is image 8, because "100" comes first. Two clicks on 7 count as
  // a double click; a click on 8 after one on 7 discards the first.
  for (const index of clicks) cards()[index]!.click()
  await vi.advanceTimersByTimeAsync(500)
  expect(coordinator.editImage!.mock.calls).toEqual(edited)
  expect(calls.filter(({ action }) => action === 'getImageForId').map(({ id }) => id)).toEqual(previewed)
})

test('of two images the one asked for last is previewed, and none once the user has gone on', async () => {
  const [first, second, third] = [1, 2, 3].map(() => Promise.withResolvers<string>())
  const answers = [first, second, third].map((one) => one!.promise)
  calls = answerDispatcher({
    // A getter, so that each request takes the next promise and the test decides the order of the
    // answers.
    get getImageForId() {
      return answers.shift()
    },
  })
  const { showImagePreview } = standIn('zod.view.mainLayout', 'showImagePreview')
  for (const id of [7, 8]) zodImgGalleryHelper.displayImage(null, id)
  // The later request is answered first and shown; the answer for image 7 then comes too late and
  // is dropped.
  second!.resolve('BBBB')
  await second!.promise
  first!.resolve('AAAA')
  await vi.advanceTimersByTimeAsync(0)
  zodImgGalleryHelper.displayImage(null, 99)
  // Hiding the preview also withdraws the open request for image 99, so its answer shows nothing.
  mainLayout.hideImagePreview()
  third!.resolve('CCCC')
  await vi.advanceTimersByTimeAsync(0)
  expect(showImagePreview!.mock.calls).toEqual([['image/jpg', 'BBBB', null, 8]])
})

test('the gallery of a position is a column that begins with the edit button, and a click opens the menu', async () => {
  posImgGallery.initialize(panel)
  posImgGallery.reload()
  // In a column the width is the fixed side: 250 less the card margin of 4.
  expect(cards().map(({ offsetWidth }) => offsetWidth)).toEqual([246, 246, 246, 246])
  panel.querySelector('button')!.click()
  cards()[0]!.click()
  await vi.advanceTimersByTimeAsync(500)
  expect(coordinator.openImageManagement).toHaveBeenCalledWith(null, null)
  expect(coordinator.showContextMenu).toHaveBeenCalledOnce()
})

test.each([
  { id: 8, group: 5, readOnly: false, submenus: [2, 2] },
  { id: 99, group: 5, readOnly: false, submenus: [2] },
  { id: 99, group: 10000, readOnly: false, submenus: [undefined] },
  { id: 99, group: 5, readOnly: true, submenus: [] },
])('the menu of image $id in group $group, read-only $readOnly', ({ id, group, readOnly, submenus }) => {
  zodImageData.idsByDvn = { 1: [7, 8] }
  layoutData.currentGroup = group
  configurationData.readOnly = readOnly
  zodImgGalleryHelper.showMenu(new MouseEvent('click'), id)
  const entries = coordinator.showContextMenu!.mock.calls[0]![2] as ContextMenuEntry[]
  // The first two entries don't depend on parts and are skipped. [undefined] stands for one
  // further entry without a submenu, [] for no further entry.
  expect(entries.slice(2).map(({ submenu }) => submenu?.length)).toEqual(submenus)
})
