/*
 * Turns pointer events on the shared canvas into shapes, and cuts the picture to a frame.
 * `setType` to another tool switches drawing off, so `enable` has to follow it. A press then makes
 * a shape, moving stretches it from the start point and the release ends it; a polygon instead
 * gains a point with each press until one lands on a point it already has. These steps share the
 * active shape, the start point and the drawing flag, which undo and redo clear. Results are
 * announced as canvas events, on which the history of the canvas relies.
 */
import { Circle, Rect, Triangle, type Canvas, type FabricObject, type TPointerEventInfo, type XY } from 'fabric'
import { weightOn } from '../../drawing/shapes.ts'
import { fromCorner, setPicture, shownScale, type DrawingOptions } from './canvas.ts'
import { Arrow, DynamicPolyline, DynamicText, RectOverlay, type ShapeOptions } from './shapes.ts'

/** "custom" is the free pen. */
export type ToolType = 'rect' | 'circle' | 'triangle' | 'polygon' | 'arrow' | 'text' | 'custom' | 'crop'

const defaultOptions = { stroke: '#F00', fill: '', strokeWidth: '3', fontSize: '30', fontFamily: 'Arial' }
const noSize = { width: 0, height: 0 }

/**
 * Shapes start without extent, and `#follow` gives them their size or their end point. `noSize` is
 * spread last so that nothing in the options can override it. The free pen is left out, because
 * the canvas's brush draws it.
 */
const makers: Record<Exclude<ToolType, 'custom'>, (start: XY, options: ShapeOptions, text: string) => FabricObject> = {
  polygon: (start, options) => new DynamicPolyline([start, start], options),
  arrow: ({ x, y }, options) => new Arrow([x, y, x, y], options),
  text: (_start, options, text) => new DynamicText(text, options),
  crop: (_start, options) => new RectOverlay({ ...options, ...noSize }),
  rect: (_start, options) => new Rect({ ...options, ...noSize }),
  circle: (_start, options) => new Circle({ ...options, ...noSize }),
  triangle: (_start, options) => new Triangle({ ...options, ...noSize }),
}

/** Pixels of the screen within which a finger hits a point. */
const fingerReach = 20

const toggleControls = (shape: FabricObject, isOn: boolean): void =>
  void shape.set({ selectable: isOn, evented: isOn, hasControls: isOn })

/** Draws new shapes with the pointer, one tool at a time, and cuts the picture to a frame. */
export class DrawableHandler {
  /** What a new text says. */
  startText = 'Type your text'
  readonly #canvas: Canvas
  #type: ToolType | undefined
  #options: DrawingOptions = {}
  #isEnabled = false
  #isDrawing = false
  /** In progress, or finished last. */
  #active: FabricObject | undefined
  #start: XY = { x: 0, y: 0 }

  constructor(canvas: Canvas) {
    this.#canvas = canvas
    canvas.on('mouse:down', (event) => this.#onDown(event))
    canvas.on('mouse:move', ({ scenePoint }) => this.#follow(scenePoint))
    canvas.on('mouse:up', () => this.#onUp())
    canvas.on('options:modified', () => {
      const { stroke, strokeWidth } = this.#shapeOptions()
      Object.assign(canvas.freeDrawingBrush!, { color: stroke, width: strokeWidth })
    })
    canvas.on('path:created', ({ path }) => toggleControls(path, false))
    // Undo and redo take all shapes off and put others on, so the one held here as active may be
    // gone.
    for (const name of ['edition:undo', 'edition:redo'] as const) canvas.on(name, () => this.#startAfresh())
  }

  /** What the tool before has begun is ended first. */
  setType(type: ToolType): void {
    if (type !== this.#type) this.disable()
    this.#type = type
  }

  setOptions(options: DrawingOptions): void {
    this.#options = { ...options }
    this.#canvas.fire('options:modified', this.#options)
  }

  /** "validate" confirms or drops the crop frame. */
  setOption(name: keyof DrawingOptions | 'validate', value: string | boolean): void {
    if (name !== 'validate') this.setOptions({ ...this.#options, [name]: String(value) })
    else if (value === true) this.crop()
    else this.#dropFrame()
  }

  isEnabled(): boolean {
    return this.#isEnabled
  }

  enable(): void {
    if (this.#isEnabled) return
    this.#isEnabled = true
    Object.assign(this.#canvas, { selection: false, allowTouchScrolling: false, defaultCursor: 'crosshair' })
    this.#startAfresh()
  }

  disable(): void {
    if (!this.#isEnabled) return
    const canvas = this.#canvas
    this.#dropFrame()
    // Read after `#dropFrame`, which clears the flag: a dropped crop frame is no result, while a
    // half-drawn polygon stays on the canvas and is reported as finished.
    const wasDrawing = this.#isDrawing
    this.#isEnabled = this.#isDrawing = false
    this.#active = undefined
    Object.assign(canvas, {
      isDrawingMode: false,
      selection: true,
      allowTouchScrolling: true,
      defaultCursor: 'default',
    })
    canvas.forEachObject((shape) => toggleControls(shape, true))
    canvas.requestRenderAll()
    if (wasDrawing) canvas.fire('object:finishedDrawing', {})
  }

  enableDrawing(x: number, y: number): void {
    if (this.#isDrawing || !this.#type) return
    this.#canvas.discardActiveObject()
    if (this.#active) toggleControls(this.#active, false)
    this.#isDrawing = true
    if (this.#type === 'custom') {
      this.#canvas.isDrawingMode = true
      return
    }
    this.#start = { x, y }
    this.#active = makers[this.#type](this.#start, { ...this.#shapeOptions(), left: x, top: y }, this.startText)
    toggleControls(this.#active, false)
    this.#canvas.add(this.#active)
  }

  disableDrawing(): void {
    if (!this.#isDrawing) return
    this.#isDrawing = this.#canvas.isDrawingMode = false
    // A click without a drag: such a frame can't be grabbed, and would leave nothing of the picture.
    if (this.#frame && !this.#areaOf(this.#frame)) return this.#dropFrame()
    const target = this.#active
    if (target) {
      toggleControls(target, true)
      this.#canvas.setActiveObject(target)
      this.#canvas.requestRenderAll()
    }
    this.#canvas.fire('object:finishedDrawing', { target })
    if (!(target instanceof DynamicText)) return
    target.enterEditing()
    target.selectAll()
  }

  /** What was drawn becomes part of the cut picture. */
  crop(): void {
    // Measured first, since `#dropFrame` forgets the frame. The frame is then removed before the
    // picture is taken, or it would be part of the cut.
    const area = this.#frame && this.#areaOf(this.#frame)
    this.#dropFrame()
    if (!area) return
    const cut = this.#canvas.toCanvasElement(1, area)
    this.#canvas.clear()
    setPicture(this.#canvas, cut)
    this.#canvas.fire('object:cropped')
  }

  get #frame(): RectOverlay | undefined {
    return this.#active instanceof RectOverlay ? this.#active : undefined
  }

  /** The whole pixels of the picture that it covers, as its handles have sized it. */
  #areaOf(frame: RectOverlay) {
    const { left: x, top: y } = frame
    const [left, top] = [Math.max(0, Math.round(x)), Math.max(0, Math.round(y))]
    // The far edge is rounded and limited by itself, then the near edge is subtracted. On a
    // picture of 800 by 600, a frame at -10.4, 20.6 with a scaled size of 300 by 700 gives left 0,
    // top 21, width 290 - 0 = 290 and height 600 - 21 = 579. A frame wholly outside comes out at
    // zero or below, and so counts as no area.
    const width = Math.min(this.#canvas.width, Math.round(x + frame.getScaledWidth())) - left
    const height = Math.min(this.#canvas.height, Math.round(y + frame.getScaledHeight())) - top
    return width > 0 && height > 0 ? { left, top, width, height } : undefined
  }

  #dropFrame(): void {
    if (!this.#frame) return
    this.#canvas.remove(this.#frame)
    this.#active = undefined
    this.#isDrawing = false
  }

  /** While a tool is in use, a click on an older shape draws instead of selecting it. */
  #startAfresh(): void {
    this.#active = undefined
    this.#isDrawing = false
    this.#canvas.discardActiveObject()
    this.#canvas.forEachObject((shape) => toggleControls(shape, !this.#isEnabled))
    this.#canvas.requestRenderAll()
    // No press in `#onDown` starts the free pen, so it is made ready here; the coordinates go
    // unused.
    if (this.#isEnabled && this.#type === 'custom') this.enableDrawing(0, 0)
  }

  get #weight(): number {
    return weightOn(this.#canvas)
  }

  #shapeOptions() {
    // With a weight of 2, the text '3' becomes 6 pixels of the picture. Zero, or text that doesn't
    // begin with a number, counts as 1, so a line keeps some width.
    const sized = (text: string): number => (Number.parseInt(text) || 1) * this.#weight
    const { stroke, fill, strokeWidth, fontSize, fontFamily } = { ...defaultOptions, ...this.#options }
    return {
      ...fromCorner,
      objectCaching: false,
      strokeLineJoin: 'round' as const,
      stroke,
      fill: fill || stroke,
      strokeWidth: sized(strokeWidth),
      ...(this.#type === 'text' && { fontFamily: fontFamily || 'Arial', fontSize: sized(fontSize) }),
    }
  }

  #onDown({ e: event, target, scenePoint: { x, y } }: TPointerEventInfo): void {
    if (!this.#isEnabled || this.#type === 'custom' || this.#frame) return
    const shape = this.#active
    // The shape finished last can still be moved, so a press on it draws nothing. With the polygon
    // tool a press there does draw.
    if (shape && target === shape && this.#type !== 'polygon') return
    if (!(this.#isDrawing && shape instanceof DynamicPolyline)) return this.enableDrawing(x, y)
    // Measured on the screen: a large photo is shown small.
    const reach = Math.max((2 * shape.strokeWidth) / this.#weight, event.type === 'touchstart' ? fingerReach : 0)
    // Screen pixels are turned into those of the picture. At a scale of 0.25 a finger's reach of
    // 20 becomes 80, and a mouse with stroke width '3' reaches 6 / 0.25 = 24. The limit of 1 keeps
    // the reach from shrinking when the picture is shown enlarged.
    const fixed = shape.approxContainsPoint(x, y, reach / Math.min(shownScale(this.#canvas), 1))
    if (fixed) {
      shape.target(fixed.x, fixed.y)
      this.disableDrawing()
    } else {
      shape.addPoint(x, y)
      this.#canvas.requestRenderAll()
    }
  }

  #follow({ x, y }: XY): void {
    const shape = this.#active
    if (!this.#isDrawing || !shape) return
    const [width, height] = [Math.abs(x - this.#start.x), Math.abs(y - this.#start.y)]
    // The smaller coordinates make the corner, so dragging up or left works too: from 100, 100 to
    // 40, 70 gives left 40, top 70, width 60 and height 30. A circle takes half the diagonal as
    // its radius, so a drag of 30 by 40 gives 25.
    const corner = { left: Math.min(x, this.#start.x), top: Math.min(y, this.#start.y) }
    if (shape instanceof Arrow || shape instanceof DynamicPolyline) shape.target(x, y)
    else if (shape instanceof DynamicText) shape.set({ left: x, top: y })
    else if (shape instanceof Circle) shape.set({ ...corner, radius: Math.hypot(width, height) / 2 })
    else shape.set({ ...corner, width, height })
    shape.setCoords()
    this.#canvas.requestRenderAll()
  }

  #onUp(): void {
    // A polygon goes on after the release, its open end following the pointer. The free pen stays
    // in drawing mode for the next stroke, so here the stroke is merely reported.
    if (!this.#isEnabled || this.#type === 'polygon') return
    if (this.#type === 'custom') this.#canvas.fire('object:finishedDrawing', {})
    else this.disableDrawing()
  }
}
