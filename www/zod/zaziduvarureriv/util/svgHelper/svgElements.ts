import { boxAround, readPoints, type Box, type Point } from './geometry.ts'

type Attributes = Record<string, string | number>

export function createSvg<Name extends keyof SVGElementTagNameMap>(
  name: Name,
  attributes: Attributes = {},
): SVGElementTagNameMap[Name] {
  const element = document.createElementNS('http://www.w3.org/2000/svg', name)
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, String(value))
  return element
}

/** From the element's own coordinates to those of the drawing. */
function matrixInDrawing(element: SVGGraphicsElement): DOMMatrix | null {
  if (!element.closest('[transform]')) return null
  const own = element.getScreenCTM()
  const drawing = element.ownerSVGElement?.getScreenCTM()
  return own && drawing ? DOMMatrix.fromMatrix(drawing).inverse().multiply(DOMMatrix.fromMatrix(own)) : null
}

/** A deep copy that stands at the same place when it hangs directly below the drawing. */
export function copyInPlace<Type extends Element>(element: Type): Type {
  const copy = element.cloneNode(true) as Type
  const matrix = element instanceof SVGGraphicsElement ? matrixInDrawing(element) : null
  if (matrix)
    copy.setAttribute('transform', `matrix(${[matrix.a, matrix.b, matrix.c, matrix.d, matrix.e, matrix.f].join(' ')})`)
  return copy
}

/** The box around an element in the coordinates of the drawing; null when nothing of it is rendered. */
export function boxInDrawing(element: Element): Box | null {
  if (!(element instanceof SVGGraphicsElement)) return null
  const box = measure(element)
  if (box?.width === 0 && box.height === 0) return null
  const matrix = box && matrixInDrawing(element)
  if (!matrix) return box
  const corners = [
    [box.x, box.y],
    [box.x + box.width, box.y],
    [box.x + box.width, box.y + box.height],
    [box.x, box.y + box.height],
  ].map(([x, y]) => matrix.transformPoint({ x, y }))
  return boxAround(corners)
}

/** Null when the element is not rendered; some engines report that as an error. */
export function measure(element: SVGGraphicsElement): Box | null {
  try {
    const { x, y, width, height } = element.getBBox()
    return { x, y, width, height }
  } catch {
    return null
  }
}

/** The corners of a polygon in the coordinates of the drawing. */
export function cornersInDrawing(element: Element): Point[] {
  const points = readPoints(element.getAttribute('points') ?? '')
  const matrix = points.length > 0 && element instanceof SVGGraphicsElement ? matrixInDrawing(element) : null
  return matrix ? points.map((point) => matrix.transformPoint(point)) : points
}
