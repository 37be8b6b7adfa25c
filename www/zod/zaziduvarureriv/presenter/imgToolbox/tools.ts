/*
 * Describes each drawing tool by its button and by the option rows it offers. The toolbar makes
 * its buttons from these entries, while the tool window takes the label as its title, the height
 * as its required height and the row names as keys into the functions that build the controls.
 */
import type { Tool } from '../../../global/drawing/shapes.ts'
import type { OptionRow } from './rows.ts'

interface ToolLook {
  /** Of its button. */
  id: string
  icon: string
  label: string
  /** Least pixels of its options. */
  height: number
  /**
   * Shown in this order, above the hint.
   */
  rows: OptionRow[]
}

/**
 * Tools of the same kind share one set of rows, so a change here affects all four closed shapes.
 * An added row needs more height as well.
 */
const area: Pick<ToolLook, 'height' | 'rows'> = { height: 110, rows: ['color', 'fill', 'width'] }
const line: typeof area = { height: 70, rows: ['color', 'width'] }
const writing: typeof area = { height: 170, rows: ['color', 'font', 'fontSize', 'text'] }

/** The drawing tools, in the order of the toolbar. */
export const tools: Record<Tool, ToolLook> = {
  square: { id: 'imgDrawSquare', icon: 'btnDrawSquare', label: 'imageeditor.toolbox.tooltip.btnPaintSquare', ...area },
  ellipse: {
    id: 'imgDrawEllipse',
    icon: 'btnDrawEllipse',
    label: 'imageeditor.toolbox.tooltip.btnPaintEllipse',
    ...area,
  },
  polygon: {
    id: 'imgDrawPolygon',
    icon: 'btnDrawPolygon',
    label: 'imageeditor.toolbox.tooltip.btnPaintPolygon',
    ...area,
  },
  triangle: {
    id: 'imgDrawTriangle',
    icon: 'btnDrawTriangle',
    label: 'imageeditor.toolbox.tooltip.btnPaintTriangle',
    ...area,
  },
  pen: { id: 'imgDrawPen', icon: 'btnDrawPen', label: 'imageeditor.toolbox.tooltip.btnPaintPen', ...line },
  arrow: { id: 'imgDrawArrow', icon: 'btnDrawArrow', label: 'imageeditor.toolbox.tooltip.btnPaintArrow', ...line },
  text: { id: 'imgDrawText', icon: 'btnDrawText', label: 'imageeditor.toolbox.tooltip.btnPaintText', ...writing },
}
