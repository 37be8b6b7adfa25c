import { createElement, trustedMarkup } from '../../../global/markup.ts'
import { svgData } from '../../model/svgData.ts'
import { zodImageData } from '../../model/zodImageData.ts'
import { markPoint, type Point } from './geometry.ts'
import { fitMarks } from './layout.ts'
import { boxInDrawing, cornersInDrawing, measure } from './svgElements.ts'
import { renderCheckDelay, type Marks, type Subject, type SvgHelper } from './viewer.ts'

/** Milliseconds that a spotlight is on or off, and until it ends. */
const blinkPhase = 500
const spotlightTime = 20_000

interface Mark {
  attribute: 'zav:flag' | 'zav:ft'
  suffix: '_flag' | '_ft'
  picture: 'image' | 'fasttrack'
  /** Where the picture's corner stands, in drawing units from the middle of the part. */
  offset: Point
}
const imageFlag: Mark = { attribute: 'zav:flag', suffix: '_flag', picture: 'image', offset: { x: -1.75, y: -5 } }
const fastTrackMark: Mark = { attribute: 'zav:ft', suffix: '_ft', picture: 'fasttrack', offset: { x: 0, y: 0 } }

function isRendered(viewer: SvgHelper): boolean {
  const group = viewer.$svgElement?.querySelector('g')
  if (!group || measure(group)) return true
  if (viewer.flagsRetryTimeout) clearTimeout(viewer.flagsRetryTimeout)
  viewer.flagsRetryTimeout = setTimeout(() => {
    viewer.updateImageFlags()
    viewer.addFTImage()
  }, renderCheckDelay)
  return false
}

/** Replaces the marks of one kind by new ones: one on each area of the parts. */
function drawMarks(viewer: SvgHelper, mark: Mark, dvns: readonly string[]): void {
  const drawing = viewer.$svgElement
  if (!drawing || !isRendered(viewer)) return
  for (const old of drawing.querySelectorAll(`[${mark.attribute.replace(':', '\\:')}]`)) old.remove()

  const areas = new Map<string, SVGElement>()
  for (const element of dvns.flatMap((dvn) => viewer.getElementsForDvn(dvn) ?? [])) {
    const id = element.id + mark.suffix
    areas.set(id, areas.get(id) ?? element)
  }
  // Measured before the first mark is drawn: each change of the drawing costs a new layout of it.
  const places = [...areas].flatMap(([id, element]) => {
    const box = boxInDrawing(element)
    return box ? { id, point: markPoint(box, cornersInDrawing(element)) } : []
  })
  const picture = createElement<SVGSVGElement>(trustedMarkup(svgData.flags![mark.picture]!)).querySelector('g')!
  for (const { id, point } of places) {
    const copy = picture.cloneNode(true) as SVGGElement
    const attributes = {
      id,
      [mark.attribute]: 'img',
      class: 'zidAdImgFlag',
      transform: `translate(${point.x + mark.offset.x} ${point.y + mark.offset.y}) scale(0.01)`,
      'pointer-events': 'fill',
      cursor: 'pointer',
    }
    for (const [name, value] of Object.entries(attributes)) copy.setAttribute(name, value)
    drawing.append(copy)
  }
  fitMarks(viewer)
}

/** Image flags and fast-track marks on parts, and the blinking of one part. */
export const marks: Subject<Marks> = {
  updateImageFlags() {
    const withImages = Object.entries(zodImageData.idsByDvn).filter(([, ids]) => ids?.length)
    drawMarks(
      this,
      imageFlag,
      withImages.map(([dvn]) => dvn),
    )
  },

  addFTImage() {
    const withImages = Object.entries(zodImageData.dvnByFT).filter(([, count]) => count)
    drawMarks(
      this,
      fastTrackMark,
      withImages.map(([dvn]) => dvn),
    )
  },

  spotlightPart(dvn) {
    this.removeSpotlight()
    const elements = this.getElementsForDvn(dvn)
    if (!elements?.length) return
    this.createOverlay('spotlight', elements, null, false)
    this.spotlightBlinkTimer = setTimeout(() => this.spotlightBlinker(), blinkPhase)
    this.spotlightBlinkStopTimer = setTimeout(() => this.removeSpotlight(), spotlightTime)
  },

  /** Switches the layer instead of fading it: a part of many shapes would cost too much to animate. */
  spotlightBlinker() {
    this.spotlightBlinkTimer = null
    const layer = this.$svgElement?.querySelector(`[id="spotlightLayer${this.group}"]`)
    if (!layer) return
    const isShown = layer.getAttribute('visibility') === 'visible'
    layer.setAttribute('visibility', isShown ? 'gone' : 'visible')
    layer.setAttribute('display', isShown ? 'none' : 'inherit')
    this.spotlightBlinkTimer = setTimeout(() => this.spotlightBlinker(), blinkPhase)
  },

  removeSpotlight() {
    for (const timer of ['spotlightBlinkTimer', 'spotlightBlinkStopTimer'] as const) {
      if (this[timer]) clearTimeout(this[timer])
      this[timer] = null
    }
    const mask = this.$svgElement?.querySelector(`[id="spotlightMask${this.group}"]`)
    if (mask) this.clearMask(mask)
  },
}
