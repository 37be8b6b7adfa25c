/** Stands in for the component in which a dent is marked on a photo: a known length, then a polygon. The server measures. */
import './marker.css'
import { drawShape, type Point, type Shape } from '../global/drawing/shapes.ts'
import { Sketch } from '../global/drawing/sketch.ts'
import { ZoomedView } from '../global/drawing/zoomedView.ts'
import { readTypedNumber } from '../../shared/typedNumber.ts'
import { markup, setMarkup } from '../global/markup.ts'
import { notationOf } from '../global/numbers.ts'
import { postAction } from '../global/postAction.ts'
import { reportFailure } from '../global/reportFailure.ts'
import { message } from '../global/zavInstance.ts'
import type { DentMarks } from '../zaziduvarureriv/older/visualInformation/records.ts'

interface MarkerSettings {
  /** Of the element with the photo, which has loaded. */
  imageId: string
  /** The address to which the marks go. */
  action: string
  /** They have been sent. */
  callback(): void
}

/**
 * An element that carries the address of its photo in a property of its own. `startMarker` sets it
 * before handing the element to `ZoomedView`.
 */
export type HoverElement = HTMLElement & { 'ui-hover': { options: { image: { src: string } } } }

const text = (name: string): string => message(`visualInformation.marker.${name}`)

const drawMarker = (id: string) => markup`<div class="marker">
  <div id="${id}_hover"></div>
  <form class="webCard webFields">
    <ol><li>${text('scale')}</li><li>${text('outline')}</li></ol>
    <label>${text('length')}<input id="markerLength" inputmode="decimal" size="5" autocomplete="off"></label>
    <button type="button" id="markerUndo" class="webButton">${message('imageeditor.toolbar.tooltip.btnUndo')}</button>
    <button id="markerMeasure" class="webButton webButtonMain">${text('measure')}</button>
  </form></div>`

/**
 * Clears the canvas and draws all marks anew, which is why undo needs no erasing of its own. The
 * line width is a 200th of the longer side: 20 on a canvas of 4000 by 3000, with dots of 60.
 */
function drawMarks(canvas: HTMLCanvasElement, scale: Point[], outline: Point[]): void {
  const context = canvas.getContext('2d')!
  const width = Math.max(canvas.width, canvas.height) / 200
  context.clearRect(0, 0, canvas.width, canvas.height)
  for (const [points, line] of [
    [scale, '#ffcc00'],
    [outline, '#ff0000'],
  ] as const) {
    const style = { line, fill: null, width, isSoft: true, font: '', fontSize: 0, text: '' }
    const dots = points.map((at): Shape => ({ ...style, action: 'pen', points: [at], lastPos: at, width: 3 * width }))
    // An empty list has no first point to serve as `lastPos`, so it gets no polygon.
    if (points[0]) drawShape(context, { ...style, action: 'polygon', points, lastPos: points[0] })
    for (const dot of dots) drawShape(context, dot)
  }
}

/**
 * Wires the photo, the marks and the form together. Each click, undo or typed length ends in
 * `show`, which redraws the marks and decides which buttons work.
 */
export function startMarker(area: HTMLElement, { imageId, action, callback: onSent }: MarkerSettings): void {
  const photo = document.getElementById(imageId) as HTMLImageElement
  const { canvas, tmpCanvas: marks } = new Sketch(photo)
  marks.id = `${area.id}_hover_hover_canvas`
  setMarkup(area, drawMarker(area.id))
  const hover = area.querySelector<HoverElement>('.marker > div')!
  hover['ui-hover'] = { options: { image: { src: photo.src } } }
  const view = new ZoomedView(hover, canvas, marks)
  new ResizeObserver(() => view.resize()).observe(hover)

  const length = area.querySelector('input')!
  const undo = area.querySelector<HTMLButtonElement>('#markerUndo')!
  const measure = area.querySelector<HTMLButtonElement>('#markerMeasure')!
  // One list in the order of the clicks, whose positions give the meaning: the first two points
  // are the scale, the rest the outline. Undo can thus simply drop the last one, whichever step it
  // belongs to.
  const points: Point[] = []
  const entered = () => ({
    scale: points.slice(0, 2),
    outline: points.slice(2),
    centimetres: Number(readTypedNumber(length.value, notationOf(), { unit: 'cm' })),
  })

  function show(): void {
    const { scale, outline, centimetres } = entered()
    drawMarks(marks, scale, outline)
    area.querySelectorAll('li').forEach((step, index) => {
      // The comparison becomes 0 or 1, the index of the current step. With no point or one it is
      // the first step, from the second point on the other.
      step.ariaCurrent = index === Number(scale.length === 2) ? 'step' : null
    })
    undo.disabled = points.length === 0
    // Three outline points mean at least five clicks. The negated comparison also catches NaN,
    // which `centimetres <= 0` would let through.
    measure.disabled = outline.length < 3 || !(centimetres > 0)
  }

  marks.addEventListener('click', ({ clientX, clientY }) => {
    // The points are compared as texts, and with the last one only, so an outline may come back to
    // an earlier point. In an empty list the right side is undefined, so the first click counts.
    const at = view.calcImgPos(clientX, clientY)
    // A scale of no length measures nothing.
    if (at.join() !== points.at(-1)?.join()) points.push(at)
    show()
  })
  undo.addEventListener('click', () => {
    points.pop()
    show()
  })
  length.addEventListener('input', show)
  length.form!.addEventListener('submit', (event) => {
    event.preventDefault()
    // Keeps a second submit from following at once. `show` runs after success and failure alike
    // and sets the button again by what is entered.
    measure.disabled = true
    postAction({ marks: JSON.stringify(entered() satisfies DentMarks) }, { url: action })
      .then(onSent)
      .catch(reportFailure)
      .finally(show)
  })
  // Puts the empty form in its first state: both buttons disabled and the first step marked.
  show()
}
