/** The choice of a drawing tool, and the way back. */
import type { Tool } from '../../../../global/drawing/shapes.ts'
import { updateControls } from './controls.ts'
import { offerFormatsFor } from './format.ts'
import { dropShape, finishShape, serveLayer } from './gestures.ts'
import { dependencies, type Opening } from './state.ts'
import { writeText } from './textTool.ts'

export const tools: Record<Tool, { id: string; hint: string }> = {
  square: { id: 'btnsqaure', hint: 'visualInformation.hint.drag' },
  ellipse: { id: 'btnellipse', hint: 'visualInformation.hint.drag' },
  polygon: { id: 'btnpolygon', hint: 'imageeditor.toolbox.hint.polygon' },
  triangle: { id: 'btntriangle', hint: 'imageeditor.toolbox.hint.triangle' },
  pen: { id: 'btnpen', hint: 'imageeditor.toolbox.hint.pen' },
  arrow: { id: 'btnarrow', hint: 'visualInformation.hint.drag' },
  text: { id: 'btntext', hint: 'visualInformation.hint.text' },
}

/** Lays the chosen tool's layer over the shown photo. Without one a finger moves the photo. */
export function placeLayer(opening: Opening): void {
  const { album, zoomed, tool } = opening
  opening.layer.abort()
  opening.layer = new AbortController()
  dependencies.view.removeTempCanvas()
  if (album.shown && tool) {
    const layer = Object.assign(album.shown.sketch.tmpCanvas, { id: 'tmp_canvas' })
    zoomed!.sizeWrapper.append(layer)
    serveLayer(opening, layer, tool)
  }
  updateControls(opening)
}

export function chooseTool(opening: Opening, tool: Tool | null): void {
  finishShape(opening)
  opening.tool = tool
  offerFormatsFor(tool)
  dependencies.view.showTool(tool && tools[tool])
  placeLayer(opening)
}

/** A shape that is not finished is the first to go. */
export function undo(opening: Opening): void {
  writeText(opening)
  if (opening.points.length > 0) dropShape(opening)
  else opening.album.shown?.sketch.undo()
  updateControls(opening)
}

export function redo(opening: Opening): void {
  opening.album.shown?.sketch.redo()
  updateControls(opening)
}
