/*
 * Drives the photo tool in a browser page through clicks, pointer events and file choices, then
 * checks pixels, controls and what was sent. A stubbed fetch answers by action name from answers
 * and records the traffic in asked, uploaded and saves, which beforeEach empties. Most tests go
 * through openWith, which opens the dialog, waits for the first photo and picks a tool, and end
 * with saved, which waits for the dialog's form to vanish. The drawing settings live in their
 * module and survive a dialog, so a test that alters one which later tests rely on has to set it
 * back.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { dialogOf } from '../../../global/dialog.ts'
import { Sketch } from '../../../global/drawing/sketch.ts'
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { openPageDialog } from '../../../global/pageDialogs.ts'
import { createTabs, startTabs } from '../../../global/tabs.ts'
import { answeringPage, outOfOrder } from '../../../testing/answeringPage.ts'
import { zodInstance } from '../model/zodClass.ts'
import type { ImageEntry } from '../visualInformation/records.ts'
import { visualInformationController } from './visualInformationController.ts'
import { addressOf, dataOf, newEntry } from './visualInformationController/album.ts'

/**
 * Counted in the photo's own pixels, whatever the zoom; fire turns it into a place on the screen.
 */
type Place = [x: number, y: number]

/**
 * Gives null when nothing matches, in spite of its type, and many tests check for exactly that.
 */
const element = <Found extends HTMLElement = HTMLElement>(selector: string) => document.querySelector<Found>(selector)!
const click = (selector: string): void => element(selector).click()
/**
 * Undefined while no canvas is there, so a poll simply goes on.
 */
const shownWidth = () => element<HTMLCanvasElement>('#paint')?.width
const shows = (width: number) => expect.poll(shownWidth).toBe(width)

/** White, and known by its width. */
function photo(width: number): ImageEntry {
  const canvas = Object.assign(document.createElement('canvas'), { width, height: 200 })
  Object.assign(canvas.getContext('2d')!, { fillStyle: 'white' }).fillRect(0, 0, width, 200)
  // The id replaces the '-1' of newEntry, so hasChanges counts the entry only once it is drawn on
  // or deleted.
  return { ...newEntry(`${width}.jpg`, dataOf(canvas.toDataURL('image/jpeg', 0.5))), id: String(width), dvn: '4010' }
}
/**
 * Each width occurs once, so shows(202) can only mean the second photo.
 */
const photos = [photo(201), photo(202), photo(203)]

/**
 * Keyed by action. An action without an entry is answered with an empty object.
 */
let answers: Record<string, () => unknown>
let asked: string[]
let uploaded: string[]
let saves: { dvn: string | null; list: ImageEntry[] }[]

beforeEach(() => {
  answers = { getVisualInformation: () => ({ data: JSON.stringify(photos) }) }
  ;[asked, uploaded, saves] = [[], [], []]
  answeringPage(() => ({}))
  // Here the action of a post stands in its address.
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit) => {
    // The address may be relative, and URL can't read such a one without a base.
    const query = new URL(address, location.href).searchParams
    const action = query.get('action')!
    asked.push(action)
    // Noted before the answer is made, so a save that fails counts too: the dent test finds its
    // second attempt in saves[1].
    if (action === 'saveVisualInformation') saves.push({ dvn: query.get('dvn'), list: JSON.parse(body as string) })
    if (action === 'uploadVisualInformation')
      uploaded.push(...(body as FormData).getAll('files').map((file) => (file as File).name))
    // Awaited, so a test can hold an answer back with a promise. A finished Response is passed on
    // as it is.
    const answer = await answers[action]?.()
    return answer instanceof Response ? answer : Response.json(answer ?? {})
  })
  // Some tests change this shared value, and initialise takes it as the default part.
  zodInstance.dvnNo = '4010'
})
afterEach(() => {
  // Selectors search the whole document, so a dialog left open would be found by the next test.
  for (const frame of document.querySelectorAll('dialog')) dialogOf(frame)?.close()
})

const panel = markup`<div id="pnlVisualInformationTool"></div>`

function open(around: Markup = markup`<div id="visualInformationDialog">${panel}</div>`): void {
  const content = createElement(around)
  openPageDialog(content, {
    width: 400,
    // dispatchEvent returns false once a listener has called preventDefault, and that keeps the
    // dialog open. Without cancelable it would always return true.
    mayClose: () => content.dispatchEvent(new Event('beforeClose', { cancelable: true })),
  })
  // Only after the content is in the page: initialise looks for the panel in the document and does
  // nothing when it is missing.
  visualInformationController.initialise()
}

async function openWith(tool: string): Promise<void> {
  open()
  // The tools are disabled until a photo is shown, and a click on a disabled button has no effect.
  await shows(201)
  click('#btnzoomorg')
  click(tool)
}

function fire(target: HTMLElement, type: string, [x, y]: Place): void {
  const { left, top, width } = target.getBoundingClientRect()
  // Screen pixels for each photo pixel. A canvas of 2000 that is shown 400 wide gives 0.2, so x =
  // 1000 lands 200 to the right of its left edge.
  const zoom = width / (target as HTMLCanvasElement).width
  const [clientX, clientY] = [left + x * zoom, top + y * zoom]
  target.dispatchEvent(new PointerEvent(type, { clientX, clientY, isPrimary: true, pointerId: 1, bubbles: true }))
}

function drag(...path: Place[]): void {
  const layer = element('#tmp_canvas')
  fire(layer, 'pointerdown', path[0]!)
  // With a single place there is no move at all, only down and up, which makes it a tap.
  for (const place of path.slice(1)) fire(layer, 'pointermove', place)
  fire(layer, 'pointerup', path.at(-1)!)
}
const tap = (...places: Place[]): void => places.forEach((place) => drag(place))

function choose(selector: string, value: string): void {
  // Setting a value from a script fires no event, so the change has to be sent by hand.
  Object.assign(element(selector), { value }).dispatchEvent(new Event('change'))
}

function chooseFiles(...names: string[]): void {
  // An input accepts only a real FileList, and a DataTransfer can build one.
  const transfer = new DataTransfer()
  // Every file holds the same JPEG, 300 wide, whatever its name says. The dent test knows its
  // photo by that width.
  const bytes = Uint8Array.from(atob(photo(300).data!), (character) => character.charCodeAt(0))
  for (const name of names) transfer.items.add(new File([bytes], name))
  Object.assign(element('#file'), { files: transfer.files }).dispatchEvent(new Event('change'))
}

/**
 * Four numbers for each pixel, red first. Red is 255 on white and 0 in blue ink, so a limit of 100
 * parts the two even after JPEG has blurred them.
 */
const pixels = (x: number, y: number, size = 1, canvas = element<HTMLCanvasElement>('#paint')) =>
  canvas.getContext('2d')!.getImageData(x, y, size, size).data
/** The ink is blue. */
const hasInk = ([x, y]: Place): boolean => pixels(x, y)[0]! < 100

async function saved(): Promise<ImageEntry[]> {
  click('#btnsave')
  // The form goes away only after a successful save, so a failing one ends here in a timeout.
  await expect.poll(() => element('#visualInfo')).toBeNull()
  return saves.at(-1)!.list
}

test('photos that were only looked at are saved as they came, under the part for which the dialog was opened', async () => {
  await openWith('#btnpen')
  // The opening took its part when it was initialised, so this later change must not reach the
  // save.
  zodInstance.dvnNo = '5010'
  // No waiting between the switches: whatever order the photos finish loading in, the last choice,
  // index 1, has to win.
  for (const index of [1, 2, 0, 2, 1]) click(`#items [value="${index}"]`)
  await shows(202)
  drag([10, 10], [50, 50])
  // With its only stroke undone the sketch counts as unmodified, so the entry keeps its first
  // bytes instead of a new encoding.
  click('#btnundo')
  click('#nextImageBtn')
  await saved()
  expect(saves).toEqual([{ dvn: '4010', list: photos }])
})

test('a drawing stays with its photo through a switch and a failed save', async () => {
  await openWith('#btnpen')
  tap([20, 20])
  click('#nextImageBtn')
  await shows(202)
  // The middle photo has neighbours on both sides, so neither arrow is hidden, and the ink of the
  // first has not come along.
  expect([hasInk([20, 20]), element('#prevImageBtn').hidden, element('#nextImageBtn').hidden]).toEqual([
    false,
    false,
    false,
  ])
  click('#prevImageBtn')
  await shows(201)
  expect([hasInk([20, 20]), element('#prevImageBtn').hidden]).toEqual([true, true])

  answers.saveVisualInformation = outOfOrder
  click('#btnsave')
  await expect.poll(() => element('#sumValidMessageBox')?.textContent).toContain('Out of order')
  // The panel is inert while a save runs, so this waits until it can be used again.
  await expect.poll(() => element('#pnlVisualInformationTool').inert).toBe(false)
  delete answers.saveVisualInformation
  const [first, ...others] = await saved()
  // Only the drawn photo has new bytes. The second was shown as well, yet comes back equal to what
  // was loaded.
  expect([first!.dataModified, first!.data === photos[0]!.data, others]).toEqual(['true', false, photos.slice(1)])
  expect(element('#summaryValidation:not([hidden])')).toBeNull()
})

test('removing shows the photo before, else the one after; the last one ends the tool', async () => {
  await openWith('#btnpolygon')
  click('#nextImageBtn')
  await shows(202)
  // Leaves a polygon unfinished, whose corners belong to the photo that is removed next.
  tap([10, 10], [90, 10], [90, 90])
  click('#btnremove')
  await shows(201)
  // Index 0 has nothing before it and index 1 is already gone, so the next one shown is index 2,
  // which is 203 wide.
  click('#btnremove')
  await shows(203)
  expect(element('#nextImageBtn').hidden && element('#prevImageBtn').hidden).toBe(true)
  click('#btnremove')
  expect(element('#paint, #tmp_canvas, .tool.active, .tool:enabled, #items li')).toBeNull()
  // Removed photos stay in the list without data, which is how the save reports them.
  expect(await saved()).toEqual(photos.map((entry) => ({ ...entry, data: null, deleted: 'true' })))
})

// A row holds the chosen, the sent and the refused names; with the last two left out, all are
// sent. Only the ending counts, in any case of letters: 'jpg' has no dot, and 'letter.jpg.pdf'
// ends in pdf.
test.each([
  [['b.pdf', 'a.png', 'jpg'], ['a.png'], 'b.pdf, jpg'],
  [['letter.jpg.pdf'], [], 'letter.jpg.pdf'],
  [['PHOTO.JpEg', 'Photo 2024-05-06 at 07.08.09.jpeg', 'b.gif']],
])('of the files %j, %j are sent and the others named', async (names, sent = names, refused?: string) => {
  await openWith('#btnpen')
  chooseFiles(...names)
  // Needs no polling, because the request starts within the change event and the stub notes the
  // names before its first await.
  expect(uploaded).toEqual(sent)
  if (refused) expect(element('#visualInfoAlert').textContent).toContain(`: ${refused}`)
  else expect(element('#visualInfoAlert')).toBeNull()
})

test('uploads are appended and the last is shown; one without files changes nothing', async () => {
  await openWith('#btnpen')
  tap([20, 20])
  chooseFiles('a.jpg')
  // The chooser is disabled during an upload, so this marks its end. The empty reply brings no
  // photos, and the drawing has to stay.
  await expect.poll(() => element<HTMLInputElement>('#file').disabled).toBe(false)
  expect(hasInk([20, 20])).toBe(true)

  const added = [photo(204), photo(205), photo(206)]
  answers.uploadVisualInformation = () => ({
    dataSet: added.map(({ name, data }) => ({ fileName: name, content: data })),
  })
  chooseFiles('a.jpg')
  await shows(206)
  // The three uploads follow the indexes 0 to 2, so the last of them has index 5.
  expect([element('#items .active img').id, element('#galleryContainer').style.width]).toEqual(['5', '780px'])
  click('#sendtoinsurance')
  const list = await saved()
  expect(list[0]!.dataModified).toBe('true')
  // Uploads keep the values of newEntry: they belong to the whole vehicle, not to the part 4010
  // that is open.
  expect(list.slice(3)).toEqual(added.map((entry) => ({ ...entry, id: '-1', dvn: '-123456789', forInsurer: 'false' })))
})

test('a save waits for the photos that are still on their way', async () => {
  // Keeps the upload pending until the user has already chosen to save and close.
  const answer = Promise.withResolvers()
  answers.uploadVisualInformation = () => answer.promise
  await openWith('#btnpen')
  chooseFiles('a.jpg')
  click('.zidAdDialogClose')
  click('#btnVisualInfoSave')
  answer.resolve({ dataSet: [{ fileName: 'a.jpg', content: photo(204).data }] })
  await expect.poll(() => element('dialog')).toBeNull()
  expect(saves.map(({ list }) => list.at(-1)!.name)).toEqual(['a.jpg'])
})

test('photos whose upload has failed can be sent again', async () => {
  answers.uploadVisualInformation = outOfOrder
  await openWith('#btnpen')
  chooseFiles('a.jpg')
  await expect.poll(() => element('#btnVisualInfoSendAgain')).not.toBeNull()
  answers.uploadVisualInformation = () => ({ dataSet: [{ fileName: 'a.jpg', content: photo(204).data }] })
  click('#btnVisualInfoSendAgain')
  await shows(204)
  expect(element('#summaryValidation:not([hidden])')).toBeNull()
})

/**
 * A triangle with its right angle at the top right. Its long side runs through [70, 70], [100, 40]
 * lies inside and [40, 100] outside.
 */
const corners: Place[] = [
  [20, 20],
  [120, 20],
  [120, 120],
]
const dragAcross = () => drag([20, 20], [60, 60], [120, 120])

test.each<[tool: string, draw: () => void, edge: Place, inside: Place, outside: Place]>([
  ['#btnsqaure', dragAcross, [119, 70], [70, 70], [130, 70]],
  ['#btnellipse', dragAcross, [118, 70], [70, 70], [22, 22]],
  ['#btntriangle', () => tap(...corners), [70, 70], [100, 40], [40, 100]],
  ['#btnpolygon', () => tap(...corners, [24, 24]), [70, 70], [100, 40], [40, 100]],
])('%s draws its outline, or fills it, at any zoom', async (tool, draw, ...places) => {
  await openWith(tool)
  draw()
  expect(places.map(hasInk)).toEqual([true, false, false])
  click('#btnundo')
  choose('#drppercentage', '75')
  click('#chkfillcolor')
  draw()
  // The edge is left out, as only the filling matters here.
  expect(places.slice(1).map(hasInk)).toEqual([true, false])
  // A new shape after an undo ends the chance to redo the old one.
  expect(element<HTMLButtonElement>('#btnredo').disabled).toBe(true)
})

test('a polygon stays open 5 pixels from its start, and ends with its hundredth corner', async () => {
  await openWith('#btnpolygon')
  // At 25.1 the tap is 5.1 from the start along x, just too far to close, so it becomes the fourth
  // corner. The open outline is not on the photo's own canvas yet.
  tap(...corners, [25.1, 24])
  expect(hasInk([70, 20])).toBe(false)
  // Together with the four corners before, 96 more make 100. They zigzag between 150 and 170, far
  // from the start, so only their number can end the polygon.
  tap(...Array.from({ length: 96 }, (_, index): Place => [40 + index, 150 + 20 * (index % 2)]))
  expect(hasInk([70, 20])).toBe(true)
})

test('the head of an arrow grows with the line', async () => {
  await openWith('#btnarrow')
  drag([20, 50], [100, 50])
  choose('#drpfontsize', '10')
  drag([20, 150], [100, 150])
  // Puts the usual width back, since the setting would outlive this dialog.
  choose('#drpfontsize', '5')
  // The tip lies 30 beyond the line's end at width 5 and 55 at width 10, so at 130 and 155. Thus
  // 135 is past the first head but within the second.
  const places: Place[] = [
    [115, 50],
    [135, 50],
    [135, 150],
  ]
  expect(places.map(hasInk)).toEqual([true, false, true])
})

test('a text is written line by line, by a tap beside its box or by whatever else comes next', async () => {
  await openWith('#btntext')
  const isWritten = (x: number, y: number) => pixels(x, y, 14).some((channel) => channel < 100)
  tap([20, 20])
  element<HTMLTextAreaElement>('#text_tool').value = 'M\n\nM'
  tap([150, 150])
  // Lines are 18 apart, so they start at 20, 38 and 56. The empty one must leave its space blank,
  // and the tap that ends the text must not open another box.
  expect([isWritten(20, 20), isWritten(20, 40), isWritten(20, 56), element('#text_tool')]).toEqual([
    true,
    false,
    true,
    null,
  ])
  // A box can be dragged open too, and its text starts at the corner where the drag began.
  drag([100, 100], [180, 140])
  element<HTMLTextAreaElement>('#text_tool').value = 'M'
  click('#btnpen')
  expect(isWritten(100, 100)).toBe(true)
})

test('a text that would reach over the edge is moved onto the photo', async () => {
  await openWith('#btntext')
  tap([195, 195])
  const box = element<HTMLTextAreaElement>('#text_tool')
  box.value = 'MMMM\nM\nM\nM'
  expect(box.clientHeight).toBeGreaterThanOrEqual(4 * 18)
  click('#btnpen')
  // Four lines of 18 need 72 pixels, so on a photo 200 high the text can start no lower than 128.
  expect(pixels(140, 130, 14).some((channel) => channel < 100)).toBe(true)
})

test('a text is as large on the photo as it was typed, unless it is too long for it', async () => {
  answers.getVisualInformation = () => ({ data: JSON.stringify([photo(2000)]) })
  open()
  await shows(2000)
  click('#btntext')
  const zoom = element('#paint').getBoundingClientRect().width / 2000
  // Writes the text, finds the first and last column with ink, then undoes it and takes the text
  // tool again for the next call.
  function edgesOf(text: string): [left: number, right: number] {
    tap([200, 20])
    element<HTMLTextAreaElement>('#text_tool').value = text
    click('#btnpen')
    const { data } = element<HTMLCanvasElement>('#paint').getContext('2d')!.getImageData(0, 0, 2000, 200)
    const inked = Array.from({ length: 2000 }, (_, x) => x).filter((x) =>
      Array.from({ length: 200 }, (_row, y) => data[4 * (2000 * y + x)]!).some((red) => red < 100),
    )
    click('#btnundo')
    click('#btntext')
    return [inked[0]!, inked.at(-1)!]
  }
  const [left, right] = edgesOf('M')
  // Of 18 pixels on the screen.
  expect((right - left) * zoom).toBeGreaterThan(9)
  // Sixty letters don't fit at the typed size, so the text must shrink until it ends just within
  // the right edge.
  const end = edgesOf('M'.repeat(60))[1]
  expect([end > 1900, end < 1999]).toEqual([true, true])
})

test('a double click removes one photo', async () => {
  await openWith('#btnpen')
  // The detail of a click counts the clicks in a row, so the second one arrives with 2. It has to
  // bubble, because the panel listens and not the button.
  for (const detail of [1, 2]) element('#btnremove').dispatchEvent(new MouseEvent('click', { detail, bubbles: true }))
  expect((await saved()).map(({ deleted }) => deleted)).toEqual(['true', 'false', 'false'])
})

test('a large photo is shown whole at first, and a zoom keeps the place that is looked at', async () => {
  answers.getVisualInformation = () => ({ data: JSON.stringify([photos[0], photo(2000)]) })
  await openWith('#btnpen')
  click('#nextImageBtn')
  await shows(2000)
  const area = element('#maincanvas')
  // The middle of the visible part, as a fraction of the whole width, so it can be compared across
  // zooms.
  const middle = () => (area.scrollLeft + area.clientWidth / 2) / area.scrollWidth
  expect(area.scrollWidth).toBe(area.clientWidth)
  click('#btnzoomorg')
  expect(middle()).toBeCloseTo(0.5)
  // A quarter of the 2000 pixels, which moves the middle from 0.5 to 0.75.
  area.scrollLeft += 500
  choose('#drppercentage', '200')
  expect(middle()).toBeCloseTo(0.75)
  // The dot of a pen of 5 pixels grows with the photo.
  tap([1000, 100])
  // A dot 5 wide would reach only 2.5 from its centre, so ink at a distance of 3 shows that it has
  // grown.
  expect(hasInk([1003, 100])).toBe(true)
})

test('the photos of a read-only contract can be looked at and exported, but not changed', async () => {
  open(markup`<div id="visualInformationDialog"><div id="pnlVisualInformationTool" class="readOnly"></div></div>`)
  await shows(201)
  const ids = ['btnupload', 'btnremove', 'btnpen', 'btnundo', 'btnsave', 'btnexport', 'btnzoomin']
  expect(ids.filter((id) => element(`#${id}`).checkVisibility())).toEqual(['btnexport', 'btnzoomin'])
})

test('closing asks when something would be lost', async () => {
  await openWith('#btnpen')
  tap([20, 20])
  click('.zidAdDialogClose')
  click('#btnVisualInfoStay')
  // Takes back the only change, so the next close goes through without a question.
  click('#btnundo')
  click('.zidAdDialogClose')
  expect(element('dialog')).toBeNull()

  await openWith('#btnremove')
  click('.zidAdDialogClose')
  click('#btnVisualInfoSave')
  await expect.poll(() => element('dialog')).toBeNull()
  expect(saves[0]!.list.map(({ deleted }) => deleted)).toEqual(['true', 'false', 'false'])
})

test('photos that come late are not shown for another part, and a failed list can be asked for again', async () => {
  const late = Promise.withResolvers()
  answers.getVisualInformation = () => late.promise
  open()
  click('.zidAdDialogClose')
  zodInstance.dvnNo = '5010'
  answers.getVisualInformation = outOfOrder
  open()
  await expect.poll(() => element('#btnVisualInfoRetry').hidden).toBe(false)
  // Without waiting for the late reply to be announced, the test would pass even if that reply
  // were shown afterwards.
  const heard = new Promise((resolve) =>
    addEventListener('visualInfoAjaxBridge:onVisualInformationComplete', resolve, { capture: true, once: true }),
  )
  late.resolve({ data: JSON.stringify(photos) })
  await heard
  answers.getVisualInformation = () => ({ data: JSON.stringify([photos[2]]) })
  click('#btnVisualInfoRetry')
  await shows(203)
})

test('a reload that the server orders waits for the part selection to be saved', async () => {
  const updateVehicle = vi.fn()
  Object.assign(zavInstance, { updateVehicle })
  answers.saveVisualInformation = () => ({ reloadFlag: 'true' })
  await openWith('#btnpen')
  await saved()
  expect(updateVehicle).toHaveBeenCalledWith(expect.any(Function), true)
})

test.each([
  ['1,5', '1,5'],
  ['0', ''],
])('a dent measured as %s goes to the dent help, and its marked photo is saved once', async (square, inField) => {
  const calculateBulgeTime = vi.fn()
  Object.assign(zavInstance, { calculateBulgeTime, getBulgeDialogValuesBySoftEdge: (reply: object) => ({ reply }) })
  // Lies outside the dialog and starts with 9, so the empty result for a dent of 0 shows that it
  // was really cleared.
  const field = document.body.appendChild(
    createElement<HTMLInputElement>(markup`<input id="bulgearea_input" value="9">`),
  )
  onTestFinished(() => field.remove())
  // Replaces the usual photos too, so the list starts empty and a save can hold only the marked
  // photo.
  answers = {
    putDentDataFromSoftEdgeToClient: () => JSON.stringify({ square }),
    saveVisualInformation: outOfOrder,
    getCalculationBulgeParameter: () => ({ 'data[timeUnits]': ['AW'] }),
  }
  const tabs = createTabs('visualInformation_SoftEdge_tabs', [
    { id: 'visualInformation_tab', label: 'Photos', content: panel },
    { id: 'softEdge_tab', label: 'Measure', content: markup`<div id="image"></div><div id="softedge-marker"></div>` },
  ])
  open(markup`<div id="visualInformation_softEdge_dialog" style="height: 600px">${tabs}</div>`)
  startTabs(element('#visualInformation_SoftEdge_tabs'))
  chooseFiles('dent.jpg')
  await expect.poll(() => element('#softedge-marker canvas')).not.toBeNull()
  const marks = element('#softedge-marker_hover_hover_canvas')
  // The first two clicks mark a stretch of known length, given as 10 below; the corners then
  // outline the dent.
  fire(marks, 'click', [10, 180])
  fire(marks, 'click', [110, 180])
  for (const place of corners) fire(marks, 'click', place)
  Object.assign(element('#markerLength'), { value: '10' }).dispatchEvent(new Event('input'))
  click('#markerMeasure')
  await expect.poll(() => element('#sumValidMessageBox')?.textContent).toContain('Out of order')
  // The help may be asked only after the photo has been saved, and this save has failed.
  expect(asked).not.toContain('getCalculationBulgeParameter')

  delete answers.saveVisualInformation
  click('#markerMeasure')
  await expect.poll(() => calculateBulgeTime.mock.calls).toEqual([[{ reply: { 'data[timeUnits]': ['AW'] } }]])
  expect([field.value, element('dialog')]).toEqual([inField, null])
  // Measured twice, but one entry: the second attempt must not add the photo again.
  expect(saves[1]!.list).toEqual([newEntry('new_Image.jpg', expect.any(String))])
  const { canvas } = await Sketch.open(addressOf(saves[1]!.list[0]!.data!))
  // The width is that of the chosen file, and the darker green value at a corner shows that the
  // marks were drawn into it.
  expect([canvas.width, pixels(120, 120, 1, canvas)[1]! < 150]).toEqual([300, true])
})
