/** What can be drawn on a photo. All measures are pixels of the photo. */
export type Point = readonly [x: number, y: number]
export type Tool = 'square' | 'ellipse' | 'polygon' | 'triangle' | 'pen' | 'arrow' | 'text'

interface Style {
  /** Also the colour of a text and of an arrow's head. */
  line: string
  fill: string | null
  width: number
  /** A list of families as a style sheet writes it. */
  font: string
  fontSize: number
  text: string
  /** 1 unless given. */
  opacity?: number
  /** Corners and ends are round, the pen draws curves, and what is filled has no line around it. */
  isSoft?: boolean
  /** Of an arrow that points to the right and ends at the origin. */
  head?: readonly Point[]
  isBold?: boolean
  textBaseline?: CanvasTextBaseline
}

export interface Shape extends Style {
  action: Tool
  /** Those that were set before the one that finishes it. */
  points: readonly Point[]
  /** Where it was finished, or where the pointer is while it is being drawn. */
  lastPos: Point
}

type Context = CanvasRenderingContext2D

/** Points to the right, with its tip at the origin. */
const head: readonly Point[] = [
  [-20, -10],
  [0, 0],
  [-20, 10],
  [-15, 0],
]

/** The longer side of a photo up to which line widths and font sizes are its pixels. */
const plainSize = 1200

/** How much lines and letters grow on a larger one: on a camera's photo a few pixels couldn't be seen. */
export const weightOn = ({ width, height }: { width: number; height: number }): number =>
  Math.max(1, width / plainSize, height / plainSize)

export function rotatePoint([x, y]: Point, angle: number): Point {
  return [x * Math.cos(angle) - y * Math.sin(angle), x * Math.sin(angle) + y * Math.cos(angle)]
}

/** The outline of a head at the tip of a shaft. */
export function arrowHead([startX, startY]: Point, [tipX, tipY]: Point, outline = head): Point[] {
  const angle = Math.atan2(tipY - startY, tipX - startX)
  return outline.map((point) => rotatePoint(point, angle)).map(([x, y]) => [x + tipX, y + tipY])
}

/** Never without extent, or nothing would be seen of it. */
export function boxOf([x1, y1]: Point, [x2, y2]: Point): [left: number, top: number, width: number, height: number] {
  return [Math.min(x1, x2), Math.min(y1, y2), Math.abs(x2 - x1) || 1, Math.abs(y2 - y1) || 1]
}

function trace(context: Context, points: readonly Point[]): void {
  context.beginPath()
  const [x, y] = points[0]!
  // A line of no length would be invisible.
  if (points.every((point) => point[0] === x && point[1] === y)) context.rect(x, y, 1, 1)
  else for (const point of points) context.lineTo(...point)
}

type Finish = Pick<Style, 'fill' | 'isSoft'>

function paint(context: Context, { fill, isSoft }: Finish, lineJoin: CanvasLineJoin, lineCap: CanvasLineCap): void {
  Object.assign(context, isSoft ? { lineJoin: 'round', lineCap: 'round' } : { lineJoin, lineCap })
  if (fill) {
    context.fillStyle = fill
    context.fill()
  }
  if (!fill || !isSoft) context.stroke()
}

/** Bends at every point towards the middle between it and the next one. */
function drawCurve(context: Context, { points, lastPos, line, width }: Shape): void {
  const [first, ...bends] = points as [Point, ...Point[]]
  if ([...bends, lastPos].every(([x, y]) => x === first[0] && y === first[1])) {
    context.arc(...first, width / 2, 0, 2 * Math.PI)
    return paint(context, { fill: line, isSoft: true }, 'round', 'round')
  }
  context.moveTo(...first)
  bends.forEach(([x, y], index) => {
    const next = bends[index + 1]
    const end: Point = next ? [(x + next[0]) / 2, (y + next[1]) / 2] : lastPos
    context.quadraticCurveTo(x, y, ...end)
  })
  context.lineTo(...lastPos)
  paint(context, { fill: null }, 'round', 'round')
}

function drawCorners(context: Context, { points, lastPos, fill, isSoft }: Shape, isClosed: boolean): void {
  const hasArea = points.length > 1
  trace(context, [...points, lastPos])
  if (hasArea && isClosed) context.closePath()
  paint(context, { fill: hasArea ? fill : null, isSoft }, 'miter', 'butt')
}

export const fontOf = ({ isBold, fontSize, font }: Style): string => `${isBold ? 'bold ' : ''}${fontSize}px ${font}`

const painters: Record<Tool, (context: Context, shape: Shape, isPreview: boolean) => void> = {
  square(context, { points, lastPos, fill, isSoft }) {
    context.rect(...boxOf(points[0]!, lastPos))
    paint(context, { fill, isSoft }, 'miter', 'square')
  },
  ellipse(context, { points, lastPos, fill, isSoft }) {
    const [left, top, width, height] = boxOf(points[0]!, lastPos)
    context.ellipse(left + width / 2, top + height / 2, width / 2, height / 2, 0, 0, 2 * Math.PI)
    paint(context, { fill, isSoft }, 'round', 'butt')
  },
  triangle: (context, shape) => drawCorners(context, shape, true),
  polygon: (context, shape, isPreview) => drawCorners(context, shape, !isPreview),
  pen(context, shape) {
    if (shape.isSoft) return drawCurve(context, shape)
    trace(context, [...shape.points, shape.lastPos])
    paint(context, { fill: null }, 'round', 'round')
  },
  arrow(context, { points, lastPos, line, head, isSoft }) {
    trace(context, [points[0]!, lastPos])
    paint(context, { fill: null }, 'round', 'round')
    trace(context, arrowHead(points[0]!, lastPos, head))
    context.closePath()
    paint(context, { fill: line, isSoft }, 'miter', 'butt')
  },
  text(context, shape) {
    const { lastPos, line, fontSize, text, textBaseline = 'alphabetic' } = shape
    const [x, y] = lastPos
    Object.assign(context, { fillStyle: line, font: fontOf(shape), textBaseline })
    text.split('\n').forEach((words, index) => context.fillText(words, x, y + index * fontSize))
  },
}

/** The shape with lines, letters and head of this weight. */
export function weighted(shape: Shape, weight: number): Shape {
  return {
    ...shape,
    width: shape.width * weight,
    fontSize: shape.fontSize * weight,
    head: (shape.head ?? head).map(([x, y]): Point => [x * weight, y * weight]),
  }
}

export function drawShape(context: Context, shape: Shape, isPreview = false): void {
  if (shape.action !== 'text' && shape.points.length === 0) return
  context.save()
  Object.assign(context, { strokeStyle: shape.line, lineWidth: shape.width, globalAlpha: shape.opacity ?? 1 })
  context.beginPath()
  painters[shape.action](context, shape, isPreview)
  context.restore()
}

const pointsBeforeEnd: Record<Tool, number> = {
  text: 0,
  square: 1,
  ellipse: 1,
  arrow: 1,
  pen: 1,
  triangle: 2,
  polygon: 2,
}

/** Where a click finishes the shape; nothing when it only adds a point. A polygon ends within `reach` of its last or first corner. */
export function endOf(tool: Tool, points: readonly Point[], click: Point, reach: number): Point | undefined {
  if (points.length < pointsBeforeEnd[tool]) return undefined
  if (tool !== 'polygon') return click
  const isNear = ([x, y]: Point) => Math.abs(x - click[0]) < reach && Math.abs(y - click[1]) < reach
  return [points.at(-1)!, points[0]!].find(isNear)
}
