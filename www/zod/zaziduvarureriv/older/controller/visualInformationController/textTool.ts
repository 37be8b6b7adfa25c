/** The box in which a text is typed, until it is written onto the photo. */
import { boxOf, type Point } from '../../../../global/drawing/shapes.ts'
import { createElement, markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { formatTextBox, shapeOf } from './format.ts'
import type { Opening } from './state.ts'

export const textBoxOf = ({ panel }: Opening) => panel.querySelector<HTMLTextAreaElement>('#text_tool')

export function openTextBox(opening: Opening, anchor: Point): void {
  const name = message('imageeditor.toolbox.tooltip.textPlaceholder')
  opening.textAnchor = anchor
  opening.zoomed!.sizeWrapper.append(
    createElement(markup`<textarea id="text_tool" wrap="off" aria-label="${name}" placeholder="${name}"></textarea>`),
  )
  formatTextBox()
  sizeTextBox(opening, anchor)
}

/** In shares of the photo, so that the box follows a zoom. */
export function sizeTextBox(opening: Opening, corner: Point): void {
  const { canvas } = opening.album.shown!.sketch
  const [left, top, width, height] = boxOf(opening.textAnchor!, corner).map(
    (pixels, index) => `${(100 * pixels) / (index % 2 === 0 ? canvas.width : canvas.height)}%`,
  )
  Object.assign(textBoxOf(opening)!.style, { left, top, width, height })
}

export function writeText(opening: Opening): void {
  const box = textBoxOf(opening)
  if (box?.value.trim()) opening.album.shown?.sketch.add(shapeOf('text', [], opening.textAnchor!, box.value))
  box?.remove()
  opening.textAnchor = null
}
