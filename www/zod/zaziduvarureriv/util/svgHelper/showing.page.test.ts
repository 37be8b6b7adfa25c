import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import { markup } from '../../../global/markup.ts'
import { createPanel, drawing, group, prepareGroup, standIn } from '../../../testing/vehicleDrawing.ts'
import '../../css/graphics.css'
import { browserData } from '../../model/browserData.ts'
import { graphicsData } from '../../model/graphicsData.ts'
import { svgHelper, type SvgHelper } from '../svgHelper.ts'

let viewer: SvgHelper
let loadImage: Mock

beforeEach(() => {
  // The clock is replaced before the viewer exists, so its retries run only when a test advances
  // the time.
  vi.useFakeTimers()
  prepareGroup()
  loadImage = vi.fn()
  standIn('zod.view.mainLayout', { loadImage })
  standIn('zod.util.dialogHelper', { createWaitHtml: () => markup`<p>Wait</p>` })
  viewer = svgHelper.getInstance(createPanel(), vi.fn(), vi.fn(), () => null)
})
afterEach(() => {
  // Cleaning up clears timers that belong to the fake clock, so the real one returns last. The
  // mobile flag is shared data and would leak into the next test.
  viewer.cleanup()
  browserData.mobileMode = false
  vi.useRealTimers()
})

const shown = () => {
  const { left, top, width, height } = viewer.$svgElement!.getBoundingClientRect()
  return [left, top, width, height].map(Math.round)
}

test('a drawing is fitted into its panel and centred, and a new size of the panel fits it again', () => {
  viewer.initialize(group, drawing)
  expect(shown()).toEqual([5, 205, 800, 400])
  expect(viewer.$waitElement!.style.display).toBe('none')

  viewer.zoomIn()
  const zoomed = shown()
  // The panel still has its measured size, so resize returns early and the zoom survives.
  viewer.resize()
  expect(shown()).toEqual(zoomed)
  // A new width discards the zoom: 410 less a margin of 10 gives 400, and the drawing is half as
  // high as wide.
  viewer.element.style.width = '410px'
  viewer.resize()
  expect(shown()).toEqual([5, 305, 400, 200])
  // Fitting would give 90, but the width does not go below 200.
  viewer.element.style.width = '100px'
  viewer.resize()
  expect(viewer.imgWidth).toBe(200)
})

test('a zoom keeps the point under the pointer, and the middle without one', () => {
  viewer.initialize(group, drawing)
  const pointUnder = (x: number, y: number) => {
    const { x: left, y: top } = viewer.createSvgPoint(x, y, true)
    return [left, top].map(Math.round)
  }
  const before = pointUnder(300, 405)
  // Four steps of 1.25 turn 800 into about 1953, just below the limit of 2000. Four more would
  // give about 4768 and are cut to 2000.
  for (let step = 0; step < 4; step += 1) viewer.zoomIn(300, 405)
  expect(viewer.imgWidth).toBeGreaterThan(1900)
  expect(pointUnder(300, 405)).toEqual(before)
  for (let step = 0; step < 4; step += 1) viewer.zoomIn()
  expect(viewer.imgWidth).toBe(2000)

  viewer.fitToScreen()
  // The fitted drawing begins at 205 from the top, so 10 lies above it while 700 lies within its
  // width. Only the horizontal place can be kept.
  viewer.zoomIn(700, 10)
  viewer.zoomIn(700, 10)
  // The pointer stood above the drawing, so its middle goes to the middle of the panel.
  expect(pointUnder(0, 405)[1]).toBe(250)
  for (let step = 0; step < 20; step += 1) viewer.zoomOut()
  expect(viewer.imgWidth).toBe(200)
})

test('on a phone names stay readable: the drawing rather reaches beyond the screen, though not far', () => {
  const widthIn = (room: number): number => {
    viewer.element.style.width = `${room}px`
    viewer.resize()
    return viewer.imgWidth
  }
  viewer.initialize(group, drawing)
  expect(widthIn(510)).toBe(500)
  // Letters of 15 units are 11 pixels high at a width of 733.3, rounded up to 734. In the panel of
  // 260 the drawing would fit at 250 and gets 400, not 734.
  browserData.mobileMode = true
  // Letters of 15 units in a drawing of 1000
  expect([widthIn(500), widthIn(260)]).toEqual([Math.ceil((11 / 15) * 1000), 400])
  // The widened size is also the lower limit for zooming here, so this step changes nothing.
  viewer.zoomOut()
  expect(viewer.imgWidth).toBe(400)
})

test('a hidden drawing is prepared once it is rendered, and only the last one', () => {
  viewer.element.style.display = 'none'
  viewer.initialize(group, drawing)
  // The second call clears the retry timer of the first, so one drawing is left waiting.
  viewer.initialize(13, drawing)
  const prepare = vi.spyOn(viewer, 'prepareSvgElements')
  vi.advanceTimersByTime(1000)
  expect(prepare).not.toHaveBeenCalled()
  viewer.element.style.display = ''
  // The first check after 100 milliseconds finds the drawing rendered and sets no further timer,
  // hence a single call.
  vi.advanceTimersByTime(1000)
  expect(prepare).toHaveBeenCalledTimes(1)
  expect(viewer.element.querySelectorAll('[id^="selection"]')).toHaveLength(1)
  expect(viewer.element.querySelector('#selection13')).not.toBeNull()
})

test('a referenced drawing is loaded and kept; a late one is kept but not shown', () => {
  viewer.initialize(group, 'group12.svg')
  viewer.initialize(10_001, 'hail.svg')
  // Neither request is answered yet. The third argument of each call is the callback, which the
  // test calls by hand, the later request first.
  const [first, second] = loadImage.mock.calls
  expect(first!.slice(0, 2)).toEqual([group, 'group12.svg'])
  second![2](drawing)
  expect(viewer.group).toBe(10_001)
  expect(graphicsData.hail[1]).toEqual([drawing])
  // This answer no longer matches the current request: it is stored for its group, but the hail
  // drawing stays.
  first![2](drawing)
  expect(viewer.group).toBe(10_001)
  expect(graphicsData.groups[group]).toBe(drawing)
})

test('a drawing that could not be loaded can be tried again', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  viewer.initialize(group, 'group12.svg')
  loadImage.mock.calls[0]![2](undefined, 'not found')
  // The button repeats initialize with the same reference, which leads to the second call of
  // loadImage.
  viewer.element.querySelector('button')!.click()
  loadImage.mock.calls[1]![2](drawing)
  expect(shown()).toEqual([5, 205, 800, 400])
})

test('what could run or load something is left out of a drawing', () => {
  const run = vi.fn()
  // Inline handlers look names up globally, so the spy has to be there to notice a call.
  Object.assign(globalThis, { run })
  viewer.initialize(
    group,
    `<svg viewBox="0 0 9 9" onload="run()"><script>run()</script><foreignObject><img src="x" onerror="run()"></foreignObject>
    <style>@import "https://else.example/a.css"</style><image href="https://else.example/a.png"/>
    <image href="data:image/png;base64,AA"/><a href="javascript:run()"><rect fill="url(https://else.example/#a)" stroke="url(#b)"/></a>
    <g id="Standardebene"><metadata><zav:dvn>5</zav:dvn></metadata><path d="M0 0h9v9z"/></g></svg>`,
  )
  const markupShown = viewer.$svgElement!.outerHTML
  expect(markupShown).not.toMatch(/run|else\.example|foreignObject|script/)
  // Embedded image data, references within the drawing and plain shapes have to survive. The s
  // flag lets the dots cross line breaks.
  expect(markupShown).toMatch(/data:image\/png.*url\(#b\).*M0 0h9v9z/s)
  expect(run).not.toHaveBeenCalled()
})

test.each([
  ['plain rules', 'svg .part, #outside { opacity: 0.5 !important }'],
  ['rules behind a stray brace', '} .none {} .part, #outside { opacity: 0.5 }'],
  ['rules under a condition', '@media screen { .part, #outside, body:has(.part) > * { opacity: 0.5 } }'],
])('%s of a drawing hold in that drawing only', (_name, rules) => {
  // The rules name this paragraph by its id, so it fades if they reach beyond the drawing.
  const outside = Object.assign(document.createElement('p'), { id: 'outside' })
  document.body.append(outside)
  viewer.initialize(group, `<svg viewBox="0 0 9 9"><defs><style>${rules}</style></defs><g class="part"/></svg>`)
  // Styles are read before the paragraph leaves the document, and it is removed before the check
  // so that a failure leaves nothing behind.
  const shown = [viewer.$svgElement!.querySelector('.part')!, outside].map((one) => getComputedStyle(one).opacity)
  outside.remove()
  expect(shown).toEqual(['0.5', '1'])
})

test('a drawing without the main layer stays as it is, behind its waiting panel', () => {
  viewer.initialize(group, '<svg viewBox="0 0 9 9"><g/></svg>')
  // Nothing was prepared, so the drawing's width is still 0 and the zoom returns before laying
  // anything out.
  viewer.zoomIn()
  viewer.updateHighlights()
  viewer.updateImageFlags()
  expect(viewer.$svgElement!.outerHTML).toBe('<svg viewBox="0 0 9 9"><g></g></svg>')
  expect(viewer.$waitElement!.style.display).toBe('')
})
