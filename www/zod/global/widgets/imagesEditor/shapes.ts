import { IText, Polygon, Polyline, Rect, type FabricObjectProps, type TextProps, type XY } from 'fabric'
import { arrowHead, type Point } from '../../drawing/shapes.ts'

export type ShapeOptions = Partial<FabricObjectProps> & Partial<Pick<TextProps, 'fontFamily' | 'fontSize'>>

type Line = [x1: number, y1: number, x2: number, y2: number]

/** The shaft is half as wide as `head`, the base of the head twice; the tip lies 5 beyond the end. */
export function arrowOutline([x1, y1, x2, y2]: Line, head: number): XY[] {
  const start = -Math.hypot(x2 - x1, y2 - y1)
  const side: Point[] = [
    [start, 0],
    [start, head / 4],
    [-head, head / 4],
    [-head, head],
  ]
  const otherSide = side.map(([x, y]): Point => [x, -y]).toReversed()
  return arrowHead([x1, y1], [x2, y2], [...side, [5, 0], ...otherSide]).map(([x, y]) => ({ x, y }))
}

/** The points are places on the canvas, and the shape's box follows them. */
function setPoints(shape: Polyline, points: XY[]): void {
  shape.set({ points })
  shape.setBoundingBox(true)
  shape.setCoords()
}

export class Arrow extends Polygon {
  pts: Line
  headSize: number

  constructor(pts: Line, options: ShapeOptions) {
    super([], options)
    this.pts = pts
    this.headSize = 12 + 4 * this.strokeWidth
    this.target(pts[2], pts[3])
  }

  target(x: number, y: number): void {
    this.pts = [this.pts[0], this.pts[1], x, y]
    setPoints(this, arrowOutline(this.pts, this.headSize))
  }
}

/** Its last point follows the pointer. */
export class DynamicPolyline extends Polyline {
  constructor(points: XY[], options: ShapeOptions) {
    super([], options)
    setPoints(this, points)
  }

  target(x: number, y: number): void {
    setPoints(this, [...this.points.slice(0, -1), { x, y }])
  }

  addPoint(x: number, y: number): void {
    setPoints(this, [...this.points.slice(0, -1), { x, y }, { x, y }])
  }

  approxContainsPoint(x: number, y: number, tolerance: number): XY | undefined {
    return this.points.slice(0, -1).find((point) => Math.hypot(point.x - x, point.y - y) <= tolerance)
  }
}

export class DynamicText extends IText {
  constructor(text: string, { fill, ...options }: ShapeOptions) {
    // Hollow letters can't be read on a photo.
    super(text, { ...options, fill: fill === 'transparent' ? options.stroke : fill, strokeWidth: 0 })
  }

  /** Outside a modal dialog the field that takes the keys could not get the cursor. */
  override initHiddenTextarea(): void {
    this.hiddenTextareaContainer = this.canvas?.getElement().parentElement ?? null
    super.initHiddenTextarea()
  }
}

/** The crop frame. It dims all that lies outside it. */
export class RectOverlay extends Rect {
  overlayFill = 'rgba(0, 0, 0, 0.55)'
  /** It is no step of the history. */
  readonly presentStateSaving = true

  constructor(options: ShapeOptions) {
    super({ ...options, fill: 'transparent', strokeWidth: 0, lockRotation: true, lockScalingFlip: true })
    this.setControlVisible('mtr', false)
  }

  override render(context: CanvasRenderingContext2D): void {
    const { left, top, width, height } = this.getBoundingRect()
    context.save()
    context.beginPath()
    context.rect(0, 0, this.canvas!.width, this.canvas!.height)
    context.rect(left, top, width, height)
    context.fillStyle = this.overlayFill
    context.fill('evenodd')
    context.restore()
  }
}
