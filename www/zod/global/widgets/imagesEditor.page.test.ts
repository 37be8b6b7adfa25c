/*
 * Drives the whole images editor in a browser: `open` mounts it with one blank picture and a
 * mocked `onSave`, and the tests then draw with mouse events sent to the canvas. Results are read
 * from the canvas objects, the list of pictures and the calls that the mocks received. Expected
 * coordinates count from the canvas's top left corner and rest on the default picture of 200 by
 * 100.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { imagesEditor, type EditorOptions, type ImagesEditor } from './imagesEditor.ts'
import { arrowOutline, type DynamicPolyline } from './imagesEditor/shapes.ts'

function picture(width = 200, height = 100): string {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  return canvas.toDataURL()
}

const find = <Found extends HTMLElement = HTMLElement>(selector: string) => document.querySelector<Found>(selector)!
const choose = (type: string) => find(`[data-type="${type}"]`).click()
const listed = () => [...document.querySelectorAll<HTMLElement>('.imagesEditor li')].map(({ dataset }) => dataset.id)
const sizeOf = ({ workbench: { canvas } }: ImagesEditor) => [canvas.width, canvas.height]

/**
 * The notice appears some time after the action that causes it, hence the poll. Button 0 goes on
 * without saving, button 1 saves first.
 */
async function answer(place: 0 | 1 | 2): Promise<void> {
  const buttons = () => document.querySelectorAll<HTMLElement>('dialog:has(.imagesEditorNotice) footer button')
  await expect.poll(() => buttons().length).toBe(3)
  buttons()[place]!.click()
}

async function open(options: Partial<EditorOptions> = {}) {
  const host = document.body.appendChild(Object.assign(document.createElement('div'), { style: 'height: 700px' }))
  // Plays the server: a copy or a picture without an id gets id 9, any other keeps its own.
  const onSave = vi.fn<NonNullable<EditorOptions['onSave']>>(async ({ id }, _blob, asCopy) => ({
    id: asCopy || !id ? 9 : id,
  }))
  const images = { 1: { id: 1, name: 'my.photo.png', fullSize: picture() } }
  const editor = imagesEditor(host, { images, onSave, ...options })
  // Registered before the wait below, so that a picture that never loads still leaves a clean page
  // for the next test.
  onTestFinished(() => {
    editor.destroy()
    document.body.replaceChildren()
  })
  await expect.poll(() => editor.workbench.hasPicture).toBe(true)
  const { canvas } = editor.workbench

  /** Presses at the first point and lets go at the last. */
  function drag(...points: [number, number][]): void {
    // Mouse events carry window coordinates, so the canvas's place is added to each point. A
    // single point gives a press and release without a move, which is a click.
    const { left, top } = canvas.upperCanvasEl.getBoundingClientRect()
    const send = (type: string, [x, y]: [number, number]) =>
      canvas.upperCanvasEl.dispatchEvent(new MouseEvent(type, { clientX: left + x, clientY: top + y, bubbles: true }))
    send('mousedown', points[0]!)
    for (const point of points.slice(1)) send('mousemove', point)
    send('mouseup', points.at(-1)!)
  }
  function draw(tool: string, ...points: [number, number][]): void {
    choose(tool)
    drag(...points)
  }
  const scribble = () => draw('rect', [10, 10], [50, 50])
  return { editor, canvas, onSave, drag, draw, scribble }
}

/**
 * A precision of -0.4 allows a difference below 10^0.4 / 2, about 1.26 pixels.
 */
const near = (values: Record<string, number>) =>
  Object.fromEntries(Object.entries(values).map(([name, value]) => [name, expect.closeTo(value, -0.4)]))

// For a size of 20 the head starts 20 before the end, at 90, and reaches 20 to either side, from
// -10 to 30. The shaft is 10 wide, from 5 to 15.
test('an arrow’s tip lies 5 beyond its end', () => {
  const outline = arrowOutline([10, 10, 10, 110], 20).map(({ x, y }) => `${Math.round(x)} ${Math.round(y)}`)
  expect(outline).toEqual(['10 10', '5 10', '5 90', '-10 90', '10 115', '30 90', '15 90', '15 10', '10 10'])
})

// Dragging to the left or out of the picture still gives a positive width: from 50 to -20 is 70.
// The circle's radius is half the length of the drag, 30 across and 40 down, so 50 / 2. Text goes
// where the drag ends.
test.each<[string, [number, number], Record<string, number>]>([
  ['rect', [20, 80], { left: 20, top: 50, width: 30, height: 30 }],
  ['triangle', [-20, 80], { left: -20, width: 70 }],
  ['circle', [80, 90], { left: 50, top: 50, radius: 25 }],
  ['text', [60, 20], { left: 60, top: 20, fontSize: 30 }],
])('a drag with %s from 50, 50 to %o', async (tool, end, expected) => {
  const { editor, canvas, draw } = await open()
  draw(tool, [50, 50], end)
  expect(canvas.getObjects()).toMatchObject([near(expected)])
  expect(editor.options.images[1]!.modified).toBe(true)
})

test('lines and letters grow with a large photo, so that they can be seen on it', async () => {
  const { canvas, draw, scribble } = await open({ images: { 1: { id: 1, fullSize: picture(3600, 600) } } })
  scribble()
  draw('text', [80, 20])
  choose('custom')
  // The brush is no canvas object, but must be as wide as the rectangle's line as soon as its tool
  // is chosen.
  expect([...canvas.getObjects(), canvas.freeDrawingBrush]).toMatchObject([
    { strokeWidth: 9 },
    { fontSize: 90 },
    { width: 9 },
  ])
})

test('a polygon ends at a click near one of its points; another tool ends it as it is', async () => {
  const { canvas, drag, draw } = await open()
  draw('polygon', [10, 10])
  drag([90, 10])
  drag([90, 60])
  // About 4 pixels from the first point, which is near enough to close the shape: the fourth point
  // becomes the first one again instead of 13, 13.
  drag([13, 13])
  const { points } = canvas.getObjects()[0] as DynamicPolyline
  expect([points.length, points[3]]).toEqual([4, points[0]])
  drag([150, 50])
  draw('arrow', [120, 20], [180, 20])
  // The closed polygon, the one that the arrow tool ended after a single click, and the arrow.
  expect(canvas.getObjects()).toHaveLength(3)
})

test('a crop takes the frame as it is sized, inside the picture, and can be undone with all before it', async () => {
  const { editor, canvas, draw, drag, scribble } = await open()
  const confirm = () => find('[name="validate"][value="true"]').click()
  scribble()
  // A mere click makes no frame, so confirming it must leave the size alone and add no step to
  // undo.
  draw('crop', [20, 20])
  confirm()
  expect(sizeOf(editor)).toEqual([200, 100])
  drag([20, 20], [60, 70])
  // The frame of 40 by 50 becomes 80 by 100. From 20 down it would end at 120, so the picture's
  // edge at 100 cuts its height to 80.
  canvas.getActiveObject()!.set({ scaleX: 2, scaleY: 2 })
  confirm()
  const [width, height] = sizeOf(editor)
  expect({ width, height, shapes: canvas.size() }).toEqual({ ...near({ width: 80, height: 80 }), shapes: 0 })
  // Each step gives the width and the number of shapes. The first undo reverts the crop and brings
  // the rectangle back, the second removes the rectangle, the third finds nothing left, and redo
  // draws it again.
  const steps = ['undo', 'undo', 'undo', 'redo'].map((step) => (choose(step), [canvas.width, canvas.size()]))
  expect(steps.join(' ')).toBe('200,1 200,0 200,0 200,1')
  expect(canvas.getObjects()).toMatchObject([near({ left: 10, top: 10, width: 40 })])
})

test('only a change or a copy is saved, once for a double tap, and the copy becomes the current picture', async () => {
  const { editor, onSave, scribble } = await open()
  expect(find('.imagesEditor > aside').hidden).toBe(true)
  // Nothing is drawn yet, so this must not reach `onSave`; the two calls expected below come from
  // the double save and the copy.
  await editor.save()
  scribble()
  await Promise.all([editor.save(), editor.save()])
  await editor.save(true)
  expect(onSave.mock.calls).toMatchObject([
    [{ id: 1, name: 'my.photo.jpg' }, { type: 'image/jpeg' }, false],
    [{ id: 1, name: 'my.photo.copy.jpg' }, { type: 'image/jpeg' }, true],
  ])
  // The picture travels as the blob, so its data URL must not be sent a second time with the
  // record.
  expect(onSave.mock.calls[0]![0]).not.toHaveProperty('fullSize')
  expect([editor.options.currentImageIndex, listed()]).toEqual([9, ['1', '9']])
})

test('an added picture is sent without an id, also when nothing is drawn on it', async () => {
  const { editor, onSave } = await open({ isAddAllowed: true })
  await editor.load({ name: 'scan', fullSize: picture() })
  // Until it is saved, the new picture is listed under -1; the id from `onSave` then takes that
  // place.
  expect(listed()).toEqual(['1', '-1'])
  await editor.save()
  expect(onSave.mock.calls[0]![0]).toEqual({ name: 'scan.jpg', modified: false })
  expect(listed()).toEqual(['1', '9'])
})

test('the dialog closes only when its drawing is saved or given up', async () => {
  const { editor, canvas, onSave, scribble } = await open({ dialog: { autoDestroy: true } })
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  onTestFinished(() => logged.mockRestore())
  // Only the first save fails. It must be logged and leave the dialog open with its drawing, so
  // that a second try can succeed.
  onSave.mockRejectedValueOnce(new Error('No connection'))
  scribble()
  find('.zidAdDialogClose').click()
  await answer(1)
  await expect.poll(() => logged.mock.calls.length).toBe(1)
  find('.zidAdDialogClose').click()
  // The editor's own dialog and the notice above it; Escape closes just the notice and keeps the
  // drawing.
  await expect.poll(() => document.querySelectorAll('dialog').length).toBe(2)
  await userEvent.keyboard('{Escape}')
  await expect.poll(() => document.querySelectorAll('dialog').length).toBe(1)
  expect([editor.initialized, canvas.size()]).toEqual([true, 1])
  find('.zidAdDialogClose').click()
  await answer(1)
  await expect.poll(() => document.querySelector('dialog')).toBeNull()
  expect([editor.initialized, onSave.mock.calls.length]).toEqual([false, 2])
})

test('a group is fetched once, and a deleted picture doesn’t return with it', async () => {
  const onGroupLoad = vi.fn(async () => [5, 6].map((id) => ({ id, groupId: 2, fullSize: picture() })))
  const onDelete = vi.fn(async () => {})
  const { editor, onSave, scribble } = await open({ groups: [{ id: 2, name: 'Doors' }], onGroupLoad, onDelete })
  scribble()
  // The change of group waits for the answer about the unsaved drawing, so both must run together;
  // awaiting `option` first would never end.
  await Promise.all([editor.option('groupId', '2'), answer(0)])
  await editor.option('currentImageIndex', 5)
  await editor.remove()
  await editor.option('groupId', '')
  // The group was first chosen as the text "2" and now as a number, but must count as the same one
  // and not be fetched again.
  await editor.option('groupId', 2)
  expect(listed()).toEqual(['6'])
  expect([onGroupLoad, onDelete, onSave].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0])
})

test('a picture that comes late is not shown, and one that never comes is not saved over', async () => {
  const late = Promise.withResolvers<{ fullSize: string }>()
  const onImageLoad = vi.fn(({ id }) => (id === 2 ? late.promise : Promise.reject(new Error('Gone'))))
  const { editor } = await open({ onImageLoad })
  const loading = editor.load({ id: 2 })
  await expect.poll(() => onImageLoad.mock.calls.length).toBe(1)
  // Picture 1 is chosen while 2 is still on its way, so the late 30 by 30 picture must not replace
  // it on the canvas.
  await editor.option('currentImageIndex', 1)
  late.resolve({ fullSize: picture(30, 30) })
  await loading
  expect(sizeOf(editor)).toEqual([200, 100])
  await expect(editor.load({ id: 3 })).rejects.toThrow('Cannot load fullSize image for id: 3')
  // After the failed load even a copy is refused, as there is no picture to save.
  await expect(editor.save(true)).rejects.toThrow('no picture')
})
