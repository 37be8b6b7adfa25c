/*
 * Drives the zone overview in a page through mouse events on a small drawing and checks the tints,
 * the selection and the calls to a mocked coordinator. Before each test the groups, the drawing
 * and the panel are set up anew, and fake timers let a test step exactly to the end of a delay.
 * The drawing appears only when a test calls resize, so data and modes are changed before that.
 * mouse sends an event to a zone, and tinted counts the shapes that a tint covers.
 */
import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import { markup } from '../../global/markup.ts'
import { createPanel, prepareGroup, standIn } from '../../testing/vehicleDrawing.ts'
import { browserData } from '../model/browserData.ts'
import { graphicsData } from '../model/graphicsData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { answerDispatcher } from '../testing/coordinator.ts'
import { zoneGraphics } from './zoneGraphics.ts'

/**
 * The last three digits name the zone, so 001012 and 002012 are two shapes of zone 012. Each is
 * 100 wide and 200 high.
 */
const zone = (id: string, x: number) => `<g id="ZAVID_${id}"><path d="M${x} 0h100v200h-100z"/></g>`
const overview = `<svg xmlns="http://www.w3.org/2000/svg"><image width="400" height="200"/>
  ${zone('001001', 0)}${zone('001012', 100)}${zone('002012', 200)}${zone('000000', 300)}</svg>`

let coordinator: Record<string, Mock>
beforeEach(() => {
  vi.useFakeTimers()
  coordinator = prepareGroup()
  // Only the number before the hyphen counts for the overview: group 7 lies in zones 12 and 1,
  // group 8 in zone 12 alone.
  vehicleDependentData.initializeData({
    constructionGroups: [
      { key: 7, name: 'Doors <1>', zones: ['12-2', '1-1'] },
      { key: 8, name: 'Roof', zones: ['12-1'] },
    ],
  })
  graphicsData.zone = overview
  browserData.mobileMode = false
  browserData.touch = false
  zoneGraphics.initialize(createPanel(800, 400))
})
afterEach(() => vi.useRealTimers())

function mouse(type: string, id: string, options: MouseEventInit = {}): MouseEvent {
  // The event starts at the path and must bubble, since the presenter listens on the whole
  // drawing. The point 50, 60 returns in the expected positions of tooltip and menu.
  const event = new MouseEvent(type, { bubbles: true, cancelable: true, clientX: 50, clientY: 60, ...options })
  document.querySelector(`#ZAVID_${id} path`)!.dispatchEvent(event)
  return event
}
const tinted = (tint: string) => document.querySelectorAll(`#${tint}MaskZone path`).length

test('the overview fills its panel and tints the zones with positions', () => {
  positionsData.initializeData({
    allPositions: [{ type: 1, processNumber: 1, repairCode: 'E', constructionGroupKey: 8 }],
  })
  zoneGraphics.resize()
  const { width, height } = document.querySelector('#ZAVID_001012 path')!.getBoundingClientRect()
  // The drawing of 400 by 200 fills a panel of 800 by 400, so a shape of 100 by 200 doubles to 200
  // by 400.
  expect([width, height]).toEqual([200, 400])
  // The only position belongs to group 8, whose zone 12 is drawn twice.
  expect(tinted('withPositions')).toBe(2)
  positionsData.initializeData({ allPositions: [] })
  zoneGraphics.updateHighlights()
  expect(tinted('withPositions')).toBe(0)
})

test('a zone of each side tints and remembers the one that is meant', async () => {
  const sided = (view: number, x: number, side: string) =>
    zone(`00${view}012`, x).replace('<path', `<path data-side="${side}"`)
  graphicsData.zone = `<svg xmlns="http://www.w3.org/2000/svg"><image width="400" height="200"/>
    ${sided(1, 100, 'L')}${sided(2, 200, 'R')}</svg>`
  const repair = { type: 1, repairCode: 'E', constructionGroupKey: 8 } as const
  positionsData.initializeData({ allPositions: [{ ...repair, processNumber: 2 }] })
  // The catalogue's parts come later than the drawing.
  answerDispatcher({ getFullPartDataForDvns: { parts: [{ dvnLeft: 1, dvnRight: 2, descId: 1 }] } })
  zoneGraphics.resize()
  // Until the parts arrive the side of process 2 is unknown and both shapes are tinted. Then it
  // matches dvnRight, and only the right one remains.
  expect(tinted('withPositions')).toBe(2)
  await vi.waitFor(() => expect(tinted('withPositions')).toBe(1))
  positionsData.initializeData({
    allPositions: [
      { ...repair, processNumber: 1 },
      { ...repair, processNumber: 2 },
    ],
  })
  zoneGraphics.updateHighlights()
  expect(tinted('withPositions')).toBe(2)
  // Two clicks with no time between them count as a double click, so the selection is there
  // without advancing the timers.
  mouse('click', '002012')
  mouse('click', '002012')
  expect([layoutData.currentSide, tinted('selected')]).toEqual(['R', 1])
})

test('a click acts after a while, a second one at once and only once', () => {
  zoneGraphics.resize()
  mouse('click', '001012')
  // The click waits for 500 milliseconds: nothing has happened after 499, and the next one
  // releases it.
  vi.advanceTimersByTime(499)
  expect(coordinator.showZoneConstructionGroups).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(coordinator.showZoneConstructionGroups).toHaveBeenCalledWith(12)
  expect([zoneGraphics.selectedZone, tinted('selected')]).toEqual(['012', 2])

  mouse('click', '001001')
  mouse('click', '001001')
  // One call from the first part plus one for the double click. It is still 2 after another
  // second, so neither a leftover timer nor the shape 000000 has added a call.
  expect(coordinator.showZoneConstructionGroups).toHaveBeenCalledTimes(2)
  expect([zoneGraphics.selectedZone, tinted('selected')]).toEqual(['001', 1])
  mouse('click', '000000')
  vi.advanceTimersByTime(1000)
  expect(coordinator.showZoneConstructionGroups).toHaveBeenCalledTimes(2)
})

test('hovering names the groups, but not on a touch device', () => {
  zoneGraphics.resize()
  mouse('mouseover', '001012')
  expect(tinted('mouseOver')).toBe(2)
  vi.advanceTimersByTime(500)
  // The tooltip is Markup, so the arguments are compared as strings. The position is the pointer's
  // plus 5 each way, and the group's name comes out escaped.
  expect(coordinator.showTooltip!.mock.calls[0]!.map(String)).toEqual([
    '55',
    '65',
    '<p><b>Roof</b></p><p>Doors &lt;1&gt;</p>',
    'zone',
  ])
  mouse('mouseout', '001012')
  expect(tinted('mouseOver')).toBe(0)
  browserData.touch = true
  mouse('mouseover', '001012')
  expect(tinted('mouseOver')).toBe(0)
})

test('a right click offers the groups, unless Ctrl and Shift ask for the menu of the web view', () => {
  zoneGraphics.resize()
  // With both keys held no menu is requested, so the first recorded call below belongs to the
  // second event.
  expect(mouse('contextmenu', '001012', { ctrlKey: true, shiftKey: true }).defaultPrevented).toBe(false)
  expect(mouse('contextmenu', '001012').defaultPrevented).toBe(true)
  const [x, y, entries] = coordinator.showContextMenu!.mock.calls[0]!
  expect([x, y, entries.map(({ dblClickDefault }: { dblClickDefault: boolean }) => dblClickDefault)]).toEqual([
    50,
    60,
    [true, false],
  ])
  // The second entry is group 7, and running it passes on the zone that was clicked.
  entries[1].function(coordinator)
  expect(coordinator.constructionGroupSelected).toHaveBeenCalledWith(7, null, 12)
})

test('in the app a tap acts at once, and nothing else does', () => {
  // Must be set before resize, because the listeners are chosen when the drawing is displayed.
  browserData.mobileMode = true
  zoneGraphics.resize()
  mouse('mouseover', '001012')
  mouse('click', '001012')
  expect(coordinator.showZoneConstructionGroups).toHaveBeenCalledWith(12)
  expect([tinted('mouseOver'), tinted('selected')]).toEqual([0, 0])
})

test('a referenced overview is loaded, and once more when the user asks for it', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const loadImage = vi.fn()
  standIn('zod.view.mainLayout', { loadImage })
  standIn('zod.util.dialogHelper', { createWaitHtml: () => markup`<p>Wait</p>` })
  graphicsData.zone = 'zone.svg'
  zoneGraphics.resize()
  // The third argument is the callback, called here as after a failed load. The resize that
  // follows must not start another load; only the button does.
  loadImage.mock.calls[0]![2](undefined, 'not found')
  zoneGraphics.resize()
  expect(loadImage).toHaveBeenCalledTimes(1)
  document.querySelector('button')!.click()
  loadImage.mock.calls[1]![2](overview)
  expect(document.querySelector('#ZAVID_001012')).not.toBeNull()
  expect(graphicsData.zone).toBe(overview)
})
