import { createElement, markup } from '../../../global/markup.ts'
import { configurationData } from '../../model/configurationData.ts'
import { formattingData } from '../../model/formattingData.ts'
import type { EntriesOfGroup, LocationsOfGroup } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { svgFormatter } from '../svgFormatter.ts'
import { isAreaId, mainLayerId, polygonOf } from './drawingIds.ts'
import { bordersPath, type Box } from './geometry.ts'
import { createOverlays } from './overlays.ts'
import { copyInPlace, createSvg, measure } from './svgElements.ts'
import type { DrawnArea, Preparing, Subject, SvgHelper } from './viewer.ts'

const shapeNames = 'polygon, path, rect, circle, ellipse, polyline, line'

/** The coordinate system that the drawing was made in. */
function windowOf(drawing: SVGSVGElement, layer: SVGGraphicsElement): Box {
  const { x, y, width, height } = drawing.viewBox.baseVal ?? { x: 0, y: 0, width: 0, height: 0 }
  if (width && height) return { x, y, width, height }
  const [ownWidth, ownHeight] = ['width', 'height'].map((name) => Number.parseFloat(drawing.getAttribute(name) ?? ''))
  return ownWidth && ownHeight ? { x: 0, y: 0, width: ownWidth, height: ownHeight } : measure(layer)!
}

function areaOf(shape: Element, layer: Element): SVGElement | null {
  for (let element: Element | null = shape; element && element !== layer; element = element.parentElement)
    if (element instanceof SVGElement && isAreaId(element.id)) return element
  return null
}

const isTextBox = (shape: Element): boolean => shape.parentElement?.querySelector(':scope > text') !== null

/**
 * The shapes that make up each selectable area: those that respond to the mouse, else its polygons, else all. The box of a
 * caption counts only where nothing else stands for the part.
 */
function collectAreas(layer: Element): Map<SVGElement, SVGElement[]> {
  const areas = new Map<SVGElement, SVGElement[]>()
  for (const element of layer.querySelectorAll<SVGElement>('[id^="ZAVID_"]'))
    if (isAreaId(element.id)) areas.set(element, [])
  for (const shape of layer.querySelectorAll<SVGElement>(shapeNames)) {
    const area = areaOf(shape, layer)
    if (area) areas.get(area)!.push(shape)
  }
  for (const [area, found] of areas) {
    const drawn = found.filter((shape) => !isTextBox(shape))
    const all = drawn.length > 0 ? drawn : found
    const sensitive = all.filter((shape) => shape.hasAttribute('pointer-events'))
    const polygons = all.filter((shape) => shape.tagName === 'polygon')
    areas.set(area, [sensitive, polygons, all].find((choice) => choice.length > 0) ?? [])
  }
  return areas
}

const decoration = [
  'class',
  'style',
  'cursor',
  'pointer-events',
  'filter',
  'opacity',
  'fill-opacity',
  'stroke-dasharray',
]

/** An invisible copy on which highlights are drawn, so that the drawing itself keeps its look. */
function outlineOf(shape: SVGElement, id: string): SVGElement {
  const outline = copyInPlace(shape)
  for (const name of decoration) outline.removeAttribute(name)
  outline.id = `${id}_selection`
  outline.setAttribute('fill', 'none')
  svgFormatter.setSvgAttribute(outline, { ...formattingData.svgAttribsSelNone, 'stroke-opacity': '0' })
  return outline
}

/** The lines that lead from one border of a part to the next are invisible, and a tap there is meant for what lies below. */
function ignoreConnections(shape: SVGElement): void {
  if (shape.getAttribute('pointer-events') === 'all' && bordersPath(shape.getAttribute('points') ?? '') !== null)
    shape.setAttribute('pointer-events', 'fill')
}

/** For a group that came without an index: what its drawing says about its parts. */
function indexGroup(viewer: SvgHelper, areas: Iterable<SVGElement>): void {
  if (selectablePartsData.entriesByGroup[viewer.group]) return
  const entries: EntriesOfGroup = {}
  const polygons: LocationsOfGroup = {}
  for (const area of areas)
    for (const metadata of area.querySelectorAll('metadata'))
      viewer.indexPositionInfo(polygonOf(area.id), metadata, entries, polygons)
  if (Object.keys(polygons).length > 0)
    selectablePartsData.addLocationData({ [viewer.group]: entries }, { [viewer.group]: polygons })
}

function colorByMaterial(viewer: SvgHelper, area: SVGElement): void {
  const [part] = viewer.getPartsForEntries(viewer.getEntriesForPolygons([polygonOf(area.id)]))
  if (!part) return
  const color = svgFormatter.getMaterialColor(part.materialAttr, part.lacquerPartType, part.glasAttr)
  svgFormatter.colorizeElement(area, color)
}

/** Adds to a drawing, once, what highlights, overlays and selections are drawn on. */
export const preparing: Subject<Preparing> = {
  prepareSvgElements() {
    const drawing = this.$svgElement
    const layer = drawing?.querySelector<SVGGraphicsElement>(`[id="${mainLayerId}"]`)
    if (!drawing || !layer) return
    const area = windowOf(drawing, layer)
    drawing.setAttribute('viewBox', `${area.x} ${area.y} ${area.width} ${area.height}`)
    Object.assign(this, { svgLeft: area.x, svgTop: area.y, svgWidth: area.width, svgHeight: area.height })

    const areas = collectAreas(layer)
    indexGroup(this, areas.keys())
    // Whenever a dialog opens, the browser works out the style of every element of the page anew.
    for (const metadata of layer.querySelectorAll('metadata')) metadata.remove()
    for (const [element, shapes] of areas) {
      const { id } = element
      shapes.forEach(ignoreConnections)
      const drawn = (shapes.length > 0 ? shapes : [null]).map((shape): DrawnArea => ({
        id,
        element,
        shape,
        outline: null,
        path: null,
      }))
      const polygon = polygonOf(id)
      this.areas.set(polygon, [...(this.areas.get(polygon) ?? []), ...drawn])
    }
    const selectionLayer = createSvg('g', {
      id: `selection${this.group}`,
      class: 'zidAdSelectionLayer',
      'pointer-events': 'none',
    })
    if (configurationData.materialColors) for (const element of areas.keys()) colorByMaterial(this, element)
    drawing.append(...createOverlays(this.group, area), selectionLayer)

    const canvas = markup`<div id="${this.selDivId}" style="display: none"><svg id="${this.selSvgId}" viewBox="0 0 ${2 * area.width} ${2 * area.height}"></svg></div>`
    this.element.append(createElement(canvas))
  },

  outlineAreas(areas) {
    const layer = this.$svgElement?.querySelector<SVGElement>(`[id="selection${this.group}"]`)
    if (!layer) return
    // All copies are made before the first is added, since a change costs a new layout of the drawing.
    const outlines = areas.flatMap((area) =>
      area.shape && !area.outline ? [{ area, outline: outlineOf(area.shape, area.id) }] : [],
    )
    for (const { area, outline } of outlines) {
      layer.append(outline)
      area.outline = outline
      area.path = this.createSelectionPath(outline, layer)
    }
  },

  createSelectionPath(outline, layer) {
    const data = bordersPath(outline.getAttribute('points') ?? '')
    if (data === null) return null
    const path = createSvg('path', {
      id: outline.id.replace('_selection', '_selectionPath'),
      d: data,
      fill: 'none',
      'stroke-opacity': 0,
    })
    const transform = outline.getAttribute('transform')
    if (transform) path.setAttribute('transform', transform)
    layer.append(path)
    return path
  },
}
