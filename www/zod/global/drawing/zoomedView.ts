import './drawing.css'
import type { Point } from './shapes.ts'

/** Percent. Fitting may go beyond them. */
const limits = { least: 10, most: 200, step: 10 }

/** Shows canvases of one size above each other, in the middle of a panel that scrolls. Zooming never touches their pixels. */
export class ZoomedView {
  /** Percent. */
  zoom = 100
  zoomType: 'fit' | '%' = 'fit'
  readonly sizeWrapper = Object.assign(document.createElement('div'), { className: 'drawingLayers' })
  readonly #panel: HTMLElement
  readonly #canvas: HTMLCanvasElement

  constructor(panel: HTMLElement, canvas: HTMLCanvasElement, ...above: HTMLCanvasElement[]) {
    this.#panel = panel
    this.#canvas = canvas
    this.sizeWrapper.append(canvas, ...above)
    panel.classList.add('drawingPanel')
    panel.replaceChildren(this.sizeWrapper)
    this.fitToScreen()
  }

  fitToScreen(): void {
    // With the room of the scroll bars, which go away.
    const { offsetWidth, offsetHeight } = this.#panel
    this.#apply('fit', Math.min(offsetWidth / this.#canvas.width, offsetHeight / this.#canvas.height) * 100)
  }

  originalSize(): void {
    this.#apply('%', 100)
  }

  /** For a caller with steps and limits of its own. What is in the middle of the panel stays there. */
  zoomTo(percent: number): void {
    const panel = this.#panel
    const { left, top } = panel.getBoundingClientRect()
    const [x, y] = this.calcImgPos(left + panel.clientWidth / 2, top + panel.clientHeight / 2)
    this.#apply('%', percent)
    panel.scrollTo((x * percent) / 100 - panel.clientWidth / 2, (y * percent) / 100 - panel.clientHeight / 2)
  }

  zoomIn(): void {
    this.#apply('%', Math.min(this.zoom + limits.step, limits.most))
  }

  zoomOut(): void {
    this.#apply('%', Math.max(this.zoom - limits.step, limits.least))
  }

  /** The panel has another size. */
  resize(): void {
    if (this.zoomType === 'fit') this.fitToScreen()
  }

  /** The pixel of the picture at a place of the window; beside the picture, the nearest one. */
  calcImgPos(clientX: number, clientY: number): Point {
    const { left, top } = this.sizeWrapper.getBoundingClientRect()
    const within = (offset: number, size: number): number => {
      const position = (offset / this.zoom) * 100
      return position > size ? size - 1 : Math.max(0, position)
    }
    return [within(clientX - left, this.#canvas.width), within(clientY - top, this.#canvas.height)]
  }

  #apply(zoomType: ZoomedView['zoomType'], zoom: number): void {
    Object.assign(this, { zoomType, zoom })
    this.#panel.dataset.zoomType = zoomType
    this.sizeWrapper.style.width = `${Math.round((this.#canvas.width * zoom) / 100)}px`
    this.sizeWrapper.style.height = `${Math.round((this.#canvas.height * zoom) / 100)}px`
  }
}
