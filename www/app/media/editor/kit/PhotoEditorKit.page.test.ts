/*
 * Tests the photo editor in a browser the way it is used: buttons are tapped by name, the picture
 * is dragged over, and single pixels of the exported image are compared. `showKit` mounts the
 * editor on a drawn photo of 1600 by 1200 and returns `exported`, which makes a new export at each
 * call. `drag` counts in shares of the shown picture, so 0.75 of both sides is the pixel (1200,
 * 900) of an uncropped export.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { defineComponent, h, shallowRef } from 'vue'
import { showPage, type TestPage } from '../../../testing/showPage.ts'
import { loadPhoto } from '../loadPhoto.ts'
import { newCanvas } from './darkroom.ts'
import type { History } from './history.ts'
import type { Edits } from './photoCanvas.ts'
import PhotoEditorKit from './PhotoEditorKit.vue'
import { readHistory, storeHistory } from './storedHistory.ts'

/**
 * Set by `showKit` and read by `drag`, so a test has to show the kit before it drags.
 */
let page: TestPage
afterEach(() => page.close())

const [green, grey, red] = ['0,128,0', '128,128,128', '229,35,27']

/** Larger than its preview; grey, with a green quarter at the top left. */
async function showKit(history?: History<Edits>) {
  const paper = newCanvas({ width: 1600, height: 1200 })
  paper.fillStyle = 'grey'
  paper.fillRect(0, 0, 1600, 1200)
  paper.fillStyle = 'green'
  paper.fillRect(0, 0, 800, 600)
  const photo = await loadPhoto(paper.canvas.toDataURL())
  const kit = shallowRef<InstanceType<typeof PhotoEditorKit>>()
  const onStep = vi.fn()
  page = await showPage(
    defineComponent(() => () => h(PhotoEditorKit, { ref: kit, photo, history, onStep, style: 'height: 700px' })),
  )
  // `drag` reckons with the size on the screen, so the canvas must have been laid out first.
  await expect.poll(() => page.root.querySelector('canvas')!.clientWidth).toBeGreaterThan(400)

  async function exported() {
    const picture = await loadPhoto(kit.value!.export('image/png'))
    const pixels = newCanvas(picture)
    pixels.drawImage(picture, 0, 0)
    // Drops the alpha value and joins the rest with commas, the form of the colours above.
    const at = (x: number, y: number) => pixels.getImageData(x, y, 1, 1).data.slice(0, 3).join()
    return { size: [picture.width, picture.height], at }
  }
  return { exported, onStep, kit: kit.value! }
}

async function tap(...names: string[]): Promise<void> {
  // One after the other, since a tap may bring up the button for the next. A name given twice is
  // tapped twice.
  for (const name of names) await screen.getByRole('button', { name, exact: true }).click()
}

/** From one place to another, each as shares of the shown picture. */
async function drag(from: [number, number], to: [number, number]): Promise<void> {
  const shown = page.root.querySelector('.photo-kit__photo')!
  const place = ([x, y]: [number, number]) => ({ x: x * shown.clientWidth, y: y * shown.clientHeight })
  await userEvent.dragAndDrop(shown, shown, { sourcePosition: place(from), targetPosition: place(to), force: true })
}

test('a stroke stays on its spot of the photo when that is cropped and turned, and each step can be undone', async () => {
  const { exported } = await showKit()
  await tap('Draw', 'Thick')
  // Runs from (960, 900) to (1440, 900) in the photo and so crosses (1200, 900).
  await drag([0.6, 0.75], [0.9, 0.75])
  expect((await exported()).at(1200, 900)).toBe(red)

  await tap('Crop')
  // Pulls the top left corner inwards by a quarter of each side, which leaves 1200 by 900 with its
  // origin at (400, 300).
  await drag([0.01, 0.01], [0.26, 0.26])
  await tap('Turn right')
  const turned = await exported()
  // A precision of -1 allows a difference of less than 5 pixels, as a drag does not hit exactly.
  expect(turned.size).toEqual([expect.closeTo(900, -1), expect.closeTo(1200, -1)])
  // The stroke's (1200, 900) is (800, 600) after the crop. Turning right makes (x, y) into (900 -
  // y, x), so it lands on (300, 800). In the same way (850, 50) comes from (450, 350) in the green
  // quarter, and (50, 50) from (450, 1150) in the grey.
  expect([turned.at(300, 800), turned.at(850, 50), turned.at(50, 50)]).toEqual([red, green, grey])

  // Takes back the turn and the crop, and the stroke is still there; the next undo removes that
  // too.
  await tap('Undo', 'Undo')
  const whole = await exported()
  expect([whole.size, whole.at(1200, 900)]).toEqual([[1600, 1200], red])
  await tap('Undo')
  expect((await exported()).at(1200, 900)).toBe(grey)
  await tap('Redo')
  expect((await exported()).at(1200, 900)).toBe(red)
})

test('a bar covers the place to which it is dragged, and no handle gets into the picture', async () => {
  const { exported } = await showKit()
  await tap('Shapes', 'Covering bar', 'Black')
  await drag([0.5, 0.4], [0.75, 0.75])
  const { at } = await exported()
  expect([at(1200, 900), at(850, 480)]).toEqual(['0,0,0', grey])
  // Looks at 150 pixels above the bar, from y = 840 up to 691. A handle drawn into the export
  // there would add a second colour to the set.
  expect(new Set(Array.from({ length: 150 }, (_, step) => at(1200, 840 - step)))).toEqual(new Set([grey]))
  await tap('Remove')
  expect((await exported()).at(1200, 900)).toBe(grey)
})

test('a text is on the photo as soon as it is typed, and is one step', async () => {
  const { exported, onStep } = await showKit()
  await tap('Text')
  expect(onStep).not.toHaveBeenCalled()
  await userEvent.type(screen.getByRole('textbox'), 'a     b')
  expect(onStep).toHaveBeenCalled()
  expect((await exported()).at(800, 480)).toBe(red)
  // Seven characters were typed one by one, yet a single undo empties the field.
  await tap('Undo')
  expect((await exported()).at(810, 480)).toBe(grey)
  await expect.element(screen.getByRole('textbox')).toHaveValue('')
})

test('light shows on the screen and in the export, which has the type asked for', async () => {
  const { exported, kit } = await showKit()
  await tap('Light', 'More', 'More')
  expect((await exported()).at(1200, 900)).toBe('148,148,148')
  const shown = page.root.querySelector('canvas')!
  // Near the top right corner, where the photo is grey. Polled, as the screen may be drawn later
  // than the export.
  await expect.poll(() => shown.getContext('2d')!.getImageData(shown.width - 9, 9, 1, 1).data[0]).toBe(148)
  expect(kit.export('image/jpeg')).toMatch(/^data:image\/jpeg;base64,/)
  await tap('Filter', 'Black and white')
  // The back references ask for three equal channels. The pixel lies in the green quarter, where
  // they differ without the filter.
  expect((await exported()).at(100, 100)).toMatch(/^(\d+),\1,\1$/)
})

test('stored steps look the same and can be taken back', async () => {
  const { exported, onStep } = await showKit()
  await tap('Draw', 'Thick')
  await drag([0.6, 0.75], [0.9, 0.75])
  await tap('Text')
  await userEvent.fill(page.root.querySelector('input')!, 'Dent')
  await tap('Crop', 'Turn right')
  const before = await exported()
  // The history as it was handed out at the last step, here the turn.
  const history = onStep.mock.lastCall![0] as History<Edits>
  const text = storeHistory(history)
  page.close()

  // Only the text outlives the first editor, so whatever the second one shows was read from it.
  // `showKit` also sets `page` anew, and `afterEach` closes that one.
  const again = await showKit(await readHistory(text))
  const after = await again.exported()
  const places = [300, 450, 600, 750, 900, 1050].flatMap((x) => [400, 800, 1200].map((y) => [x, y] as const))
  expect(places.map(([x, y]) => after.at(x, y))).toEqual(places.map(([x, y]) => before.at(x, y)))
  // Makes sure that the stroke is among the 18 places; two plain grey pictures would be equal as
  // well.
  expect(new Set(places.map(([x, y]) => after.at(x, y)))).toContain(red)
  // Takes back the turn and the text, which leaves the stroke in an uncropped and unturned photo.
  await tap('Undo', 'Undo')
  expect((await again.exported()).at(1200, 900)).toBe(red)
  await tap('Undo')
  expect((await again.exported()).at(1200, 900)).toBe(grey)
})
