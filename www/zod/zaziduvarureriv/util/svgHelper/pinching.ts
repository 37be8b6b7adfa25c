/*
 * Zooms with two fingers by scaling a bitmap in place of the drawing, whose many shapes would be
 * slow to render at each move. The bitmap is made once, some time after the drawing is shown. A
 * pinch swaps it in and remembers the starting width and the point to hold; each resize is
 * computed from these, so startPinch has to come first. At the end the drawing returns and takes
 * over the layout.
 */
import { browserData } from '../../model/browserData.ts'
import { layOut, limitWidth, placeInContainer, placePicture, pointAt } from './layout.ts'
import type { Pinching, Subject, SvgHelper } from './viewer.ts'

/** A picture of the drawing without what must not be measured or drawn outside the page. */
function snapshotMarkup(drawing: SVGSVGElement, width: number, height: number): string {
  const copy = drawing.cloneNode(true) as SVGSVGElement
  for (const element of copy.querySelectorAll('metadata, .zidAdOverlay, .zidAdSelectionLayer, .zidAdImgFlag'))
    element.remove()
  // The style holds the position and the scale that placePicture set for the page, which would
  // distort the picture.
  copy.removeAttribute('style')
  copy.setAttribute('xmlns', 'http://www.w3.org/2000/svg')
  copy.setAttribute('width', String(width))
  copy.setAttribute('height', String(height))
  return new XMLSerializer().serializeToString(copy)
}

const snapshotDelay = 200

function takeSnapshot(viewer: SvgHelper): void {
  const drawing = viewer.$svgElement
  if (!drawing || !viewer.svgWidth) return
  const width = viewer.snapshotWidth
  const height = Math.round((width * viewer.svgHeight) / viewer.svgWidth)
  const picture = new Image(width, height)
  picture.onload = () => {
    // Loading is asynchronous, so another drawing may be shown by now; a picture of the old one is
    // dropped.
    if (drawing !== viewer.$svgElement) return
    const canvas = document.createElement('canvas')
    Object.assign(canvas, { width, height })
    canvas.getContext('2d')?.drawImage(picture, 0, 0, width, height)
    const snapshot = new Image()
    snapshot.id = 'zidAdSvgSnapshot'
    snapshot.className = 'zidAdPanel'
    snapshot.alt = ''
    snapshot.style.display = 'none'
    snapshot.src = canvas.toDataURL('image/png')
    viewer.$snapshot = snapshot
    viewer.element.append(snapshot)
  }
  // Without the picture a pinch takes effect when the fingers leave.
  picture.onerror = () => console.warn(`No small picture of the drawing of group ${viewer.group}`)
  picture.src = `data:image/svg+xml,${encodeURIComponent(snapshotMarkup(drawing, width, height))}`
}

/** Two fingers resize a small picture of the drawing; the drawing itself follows when they leave. */
export const pinching: Subject<Pinching> = {
  startPinch(x, y) {
    this.clearTouchTimer()
    this.showSnapshotForPinchZoom()
    this.pinchZoomStartWidth = this.currentWidth
    // Kept in drawing units, the anchor stays valid while the width changes.
    const anchor = pointAt(this, placeInContainer(this, x, y))
    this.pinchZoomSvgX = anchor.x
    this.pinchZoomSvgY = anchor.y
  },

  endPinch() {
    this.removeSnapshotForPinchZoom()
    if (browserData.mobileMode)
      this.pinchResize(this.touchEndX1, this.touchEndY1, this.touchEndX2, this.touchEndY2, false)
  },

  createSnapshotForPinchZoom() {
    // Not before the drawing itself is on the screen.
    this.snapshotTimer = setTimeout(() => takeSnapshot(this), snapshotDelay)
  },

  // Without a snapshot this does nothing, so the drawing stays visible, and temporary resizes
  // return early.
  showSnapshotForPinchZoom() {
    if (!this.$snapshot || !this.$svgElement) return
    placePicture(this, this.$snapshot)
    this.$snapshot.style.display = ''
    this.$svgElement.style.display = 'none'
  },

  removeSnapshotForPinchZoom() {
    if (!this.$snapshot || !this.$svgElement) return
    // Read before the swap and restored after it, since exchanging the pictures can change the
    // scroll range and so move the position.
    const { scrollLeft, scrollTop } = this.element
    placePicture(this, this.$svgElement)
    this.$svgElement.style.display = ''
    this.$snapshot.style.display = 'none'
    this.element.scrollTo(scrollLeft, scrollTop)
  },

  // Compares the distance of the fingers with that at the start, not at the last move, so limited
  // widths do not add up to an error. From 100 to 150 pixels the factor is 1.5, and a starting
  // width of 800 becomes 1200 before limitWidth.
  pinchResize(x1, y1, x2, y2, temporary) {
    const picture = temporary ? this.$snapshot : this.$svgElement
    if (!picture || !this.svgWidth) return
    const start = Math.hypot(this.touchStartX2 - this.touchStartX1, this.touchStartY2 - this.touchStartY1)
    // Two fingers on one spot have no distance to compare with.
    const factor = start > 0 ? Math.hypot(x2 - x1, y2 - y1) / start : 1
    this.currentWidth = limitWidth(this, this.pinchZoomStartWidth * factor)
    layOut(this, picture, {
      place: placeInContainer(this, x1, y1),
      point: { x: this.pinchZoomSvgX, y: this.pinchZoomSvgY },
    })
  },
}
