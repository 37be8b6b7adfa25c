/** What a pointer does on the drawing layer: most tools are dragged, polygon and triangle are tapped corner by corner. */
import { endOf, type Point, type Tool } from '../../../../global/drawing/shapes.ts'
import { updateControls } from './controls.ts'
import { shapeOn } from './format.ts'
import type { Opening } from './state.ts'
import { openTextBox, sizeTextBox, textBoxOf, writeText } from './textTool.ts'

/** Pixels of the screen. A finger hides the corner that it is to hit. */
const END_CLICK_RADIUS = 5
const fingerRadius = 20
const MAX_POINTS = 100

interface Gesture {
  press?(opening: Opening, at: Point): void
  move(opening: Opening, at: Point, isPressed: boolean): void
  /** `reach` is in pixels of the photo. */
  release(opening: Opening, at: Point, reach: number): void
  /** The browser has taken the pointer, as it does when a second finger comes. */
  cancel?(opening: Opening): void
}

function preview({ album, tool, points }: Opening, at: Point): void {
  const { sketch } = album.shown!
  sketch.preview(shapeOn(sketch.canvas, tool!, points, at))
}

export function dropShape(opening: Opening): void {
  opening.points = []
  opening.album.shown?.sketch.preview(null)
}

function commit(opening: Opening, end: Point): void {
  const { sketch } = opening.album.shown!
  sketch.add(shapeOn(sketch.canvas, opening.tool!, opening.points, end))
  dropShape(opening)
}

/** Puts onto the photo what the user sees on it already: a typed text, or a polygon that lacks only its closing. */
export function finishShape(opening: Opening): void {
  writeText(opening)
  const { tool, points } = opening
  if (tool === 'polygon' && points.length > 2) commit(opening, points[0]!)
  else dropShape(opening)
}

const dragging: Gesture = {
  press(opening, at) {
    opening.points = [at]
    preview(opening, at)
  },
  move(opening, at, isPressed) {
    if (!isPressed || opening.points.length === 0) return
    if (opening.tool === 'pen') opening.points.push(at)
    preview(opening, at)
  },
  release: (opening, at) => opening.points.length > 0 && commit(opening, at),
  cancel: dropShape,
}

const tapping: Gesture = {
  move: preview,
  release(opening, at, reach) {
    const { tool, points } = opening
    const end = points.length + 1 === MAX_POINTS ? at : endOf(tool!, points, at, reach)
    if (end) return commit(opening, end)
    points.push(at)
    preview(opening, at)
  },
}

const typing: Gesture = {
  press: (opening, at) => (textBoxOf(opening) ? writeText(opening) : openTextBox(opening, at)),
  move: (opening, at, isPressed) => isPressed && textBoxOf(opening) && sizeTextBox(opening, at),
  release: (opening) => textBoxOf(opening)?.focus(),
}

const gestures: Partial<Record<Tool, Gesture>> = { polygon: tapping, triangle: tapping, text: typing }

/** Until the opening's `layer` is aborted. */
export function serveLayer(opening: Opening, layer: HTMLElement, tool: Tool): void {
  const gesture = gestures[tool] ?? dragging
  const zoomed = opening.zoomed!
  let isPressed = false

  function on(type: `pointer${'down' | 'move' | 'up' | 'cancel'}`, serve: (at: Point, event: PointerEvent) => void) {
    const hear = (event: PointerEvent): void => {
      if (!event.isPrimary) return
      serve(zoomed.calcImgPos(event.clientX, event.clientY), event)
      if (type !== 'pointermove') updateControls(opening)
    }
    layer.addEventListener(type, hear, { signal: opening.layer.signal })
  }

  on('pointerdown', (at, event) => {
    if (event.button !== 0) return
    // Else the click that follows a tap would take the cursor out of the text box.
    event.preventDefault()
    layer.setPointerCapture(event.pointerId)
    isPressed = true
    gesture.press?.(opening, at)
  })
  on('pointermove', (at) => gesture.move(opening, at, isPressed))
  on('pointerup', (at, { pointerType }) => {
    const radius = pointerType === 'touch' ? fingerRadius : END_CLICK_RADIUS
    if (isPressed) gesture.release(opening, at, (100 * radius) / zoomed.zoom)
    isPressed = false
  })
  on('pointercancel', () => {
    isPressed = false
    gesture.cancel?.(opening)
  })
  // A double click that closes a polygon must not begin the next one.
  const dropStart = (): unknown => tool === 'polygon' && opening.points.length < 3 && dropShape(opening)
  layer.addEventListener('dblclick', dropStart, { signal: opening.layer.signal })
}
