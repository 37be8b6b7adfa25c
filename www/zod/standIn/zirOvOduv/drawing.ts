/** The drawing of one group, in the colours of the legend, with the flags of its parts. */
import { attribute, markup, setMarkup, type Markup } from '../../global/markup.ts'
import { formattingData } from '../../zaziduvarureriv/model/formattingData.ts'
import { positionsData } from '../../zaziduvarureriv/model/positionsData.ts'
import type { SelectablePart } from '../../zaziduvarureriv/model/records.ts'
import { zodInstance } from '../../zaziduvarureriv/older/model/zodClass.ts'
import { readDrawing } from '../../zaziduvarureriv/util/svgHelper/cleanDrawing.ts'
import { isAreaId, polygonOf } from '../../zaziduvarureriv/util/svgHelper/drawingIds.ts'
import { bordersPath } from '../../zaziduvarureriv/util/svgHelper/geometry.ts'
import { splitLabels } from '../plainLabels.ts'
import { element, sides, state, text, type Side } from './state.ts'

const largestZoom = 4
/**
 * This has to agree with `--zoom` on the sheet, since `zoomBy` works out the new scroll position
 * from it. Only `zoomBy` sets the two, and does so together.
 */
let zoom = 1

/**
 * The areas are looked up at each call, because `showDrawing` exchanges the whole drawing.
 */
const areas = (): SVGGElement[] => [...element('Sheet').querySelectorAll('g')].filter(({ id }) => isAreaId(id))

/** The middle of what is in sight stays there. */
export function zoomBy(factor: number): void {
  const view = element('Drawing')
  const next = Math.min(largestZoom, Math.max(1, zoom * factor))
  // With 400 pixels in sight, not scrolled, going from 1 to 2 gives (0 + 200) * 2 / 1 - 200 = 200:
  // the point that was at 200 is now at 400, again in the middle.
  const left = ((view.scrollLeft + view.clientWidth / 2) * next) / zoom - view.clientWidth / 2
  const top = ((view.scrollTop + view.clientHeight / 2) * next) / zoom - view.clientHeight / 2
  // The sheet has to grow before the scrolling, as the browser cuts a scroll position off at the
  // present size. `zoom` changes only now because both sums above need the old value.
  element('Sheet').style.setProperty('--zoom', String((zoom = next)))
  view.scrollTo(left, top)
}

/**
 * A factor of 0 is raised to the lower limit of 1, whatever the zoom was.
 */
export const fitDrawing = (): void => zoomBy(0)

/** The lines that join the borders of a part are no part of it, so a path takes the polygon's colour in its place. */
function outlineBorders(polygon: SVGPolygonElement): void {
  const borders = bordersPath(polygon.getAttribute('points') ?? '')
  // Without a path of borders the polygon keeps its own stroke.
  if (borders === null) return
  const path = document.createElementNS('http://www.w3.org/2000/svg', 'path')
  path.setAttribute('class', 'partBorders')
  path.setAttribute('d', borders)
  polygon.style.stroke = 'none'
  polygon.after(path)
}

export function showDrawing(source: string): void {
  const drawing = readDrawing(source)
  const sheet = element('Sheet')
  // The old drawing goes first, so a source that cannot be read leaves an empty sheet and not the
  // drawing of another group.
  sheet.querySelector('svg')?.remove()
  if (!drawing) return
  const { width, height } = drawing.viewBox.baseVal
  // 800 by 600 gives 1.33. An empty view box gives 0 / 0, which is no number, and counts as
  // square.
  sheet.style.setProperty('--ratio', String(width / height || 1))
  sheet.prepend(drawing)
  splitLabels(drawing)
  // `areas` searches the sheet, so the drawing has to be in it by now.
  for (const area of areas()) area.querySelectorAll<SVGPolygonElement>(':scope > polygon').forEach(outlineBorders)
  fitDrawing()
}

/**
 * A click beside the areas, or a target of null, yields null, which the caller takes as no polygon
 * chosen.
 */
export function polygonAt(target: EventTarget | null): string | null {
  const area = areas().find((candidate) => candidate.contains(target as Node))
  return area ? polygonOf(area.id) : null
}

function materialColour({ materialAttr, glasAttr }: SelectablePart): string | undefined {
  const { svgMaterialAttributeColors, svgGlassColor, svgBrakeLightColor } = formattingData
  // Glass goes before the material: a part with `glasAttr` never gets the colour of its
  // `materialAttr`.
  if (glasAttr) return glasAttr === 'R' ? svgBrakeLightColor : svgGlassColor
  return (svgMaterialAttributeColors as Record<string, string | undefined>)[materialAttr ?? '']
}

const hasPositions = ({ dvn }: Side): boolean =>
  positionsData.currentPositions.some(({ processNumber }) => Number(processNumber) === dvn)

/**
 * Only sides with positions count. A left side whose part has no `dvnRight` gives "both", because
 * there is no other side to tell it from; left and right marked together give the same.
 */
function markOf(here: Side[]): string {
  const marked = here.filter(hasPositions)
  if (marked.length === 0) return ''
  if (marked.every(({ isRight }) => isRight)) return 'right'
  return marked.every(({ isRight, part }) => !isRight && part.dvnRight) ? 'left' : 'both'
}

export function markAreas(): void {
  // Several sides can share a polygon, such as the left and right one of a part. The mark takes
  // all of them into account, the material only the first.
  const byPolygon = Map.groupBy(sides(), ({ polygon }) => polygon)
  for (const area of areas()) {
    const here = byPolygon.get(polygonOf(area.id)) ?? []
    area.dataset.marked = markOf(here)
    area.classList.toggle('chosen', polygonOf(area.id) === state.polygon)
    // Null takes the property away, so an area without a known material does not keep an earlier
    // colour.
    area.style.setProperty('--material', (here[0] && materialColour(here[0].part)) ?? null)
  }
}

/** The page serves its click. */
function flagOf({ dvn, name, polygon, isRight }: Side): Markup | false {
  const note = state.group!.makerNotes?.[dvn]
  const hasPhotos = zodInstance.visualInfoDvns.map(Number).includes(dvn)
  // The area is looked for only when there is a note or a photo to show. A part whose polygon is
  // not in this drawing gets no flag.
  const area = (note || hasPhotos) && areas().find(({ id }) => polygonOf(id) === polygon)
  if (!area) return false
  const box = (area.querySelector<SVGGraphicsElement>(':scope > polygon') ?? area).getBBox()
  const { x, y, width, height } = area.ownerSVGElement!.viewBox.baseVal
  // The middle of the polygon as a share of the view box: a box from 50 to 150 in a width of 400
  // gives 25 percent. Being relative, it holds at any zoom.
  const left = (100 * (box.x + box.width / 2 - x)) / width
  const top = (100 * (box.y + box.height / 2 - y)) / height
  return markup`<button type="button" class="${hasPhotos && 'visualFlagClass'} ${note && 'visualManufacturerClass'} ${isRight && 'ofRightSide'}"
    style="left: ${left}%; top: ${top}%" title="${text('flags', name)}" data-dvn="${dvn}"${attribute('data-etn', note?.etn)}${attribute(
      'data-footnote',
      note?.footnote,
    )} data-has-bitmap="${String(note?.hasBitmap ?? false)}"></button>`
}

/**
 * All flags are drawn anew from the present sides. They are measured on the drawing, which
 * therefore has to be in the page first.
 */
export const drawFlags = (): void => setMarkup(element('Flags'), markup`${sides().map(flagOf)}`)
