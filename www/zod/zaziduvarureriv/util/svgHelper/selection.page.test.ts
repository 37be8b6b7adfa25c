/*
 * Plays the selection modes through on a page with real layout, from mouse events to the arguments
 * that the dialog receives. Before each test a viewer gets a drawing, mocked neighbours and the
 * controls of the selection window. The mouse helper sends each event to the topmost element at a
 * point, so what covers a part matters as it does for a user. Results are read back from stroke
 * colours, from the shared layoutData and from the mocked dialog, which opens asynchronously and
 * has to be waited for.
 */
import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import { at, createPanel, drawing, group, prepareGroup, standIn } from '../../../testing/vehicleDrawing.ts'
import '../../css/graphics.css'
import type { QuickSelectionDialog } from '../../dialog/quickSelectionDialog/types.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import { svgHelper, type SvgHelper } from '../svgHelper.ts'

let viewer: SvgHelper
let coordinator: Record<string, Mock>
let dialog: { isQuickSelectionPossible: Mock; showQuickSelection: Mock }

beforeEach(() => {
  coordinator = prepareGroup()
  dialog = { isQuickSelectionPossible: vi.fn(() => true), showQuickSelection: vi.fn() }
  standIn('zod.dialog.quickSelectionDialog', dialog)
  standIn('zod.presenter.graphicToolbar', {})
  viewer = svgHelper.getInstance(createPanel(), vi.fn(), vi.fn(), () => null)
  viewer.initialize(group, drawing)
  // The ids are those that the selection window's code looks up. Absolute positioning keeps the
  // controls from pushing the drawing about, and OK starts disabled, as it does when nothing is
  // chosen.
  document.body.insertAdjacentHTML(
    'beforeend',
    `<div style="position: absolute; top: 900px"><select id="vorAzUveectionRc"><option>E</option><option>I</option></select>
    <button id="vorAzUveectionLeft" data-checked="0"></button><button id="vorAzUveectionRight" data-checked="0"></button>
    <button id="vorAzUveectionSingle" data-checked="0"></button><button id="vorAzUveectionOk" disabled data-disabled="1"></button></div>`,
  )
})
// The selection mode is shared by the whole page, so a viewer left running would reach into the
// next test.
afterEach(() => viewer.cleanup())

const control = <Type extends HTMLElement = HTMLButtonElement>(name: string) =>
  document.getElementById(`vorAzUveection${name}`) as Type
const isDisabled = (name: string) => control(name).matches(':disabled')

/**
 * Takes its target from elementFromPoint, so the place must lie inside the visible window; outside
 * it there is no element to dispatch to. The event bubbles, which lets listeners on elements
 * further up hear it.
 */
function mouse(type: string, x: number, y: number, options: MouseEventInit = {}): void {
  const place = at(x, y)
  const target = document.elementFromPoint(place.clientX, place.clientY)!
  target.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, ...place, ...options }))
}
const click = (x: number, y: number, options?: MouseEventInit) => {
  mouse('mousedown', x, y, options)
  mouse('mouseup', x, y, options)
}
/**
 * Finds chosen parts by the stroke colour of their outlines and shortens the id to its polygon:
 * characters 9 to 11 of ZAVID_001101_selection are 101.
 */
const marked = () => [...document.querySelectorAll('[stroke="#AA3300"]')].map(({ id }) => id.slice(9, 12))
const names = (entries: { dvn: number }[]) => entries.map(({ dvn }) => dvn)

/** The arguments with which the dialog opens. */
async function handedOver(): Promise<Parameters<QuickSelectionDialog['showQuickSelection']>> {
  // The dialog's module is loaded through a promise, so the call comes some time after the click
  // that ends the selection.
  await vi.waitFor(() => expect(dialog.showQuickSelection).toHaveBeenCalled())
  return dialog.showQuickSelection.mock.calls[0] as never
}

test('two clicks make a rectangle, whose parts go to the quick selection', async () => {
  viewer.startSquareSelection()
  expect(layoutData.selectionMode).toBe('square')
  control<HTMLSelectElement>('Rc').value = 'I'
  click(90, 90)
  expect(isDisabled('Rc')).toBe(true)
  mouse('mousemove', 420, 220)
  // The outline has coordinates of its own, 500 further right and 250 further down than the
  // test's: 90,90 becomes 590,340 and 420,220 becomes 920,470. The first corner is repeated at the
  // end to close the shape.
  expect(document.querySelector('#selectionPolygon')!.getAttribute('points')).toBe(
    '590,340 920,340 920,470 590,470 590,340 ',
  )
  click(420, 220)
  expect(marked()).toEqual(['101', '102'])
  const [shown, entries, type, opening] = await handedOver()
  expect([shown, names(entries as []), type]).toEqual([group, [21, 11], 'multi'])
  expect(opening).toMatchObject({ rc: 'I', left: false, right: false, single: false })

  // Marks and mode last until the dialog reports its end; this callback is what closes the
  // selection.
  opening!.endCallback!()
  expect(marked()).toEqual([])
  expect(layoutData.selectionMode).toBeNull()
  expect(document.querySelector('#selectionPolygon')).toBeNull()
})

test('every corner is in sight as soon as it is set, since a finger draws no line to the next one', () => {
  viewer.startPolygonSelection()
  const size = () => {
    const { width, height } = document.querySelector('#selectionPolygon')!.getBoundingClientRect()
    return [width, height].map(Math.round)
  }
  // Goes straight to the viewer without a mousemove, as with a finger. One corner alone must still
  // show as a mark of 8 by 8 pixels; from the second on, the size is the span of the corners, here
  // 300 - 200 by 350 - 300.
  viewer.click(200, 300)
  expect(size()).toEqual([8, 8])
  viewer.click(300, 350)
  expect(size()).toEqual([100, 50])
  viewer.click(250, 400)
  expect(size()).toEqual([100, 100])
})

test('the outline stands over the drawing, also when it is zoomed and scrolled', () => {
  viewer.startSquareSelection()
  for (let step = 0; step < 4; step += 1) viewer.zoomIn(100, 300)
  const corner = viewer.createSvgPoint(300, 300, true)
  viewer.addSelectionPoint(corner)
  viewer.showCurrentSelection(500, 400)
  viewer.element.scrollBy(37, 21)
  viewer.adjustSvgSelElementPos()
  const { left, top, width, height } = document.querySelector('#selectionPolygon')!.getBoundingClientRect()
  // The far corner is at 500,400 on the screen: 263 + 200 and 279 + 100 give 463,379, which is
  // that point less the scrolling by 37 and 21.
  expect([left, top, width, height].map(Math.round)).toEqual([263, 279, 200, 100])
  expect(viewer.element.scrollWidth).toBe(Math.round(viewer.imgWidth))
})

test('a rectangle can be drawn in one go', async () => {
  viewer.startSquareSelection()
  mouse('mousedown', 480, 80)
  // Only one reading of the clock gives Infinity; later ones get the real time again.
  vi.spyOn(performance, 'now').mockReturnValueOnce(Infinity)
  mouse('mousemove', 620, 220)
  mouse('mouseup', 620, 220)
  expect(names((await handedOver())[1] as [])).toEqual([51, 41])
})

test('a polygon is closed at its first corner or with OK, and not by a double tap on one of the first two', async () => {
  viewer.startPolygonSelection()
  click(290, 90)
  // The repeated clicks must add no corner. After four clicks there are only two corners, too few
  // for an area, so OK stays disabled until the third.
  click(290, 90)
  click(410, 90)
  click(410, 90)
  expect(isDisabled('Ok')).toBe(true)
  click(410, 210)
  expect(isDisabled('Ok')).toBe(false)
  click(290, 210)
  // Lies 3 and 4 units off the first corner, a distance of 5, which is near enough to close the
  // polygon instead of adding a corner.
  click(293, 94)
  expect(names((await handedOver())[1] as [])).toEqual([21])
  // Further clicks while the dialog opens change nothing.
  click(100, 400)
  // Four corners and the point that closes the polygon; the click at 100,400 has added nothing.
  expect(viewer.selectionPoints).toHaveLength(5)
  viewer.closeSelection()

  viewer.startPolygonSelection()
  for (const [x, y] of [
    [90, 90],
    [210, 90],
    [150, 290],
  ] as const)
    click(x, y)
  // Three corners are enough for OK, which closes the polygon without a click on the first one.
  viewer.endSelection()
  await vi.waitFor(() => expect(dialog.showQuickSelection).toHaveBeenCalledTimes(2))
  expect(names(dialog.showQuickSelection.mock.calls[1]![1])).toEqual([11])
})

test('a finger closes a polygon near its first corner, however small the drawing is shown', async () => {
  // Tells the page that a finger is in use. The last point below is 15 units off the first corner
  // in both directions, about 21 in all, and still has to close the polygon.
  window.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'touch' }))
  viewer.startPolygonSelection()
  for (const [x, y] of [
    [90, 90],
    [210, 90],
    [150, 290],
    [105, 75],
  ] as const) {
    const { clientX, clientY } = at(x, y)
    viewer.click(clientX, clientY)
  }
  // The kind of pointer was announced to the window and not to this viewer, so the mouse is
  // announced again for the tests that follow.
  window.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'mouse' }))
  expect(names((await handedOver())[1] as [])).toEqual([11])
})

test('an area without parts ends the selection with a word, the same button twice too, another one changes the mode', () => {
  const showMessage = vi.fn()
  standIn('zod.util.dialogHelper', { showMessage })
  viewer.startSquareSelection()
  click(10, 10)
  click(50, 50)
  expect(layoutData.selectionMode).toBeNull()
  expect(showMessage).toHaveBeenCalledOnce()
  // Starting another mode closes the running one and goes on, while starting the same mode again
  // only closes it. The cursor attributes of the parts show the difference: they are gone while an
  // area is being drawn and back afterwards.
  viewer.startSquareSelection()
  viewer.startPolygonSelection()
  expect(layoutData.selectionMode).toBe('poly')
  expect(viewer.$svgElement!.querySelector('[cursor]')).toBeNull()
  viewer.startPolygonSelection()
  expect(layoutData.selectionMode).toBeNull()
  expect(viewer.$svgElement!.querySelector('[cursor]')).not.toBeNull()
  expect(dialog.showQuickSelection).not.toHaveBeenCalled()
})

test('parts are chosen one after the other, and taken out again by a second click', async () => {
  // The click with Ctrl only switches the mode on; the part under it isn't chosen until the next
  // click.
  click(350, 150, { ctrlKey: true })
  expect(layoutData.selectionMode).toBe('multi')
  expect(marked()).toEqual([])
  click(350, 150)
  expect([marked(), isDisabled('Ok'), isDisabled('Left')]).toEqual([['102'], false, true])
  click(510, 190)
  click(510, 190)
  // Taking a part out brings back the style saved when it was marked, which for this outline is
  // invisible.
  expect(document.querySelector('#ZAVID_001105_selection')!.getAttribute('stroke-opacity')).toBe('0')
  click(350, 150)
  expect([marked(), isDisabled('Ok'), isDisabled('Left')]).toEqual([[], true, false])

  click(560, 160)
  // When quick selection can't handle the entries, they go to the extended part selection of the
  // coordinator instead.
  dialog.isQuickSelectionPossible.mockReturnValue(false)
  viewer.endSelection()
  await vi.waitFor(() => expect(coordinator.showExtendedPartSelectionWithEntries).toHaveBeenCalled())
  const [type, shown, entries] = coordinator.showExtendedPartSelectionWithEntries!.mock.calls[0]!
  expect([type, shown, names(entries)]).toEqual([null, group, [41, 51]])
})

test('positions that were added in the dialog stay marked when it closes', () => {
  viewer.startMultipleSelection()
  click(350, 150)
  // Position 21 belongs to polygon 102, which is marked as chosen at this moment. Closing must not
  // bring back the plain look from before the click but show the highlight of the new position.
  positionsData.initializeData({ allPositions: [{ type: 1, processNumber: 21, repairCode: 'E' }] })
  viewer.updateHighlights()
  viewer.closeSelection()
  expect(document.querySelector('#ZAVID_001102_selection')!.getAttribute('stroke')).toBe('#1122ff')
})

test('sides and code of the window limit the choice', () => {
  viewer.startMultipleSelection()
  // With only the left side on, entries with a second DVN are the ones that count. Polygon 101 has
  // 11 and 12, while 102 has just 21 and drops out.
  control('Left').dataset.checked = '1'
  viewer.updateSelectableParts()
  expect(viewer.selectablePositions).toEqual(['101'])
  expect(layoutData.quickSelLeft).toBe(true)
  const mask = document.querySelector(`#selectablePartsMask${group}`)!
  // White parts of a mask let the overlay show and black parts hide it, so the overlay covers what
  // can't be chosen.
  expect(mask.querySelector('#ZAVID_001101_selectableParts')!.getAttribute('fill')).toBe('black')
  expect(mask.querySelector('#ZAVID_001102_selectableParts')!.getAttribute('fill')).toBe('white')
  // The click on 102 has no effect, as it isn't among the selectable polygons.
  click(350, 150)
  click(150, 150)
  expect(marked()).toEqual(['101'])

  control('Left').dataset.checked = '0'
  viewer.updateSelectableParts()
  // With no side on there is no limit at all, which is null and not an empty list.
  expect(viewer.selectablePositions).toBeNull()
  expect(mask.querySelector('[id]')).toBeNull()
})

test('an image goes to the chosen parts, once each', async () => {
  viewer.startMultipleImgSelection(33)
  expect(layoutData.selectionImgId).toBe(33)
  click(150, 150)
  click(350, 150)
  viewer.endSelection()
  const [shown, entries, type, opening] = await handedOver()
  // The image id takes the place of the repair code, and no group is passed.
  expect([shown, type, opening!.rc, opening!.single]).toEqual([null, 'img', 33, true])
  expect(entries).toEqual([
    { dvn: 11, dvn2: 12, desc: 'Wing left@Wing right', rcsLeft: ['img'], rcsRight: ['img'] },
    { dvn: 21, dvn2: undefined, desc: 'Part 21', rcsLeft: ['img'], rcsRight: ['img'] },
  ])
})

test('only the drawing that a selection was started on takes part in it', () => {
  const panel = document.createElement('div')
  document.body.append(panel)
  const other = svgHelper.getInstance(panel, vi.fn(), vi.fn(), () => null)
  other.initialize(10_000, drawing)
  viewer.startMultipleSelection()
  // The mode is set for the page, yet a drawing that didn't start it sees none.
  expect(other.getCurrentSelectionMode()).toBeNull()
  click(150, 150)
  // Starting here closes the selection of the first drawing and clears its mark before the new
  // mode begins.
  other.startSquareSelection()
  expect([viewer.getCurrentSelectionMode(), other.getCurrentSelectionMode()]).toEqual([null, 'square'])
  expect(marked()).toEqual([])
  other.cleanup()
  expect(layoutData.selectionMode).toBeNull()
})
