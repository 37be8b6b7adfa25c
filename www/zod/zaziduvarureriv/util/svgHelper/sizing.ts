import { fitMarks, fittingWidth, innerSize, keepReadable, layOut, limitWidth, overlayOf, pointAt } from './layout.ts'
import type { Sizing, Subject, SvgHelper } from './viewer.ts'
import { endWheelZoom } from './wheel.ts'

const zoomStep = 1.25
/** Milliseconds after the last step until the drawing is drawn sharp in its new size. */
const zoomRest = 250

/** Between the steps the drawing is scaled as a picture, which is quick and a little blurred. */
function zoom(viewer: SvgHelper, factor: number, x?: number, y?: number): void {
  if (viewer.currentWidth === 0) viewer.fitToScreen(false)
  viewer.currentWidth = limitWidth(viewer, viewer.currentWidth * factor)
  viewer.element.classList.add('zidAdZooming')
  if (viewer.zoomTimer) clearTimeout(viewer.zoomTimer)
  viewer.zoomTimer = setTimeout(() => {
    viewer.zoomTimer = null
    endWheelZoom(viewer)
    viewer.element.classList.remove('zidAdZooming')
    fitMarks(viewer)
  }, zoomRest)
  viewer.resizeImg(x, y)
}

/** Fits, zooms and scrolls the drawing. It is never drawn anew: only its size, its place and the scroll position change. */
export const sizing: Subject<Sizing> = {
  resize() {
    if (!this.$svgElement) return
    const { width, height } = innerSize(this.element)
    if (width === this.elementWidth && height === this.elementHeight) return
    this.elementWidth = width
    this.elementHeight = height
    this.currentWidth = 0
    keepReadable(this)
    this.resizeImg()
  },

  fitToScreen(redraw = true) {
    if (!this.elementWidth || !this.elementHeight || !this.svgWidth) {
      this.currentWidth = 0
      return
    }
    this.currentWidth = limitWidth(this, fittingWidth(this))
    if (redraw) this.resizeImg()
  },

  fitToWidth(redraw = true) {
    const { width, height } = innerSize(this.element)
    if (!width || !height) return
    this.currentWidth = this.elementWidth - 20
    if (redraw) this.resizeImg()
  },

  resizeImg(x, y) {
    if (!this.$svgElement || !this.elementWidth || !this.elementHeight || !this.svgWidth) return
    if (this.currentWidth === 0) this.fitToScreen(false)
    const place = { x: this.elementWidth / 2, y: this.elementHeight / 2 }
    const point = { x: this.svgWidth / 2, y: this.svgHeight / 2 }
    const under = pointAt(this, { x: x ?? 0, y: y ?? 0 })
    if (x !== undefined && x >= this.imgLeft && x <= this.imgLeft + this.imgWidth) {
      place.x = x
      point.x = under.x
    }
    if (y !== undefined && y >= this.imgTop && y <= this.imgTop + this.imgHeight) {
      place.y = y
      point.y = under.y
    }
    layOut(this, this.$svgElement, { place, point })
  },

  zoomIn(x, y) {
    zoom(this, zoomStep, x, y)
  },
  zoomOut(x, y) {
    zoom(this, 1 / zoomStep, x, y)
  },

  scrollToTop() {
    this.element.scrollTop = 0
  },
  scrollToBottom() {
    this.element.scrollTop = this.element.scrollHeight
  },

  /** Keeps the canvas of the area selection over the drawing, half a drawing larger on every side. */
  adjustSvgSelElementPos() {
    const overlay = overlayOf(this)
    const canvas = overlay?.querySelector<SVGElement>(`[id="${this.selSvgId}"]`)
    if (!overlay || !canvas || overlay.style.display === 'none') return
    const { scrollLeft, scrollTop } = this.element
    Object.assign(overlay.style, { left: `${scrollLeft}px`, top: `${scrollTop}px` })
    Object.assign(canvas.style, {
      width: `${2 * this.imgWidth}px`,
      height: `${2 * this.imgHeight}px`,
      left: `${this.imgLeft - scrollLeft - this.imgWidth / 2}px`,
      top: `${this.imgTop - scrollTop - this.imgHeight / 2}px`,
    })
  },
}
