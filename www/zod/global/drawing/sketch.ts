import { drawShape, type Shape } from './shapes.ts'
import { UndoHistory } from './undoHistory.ts'

const contextOf = (canvas: HTMLCanvasElement): CanvasRenderingContext2D => canvas.getContext('2d')!

/**
 * A photo with shapes on it, at the photo's own size. It keeps the bare photo decoded, so that every step is done at once and
 * none can overtake another.
 */
export class Sketch {
  readonly canvas = document.createElement('canvas')
  /** Lies over the photo and holds the shape that is being drawn. */
  readonly tmpCanvas = document.createElement('canvas')
  readonly history = new UndoHistory<Shape>()
  #photo: HTMLImageElement | HTMLCanvasElement

  /** Rejects for what is no picture. */
  static async open(address: string): Promise<Sketch> {
    const photo = Object.assign(new Image(), { src: address })
    await photo.decode()
    return new Sketch(photo)
  }

  constructor(photo: HTMLImageElement | HTMLCanvasElement) {
    this.#photo = photo
    this.#redraw()
  }

  /** Turning is no step of the history. */
  isTurned = false

  get isModified(): boolean {
    return this.isTurned || this.history.canUndo
  }

  preview(shape: Shape | null): void {
    const context = contextOf(this.tmpCanvas)
    context.clearRect(0, 0, this.tmpCanvas.width, this.tmpCanvas.height)
    if (shape) drawShape(context, shape, true)
  }

  add(shape: Shape): void {
    this.history.add(shape)
    drawShape(contextOf(this.canvas), shape)
  }

  undo(): void {
    if (this.history.undo()) this.#redraw()
  }

  redo(): void {
    const shape = this.history.redo()
    if (shape) drawShape(contextOf(this.canvas), shape)
  }

  /** Turns clockwise. The shapes become part of the photo. */
  rotate(degrees: 90 | 270): void {
    const { width, height } = this.canvas
    const turned = Object.assign(document.createElement('canvas'), { width: height, height: width })
    const context = contextOf(turned)
    context.translate(height / 2, width / 2)
    context.rotate((degrees * Math.PI) / 180)
    context.drawImage(this.canvas, -width / 2, -height / 2)
    this.#photo = turned
    this.isTurned = true
    this.history.clear()
    this.#redraw()
  }

  toJpeg(): string {
    return this.canvas.toDataURL('image/jpeg')
  }

  #redraw(): void {
    const { width, height } = this.#photo
    for (const canvas of [this.canvas, this.tmpCanvas]) Object.assign(canvas, { width, height })
    const context = contextOf(this.canvas)
    // What is transparent would be black in a JPEG.
    context.fillStyle = '#fff'
    context.fillRect(0, 0, width, height)
    context.drawImage(this.#photo, 0, 0)
    for (const shape of this.history.applied) drawShape(context, shape)
  }
}
