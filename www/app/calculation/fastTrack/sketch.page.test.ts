/*
 * Runs the whole sketch in a browser against a mocked server, and the parser of drawings by
 * itself. `showSketch` mounts the page, waits for the first drawing and returns helpers that look
 * up the current drawing at each call, since another view brings another one. Taps on parts lead
 * to a dialog that the tests answer themselves, after which they read the marks or the zoom.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { showPage } from '../../testing/showPage.ts'
import { parseDrawing } from './drawing.ts'
import QvFastTrack from './QvFastTrack.vue'

const drawing = (content: string) => `<?xml version="1.0"?><svg viewBox="0 0 200 100">${content}</svg>`
const shape = (x: number, names: string) => `<rect class="${names}" x="${x}" width="40" height="100"/>`
/**
 * Keyed by resource. The views stand out of order on purpose: 'top' has the lowest `sort_order`
 * and is shown first. One of its shapes also bears ZAVID_1, which is no known part, so a click
 * there has to find ZAVID_8010.
 */
const answers: Record<string, unknown> = {
  fastTrackInit: {},
  fastTrackDamagePositions: [{ id: 'ZAVID_3010', damage_type: 'DENT' }],
  fastTrackConfiguration: {
    parts: ['ZAVID_3010', 'ZAVID_8010'].map((id) => ({ id, damage_types: ['DENT'] })),
    images: [
      { description_key: 'rear', sort_order: 3, image: 'No drawing' },
      { description_key: 'left', sort_order: 2, image: drawing(shape(0, 'element ZAVID_8010')) },
      {
        description_key: 'top',
        sort_order: 1,
        image: drawing(
          shape(0, 'element ZAVID_3010') +
            shape(50, 'element ZAVID_1 ZAVID_8010') +
            shape(100, 'element ZAVID_8010') +
            shape(150, 'ZAVID_8010'),
        ),
      },
    ],
  },
}

async function showSketch() {
  const page = await showPage(QvFastTrack, {
    props: { caseId: 'case', calculationId: 'calculation', multipleImages: true },
    // A request with a body gets it back as the stored record; others get the fixed answer for
    // their resource.
    prepare: ({ server }) =>
      vi.spyOn(server, 'send').mockImplementation(async (_method, resource, _parameters, body) => ({
        status: 'SUCCESS',
        data: body ?? answers[resource],
      })),
  })
  onTestFinished(page.close)
  page.root.style.cssText = 'width: 900px; height: 600px'
  const svg = () => page.root.querySelector('.fast-track__drawing')?.shadowRoot?.querySelector<SVGSVGElement>('svg')
  await expect.poll(svg).toBeTruthy()
  const shape = (index: number) => svg()!.children[index]!
  return {
    ...page,
    shape,
    svg: () => svg()!,
    marks: () => [...svg()!.children].map((one) => one.classList.contains('selected')),
    // The title goes before the text, so that buttons without a caption are found too.
    tap: (name: string) =>
      userEvent.click([...page.root.querySelectorAll('button')].find((one) => (one.title || one.innerText) === name)!),
    // Pointer 1 is the primary one, whose press makes the sketch forget earlier fingers. The
    // events must be composed to leave the shadow root and reach the listeners on the window.
    finger(type: 'down' | 'move' | 'up', pointerId: number, clientX: number, index = 1) {
      const facts = { pointerId, clientX, clientY: 300, isPrimary: pointerId === 1, bubbles: true, composed: true }
      shape(index).dispatchEvent(new PointerEvent(`pointer${type}`, facts))
    },
    // `detail: 1` makes it a pointer's click; with 0 it would get through even after a drag.
    click: (index: number) =>
      shape(index).dispatchEvent(new MouseEvent('click', { bubbles: true, composed: true, detail: 1 })),
    // The narrower the view box, the larger the drawing: a width of 100 out of 200 gives 2.
    zoom: () => Number((200 / svg()!.viewBox.baseVal.width).toFixed(2)),
  }
}

test('all shapes of a part are marked together, in every view', async () => {
  const { click, dialogs, marks, tap, svg } = await showSketch()
  expect(marks()).toEqual([true, false, false, false])
  click(1)
  await dialogs.answer({ selectedDamageType: 'DENT', comment: '' })
  await expect.poll(marks).toEqual([true, true, true, true])
  click(0)
  await dialogs.answer({ selectedDamageType: false, comment: '' })
  await expect.poll(marks).toEqual([false, true, true, true])

  await tap('Rear')
  await tap('Zoom in')
  // The image of this view is no drawing, so nothing is shown, and zooming there must do no harm.
  expect(svg()).toBeNull()
  await tap('Left side')
  expect(marks()).toEqual([true])
})

test('a drag moves the drawing and opens no part; pinch, double tap and buttons zoom', async () => {
  const { finger, click, shape, zoom, tap, services } = await showSketch()
  const opening = vi.spyOn(services.messageService, 'partPropertiesDialog')
  const left = () => shape(1).getBoundingClientRect().x
  const before = left()
  finger('down', 1, 300)
  // These 30 pixels exceed the slip of 10, so the gesture becomes a drag. Movement counts from the
  // press, hence the full 80 pixels from 300 to 380 below.
  finger('move', 1, 330)
  finger('move', 1, 380)
  finger('up', 1, 380)
  click(1)
  expect(left() - before).toBeCloseTo(80, 1)
  expect(opening).not.toHaveBeenCalled()

  finger('down', 1, 400)
  finger('down', 2, 500)
  // The fingers were 100 pixels apart and are now 200, which doubles the zoom.
  finger('move', 2, 600)
  finger('up', 2, 600)
  finger('up', 1, 400)
  expect(zoom()).toBe(2)
  // Two quick taps on one spot multiply the zoom by 1.4, from 2 to 2.8; the button then divides by
  // the same step.
  for (const type of ['down', 'up', 'down', 'up'] as const) finger(type, 1, 400, 3)
  expect(zoom()).toBe(2.8)
  await tap('Zoom out')
  expect(zoom()).toBe(2)
})

test('a change of the window fits the drawing, but not below the dialog of a part', async () => {
  const { click, dialogs, zoom, tap } = await showSketch()
  await tap('Zoom in')
  click(1)
  await expect.poll(() => dialogs.shown.length).toBe(1)
  dispatchEvent(new Event('resize'))
  expect(zoom()).toBe(1.4)
  await dialogs.answer()
  // The event is repeated because the sketch takes a moment to notice that the dialog has gone.
  await expect.poll(() => (dispatchEvent(new Event('resize')), zoom())).toBe(1)
})

test('a drawing keeps its classes and own references, and loses what runs or leads elsewhere', () => {
  const svg = parseDrawing(
    drawing(`<style>.a { fill: url(#shade) }</style><style>@import "//evil.example/a.css";</style>
      <script>evil()</script><foreignObject><p>evil</p></foreignObject>
      <a href="https://evil.example"><path class="element a" onclick="evil()" fill="url(#shade)"/></a>
      <image href="//evil.example/a.png"/><use xlink:href="//evil.example/a.svg#a"/><use href="#wheel"/>
      <rect style="fill: url(//evil.example/a)" mask="url('//evil.example/b')"/>`),
  )!
  // Each unwanted script, handler and address in the sample contains 'evil', so one pattern covers
  // them all.
  expect(svg.outerHTML).not.toMatch(/evil|foreignObject/)
  for (const kept of ['style', '.element.a[fill="url(#shade)"]', 'use[href="#wheel"]'])
    expect(svg.querySelector(kept), kept).not.toBeNull()
})
