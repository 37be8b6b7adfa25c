import type { Canvas } from 'fabric'

const step = 0.1

/** Changes only how large the canvas is shown; its pixels stay those of the picture. */
export class ZoomHandler {
  readonly #canvas: Canvas
  readonly #min: number
  readonly #max: number
  #factor = 1
  #fitted = ''

  constructor(canvas: Canvas, minZoom: number, maxZoom: number) {
    this.#canvas = canvas
    this.#min = minZoom
    this.#max = maxZoom
    for (const name of ['object:cropped', 'edition:undo', 'edition:redo'] as const)
      canvas.on(name, () => void (this.#fitted !== this.#size && this.adapt()))
    for (const name of ['selection:created', 'selection:updated'] as const) canvas.on(name, () => this.#sizeHandles())
  }

  getMinZoom(): number {
    return this.#min
  }

  getMaxZoom(): number {
    return this.#max
  }

  zoom(factor: number): void {
    const canvas = this.#canvas
    const zoom = (this.#factor = Math.min(Math.max(factor, this.#min), this.#max))
    canvas.setDimensions({ width: `${canvas.width * zoom}px`, height: `${canvas.height * zoom}px` }, { cssOnly: true })
    this.#sizeHandles()
    canvas.fire('zoom:changed', { zoom })
  }

  zoomIn(): void {
    this.zoom((Math.round(this.#factor / step) + 1) * step)
  }

  zoomOut(): void {
    this.zoom((Math.round(this.#factor / step) - 1) * step)
  }

  /** Shows the whole picture in the element around the canvas, and never larger than it is. */
  adapt(): void {
    const { width, height, wrapperEl } = this.#canvas
    const { offsetWidth, offsetHeight } = wrapperEl.parentElement!
    this.#fitted = this.#size
    this.zoom(offsetWidth > 0 ? Math.min(1, (offsetWidth - 1) / width, (offsetHeight - 1) / height) : 1)
  }

  get #size(): string {
    return `${this.#canvas.width} ${this.#canvas.height}`
  }

  /** They are painted in the picture's pixels, and must suit a finger at any zoom. */
  #sizeHandles(): void {
    const selected = this.#canvas.getActiveObject()
    selected?.set({
      cornerSize: 16 / this.#factor,
      touchCornerSize: 44 / this.#factor,
      borderScaleFactor: 2 / this.#factor,
      transparentCorners: false,
      cornerColor: 'white',
      cornerStrokeColor: 'black',
      borderColor: 'white',
    })
    if (selected?.controls.mtr) selected.controls.mtr.offsetY = -40 / this.#factor
    selected?.setCoords()
    this.#canvas.requestRenderAll()
  }
}
