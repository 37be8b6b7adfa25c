/** The box in which a text is typed, until it is written onto the photo. */
import { boxOf, fontOf, weightOn, type Point, type Shape } from '../../../../global/drawing/shapes.ts'
import { createElement, markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { formatTextBox, shapeOn } from './format.ts'
import type { Opening } from './state.ts'

export const textBoxOf = ({ panel }: Opening) => panel.querySelector<HTMLTextAreaElement>('#text_tool')

/** Pixels of the screen for one of the chosen size, without and with what makes a text readable where it is typed. */
function scalesOf({ album, zoomed }: Opening): { plain: number; readable: number } {
  const plain = (weightOn(album.shown!.sketch.canvas) * zoomed!.zoom) / 100
  return { plain, readable: Math.max(plain, 1) }
}

/** The box shows the text as large as it will be on the photo. */
export function scaleTextBox(opening: Opening): void {
  textBoxOf(opening)?.style.setProperty('--textScale', String(scalesOf(opening).readable))
}

export function openTextBox(opening: Opening, anchor: Point): void {
  const name = message('imageeditor.toolbox.tooltip.textPlaceholder')
  opening.textAnchor = anchor
  opening.zoomed!.sizeWrapper.append(
    createElement(markup`<textarea id="text_tool" wrap="off" aria-label="${name}" placeholder="${name}"></textarea>`),
  )
  formatTextBox()
  scaleTextBox(opening)
  sizeTextBox(opening, anchor)
}

/** In shares of the photo, so that the box follows a zoom. It grows with what is typed. */
export function sizeTextBox(opening: Opening, corner: Point): void {
  const { canvas } = opening.album.shown!.sketch
  const [left, top, width, height] = boxOf(opening.textAnchor!, corner).map(
    (pixels, index) => `${(100 * pixels) / (index % 2 === 0 ? canvas.width : canvas.height)}%`,
  )
  Object.assign(textBoxOf(opening)!.style, {
    left,
    top,
    minWidth: `max(160px, ${width})`,
    minHeight: `max(44px, ${height})`,
  })
}

/** The box may reach over the photo's edge, where the text would be cut off. One that is too long for the photo gets smaller. */
function movedOnto(photo: HTMLCanvasElement, shape: Shape): Shape {
  const ruler = Object.assign(document.createElement('canvas').getContext('2d')!, { font: fontOf(shape) })
  const lines = shape.text.trimEnd().split('\n')
  const width = Math.max(...lines.map((line) => ruler.measureText(line).width))
  const height = lines.length * shape.fontSize
  const shrinking = Math.min(1, photo.width / width, photo.height / height)
  const within = (place: number, room: number): number => Math.max(0, Math.min(place, room))
  const [x, y] = shape.lastPos
  return {
    ...shape,
    fontSize: shape.fontSize * shrinking,
    lastPos: [within(x, photo.width - width * shrinking), within(y, photo.height - height * shrinking)],
  }
}

export function writeText(opening: Opening): void {
  const box = textBoxOf(opening)
  const sketch = opening.album.shown?.sketch
  if (sketch && box?.value.trim()) {
    const shape = shapeOn(sketch.canvas, 'text', [], opening.textAnchor!, box.value)
    const { plain, readable } = scalesOf(opening)
    sketch.add(movedOnto(sketch.canvas, { ...shape, fontSize: (shape.fontSize * readable) / plain }))
  }
  box?.remove()
  opening.textAnchor = null
}
