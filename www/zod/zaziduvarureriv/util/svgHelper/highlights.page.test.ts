/*
 * Drives a whole viewer on a page and reads the result from the DOM, including text boxes and
 * computed styles that need real layout. Each test starts with a prepared group and a new viewer,
 * usually calls initialize() with a drawing, then replaces the positions and looks at the marks.
 * Time is faked, so blinking and delayed work advance only when a test says so.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createPanel, drawing, group, prepareGroup } from '../../../testing/vehicleDrawing.ts'
import '../../css/graphics.css'
import { inputTypes } from '../../enum/inputTypes.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { svgHelper, type SvgHelper } from '../svgHelper.ts'

let viewer: SvgHelper
// The clock is faked before the viewer exists, so that no timer of the viewer can start on the
// real one.
beforeEach(() => {
  vi.useFakeTimers()
  prepareGroup()
  viewer = svgHelper.getInstance(createPanel(), vi.fn(), vi.fn(), () => null)
})
// The viewer is cleaned up while the fake clock is still in place, so any timers it clears are
// looked up where they were set.
afterEach(() => {
  viewer.cleanup()
  vi.useRealTimers()
})

/**
 * The process number is matched with the DVNs of the index. `more` is spread last and can override
 * any default.
 */
const position = (processNumber: number, more: Partial<RepairPosition> = {}): RepairPosition => ({
  type: inputTypes.GRAPHICAL,
  processNumber,
  repairCode: 'E',
  constructionGroupKey: group,
  ...more,
})
/**
 * The list is the complete new state and not an addition, so a call without arguments leaves no
 * positions.
 */
const setPositions = (...allPositions: RepairPosition[]) => {
  positionsData.initializeData({ allPositions })
  viewer.updateHighlights()
}
/**
 * Takes the id without its start: "001101_selection" belongs to polygon 101, the last three of the
 * six digits. A missing attribute shows up as an empty piece of the joined text.
 */
const outline = (id: string) => {
  const element = document.querySelector(`#ZAVID_${id}`)!
  return ['data-selection', 'stroke', 'stroke-width', 'stroke-opacity']
    .map((name) => element.getAttribute(name))
    .join(' ')
}

test('the marks follow the positions', () => {
  viewer.initialize(group, drawing)
  setPositions(position(11), position(12), position(61))
  expect(outline('001101_selection')).toBe('B #1122ff .5 1')
  // Of a part with a cut-out only the borders are marked.
  expect(outline('001106_selectionPath')).toBe('S #1122ff .5 1')
  // The ordinary outline of the part with a cut-out stays transparent, as it would also show the
  // line that leads to the inner border.
  expect(document.querySelector('#ZAVID_001106_selection')!.getAttribute('stroke-opacity')).toBe('0')
  setPositions(position(11))
  // DVN 11 is the left side of the pair in polygon 101, so dropping 12 turns "B" into "L".
  expect(outline('001101_selection')).toBe('L #00dd00 .5 1')
  setPositions()
  // The leading space is the empty state: the outline stays in the drawing but is fully
  // transparent.
  expect(outline('001101_selection')).toBe(' #000000 0.12 0')
  expect(viewer.highlightedPositions).toEqual({})
})

test('a mark is wide enough to be seen, however small the drawing is shown', () => {
  viewer.initialize(group, drawing)
  setPositions(position(11))
  const width = () => {
    const mark = document.querySelector('#ZAVID_001101_selection')!
    // The computed width is in drawing units; multiplied by the pixels per unit it gives the width
    // on the screen.
    return Number.parseFloat(getComputedStyle(mark).strokeWidth) * (viewer.imgWidth / viewer.svgWidth)
  }
  expect(width()).toBeCloseTo(2)
  for (let step = 0; step < 8; step += 1) viewer.zoomOut()
  // Timers that zooming may have started within this second have run before the width is measured
  // again.
  vi.advanceTimersByTime(1000)
  expect(viewer.imgWidth).toBe(200)
  expect(width()).toBeCloseTo(2)
})

test('hail is drawn dashed in a hail drawing, other positions narrow', () => {
  const index = { 101: [{ dvn: 11, dvn2: 12 }], 102: [{ dvn: 21 }] }
  selectablePartsData.addLocationData({ 10_000: index }, { 10_000: { 11: ['101'], 12: ['101'], 21: ['102'] } })
  viewer.initialize(10_000, drawing)
  const hail = { type: inputTypes.HAIL_DAMAGE, repairCode: 'I', constructionGroupKey: 0 }
  // Only DVN 11 has hail, and a hail drawing names that side with "HL" where an ordinary one would
  // give "B". The hail position counts although its construction group key is 0.
  setPositions(position(11, hail), position(12), position(21))
  expect(outline('001101_selection')).toBe('HL #00ff00 .5 1')
  expect(document.querySelector('#ZAVID_001101_selection')!.getAttribute('stroke-dasharray')).toBe('3,2')
  expect(outline('001102_selection')).toBe('S #1122ff 0.15 1')
})

test('a position marks the polygon that it was made in, and all once the drawing lacks that polygon', () => {
  // DVN 21 now lies in two polygons. Both lookups are extended before initialize(), one from DVN
  // to polygons and one from polygon to entries.
  selectablePartsData.positionsByGroup[group]![21] = ['102', '104']
  selectablePartsData.entriesByGroup[group]![104]!.push({ dvn: 21 })
  viewer.initialize(group, drawing)
  const states = () => [viewer.highlightedPositions['102'], viewer.highlightedPositions['104']]
  setPositions(position(21, { polygon: 104 }))
  expect(states()).toEqual([undefined, 'S'])
  // A position of another construction group marks neither polygon, even though its DVN is in this
  // drawing.
  setPositions(position(21, { constructionGroupKey: 99 }))
  expect(states()).toEqual([undefined, undefined])
  const stale = position(21, { polygon: 55 })
  setPositions(stale)
  expect(states()).toEqual(['S', 'S'])
  // Updating the highlights also clears the polygon in the model once the drawing lacks it, so the
  // position stays valid for all polygons of its DVN.
  expect(positionsData.allPositions[0]!.polygon).toBeNull()
})

test('a group without an index gets one from its drawing', () => {
  delete selectablePartsData.entriesByGroup[group]
  delete selectablePartsData.positionsByGroup[group]
  viewer.initialize(group, drawing)
  // The drawing names only DVN 11, so 12 gets no polygon, yet the entry still carries the
  // description of the whole part.
  expect(selectablePartsData.positionsByGroup[group]).toEqual({ 11: ['101'] })
  expect(selectablePartsData.entriesByGroup[group]![101]![0]!.desc).toBe('Wing left@Wing right')
})

test('a translated label is spread over its lines, its boxes fit and its area follows', () => {
  viewer.initialize(group, drawing)
  // Both lines of a label share one id, so they are found by attribute and come in document order.
  const texts = [...document.querySelectorAll<SVGTextElement>('[id="ZAVID_STNR_77"]')]
  expect(texts.map(({ textContent }) => textContent)).toEqual(['Bracket for the', 'bumper'])
  const box = texts[0]!.parentElement!.querySelector('polygon')!
  // The box is as wide as the text plus 0.4 units in all.
  expect(box.getBBox().width).toBeCloseTo(texts[0]!.getBBox().width + 0.4, 2)
  // The area that can be hit must get the same corners as the visible box, or clicks would miss
  // the resized label.
  expect(viewer.getElementsForPositions(['107'])![0]!.getAttribute('points')).toBe(box.getAttribute('points'))
  expect(box.getAttribute('fill')).toBe('#fafaff')
})

test('a label at the right has the room up to the end of the drawing, wherever that begins', () => {
  // Each line carries the whole translation as its text and only its own drawn words in
  // `data-oritext`.
  const line = (drawn: string, y: number) =>
    `<text id="ZAVID_STNR_78" x="400" y="${y}" font-size="15" data-oritext="${drawn}">Rear window moulding</text>`
  // The drawing spans 200 to 590, so a label at 400 has 190 units left. Taking the width of 390
  // for the right edge would leave it no room.
  const shown = `<rect x="200" width="390" height="40"/>${line('Rahmen', 15)}${line('Heckscheibe', 32)}`
  viewer.initialize(group, `<svg viewBox="0 0 600 60"><g id="Standardebene">${shown}</g></svg>`)
  const texts = [...document.querySelectorAll('[id="ZAVID_STNR_78"]')]
  expect(texts.map(({ textContent }) => textContent)).toEqual(['Rear window', 'moulding'])
})

test('labels without a translation stay as drawn, and an empty line does not hold up the rest', () => {
  // `replace` with a string changes only the first match, so the two lines differ and it shows
  // that neither is touched.
  const untranslated = drawing.replaceAll(/ data-oritext="[^"]*"/g, '').replace('Bracket for the bumper', 'Halter')
  viewer.initialize(group, untranslated)
  const texts = () => [...document.querySelectorAll('[id="ZAVID_STNR_77"]')].map(({ textContent }) => textContent)
  expect(texts()).toEqual(['Halter', 'Bracket for the bumper'])
  // One word can't fill two lines, so the second ends up empty; no retry may be left waiting
  // because of it.
  viewer.initialize(group, drawing.replaceAll('Bracket for the bumper', 'Bracket'))
  expect(texts()).toEqual(['Bracket', ''])
  expect(viewer.labelsRetryTimeout).toBeNull()
})

test('a spotlight blinks for 20 seconds, or until the next press', () => {
  graphicsData.addGroup(group, drawing)
  // The third argument puts a spotlight on DVN 21 as soon as the drawing is shown.
  viewer.initialize(group, drawing, 21)
  const shapes = () => document.querySelectorAll(`#spotlightMask${group} [id]`).length
  const isShown = () => getComputedStyle(document.querySelector(`#spotlightLayer${group}`)!).display !== 'none'
  expect([shapes(), isShown()]).toEqual([1, true])
  vi.advanceTimersByTime(1000)
  expect(isShown()).toBe(false)
  vi.advanceTimersByTime(500)
  expect(isShown()).toBe(true)
  // This completes 1000 + 500 + 18 500 = 20 000 ms. The shapes are then gone, and no timer may be
  // left running.
  vi.advanceTimersByTime(18_500)
  expect(shapes()).toBe(0)
  expect(vi.getTimerCount()).toBe(0)

  viewer.spotlightPart(11)
  // A DVN that the drawing lacks adds no shape but still removes the spotlight before it.
  viewer.spotlightPart(999)
  expect(shapes()).toBe(0)
  viewer.spotlightPart(11)
  viewer.element.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
  expect(shapes()).toBe(0)
})
