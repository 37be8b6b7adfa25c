/*
 * These tests run the image window in a browser against a small simulated server, which keeps one
 * picture in `kept` and can be told to fail or to lose its answer. They draw with pointer events
 * given in photo pixels, then compare pixels, button states and the requests that were sent.
 * `open` shows the window and waits for the picture, which the canvas helpers rely on. `imageData`
 * is shared with the code under test, so it is reset before each test.
 */
import '../../../styles/theme.css'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { listenForActions } from '../../global/actions.ts'
import { dialogOf } from '../../global/dialog.ts'
import { answeringPage, outOfOrder, type Fields } from '../../testing/answeringPage.ts'
import { imageData } from '../model/imageData.ts'
import { loadFont } from '../presenter/imgImage/fonts.ts'
import { openPageForDialogs } from '../testing/dialogs.ts'
import { base64Of } from '../util/imgGroups.ts'
import { automaticTitle, imageManagement } from './imageManagement.ts'

/** White. */
function photo(width = 400, height = 300): string {
  // Nothing is drawn on it, so the size is what tells photos apart: 300 wide instead of 400 means
  // rotated, and 500 means a colleague's picture.
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  return base64Of(canvas.toDataURL('image/png'))
}

const byId = <E extends HTMLElement>(id: string) => document.getElementById(id) as E
const press = (id: string) => byId(id).click()
/**
 * Finds nothing while the picture is marked as busy. The canvas is looked up anew at each call, so
 * that no test holds on to a replaced one.
 */
const canvas = () => document.querySelector<HTMLCanvasElement>('#imgImage:not([aria-busy]) canvas')!
const shown = () => expect.poll(canvas).toBeTruthy()
/**
 * The ids come in the order of the toolbar, which the expected lists have to follow.
 */
const disabled = () => [...document.querySelectorAll('#imgToolbar [data-status="disabled"]')].map(({ id }) => id)
/**
 * Red, green and blue joined as text, without the opacity.
 */
const pixel = (x: number, y: number) => canvas().getContext('2d')!.getImageData(x, y, 1, 1).data.slice(0, 3).join()
const [red, white] = ['255,0,0', '255,255,255']

/** At a pixel of the photo. */
function pointer(type: string, x: number, y: number, pointerType = 'mouse'): void {
  const { left, top, width } = canvas().getBoundingClientRect()
  // The canvas is usually shown larger or smaller than its pixels. With a 400 pixel photo shown
  // 800 wide the scale is 2, and x = 100 lies 200 to the right of the canvas's edge.
  const scale = width / canvas().width
  const place = { clientX: left + x * scale, clientY: top + y * scale }
  canvas().dispatchEvent(new PointerEvent(`pointer${type}`, { ...place, pointerType, bubbles: true }))
}

/**
 * Takes x and y in pairs and sends down and up for each, without a move between them.
 */
function tap(...coordinates: number[]): void {
  for (let index = 0; index < coordinates.length; index += 2)
    for (const type of ['down', 'up']) pointer(type, coordinates[index]!, coordinates[index + 1]!)
}

let requests: Fields[]
let failing: string | null
/** The server does as asked, but its answer is lost. */
let isAnswerLost: boolean
/** Image 3, as the server keeps it. */
let kept: string
const closed = vi.fn()

async function open(record: Partial<typeof imageData> = {}): Promise<void> {
  kept = record.currentImage ?? photo()
  requests = answeringPage(({ action, id, group, imageData: sent }) => {
    // `failing` is looked at for each request, so a test can switch it on in the middle.
    if (action === failing) return outOfOrder()
    if (action === 'updateImage') {
      // With line ends, as some servers write it.
      if (sent) kept = base64Of(decodeURIComponent(sent)).replaceAll(/.{76}/g, '$&\r\n')
      // `kept` has been replaced by now: the server has the new picture, though the page only
      // learns of a failure.
      if (isAnswerLost) return outOfOrder()
      return { thumbnail: photo() }
    }
    const current = { currentImgId: id ?? '3', currentImage: kept, currentOptions: {} }
    // A request by id gets the picture alone. The list, the groups and the rights come only with
    // the answer for a group.
    if (id) return current
    const thumbnails = { 3: photo(), 12: photo(), 100: photo() }
    return {
      ...current,
      currentGroup: group,
      groups: ['', '7'],
      thumbnails,
      optionsPanel: 'zod.presenter.imgOptionsPartSel',
      ...record,
    }
  })
  imageManagement.showImageManagement('', closed)
  await shown()
}

beforeEach(async () => {
  await page.viewport(1180, 820)
  await openPageForDialogs()
  listenForActions()
  // The module keeps its state from one test to the next, and drawn settings such as the line
  // colour would carry over.
  imageData.resetToDefaults()
  failing = null
  isAnswerLost = false
  closed.mockClear()
})
afterEach(() => document.querySelectorAll('dialog').forEach((frame) => dialogOf(frame)?.close()))

// The last pair is a pixel that only the finished shape colours. For the arrow it lies on the
// head, beside the line. For the polygon it lies on the edge back to the first corner, which
// exists only because the fifth tap, next to the fourth corner, closes the shape.
test.each<[string, number[], [number, number]]>([
  ['Square', [100, 100, 20, 20], [60, 20]],
  ['Ellipse', [20, 20, 100, 100], [60, 20]],
  ['Arrow', [20, 50, 100, 50], [88, 47]],
  ['Triangle', [20, 20, 100, 20, 20, 100], [20, 60]],
  ['Polygon', [20, 20, 100, 20, 100, 100, 20, 100, 21, 101], [20, 60]],
])('%s: drawn, taken back, and drawn again as it was', async (tool, taps, onLine) => {
  await open()
  press(`imgDraw${tool}`)
  tap(...taps)
  expect([pixel(...onLine), pixel(40, 40), disabled()]).toEqual([red, white, ['imgBtnRedo']])
  press('imgBtnUndo')
  // With its one drawing taken back the picture counts as unchanged, so there is nothing to save.
  expect([pixel(...onLine), disabled()]).toEqual([white, ['imgSaveBtn', 'imgBtnUndo']])
  // A redo that took the current settings instead of the stored ones would draw in blue.
  imageData.lineColor = 'blue'
  press('imgBtnRedo')
  expect(pixel(...onLine)).toBe(red)
})

test('lines, arrow heads and letters grow with a large photo, so that they can be seen on it', async () => {
  await open({ currentImage: photo(2400, 1800) })
  imageData.text = 'H'
  press('imgDrawArrow')
  tap(400, 400, 1600, 400)
  // On this photo the line still covers the pixel 2 below its middle but not the one 5 below. The
  // third pixel lies on the head, 32 before the tip and 12 beside the line.
  expect([pixel(800, 402), pixel(800, 405), pixel(1568, 412)]).toEqual([red, white, red])
  press('imgDrawText')
  tap(400, 1600)
  // Polled, because a text may have to wait for its font.
  await expect.poll(() => pixel(408, 1570)).toBe(red)
})

test('colour, opacity and fill come from the pop-up; undo drops a half-drawn shape only', async () => {
  await open()
  press('imgDrawSquare')
  press('imgColorFill')
  await page.getByRole('slider').fill('50')
  await page.getByRole('button', { name: '#0000FF' }).click()
  expect(imageData.fillColor).toBe('rgba(0, 0, 255, 0.5)')
  // The first two points make a square, and the third begins another one that the undo drops.
  tap(20, 20, 100, 100, 200, 200)
  press('imgBtnUndo')
  // Blue at half opacity over white leaves red and green at about 127 and blue at 255.
  expect(pixel(50, 50)).toMatch(/^12\d,12\d,255$/)
  press('imgColorFill')
  await page.getByRole('button', { name: 'None' }).click()
  tap(120, 20, 200, 100)
  expect([pixel(150, 20), pixel(150, 50)]).toEqual([red, white])
})

test('a polygon that lacks only its closing counts as a change, and is saved with it', async () => {
  await open()
  press('imgDrawPolygon')
  imageData.fillColor = 'red'
  tap(20, 20, 100, 20)
  // Two corners can be undone but don't yet count as a change worth saving.
  expect(disabled()).toEqual(['imgSaveBtn', 'imgBtnRedo'])
  // The third corner makes a triangle around the pixel (85, 40), whose fill shows later that the
  // closed shape was saved.
  tap(100, 100)
  press('imgSaveBtn')
  await expect.poll(disabled).toContain('imgSaveBtn')
  await shown()
  // As the JPEG that was sent has it.
  expect(pixel(85, 40)).toMatch(/^25\d,\d,\d$/)
})

test('the pen follows a finger but ignores its tap; with other tools a drag sets no point', async () => {
  await open()
  // The first x puts the finger down and each further one moves it, so a single x is a tap.
  const stroke = (...xs: number[]) => {
    xs.forEach((x, step) => pointer(step ? 'move' : 'down', x, 50, 'touch'))
    pointer('up', xs.at(-1)!, 50, 'touch')
  }
  press('imgDrawText')
  stroke(20, 60)
  press('imgDrawPen')
  stroke(20)
  expect(imageData.modified).toBe(false)
  stroke(20, 60, 100)
  expect(pixel(80, 50)).toBe(red)
})

test('zooming goes on from the fitted size within its limits, and a point is found at any zoom', async () => {
  await open()
  // The size on the screen, as opposed to the pixels in `canvas().width`.
  const width = () => canvas().offsetWidth
  expect(width()).toBeGreaterThan(800)
  // The photo is 400 wide and already fitted to more than 800, so zooming in brings it down to the
  // limit of twice its size.
  press('imgZoomIn')
  expect(width()).toBe(800)
  press('imgOriSize')
  press('imgZoomOut')
  expect(width()).toBe(360)
  press('imgDrawSquare')
  // Both points lie outside the photo, at -30 and 500. They are brought to its edges, where the
  // sides of the square colour the first and last columns.
  tap(-30, 100, 500, 200)
  expect([pixel(0, 150), pixel(399, 150)]).toEqual([red, red])
})

test('quick rotations lose nothing and stay unsaved; discarded, picture and options are as before', async () => {
  await open()
  press('imgOptSendToInsurance')
  press('imgDrawSquare')
  tap(5, 5, 30, 30)
  // Three turns to the right, without waiting, equal one to the left. The 400 by 300 photo becomes
  // 300 by 400, and the square's top edge at y = 5 becomes a left edge at x = 5, from 370 to 395.
  for (const _ of [1, 2, 3]) press('imgBtnRotateRight')
  tap(100, 100, 150, 150)
  // Takes back the second square only; the turns and the first square stay.
  press('imgBtnUndo')
  expect([canvas().width, pixel(5, 385), imageData.modified]).toEqual([300, red, true])

  await userEvent.keyboard('{Escape}')
  await page.getByRole('button', { name: 'Discard' }).click()
  await expect.poll(() => closed).toHaveBeenCalledOnce()
  imageManagement.showImageManagement('')
  await shown()
  expect([canvas().width, imageData.currentOptions]).toEqual([400, {}])
})

test('what a colleague has drawn is seen at the next opening, and never replaced by a drawing on the older image', async () => {
  await open()
  const sentPictures = () => requests.filter(({ action }) => action === 'updateImage').length
  const rotateAndSave = () => ['imgBtnRotateLeft', 'imgSaveBtn'].forEach(press)
  // The second round starts from a picture that the server has written with line ends. The page
  // must still know it as its own and send the next one.
  for (const saves of [1, 2]) {
    rotateAndSave()
    await expect.poll(disabled).toContain('imgSaveBtn')
    await shown()
    expect(sentPictures()).toBe(saves)
  }
  // The third picture arrives but its answer is lost. Saving again must not take the page's own
  // picture for a colleague's, so a fourth one is sent.
  isAnswerLost = true
  rotateAndSave()
  await page.getByRole('button', { name: 'OK' }).click()
  isAnswerLost = false
  press('imgSaveBtn')
  await expect.poll(disabled).toContain('imgSaveBtn')
  await shown()

  // The server's picture now differs from what this page has sent. The save is refused before a
  // fifth picture goes out, and the drawing stays unsaved.
  kept = photo(500, 300)
  rotateAndSave()
  await expect.element(page.getByText(/changed elsewhere/)).toBeVisible()
  expect([sentPictures(), imageData.modified]).toEqual([4, true])

  await page.getByRole('button', { name: 'OK' }).click()
  await userEvent.keyboard('{Escape}')
  await page.getByRole('button', { name: 'Discard' }).click()
  await expect.poll(() => closed).toHaveBeenCalledOnce()
  imageManagement.showImageManagement('')
  await shown()
  expect(canvas().width).toBe(500)
})

test('a drawing outlasts a back gesture that the browser lets no page refuse', async () => {
  await open()
  press('imgBtnRotateLeft')
  const frame = canvas().closest('dialog')!
  // An event made without `cancelable` can't be prevented, so the `close()` after it stands for a
  // browser that closes the dialog regardless.
  frame.dispatchEvent(new Event('cancel'))
  frame.close()
  await page.getByRole('button', { name: 'Cancel' }).click()
  // The dialog is open again after the question, and the callback for closing has not been called.
  expect([frame.open, imageData.modified, closed.mock.calls]).toEqual([true, true, []])
})

test('a text that is set before its font has come waits for it', async () => {
  await open()
  Object.assign(imageData, { font: 'Courgette', text: 'Łódź' })
  press('imgDrawText')
  tap(20, 50)
  // Saving becomes possible only when the text has been drawn.
  await expect.poll(disabled).not.toContain('imgSaveBtn')
  const early = canvas().toDataURL()
  await loadFont('Courgette')
  // Undo and redo draw the text once more, now that the font is certainly there. Equal pictures
  // prove that the first drawing had already used it.
  press('imgBtnUndo')
  press('imgBtnRedo')
  expect(canvas().toDataURL()).toBe(early)
})

test('every font looks different, in basic and in further Latin letters', async () => {
  await Promise.all(imageData.fonts.map(loadFont))
  const context = document.createElement('canvas').getContext('2d')!
  for (const text of ['Wing dented', 'łřőğ']) {
    const looks = [...imageData.fonts, 'Unknown'].map((name) => {
      // Clears the picture and the font, so that nothing of the previous look remains.
      context.reset()
      context.font = `30px "${name}"`
      context.fillText(text, 0, 50)
      return context.canvas.toDataURL()
    })
    // 'Unknown' falls back to a default font. A font that failed to load, or lacks these letters,
    // could look the same and make the set smaller than 15.
    expect(new Set(looks).size).toBe(15)
  }
})

test('a save sends only what has changed, and assignments only once', async () => {
  await open()
  imageData.currentOptions.groupsAssigned = [7]
  // The option is switched on and then off again. The assignment goes out with the first save and
  // must be missing from the second.
  for (const imageOptions of ['{"groupsAssigned":[7],"sendToInsurance":1}', '{"sendToInsurance":0}']) {
    press('imgOptSendToInsurance')
    press('imgSaveBtn')
    await expect.poll(disabled).toContain('imgSaveBtn')
    expect(requests.at(-1)).toMatchObject({ id: '3', imageData: '', imageOptions })
  }
  await shown()
  press('imgBtnRotateLeft')
  press('imgSaveBtn')
  expect(byId('imgSidebar').inert).toBe(true)
  await expect.poll(disabled).toContain('imgSaveBtn')
  // Searched from the end, because further requests may follow the one that sends the picture.
  expect(requests.findLast(({ action }) => action === 'updateImage')).toMatchObject({
    imageData: expect.stringMatching(/^data%3Aimage%2Fjpeg/),
    imageOptions: '',
  })
  expect(imageData.modifiedGroups).toEqual([''])
})

test('the list of groups goes back when the change is cancelled or fails', async () => {
  await open()
  const dropdown = byId<HTMLSelectElement>('imgGroupDropdown')
  // An unsaved change is needed for the question to appear when the group is switched.
  press('imgBtnRotateLeft')
  await userEvent.selectOptions(dropdown, '7')
  press('btnSaveConfCancel')
  await expect.poll(() => dropdown.value).toBe('')
  failing = 'getImageDataByGroup'
  await userEvent.selectOptions(dropdown, '7')
  press('btnSaveConfOk')
  await expect.element(page.getByText('error retrieving image information Out of order')).toBeVisible()
  // The first request belongs to the opening and is cut off. Then the server's picture is read,
  // the new one sent and read back, and only then is the group asked for, which fails.
  expect([dropdown.value, requests.map(({ action }) => action).slice(1)]).toEqual([
    '',
    ['getImageDataById', 'updateImage', 'getImageDataById', 'getImageDataByGroup'],
  ])
})

test('after a delete without an answer the list is read again, and no other image is open in its place', async () => {
  const record = {}
  await open(record)
  failing = 'removeImage'
  // The answer function spreads `record` anew for each request, so from here on the server lists
  // image 12 alone, as if the delete had been done.
  Object.assign(record, { currentImgId: '12', thumbnails: { 12: photo() } })
  press('imgDeleteBtn')
  press('btnImgDelOK')
  await expect.poll(() => document.querySelectorAll('.imgSidebarCard').length).toBe(1)
  // The answer names 12 as the current image, but the page must not open it in place of the
  // deleted one.
  expect(imageData.currentImgId).toBeNull()
})

test('files chosen in the narrow sidebar are not sent over an unsaved drawing', async () => {
  await open()
  press('imgBtnRotateLeft')
  press('imgMinimizeSidebar')
  await userEvent.upload(byId('imgFileUpload'), new File(['x'], 'dent.JPG'))
  await page.getByRole('button', { name: 'Cancel' }).click()
  // The one request is that of the opening, and the width of 300 shows that the rotation is still
  // there. The file field is emptied, since choosing the same file again would otherwise fire no
  // change event.
  expect([requests.length, canvas().width, byId<HTMLInputElement>('imgFileUpload').value]).toEqual([1, 300, ''])
})

test('without rights the images can only be looked at, and a foreign module is no option panel', async () => {
  const rights = { isAddAllowed: false, isEditAllowed: false, isSaveAllowed: false, isDeleteAllowed: false }
  await open({ ...rights, optionsPanel: 'zod.main' })
  const ids = (selector: string) => [...document.querySelectorAll(selector)].map(({ id }) => id).join()
  // The ids are ordered as numbers, highest first; as text, 3 would come before 12 and 100.
  expect(ids('#imgGallery button')).toBe('imgGalleryCard100,imgGalleryCard12,imgGalleryCard3')
  expect(ids('#imgToolbar button')).toBe('imgExportBtn,imgPrintBtn,imgFitToScreen,imgOriSize,imgZoomIn,imgZoomOut')
  expect(byId('imgToolboxWindow').hidden).toBe(true)
})

// `$&` in a description must appear as written, although `replace` would read it in a replacement
// string as the matched text. `<global>` has a wording of its own, and more than one group gives
// the general title.
test.each<[string[], Record<string, string> | null, string]>([
  [['7', '8'], null, 'Image management'],
  [['7'], null, 'Images for 7'],
  [['7'], { 7: 'Door $& sill' }, 'Images for Door $& sill'],
  [['7'], { 7: '<global>' }, 'Images without a part'],
])('the groups %j, described as %j, have the title "%s"', (groups, groupDescriptions, title) => {
  // The title depends on `imageData` alone, so no window has to be open.
  Object.assign(imageData, { groups, groupDescriptions, currentGroup: '7' })
  expect(automaticTitle()).toBe(title)
})
